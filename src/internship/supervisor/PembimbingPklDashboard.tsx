/*
 * The desk of an internship supervisor: one read of the placements feeds the summary, the
 * journals, the print tab and the number on the menu. Year and semester come from the period
 * filter and go to the other tabs as ids. Approving or returning a journal looks the day up in the
 * lists from that read, so both start here and are handed down to the journal tab. A chosen intern
 * is held in state and shown in a dialog over whatever section is open.
 */
import { ClipboardCheck, Handshake, House, LayoutGrid, NotebookPen, Printer, Radar, Star, Users } from 'lucide-react'
import { lazy, useState, type ReactNode } from 'react'

import { useIsYearKnown } from '@/academic/periods/queries'
import { useWrite } from '@/core/cache'
import { useRoleFlags } from '@/core/rights'
import { DeskFrame } from '@/desk/DeskFrame'
import { useDesk } from '@/desk/useDesk'
import { appendSupervisorFeedback } from '@/internship/attendance/api'
import { AbsensiPklView } from '@/internship/attendance/embeds'
import { dayKinds } from '@/internship/attendance/writes'
import { pklQueries, usePlacements } from '@/internship/placements/queries'
import { internOf, type Penempatan } from '@/internship/placements/rules'
import { useAcademicFilter } from '@/pickers/period/useAcademicFilter'
import { Reading } from '@/ui/feedback/Feedback'
import { Skeleton } from '@/ui/feedback/Skeleton'
import { OnDemand } from '@/ui/form/OnDemand'

import { approveJournal } from './api'
import { computeDeskSummary } from './rules'

/**
 * Each section's code is loaded when it is first drawn, which keeps the desk itself small.
 */
const PklMonitoringTab = lazy(() => import('@/internship/visits/KunjunganPklView'))
const PklPenilaianTab = lazy(() => import('@/internship/grading/PklPenilaianTab'))
const MitraIndustriPage = lazy(() => import('@/internship/partners/MitraIndustriPage'))
const PklBimbinganTab = lazy(() => import('@/internship/placements/PenempatanPklView'))
const PklRingkasanTab = lazy(() => import('./PklRingkasanTab'))
const PklJurnalTab = lazy(() => import('./PklJurnalTab'))
const PklRekapTab = lazy(() => import('./PklRekapTab'))
const SiswaBimbinganDetailModal = lazy(() => import('./SiswaBimbinganDetailModal'))

/**
 * The ids are what the menu entries below name as their category.
 */
const categories = [
  { id: 'harian', label: 'Bimbingan PKL', shortLabel: 'Harian', icon: Users },
  { id: 'menu', label: 'Menu Bimbingan', shortLabel: 'Menu', icon: LayoutGrid },
]

/**
 * Each id returns as a key of the sections below; an entry renamed here has to be renamed there
 * too. With no journal waiting, 0 becomes undefined and the entry has no badge.
 */
const menuOf = (waiting?: number) => [
  { id: 'ringkasan', label: 'Beranda Bimbingan', icon: House, category: 'harian' },
  { id: 'bimbingan', label: 'Siswa Bimbingan', icon: Users, category: 'harian' },
  { id: 'jurnal', label: 'Verifikasi Jurnal', icon: NotebookPen, category: 'harian', badge: waiting || undefined },
  { id: 'presensi', label: 'Presensi & Rekap', icon: ClipboardCheck, category: 'harian' },
  { id: 'monitoring', label: 'Monitoring', icon: Radar, category: 'menu' },
  { id: 'penilaian', label: 'Penilaian', icon: Star, category: 'menu' },
  { id: 'rekap', label: 'Cetak', icon: Printer, category: 'menu' },
  { id: 'mitra', label: 'Mitra', icon: Handshake, category: 'menu' },
]

