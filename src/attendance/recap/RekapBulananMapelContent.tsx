/*
 * Shows how a class attended one subject in a month, with export, printing and backfill. The
 * subjects on offer come from the assignments of the class, its timetable and the viewer's own
 * assignments. One of them is picked and, with class and month, makes the query for the rows.
 * Toolbar actions go through a guard that wants a subject and, for export and print, rows as well.
 */
import { useQuery } from '@tanstack/react-query'
import { lazy, useState } from 'react'
import toast from 'react-hot-toast'

import { useSemesterOfMonth } from '@/academic/periods/queries'
import { schoolYearOfMonth } from '@/academic/periods/rules'
import { dayNumbersOf, isMonth } from '@/attendance/rules'
import { HistoricalBackfillModal } from '@/attendance/sheet-import/embeds'
import { readAnew } from '@/core/cache'
import { chosen } from '@/core/records'
import { jadwalQueries } from '@/schedule/queries'
import { guruMapelQueries } from '@/teachers/assignments/queries'
import { OnDemand } from '@/ui/form/OnDemand'
import { Card } from '@/ui/frame/Page'
import { useKeptChoice } from '@/ui/frame/useKeptChoice'

import { useOwnAssignments, useRecapChoices } from './choices'
import { Chips, RekapBulananKelasToolbar } from './controls'
import { exportRecap, subjectWorkbook } from './exportRecap'
import { subjectRecapQuery } from './queries'
import { RecapTable } from './RecapTable'
import { subjectOptions } from './rules'
import { useTracking } from './useTracking'

const RekapPresensiPrintModal = lazy(() => import('./RekapPresensiPrintModal'))

const CHOOSE_FIRST = 'Silakan pilih mata pelajaran dan kelas terlebih dahulu'

