import { DEFAULT_LESSON_HOUR_CONFIG, getShiftSlotsForDay, type LessonHourConfig } from '@/schedule/rules'
import type { JadwalPiket } from '@/student-affairs/duty-roster/rules'

export const USUAL_POST = 'Piket Umum'

/** The first whose words are in a post's name takes it. */
const postGroups = [
  {
    key: 'umum',
    words: /^$|umum|gerbang|kbm|utama/,
    title: 'Piket Umum / KBM & Lingkungan',
    description: 'Pengawasan gerbang utama, ketertiban siswa, dan kelancaran KBM harian sekolah',
  },
  {
    key: 'jurusan',
    words: /jurusan|bengkel|lab|prodi|kejuruan/,
    title: 'Piket Jurusan / Bengkel & Praktik',
    description: 'Pengawasan lab kejuruan, bengkel industri, dan inventaris praktik siswa',
  },
  {
    key: 'khusus',
    words: /./,
    title: 'Piket Pos Khusus / Penugasan Lainnya',
    description: 'Penugasan pos tematik atau wilayah operasional khusus',
  },
] as const

export const slotsOf = ({ slot_mulai, slot_selesai }: Pick<JadwalPiket, 'slot_mulai' | 'slot_selesai'>) => ({
  first: slot_mulai || 1,
  last: slot_selesai || 10,
})

export function groupPiketByPos<Entry extends Pick<JadwalPiket, 'pos_piket' | 'slot_mulai'>>(entries: Entry[]) {
  const groupOf = ({ pos_piket }: Entry) =>
    postGroups.find(({ words }) => words.test((pos_piket ?? '').trim().toLowerCase()))
  return postGroups
    .map((group) => ({
      ...group,
      entries: entries.filter((entry) => groupOf(entry) === group).sort((a, b) => slotsOf(a).first - slotsOf(b).first),
    }))
    .filter((group) => group.entries.length)
}

/** The sixth hour is the last before noon. */
export function dutyShiftOf(entry: JadwalPiket) {
  const { first, last } = slotsOf(entry)
  if (last <= 6) return 'pagi'
  return first >= 5 ? 'siang' : 'penuh'
}

/** The days of the printed roster, each with its entries as they came. */
export const dutyWeek = (entries: JadwalPiket[], days: string[]) =>
  days.map((day) => ({ day, entries: entries.filter(({ hari }) => hari.toUpperCase() === day) }))

/** The times of a lesson hour in the first shift. A day that is shorter, as Friday, gives those of its last hour. */
export function dutySlot(config: LessonHourConfig | null | undefined, day: string, slot: number) {
  const own = getShiftSlotsForDay(config?.shifts[0], day)
  const slots = own.length ? own : DEFAULT_LESSON_HOUR_CONFIG.shifts[0]!.slots
  return slots.find((one) => one.slot === slot) ?? slots.at(-1)!
}
