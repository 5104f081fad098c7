/*
 * Presents one month of lessons as a book or as cards, with filters, paging, CSV export and
 * dialogs for journals, materials and attendance. The filter state decides the query; its result
 * is reversed, cleared of handed-over lessons in one's own book, and cut into pages. Whose book is
 * on screen decides whether it can be edited: a leader viewing a colleague reads only, while the
 * same leader's own book is open for filling in. Export takes the whole filtered month, not just
 * the visible page.
 */
import { useQuery } from '@tanstack/react-query'
import { Notebook } from 'lucide-react'
import { lazy, Suspense, useCallback, useState } from 'react'
import toast from 'react-hot-toast'
import { useSearchParams } from 'react-router'

import { guruIdOf } from '@/attendance/class-lessons/rules'
import { LessonDialog } from '@/attendance/lesson/embeds'
import { sesiListQuery } from '@/attendance/lesson/queries'
import { isHandedOver, type KbmSessionView } from '@/attendance/lesson/rules'
import { useLessonDialog } from '@/attendance/lesson/state'
import { readsLessonHistory } from '@/attendance/readers'
import { isMonth } from '@/attendance/rules'
import { daysOfMonth } from '@/core/days'
import { saveFile } from '@/core/files'
import { errorText } from '@/core/request'
import { useIsReader, useRoleFlags } from '@/core/rights'
import { getCurrentMonth } from '@/core/time'
import { Pagination } from '@/ui/data/Pagination'
import { Modal } from '@/ui/dialog/Modal'
import { Notice, Reading, Spinner } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'
import { Card } from '@/ui/frame/Page'
import { PageLayout } from '@/ui/frame/PageLayout'

import { BukuJurnalTable } from './BukuJurnalTable'
import { RiwayatAjarToolbar, type HistoryFilter } from './RiwayatAjarToolbar'
import { journalBookCsv } from './rules'
import { SesiAjarCard } from './SesiAjarCard'

/**
 * Fetched when a lesson's attendance is first opened, so the page itself loads without it.
 */
const SesiAttendanceList = lazy(() => import('@/attendance/lesson/SesiAttendanceList'))

const PAGE = 30

async function exportJournalBookCsv(sessions: KbmSessionView[], isManager: boolean, bulan: string) {
  // Without lessons no file is made; the message takes its place and the promise still resolves.
  if (!sessions.length) return void toast.error('Tidak ada data jurnal untuk diekspor')
  try {
    const file = new Blob([journalBookCsv(sessions, isManager)], { type: 'text/csv;charset=utf-8;' })
    // The month "2025-03" gives 3 and 2025, so the name ends in _3_2025.csv; Number drops the
    // leading zero.
    await saveFile(file, `Buku_Jurnal_Mengajar_${Number(bulan.slice(5))}_${bulan.slice(0, 4)}.csv`)
    toast.success('Buku Jurnal Mengajar berhasil diekspor!', { icon: '📄' })
  } catch (error) {
    // Failures end here as a message. The caller clears its busy flag in a plain then, which would
    // not run if this function rejected.
    toast.error(errorText(error, 'Gagal mengekspor data'))
  }
}

