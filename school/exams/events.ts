/*
 * Keeps the school's exam events and answers which grades have no lessons on a date because of
 * them. A save merges the given fields into the stored event, notes the exam days already held
 * under the old settings, and then stores the result, activated if asked, before a changed token
 * goes to the draft sessions. Lesson-free grades come from two sources that are read together: the
 * event's current timetable and the days kept in `bebas_kbm`. The reminders that have been sent
 * are stored and listed here too.
 */
import { z } from 'zod'

import { insiders, staff } from '../engine/access.ts'
import { action, found, Refusal, type Call, type CallWith, type Family } from '../engine/action.ts'
import { is, required, texts } from '../engine/body.ts'
import { dayHere, today } from '../engine/clock.ts'
import type { Records, Row } from '../engine/store.ts'
import { activeEvent, announceChange, committee, eventIdOf, isCommittee, isFollowUp, type Reader } from './access.ts'
import { seedEvents } from './seeds/events.ts'
import { newToken } from './tokens.ts'

const kind = 'cbt/event'
const path = 'cbt/settings/events'
type Event = Row<typeof kind>

const room = is.object({
  ...texts('kelas_id', 'nama_kelas', 'jurusan_id', 'kode_jurusan', 'nama_jurusan', 'slot_ruang', 'nama_ruang'),
  tingkat: is.number,
  kapasitas: is.number,
})
const slot = is.object({
  ...texts('nama_sesi', 'jam_mulai', 'jam_selesai'),
  session_index: is.number,
  durasi_menit: is.number,
})
const day = is.object({ day_index: is.number, nama_hari: is.text, tanggal: is.date, sessions: is.list(slot) })

const fields = {
  id: is.id,
  tahun_pelajaran_id: is.id,
  ...texts('nama_event', 'kode_event', 'semester', 'tipe_pelaksanaan', 'keterangan', 'custom_token'),
  target_tingkat: is.list(is.number),
  non_kbm_extra_tingkat: is.list(is.number),
  suspend_kbm_during_exam: is.flag,
  lock_teacher_scheduling: is.flag,
  token_refresh_interval: is.number,
  strict_browser_guard: is.flag,
  enable_proctor: is.flag,
  tokenless: is.flag,
  is_active: is.flag,
  kandidat_pengawas_ids: is.list(is.id),
  room_mappings: is.list(room),
  days_config: is.list(day),
  // An emptied cell is an empty text, which `is.map` refuses.
  matrix_draft: z.record(z.string(), z.string()).optional(),
}

/**
 * Every active event is switched off first, perhaps this one among them, so the event itself has
 * to be written last. That leaves it as the one active event, with its new fields.
 */
function activate({ records }: Call, event: Event) {
  for (const other of records.find(kind, { is_active: true })) records.put(kind, { ...other, is_active: false })
  records.put(kind, { ...event, is_active: true, updated_at: new Date().toISOString() })
}

function save(call: CallWith<typeof fields>) {
  const { records } = call
  const { id, is_active, ...given } = call.body
  // A new event starts inactive, so it stays so unless the body says otherwise.
  const before = id ? found(records.get(kind, id)) : { id: crypto.randomUUID(), is_active: false }
  // This has to read the event as it was stored: with the new dates or grades, a day that was
  // already held could lose its grades.
  const bebas_kbm = id ? keepHeldDays(records, before as Event) : undefined
  const event = { ...before, ...given, bebas_kbm, updated_at: new Date().toISOString() } as Event
  // The merged event is checked and not the body, so an edit may leave out a name or year that is
  // stored already.
  if (!event.nama_event?.trim()) throw new Refusal(422, 'Nama event wajib diisi.')
  if (!records.get('academic/tahun-pelajaran', event.tahun_pelajaran_id)) {
    throw new Refusal(422, 'Tahun pelajaran wajib dipilih.')
  }
  // False switches the event off, while a missing flag keeps what was stored.
  if (is_active) activate(call, event)
  else records.put(kind, { ...event, is_active: is_active ?? event.is_active })
  passOnToken(records, event, before)
  announceChange(call)
  return { data: records.get(kind, event.id), message: 'Event ujian disimpan.' }
}

/** A fixed token that is given after publishing, or taken back, holds for the sessions that wait, too. */
function passOnToken(records: Records, { id, custom_token }: Event, before: Partial<Event>) {
  // Missing and null count as the same, so an edit that leaves the token alone does not touch the
  // sessions.
  if ((custom_token ?? null) === (before.custom_token ?? null)) return
  for (const jadwal of records.find('cbt/jadwal', { status: 'DRAFT' })) {
    // Follow-up sessions keep their own token. For the others an emptied fixed token is replaced
    // by a new one for each session.
    if (eventIdOf(records, jadwal) !== id || isFollowUp(jadwal)) continue
    records.put('cbt/jadwal', { ...jadwal, token_ujian: custom_token || newToken() })
  }
}

function summary(call: Call) {
  const { records } = call
  // `bebas_kbm` is left out for everybody, and the fixed token is shown to the committee alone.
  const shown = ({ bebas_kbm: _kept, ...event }: Event) =>
    isCommittee(call) ? event : { ...event, custom_token: undefined }
  const active = activeEvent(records)
  const years = records.find('academic/tahun-pelajaran').sort((a, b) => b.tahun.localeCompare(a.tahun))
  return {
    data: {
      active_event: active ? shown(active) : null,
      summary: years.map(({ id, tahun, is_active }) => ({
        tahun_pelajaran_id: id,
        tahun_ajaran: tahun,
        is_active_tp: is_active,
        events: records.find(kind, { tahun_pelajaran_id: id }).map(shown),
      })),
    },
  }
}

