/*
 * Turns stored activity records into a form draft and the finished draft back into records.
 * `openDraft` begins it, `draftFault` finds what stands in the way of saving, including a clash
 * from `activityClash`, and `draftRecords` builds what is stored. The last does not check anything
 * again, so it should follow a draft without faults. Times are read through `timesOn` throughout,
 * so the check and the stored records agree on whether days share their times.
 */
import { getDayLabel } from '@/core/dates'
import { groupBy } from '@/core/groups'
import { dayOf } from '@/core/records'
import { isJadwalKegiatanActive, timeToMinutes, type JadwalKegiatan } from '@/schedule/rules'

import {
  classIdsOf,
  daysOf,
  isCadetCore,
  isExtracurricular,
  overlap,
  shareAClass,
  timesOf,
  timeText,
  type ActivityType,
  type Times,
} from './records'

/**
 * Has no id, since one record may become several or the reverse, and its days and classes are
 * always arrays.
 */
export type ActivityRecord = Omit<JadwalKegiatan, 'id' | 'hari' | 'target_kelas_ids'> & {
  hari: string[]
  target_kelas_ids: string[]
}

/** What the form opens with: the records to edit, or else what a new activity begins with. */
export type Opening = { records?: JadwalKegiatan[]; presetName?: string; day?: string; inCadetCycle?: boolean }

export type Draft = ReturnType<typeof openDraft>

/**
 * The first record supplies the name, classes and dates for the whole activity; only the times and
 * days are gathered from all records.
 */
export function openDraft({ records = [], presetName = '', day, inCadetCycle }: Opening, today: string) {
  const [lead] = records
  const focusedDay = day?.toUpperCase()
  const times = lead ? timesOf(lead) : { start: '07:00', end: '07:15' }
  // Saturday 14:00 to 16:00 and Sunday 15:00 to 16:00 in two records give one entry for each day.
  // If two records name the same day, the later one wins.
  const pairs = records.flatMap((record) => daysOf(record).map((one) => [one, timesOf(record)] as const))
  const perDay: Record<string, Times> = Object.fromEntries(pairs)
  // A day that is already scheduled keeps its own times; any other is added with the first
  // record's times, and so is chosen when the form opens.
  if (focusedDay) perDay[focusedDay] ??= times
  const [nama, jenis_kegiatan] = lead ? [lead.nama ?? '', lead.jenis_kegiatan ?? ''] : [presetName, presetName]
  const isFlagged = lead ? records.some((record) => record.termasuk_siklus_ketarunaan) : !!inCadetCycle
  return {
    nama,
    jenis_kegiatan,
    days: Object.keys(perDay),
    times,
    perDay,
    isPerDay: records.length > 1,
    focusedDay,
    target_semua_kelas: lead ? !!lead.target_semua_kelas : true,
    target_kelas_ids: lead ? classIdsOf(lead) : [],
    berlaku_mulai: dayOf(lead?.berlaku_mulai) || today,
    berlaku_sampai: dayOf(lead?.berlaku_sampai),
    inCadetCycle: isFlagged || /taruna/i.test(`${nama} ${jenis_kegiatan}`),
  }
}

/**
 * A day without times of its own falls back to the common ones, as does each day when the times
 * are not set per day.
 */
export const timesOn = (draft: Draft, day: string) => (draft.isPerDay && draft.perDay[day]) || draft.times

type DraftContext = {
  /** All records but those being edited. */
  others: JadwalKegiatan[]
  types: ActivityType[]
  /** Missing until the classes have been read. */
  classIds?: string[]
  tahunPelajaranId?: string | null
}

/**
 * ISO dates sort as text, and a missing end counts as the far future. A draft from 2026-07-01 does
 * not meet a record that ended on 2026-06-30, but shares a day with one ending on 2026-07-01. A
 * draft without a start is compared with everything.
 */
const isValidWith = ({ berlaku_mulai, berlaku_sampai }: Draft, other: JadwalKegiatan) =>
  !berlaku_mulai ||
  (berlaku_mulai <= (dayOf(other.berlaku_sampai) || '9999-12-31') &&
    (berlaku_sampai || '9999-12-31') >= dayOf(other.berlaku_mulai))

