/*
 * Shows a lesson's roll with counts, search and a status to choose for each person. The outer
 * component decides where the rows come from and deals with waiting and failure; the inner one
 * lays unsaved or recent marks over those rows, filters them and passes choices on. A choice goes
 * straight to the marking hook, or first through a dialog when it needs a reason. The rows on
 * screen are derived anew from the read rows and the marks, so neither is edited in place.
 */
import { useQuery } from '@tanstack/react-query'
import { BookOpen } from 'lucide-react'
import { memo, useCallback, useMemo, useState } from 'react'

import { useRoleFlags } from '@/core/rights'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { Reading, Spinner } from '@/ui/feedback/Feedback'

import { CatatanAbsensiModal } from './CatatanAbsensiModal'
import { sesiAttendanceQuery } from './queries'
import { isStarted, matchesSearch, rollChips, rollOf } from './roll'
import { isTeacherRow, rowKeyOf, rowNameOf, type KbmSessionView, type SesiAttendance } from './rules'
import { StudentStatus } from './StudentStatus'
import { useRollMarks } from './useRollMarks'

type Props = {
  sesi: KbmSessionView
  /** Without them the list reads the lesson's rows itself. */
  records?: SesiAttendance[]
  /**
   * Used for reading only; marks are kept under the id of sesi itself.
   */
  sesiId?: string
  /**
   * Locks all rows, and leaves out the warning that the lesson has not been opened.
   */
  isReportMode?: boolean
}

/** A lesson's teacher and students, each with a status. */
export default function SesiAttendanceList({ records, sesi, sesiId = sesi.id, isReportMode = false }: Props) {
  // No id means nothing to read: the rows were handed in, even as an empty list, or the lesson is
  // virtual.
  const read = useQuery(sesiAttendanceQuery(records || sesi.is_virtual ? undefined : sesiId))
  const rows = records ?? read.data
  if (read.isLoading) return <Spinner text="Memuat rincian presensi sesi KBM..." />
  // Only when there are no rows at all. If a later read fails, those already loaded stay on
  // screen.
  if (!rows && read.isError) return <Reading query={read} name="Presensi kelas" />
  // The key starts the roll afresh for another lesson, so that its filter, search and open
  // question do not carry over.
  return <Roll key={sesi.id} records={rows} sesi={sesi} isReportMode={isReportMode} />
}

/**
 * Statuses that open the dialog for a note before they are sent.
 */
const needsReason = ['SAKIT', 'IZIN', 'DISPEN']

