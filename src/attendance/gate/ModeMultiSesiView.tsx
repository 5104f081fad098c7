/*
 * Chooses between two modules, the gate scanner and the session manager, by the user's rights, the
 * address and the tab last tapped. The rights give the list of tabs, the list gives the current
 * tab, and that tab decides which module is mounted and whether the gate counts are read. The
 * chosen class lives here, above the session module, so it outlasts a change of tab.
 */
import { CalendarClock, Lock, ScanLine } from 'lucide-react'
import { Suspense, useState } from 'react'

import { useKelasOptions } from '@/academic/classes/queries'
import { SessionManagerModule } from '@/attendance/class-lessons/embeds'
import { useRoleFlags } from '@/core/rights'
import { useToday } from '@/core/useToday'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { Notice, Spinner } from '@/ui/feedback/Feedback'

import { GateInputModule } from './embeds'
import { defaultClassOf, opsTabsOf, type OpsTab } from './operations'
import { ConnectionMark, MassActionButton } from './OpsParts'
import { useGateCounts } from './queries'
import { useOpsChannel } from './useOpsChannel'

type Props = {
  /** The tab that the address asks for. */
  asked: string | null
  isPetugasSiswa: boolean
  isPetugasGuru: boolean
  managedKelasIds: string[]
}

const labels = {
  gerbang: { label: 'Scanner Gerbang', icon: ScanLine },
  sesi: { label: 'Manajemen Sesi', icon: CalendarClock },
}

/** For schools that note attendance in every lesson: the gate, and the day's sessions. */
export default function ModeMultiSesiView({ asked, isPetugasSiswa, isPetugasGuru, managedKelasIds }: Props) {
  const { user, isAdmin, isHomeroomTeacher, can } = useRoleFlags()
  // A student officer never gets the gate tab, not even with a gate right or as admin, because the
  // first condition rules him out before the others are looked at.
  const tabs = opsTabsOf(asked, {
    gerbang: !isPetugasSiswa && (isAdmin || can('attendance.gate.tap.entry') || can('attendance.gate.scan')),
    sesi: isAdmin || isPetugasSiswa || isPetugasGuru || isHomeroomTeacher,
  })
  // The choice is stored with the address value it was made under, so it lapses by itself when the
  // address asks for something else, without an effect to reset it.
  const [choice, choose] = useState<{ asked: string | null; tab: OpsTab }>()
  // Say asked is 'sesi' and the user taps the gate: the choice is { asked: 'sesi', tab: 'gerbang'
  // } and it holds. Once asked becomes null the two no longer match and tabs[0] is taken. The same
  // happens when the chosen tab drops out of the list, and with an empty list tab is undefined.
  const tab = tabs.find((one) => choice?.asked === asked && one === choice?.tab) ?? tabs[0]

  const { tenantId, isConnected } = useOpsChannel()
  const { kelasOptions } = useKelasOptions()
  const [chosenKelasId, setSelectedKelasId] = useState<string>()
  // Worked out on each render instead of being stored, so the default can still change when the
  // class options arrive late. An empty string picked by the user counts as a choice, because ??
  // gives way to null and undefined only.
  const selectedKelasId = chosenKelasId ?? defaultClassOf(user, managedKelasIds, kelasOptions)
  // The gate counts everybody, whichever class the sessions show.
  const gate = useGateCounts({ tenantId, tanggal: useToday(), enabled: tab === 'gerbang' })

  // This return has to stay below the hooks, which React needs in the same order on each render.
  // From here on tab is known to be set.
  if (!tab) return <Notice icon={Lock} title="Tidak ada modul yang tersedia untuk peran Anda." />
  return (
    <>
      <div className="flex flex-wrap items-center gap-2 empty:hidden max-lg:px-gutter">
        {tabs.length > 1 && (
          <>
            <TabSwitcher
              options={tabs.map((id) => ({ id, ...labels[id] }))}
              activeTab={tab}
              onChange={(id) => choose({ asked, tab: id })}
            />
            <ConnectionMark isConnected={isConnected} />
          </>
        )}
        <MassActionButton />
      </div>
      {tab === 'gerbang' ? (
        <Suspense key={tab} fallback={<Spinner text="Inisialisasi Hardware Scanner..." />}>
          <FailedRead query={gate.counts} name="Jumlah siswa hadir" />
          <GateInputModule miniStats={gate.counts.data ? gate.miniStats : null} refreshStats={gate.refreshStats} />
        </Suspense>
      ) : (
        <Suspense key={tab} fallback={<Spinner />}>
          <SessionManagerModule
            {...{ selectedKelasId, setSelectedKelasId, kelasOptions, isPetugasSiswa, managedKelasIds, user }}
            userRole={user?.role.name}
            canCreateSession={isAdmin || isPetugasSiswa || can('attendance.sessions.create')}
          />
        </Suspense>
      )}
    </>
  )
}