export default function PembimbingPklDashboard() {
  const { activeGuruId: guruId } = useRoleFlags()
  const { values, toolbarProps, selectedTahunPelajaranNama } = useAcademicFilter({
    enableTp: true,
    enableSemester: true,
  })
  const { tahunPelajaranId, semesterId } = values
  // The same scope serves the read here and the list given to the print tab, so both speak of the
  // same interns.
  const scope = { pembimbing_id: guruId, tahun_pelajaran_id: tahunPelajaranId }
  const query = usePlacements('attendance', scope, useIsYearKnown(tahunPelajaranId))
  // Until the answer is there the list is empty and every figure below comes from nothing. That is
  // why onceRead holds back the sections that show them.
  const placements = query.data ?? []
  const { stats, logbookList, kunjunganList } = computeDeskSummary(placements)
  // The badge is counted from the same placements as the journal tab, so the two agree.
  const desk = useDesk({ ecosystem: 'pembimbing_pkl', menu: menuOf(stats.jurnal_pending_review), categories })
  // The placement whose dialog is open; undefined means closed.
  const [detail, openDetail] = useState<Penempatan>()
  // A journal is approved by its day's id alone, so the row it belongs to is sought in the list of
  // this render.
  const approve = useWrite((dayId: string) => approveJournal(logbookList, dayId), dayKinds)
  // The write takes a single argument, so id and note travel as one object. The note is added by
  // way of the placements, not the journal rows.
  const reject = useWrite(
    ({ id, note }: { id: string; note: string }) => appendSupervisorFeedback(placements, id, note),
    dayKinds,
  )

  // Sections given these ids do not depend on the read above and are not held back by it.
  const host = { guruId, tahunPelajaranId, semesterId }
  // Data is asked for first, so a later read that fails does not take away what is already shown.
  // The error appears only if nothing was ever read, and the placeholder while neither is there.
  const onceRead = (section: ReactNode) =>
    query.data ? section : query.isError ? <Reading query={query} name="Siswa bimbingan" /> : <Placeholder />

  // The journal tab knows just the id of a placement, so the placement is looked up before the
  // dialog opens; an id that is not in the list opens nothing. Cancelled placements (BATAL) are
  // left out of the printed papers but still count in the summary's input.
  return (
    <>
      <DeskFrame
        desk={desk}
        counted={[query]}
        title="Pembimbing PKL"
        subtitle={query.data && `${stats.total_siswa_bimbingan} siswa bimbingan`}
        period={toolbarProps}
        sections={{
          ringkasan: onceRead(<PklRingkasanTab stats={stats} onOpen={desk.open} />),
          bimbingan: <PklBimbinganTab {...host} onOpenSiswaDetail={openDetail} />,
          jurnal: onceRead(
            <PklJurnalTab
              logbookList={logbookList}
              onApproveLogbook={approve.mutateAsync}
              onRejectLogbook={(id, note) => reject.mutateAsync({ id, note })}
              onOpenSiswaDetail={(id) => openDetail(placements.find((one) => one.id === id))}
            />,
          ),
          presensi: <AbsensiPklView {...host} />,
          monitoring: <PklMonitoringTab {...host} />,
          penilaian: <PklPenilaianTab {...host} />,
          rekap: onceRead(
            <PklRekapTab
              list={pklQueries.placements('attendance', scope)}
              placements={placements.filter(({ status }) => status !== 'BATAL')}
              visits={kunjunganList}
              tpTahun={selectedTahunPelajaranNama}
            />,
          ),
          mitra: <MitraIndustriPage hideLayout />,
        }}
      />
      {detail && (
        <OnDemand>
          <SiswaBimbinganDetailModal
            penempatanId={detail.id}
            intern={internOf(detail)}
            onClose={() => openDetail(undefined)}
          />
        </OnDemand>
      )}
    </>
  )
}

/**
 * Grey shapes in place of a section: a bar, four tiles, a bar and two panels. The role and label
 * tell a screen reader of the wait, since the shapes say nothing. The numbers are mere keys.
 */
const Placeholder = () => (
  <div role="status" aria-label="Memuat data..." className="grid gap-3">
    <Skeleton className="h-10" />
    <div className="grid card grid-cols-2 gap-3 p-3 lg:grid-cols-4">
      {[1, 2, 3, 4].map((tile) => (
        <Skeleton key={tile} className="h-14" />
      ))}
    </div>
    <Skeleton className="h-10" />
    <div className="grid gap-3 lg:grid-cols-2">
      <Skeleton className="h-64" />
      <Skeleton className="h-64" />
    </div>
  </div>
)
