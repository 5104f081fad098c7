import { isDeepStrictEqual as isSame } from 'node:util'

import { hasEnded } from '../../src/schedule/rules.ts'
import { kindsOfPost } from '../academic/posts.ts'
import { postsOf } from '../access/people.ts'
import { holdersOf, insiders, staff, where } from '../engine/access.ts'
import { action, found, Refusal, text, type Action, type Call, type Family } from '../engine/action.ts'
import { is, texts } from '../engine/body.ts'
import { today } from '../engine/clock.ts'
import { listOf, resource } from '../engine/resource.ts'
import type { Records, Row } from '../engine/store.ts'
import { isSeeded } from '../student-affairs/programmes.ts'

const activities = 'kesiswaan/jadwal-kegiatan'
const policies = 'kesiswaan/jadwal-kegiatan/policy'

const planners = ['kesiswaan.manage', 'academic.schedules.manage']
const coaches = holdersOf('KETUA_PEMBINA_TARUNA', 'KOORDINATOR_DHUHA')

/** A club's schedules bear its name. */
const itsClubCoaches = where(staff, ({ nama }, { records, user }) =>
  postsOf(records, user.id).some(({ unit }) => {
    const club = records.get('academic/jenis-kegiatan-master', unit.jenis_kegiatan_id)
    return !!club && policyKey(club.nama) === policyKey(text(nama))
  }),
)

/**
 * An activity as it was on a date: what was held stays as it was held, whatever day or class it has moved to since, and
 * when its new times begin.
 */
export function asOn(activity: Row<typeof activities>, date: string): Row<typeof activities> {
  const former = activity.sebelumnya?.find(({ sampai }) => date < sampai)
  if (!former) return activity
  const [berlaku_mulai] = [activity.berlaku_mulai, former.berlaku_mulai ?? activity.berlaku_mulai].map(text).sort()
  return { ...activity, ...former, berlaku_mulai }
}

function keepFormer(records: Records, activity: Row<typeof activities>, before: Row<typeof activities>) {
  const { hari, waktu_mulai, waktu_selesai, target_semua_kelas, target_kelas_ids, aktif, berlaku_mulai } = before
  const { sebelumnya = [] } = before
  const former = { hari, waktu_mulai, waktu_selesai, target_semua_kelas, target_kelas_ids, aktif, berlaku_mulai }
  const isChanged = Object.entries(former).some(
    ([field, value]) => !isSame(value, activity[field as keyof typeof former]),
  )
  // Of several changes in one day, the first knows how it was until then.
  if (!isChanged || sebelumnya.at(-1)?.sampai === today()) return
  records.put(activities, { ...activity, sebelumnya: [...sebelumnya, { ...former, sampai: today() }] })
}

/** Schedules and their rule know a club by its name alone. */
export function renameActivity(records: Records, from: string, to: string) {
  for (const row of records.find(activities).filter(({ nama }) => policyKey(text(nama)) === policyKey(from)))
    records.put(activities, { ...row, nama: to })
  followName(records, from, to)
}

/**
 * Its rule, and the attendance that was entered afterwards, go with an activity that is renamed in its schedule. A rule
 * that nothing is called by any more is dropped.
 */
function followName(records: Records, from: string, to: string) {
  const [former, next] = [policyKey(from), policyKey(to)]
  if (former === next) return
  const isGone = !records.find(activities).some(({ nama }) => policyKey(text(nama)) === former)
  const entered = isGone ? records.find('attendance/backfill', { jenis_kegiatan: from }) : []
  for (const entry of entered) records.put('attendance/backfill', { ...entry, jenis_kegiatan: to })
  const rule = records.get(policies, former)
  if (rule && !records.get(policies, next)) records.put(policies, { ...rule, id: next })
  if (rule && isGone) records.remove(policies, former)
}

/** An activity whose days have different times is several records of one name, and they share one rule. */
const policyKey = (nama: string) =>
  nama
    .trim()
    .toLowerCase()
    .replace(/[^\p{L}\d]+/gu, '-')

/** Which teachers must attend an activity, or had to on a date: nobody has missed what he is only expected at since. */
export function policyOf(records: Records, { nama }: { nama: string }, date = today()) {
  const { sebelumnya = [], ...rule } = ruleOf(records, nama)
  const { sampai: _, ...former } = sebelumnya.find(({ sampai }) => date < sampai) ?? { sampai: '' }
  return { ...rule, ...former }
}

const ruleOf = (records: Records, nama: string): Row<typeof policies> => ({
  id: policyKey(nama),
  wajib_tap_terminal_guru: true,
  wajib_guru_beririsan: true,
  wajib_position_ids: [],
  ...records.get(policies, policyKey(nama)),
})

