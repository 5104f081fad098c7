// The committee publishes a timetable again and again at the practice school, while papers, days, rooms and sessions change.
import { openNewSchool } from '@tests/app'
import { expect, test } from 'vitest'

import { useAuthStore } from '@/core/session'
import { cbtApi } from '@/exams/api'
import { MANY_ROOMS, type JadwalBody, type JadwalUjian } from '@/exams/rules'

import { publishedMode } from './publishing'
import * as plan from './rules'

/** `VITE_LIVES=300` after a change to what publishing makes of the sessions that stand. */
const LIVES = Number(import.meta.env.VITE_LIVES ?? 20)

const subjects = ['MTK', 'BIN', 'BIG']
const modes = ['per_rombel_ruang', 'per_tingkat']
const twoSlots = plan
  .buildDefaultExamDays('2027-02-01', 3)
  .map((day) => ({ ...day, sessions: day.sessions.slice(0, 2) }))
/**
 * With the id in it, a session that is deleted and made anew shows as a difference, even if all
 * else is equal.
 */
const show = ({ id, target_kelas_ids, bank_soal_id, tanggal_mulai, setting_keamanan }: JadwalUjian) =>
  [id, target_kelas_ids, bank_soal_id, tanggal_mulai, setting_keamanan.ruang_ujian].join(' ')

test('each class sits each subject once, as planned or as set by hand', { timeout: 600_000 }, async () => {
  for (let seed = 1; seed <= LIVES; seed++) expect(await live(seed)).toEqual([])
})

