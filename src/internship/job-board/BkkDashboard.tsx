/*
 * Puts together the desk of the job exchange: the menu with its counts, the period filter and a
 * page for each section. One query for the summary feeds the menu, the first section and the
 * notice about incomplete data. The desk hook holds the open section, and the summary's buttons
 * change it through the same hook. Most pages are loaded lazily.
 */
import { useQuery } from '@tanstack/react-query'
import { lazy, Suspense, useState, type ReactNode } from 'react'

import { DivisiStrukturOrganisasiView } from '@/academic/organisation/embeds'
import { cache } from '@/core/cache'
import { Failure } from '@/core/request'
import { DeskFrame } from '@/desk/DeskFrame'
import { useDesk } from '@/desk/useDesk'
import { useAcademicFilter } from '@/pickers/period/useAcademicFilter'
import { LoadingIndicator } from '@/ui/feedback/LoadingIndicator'

import { BkkBerandaTab } from './BkkBerandaTab'
import { bkkMenuCategories, getBkkMenuItems } from './menu'
import { careerQueries } from './queries'

/**
 * The code of these pages is fetched when they are first rendered, so each needs a Suspense around
 * it, which the loading helper gives.
 */
const CetakBerkasHubinPage = lazy(() => import('@/internship/papers/CetakBerkasHubinPage'))
const MitraIndustriPage = lazy(() => import('@/internship/partners/MitraIndustriPage'))
const BkkPage = lazy(() => import('./BkkPage'))
const TracerStudyPage = lazy(() => import('./TracerStudyPage'))

const titles = {
  ringkasan: 'Pusat Karir',
  loker: 'Lowongan Kerja',
  pelamar: 'Data Pelamar',
  tracer: 'Tracer Study',
  mitra: 'Mitra Perusahaan',
  rekap: 'Cetak Dokumen',
  struktur_organisasi: 'Struktur BKK',
}

/**
 * Each page gets a boundary of its own, so while one loads the frame and menu around it stay on
 * screen.
 */
const loading = (text: string, page: ReactNode) => (
  <Suspense fallback={<LoadingIndicator text={text} />}>{page}</Suspense>
)

export default function BkkDashboard() {
  const period = useAcademicFilter({ enableTp: true, enableSemester: true })
  const year = `TP ${period.selectedTahunPelajaranNama ?? 'Aktif'}`
  const read = useQuery(careerQueries.desk())
  const stats = read.data
  // The counts fall back to 0 until the summary arrives, but the percentage stays undefined, so
  // the menu can tell unknown from 0.
  const menu = getBkkMenuItems({
    activeJobs: stats?.active_jobs ?? 0,
    pendingInterviews: stats?.pending_interviews ?? 0,
    totalMitra: stats?.total_mitra ?? 0,
    tracerAbsorbedPct: stats?.tracer_absorbed_pct,
  })
  const desk = useDesk({ ecosystem: 'bkk', menu, categories: bkkMenuCategories, unlisted: titles, inPlace: true })
  // Counts the requests for a new vacancy and serves as the key of the vacancies page. A plain
  // flag would work only once: going from 1 to 2 mounts the page again, with its form asked for
  // again.
  const [newVacancies, setNewVacancies] = useState(0)
  // Set only when the chosen year is known to be inactive. For the active year, or while the year
  // is still unknown, it stays undefined.
  const earlierYear = period.activeTpYear?.is_active === false ? period.values.tahunPelajaranId : undefined

  function createVacancy() {
    setNewVacancies(newVacancies + 1)
    desk.open('loker')
  }

  async function refresh() {
    // The empty filter matches each query in the cache, not only this desk's. Without throwOnError
    // a failed refetch would be swallowed and the success text shown.
    await cache.invalidateQueries({}, { throwOnError: true })
    // A summary with missing parts doesn't reject by itself, so it is looked up after the refetch
    // and turned into a failure here.
    if (!cache.getQueryData(careerQueries.desk().queryKey)?.isComplete) throw new Failure('Gagal memperbarui data')
  }

  return (
    <DeskFrame
      desk={desk}
      counted={[{ isError: stats?.isComplete === false, refetch: read.refetch }]}
      title="Bursa Kerja Khusus"
      subtitle={`${year} • Karir & Penyaluran`}
      badge="BKK"
      identity={
        <>
          <p className="text-sm text-muted">Penyaluran Alumni</p>
          <p className="text-lg font-semibold">BKK</p>
          <p className="text-sm text-muted">Periode Aktif: {year}</p>
        </>
      }
      period={period.toolbarProps}
      onRefresh={refresh}
      refreshedText="Data BKK berhasil disinkronkan"
      sections={{
        ringkasan: <BkkBerandaTab read={read} onTabSelect={desk.open} onCreateJob={createVacancy} />,
        // A section keeps its state: what it begins with anew has another key.
        loker: loading(
          'Memuat lowongan kerja BKK...',
          <BkkPage key={newVacancies} hideLayout adds={newVacancies > 0} />,
        ),
        pelamar: loading('Memuat data pelamar kerja alumni...', <BkkPage hideLayout initialSubTab="pelamar" />),
        tracer: loading('Memuat modul tracer study alumni...', <TracerStudyPage hideLayout />),
        mitra: loading('Memuat mitra DU/DI rekrutmen...', <MitraIndustriPage hideLayout />),
        rekap: loading('Memuat dokumen & laporan BKK...', <CetakBerkasHubinPage hideLayout yearId={earlierYear} />),
        struktur_organisasi: <DivisiStrukturOrganisasiView divisionCode="BKK" />,
      }}
    />
  )
}
