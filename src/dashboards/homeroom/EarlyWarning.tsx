/*
 * Lists the entries that the early warning hook returns for the class and lets the teacher open an
 * attendance timeline or a referral form for one of them. The list is shown as it comes, with no
 * further filtering here. A single state value holds both the kind of dialog and its entry, and
 * the buttons that set it are shared by the table's last column and the cards. Closing either
 * dialog clears that value.
 */
import { Radar } from 'lucide-react'
import { useState } from 'react'

import { TrackingSiswaModal } from '@/attendance/tracking/embeds'
import { percentText } from '@/core/percent'
import { RujukanForm } from '@/student-affairs/summons/embeds'
import { AppButton } from '@/ui/controls/AppButton'
import { Table, type TableColumn } from '@/ui/data/Table'
import { UnfoldingCard } from '@/ui/data/UnfoldingCard'
import { Badge } from '@/ui/feedback/Badge'
import { Notice } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'
import { Card } from '@/ui/frame/Page'

import { isCritical, periodOf, type ClassProps, type EwsEntry } from './rules'
import { SectionHead } from './SectionHead'
import { useEarlyWarning } from './useEarlyWarning'

/** The students whose attendance is at risk. */
export default function EarlyWarning(own: ClassProps) {
  const entries = useEarlyWarning(own)
  // Kind and entry are set together, so at most one dialog is open and it has its student.
  // Undefined means that none is open.
  const [dialog, open] = useState<{ kind: 'tracking' | 'referral'; entry: EwsEntry }>()
  const close = () => open(undefined)
  // Both dialogs work by student id. An entry without one keeps its place in the list, but its
  // buttons are disabled.
  const buttons = (entry: EwsEntry) => (
    <div className="flex gap-2 lg:justify-end">
      <AppButton
        variant="outline"
        size="sm"
        title={`Linimasa tracking presensi ${entry.nama}`}
        disabled={!entry.id}
        onClick={() => open({ kind: 'tracking', entry })}
      >
        Tracking
      </AppButton>
      <AppButton
        variant="outline"
        size="sm"
        title="Buat rujukan kasus ke Tim BP/BK"
        disabled={!entry.id}
        onClick={() => open({ kind: 'referral', entry })}
      >
        Rujuk BP/BK
      </AppButton>
    </div>
  )
  // Entries without an id fall back to their position as row key, since several empty ids would
  // otherwise share one key. The timeline also receives the period derived from the dashboard's
  // data.
  return (
    <div className="grid grid-cols-1 gap-3">
      <SectionHead title="Deteksi Dini Kehadiran">
        Siswa {own.kelasNama} dengan kehadiran di bawah 85% atau alpa berulang.
      </SectionHead>
      <Card>
        <Table
          data={entries}
          name="Deteksi dini"
          columns={[
            ...columns,
            { key: 'actions', label: 'Aksi', align: 'right', render: (_, entry) => buttons(entry) },
          ]}
          rowKey={({ id }, n) => id || String(n)}
          card={(entry) => (
            <UnfoldingCard
              title={entry.nama}
              badge={<Percent entry={entry} />}
              line={`${entry.alfaCount} Alpa • ${entry.rekomendasi}`}
            >
              <p className="text-muted">NIS {entry.nis}</p>
              {buttons(entry)}
            </UnfoldingCard>
          )}
          emptyMessage={
            <Notice icon={Radar} title="Tidak ada siswa berisiko" text="Kehadiran seluruh siswa dalam batas aman." />
          }
        />
      </Card>
      <OnDemand>
        {dialog?.kind === 'tracking' && (
          <TrackingSiswaModal
            siswaId={dialog.entry.id}
            siswaNama={dialog.entry.nama}
            kelasId={own.kelasId}
            kelasNama={own.kelasNama}
            {...periodOf(own.data)}
            onClose={close}
          />
        )}
        {dialog?.kind === 'referral' && (
          <RujukanForm start={referralOf(dialog.entry)} newCaseTitle="Kehadiran rendah" onClose={close} />
        )}
      </OnDemand>
    </div>
  )
}

/**
 * Turns an entry into the starting values of the referral form. With 3 absences and no percentage,
 * the reason begins "3 kali alpa." and the recommendation follows; a known percentage is put in
 * front of it, and 0 counts as known.
 */
const referralOf = ({ id, nama, nis, persentase, alfaCount, rekomendasi }: EwsEntry) => ({
  siswa_id: id,
  Siswa: { id, nama_siswa: nama, nis },
  pihak_rujukan: 'Tim BP/BK',
  alasan_rujukan: `${persentase === undefined ? '' : `Kehadiran ${percentText(persentase)}, `}${alfaCount} kali alpa. ${rekomendasi}`,
})

/**
 * Only an undefined percentage becomes a dash, so an attendance of 0 is still printed as a figure.
 * The colour is decided from the whole entry by `isCritical`.
 */
const Percent = ({ entry }: { entry: EwsEntry }) => (
  <Badge variant={isCritical(entry) ? 'rose' : 'amber'}>
    {entry.persentase === undefined ? '-' : percentText(entry.persentase)}
  </Badge>
)

/**
 * The action column is not part of this list, because its buttons need the component's state; the
 * component appends it when it renders.
 */
const columns: TableColumn<EwsEntry>[] = [
  { key: '_no', label: 'No', className: 'w-10', render: (_, _entry, n) => n + 1 },
  {
    key: 'nama',
    label: 'Nama Siswa',
    // Support asks for it when two records are mixed up.
    render: (nama, { id }) => <span title={`ID: ${id}`}>{nama}</span>,
  },
  { key: 'nis', label: 'NIS' },
  { key: 'persentase', label: 'Kehadiran', render: (_, entry) => <Percent entry={entry} /> },
  { key: 'alfaCount', label: 'Alpa', className: 'whitespace-nowrap', render: (count) => `${count} Alpa` },
  { key: 'rekomendasi', label: 'Rekomendasi', className: 'whitespace-normal' },
]