function activePolicies(records: Records) {
  const active = records.find(activities).filter((one) => one.aktif !== false && !hasEnded(one, today()))
  return active
    .filter(({ nama }, index) => active.findIndex((other) => policyKey(other.nama) === policyKey(nama)) === index)
    .map(({ nama, jenis_kegiatan }) => ({
      ...policyOf(records, { nama }),
      nama,
      jenis_kegiatan,
      is_dhuha: /dh?uha/i.test(nama),
      is_apel_pulang: /apel (pulang|sore)/i.test(nama),
      jadwal_kegiatan_ids: active.filter((other) => policyKey(other.nama) === policyKey(nama)).map(({ id }) => id),
    }))
}

/** A post that each class or major has is offered once, so a position's id is its code. */
const positions = ({ records }: Call) =>
  kindsOfPost(records)
    .filter(({ code }) => !code.startsWith('PETUGAS_'))
    .map(({ code, name }) => ({ id: code, code, name }))

const policyActions = (office: string): Action[] => [
  {
    method: 'get',
    path: `${office}/jadwal-kegiatan/policy-summary`,
    who: staff,
    run: (call) => ({ data: { available_positions: positions(call), policies: activePolicies(call.records) } }),
  },
  action({
    method: 'put',
    path: `${office}/jadwal-kegiatan/policy/:id`,
    who: [...planners, coaches],
    body: { wajib_tap_terminal_guru: is.flag, wajib_guru_beririsan: is.flag, wajib_position_ids: is.list(is.id) },
    run: ({ records, id, body, announce }) => {
      const { nama } = found(activePolicies(records).find((one) => one.id === id))
      const { sebelumnya = [], ...before } = ruleOf(records, nama)
      const { id: _, ...former } = before
      // Of several changes in one day, the first knows how it was until then.
      const isKept = sebelumnya.at(-1)?.sampai === today()
      records.put(policies, {
        ...before,
        ...body,
        sebelumnya: isKept ? sebelumnya : [...sebelumnya, { ...former, sampai: today() }],
      })
      announce('jadwal_kegiatan_update', { id })
      return { data: policyOf(records, { nama }) }
    },
  }),
]

export const activitySchedule: Family = {
  actions: [
    ...resource(activities, {
      search: ['nama'],
      all: true,
      filters: { aktif: 'flag' },
      required: { nama: 'Nama kegiatan wajib diisi.' },
      defaults: { aktif: true },
      fields: {
        ...texts('nama', 'jenis_kegiatan', 'waktu_mulai', 'waktu_selesai'),
        tahun_pelajaran_id: is.id,
        hari: is.list(is.text),
        target_semua_kelas: is.flag,
        target_kelas_ids: is.list(is.id),
        berlaku_mulai: is.date,
        berlaku_sampai: is.date,
        termasuk_siklus_ketarunaan: is.flag,
        aktif: is.flag,
      },
      saved: ({ records }, activity, before) => {
        if (!before) return
        keepFormer(records, activity, before)
        followName(records, before.nama, activity.nama)
      },
      removed: ({ records }, { id, nama, waktu_mulai, sebelumnya = [] }) => {
        const isHeld =
          [{ waktu_mulai }, ...sebelumnya].some((one) => isSeeded({ id, waktu_mulai: one.waktu_mulai })) ||
          records.find('attendance/absen-kegiatan').some(({ sesi_id }) => sesi_id.startsWith(`${id}@`))
        if (isHeld) throw new Refusal(409, `Presensi ${nama} sudah tercatat dan akan ikut hilang. Nonaktifkan saja.`)
      },
      read: insiders,
      write: [...planners, coaches, itsClubCoaches],
    }),
    // The curriculum office asks for the same at its own addresses.
    {
      method: 'get',
      path: 'kurikulum/jadwal-kegiatan',
      who: insiders,
      run: (call) => listOf(call, activities, call.records),
    },
    ...policyActions('kesiswaan'),
    ...policyActions('kurikulum'),
  ],
  seeds: { cakrawala: { [activities]: seedActivities } },
}

/** Whoever tries the school finds a history of the activities that it began with, until their time is changed. */
export const hasPast = ({ id, waktu_mulai }: Pick<Row<typeof activities>, 'id' | 'waktu_mulai'>) =>
  seedActivities().some((activity) => activity.id === id && activity.waktu_mulai === waktu_mulai)

function seedActivities(): Row<typeof activities>[] {
  const everyone = { target_semua_kelas: true, target_kelas_ids: [], berlaku_sampai: null, aktif: true }
  const activity = (id: string, nama: string, jenis_kegiatan: string, hari: string[], from: string, to: string) => {
    const times = { waktu_mulai: from, waktu_selesai: to, berlaku_mulai: '2024-07-15' }
    return { id, nama, jenis_kegiatan, hari, ...times, ...everyone }
  }
  return [
    activity('upacara', 'Upacara Bendera', 'UPACARA', ['SENIN'], '06:30', '07:00'),
    activity('tadarus', 'Tadarus Pagi', 'PEMBIASAAN', ['SELASA', 'RABU', 'KAMIS'], '06:40', '07:00'),
    activity('senam', 'Senam dan Jumat Bersih', 'PEMBIASAAN', ['JUMAT'], '06:30', '07:00'),
  ]
}
