import { lazy, Suspense, useState } from 'react'
import { Link, useSearchParams } from 'react-router'

import { TabSwitcher } from '@/ui/controls/Tabs'
import { Spinner } from '@/ui/feedback/Feedback'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

const RekapBulananKelasContent = lazy(() => import('./RekapBulananKelasContent'))
const RekapBulananMapelContent = lazy(() => import('./RekapBulananMapelContent'))

const tabs = [
  { id: 'BULANAN_KELAS', label: 'Bulanan Per Kelas' },
  { id: 'BULANAN_MAPEL', label: 'Rekap Per Mapel' },
] as const
type Tab = (typeof tabs)[number]['id']

const otherReports = {
  'Bulanan Siswa': '/attendance/rekap/siswa-bulanan',
  'Harian Siswa': '/attendance/rekap/siswa-harian',
  'Tracking Siswa': '/attendance/tracking-siswa',
  'Cetak Berkas': '/attendance/cetak-berkas',
}

const instruction = {
  title: 'Panduan Laporan Rekap Presensi',
  description:
    'Halaman ini menyajikan rekapitulasi data kehadiran siswa per kelas dan per mata pelajaran secara menyeluruh.',
  items: [
    {
      text: "Pilih Tab 'Bulanan Per Kelas' untuk melihat presensi akumulatif seluruh siswa kelas.",
      path: '/attendance/rekap/kelas-bulanan',
    },
    {
      text: "Pilih Tab 'Rekap Per Mapel' untuk melihat presensi siswa khusus pada sesi mata pelajaran tertentu.",
      path: '/attendance/rekap/mapel-bulanan',
    },
    {
      text: "Gunakan sakelar tampilan 'Total Akumulasi' dan 'Detail Per Hari' (Matrix 1..31) untuk cetak laporan PDF/Excel.",
    },
  ],
}

export default function RekapPage({ initialTab = 'BULANAN_KELAS' }: { initialTab?: Tab }) {
  const [address] = useSearchParams()
  const [tab, setTab] = useState<Tab>(address.get('tab') === 'mapel' ? 'BULANAN_MAPEL' : initialTab)
  return (
    <AcademicPageLayout title="Laporan & Rekap Presensi" instruction={instruction} hardeningModuleKey="rekappage">
      <div className="flex flex-wrap items-center justify-between gap-2 max-lg:px-gutter">
        <TabSwitcher
          aria-label="Jenis rekap"
          className="max-lg:grow"
          options={tabs}
          activeTab={tab}
          onChange={setTab}
        />
        <nav aria-label="Laporan lain" className="flex flex-wrap gap-x-4 text-sm font-medium text-work-ink">
          {Object.entries(otherReports).map(([label, path]) => (
            <Link key={path} to={path} className="py-1.5 hover:underline">
              {label}
            </Link>
          ))}
        </nav>
      </div>
      <Suspense fallback={<Spinner text="Memuat konten rekapitulasi..." />}>
        {tab === 'BULANAN_KELAS' ? <RekapBulananKelasContent /> : <RekapBulananMapelContent />}
      </Suspense>
    </AcademicPageLayout>
  )
}
