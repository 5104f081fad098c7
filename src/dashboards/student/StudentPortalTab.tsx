/*
 * Shows the student a grid of links to the other parts of the application. The links come from the
 * constant `tiles`; each is either a route or the id of a dashboard tab, and tab tiles appear only
 * when `hasTab` agrees. While a meeting is running, an extra row on top opens the attendance
 * scanner.
 */
import { useQuery } from '@tanstack/react-query'
import {
  Activity,
  Award,
  BookOpen,
  Briefcase,
  Building2,
  FileText,
  Globe,
  GraduationCap,
  HeartHandshake,
  Mail,
  Shield,
  ShieldCheck,
  ShoppingCart,
  Users,
  Wallet,
  Wrench,
} from 'lucide-react'
import { useState } from 'react'
import { useNavigate } from 'react-router'

import { TeacherSosialisasiScanModal } from '@/communication/socialisation/embeds'
import { sosialisasiQueries } from '@/communication/socialisation/queries'
import { isSosialisasiBannerActive } from '@/communication/socialisation/rules'
import { HubCard, HubListRow } from '@/ui/cards/Hub'
import { Unread } from '@/ui/feedback/Unread'
import { OnDemand } from '@/ui/form/OnDemand'

/**
 * Tiles name their icon by key, and the key type is derived from this object, so a tile naming an
 * icon that isn't here fails to compile. Add an icon here before using it in a tile.
 */
const PORTAL_ICON_KEYS = {
  BookOpen,
  Shield,
  Building2,
  Globe,
  HeartHandshake,
  Users,
  Activity,
  Wrench,
  Award,
  Briefcase,
  ShieldCheck,
  FileText,
  Mail,
  Wallet,
  ShoppingCart,
  GraduationCap,
}

/** A tile leads to a page, or to one of the dashboard's tabs. */
const tiles: { title: string; subtitle: string; icon: keyof typeof PORTAL_ICON_KEYS; to: string }[] = [
  {
    title: 'Kehadiran & Izin',
    subtitle: 'Poin, kalender dan pengajuan izin',
    icon: 'Activity',
    to: '/attendance/my-attendance',
  },
  { title: 'Rapor', subtitle: 'Hasil belajar setiap semester', icon: 'GraduationCap', to: '/rapor/cetak' },
  { title: 'Kalender Akademik', subtitle: 'Agenda dan hari libur sekolah', icon: 'Globe', to: '/kurikulum/kalender' },
  { title: 'Jadwal Pelajaran', subtitle: 'Pelajaran kelas selama sepekan', icon: 'BookOpen', to: 'jadwal' },
  { title: 'Ujian CBT', subtitle: 'Jadwal, ruang dan riwayat ujian', icon: 'ShieldCheck', to: 'cbt' },
  { title: 'PKL', subtitle: 'Presensi dan jurnal harian', icon: 'Briefcase', to: 'pkl' },
  { title: 'Ekstrakurikuler', subtitle: 'Pembina dan jadwal latihan', icon: 'Users', to: 'ekskul' },
  { title: 'Buku Catatan', subtitle: 'Prestasi dan tata tertib', icon: 'Award', to: 'catatan' },
  { title: 'Dokumen', subtitle: 'Berkas pribadi di sekolah', icon: 'FileText', to: 'berkas' },
  { title: 'Koperasi Siswa', subtitle: 'Simpanan dan belanja', icon: 'Wallet', to: 'koperasi' },
  { title: 'Peminjaman Alat', subtitle: 'Ajukan dan pantau pinjaman Anda', icon: 'Wrench', to: '/sarpras/loans' },
]

/**
 * `hasTab` must know the same ids that `tiles` uses in `to`, or the tile silently disappears.
 */
type Props = { hasTab: (tab: string) => boolean; onNavigateTab: (tab: string) => void; onBackToBeranda: () => void }

export default function StudentPortalTab({ hasTab, onNavigateTab, onBackToBeranda }: Props) {
  const navigate = useNavigate()
  // `dataUpdatedAt` serves as the clock for the banner: it is judged at the moment of the last
  // successful read, not at each render. Rendering thus gives the same result for the same data,
  // and the banner changes only when a new answer arrives. Before the first answer the value is 0.
  const meeting = useQuery(sosialisasiQueries.active())
  const [isScanning, scan] = useState(false)
  // The leading slash is the only thing that tells the two kinds apart: '/rapor/cetak' is a route,
  // 'jadwal' is a tab. A route written without it would be taken for a tab and be filtered out
  // unless `hasTab` knew it.
  const isPage = (to: string) => to.startsWith('/')
  // Routes pass the filter without asking `hasTab`. `navigate` may return a promise, which `void`
  // discards on purpose. A failed read of the meeting is left to `Unread` below the tiles, so the
  // tiles remain usable, and the scanner is mounted only while `isScanning` is true.
  return (
    <HubCard
      title="Portal Aplikasi"
      actionLabel="Beranda"
      onAction={onBackToBeranda}
      noPadding
      bodyClassName="grid *:min-w-0 sm:grid-cols-2"
    >
      {isSosialisasiBannerActive(meeting.data, new Date(meeting.dataUpdatedAt)) && (
        <HubListRow
          title="Scan Presensi Rapat"
          subtitle="Sosialisasi sedang berlangsung"
          icon={HeartHandshake}
          onClick={() => scan(true)}
        />
      )}
      {tiles
        .filter(({ to }) => isPage(to) || hasTab(to))
        .map(({ to, icon, ...texts }) => (
          <HubListRow
            key={to}
            {...texts}
            icon={PORTAL_ICON_KEYS[icon]}
            onClick={() => (isPage(to) ? void navigate(to) : onNavigateTab(to))}
          />
        ))}
      <Unread name="Jadwal rapat" reads={[meeting]} className="col-span-full px-gutter py-2" />
      <OnDemand>{isScanning && <TeacherSosialisasiScanModal onClose={() => scan(false)} />}</OnDemand>
    </HubCard>
  )
}
