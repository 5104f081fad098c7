/*
 * Joins the desk's class, period and students to the hooks that print, and shows the result as a
 * header card, class actions and a student list. The desk context is read first, because each
 * printing hook takes its class or period from it. Row events go from the list through one
 * `events` object to a print handler or to `open`, which sets the dialog shown below the page.
 * Local state holds at most one desk dialog, while the summary form and the render progress have
 * open flags of their own. Leaving the page resets the progress store.
 */
import { lazy, useEffect, useState, type ComponentProps } from 'react'

import { useJenjang } from '@/academic/state'
import { isEvenSemester } from '@/grades/papers/rules'
import { NoPeriod } from '@/pickers/period/NoPeriod'
import { Reading } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'
import { Card } from '@/ui/frame/Page'

import { CetakRaporHeaderCard } from './CetakRaporHeaderCard'
import { ClassActions } from './ClassActions'
import { DeskDialog, type OpenDialog } from './DeskDialog'
import type { DocumentEvents } from './documentControls'
import { useRenderProgressStore } from './state'
import { StudentDocumentList } from './StudentDocumentList'
import { useDeskContext, type DeskContext } from './useDeskContext'
import { usePklDocumentHandlers } from './usePklDocumentHandlers'
import { useRaporCetakHandlers } from './useRaporCetakHandlers'
import { useRaporPrintActions } from './useRaporPrintActions'
import { useRaporSummaryForm } from './useRaporSummaryForm'
import { useSteadyEvents } from './useSteadyEvents'

/**
 * Both are fetched when first rendered, so they stand inside OnDemand with its waiting text
 * instead of loading with the page.
 */
const RaporRenderProgressModal = lazy(() => import('./RaporRenderProgressModal'))
const RaporSummaryModal = lazy(() => import('./RaporSummaryModal'))

/**
 * The order of the checks matters: a search explains an empty list before any role does. A student
 * with a class reads that the report is not available yet, and one without a class that they are
 * not enrolled. A homeroom teacher gets a text when the school year is not the current one. The
 * remaining cases give undefined, which makes StudentDocumentList use its own default text.
 */
function emptyTextOf({ activeRoleTab, academic, searchQuery, selectedKelas }: DeskContext) {
  if (searchQuery) return 'Tidak ada siswa yang cocok dengan pencarian Anda.'
  if (activeRoleTab === 'siswa' && selectedKelas) return 'Rapor Anda pada semester ini belum tersedia.'
  if (activeRoleTab === 'siswa')
    return 'Anda tidak terdaftar di kelas mana pun pada semester ini. Pilih tahun pelajaran atau semester lain.'
  return activeRoleTab === 'wali_kelas' && !academic.isCurrentTpActive
    ? 'Kelas ini berisi siswa lain pada tahun itu. Rapor lama siswa Anda dibuka dari tahun berjalan, pada pilihan semester tiap siswa.'
    : undefined
}

