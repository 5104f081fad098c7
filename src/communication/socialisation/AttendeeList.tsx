/*
 * Lists the participants of one meeting in a searchable table and lets the committee switch their
 * presence by hand. The rows come straight from the session passed in: a button press only sends
 * the opposite of the state shown, and the row changes once a newer session arrives as prop. The
 * same pieces for name and presence serve both the table columns and the card layout.
 */
import { Check } from 'lucide-react'
import { useState } from 'react'

import { mentions } from '@/core/search'
import { AppButton } from '@/ui/controls/AppButton'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Table, type TableColumn } from '@/ui/data/Table'
import { Badge } from '@/ui/feedback/Badge'
import { Card } from '@/ui/frame/Page'

import { attendanceTime, methodLabel, type SosialisasiAttendee as Attendee, type SosialisasiSession } from './rules'
import { useRecordAttendance } from './writes'

export function AttendeeList({ session }: { session: SosialisasiSession }) {
  // Name and NIP are searched as one text, with an empty string for a missing NIP so that nobody
  // is found by typing "null".
  const [search, setSearch] = useState('')
  // One mutation serves the whole table, so the buttons of all rows are disabled while a single
  // change is pending. For somebody present it sends isHadir false, for others true, with the
  // method MANUAL both ways.
  const record = useRecordAttendance()
  return (
    <Card>
      <Table
        name="Peserta"
        data={session.peserta}
        matches={({ nama_guru, nip }) => mentions(search, `${nama_guru} ${nip ?? ''}`)}
        columns={columns}
        rowKey={({ guru_id }) => guru_id}
        rowClassName={({ is_hadir }) => is_hadir && 'bg-success-tint'}
        toolbarLeft={
          <DebouncedSearchInput placeholder="Cari nama atau NIP..." delay={150} value={search} onChange={setSearch} />
        }
        emptyMessage="Tidak ada peserta yang cocok."
        card={(attendee) => (
          <>
            <Name {...attendee} />
            <p className="text-sm text-muted">
              <Presence isPresent={attendee.is_hadir} />{' '}
              {attendee.is_hadir && `${attendanceTime(attendee)} • ${methodLabel(attendee, 'Manual')}`}
            </p>
          </>
        )}
        actions={({ guru_id, nama_guru, is_hadir }) => (
          <AppButton
            variant={is_hadir ? 'remove' : 'outline'}
            size="sm"
            aria-label={`${is_hadir ? 'Batalkan' : 'Hadirkan'} ${nama_guru}`}
            disabled={record.isPending}
            onClick={() =>
              record.mutate({ sessionId: session.id, guruId: guru_id, isHadir: !is_hadir, metodeScan: 'MANUAL' })
            }
          >
            {is_hadir ? 'Batalkan' : 'Hadirkan'}
          </AppButton>
        )}
      />
    </Card>
  )
}

/**
 * An empty NIP shows as a dash just as a missing one does, which ?? would not achieve.
 */
const Name = ({ nama_guru, nip }: Attendee) => (
  <>
    <p className="font-semibold">{nama_guru}</p>
    <p className="text-sm font-normal text-muted">NIP: {nip || '-'}</p>
  </>
)

const Presence = ({ isPresent }: { isPresent: boolean }) =>
  isPresent ? (
    <Badge variant="success">
      <Check aria-hidden /> Hadir
    </Badge>
  ) : (
    <span className="text-muted">Belum</span>
  )

/**
 * Kept outside the component, so that the array stays the same one between renders. A render
 * function gets the cell's value, the row and the index; the key _no stands for no value of its
 * own, since that column only counts index + 1.
 */
const columns: TableColumn<Attendee>[] = [
  { key: '_no', label: 'No', className: 'w-12', render: (_, __, index) => index + 1 },
  { key: 'nama_guru', label: 'Nama Guru', render: (_, attendee) => <Name {...attendee} /> },
  {
    key: 'mapel_jabatan',
    label: 'Mapel / Jabatan',
    // The text is cut at a fixed width, so the title carries it in full.
    render: (duty) => (
      <p title={duty ?? ''} className="max-w-56 truncate">
        {duty || '-'}
      </p>
    ),
  },
  { key: 'waktu_hadir', label: 'Waktu Hadir', render: (_, attendee) => attendanceTime(attendee) },
  { key: 'metode_scan', label: 'Metode', render: (_, attendee) => methodLabel(attendee, 'Manual') },
  { key: 'is_hadir', label: 'Status', render: (isPresent) => <Presence isPresent={isPresent} /> },
]
