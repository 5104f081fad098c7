/*
 * Serves the roster of duty turns and keeps the duty counts on the teachers' rows in step with it.
 * A saved turn passes through `check`, which refuses clashes and then counts anew; a removed one
 * goes straight to the count. The bulk entry has its own loop, so it stores and checks its turns
 * itself. Two reading routes answer who is on duty today and how many lessons each teacher has.
 * The reminder's settings are a single row, and a test message goes to the outbox without reading
 * them.
 */
import { activeSemester } from '../academic/periods.ts'
import { isStillTaught } from '../academic/seating.ts'
import { teacherOf } from '../attendance/sessionsOfDay.ts'
import { sendWhatsapp } from '../communication/whatsapp/outbox.ts'
import { staff } from '../engine/access.ts'
import { action, Refusal, type Call, type Family } from '../engine/action.ts'
import { is, required, texts } from '../engine/body.ts'
import { resource, show } from '../engine/resource.ts'
import type { Row, Seed } from '../engine/store.ts'
import { dutyStaff } from './aboutStudents.ts'
import { countDuties, turnsToday } from './dutyCount.ts'

const path = 'kurikulum/jadwal-piket'
const settings = 'piket/notif-config'
type Turn = Row<typeof path>

/**
 * Sunday is missing on purpose of the load and the seed, which go by this list: a lesson on MINGGU
 * would count in `total_jp` but under no day of `per_hari`. Only the turn's own field accepts it.
 */
const days = ['SENIN', 'SELASA', 'RABU', 'KAMIS', 'JUMAT', 'SABTU'] as const
const planners = ['curriculum.manage', 'academic.schedules.manage', 'kesiswaan.manage']
const reminding = [...planners, ...dutyStaff]

/**
 * Shared by the resource and the bulk entry. Teacher and weekday are optional here, and each of
 * the two makes them required in its own way.
 */
const fields = {
  tahun_pelajaran_id: is.id,
  semester_id: is.id,
  guru_id: is.id,
  hari: is.oneOf(...days, 'MINGGU'),
  slot_mulai: is.number,
  slot_selesai: is.number,
  ...texts('pos_piket', 'jam_mulai', 'jam_selesai', 'catatan'),
}

/**
 * Expects the turn to be in the records already: the search for clashes leaves out its own id, and
 * the count at the end reads it from there.
 */
function check(call: Call, { id, guru_id, hari, semester_id, slot_mulai, slot_selesai }: Turn) {
  const guru = call.records.get('academic/guru', guru_id)
  if (!guru) throw new Refusal(422, 'Guru tidak ditemukan.')
  // Both ends belong to the turn, so 1 to 4 clashes with 4 to 6 but not with 5 to 6. A missing
  // start counts as 0 and a missing end as 99, so a turn without slots fills the whole day.
  const overlaps = (other: Turn) =>
    (other.slot_mulai ?? 0) <= (slot_selesai ?? 99) && (slot_mulai ?? 0) <= (other.slot_selesai ?? 99)
  if (call.records.find(path, { guru_id, hari, semester_id }).some((other) => other.id !== id && overlaps(other))) {
    throw new Refusal(409, `${guru.nama_guru} sudah bertugas piket pada hari dan jam ini.`)
  }
  countDuties(call.records)
}

/**
 * The weekday goes out with the turns because it may differ from the calendar's: on a Sunday
 * without school it is SENIN.
 */
function onDutyToday(call: Call) {
  const { hari, turns } = turnsToday(call.records)
  return { data: { hari, guru_piket: turns.map((turn) => show(call, path, turn)) } }
}

function teachingLoad({ records, query }: Call) {
  const semester_id = query.semester_id || activeSemester(records)?.id
  const timetable = records.find('kurikulum/jadwal-kbm', { semester_id }).filter(isStillTaught(records))
  // Teachers without lessons are listed too, with zeros. Two lessons on Monday and one on Thursday
  // give a `total_jp` of 3, with SENIN 2, KAMIS 1 and 0 for the other days.
  return {
    data: records.find('academic/guru').map(({ id: guru_id }) => {
      const lessons = timetable.filter((lesson) => teacherOf(lesson) === guru_id)
      const per_hari = Object.fromEntries(days.map((day) => [day, lessons.filter(({ hari }) => hari === day).length]))
      return { guru_id, total_jp: lessons.length, per_hari }
    }),
  }
}

