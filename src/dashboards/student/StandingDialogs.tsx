import clsx from 'clsx'
import type { ReactNode } from 'react'

import { AppButton } from '@/ui/controls/AppButton'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { Progress } from '@/ui/feedback/Progress'

import { signed, type RecordBook } from './standing'
import { Empty, Points, Standings, type StandingsProps } from './Standings'

type Dialog = { onClose: () => void }

const SmallDialog = ({
  closeText,
  children,
  ...modal
}: Dialog & { title: string; description: string; closeText: string; children: ReactNode }) => (
  <Modal {...modal} size="md">
    {children}
    <ModalFooter>
      <AppButton variant="outline" onClick={modal.onClose}>
        {closeText}
      </AppButton>
    </ModalFooter>
  </Modal>
)

const counters = {
  hadir: 'bg-green-soft text-green-ink',
  sakit: 'bg-amber-soft text-amber-ink',
  izin: 'bg-blue-soft text-blue-ink',
  alpa: 'bg-red-soft text-red-ink',
}

type MonthProps = Dialog & {
  selectedMonthFormatted: string
  /** None before the month's first counted day. */
  attendanceRate?: number
  monthStats: Record<keyof typeof counters, number>
  onNavigateToTab: (tab: string) => void
}

export function MonthlyAttendanceDialog({
  selectedMonthFormatted,
  attendanceRate,
  monthStats,
  onNavigateToTab,
  ...dialog
}: MonthProps) {
  const rate = attendanceRate === undefined ? '-' : `${attendanceRate}%`
  return (
    <SmallDialog
      {...dialog}
      title="Rincian Kehadiran Bulanan"
      description={`${selectedMonthFormatted} • Presensi ${rate}`}
      closeText="Tutup Rincian"
    >
      <dl className="grid grid-cols-4 gap-2 text-center">
        {Object.entries(counters).map(([status, colours]) => (
          <div key={status} className={clsx('rounded-md py-2', colours)}>
            <dt className="text-xs font-medium">{status.toUpperCase()}</dt>
            <dd className="text-xl font-semibold">{monthStats[status as keyof typeof counters]}</dd>
          </div>
        ))}
      </dl>
      <p className="mt-4 mb-1.5 flex justify-between text-base">
        Tingkat Kehadiran <strong>{rate}</strong>
      </p>
      <Progress aria-label="Tingkat Kehadiran" value={attendanceRate ?? 0} />
      <p className="mt-4 mb-2 text-sm text-muted">
        Lihat riwayat kalender lengkap dan surat izin presensi di Tab Kehadiran.
      </p>
      <AppButton
        variant="outline"
        size="sm"
        onClick={() => {
          dialog.onClose()
          onNavigateToTab('kehadiran')
        }}
      >
        Buka Tab Kehadiran ›
      </AppButton>
    </SmallDialog>
  )
}

export const ClassStandingsDialog = ({
  onClose,
  currentClassName,
  selectedMonthFormatted,
  ...standings
}: Dialog & StandingsProps & Record<'currentClassName' | 'selectedMonthFormatted', string>) => (
  <SmallDialog
    onClose={onClose}
    title="Klasemen Kedisiplinan Kelas"
    description={`Kelas ${currentClassName} • ${selectedMonthFormatted}`}
    closeText="Tutup Klasemen"
  >
    <div className="-mx-3">
      <Standings {...standings} />
    </div>
  </SmallDialog>
)

type BookProps = Dialog & Pick<RecordBook, 'bukuCatatanList' | 'totalPoinPrestasi' | 'prestasiCount'>

export function AchievementBookDialog({ onClose, bukuCatatanList, totalPoinPrestasi, prestasiCount }: BookProps) {
  const achievements = bukuCatatanList.filter(({ type }) => type === 'PRESTASI')
  return (
    <SmallDialog
      onClose={onClose}
      title="Buku Catatan Prestasi & Penghargaan"
      description={`Total +${totalPoinPrestasi} Poin Bonus • ${prestasiCount} Penghargaan`}
      closeText="Tutup Buku Prestasi"
    >
      {achievements.length ? (
        <div className="-mx-3">
          <BookEntries entries={achievements} />
        </div>
      ) : (
        <Empty>Belum ada catatan prestasi atau penghargaan yang terdaftar.</Empty>
      )}
    </SmallDialog>
  )
}

export const BookEntries = ({ entries }: { entries: RecordBook['bukuCatatanList'] }) => (
  <ul className="divide-y">
    {entries.map(({ id, type, judul, kategori, pencatat, tanggal, poin = 0, status }) => (
      <li key={`${type} ${id}`} className="flex items-start gap-3 px-3 py-2">
        <div className="min-w-0 grow">
          <p className="text-base font-medium">{judul}</p>
          <p className="text-sm text-muted">{`Kategori: ${kategori} • Pencatat: ${pencatat}`}</p>
          <p className="text-sm text-muted">Tanggal: {tanggal}</p>
        </div>
        <Points note={status}>{signed(type === 'PRESTASI' ? poin : -poin)}</Points>
      </li>
    ))}
  </ul>
)
