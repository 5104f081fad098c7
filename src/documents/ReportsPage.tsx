/*
 * Offers three categories of reports as cards, with example figures above and an example list of
 * recent reports below. Each card asks useOpens whether the user may open its path, then shows
 * either a button that navigates there or a sentence saying that it is closed. The arrays hold
 * fixed content that the components only read; no report is loaded or generated here, and the
 * buttons in the recent list are disabled.
 */
import { Activity, ClipboardCheck, Download, FileText, GraduationCap, MonitorSmartphone } from 'lucide-react'
import { useNavigate } from 'react-router'

import { logger } from '@/core/logger'
import { useOpens } from '@/core/rights'
import { AppCard } from '@/ui/cards/AppCard'
import { SectionCard } from '@/ui/cards/SectionCard'
import { AppButton, type ButtonProps } from '@/ui/controls/AppButton'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { Badge } from '@/ui/feedback/Badge'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

const guide = {
  title: 'Pusat Laporan',
  description: 'Pilih kategori laporan yang Anda butuhkan.',
  items: [
    { text: 'Anda dapat memfilter data berdasarkan rentang waktu, kelas, atau individu tertentu sebelum mengunduh.' },
  ],
}

/**
 * Fixed example values, not measurements. The info alert in ReportsPage says so to the reader and
 * has to stay as long as these do.
 */
const stats = [
  { title: 'Laporan Bulan Ini', value: '24 Dokumen', icon: <FileText />, gradient: 'from-blue-soft to-indigo-soft' },
  { title: 'Aktivitas Sistem', value: '98.4%', icon: <Activity />, gradient: 'from-green-soft to-teal-soft' },
]

/** Each kind of report is made on the page of its own office. */
const categories = [
  {
    kind: 'attendance',
    icon: ClipboardCheck,
    title: 'Laporan Absensi',
    text: 'Hasilkan laporan kehadiran harian, mingguan, atau bulanan berdasarkan filter tertentu.',
    button: 'Buat Laporan',
    variant: 'primary',
    path: '/attendance/rekap',
  },
  {
    kind: 'academic',
    icon: GraduationCap,
    title: 'Laporan Akademik',
    text: 'Lihat ringkasan performa akademik dan progres kurikulum siswa secara transparan.',
    button: 'Lihat Akademik',
    variant: 'outline',
    path: '/rapor/cetak',
  },
  {
    kind: 'system',
    icon: MonitorSmartphone,
    title: 'Penggunaan Sistem',
    text: 'Pantau statistik penggunaan aplikasi oleh guru, siswa, dan staf administrasi.',
    button: 'Pantau Aktivitas',
    variant: 'ghost',
    path: '/academic/staff-logs',
  },
] satisfies { variant: ButtonProps['variant']; [field: string]: unknown }[]

/**
 * Examples as well, covered by the same alert. The id serves as the React key and must stay
 * unique. The type is shown as it stands and also picks the badge: "Attendance" gets the info
 * colour, another type the neutral one. An emptied array brings up the sentence that there are no
 * reports yet.
 */
const recent = [
  { id: 1, name: 'Laporan Absensi Bulanan - Juni 2026', date: '24 Jun 2026', type: 'Attendance' },
  { id: 2, name: 'Rekapitulasi Nilai Akademik - Semester Genap', date: '15 Jun 2026', type: 'Academic' },
]

/** Leads to the offices' reports. There is no list of finished ones yet: what stands here shows its place. */
export default function ReportsPage() {
  return (
    <AcademicPageLayout
      title="Pusat Laporan & Analitik"
      instruction={guide}
      stats={stats}
      hardeningModuleKey="reports_center"
    >
      <AppAlert variant="info" size="sm" className="max-lg:rounded-none max-lg:border-x-0">
        Angka di atas dan daftar laporan terbaru adalah contoh, bukan data sekolah Anda.
      </AppAlert>
      <div className="grid gap-2 lg:grid-cols-3 lg:gap-3">
        {categories.map((category) => (
          <Category key={category.kind} {...category} />
        ))}
      </div>
      <SectionCard title="Laporan Terbaru" fullWidth noPadding>
        {recent.length ? (
          <ul className="divide-y">
            {recent.map(({ id, name, date, type }) => (
              <li key={id} className="flex flex-wrap items-center gap-x-4 gap-y-2 px-4 py-2.5">
                <div className="min-w-0 grow basis-64">
                  <p className="font-medium">
                    {name} <Badge variant={type === 'Attendance' ? 'info' : 'neutral'}>{type}</Badge>
                  </p>
                  <p className="text-sm text-muted">Dibuat pada {date}</p>
                </div>
                <div className="flex gap-2">
                  <AppButton variant="outline" size="sm" disabled>
                    <Download aria-hidden /> Unduh
                  </AppButton>
                  <AppButton variant="ghost" size="sm" disabled>
                    Detail
                  </AppButton>
                </div>
              </li>
            ))}
          </ul>
        ) : (
          <p className="p-4 text-base text-muted">Belum ada laporan yang baru saja dibuat.</p>
        )}
      </SectionCard>
    </AcademicPageLayout>
  )
}

/**
 * Gets an entry of categories spread into its props. Its type is derived from that array, so a
 * field renamed there is reported here by the type checker.
 */
function Category({ kind, icon: Icon, title, text, button, variant, path }: (typeof categories)[number]) {
  const navigate = useNavigate()
  // The hook returns a function, which is asked about the path right away. The same path is used
  // for navigating, so the button appears only where this check agrees. The sentence shown
  // otherwise is the same for the three categories.
  const isOpen = useOpens()(path)
  function start() {
    // Only a log entry: the report itself is made on the page that opens next.
    logger.info(`Generating ${kind} report...`)
    // navigate may return a promise; void marks that nothing here waits for it.
    void navigate(path)
  }
  return (
    <AppCard>
      <div className="flex h-full flex-col items-start gap-1">
        <Icon className="mb-1 size-6 text-work-ink" aria-hidden />
        <h2 className="text-lg font-semibold">{title}</h2>
        <p className="mb-3 grow text-base text-muted">{text}</p>
        {isOpen ? (
          <AppButton variant={variant} onClick={start}>
            {button}
          </AppButton>
        ) : (
          <p className="text-sm text-muted">Hanya terbuka bagi administrator sekolah.</p>
        )}
      </div>
    </AppCard>
  )
}
