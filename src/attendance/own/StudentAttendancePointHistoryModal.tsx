/*
 * Explains a month's discipline points in a dialog: the total on top, then a row for each kind of
 * attendance and one for violations. attendancePoints does the reckoning, and the rows work back
 * from its points to days.
 */
import { attendancePoints, type MonthCounts } from '@/attendance/rules'
import { monthLabel } from '@/attendance/tracking/rules'
import { getCurrentMonth } from '@/core/time'
import { Modal } from '@/ui/dialog/Modal'

type Props = {
  onClose: () => void
  rekapStats: Partial<MonthCounts>
  /**
   * Handed to attendancePoints along with the counts, not printed directly.
   */
  totalPoin?: number
  /**
   * When missing or empty, the heading names the current month.
   */
  bulanKey?: string
  /** `null` where they could not be read. */
  totalPelanggaran?: number | null
}

/** How a month's points come about. */
export default function StudentAttendancePointHistoryModal({
  rekapStats,
  totalPoin,
  bulanKey,
  totalPelanggaran = 0,
  ...dialog
}: Props) {
  const { onTime, late, excused, total } = attendancePoints(rekapStats, totalPoin)
  // Days are points divided by the rate, so onTime 180 reads as 18 days x 10. The divisors 10, 5
  // and 2 must match the rates in attendancePoints and the row titles, or the day counts come out
  // wrong. For violations null prints '-', while 0 prints as a clean record; an omitted prop
  // counts as 0 through its default.
  const rows = [
    ['Hadir Tepat Waktu (+10 Pts/hari)', `${onTime / 10} hari x 10 Pts`, `+${onTime} Pts`],
    ['Hadir Terlambat (+5 Pts/hari)', `${late / 5} hari x 5 Pts`, `+${late} Pts`],
    ['Izin / Sakit / Dispen (+2 Pts/hari)', `${excused / 2} hari x 2 Pts`, `+${excused} Pts`],
    [
      'Catatan Pelanggaran BK',
      'rekam pelanggaran',
      totalPelanggaran === null ? '-' : totalPelanggaran ? `${totalPelanggaran} Pelanggaran` : 'Bersih (0 Pelanggaran)',
    ],
  ]
  return (
    <Modal {...dialog} title="Riwayat Poin & Apresiasi">
      <div className="flex items-center justify-between gap-3 rounded-md bg-work-soft p-3 text-work-ink">
        <p>
          <b className="block font-semibold">Total Poin Kedisiplinan</b>Akumulasi Bulan{' '}
          {monthLabel(bulanKey || getCurrentMonth())}
        </p>
        <span className="shrink-0 text-xl font-semibold">+{total} Pts</span>
      </div>
      <h3 className="mt-4 font-semibold">Aturan Poin Kehadiran Resmi:</h3>
      <ul className="divide-y">
        {rows.map(([title, line, amount]) => (
          <li key={title} className="flex items-center justify-between gap-3 py-2">
            <span>
              {title}
              <span className="block text-sm text-muted">{line}</span>
            </span>
            <span className="max-w-1/2 shrink-0 text-right font-semibold">{amount}</span>
          </li>
        ))}
      </ul>
    </Modal>
  )
}