function remove(call: Call) {
  const { records, id } = call
  found(records.get(kind, id))
  // Refused before anything is written, so an event with sessions keeps its question banks as
  // well.
  if (records.find('cbt/jadwal').some((jadwal) => eventIdOf(records, jadwal) === id)) {
    throw new Refusal(409, 'Event ini masih memiliki sesi ujian. Kosongkan jadwalnya terlebih dahulu.')
  }
  // The banks outlive their event and only lose the link to it.
  for (const bank of records.find('cbt/bank-soal', { event_id: id })) {
    records.put('cbt/bank-soal', { ...bank, event_id: null })
  }
  records.remove(kind, id)
  announceChange(call)
  return { data: null, message: 'Event ujian dihapus.' }
}

/**
 * Gives the dates in ascending order, which `examPeriods` needs to take the first and last as the
 * period's ends. With days 1, 2 and 3 and subjects only in cells of days 1 and 3, day 2 is left
 * out. While no subject is placed, all days count. Days without a date are dropped.
 */
function examDatesOf({ days_config, matrix_draft }: Event) {
  const days = days_config ?? []
  // Once subjects are placed, a day that has none is a day of lessons.
  const placed = Object.entries(matrix_draft ?? {}).flatMap(([cell, subject]) => (subject ? parseInt(cell) : []))
  const used = days.filter(({ day_index }) => placed.includes(day_index))
  return (used.length ? used : days).flatMap(({ tanggal }) => tanggal || []).sort()
}

/** The events that have exam days, as the calendar of lessons shows them. */
export const examPeriods = (records: Reader, tahun_pelajaran_id?: string) =>
  records.find(kind, tahun_pelajaran_id ? { tahun_pelajaran_id } : {}).flatMap((event) => {
    const { id, nama_event, suspend_kbm_during_exam, target_tingkat, non_kbm_extra_tingkat } = event
    const exam_dates = examDatesOf(event)
    // An event without dates has no first or last day to show, and the empty list drops it from
    // the result.
    if (!exam_dates.length) return []
    const period = { exam_dates, tanggal_mulai: exam_dates[0], tanggal_selesai: exam_dates.at(-1) }
    return { id, nama_event, suspend_kbm_during_exam, target_tingkat, non_kbm_extra_tingkat, ...period }
  })

/** Which grades an event frees of lessons on a date. */
const freedBy = (event: Event, date: string) =>
  event.suspend_kbm_during_exam && examDatesOf(event).includes(date)
    ? [...(event.target_tingkat ?? []), ...(event.non_kbm_extra_tingkat ?? [])]
    : []

/**
 * A past day on which an exam was held stays free of lessons, whatever becomes of the event: no teacher was absent. On the
 * day itself its lessons can still be given.
 */
function keepHeldDays(records: Records, event: Event) {
  // Starts from a copy of what was kept before, so a day once noted stays, even when its session
  // has since been moved or the event no longer frees lessons.
  const kept = { ...event.bebas_kbm }
  for (const jadwal of records.find('cbt/jadwal')) {
    // A draft was never opened to students, so it proves no exam day.
    if (jadwal.status === 'DRAFT' || eventIdOf(records, jadwal) !== event.id) continue
    const date = dayHere(jadwal.tanggal_mulai)
    if (date >= today()) continue
    // The set joins old and new grades without doubles: 10 kept and 10, 11 freed now give 10, 11.
    // Without any grade the date gets no entry.
    const grades = new Set([...(kept[date] ?? []), ...freedBy(event, date)])
    if (grades.size) kept[date] = [...grades]
  }
  return kept
}

/** The grades that have no lessons on a date, since an exam is held. */
export const gradesInExam = (records: Reader, date: string) =>
  records.find(kind).flatMap((event) => [...freedBy(event, date), ...(event.bebas_kbm?.[date] ?? [])])

export const nudgeHistory = (records: Reader) =>
  Object.fromEntries(records.find('cbt/pengingat').map(({ id, ...meta }) => [id, meta]))

export const examEvents: Family = {
  actions: [
    { method: 'get', path, who: insiders, run: summary },
    action({ method: 'post', path, who: committee, body: fields, run: save }),
    action({
      method: 'post',
      path: `${path}/set-active`,
      who: committee,
      body: { event_id: required(is.id, 'Pilih event ujian.') },
      run: (call) => {
        activate(call, found(call.records.get(kind, call.body.event_id)))
        announceChange(call)
        return { data: activeEvent(call.records) }
      },
    }),
    { method: 'delete', path: `${path}/:id`, who: committee, run: remove },
    {
      method: 'get',
      path: 'cbt/settings/nudge-history',
      who: staff,
      run: ({ records }) => ({ data: nudgeHistory(records) }),
    },
    action({
      method: 'post',
      path: 'cbt/settings/nudge-history',
      who: committee,
      body: { target_key: required(is.text), sender_name: is.text },
      run: ({ records, body }) => {
        // An empty sender name falls back to the committee's label, as a missing one does.
        const meta = { sent_at: new Date().toISOString(), sent_by: body.sender_name || 'Panitia CBT' }
        // The target is the row's id, so a target has one entry, that of its newest reminder.
        records.put('cbt/pengingat', { id: body.target_key, ...meta })
        return { data: meta }
      },
    }),
  ],
  seeds: {
    cakrawala: {
      [kind]: seedEvents,
      // A card without a PIN of its own has the one that is printed when the school opens.
      'cbt/kartu': () => [{ id: 'PAS-0001', user_id: 'siswa' }],
    },
  },
}
