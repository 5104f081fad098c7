/*
 * Loads the grades of one class in one semester and hands them to the editable sheet. Class, year
 * and semester together form the key of the query, and nothing is fetched until all three are
 * chosen. Until there is data, the tab shows the class picker above a hint or the state of the
 * read; afterwards the same picker moves into the sheet.
 */
import { Medal } from 'lucide-react'

import { useKelasOptions } from '@/academic/classes/queries'
import { useSemesterOptions, useTahunPelajaranOptions } from '@/academic/periods/queries'
import { signingDayIn } from '@/academic/periods/rules'
import { useLiveQuery } from '@/core/live'
import { NoPeriod } from '@/pickers/period/NoPeriod'
import { KelasSelect } from '@/pickers/selects'
import type { PeriodIds } from '@/student-affairs/programmes/rules'
import { Notice, Reading } from '@/ui/feedback/Feedback'

import { ClassGrades } from './ClassGrades'
import { cadetQueries } from './queries'

/**
 * The chosen class belongs to the parent: the picker reports a change through onKelasChange, and
 * the new id comes back as kelasId.
 */
type Props = PeriodIds & {
  kelasId: string
  onKelasChange: (id: string) => void
  /** Hears whether something on the sheet is not saved. */
  onUnsaved: (isUnsaved: boolean) => void
}

/** Grades the cadets of one class in one semester. */
export default function KetarunaanPenilaianTab({
  kelasId,
  tahunPelajaranId = '',
  semesterId = '',
  onKelasChange,
  onUnsaved,
}: Props) {
  const ids = { kelas_id: kelasId, tahun_pelajaran_id: tahunPelajaranId, semester_id: semesterId }
  // An empty string counts as not chosen, which is why the missing period ids default to ''.
  const isChosen = Object.values(ids).every(Boolean)
  const grades = useLiveQuery({ ...cadetQueries.grades(ids), enabled: isChosen })
  const semester = useSemesterOptions().allRawList.find(({ id }) => id === semesterId)
  // Only a semester known to be inactive opens the list to other classes. While the semester isn't
  // found, undefined !== false gives true, and the list stays with the active ones.
  const onlyActive = semester?.is_active !== false
  // Looked up with the same filter as the picker, so a class that can be picked there can also be
  // named here. Like the other hooks, it has to run before the early return below.
  const kelas = useKelasOptions({ onlyActive }).rawList.find(({ id }) => id === kelasId)
  const year = useTahunPelajaranOptions().rawList.find(({ id }) => id === tahunPelajaranId)
  const picker = (
    <KelasSelect
      aria-label="Rombel yang dinilai"
      placeholder="Pilih rombel..."
      onlyActive={onlyActive}
      className="w-44 max-lg:grow lg:w-56"
      value={kelasId}
      onValueChange={onKelasChange}
    />
  )

  // The hints follow the order of choosing: the period first, then the class. Only the absence of
  // data leads here, so a failed refresh that leaves the old data in place doesn't take the sheet
  // away.
  if (!isChosen || !grades.data) {
    return (
      <div className="grid grid-cols-1 gap-2 lg:gap-3">
        <div className="flex max-lg:mx-gutter max-lg:mt-2">{picker}</div>
        <div className="card">
          {isChosen ? (
            <Reading query={grades} name="Nilai ketarunaan" />
          ) : semesterId ? (
            <Notice icon={Medal} title="Pilih rombel yang akan dinilai" />
          ) : (
            <NoPeriod title="Pilih tahun pelajaran dan semester" />
          )}
        </div>
      </div>
    )
  }
  // Names that haven't been found yet become empty strings, so the sheet doesn't have to wait for
  // these lists.
  const context = {
    skema: grades.data.skema,
    today: signingDayIn(year),
    kelasId,
    kelasNama: kelas?.nama_kelas ?? '',
    jurusanNama: kelas?.Jurusan?.nama ?? '',
    tahun: year?.tahun ?? '',
    semester: semester?.nama_semester ?? '',
  }
  // The key changes with class, year or semester, which makes React mount a fresh sheet. Without
  // it, local state from one class would carry over to the cadets of the next.
  return (
    <ClassGrades
      key={Object.values(ids).join()}
      ids={ids}
      rows={grades.data.rows}
      context={context}
      picker={picker}
      onUnsaved={onUnsaved}
    />
  )
}
