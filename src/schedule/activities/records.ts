/*
 * Turns stored activity records into what the lists, forms and week view work with. Days, class
 * ids and names are first brought to one spelling by `daysOf`, `classIdsOf` and `plain`, and the
 * comparisons build on these. Times pass through `timesOf`, which leaves a missing end empty;
 * `overlap` and `timeText` then each read that gap in their own way. `activityRows` joins records
 * with activity types by name, while `editableSets` splits records by what one form can show.
 * Nothing here keeps state or changes the records it is given.
 */
import { parseListField } from '@/core/delimited'
import { dayOf } from '@/core/records'
import { isJadwalKegiatanActive, timeToMinutes, type JadwalKegiatan } from '@/schedule/rules'

type Text = string | null | undefined
export type Named = Pick<JadwalKegiatan, 'nama' | 'jenis_kegiatan'>
export type ActivityType = { id: string; nama: string; tipe: string; aktif?: boolean }
export type Times = { start: string; end: string }

/**
 * In capitals, so that `senin,SELASA` matches the day codes `SENIN` and `SELASA`.
 */
export const daysOf = ({ hari }: Pick<JadwalKegiatan, 'hari'>) => parseListField(hari).map((day) => day.toUpperCase())
export const classIdsOf = (record: Pick<JadwalKegiatan, 'target_kelas_ids'>) => parseListField(record.target_kelas_ids)
export const plain = (name: Text) => (name ?? '').trim().toLowerCase()

/**
 * `||` also replaces an empty start. A missing end stays `''` so that `timeText` can still tell it
 * from a real 23:59.
 */
export const timesOf = (record: JadwalKegiatan): Times => ({
  start: record.waktu_mulai || '07:00',
  end: record.waktu_selesai ?? '',
})

const startOf = ({ start }: Times) => start || '07:00'
const endOf = ({ end }: Times) => end || '23:59'

/**
 * Compared as texts, so both need the form `HH:MM` with leading zeros. The comparison is strict:
 * 07:00–07:30 and 07:30–08:00 only touch. An open end reaches to 23:59.
 */
export const overlap = (one: Times, other: Times) => startOf(one) < endOf(other) && endOf(one) > startOf(other)
export const timeText = (times: Times, dash = ' – ') => `${startOf(times)}${dash}${times.end || 'Selesai'}`

type Target = Pick<JadwalKegiatan, 'target_semua_kelas' | 'target_kelas_ids'>

/**
 * A record for the whole school meets any other, even one without classes. Two records with empty
 * lists and no such flag share nothing.
 */
export const shareAClass = (one: Target, other: Target) =>
  !!one.target_semua_kelas || !!other.target_semua_kelas || classIdsOf(one).some((id) => classIdsOf(other).includes(id))

/** Past midnight it goes on into the next day. Without both times it is nothing. */
export function minutesOf(start: Text, end: Text) {
  // A missing time becomes `''` and fails the pattern. The pattern has no end mark, so `07:00:00`
  // passes too.
  if (![start, end].every((time) => /^\d+:\d+/.test(time ?? ''))) return 0
  // From 23:00 to 01:00: 60 − 1380 + 1440 = 120. From 07:00 to 07:30 the sum is 1470, and the
  // remainder brings it back to 30. Equal times give 0, not a full day.
  return (timeToMinutes(end) - timeToMinutes(start) + 1440) % 1440
}

/** `1 jam 30 mnt`, or on a card `1j 30m`. */
export function durationText(start: Text, end: Text, form: 'long' | 'short') {
  const total = minutesOf(start, end)
  const [hours, minutes] = [Math.floor(total / 60), total % 60]
  // 90 minutes give 1 and 30, so both parts are written. A part that is zero is left out below: 60
  // gives `1 jam` in either form, and 0 gives an empty text.
  if (hours && minutes) return form === 'long' ? `${hours} jam ${minutes} mnt` : `${hours}j ${minutes}m`
  if (hours) return `${hours} jam`
  return minutes ? `${minutes} ${form === 'long' ? 'menit' : 'mnt'}` : ''
}

