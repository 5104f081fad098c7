/*
 * Shows three divisions to the principal, each as a grid of figures above a card that leads to the
 * division's own module. A tab runs its queries, picks each figure from the field names it may
 * arrive under, and passes the value through `told` with its unit. The queries also go to the grid
 * as `reads`, apart from the overview one in the office tab. Navigation is prepared by `useOpener`
 * before the markup, and tiles without an `onClick` lead nowhere.
 */
import { useQuery } from '@tanstack/react-query'
import {
  ArrowLeftRight,
  Briefcase,
  BriefcaseBusiness,
  ChartLine,
  DatabaseZap,
  DoorOpen,
  GraduationCap,
  Handshake,
  Inbox,
  Package,
  PenLine,
  Wrench,
} from 'lucide-react'
import { useNavigate } from 'react-router'

import { overviewQuery } from '@/dashboards/queries'
import { told } from '@/dashboards/rules'
import { OUT } from '@/facilities/rules'
import { unsignedLetters } from '@/office/rules'
import { HubCard } from '@/ui/cards/Hub'
import { AppButton } from '@/ui/controls/AppButton'

import { KepsekMetricGrid } from './KepsekMetricGrid'
import { principalQueries } from './queries'

/**
 * Being a hook, it must run at the top level of a component and in the same order on each render.
 * That is why the tabs make their openers up front and not inside the item lists.
 */
function useOpener(path: string) {
  const navigate = useNavigate()
  return () => void navigate(path)
}

export function KepsekSarprasTab() {
  const read = useQuery(principalQueries.facilities())
  // Until data arrives the empty object makes every figure undefined, so the tiles can be built
  // without checks. Below, `??` moves on to the second field name only for null or undefined, so a
  // genuine 0 under the first name is kept.
  const stats = read.data ?? {}
  const open = useOpener('/sarpras/inventory')
  // The loans list opens with its status filter set to the shared constant, so the address follows
  // if that value changes.
  const openLoans = useOpener(`/sarpras/loans?status=${OUT}`)
  const openRepairs = useOpener('/sarpras/maintenance')
  return (
    <>
      <KepsekMetricGrid
        reads={[read]}
        items={[
          {
            label: 'Total Aset KIB',
            value: told(stats.total_assets ?? stats.totalAssets, ' Unit'),
            subtitle: 'Buku Induk KIB',
            icon: Package,
            color: 'teal',
            onClick: open,
          },
          {
            label: 'Ruangan & Lab',
            value: told(stats.total_rooms ?? stats.totalRooms, ' Ruang'),
            subtitle: 'Siap pakai & baik',
            icon: DoorOpen,
            color: 'blue',
          },
          {
            label: 'Peminjaman Aktif',
            value: told(stats.active_loans ?? stats.totalLoaned, ' Transaksi'),
            subtitle: 'Alat praktik lab',
            icon: ArrowLeftRight,
            color: 'indigo',
            onClick: openLoans,
          },
          {
            label: 'Usulan Perbaikan',
            value: told(stats.pending_repairs ?? stats.pendingRepairs, ' Usulan'),
            subtitle: 'Butuh persetujuan',
            icon: Wrench,
            color: 'rose',
            onClick: openRepairs,
          },
        ]}
      />
      <Way
        title="Inventarisasi & Manajemen Aset Sekolah"
        heading="Buku Induk Kartu Inventaris Barang (KIB A, B, C, D, E)"
        text="Pantau laporan pengadaan aset, mutasi inventaris, dan verifikasi kondisi fisik sarana prasarana sekolah."
        button="Buka Modul Sarpras"
        onOpen={open}
      />
    </>
  )
}

/**
 * Figures come mainly from the industry query; the careers query only fills in for the vacancies.
 * Both are handed to the grid.
 */
