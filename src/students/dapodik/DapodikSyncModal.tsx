/*
 * Turns a list of Dapodik students into import records. The students are grouped by their Dapodik
 * class, groups get a proposed class where one is found, and the user's choices are laid over the
 * proposals. Confirming builds the records from the merged mapping and hands them to the caller
 * with the chosen year and semester; the caller does the writing and reports back through isBusy.
 * Until the classes have been read, a reading notice replaces the list and the import button is
 * disabled.
 */
import { useQuery } from '@tanstack/react-query'
import clsx from 'clsx'
import { CircleCheck, TriangleAlert } from 'lucide-react'
import { useState } from 'react'

import { kelasQueries } from '@/academic/classes/queries'
import { byGrade } from '@/academic/classes/rules'
import { useAcademicContext } from '@/pickers/period/useAcademicContext'
import { AppButton } from '@/ui/controls/AppButton'
import { Select } from '@/ui/controls/Select'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { useDiscardGuard } from '@/ui/dialog/useDiscardGuard'
import { Badge } from '@/ui/feedback/Badge'
import { Reading } from '@/ui/feedback/Feedback'
import { groupedOptions } from '@/ui/select/grouped'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import {
  autoMapRombels,
  buildDapodikImportRecords,
  rombelGroups,
  type DapodikComparisonRow,
  type DapodikImportRecord,
  type ImportPeriod,
} from './rules'

type Props = {
  students: DapodikComparisonRow[]
  isBusy: boolean
  onConfirm: (records: DapodikImportRecord[], period: ImportPeriod) => void
  onClose: () => void
}

const NO_CLASS = '-- Jangan Petakan (Tanpa Kelas / Calon) --'

/** Says into which classes the students go whom only Dapodik knows. */
export default function DapodikSyncModal({ students, isBusy, onConfirm, onClose }: Props) {
  // Asks for active classes, as the list serves both the proposals and the choices.
  const read = useQuery(kelasQueries.whole({ is_active: true }))
  const period = useAcademicContext()
  // Holds the user's own choices, keyed by Dapodik class name. The proposals stay out, so they can
  // still change when the classes arrive and do not count as unsaved work.
  const [changed, change] = useState<Record<string, string>>({})
  // The first argument turns true with the first choice and stays so even if that choice is set
  // back, because its key remains.
  const guard = useDiscardGuard(Object.keys(changed).length > 0, isBusy)
  // toSorted returns a new array; sorting in place would reorder the data held in the query cache.
  const classes = (read.data ?? []).toSorted(byGrade).map(({ id, nama_kelas, jurusan_id, tingkat }) => ({
    value: id,
    label: nama_kelas,
    jurusan_id,
    group: `Tingkat ${tingkat}`,
  }))
  // The empty value stands first and means that the group gets no class.
  const options = groupedOptions([{ value: '', label: NO_CLASS }, ...classes])
  const groups = rombelGroups(students)
  // Later keys win, so a choice beats the proposal, and the empty value does too: proposal { '7A':
  // 'c1' } with choice { '7A': '' } gives '', and the row for 7A turns to the warning look.
  // Swapping the two spreads would undo the user's choices.
  const mapping = { ...autoMapRombels(groups, classes), ...changed }

  function confirm() {
    // An unset picker's empty string becomes undefined, so no empty id is passed on. The same
    // object goes into the building of the records and beside them to the caller, which keeps both
    // on one period.
    const chosen = {
      tahun_pelajaran_id: period.selectedTahunPelajaran || undefined,
      semester_id: period.selectedSemester || undefined,
    }
    onConfirm(buildDapodikImportRecords(students, mapping, classes, chosen), chosen)
  }
  return (
    <Modal
      size="3xl"
      title="Impor Siswa dari Dapodik"
      description="Periksa kelas tujuan setiap rombel Dapodik."
      disableClose={isBusy}
      onClose={() => guard(onClose)}
    >
      <div className="mb-3 grid grid-cols-2 gap-3">
        <Select
          aria-label="Tahun Pelajaran"
          placeholder="Tahun"
          options={period.tpOptions}
          value={period.selectedTahunPelajaran}
          onChange={period.handleTpChange}
        />
        <Select
          aria-label="Semester"
          placeholder="Semester"
          options={period.semesterOptions}
          value={period.selectedSemester}
          onChange={period.handleSemesterChange}
        />
      </div>
      {!read.data ? (
        <Reading query={read} name="Kelas" />
      ) : (
        <ul className="divide-y rounded-lg border">
          {groups.map(({ dapodikRombel: name, studentCount, students: members }) => (
            <li
              key={name}
              className={clsx('grid items-center gap-2 p-3 sm:grid-cols-2', !mapping[name] && 'bg-warning-soft')}
            >
              <div>
                <b>{name}</b> <Badge>{studentCount} Siswa</Badge>
                <p className="text-sm text-muted">
                  Contoh:{' '}
                  {members
                    .slice(0, 3)
                    .map(({ nama }) => nama)
                    .join(', ')}
                  {studentCount > 3 && ` +${studentCount - 3} lainnya`}
                </p>
              </div>
              <div className="flex items-center gap-2">
                <SearchableSelect
                  aria-label={`Kelas untuk ${name}`}
                  className="min-w-0 grow"
                  placeholder={NO_CLASS}
                  emptyMessage="Tidak ditemukan."
                  options={options}
                  value={mapping[name]}
                  onValueChange={(id) => change({ ...changed, [name]: id })}
                />
                {mapping[name] ? (
                  <span title="Rombel berhasil dipetakan ke kelas platform">
                    <CircleCheck aria-hidden className="size-5 text-success-ink" />
                  </span>
                ) : (
                  <span title="Rombel belum dipetakan. Siswa akan diimpor sebagai Calon Siswa (tanpa rombel aktif)">
                    <TriangleAlert aria-hidden className="size-5 text-warning-ink" />
                  </span>
                )}
              </div>
            </li>
          ))}
        </ul>
      )}
      <ModalFooter>
        <AppButton variant="outline" disabled={isBusy} onClick={() => guard(onClose)}>
          Batal
        </AppButton>
        <AppButton isLoading={isBusy} disabled={!read.data} onClick={confirm}>
          Impor Sekarang
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}