/** How a class attended the lessons of one subject in a month. */
export default function RekapBulananMapelContent() {
  const { kelasId, kelasNama, tahunId, bulan, view, isReady, chooseClass, toolbar, ...may } = useRecapChoices()
  const [chosenSubject, chooseSubject] = useKeptChoice('mapel', '')
  const [dialog, open] = useState<'print' | 'backfill'>()
  const { onTrack } = useTracking()

  const year = chosen({ tahun_pelajaran_id: tahunId })
  const { assignments } = useOwnAssignments(year, isReady)
  // The same filter serves the assignments and the timetable, so both speak of one class in one
  // year.
  const ofClass = { kelas_id: kelasId, ...year }
  const enabled = !!kelasId && isReady
  const assigned = useQuery({ ...guruMapelQueries.list(ofClass), enabled })
  // Whoever is assigned to a major or the whole school stands only in the timetable of the class.
  const lessons = useQuery({ ...jadwalQueries.list(ofClass), enabled })
  const isAssigned = (id: string | null) => assigned.data?.some(({ mapel_id }) => mapel_id === id)
  // A lesson is added if no assignment names its subject, which keeps the two sources from
  // offering a subject twice.
  const ofYear = [...(assigned.data ?? []), ...(lessons.data ?? []).filter(({ mapel_id }) => !isAssigned(mapel_id))]
  // The last one's teacher counts: in January another may have taken the subject over.
  const taughtIn = (semester?: { id: string }) => [
    ...ofYear,
    ...ofYear.filter(({ semester_id }) => semester_id === semester?.id),
  ]
  // The month's semester is listed a second time at the end, so that its teacher comes last. If A
  // teaches in the first semester and B in the second, a month in the first gives A, B, A, and a
  // search from the end finds A; without the repetition it would find B.
  const taught = taughtIn(useSemesterOfMonth(bulan))
  // A backfill is of the odd semester, whichever month is shown.
  const filledIn = taughtIn(useSemesterOfMonth(`${schoolYearOfMonth(bulan).slice(0, 4)}-12`))
  const subjects = subjectOptions(taught)
  const own = assignments.filter((one) => one.kelasId === kelasId).map((one) => ({ ...one, guruName: '' }))
  // The viewer's own come second: where a subject stands in both lists, `find` meets the entry
  // with the teacher's name first.
  const offered = [...subjects, ...own]
  // The kept choice goes first, then the viewer's own first subject in this class. If the kept one
  // is not taught here, as after a change of class, the first on offer takes its place.
  const subject = offered.find(({ mapelId }) => mapelId === (chosenSubject || own[0]?.mapelId)) ?? offered[0]
  const mapelId = subject?.mapelId ?? ''
  // Teachers without the general right may still backfill a subject of their own in this class.
  const mayBackfill = may.mayBackfill || own.some((one) => one.mapelId === mapelId)
  const query = subjectRecapQuery(kelasId, mapelId, { bulan, ...year })
  const recap = useQuery(query)

  const rows = recap.data ?? []
  const days = dayNumbersOf(bulan)
  const isChosen = !!subject && isMonth(bulan)
  // While this holds the table gets undefined, not an empty list, and so does not claim that there
  // is nothing. Failed assignments keep it waiting, but the table is then given that query along
  // with its error. A failed timetable is no longer loading and holds nothing up.
  const isWaiting = !isReady || (!!kelasId && (!assigned.data || lessons.isLoading))
  const shown = { onClose: () => open(undefined), kelasId, kelasNama }
  // Makes a click handler that checks in order: no subject asks for a choice, no rows gives the
  // message passed in, and otherwise the action runs.
  const withRows = (empty: string, run: () => unknown) => () =>
    !subject ? toast.error(CHOOSE_FIRST) : rows.length ? run() : toast.error(empty)
  // Reads the rows again for the file; those on the screen serve `withRows` merely as a sign that
  // there is something to export.
  const exportSubject = () =>
    exportRecap(() => readAnew(query), { ...subjectWorkbook(subject?.mapelName ?? 'Mapel', kelasNama, bulan), days })
  // An assignment names a class and a subject. Setting the class alone could leave a subject
  // chosen that belongs to the class before.
  const chooseBoth = (one: { kelasId: string; mapelId: string }) => () => {
    chooseClass(one.kelasId)
    chooseSubject(one.mapelId)
  }

  // The table's key holds class and subject, so that a change of either begins on the first page.
  // Without a subject the table follows the request for the assignments, since that is what the
  // user is waiting for.
  return (
    <Card>
      <RekapBulananKelasToolbar
        {...toolbar}
        exportText="Ekspor Excel"
        printText="Unduh PDF"
        onBackfill={mayBackfill ? () => (subject ? open('backfill') : toast.error(CHOOSE_FIRST)) : undefined}
        onExport={withRows('Tidak ada data presensi untuk diekspor', exportSubject)}
        onPrint={withRows('Tidak ada data untuk dicetak', () => open('print'))}
      />
      <Chips
        label="Penugasan Saya"
        isTicked
        chips={assignments.map((one) => ({
          name: one.mapelName,
          note: one.kelasName,
          isChosen: one.kelasId === kelasId && one.mapelId === mapelId,
          onChoose: chooseBoth(one),
        }))}
      />
      <Chips
        label="Mata Pelajaran"
        chips={subjects.map((one) => ({
          name: one.mapelName,
          note: one.guruName.split(',')[0],
          isChosen: one.mapelId === mapelId,
          onChoose: () => chooseSubject(one.mapelId),
        }))}
      />
      <RecapTable
        key={`${kelasId} ${mapelId}`}
        kind="subject"
        {...{ view, bulan, onTrack }}
        query={subject ? recap : assigned}
        rows={isChosen ? recap.data : isWaiting ? undefined : []}
        emptyMessage={
          isChosen ? 'Tidak ada catatan presensi bulan ini.' : 'Silakan pilih kelas, mata pelajaran, dan bulan.'
        }
      />
      <OnDemand text="Memuat...">
        {dialog === 'print' && (
          <RekapPresensiPrintModal
            {...shown}
            {...{ tahunId, bulan, rows, subject }}
            viewMode={view}
            dayNumbers={days}
          />
        )}
        {dialog === 'backfill' && (
          <HistoricalBackfillModal
            {...shown}
            mapelId={mapelId}
            mapelNama={subject?.mapelName}
            guruId={filledIn.findLast((one) => one.mapel_id === mapelId)?.guru_id ?? undefined}
            tahunPelajaranId={tahunId}
          />
        )}
      </OnDemand>
    </Card>
  )
}
