import { useQuery } from '@tanstack/react-query'
import { ChevronLeft, ChevronRight, MessagesSquare, RefreshCw, Send } from 'lucide-react'
import { useState } from 'react'
import { useNavigate } from 'react-router'

import { formatTanggalJam } from '@/core/dates'
import { AnalyticsCard, AnalyticsRow } from '@/ui/cards/AnalyticsCard'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Table, type TableColumn } from '@/ui/data/Table'
import { useListFilter } from '@/ui/data/useListFilter'
import { Badge } from '@/ui/feedback/Badge'
import { Reading, Spinner } from '@/ui/feedback/Feedback'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'
import { Card } from '@/ui/frame/Page'

import { Chips } from './Chips'
import { BulkGreetingConfirmDialog, GreetingPreviewDialog } from './GreetingDialogs'
import { PageIntro } from './PageIntro'
import { whatsappQueries } from './queries'
import type { WhatsappOnboardingSummary, WhatsappOnboardingUser as Person } from './rules'

const guide = {
  title: 'Panduan Integrasi WhatsApp Gateway',
  description: 'Langkah-langkah aktivasi perangkat WhatsApp resmi sekolah.',
  items: [
    { text: 'Pindai QR Code menggunakan aplikasi WhatsApp di smartphone admin/sekolah.', path: '/settings/whatsapp' },
    { text: 'Pastikan status perangkat terhubung hijau sebelum melakukan pengiriman massal.' },
  ],
  tips: ['Monitoring status pengiriman pesan selamat datang & panduan login via WA'],
}

const roles: Record<string, string> = {
  ALL: 'Semua Peran',
  GURU: '📚 Guru',
  SISWA: '🎓 Siswa',
  ORTU: '👨👩👧 Ortu',
  KEPALA_SEKOLAH: '👨💼 Kepala Sekolah',
  WALIKELAS: '🏫 Wali Kelas',
  PETUGAS_KELAS: '📋 Petugas Kelas',
  PETUGAS_GERBANG: '🛡️ Petugas Gerbang',
  KAPROG: '👨🏫 Kaprog',
  WAKA: '👔 Para Waka',
  TOOLMAN: '🔧 Toolman',
  TU: '📁 Tata Usaha',
  BPBK: '💬 Guru BP/BK',
  KOPERASI: '🏪 Koperasi',
}

const statuses: Record<string, string> = { ALL: 'Semua', BELUM: '🔴 Belum Komunikasi', SUDAH: '🟢 Sudah Komunikasi' }

/** Who has met the school's bot, and a greeting for those who have not. */
export default function WhatsAppOnboardingPage() {
  const { filter, narrow } = useListFilter({ role: 'ALL', status: 'ALL', search: '' }, 20)
  const list = useQuery(whatsappQueries.onboarding(filter))
  const [dialog, open] = useState<Person | 'bulk'>()
  const navigate = useNavigate()
  const totalBelum = list.data?.summary.totalBelum ?? 0
  const close = () => open(undefined)
  const showChat = ({ nama, no_hp }: Person) =>
    void navigate(`/notifications/wa-chat-logs?search=${encodeURIComponent(nama)}&phone=${encodeURIComponent(no_hp)}`)

  const actions = (person: Person) => (
    <div className="flex gap-1.5 lg:justify-end">
      <AppButton
        variant="ghost"
        size="sm"
        title={`Lihat riwayat percakapan WA ${person.nama}`}
        onClick={() => showChat(person)}
      >
        <MessagesSquare aria-hidden /> <span className="lg:max-2xl:sr-only">Lihat Percakapan</span>
      </AppButton>
      <AppButton variant="outline" size="sm" onClick={() => open(person)}>
        Sapa WA
      </AppButton>
    </div>
  )

  return (
    <AcademicPageLayout
      title="WhatsApp Onboarding & Sapa Pengguna"
      instruction={guide}
      hardeningModuleKey="notifications_whatsapp_onboarding"
    >
      <PageIntro
        name="Onboarding & Sapaan WA Bot"
        text="Monitoring status komunikasi & kirim sapaan resmi WA Bot ke Guru, Staf, Siswa, dan Ortu"
      >
        <AppButton variant="outline" disabled={list.isRefetching} onClick={() => void list.refetch()}>
          <RefreshCw aria-hidden /> {list.isRefetching ? 'Memutakhirkan...' : 'Refresh Data'}
        </AppButton>
      </PageIntro>
      <OnboardingSummaryCards summary={list.data?.summary} isLoading={list.isLoading} />
      <Card>
        <div className="grid grid-cols-1 gap-2 border-b px-gutter py-2 lg:p-3">
          <Chips label="Peran:" options={roles} value={filter.role} onChange={(role) => narrow({ role })} />
          <div className="flex flex-wrap items-center gap-2">
            <Chips label="Status:" options={statuses} value={filter.status} onChange={(status) => narrow({ status })} />
            <DebouncedSearchInput
              placeholder="Cari nama, no HP, atau detail info..."
              className="lg:w-72"
              value={filter.search}
              onChange={(search) => narrow({ search })}
            />
            {/* While another filter is being read, the count is still that of the one before. */}
            <AppButton
              className="ml-auto max-sm:w-full"
              disabled={!totalBelum || list.isPlaceholderData}
              onClick={() => open('bulk')}
            >
              <Send className="max-sm:hidden" aria-hidden /> Sapa Semua yang Belum Komunikasi ({totalBelum})
            </AppButton>
          </div>
        </div>
        {list.isLoading && <Spinner text="Memuat data pengguna & status komunikasi WA..." />}
        {list.isError && !list.data && <Reading query={list} name="Daftar pengguna" />}
        {list.data && (
          <>
            <Table
              data={list.data.rows}
              columns={[
                ...columns,
                { key: 'actions', label: 'Aksi', align: 'right', render: (_, person) => actions(person) },
              ]}
              emptyMessage="Tidak ada pengguna yang memenuhi kriteria filter."
              card={(person) => (
                <>
                  <p className="font-semibold">
                    {person.nama} <RoleBadge userType={person.userType} />
                  </p>
                  <p className="text-sm text-muted">
                    {person.no_hp} • {person.detailInfo}
                  </p>
                  <p className="mb-1 text-sm text-muted">
                    <StatusBadge status={person.statusKomunikasi} />{' '}
                    {person.lastCommAt && formatTanggalJam(person.lastCommAt)}
                  </p>
                  {actions(person)}
                </>
              )}
            />
            <Pages {...list.data} onChange={(page) => narrow({ page })} />
          </>
        )}
      </Card>
      {dialog === 'bulk' && <BulkGreetingConfirmDialog {...filter} totalBelum={totalBelum} onClose={close} />}
      {typeof dialog === 'object' && (
        <GreetingPreviewDialog person={dialog} onShowChat={() => showChat(dialog)} onClose={close} />
      )}
    </AcademicPageLayout>
  )
}