/** What went wrong in it. */
async function live(seed: number) {
  const faults: string[] = []
  // The state starts from the seed and every choice is drawn from it, so a seed replays the same
  // choices.
  let state = Math.imul(seed, 2654435761)
  // `>>> 8` makes the number non-negative, so the remainder lies between 0 and `limit - 1`.
  const below = (limit: number) => ((state = Math.imul(state, 1664525) + 1013904223) >>> 8) % limit
  // An empty list gives undefined despite the `!`, so callers must make sure there is something to
  // pick.
  const pick = <Item>(some: Item[]) => some[below(some.length)]!

  const records = openNewSchool().store.of('cakrawala')
  // These two are the templates for all papers and questions to come, so they are read before the
  // removal below.
  const [paper, question] = [records.get('cbt/bank-soal', 'bank-mtk-x')!, records.find('cbt/soal')[0]!]
  for (const path of ['cbt/jadwal', 'cbt/peserta', 'cbt/bank-soal', 'cbt/soal'] as const)
    for (const { id } of records.find(path)) records.remove(path, id)
  await useAuthStore.getState().loginAction('kurikulum@sekolah.test', 'rahasia')
  const classes = ['x-akl-1', 'x-akl-2', 'x-dkv-1'].map((id) => records.get('academic/kelas', id)!)
  const teachers = records.find('academic/guru').slice(0, 2)
  // `(s + n) % 2` alternates the teachers: in MTK the three classes get teachers 0, 1, 0, in BIN
  // 1, 0, 1. So each subject has two teachers whose papers compete.
  const assignments = subjects.flatMap((mapel_id, s) =>
    classes.map(({ id }, n) => ({ mapel_id, kelas_id: id, guru_id: teachers[(s + n) % 2]!.id })),
  )
  const event = (await cbtApi.getEventsSummary()).active_event!
  const { tahun_pelajaran_id, semester_id } = paper
  const period = { tahun_pelajaran_id, semester_id } as { tahun_pelajaran_id: string; semester_id: string }

  let [days, rooms, mode] = [twoSlots, plan.buildDefaultRoomMappings(classes as never), pick(modes)]
  let matrix: plan.ScheduleMatrix = { '1_1_10': 'MTK', '1_2_10': 'BIN', '2_1_10': 'BIG' }
  const byHand = new Map<string, string>()
  // The question takes the bank's id, so a bank has at most one.
  const fill = (bank_soal_id: string) => records.put('cbt/soal', { ...question, id: bank_soal_id, bank_soal_id })
  function write(isEmpty: boolean) {
    // Papers are not removed during a life, so the count gives a fresh id: bank-0, then bank-1.
    const [mapel_id, guru_id, id] = [pick(subjects), pick(teachers).id, `bank-${records.find('cbt/bank-soal').length}`]
    const own = assignments.filter((row) => row.guru_id === guru_id && row.mapel_id === mapel_id)
    // About half the papers name the teacher's own classes. The others leave the list empty, which
    // `bankForClass` reads as open to all.
    const target_kelas_ids = below(2) ? own.map(({ kelas_id }) => kelas_id) : []
    records.put('cbt/bank-soal', { ...paper, id, mapel_id, guru_id, target_kelas_ids, kontributor: [] })
    if (!isEmpty) fill(id)
  }
  const changes: (() => unknown)[] = [
    () => write(false),
    () => write(true),
    () => fill(pick(records.find('cbt/bank-soal')).id),
    () => {
      const bank = pick(records.find('cbt/bank-soal'))
      const kontributor = teachers
        .filter(({ id }) => id !== bank.guru_id)
        .map(({ id }) => ({ guru_id: id, can_edit_soal: true }))
      records.put('cbt/bank-soal', { ...bank, kontributor })
    },
    () => {
      const [n, tanggal] = [below(3), `2027-03-${10 + below(18)}`]
      // Two days never share a date. `with` copies the array, which matters because all lives
      // start from the same `twoSlots`.
      if (!days.some((day) => day.tanggal === tanggal)) days = days.with(n, { ...days[n]!, tanggal })
    },
    () => {
      const [one, other] = [0, 1].map(() => `${1 + below(3)}_${1 + below(2)}_10`) as [string, string]
      // Both keys may be the same, which changes nothing. Swapping, rather than overwriting, keeps
      // each subject in exactly one cell, and the check for a single sitting per subject rests on
      // that.
      matrix = { ...matrix, [one]: matrix[other] ?? '', [other]: matrix[one] ?? '' }
    },
    () => (rooms = plan.moveRoomMapping(rooms, below(2), 'DOWN')),
    () => (mode = pick(modes)),
    async () => {
      const { id } = pick(await cbtApi.getJadwalList(period))
      const day = `2027-04-${10 + below(18)}`
      const [tanggal_mulai, tanggal_selesai] = [`${day}T01:00:00.000Z`, `${day}T02:00:00.000Z`]
      await cbtApi.updateJadwal(id, { tanggal_mulai, tanggal_selesai, bypass_overlap_guard: true })
      // Publishing may leave this time as it is, so the check accepts it beside the planned one.
      byHand.set(id, tanggal_mulai)
    },
    async () => cbtApi.deleteJadwal(pick(await cbtApi.getJadwalList(period)).id),
  ]

  async function publish() {
    const bankList = await cbtApi.getBankSoalList({ event_id: event.id })
    const items = plan.generateJadwalPayloads({
      eventPrefix: 'PSAS',
      days,
      matrix,
      bankList,
      rawGuruMapel: assignments,
      roomMappings: rooms,
      activeTpId: period.tahun_pelajaran_id,
      activeSemId: period.semester_id,
      eventId: event.id,
      generationMode: mode,
    })
    await cbtApi.bulkCreateJadwal(items)
    return { items, bankList, sessions: await cbtApi.getJadwalList(period) }
  }

  for (const _ of subjects) write(false)
  await publish()
  for (let step = 0; step < 4; step++) {
    // Two of the changes pick a session and would fail on an empty list, so the length is looked
    // at before each change.
    for (const change of [pick(changes), pick(changes)]) if (records.find('cbt/jadwal').length) await change()
    const { items, bankList, sessions } = await publish()
    const subjectOf = (id?: string) => bankList.find((bank) => bank.id === id)?.mapel_id
    for (const { kelas_id, slot_ruang } of rooms) {
      for (const subject of subjects) {
        const ofClass = <One extends JadwalBody>(some: One[]) =>
          some.filter((one) => one.target_kelas_ids!.includes(kelas_id) && subjectOf(one.bank_soal_id) === subject)
        // `item` is undefined where no paper is planned for the class in this subject, and then no
        // session may stand.
        const [[item], sat] = [ofClass(items), ofClass(sessions)]
        const place = `life ${seed}, step ${step}: ${kelas_id} ${subject}`
        // Where one is planned, exactly one session must stand, with the planned paper. One left
        // over from an earlier plan makes two and is a fault.
        if (sat.length !== Number(!!item) || sat[0]?.bank_soal_id !== item?.bank_soal_id)
          faults.push(`${place}: ${sat.map(show).join()}`)
        for (const { id, tanggal_mulai, setting_keamanan: settings } of sat) {
          const { ruang_ujian: room, kelas_room_map: map } = settings
          const isThere = (room === MANY_ROOMS ? map?.[kelas_id]?.slot_ruang : room) === slot_ruang
          const times = [item?.tanggal_mulai ?? '', byHand.get(id) ?? '']
          // Compared as parsed moments, since the same time may be written in different ways.
          const isOnTime = times.some((time) => Date.parse(time) === Date.parse(tanggal_mulai))
          if (!isThere || !isOnTime) faults.push(`${place}: ${room} ${tanggal_mulai}`)
        }
      }
    }
    // Published once more in the mode that stands, an unchanged plan must give the same rows, ids
    // included.
    mode = publishedMode(sessions) ?? mode
    const again = (await publish()).sessions.map(show).sort()
    if (again.join() !== sessions.map(show).sort().join()) faults.push(`life ${seed}, step ${step}: not the same again`)
  }
  return faults
}
