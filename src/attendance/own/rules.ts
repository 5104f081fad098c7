/*
 * Turns loosely worded records into what the attendance pages show: a month's grid, a count of
 * lessons attended and the labels for today. Statuses come as free text, so words are searched for
 * in upper case, and negated ones are kept from passing as presence. The counts of
 * summarizeTodaySessions are made to be spread into the input of buildTodayStatusLabels.
 */
import type { RawKbmSession } from '@/attendance/lesson/rules'
import { isMonth } from '@/attendance/rules'
import { daysOfMonth, weekdayIndex } from '@/core/days'
import { getTimezoneLabel, toTenantDateTimeLocal } from '@/core/time'

export const statusColours = {
  HADIR: 'emerald',
  TERLAMBAT: 'orange',
  SAKIT: 'amber',
  IZIN: 'blue',
  DISPEN: 'violet',
  ALPA: 'rose',
} as const

type DayRecord = Partial<Record<'tanggal' | 'waktu' | 'status' | 'keterangan', string | null>>
export type CalendarInput = {
  bulan: string
  details?: DayRecord[]
  detailMap?: Record<string, DayRecord>
  startOfWeek?: 'SENIN' | 'MINGGU'
}

/** The gravest first. */
const marked = ['ALPA', 'IZIN', 'SAKIT', 'TERLAMBAT', 'HADIR'] as const

function statusOf({ status, keterangan }: DayRecord) {
  // "BELUM_HADIR" and "tidak hadir" contain HADIR, so they are cut out before the search, or such
  // a day would count as present. The remark is read only when the status is empty.
  const text = (status || keterangan || '').toUpperCase().replace(/(BELUM|TIDAK)[\s_-]*HADIR/g, '')
  return marked.find((word) => text.includes(word))
}

export function buildCalendar({ bulan, details = [], detailMap = {}, startOfWeek = 'SENIN' }: CalendarInput) {
  // The key is spread last, so it replaces any date within the record. A map with entries takes
  // the place of details altogether.
  const mapped = Object.entries(detailMap).map(([tanggal, record]) => ({ ...record, tanggal }))
  const records: DayRecord[] = mapped.length ? mapped : details
  const dates = daysOfMonth(isMonth(bulan) ? bulan : '2026-07')
  // Weekdays count from Monday as 0. A month starting on Wednesday gets 2 blanks, or 3 when the
  // week starts on Sunday; one starting on Sunday gets 6, or (6 + 1) % 7 = 0.
  return {
    blanks: (weekdayIndex(dates[0]!) + Number(startOfWeek === 'MINGGU')) % 7,
    cells: dates.map((date, i) => {
      // Only the day is compared, "01" from "2026-07-01", so the records must all belong to the
      // month asked for.
      const statuses = records
        .filter(({ tanggal, waktu }) => (tanggal || waktu)?.slice(8, 10) === date.slice(8))
        .map(statusOf)
      // Searching in the order of marked lets the gravest of several records win: HADIR and ALPA
      // on one day give ALPA, marked "A". A day with no known word keeps an empty mark.
      const status = marked.find((word) => statuses.includes(word))
      return { date, day: i + 1, status, mark: status?.[0] ?? '', isWeekend: weekdayIndex(date) > 4 }
    }),
  }
}

type Session = Pick<RawKbmSession, 'guru_status' | 'AbsenGuru'> & {
  waktu_tap?: string | null
  _summary?: { teacherStatus?: string | null } | null
}

/**
 * A tap time on the first AbsenGuru entry is enough, whatever the status says. Otherwise the first
 * non-empty status counts: negations are refused first because "BELUM_HADIR" contains HADIR, and
 * TEPAT_WAKTU is named because it does not.
 */
function isAttended({ guru_status, AbsenGuru, _summary }: Session) {
  const status = (guru_status || AbsenGuru?.[0]?.status || _summary?.teacherStatus || '').toUpperCase()
  return (
    !!AbsenGuru?.[0]?.waktu_tap ||
    (!/BELUM|TIDAK/.test(status) && (status.includes('HADIR') || status === 'TEPAT_WAKTU'))
  )
}

export function summarizeTodaySessions(sessions: Session[]) {
  // An absent time parses to NaN, which find(Boolean) passes over, so this is the first readable
  // tap in the list's own order. Below, slice(11) leaves only the time of day.
  const tap = sessions.map((one) => Date.parse(one.AbsenGuru?.[0]?.waktu_tap || one.waktu_tap || '')).find(Boolean)
  return {
    totalSesiHariIni: sessions.length,
    sesiHadirHariIni: sessions.filter(isAttended).length,
    firstSessionTapTime: tap ? toTenantDateTimeLocal(tap).slice(11) : undefined,
  }
}

type Today = Partial<Record<'jamMasukDisplay' | 'jamPulangDisplay' | 'rawStatusFinal', string | null>> & {
  totalSesiHariIni: number
  sesiHadirHariIni: number
}

export function buildTodayStatusLabels({
  jamMasukDisplay: masuk,
  jamPulangDisplay: pulang,
  rawStatusFinal,
  totalSesiHariIni: total,
  sesiHadirHariIni,
}: Today) {
  // The missing entry time is tested before the status, so without a tap even TERLAMBAT reads as
  // not tapped. The lesson texts depend on the counts alone: 2 of 3 gives "📖 2/3 Hadir", and a
  // total of 0 gets words instead of a fraction.
  const zone = getTimezoneLabel()
  const [gerbangStatusLabel, gerbangBadgeClass] = !masuk
    ? (['⚪ Belum Tap', 'slate'] as const)
    : rawStatusFinal === 'TERLAMBAT'
      ? (['🟠 Terlambat', 'orange'] as const)
      : (['🟢 Tepat Waktu', 'emerald'] as const)
  return {
    gerbangStatusLabel,
    gerbangBadgeClass,
    gerbangSubtitle: masuk
      ? `Masuk: ${masuk} ${zone}${pulang ? ` • Pulang: ${pulang} ${zone}` : ''}`
      : 'Belum tap gerbang hari ini',
    kbmStatusLabel: total ? `📖 ${sesiHadirHariIni}/${total} Hadir` : '☕ Tidak Ada Sesi',
    kbmBadgeClass: 'emerald' as const,
    kbmSubtitle: total ? `${total} Sesi Kelas Terjadwal` : 'Belum Ada Sesi Kelas',
  }
}

export type LeaderboardScope = 'KELAS' | 'JURUSAN' | 'SEKOLAH'

export type StudentLeaderboardEntry = Partial<Record<'id' | 'nama' | 'nama_siswa' | 'nama_kelas', string>> &
  Partial<Record<'hadir' | 'terlambat' | 'izin' | 'sakit' | 'alpa' | 'total_poin', number>> & { is_me?: boolean }

export type LeaveRequest = Record<'tanggalMulai' | 'tanggalSelesai' | 'alasan', string> & {
  jenis: 'SAKIT' | 'IZIN' | 'DISPEN'
  fileSuratUrl?: string
}