/** A month of lessons and their journals: a teacher's own, or everybody's for those who lead the school. */
export default function RiwayatAjarPage() {
  const { user, isAdmin, isKurikulum, isKepalaSekolah } = useRoleFlags()
  const ownId = guruIdOf(user)
  // Someone without a teacher id has no book of their own to show, so the choice of teacher is
  // opened to them. Access to the page is decided separately by canView.
  const mayManage = !!(isAdmin || isKurikulum || isKepalaSekolah || !ownId)
  // A reminder leads to the month in which something is missing in one's own book.
  const asked = useSearchParams()[0].get('bulan') ?? ''
  // The address is read for the starting state only; later changes to it do not move the filter. A
  // valid month in it also selects the reader's own book, while otherwise the teacher stays empty
  // and leaders begin with everybody.
  const [filter, setFilter] = useState<HistoryFilter>({
    bulan: isMonth(asked) ? asked : getCurrentMonth(),
    kelasId: '',
    guruId: (isMonth(asked) && ownId) || '',
    view: 'book',
  })
  // For those who may not manage, the filter's teacher is ignored and their own id is used.
  const guruId = mayManage ? filter.guruId : ownId
  // Leaders teach, too: their own journals they fill like anybody else.
  const isManager = guruId !== ownId
  const [page, setPage] = useState(1)
  const [isExporting, setExporting] = useState(false)
  const [detail, setDetail] = useState<KbmSessionView>()
  const { dialog, show } = useLessonDialog()
  const days = daysOfMonth(`${filter.bulan}-01`)
  const month = useQuery(
    sesiListQuery({ tanggal_mulai: days[0], tanggal_selesai: days.at(-1), guru_id: guruId, kelas_id: filter.kelasId }),
  )
  // Handed-over lessons are removed from one's own book but kept in a manager's view. toReversed
  // leaves the cached list as it was.
  const sessions = month.data?.toReversed().filter((sesi) => isManager || !isHandedOver(sesi, ownId)) ?? []
  const totalPages = Math.ceil(sessions.length / PAGE)
  // Keeps the page within bounds when the list shrinks. 65 lessons make 3 pages, so a remembered
  // page 5 becomes 3; with no lessons totalPages is 0 and the page is still 1.
  const currentPage = Math.max(1, Math.min(page, totalPages))
  // Zero-based start of the page: page 2 starts at 30, and the book numbers its first row 31.
  const first = (currentPage - 1) * PAGE
  const shown = sessions.slice(first, first + PAGE)
  const onOpenJournal = useCallback((item: KbmSessionView) => show({ kind: 'journal', item }), [show])
  const onOpenBahanAjar = useCallback((item: KbmSessionView) => show({ kind: 'material', item }), [show])
  const actions = { isManager, onOpenJournal, onViewDetail: setDetail }
  // useIsReader is a hook called within the JSX, so an early return must not be placed above this
  // point.
  return (
    <PageLayout title="Riwayat Mengajar" canView={useIsReader(readsLessonHistory)}>
      <Card>
        <RiwayatAjarToolbar
          filter={filter}
          hasTeacherChoice={mayManage}
          onChange={(changes) => {
            // Another filter means another list, so paging starts again at the first page.
            setFilter({ ...filter, ...changes })
            setPage(1)
          }}
          canExport={!!month.data && !isExporting}
          onExport={() => {
            // The flag goes up before the work begins and switches canExport off, which prevents a
            // second export from starting meanwhile.
            setExporting(true)
            void exportJournalBookCsv(sessions, isManager, filter.bulan).then(() => setExporting(false))
          }}
        />
        {month.isLoading && <Spinner text="Memuat Buku Agenda Jurnal..." />}
        {month.isLoadingError && <Reading query={month} name="Riwayat mengajar" />}
        {month.data && !sessions.length && (
          <Notice
            icon={Notebook}
            title="Belum Ada Catatan Jurnal"
            text="Tidak ada data sesi mengajar yang sesuai dengan filter periode atau kelas yang dipilih."
          />
        )}
        {shown.length > 0 && filter.view === 'book' && (
          <BukuJurnalTable sessions={shown} firstNumber={first + 1} {...actions} />
        )}
        {filter.view === 'cards' && (
          <div className="-mr-px grid md:grid-cols-2 xl:grid-cols-3">
            {shown.map((sesi) => (
              <SesiAjarCard
                key={sesi.id}
                sesi={sesi}
                isReadOnly={isManager}
                onOpenBahanAjar={onOpenBahanAjar}
                {...actions}
              />
            ))}
          </div>
        )}
        {totalPages > 1 && (
          <Pagination
            {...{ currentPage, totalPages }}
            total={sessions.length}
            itemsPerPage={PAGE}
            onPageChange={setPage}
          />
        )}
      </Card>
      <OnDemand onClose={() => show()}>
        {dialog && <LessonDialog dialog={dialog} show={show} isReadOnly={isManager} />}
      </OnDemand>
      {detail && (
        <Modal
          title={`Presensi ${detail.kegiatan} · ${detail.kelas_nama}`}
          size="2xl"
          onClose={() => setDetail(undefined)}
        >
          <Suspense fallback={<Spinner />}>
            <SesiAttendanceList sesi={detail} isReportMode />
          </Suspense>
        </Modal>
      )}
    </PageLayout>
  )
}