const figures = [
  ['totalTotal', 'Total Pengguna'],
  ['totalGuru', 'Guru & Staf'],
  ['totalSiswa', 'Siswa Active'],
  ['totalOrtu', 'Orang Tua'],
  ['totalBelum', 'Belum Sapa'],
  ['totalSudah', 'Sudah Sapa'],
] as const

const OnboardingSummaryCards = ({
  summary,
  isLoading,
}: {
  summary?: WhatsappOnboardingSummary
  isLoading: boolean
}) => (
  <AnalyticsRow className="max-lg:grid-cols-3">
    {figures.map(([count, title]) => (
      <AnalyticsCard
        key={count}
        variant="compact-premium"
        mobileCompact
        title={title}
        value={summary?.[count].toLocaleString('id-ID') ?? '-'}
        isLoading={isLoading}
        gradient={count === 'totalBelum' ? 'from-danger-soft to-surface' : undefined}
      />
    ))}
  </AnalyticsRow>
)

function RoleBadge({ userType }: { userType: string }) {
  if (userType === 'GURU') return <Badge variant="blue">Guru</Badge>
  return userType === 'SISWA' ? <Badge variant="emerald">Siswa</Badge> : <Badge variant="amber">Ortu</Badge>
}

const StatusBadge = ({ status }: { status: string }) =>
  status === 'SUDAH' ? (
    <Badge variant="success">Sudah Komunikasi</Badge>
  ) : (
    <Badge variant="danger">Belum Komunikasi</Badge>
  )

const columns: TableColumn<Person>[] = [
  { key: 'nama', label: 'Nama Pengguna' },
  { key: 'userType', label: 'Peran', render: (userType) => <RoleBadge userType={userType} /> },
  { key: 'no_hp', label: 'No. WhatsApp', className: 'tabular-nums' },
  { key: 'detailInfo', label: 'Detail Info / Kelas' },
  { key: 'statusKomunikasi', label: 'Status WA Bot', render: (status) => <StatusBadge status={status} /> },
  { key: 'lastCommAt', label: 'Komunikasi Terakhir', render: (at) => formatTanggalJam(at) },
]

type PagesProps = { page: number; pages: number; total: number; onChange: (page: number) => void }

const Pages = ({ page, pages, total, onChange }: PagesProps) =>
  pages > 1 && (
    <nav aria-label="Halaman" className="flex items-center gap-1 border-t px-gutter py-1.5 text-sm text-muted lg:px-3">
      <p className="grow">
        Menampilkan halaman {page} dari {pages} ({total} total data)
      </p>
      <IconButton
        label="Halaman Sebelumnya"
        icon={ChevronLeft}
        disabled={page <= 1}
        onClick={() => onChange(page - 1)}
      />
      <IconButton
        label="Halaman Berikutnya"
        icon={ChevronRight}
        disabled={page >= pages}
        onClick={() => onChange(page + 1)}
      />
    </nav>
  )
