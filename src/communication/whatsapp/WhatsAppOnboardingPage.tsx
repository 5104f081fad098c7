/*
 * Lists users with their contact status towards the WhatsApp bot and starts a greeting to one of
 * them or to all who have had no contact. The filter is the hub: figures, search field, selects
 * and page buttons change it through narrow, the query reads by it, and table, counts and pages
 * are drawn from the result. A row or the bulk button puts its subject into a single dialog state,
 * and the matching dialog takes over from there. The constants under the component are read only
 * at render, when the module has finished loading.
 */
import { useQuery } from '@tanstack/react-query'
import { ChevronLeft, ChevronRight, MessagesSquare, RefreshCw } from 'lucide-react'
import { useState } from 'react'
import { useNavigate } from 'react-router'

import { useIsMobile } from '@/core/breakpoints'
import { formatTanggalJam } from '@/core/dates'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Select } from '@/ui/controls/Select'
import { Filters } from '@/ui/data/Filters'
import { Table, type TableColumn } from '@/ui/data/Table'
import { useListFilter } from '@/ui/data/useListFilter'
import { Badge } from '@/ui/feedback/Badge'
import { Reading, Spinner } from '@/ui/feedback/Feedback'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'
import { Card, Toolbar } from '@/ui/frame/Page'

import { BulkGreetingConfirmDialog, GreetingPreviewDialog } from './GreetingDialogs'
import { PageIntro } from './PageIntro'
import { whatsappQueries } from './queries'
import type { WhatsappOnboardingUser as Person } from './rules'

const guide = {
  title: 'Panduan Integrasi WhatsApp Gateway',
  description: 'Langkah-langkah aktivasi perangkat WhatsApp resmi sekolah.',
  items: [
    { text: 'Pindai QR Code menggunakan aplikasi WhatsApp di smartphone admin/sekolah.', path: '/settings/whatsapp' },
    { text: 'Pastikan status perangkat terhubung hijau sebelum melakukan pengiriman massal.' },
  ],
  tips: ['Monitoring status pengiriman pesan selamat datang & panduan login via WA'],
}

/**
 * The keys are the values the filter takes, the texts what the select offers, in this order. ALL
 * has to remain the key for no restriction: the filter's start, its clearing and the count of
 * chosen filters rely on it.
 */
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

/**
 * BELUM and SUDAH are also what the last two figures narrow to, so a key changed here must change
 * there.
 */
const statuses: Record<string, string> = { ALL: 'Semua', BELUM: '🔴 Belum Komunikasi', SUDAH: '🟢 Sudah Komunikasi' }

/** Whom a greeting goes to: those who were listed and counted when it was asked for, whatever is searched since. */
type Bulk = { role: string; search: string; totalBelum: number }

