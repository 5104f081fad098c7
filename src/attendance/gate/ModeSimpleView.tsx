/*
 * Joins the gate scanner and the list of awaited students on one screen, each shown by its own
 * right. Both work on the same pending query: a successful tap in the scanner reloads the list
 * below it, and the list's refresh renews the counts too. Direction and chosen class are held here
 * and passed down with their setters.
 */
import { Lock } from 'lucide-react'
import { Suspense, useState } from 'react'

import { useKelasOptions } from '@/academic/classes/queries'
import { useRoleFlags } from '@/core/rights'
import { useToday } from '@/core/useToday'
import { Notice, Spinner } from '@/ui/feedback/Feedback'

import DirectionSwitch from './DirectionSwitch'
import { GateInputModule } from './embeds'
import { ConnectionMark, MassActionButton } from './OpsParts'
import PendingSiswaModule from './PendingSiswaModule'
import { usePendingSiswaData } from './queries'
import type { GateDirection } from './rules'
import { useOpsChannel } from './useOpsChannel'

/** For schools that note attendance once a day: the gate, and those who have not come through it. */
export default function ModeSimpleView({ isPetugasSiswa }: { isPetugasSiswa: boolean }) {
  const { user, isAdmin, isPetugasKelas, can } = useRoleFlags()
  const keepsGate = isAdmin || can('attendance.gate.tap.entry')
  const canMark = isAdmin || can('attendance.sessions.update.attendance')
  // Whoever may mark also sees the list, but not the other way round: a class officer gets in by
  // his role, and canMark is passed on separately.
  const seesList = canMark || isPetugasSiswa || isPetugasKelas
  const { tenantId, isConnected } = useOpsChannel()
  const [direction, setDirection] = useState<GateDirection>('GERBANG_DATANG')
  // An empty string stands for no class chosen, which the list below treats as no filter.
  const [selectedKelasId, setSelectedKelasId] = useState('')
  const classes = useKelasOptions({ enabled: seesList })
  // Called once here and shared, so that scanner and list act on the same data. It stays disabled
  // for someone who has the gate alone. In refreshData below, the list is fetched after
  // refreshStats has resolved, not beside it.
  const pending = usePendingSiswaData({ tenantId, selectedKelasId, tanggal: useToday(), enabled: seesList })

  // The notice needs both rights to be missing; with one of them the matching half is drawn by
  // itself. It stands after the hooks because their order may not change between renders.
  if (!keepsGate && !seesList) {
    return <Notice icon={Lock} title="Tidak ada modul yang tersedia untuk peran Anda di Mode Simple." />
  }
  return (
    <>
      {keepsGate && (
        <section className="card">
          <div className="flex flex-wrap items-center gap-2 px-gutter pt-3 lg:px-3">
            <DirectionSwitch direction={direction} onChange={setDirection} labels={['Absen Masuk', 'Absen Keluar']} />
            <ConnectionMark isConnected={isConnected} />
            <MassActionButton />
          </div>
          <Suspense fallback={<Spinner text="Memuat modul scanner..." />}>
            <GateInputModule
              minimal
              direction={direction}
              onDirectionChange={setDirection}
              refreshStats={pending.refreshStats}
              onTapSuccess={() => void pending.fetchNotPresent()}
            />
          </Suspense>
        </section>
      )}
      {seesList && (
        <PendingSiswaModule
          {...pending}
          {...{ selectedKelasId, setSelectedKelasId, classes, isPetugasSiswa, canMark }}
          kelasOptions={classes.options}
          userRole={user?.role.name}
          socketConnected={isConnected}
          refreshData={() => pending.refreshStats().then(pending.fetchNotPresent)}
        />
      )}
    </>
  )
}
