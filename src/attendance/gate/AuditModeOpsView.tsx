/*
 * Runs the gate on a day without school: cards are tapped and guests noted, and the day's access
 * log stands below. What is shown depends on the guest book rights, with `write` for the input
 * section, `gate` within it for cards, and `read` for the log. A tap goes through useOneAtATime to
 * the server, and then 'buku-tamu' is reported as changed. The table and the cards draw their
 * texts from the same helpers, so a row reads alike in both.
 */
import { ShieldCheck } from 'lucide-react'
import { useState } from 'react'
import toast from 'react-hot-toast'

import { GuestAccessModal } from '@/attendance/security-desk/embeds'
import { useGateLog, useGuestBookRights } from '@/attendance/security-desk/queries'
import { gateLogKindLabel, loggedNameOf, type GateAccessLog } from '@/attendance/security-desk/rules'
import { dataChanged } from '@/core/cache'
import { errorText } from '@/core/request'
import { useToday } from '@/core/useToday'
import { formatJamZona } from '@/core/zoned'
import { Table, type TableColumn } from '@/ui/data/Table'
import { AppAlert, AppAlertTitle } from '@/ui/feedback/AppAlert'
import { LoadingIndicator } from '@/ui/feedback/LoadingIndicator'
import { OnDemand } from '@/ui/form/OnDemand'
import { Card } from '@/ui/frame/Page'

import DirectionSwitch from './DirectionSwitch'
import GerbangKeyRfidInput from './GerbangKeyRfidInput'
import { GuestTools } from './GuestTools'
import type { GateDirection } from './rules'
import { useOneAtATime } from './state'
import { tapGerbangCard } from './writes'

/** On a day without school the gate only logs who comes and goes. */
export default function AuditModeOpsView({ reason }: { reason: string }) {
  const may = useGuestBookRights()
  // The right to read is passed along with the date, and the same right decides below whether the
  // table is shown.
  const log = useGateLog(useToday(), may.read)
  // Direction and guest dialog are joined into refocusOn below. Changing either one, such as
  // closing the dialog, makes the card field take the focus back.
  const [arah, setArah] = useState<GateDirection>('GERBANG_DATANG')
  const [isGuestOpen, openGuest] = useState(false)
  const { run, isBusy } = useOneAtATime()

  // Handles its own failures, so the promise given to `run` does not reject when the server
  // refuses a card.
  async function tap(code: string) {
    try {
      // The field can't tell an id from a card number, so the code is sent as both.
      const { data } = await tapGerbangCard({ siswa_id: code, rfid: code, arah, device_id: 'WEB_AUDIT_OPS' })
      toast.success(`Akses dicatat: ${data.siswa_info?.nama || data.guru_info?.nama || code}`, { icon: '🔒' })
      // Not awaited: the tap is already recorded, and the next card need not wait for the log.
      void dataChanged('buku-tamu')
    } catch (error) {
      toast.error(errorText(error, 'Gagal memproses tap'))
    }
  }

  return (
    <>
      <AppAlert variant="warning" icon={<ShieldCheck />} className="max-lg:mx-gutter">
        <AppAlertTitle>Mode Audit Keamanan{reason && `: ${reason}`}</AppAlertTitle>
        Terminal Akses Hari Libur & Pencatatan Tamu. Tap hari ini tidak masuk rekap absensi.
      </AppAlert>
      {may.write && (
        <section className="grid card grid-cols-1 gap-3 p-gutter">
          <div className="flex flex-wrap items-center justify-between gap-2">
            {may.gate && <DirectionSwitch direction={arah} onChange={setArah} labels={['Masuk', 'Keluar']} />}
            {isBusy && <LoadingIndicator size="sm" aria-label="Mencatat..." />}
            <GuestTools onNew={() => openGuest(true)} />
          </div>
          {may.gate && (
            <GerbangKeyRfidInput refocusOn={`${arah} ${isGuestOpen}`} onSubmit={(code) => run(() => tap(code))} />
          )}
        </section>
      )}
      {may.read && (
        <Card>
          <Table data={log} name="Log akses" columns={columns} card={card} emptyMessage="Belum ada akses hari ini" />
        </Card>
      )}
      <OnDemand>{isGuestOpen && <GuestAccessModal onClose={() => openGuest(false)} />}</OnDemand>
    </>
  )
}

const timeOf = (row: GateAccessLog) => formatJamZona(row.waktu_akses)

/**
 * A column with `render` ignores the cell's own value and works from the whole row, so its
 * underscored key serves as a name only. 'arah' has no `render` and shows the field itself.
 */
const columns: TableColumn<GateAccessLog>[] = [
  { key: '_nama', label: 'Nama', render: (_, row) => loggedNameOf(row) },
  { key: '_jenis', label: 'Jenis', render: (_, row) => gateLogKindLabel(row) },
  { key: '_asal', label: 'Kelas / Instansi', render: (_, row) => row.kelas_snapshot || row.instansi_tamu || '-' },
  { key: 'arah', label: 'Arah' },
  { key: '_waktu', label: 'Waktu', render: (_, row) => timeOf(row) },
]

/**
 * The same row as a card. It leaves out the class or institution, which only the table shows.
 */
const card = (row: GateAccessLog) => (
  <>
    <p className="font-semibold">{loggedNameOf(row)}</p>
    <p className="text-sm text-muted">{[gateLogKindLabel(row), row.arah, timeOf(row)].join(' • ')}</p>
  </>
)