/** Who has met the school's bot, and a greeting for those who have not. */
export default function WhatsAppOnboardingPage() {
  const { filter, narrow } = useListFilter({ role: 'ALL', status: 'ALL', search: '' }, 20)
  // While a changed filter is being read, the earlier result can stay in place as placeholder
  // data, so the table need not give way to the spinner. The spinner is for a first read, and the
  // error text appears only when there are no rows to keep.
  const list = useQuery(whatsappQueries.onboarding(filter))
  // One state serves both dialogs, so they cannot be open together. A field tells them apart:
  // totalBelum marks a bulk greeting, nama a person. If either type gained the other's field, both
  // dialogs would open.
  const [dialog, open] = useState<Person | Bulk>()
  const navigate = useNavigate()
  const isMobile = useIsMobile()
  // Zero until the first result, which keeps the bulk button disabled. The count is that of the
  // summary, not of the rows on the page shown.
  const totalBelum = list.data?.summary.totalBelum ?? 0
  const close = () => open(undefined)
  // The parameter names are those WhatsAppChatLogPage reads. Encoding keeps the values whole: in a
  // number such as +62812 the plus would otherwise be read back as a space, and an ampersand in a
  // name would cut it short.
  const showChat = ({ nama, no_hp }: Person) =>
    void navigate(`/notifications/wa-chat-logs?search=${encodeURIComponent(nama)}&phone=${encodeURIComponent(no_hp)}`)

  // Built for each row by the table. Sapa WA only opens the dialog with that person, whose
  // showChat leads to the same conversation as the first button.
  const actions = (person: Person) => (
    <>
      <AppButton
        variant="ghost"
        size="sm"
        // A phone has it in the greeting's dialog.
        className="max-lg:hidden"
        title={`Lihat riwayat percakapan WA ${person.nama}`}
        onClick={() => showChat(person)}
      >
        <MessagesSquare aria-hidden /> <span className="max-2xl:sr-only">Lihat Percakapan</span>
      </AppButton>
      <AppButton variant="outline" size="sm" onClick={() => open(person)}>
        Sapa WA
      </AppButton>
    </>
  )
  // Builds a select for one part of the filter. The computed key makes a choice of GURU under role
  // into narrow({ role: 'GURU' }), so name must be a field of the filter whose values are the keys
  // of labels.
  const choice = (label: string, name: 'role' | 'status', labels: Record<string, string>) => (
    <Select
      aria-label={label}
      className="lg:w-48"
      options={Object.entries(labels).map(([value, text]) => ({ value, label: text }))}
      value={filter[name]}
      onChange={(value) => narrow({ [name]: value })}
    />
  )

  // Until the summary has been read, the figures show a dash. After that the id-ID format groups
  // by dots, so 1234 appears as 1.234.
  return (
    <AcademicPageLayout
      title="WhatsApp Onboarding & Sapa Pengguna"
      instruction={guide}
      hardeningModuleKey="notifications_whatsapp_onboarding"
      onBack={() => void navigate('/notifications')}
      isLoadingStats={list.isLoading}
      stats={figures.map(([count, title, shown]) => ({
        title,
        value: list.data?.summary[count].toLocaleString('id-ID') ?? '-',
        gradient: count === 'totalBelum' ? 'from-danger-soft to-surface' : undefined,
        // Pressing a figure applies the filter that stands third in its entry, so the list shows
        // the people behind that number.
        onClick: () => narrow(shown),
      }))}
    >
      <PageIntro
        name="Onboarding & Sapaan WA Bot"
        text="Monitoring status komunikasi & kirim sapaan resmi WA Bot ke Guru, Staf, Siswa, dan Ortu"
      />
      <Card>
        <Toolbar
          action={
            <>
              <AppButton variant="outline" disabled={list.isRefetching} onClick={() => void list.refetch()}>
                <RefreshCw className="max-sm:hidden" aria-hidden />{' '}
                {list.isRefetching ? 'Memutakhirkan...' : 'Refresh Data'}
              </AppButton>
              {/* While another filter is being read, the count is still that of the one before. */}
              <AppButton
                disabled={!totalBelum || list.isPlaceholderData}
                onClick={() => open({ ...filter, totalBelum })}
              >
                {isMobile ? 'Sapa Semua' : 'Sapa Semua yang Belum Komunikasi'} ({totalBelum})
              </AppButton>
            </>
          }
        >
          <DebouncedSearchInput
            placeholder="Cari nama, no HP, atau detail info..."
            className="lg:w-72"
            value={filter.search}
            onChange={(search) => narrow({ search })}
          />
          <Filters
            count={[filter.role, filter.status].filter((chosen) => chosen !== 'ALL').length}
            onClear={() => narrow({ role: 'ALL', status: 'ALL' })}
          >
            {choice('Peran', 'role', roles)}
            {choice('Status', 'status', statuses)}
          </Filters>
        </Toolbar>
        {list.isLoading && <Spinner text="Memuat data pengguna & status komunikasi WA..." />}
        {list.isError && !list.data && <Reading query={list} name="Daftar pengguna" />}
        {list.data && (
          <>
            <Table
              data={list.data.rows}
              columns={columns}
              actions={actions}
              emptyMessage="Tidak ada pengguna yang memenuhi kriteria filter."
              card={(person) => (
                <>
                  <p className="font-semibold">{person.nama}</p>
                  <p className="truncate text-sm text-muted">
                    {person.statusKomunikasi !== 'SUDAH' && (
                      <span className="text-danger-ink">Belum Komunikasi • </span>
                    )}
                    {person.detailInfo || roleOf(person.userType)}
                  </p>
                </>
              )}
            />
            <Pages
              {...list.data}
              {...(list.isPlaceholderData && { page: filter.page })}
              onChange={(page) => narrow({ page })}
            />
          </>
        )}
      </Card>
      {dialog && 'totalBelum' in dialog && <BulkGreetingConfirmDialog {...dialog} onClose={close} />}
      {dialog && 'nama' in dialog && (
        <GreetingPreviewDialog person={dialog} onShowChat={() => showChat(dialog)} onClose={close} />
      )}
    </AcademicPageLayout>
  )
}

/**
 * Spread into the role figures so that pressing one also lifts a status chosen before: after Belum
 * Sapa, Guru & Staf asks for role GURU with status ALL. The last two figures hand over a status
 * and name no role.
 */
const everybody = { role: 'ALL', status: 'ALL' }
/** With what the list is narrowed to when one is pressed. */
const figures = [
  ['totalTotal', 'Total Pengguna', everybody],
  ['totalGuru', 'Guru & Staf', { ...everybody, role: 'GURU' }],
  ['totalSiswa', 'Siswa Active', { ...everybody, role: 'SISWA' }],
  ['totalOrtu', 'Orang Tua', { ...everybody, role: 'ORTU' }],
  ['totalBelum', 'Belum Sapa', { status: 'BELUM' }],
  ['totalSudah', 'Sudah Sapa', { status: 'SUDAH' }],
] as const

/**
 * GURU gives Guru and SISWA gives Siswa; any other value falls through to Ortu.
 */
const roleOf = (userType: string) => ({ GURU: 'Guru', SISWA: 'Siswa' })[userType] ?? 'Ortu'

/**
 * Whatever is not exactly SUDAH counts as not yet contacted, the same test the card in the table
 * makes.
 */
const StatusBadge = ({ status }: { status: string }) =>
  status === 'SUDAH' ? (
    <span className="text-success-ink">Sudah Komunikasi</span>
  ) : (
    <Badge variant="danger">Belum Komunikasi</Badge>
  )

/**
 * Each key is a field of the person, and render is given that field's value. This is why roleOf
 * can stand here as it is: it receives the userType.
 */
const columns: TableColumn<Person>[] = [
  { key: 'nama', label: 'Nama Pengguna' },
  { key: 'userType', label: 'Peran', render: roleOf },
  { key: 'no_hp', label: 'No. WhatsApp', className: 'tabular-nums' },
  { key: 'detailInfo', label: 'Detail Info / Kelas' },
  { key: 'statusKomunikasi', label: 'Status WA Bot', render: (status) => <StatusBadge status={status} /> },
  { key: 'lastCommAt', label: 'Komunikasi Terakhir', render: (at) => formatTanggalJam(at) },
]

/**
 * Pages count from 1. The whole result of the list is spread into these props, and the rows and
 * summary that come along are ignored.
 */
type PagesProps = { page: number; pages: number; total: number; onChange: (page: number) => void }

/**
 * Draws nothing when there is one page or none. While a new page is being read, the caller
 * replaces the old result's page with the filter's own: if page 2 is still on show and 3 was asked
 * for, pressing next asks for 4 and not for 3 again. At the first and the last page the button
 * that would lead outside is disabled.
 */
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