/** Every report-card document of a class, for one student or for all. A student finds their own here. */
export default function CetakRaporView() {
  const desk = useDeskContext()
  const { selectedKelas, kelasNama, period, filteredStudents } = desk
  // The same class and period go to the PKL handlers and to DeskDialog, so a direct print and a
  // preview work on the same data.
  const of = { ...period, kelasId: selectedKelas, kelasNama, waliKelas: desk.waliKelas }
  const { isJenjangSmk } = useJenjang()
  const [dialog, open] = useState<OpenDialog>()

  const print = useRaporPrintActions(period)
  const reports = useRaporCetakHandlers({ selectedKelas, kelasNama, period, filteredStudents })
  // This gets the whole class, while `reports` gets the filtered students. It also reports its
  // loading through `reports.setPdfLoading`, because the list reads a single `pdfLoading`, so
  // `reports` has to be created first.
  const pkl = usePklDocumentHandlers(of, desk.students, reports.setPdfLoading)
  const year = { isGenap: isEvenSemester(period.semesterNama), graduates: desk.graduates }
  const summary = useRaporSummaryForm({ selectedKelas, period, ...year })
  // Selecting `isOpen` alone keeps the page from rendering again at each progress step.
  const isRenderShown = useRenderProgressStore(({ isOpen }) => isOpen)
  // The effect returns `reset` as its cleanup, so it runs when the page unmounts, not when it
  // mounts.
  useEffect(() => useRenderProgressStore.getState().reset, [])

  // StudentDocumentList is memoised, and callbacks with a new identity on each render would defeat
  // that.
  const events = useSteadyEvents<Required<DocumentEvents>>({
    onPrintBiodata: print.printBiodata,
    onPrintRaporSemester: print.printRaporSemester,
    onPrintRaporSumatif: print.printRaporSumatif,
    // The list hands over an id but the handler takes a row. The lookup uses all students of the
    // desk, so a changed search cannot hide the row. The id must belong to one of them.
    onPrintP5: (id) => reports.handlePrintP5(desk.students.find((row) => row.id === id)!),
    onPrintRaporPkl: pkl.handlePrintRaporPkl,
    onPrintSertifikatPkl: pkl.handlePrintSertifikatPkl,
    onPrintSertifikatUkk: (row) => open({ name: 'ukk', row }),
    onPrintSkl: print.printSkl,
    onOpenTranskrip: (row) => open({ name: 'transkrip', row }),
    onOpenSummaryModal: summary.handleOpenSummaryModal,
    // Every document but the certificate opens at once with its row. The certificate needs a
    // placement first, so that is awaited, and no dialog opens when none comes back.
    onPreview: async (name, row) => {
      if (name !== 'sertifikat') return open({ name, row })
      const placement = await pkl.handleOpenSertifikatPkl(row)
      if (placement) open({ name, row, placement })
    },
  })

  // A failure is shown before anything else. The missing period is reported once loading has
  // ended, so the notice does not flash while the desk is still being read. Without
  // `mayWriteNotes` the list gets no summary handler, which also hides its absence badges.
  return (
    <AcademicPageLayout
      title="Cetak Rapor"
      canView={desk.tabs.length > 0}
      permissionMessage="Rapor dicetak oleh wali kelas dan bagian kurikulum."
    >
      <div className="grid grid-cols-1 gap-2 lg:gap-3">
        <CetakRaporHeaderCard
          desk={desk}
          onOpenMonitoringModal={selectedKelas ? () => open({ name: 'monitoring' }) : undefined}
        />
        <Card>
          {desk.activeRoleTab !== 'siswa' && (
            <ClassActions
              {...{ desk, reports, pkl }}
              onPrintLeger={() =>
                void print.printLeger(
                  selectedKelas,
                  period.tahunPelajaranId,
                  period.semesterId,
                  kelasNama,
                  desk.waliKelas,
                )
              }
            />
          )}
          {desk.failure ? (
            <Reading query={desk.failure as ComponentProps<typeof Reading>['query']} name="Daftar siswa" />
          ) : !desk.isLoading && !period.semesterId ? (
            <NoPeriod title="Pilih Tahun Pelajaran dan Semester terlebih dahulu" />
          ) : (
            <StudentDocumentList
              {...events}
              onOpenSummaryModal={desk.mayWriteNotes ? events.onOpenSummaryModal : undefined}
              students={filteredStudents}
              isLoading={desk.isLoading}
              emptyText={emptyTextOf(desk)}
              isJenjangSmk={isJenjangSmk}
              pdfLoading={reports.pdfLoading}
              modeCetakRapor={desk.modeCetakRapor}
            />
          )}
        </Card>
      </div>
      <OnDemand text="Memuat...">
        {dialog && <DeskDialog dialog={dialog} of={of} major={desk.major} onClose={() => open(undefined)} />}
        {summary.isSummaryModalOpen && <RaporSummaryModal {...summary} />}
        {isRenderShown && <RaporRenderProgressModal />}
      </OnDemand>
    </AcademicPageLayout>
  )
}
