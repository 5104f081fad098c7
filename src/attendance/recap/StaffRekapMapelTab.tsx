/*
 * Lets teachers see and export attendance for their own class and subject assignments, summed over
 * a semester or day by day for a month. The period filter decides which assignments are read; the
 * chosen assignment and the view then decide what the recap query asks for. The same query object
 * serves the table and the export, so both cover the same class, subject and period.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import toast from 'react-hot-toast'

import { useMonthOfSemester, useYearOfMonth } from '@/academic/periods/queries'
import { dayNumbersOf, isMonth } from '@/attendance/rules'
import { readAnew } from '@/core/cache'
import { chosen } from '@/core/records'
import { AcademicFilterBar } from '@/pickers/period/AcademicFilterBar'
import { useAcademicFilter } from '@/pickers/period/useAcademicFilter'
import { noAssignmentsText } from '@/teachers/assignments/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { MonthInput } from '@/ui/controls/MonthInput'
import { Select } from '@/ui/controls/Select'
import { Card } from '@/ui/frame/Page'

import { useOwnAssignments } from './choices'
import { RecapBar, ViewSwitch } from './controls'
import { exportRecap, subjectWorkbook } from './exportRecap'
import { subjectRecapQuery } from './queries'
import { RecapTable } from './RecapTable'
import type { RecapViewMode } from './rules'
import { useTracking } from './useTracking'

/** Who was present in a teacher's subjects, and who may sit the exams. */
export default function StaffRekapMapelTab() {
  // Undefined means that no month was picked by hand, so the month follows the semester.
  const [chosenMonth, setBulan] = useState<string>()
  const filter = useAcademicFilter({
    enableTp: true,
    enableSemester: true,
    // A month picked by hand belongs to the former period; dropping it lets the new semester's
    // month apply.
    onFilterChange: () => setBulan(undefined),
  })
  const { activeTpYear, activeSemester, toolbarProps } = filter
  const semester_id = activeSemester?.id
  // Waits until neither year nor semester is loading, so assignments are not asked for with a
  // half-filled period.
  const own = useOwnAssignments(
    chosen({ tahun_pelajaran_id: activeTpYear?.id, semester_id }),
    !toolbarProps.isLoadingTp && !toolbarProps.isLoadingSem,
  )
  const [chosenId, choose] = useState('')
  const start = useMonthOfSemester(semester_id)
  const bulan = chosenMonth ?? start
  const [view, setView] = useState<RecapViewMode>('SUMMARY')
  const { onTrack, trackingDialog } = useTracking()

  // An id that is not in the current list, as may happen after a change of period or before any
  // choice, falls back to the first assignment. It is undefined while the list is empty.
  const assignment = own.assignments.find(({ id }) => id === chosenId) ?? own.assignments[0]
  const isMatrix = view === 'MATRIX'
  const year = useYearOfMonth(bulan)
  // The matrix covers one month, with the school year taken from that month; the summary covers
  // the semester and ignores the month. Switching views therefore asks for different data.
  const period = isMatrix ? { bulan, ...chosen({ tahun_pelajaran_id: year?.id }) } : { semester_id }
  const hasPeriod = isMatrix ? isMonth(bulan) : !!semester_id
  const query = subjectRecapQuery(assignment?.kelasId ?? '', assignment?.mapelId ?? '', period)
  const recap = useQuery(query)

  // Stops with a message when the recap on screen is absent or empty. Otherwise exportRecap gets a
  // function that reads the query anew, so the rows on screen are not what is handed over. Day
  // numbers go along only for the matrix, and the semester summary carries its own period title
  // and file name part.
  function exportSubject() {
    if (!assignment || !recap.data?.length) return void toast.error('Tidak ada data presensi untuk diekspor')
    const { mapelName, kelasName } = assignment
    const names = isMatrix
      ? subjectWorkbook(mapelName, kelasName, bulan)
      : subjectWorkbook(mapelName, kelasName, `1 SEMESTER PENUH (${activeSemester?.nama_semester})`, '1_Semester')
    void exportRecap(() => readAnew(query), { ...names, days: isMatrix ? dayNumbersOf(bulan) : [], withPercent: true })
  }

  // Until an assignment exists, the table follows the assignments query. Its rows are undefined
  // while the assignments are unknown, and empty once they are known but none exists or the period
  // is incomplete, so the empty message does not appear too early.
  return (
    <Card>
      <RecapBar
        actions={
          <AppButton variant="outline" onClick={exportSubject}>
            Ekspor Excel
          </AppButton>
        }
      >
        {/* In January, the sums of the semester that has just ended are wanted. */}
        <FieldFrame label="Periode" className="max-lg:col-span-full lg:w-60">
          <AcademicFilterBar {...toolbarProps} />
        </FieldFrame>
        <FieldFrame label="Kelas dan Mata Pelajaran" className="max-lg:col-span-full lg:w-80">
          <Select
            options={own.assignments.map(({ id, kelasName, mapelName }) => ({
              value: id,
              label: `${kelasName} · ${mapelName}`,
            }))}
            value={assignment?.id}
            onChange={choose}
          />
        </FieldFrame>
        <ViewSwitch view={view} onChange={setView} />
        {isMatrix && <MonthInput label="Bulan" value={bulan} onChange={setBulan} />}
      </RecapBar>
      <RecapTable
        kind="teacher"
        {...{ view, bulan, onTrack }}
        query={assignment ? recap : own.query}
        rows={assignment && hasPeriod ? recap.data : own.isKnown ? [] : undefined}
        emptyMessage={assignment ? 'Tidak ada catatan presensi pada periode ini.' : noAssignmentsText(activeSemester)}
      />
      {trackingDialog}
    </Card>
  )
}