export function KepsekHubinTab() {
  const read = useQuery(principalQueries.industry())
  const stats = read.data ?? {}
  // The second request waits until the first has succeeded and turned out to have no
  // `totalLowonganAktif`. When that field is present, even as 0, careers is not fetched from here.
  const careers = useQuery({
    ...principalQueries.careers(),
    enabled: read.isSuccess && stats.totalLowonganAktif === undefined,
  })
  // Either the employment rate or, failing that, the tracer coverage. With no rate and a coverage
  // of 62.4 the tile gets 62 and the subtitle 'Alumni terlacak'. A rate of 0 is kept as 0, because
  // `employed && ...` returns the 0 itself, and null or undefined pass through unrounded.
  const employed = stats.employmentRate ?? stats.tracerCoverage
  const open = useOpener('/hubin/dashboard')
  // The query string selects the placement subtab and its active entries, in line with what the
  // tile counts.
  const openInterns = useOpener('/hubin/dashboard?subtab=penempatan&status=AKTIF')
  const openPartners = useOpener('/hubin/dashboard?subtab=mitra')
  return (
    <>
      <KepsekMetricGrid
        reads={[read, careers]}
        items={[
          {
            label: 'Siswa PKL Aktif',
            value: told(stats.pklAktif ?? stats.active_students ?? stats.totalSiswaPkl ?? stats.total_pkl, ' Siswa'),
            subtitle: 'Magang di industri',
            icon: Briefcase,
            color: 'amber',
            onClick: openInterns,
          },
          {
            label: 'Mitra Industri (DUDI)',
            value: told(stats.totalMitra ?? stats.total_mitra, ' PT'),
            subtitle: 'Terdaftar sebagai mitra',
            icon: Handshake,
            color: 'blue',
            onClick: openPartners,
          },
          {
            label: 'Lowongan Kerja BKK',
            value: told(stats.totalLowonganAktif ?? careers.data?.active_jobs, ' Loker'),
            subtitle: 'Tersedia untuk alumni',
            icon: BriefcaseBusiness,
            color: 'emerald',
          },
          {
            label: 'Tracer Study',
            value: told(employed && Math.round(employed), '%'),
            // Without the first figure it is how many have answered at all.
            subtitle: stats.employmentRate == null && employed != null ? 'Alumni terlacak' : 'Terserap kerja/usaha',
            icon: ChartLine,
            color: 'purple',
            onClick: open,
          },
        ]}
      />
      <Way
        title="Portal Hubungan Industri & Praktik Kerja Lapangan"
        heading="Kemitraan Dunia Usaha & Dunia Industri (DU/DI)"
        text="Kelola nota kesepahaman MoU kemitraan, pantau monitoring pembimbing PKL, dan serapan lulusan sekolah."
        button="Buka Modul Hubin"
        onOpen={open}
      />
    </>
  )
}

export function KepsekTuTab() {
  // Both queries start together, but only the office one is given to the grid. Until the overview
  // has data, or if it fails, the teacher tile uses the office's staff total.
  const [read, overview] = [useQuery(principalQueries.office()), useQuery(overviewQuery())]
  const stats = read.data ?? {}
  const open = useOpener('/correspondence/dashboard')
  const openTeachers = useOpener('/academic/guru')
  // One result supplies both the count on the tile and the status in its link, so the tile opens
  // the letters it counted. Without a status the link asks for 'ALL', and without a count the tile
  // falls back to `pending_sign`.
  const unsigned = unsignedLetters(stats.suratKeluar)
  const openUnsigned = useOpener(`/correspondence/surat-keluar?status=${unsigned.status ?? 'ALL'}`)
  return (
    <>
      <KepsekMetricGrid
        reads={[read]}
        items={[
          {
            label: 'Surat Masuk Baru',
            value: told(stats.suratMasuk?.baru ?? stats.incoming_letters, ' Berkas'),
            subtitle: 'Perlu disposisi',
            icon: Inbox,
            color: 'blue',
            onClick: open,
          },
          {
            label: 'Pengesahan / TTD',
            value: told(unsigned.count ?? stats.pending_sign, ' Surat'),
            subtitle: 'Menunggu TTD digital',
            icon: PenLine,
            color: 'amber',
            onClick: openUnsigned,
          },
          // The office's figure also counts its own people.
          {
            label: 'Total Tenaga Pendidik',
            value: told(overview.data?.total_guru ?? stats.kepegawaian?.totalPtk, ' Guru'),
            subtitle: 'Tercatat di Dapodik',
            icon: GraduationCap,
            color: 'emerald',
            onClick: openTeachers,
          },
          // Nobody counts this one yet.
          {
            label: 'Kelengkapan Dapodik',
            value: '-',
            subtitle: 'Belum ada data',
            icon: DatabaseZap,
            color: 'cyan',
          },
        ]}
      />
      <Way
        title="Pusat Korespondensi, Disposisi & Arsip Sekolah"
        heading="Buku Agenda Surat Masuk & Pengesahan Surat Keluar"
        text="Akses buku agenda persuratan, terbitkan instruksi disposisi surat masuk, dan sahkan surat keluar resmi sekolah."
        button="Buka Modul Tata Usaha"
        onOpen={open}
      />
    </>
  )
}

/**
 * All four texts are required, so a tab that leaves one out does not compile.
 */
type WayProps = Record<'title' | 'heading' | 'text' | 'button', string> & { onOpen: () => void }

/**
 * Declared below the tabs that use it, which works because they read it while rendering, after the
 * module has finished loading.
 */
const Way = ({ title, heading, text, button, onOpen }: WayProps) => (
  <HubCard title={title}>
    <div className="flex flex-wrap items-center gap-3">
      <div className="min-w-0 grow basis-72">
        <p className="font-medium">{heading}</p>
        <p className="text-sm text-muted">{text}</p>
      </div>
      <AppButton onClick={onOpen}>{button}</AppButton>
    </div>
  </HubCard>
)