/** A club, by its category, else by the activity type that its category or its name stands for. */
export function isExtracurricular({ nama, jenis_kegiatan }: Named, types: ActivityType[] = []) {
  const typeOf = (name: Text) => types.find((type) => plain(type.nama) === plain(name))
  // The name is looked up only if the category matches no type. A category that is found with
  // another `tipe` therefore settles it, whatever the name says.
  return plain(jenis_kegiatan) === 'eskul' || (typeOf(jenis_kegiatan) ?? typeOf(nama))?.tipe === 'ESKUL'
}

export const isCadetCore = ({ nama }: Named) => /ketarunaan/i.test(nama)
export const isDhuha = ({ nama, jenis_kegiatan }: Named) => /dh?uha|rohis/i.test(`${nama} ${jenis_kegiatan}`)

export function isInScope(activity: Named, scope: string, countsAsCadet: boolean, dhuhaCounts = false) {
  // No types are passed, so the category alone decides here.
  const isClub = isExtracurricular(activity)
  if (scope === 'ESKUL') return isClub
  if (scope === 'DHUHA') return isDhuha(activity)
  if (scope !== 'KETARUNAAN') return true
  // A club is out of this scope even with `countsAsCadet`; anything else is in as soon as that is
  // set.
  if (isClub || countsAsCadet) return !isClub
  return isDhuha(activity) ? dhuhaCounts : /apel|taruna|upacara/i.test(`${activity.nama} ${activity.jenis_kegiatan}`)
}

/** The activity types that can be scheduled: all but lessons. */
export const schedulable = (types: ActivityType[]) =>
  types.filter(({ tipe, aktif }) => tipe !== 'KBM' && aktif !== false)

export type ActivityRow = Named & { id: string; dbItems: JadwalKegiatan[]; isOn: boolean; isClub: boolean }

/** One line an activity: first those that have a schedule, then the types that have none yet. */
export function activityRows(records: JadwalKegiatan[], types: ActivityType[]): ActivityRow[] {
  // `ESKUL` is kept as the category because `isExtracurricular` recognises it. Other types become
  // `PEMBIASAAN`.
  const unscheduled = schedulable(types).map(({ id, nama, tipe }) => ({
    id,
    nama,
    jenis_kegiatan: tipe === 'ESKUL' ? tipe : 'PEMBIASAAN',
  }))
  // Records come first because the filter keeps the first of equal names: a scheduled activity
  // keeps its record's id and spelling, and the type of the same name drops out.
  return [...records, ...unscheduled]
    .filter((one, index, all) => all.findIndex(({ nama }) => plain(nama) === plain(one.nama)) === index)
    .map(({ id, nama, jenis_kegiatan }) => {
      // Searches the full list again, as the filter above has left one record a name. For a type
      // without a schedule this is empty, and `isOn` is false.
      const dbItems = records.filter((record) => plain(record.nama) === plain(nama))
      const isClub = isExtracurricular({ nama, jenis_kegiatan }, types)
      return { id, nama, jenis_kegiatan, dbItems, isClub, isOn: dbItems.some(isJadwalKegiatanActive) }
    })
}

/**
 * One text to compare by. The ids are sorted, so `B,A` and `A,B` count as the same choice of
 * classes.
 */
const reachOf = (record: JadwalKegiatan) =>
  [
    record.target_semua_kelas ? 'all' : classIdsOf(record).toSorted(),
    dayOf(record.berlaku_mulai),
    dayOf(record.berlaku_sampai),
  ].join('|')

/** An activity's records in sets that one form can hold: one time a day, and one choice of classes and dates. */
export function editableSets(records: JadwalKegiatan[]) {
  const sets: JadwalKegiatan[][] = []
  for (const record of records) {
    // A set is never empty and its members share one reach, so the first speaks for the rest. A
    // record joins the first set that has none of its days, which makes the result depend on the
    // order of the records.
    const set = sets.find(
      (others) =>
        reachOf(others[0]!) === reachOf(record) && !others.flatMap(daysOf).some((day) => daysOf(record).includes(day)),
    )
    if (set) set.push(record)
    else sets.push([record])
  }
  return sets
}
