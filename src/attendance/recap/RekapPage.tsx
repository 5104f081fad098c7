/*
 * Offers the class and subject recaps as two tabs of one page, with ways to four related reports
 * beside them. The starting tab comes from the address or the caller and is then handled by
 * useKeptChoice. Only the content of the active tab is rendered, and its code is loaded when first
 * needed, with a spinner meanwhile. On a phone the tab labels are shorter and the links fold into
 * a menu.
 */
import { CalendarDays, Clock, EllipsisVertical, Printer, Radar } from 'lucide-react'
import { lazy, Suspense } from 'react'
import { Link, useNavigate, useSearchParams } from 'react-router'

import { useIsPhoneFrame } from '@/core/breakpoints'
import { IconButton } from '@/ui/controls/AppButton'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { ActionMenu } from '@/ui/data/ActionMenu'
import { Spinner } from '@/ui/feedback/Feedback'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'
import { useKeptChoice } from '@/ui/frame/useKeptChoice'

/**
 * Both lazy components are created once at module level. Created inside the page, they would be
 * new types on each render, and React would remount the content and lose its state. Each imported
 * module must have a default export.
 */
const RekapBulananKelasContent = lazy(() => import('./RekapBulananKelasContent'))
const RekapBulananMapelContent = lazy(() => import('./RekapBulananMapelContent'))

/**
 * The literal ids are kept by "as const", so the Tab type below follows this list. A new tab also
 * needs its own branch in the page, since whatever is not BULANAN_KELAS renders the subject recap.
 */
const tabs = [
  { id: 'BULANAN_KELAS', label: 'Bulanan Per Kelas', short: 'Per Kelas' },
  { id: 'BULANAN_MAPEL', label: 'Rekap Per Mapel', short: 'Per Mapel' },
] as const
type Tab = (typeof tabs)[number]['id']

/**
 * One list serves both forms: the phone menu uses label, icon and path, the wide link row only
 * label and path.
 */
const otherReports = [
  { label: 'Bulanan Siswa', path: '/attendance/rekap/siswa-bulanan', icon: CalendarDays },
  { label: 'Harian Siswa', path: '/attendance/rekap/siswa-harian', icon: Clock },
  { label: 'Tracking Siswa', path: '/attendance/tracking-siswa', icon: Radar },
  { label: 'Cetak Berkas', path: '/attendance/cetak-berkas', icon: Printer },
]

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
  const navigate = useNavigate()
  const isPhone = useIsPhoneFrame()
  // An address with tab=mapel wins over initialTab; other values of tab are ignored. The result is
  // only the proposal given to useKeptChoice, which returns the tab in use.
  const [tab, setTab] = useKeptChoice<Tab>('rekap', address.get('tab') === 'mapel' ? 'BULANAN_MAPEL' : initialTab)
  return (
    <AcademicPageLayout title="Laporan & Rekap Presensi" instruction={instruction} hardeningModuleKey="rekappage">
      <div className="flex items-center justify-between gap-2 max-lg:px-gutter">
        <TabSwitcher
          aria-label="Jenis rekap"
          className="min-w-0 max-lg:grow"
          options={isPhone ? tabs.map(({ id, short }) => ({ id, label: short })) : tabs}
          activeTab={tab}
          onChange={setTab}
        />
        {isPhone ? (
          <ActionMenu
            label="Laporan lain"
            actions={otherReports.map(({ path, ...report }) => ({ ...report, onClick: () => void navigate(path) }))}
          >
            {(opener) => <IconButton {...opener} label="Laporan lain" icon={EllipsisVertical} variant="outline" />}
          </ActionMenu>
        ) : (
          <nav aria-label="Laporan lain" className="flex flex-wrap gap-x-4 text-sm font-medium text-work-ink">
            {otherReports.map(({ label, path }) => (
              <Link key={path} to={path} className="py-1.5 hover:underline">
                {label}
              </Link>
            ))}
          </nav>
        )}
      </div>
      <Suspense fallback={<Spinner text="Memuat konten rekapitulasi..." />}>
        {tab === 'BULANAN_KELAS' ? <RekapBulananKelasContent /> : <RekapBulananMapelContent />}
      </Suspense>
    </AcademicPageLayout>
  )
}
