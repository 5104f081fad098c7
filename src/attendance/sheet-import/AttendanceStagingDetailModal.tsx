/*
 * Shows the rows of one staged sheet with their marks and lets the user tie a row to a student.
 * The sheet, its rows and the students of its class are read by separate queries, the last of them
 * depending on the class the sheet has. Pressing a row's button opens a footer with a student
 * picker, and a successful save closes that footer again while the dialog stays open.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import toast from 'react-hot-toast'

import { formatTanggal } from '@/core/dates'
import { LetterBox } from '@/pickers/AttendanceMarks'
import { AppButton } from '@/ui/controls/AppButton'
import { Tabular, type TabularColumn } from '@/ui/data/Tabular'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { Badge } from '@/ui/feedback/Badge'
import { Reading } from '@/ui/feedback/Feedback'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import { stagingQueries } from './queries'
import { statusLetter, type StagedRow, type StagedSheet } from './rules'
import { useMapStudent } from './writes'

/** What a staged sheet holds, and whom each of its rows stands for. */
export default function AttendanceStagingDetailModal({
  sheet: given,
  onClose,
}: {
  sheet: StagedSheet
  onClose: () => void
}) {
  // The sheet passed in fills the gap until the query has data. After that the query's copy is
  // used, so the counts in the description and kelas_id follow any refetch.
  const sheet = useQuery(stagingQueries.sheet(given.id)).data ?? given
  const rows = useQuery(stagingQueries.rows(sheet.id))
  // Follows the fresher kelas_id, so the picker offers students of the sheet's present class. A
  // sheet without a class gets an empty message that asks for the class to be mapped first.
  const students = useQuery(stagingQueries.students(sheet.kelas_id))
  // Row and student sit in one state, so opening another row with pick({ row }) also drops the
  // student chosen for the previous one. An empty object means that no row is open and hides the
  // footer.
  const [{ row, siswaId }, pick] = useState<{ row?: StagedRow; siswaId?: string }>({})
  const save = useMapStudent(sheet.id)
  // The columns are the union of mark keys over all rows, so a session that only one row has a
  // mark for still gets its column. Before the rows arrive the set is empty. The plain string sort
  // gives date order as long as the keys begin with a year-month-day date.
  const keys = [...new Set(rows.data?.flatMap(({ marks = {} }) => Object.keys(marks)))].sort()
  const columns: TabularColumn<StagedRow>[] = [
    { key: 'no', label: 'No' },
    { key: 'nama', label: 'Nama di Sheet', className: 'whitespace-nowrap' },
    {
      key: 'siswa',
      label: 'Siswa Master',
      className: 'whitespace-nowrap',
      // Uses || so that an empty name shows the badge just as a missing one does.
      render: ({ nama_siswa }) => nama_siswa || <Badge variant="warning">Belum cocok</Badge>,
    },
    {
      key: 'pick',
      label: 'Aksi',
      render: (one) => (
        <AppButton variant="toolbarGhost" aria-label={`Petakan ${one.nama}`} onClick={() => pick({ row: one })}>
          Petakan
        </AppButton>
      ),
    },
    ...keys.map((key): TabularColumn<StagedRow> => ({
      key,
      align: 'center',
      label: `${formatTanggal(key.slice(0, 10), { year: undefined })} ${key.slice(11)}`,
      // The first 10 characters of a key are its date and the one after them is a separator, so
      // slice(11) leaves the session part for the heading. A row without a mark under this key
      // shows a dash.
      render: ({ marks }) => (marks?.[key] ? <LetterBox letter={statusLetter(marks[key])} /> : '—'),
    })),
  ]
  return (
    <Modal
      title={`Pratinjau ${sheet.nama_kelas}`}
      description={`Sheet: ${sheet.sheet_name} · ${sheet.total_matched_siswa} / ${sheet.total_siswa} Cocok`}
      size="6xl"
      onClose={onClose}
    >
      {rows.data ? <Tabular compact columns={columns} data={rows.data} /> : <Reading query={rows} name="Isi lembar" />}
      {row && (
        <ModalFooter className="items-center">
          <span className="grow font-medium">{row.nama}</span>
          <SearchableSelect
            className="min-w-full sm:min-w-80"
            aria-label="Siswa master"
            options={students.data?.map(({ siswa_id, nama_siswa, nis }) => ({
              value: siswa_id,
              label: `${nama_siswa} - ${nis}`,
            }))}
            isLoading={students.isLoading}
            isError={students.isError}
            refetch={students.refetch}
            value={siswaId}
            onValueChange={(id) => pick({ row, siswaId: id })}
            placeholder="Pilih siswa master..."
            searchPlaceholder="Cari nama atau NIS..."
            emptyMessage={sheet.kelas_id ? 'Siswa tidak ditemukan.' : 'Petakan rombel lembar ini terlebih dahulu.'}
          />
          <AppButton
            isLoading={save.isPending}
            onClick={() =>
              siswaId
                ? save.mutate({ row, siswaId }, { onSuccess: () => pick({}) })
                : toast.error('Pilih siswa master terlebih dahulu.')
            }
          >
            Simpan Pemetaan
          </AppButton>
        </ModalFooter>
      )}
    </Modal>
  )
}