function Roll({ records, sesi, isReportMode }: Omit<Props, 'sesiId'>) {
  const { session, ProgresMateri: journal } = sesi
  const [chip, setChip] = useState('all')
  const [search, setSearch] = useState('')
  // The student and status waiting for a reason; undefined while no dialog is open.
  const [asked, ask] = useState<{ row: SesiAttendance; status: string }>()
  // The kept rows stay visible although their new status no longer fits the chosen chip, so a row
  // does not vanish under the finger that marked it.
  const { marks, pending, kept, release, mark } = useRollMarks(sesi.id)
  // A class officer keeps the students' attendance, and says nothing of the teacher's.
  const { isSiswa } = useRoleFlags()
  const read = useMemo(() => rollOf(records ?? [], session, isSiswa), [records, session, isSiswa])
  // A mark made here goes before the row as read, matched by the row's key.
  const rows = read.map((row) => marks[rowKeyOf(row)] ?? row)
  const isStartedByTeacher = !sesi.is_virtual && isStarted(session)

  // Keeps its identity while mark does, so that the memoized rows need not be drawn again with
  // each change of the list.
  const onUpdateStatus = useCallback(
    (row: SesiAttendance, status: string) => {
      // Nothing is marked yet at this point: the dialog calls mark itself, with the note.
      if (needsReason.includes(status)) ask({ row, status })
      else mark(row, status).catch(() => {}) // a toast has told the failure
    },
    [mark],
  )
  // Counts cover the whole roll, regardless of the search. A rare status without anybody gets no
  // chip, the others show a zero.
  const chips = Object.entries(rollChips).flatMap(([id, { label, shows, isRare }]) => {
    const count = rows.filter(shows).length
    return count || !isRare ? { id, label: `${label} ${count}` } : []
  })
  // The chosen chip can disappear. If 'ill' is rare and its last student is marked present, its
  // count falls to 0, the chip is dropped and the whole class shows. Setting state while rendering
  // ends after one more pass, because chip then equals chosen.
  const chosen = chips.some(({ id }) => id === chip) ? chip : 'all'
  // For good: the next ill student must not take the class away again.
  if (chosen !== chip) setChip(chosen)
  // Search still applies to kept rows; only the chip is overruled for them.
  const isShown = (row: SesiAttendance) => rollChips[chosen]!.shows(row) || kept.includes(rowKeyOf(row))
  const shown = rows.filter((row) => matchesSearch(row, search) && isShown(row))
  return (
    <div className="grid grid-cols-1 gap-3">
      {journal && (
        <p className="flex items-center gap-2 rounded-md bg-sunken px-3 py-2 text-sm">
          <BookOpen className="size-4 shrink-0 text-muted" aria-hidden />
          <span className="min-w-0 grow wrap-anywhere">{journal.judul_materi}</span>
          <b className="font-semibold">{journal.pencapaian_persen ?? 0}%</b>
        </p>
      )}
      <div className="flex flex-wrap items-center gap-2">
        <DebouncedSearchInput
          className="min-w-48 flex-1"
          aria-label="Cari Siswa"
          placeholder="Cari siswa di rombel ini..."
          value={search}
          onChange={setSearch}
        />
        <TabSwitcher
          aria-label="Peserta yang ditampilkan"
          className="max-w-full"
          options={chips}
          activeTab={chosen}
          onChange={(next) => {
            setChip(next)
            // A newly chosen chip shows exactly its own students, without those kept from the last
            // one.
            release()
          }}
        />
      </div>
      {!isStartedByTeacher && !isReportMode && (
        <AppAlert variant="warning">
          <p>
            <b>Sesi KBM Belum Dibuka:</b> Presensi siswa terkunci sampai sesi dibuka oleh Guru atau Petugas Kelas. Klik
            tombol <b>Buka Sesi Kelas</b> pada kartu sesi untuk mulai mengabsenkan siswa.
          </p>
        </AppAlert>
      )}
      {shown.length ? (
        <div>
          <p className="flex justify-between gap-3 border-b pb-1.5 text-xs font-medium text-muted">
            <span>Nama Peserta / Siswa</span>
            <span>{isReportMode ? 'Status Kehadiran' : 'Tindakan Kehadiran'}</span>
          </p>
          <ul className="divide-y">
            {shown.map((row) => (
              <SesiAttendanceRow
                key={rowKeyOf(row)}
                record={row}
                isLocked={isReportMode || !isStartedByTeacher || (isSiswa && isTeacherRow(row))}
                isPending={pending.includes(rowKeyOf(row))}
                onUpdateStatus={onUpdateStatus}
              />
            ))}
          </ul>
        </div>
      ) : (
        <p className="py-8 text-center text-muted">Tidak ada siswa pada kategori status ini.</p>
      )}
      {asked && (
        <CatatanAbsensiModal
          studentName={rowNameOf(asked.row)}
          status={asked.status}
          onSubmit={(note) => mark(asked.row, asked.status, note)}
          onClose={() => ask(undefined)}
        />
      )}
    </div>
  )
}

type RowProps = {
  record: SesiAttendance
  isLocked: boolean
  /**
   * True only for the row whose own mark is on its way, so the others stay usable.
   */
  isPending: boolean
  onUpdateStatus: (row: SesiAttendance, status: string) => void
}

/** It is not given the lesson, whose counts change with every mark. */
const SesiAttendanceRow = memo(function SesiAttendanceRow({ record, isLocked, isPending, onUpdateStatus }: RowProps) {
  return (
    <StudentStatus
      row={record}
      isLocked={isLocked}
      isSaving={isPending}
      onChoose={onUpdateStatus}
      onClear={(row) => onUpdateStatus(row, 'BELUM_TAP')}
    />
  )
})