/** Which teacher keeps the duty desk on which weekday, and how they are reminded of it. */
export const dutyRoster: Family = {
  actions: resource(path, {
    search: ['pos_piket'],
    all: true,
    filters: { guru_id: 'id', hari: 'text', semester_id: 'id', tahun_pelajaran_id: 'id' },
    one: { Guru: 'academic/guru' },
    required: { guru_id: 'Guru wajib dipilih.', hari: 'Hari wajib dipilih.' },
    fields,
    saved: check,
    // Without this, whoever lost his last turn would still be marked as a duty teacher.
    removed: ({ records }) => countDuties(records),
    read: staff,
    write: planners,
    actions: [
      { method: 'get', path: `${path}/hari-ini`, who: staff, run: onDutyToday },
      { method: 'get', path: `${path}/teaching-load`, who: planners, run: teachingLoad },
      action({
        method: 'post',
        path: `${path}/bulk`,
        who: planners,
        body: {
          items: required(is.list(is.object({ ...fields, guru_id: required(is.id), hari: required(fields.hari) }))),
        },
        run: (call) => {
          const turns = call.body.items.map((item): Turn => ({ ...item, id: crypto.randomUUID() }))
          // Each turn is stored before it is checked, so that the items of one request also meet
          // each other. With SENIN 1 to 4 and SENIN 3 to 6 for one teacher in the same semester,
          // the second is refused with 409.
          for (const turn of turns) {
            call.records.put(path, turn)
            check(call, turn)
          }
          call.announce('jadwal_piket_update', {}, staff)
          return { data: turns.map((turn) => show(call, path, turn)) }
        },
      }),
      {
        method: 'get',
        path: `${path}/notif-config`,
        who: reminding,
        // Until settings are saved the config is an empty object. The fixed id stays inside, as it
        // means nothing to the reader.
        run: ({ records }) => {
          const { id: _, ...config } = records.get(settings, 'piket') ?? {}
          return {
            data: { config, groups: records.find('whatsapp/groups').map(({ id, subject }) => ({ id, subject })) },
          }
        },
      },
      action({
        method: 'post',
        path: `${path}/notif-config`,
        who: reminding,
        body: {
          ...texts('targetGroupId', 'targetGroupName', 'nightTime', 'morningTime'),
          enabled: is.flag,
          nightEnabled: is.flag,
          morningEnabled: is.flag,
        },
        run: ({ records, body }) => {
          // The id is set after the body, so every save lands on the same row.
          records.put(settings, { ...body, id: 'piket' })
          return { data: body }
        },
      }),
      action({
        method: 'post',
        path: `${path}/test-notif`,
        who: reminding,
        body: { isNightReminder: is.flag, overrideTargetGroupId: required(is.text, 'Grup tujuan wajib diisi.') },
        run: ({ records, body: { isNightReminder, overrideTargetGroupId: to } }) => {
          // An unknown group is refused before anything reaches the outbox.
          if (!records.get('whatsapp/groups', to)) throw new Refusal(422, 'Grup WhatsApp tidak ditemukan.')
          sendWhatsapp(records, { to, message: `Uji pengingat guru piket ${isNightReminder ? 'besok' : 'hari ini'}.` })
          return { data: null }
        },
      }),
    ],
  }),
  seeds: { cakrawala: { [path]: seedRoster } },
}

/** The demo duty teacher is there every day, with two colleagues who have one day each. */
function seedRoster(school: Parameters<Seed>[0]): Turn[] {
  const semester = activeSemester(school)
  // The demo teacher heads each day already, and would otherwise stand twice on one of them.
  const others = school.find('academic/guru', { is_piket_guru: true }).filter(({ id }) => id !== 'guru-piket')
  const posts = ['Piket Umum', 'Gerbang Depan', 'Gedung Bengkel']
  // SENIN takes colleagues 0 and 1, SELASA 2 and 3, and so on. Once they run out the slice is
  // empty and the demo teacher stands alone. The place in the day picks the post and ends the id,
  // as in `piket-senin-1`.
  return days.flatMap((hari, day) =>
    ['guru-piket', ...others.slice(day * 2, day * 2 + 2).map(({ id }) => id)].map((guru_id, n) => ({
      id: `piket-${hari.toLowerCase()}-${n + 1}`,
      tahun_pelajaran_id: semester?.tahun_pelajaran_id,
      semester_id: semester?.id,
      guru_id,
      hari,
      pos_piket: posts[n],
      slot_mulai: 1,
      slot_selesai: 10,
      jam_mulai: '06:30',
      jam_selesai: '15:30',
    })),
  )
}