/** A class is in one place at a time. Clubs are voluntary: they give way, but nothing gives way to them. */
export function activityClash(draft: Draft, { others, types }: DraftContext) {
  const isClub = isExtracurricular(draft, types)
  for (const other of others) {
    // Skipping clubs here is what keeps other activities from giving way to them.
    if (!isJadwalKegiatanActive(other) || isExtracurricular(other, types) || !isValidWith(draft, other)) continue
    const day = draft.days.find((one) => daysOf(other).includes(one) && overlap(timesOn(draft, one), timesOf(other)))
    // A club clashes whatever its classes are; other activities need a class in common. Classes do
    // not depend on the day, so the first overlapping day is enough to decide.
    if (!day || !(isClub || shareAClass(draft, other))) continue
    const when = `pada hari ${getDayLabel(day)} (${timeText(timesOn(draft, day))}) dengan "${other.nama}" (${timeText(timesOf(other))})`
    return isClub ? `Jadwal eskul bentrok ${when}.` : `Bentrok 1 Slot = 1 Agenda Fisik ${when} di rombel yang sama.`
  }
  return undefined
}

/**
 * Takes 07:00 and 23:59:59, but neither 7:00 nor 24:00.
 */
export const isTime = (time: string) => /^([01]\d|2[0-3]):[0-5]\d(:[0-5]\d)?$/.test(time.trim())
export const ENDS_BEFORE_IT_BEGINS = 'Tanggal selesai berlaku tidak boleh lebih awal dari tanggal mulai berlaku'

/**
 * `day` is set only for faults in the times, to point at the right row.
 */
type DraftFault = { field: keyof ActivityRecord; message: string; day?: string }

/**
 * Drops duplicates and classes that are no longer listed. Until the classes have been read, every
 * id passes.
 */
const validClasses = (draft: Draft, { classIds }: DraftContext) =>
  [...new Set(draft.target_kelas_ids)].filter((id) => !classIds || classIds.includes(id))

/** The first thing that keeps a draft from being saved. */
export function draftFault(draft: Draft, context: DraftContext): DraftFault | undefined {
  const hasClasses = draft.target_semua_kelas || validClasses(draft, context).length > 0
  // The order decides which message is shown first. All entries are worked out before the first is
  // picked, so the clash check runs even on a draft without a name.
  const faults: [DraftFault['field'], string | false | undefined][] = [
    ['nama', !draft.nama.trim() && 'Nama kegiatan wajib diisi'],
    ['jenis_kegiatan', !draft.jenis_kegiatan && 'Pilih kategori kegiatan'],
    ['hari', !draft.days.length && 'Pilih minimal satu hari pelaksanaan'],
    ['berlaku_mulai', !draft.berlaku_mulai && 'Tanggal berlaku mulai wajib diisi'],
    ['berlaku_sampai', draft.berlaku_sampai && draft.berlaku_sampai < draft.berlaku_mulai && ENDS_BEFORE_IT_BEGINS],
    ['target_kelas_ids', !hasClasses && 'Pilih minimal satu kelas target yang valid'],
    ['hari', activityClash(draft, context)],
  ]
  for (const [field, message] of faults) if (message) return { field, message }
  for (const day of draft.days) {
    const { start, end } = timesOn(draft, day)
    const of = draft.isPerDay ? ` hari ${getDayLabel(day)}` : ''
    if (!isTime(start))
      return { field: 'waktu_mulai', day, message: `Jam mulai${of} wajib diisi dengan format HH:mm yang valid` }
    // The end may be left empty, but must be later than the start when given: 07:00 to 07:00 is
    // refused.
    if (end.trim() && (!isTime(end) || timeToMinutes(end) <= timeToMinutes(start))) {
      return { field: 'waktu_selesai', day, message: `Jam selesai${of} harus lebih besar dari jam mulai` }
    }
  }
  return undefined
}

/** One record for each pair of times. A club's practice is filed as one, whichever name its category was chosen by. */
export function draftRecords(draft: Draft, context: DraftContext): ActivityRecord[] {
  const isClub = isExtracurricular(draft, context.types)
  const pairOf = (day: string) => [timesOn(draft, day).start.trim(), timesOn(draft, day).end.trim()]
  // Sunday and Saturday both at 20:15 to 21:00 become one record with two days; if one of them
  // ends at 21:30, there are two records. Each group has at least one day, so its first day can
  // speak for the times of all.
  return [...groupBy(draft.days, (day) => pairOf(day).join()).values()].map((hari) => ({
    nama: draft.nama.trim(),
    jenis_kegiatan: isClub ? 'ESKUL' : draft.jenis_kegiatan,
    hari,
    waktu_mulai: pairOf(hari[0]!)[0],
    waktu_selesai: pairOf(hari[0]!)[1] || null,
    target_semua_kelas: draft.target_semua_kelas,
    target_kelas_ids: draft.target_semua_kelas ? [] : validClasses(draft, context),
    berlaku_mulai: draft.berlaku_mulai,
    berlaku_sampai: draft.berlaku_sampai || null,
    tahun_pelajaran_id: context.tahunPelajaranId?.trim() ?? '',
    termasuk_siklus_ketarunaan: !isClub && (isCadetCore(draft) || draft.inCadetCycle),
  }))
}
