/*
 * Presents the Dhuha programme as a page with four tabs, or as bare content for use inside another
 * frame. The programme state is read once here and handed to the strip, the sections and the
 * headline figures, so they agree with one another. Only the section of the chosen tab is put into
 * the tree, within its own error boundary and Suspense, so a failing or loading section leaves the
 * strip and the tabs usable.
 */
import { Suspense, useState } from 'react'
import { useNavigate } from 'react-router'

import { useIsReader } from '@/core/rights'
import { readsDhuha } from '@/student-affairs/readers'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'
import { InfraErrorBoundary } from '@/ui/frame/InfraErrorBoundary'

import { dhuhaSections } from './dhuhaSections'
import { pageFigures, ScheduleStrip, TabPlaceholder } from './ProgrammeHead'
import { allMeetings, useProgramme } from './queries'

/**
 * The ids are keys into the result of dhuhaSections, and the const assertion lets the compiler
 * check that lookup. The schedule rules have no tab here; a section that needs them navigates to
 * the schedule page through the callback below.
 */
const tabs = [
  { id: 'statistik', label: 'Performa Perkembangan' },
  { id: 'laporan_kelas', label: 'Laporan Per Rombel' },
  { id: 'laporan_tim', label: 'Laporan Pendamping' },
  { id: 'kepanitiaan', label: 'Terminal Presensi & POS' },
] as const

export default function PembiasaanDhuhaPage({ hideLayout = false }: { hideLayout?: boolean }) {
  const canView = useIsReader(readsDhuha)
  const programme = useProgramme('dhuha', allMeetings)
  // The tab is plain state and not part of the address, so a reload starts at the statistics
  // again.
  const [tab, setTab] = useState<(typeof tabs)[number]['id']>('statistik')
  const navigate = useNavigate()
  const content = (
    <div className="grid grid-cols-1 gap-2 lg:gap-3">
      <ScheduleStrip of="dhuha" programme={programme} />
      <TabSwitcher className="max-lg:mx-gutter print:hidden" options={tabs} value={tab} onChange={setTab} />
      <InfraErrorBoundary place={tab} fallbackTitle="Pembiasaan Dhuha gagal ditampilkan">
        <Suspense fallback={<TabPlaceholder />}>
          {dhuhaSections(programme, () => void navigate('/kesiswaan/jadwal-kegiatan'))[tab]}
        </Suspense>
      </InfraErrorBoundary>
    </div>
  )
  // The hooks above must run in both cases, which is why this choice comes after them. The bare
  // form keeps the strip and the tabs but drops the title, the guide and the figures.
  if (hideLayout) return content
  return (
    <AcademicPageLayout
      title="Pembiasaan Dhuha"
      instruction={guide}
      hardeningModuleKey="pembiasaan_dhuha"
      canView={canView}
      permissionMessage="Anda tidak memiliki izin untuk mengakses modul Pembiasaan Dhuha."
      stats={pageFigures({ of: 'dhuha', programme })}
      isLoadingStats={programme.isLoading}
    >
      {content}
    </AcademicPageLayout>
  )
}

/**
 * Declared after the component but read only when it renders, by which time the module has run to
 * its end. The items mention the tabs by their labels, so renaming a tab means changing the text
 * here too.
 */
const guide = {
  title: 'Panduan Operasional Pembiasaan Dhuha',
  description: (
    <>
      <p>
        Pusat laporan perkembangan, evaluasi performa jamaah per rombel, dan presensi terpadu Pembiasaan Sholat Dhuha.
      </p>
      <p>
        Modul ini mengelola seluruh kegiatan <strong>Pembiasaan Dhuha Bersama</strong> di sekolah, mencakup kehadiran
        pembina rohis, monitoring jamaah per rombel, dan cetak arsip berkas fisik.
      </p>
      <p>
        <strong>Fungsi:</strong> Presensi terintegrasi jam KBM dan rekap komprehensif pendamping serta jamaah siswa.
      </p>
      <p>
        <strong>Waktu Penggunaan:</strong> Sebelum dan selama sesi Pembiasaan Dhuha berlangsung di masjid / lapangan
        sekolah.
      </p>
    </>
  ),
  items: [
    { text: 'Buka tab Performa Perkembangan untuk melihat tren partisipasi siswa dalam rentang waktu.' },
    { text: 'Gunakan tab Laporan Per Rombel & Laporan Pendamping untuk arsip dan cetak fisik.' },
    {
      text: 'Akses tab Terminal Presensi & POS saat jam kegiatan berlangsung untuk scan RFID atau presensi guru mapel.',
    },
  ],
}
