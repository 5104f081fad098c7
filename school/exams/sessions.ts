/*
 * Answers the requests about exam sessions: the timetable, making and changing a session, opening
 * and closing it, and the work with its participants. An action on one session mostly fetches it
 * through `sessionOf`, which applies the action's `who` to that row; the checks on teachers
 * follow, and `saveSession` is where a new or edited session is put together and stored. Changes
 * to sessions and participants are then announced. What goes out passes through `showSession` or
 * `showParticipant`, which decide what the caller sees.
 */
import { isDeepStrictEqual } from 'node:util'

import { z } from 'zod'

import { may, staff } from '../engine/access.ts'
import {
  action,
  forbidden,
  found,
  Refusal,
  type Action,
  type Call,
  type CallWith,
  type Family,
} from '../engine/action.ts'
import { is, required, texts, type BodyOf } from '../engine/body.ts'
import type { Records } from '../engine/store.ts'
import {
  activeEvent,
  admittedTo,
  announceChange,
  authors,
  bankReaders,
  classTeachers,
  eventIdOf,
  isCommittee,
  isFollowUp,
  isTeacherOf,
  itemsOf,
  ownClassesIn,
  questionsOf,
  sessionOwners,
  sessionReaders,
  sessionStaff,
  subjectOf,
  supervisorsOf,
  type Jadwal,
} from './access.ts'
import { showBank } from './banks.ts'
import {
  addMinutes,
  closeForgotten,
  completeSession,
  participantsOf,
  resetParticipant,
  showParticipant,
} from './participants.ts'
import { mayGrade, transferScores } from './reportCards.ts'
import { seedParticipants } from './seeds/participants.ts'
import { seedSessions } from './seeds/sessions.ts'
import { newToken, tokenOf } from './tokens.ts'

/**
 * Serves both as the name of the collection in the store and as the address of the actions.
 */
const path = 'cbt/jadwal'

/** The session that the address names, if the action's `who` reaches it. */
const sessionOf = (call: Call) => call.allowed(call.records.get(path, call.id))

/** All staff see the timetable; token and signatures are for those who run the session. */
function showSession(call: Call, { terbit: _published, ...jadwal }: Jadwal) {
  const { records } = call
  const bank = records.get('cbt/bank-soal', jadwal.bank_soal_id)
  const unsigned = () => Object.entries(jadwal.setting_keamanan).filter(([key]) => !key.startsWith('tanda_tangan'))
  const isReader = may(sessionReaders, call, jadwal)
  // Who is told of the own students alone would take the other classes for absent.
  const own = isReader ? [] : ownClassesIn(records, jadwal, call.user.guru_id)
  // Later spreads win, so the order matters: for those who are not readers, the token set just
  // above becomes null again. The classes are narrowed only if some are the caller's own; `_count`
  // still covers everybody admitted.
  return {
    ...jadwal,
    ...(own.length && { target_kelas_ids: jadwal.target_kelas_ids.filter((id) => own.includes(id)) }),
    token_ujian: tokenOf(records, jadwal),
    ...(!isReader && { token_ujian: null, setting_keamanan: Object.fromEntries(unsigned()) }),
    BankSoal: bank ? showBank(records, bank) : null,
    display_mapel: subjectOf(records, jadwal),
    _count: { Peserta: admittedTo(records, jadwal).length },
  }
}

/** Nothing, as a picture. */
const BLANK = 'data:image/gif;base64,R0lGODlhAQABAAAAACH5BAEKAAEALAAAAAABAAEAAAICTAEAOw=='

/** A list tells that its supervisors have signed, and leaves out their drawings: those of a whole event are megabytes. */
function showListed(call: Call, jadwal: Jadwal) {
  // A cleared signature is null and stays so; only a drawing is swapped for the blank picture, by
  // which a list still shows who has signed.
  const settings = Object.entries(jadwal.setting_keamanan).map(([key, value]) => {
    const isDrawing = key.startsWith('tanda_tangan') && typeof value === 'string' && value.startsWith('data:')
    return [key, isDrawing ? BLANK : value]
  })
  // Goes through `showSession` all the same, which takes even the blank pictures from those who
  // are not readers.
  return showSession(call, { ...jadwal, setting_keamanan: Object.fromEntries(settings) })
}

function list(call: Call) {
  const { records, query } = call
  // Comes before the rows are read, so that the list already has the statuses it sets.
  closeForgotten(call)
  const { event_id, guru_id, pengawas_guru_id } = query
  // A field that is missing or empty in the query does not filter. The teacher, supervisor and
  // event filters follow separately, since they have to be worked out from each session.
  const filters = (['bank_soal_id', 'semester_id', 'tahun_pelajaran_id'] as const).filter((field) => query[field])
  const sessions = records
    .find(path, Object.fromEntries(filters.map((field) => [field, query[field]])))
    .filter((jadwal) => !pengawas_guru_id || supervisorsOf(jadwal).includes(pengawas_guru_id))
    .filter(
      (jadwal) => !guru_id || isTeacherOf(records, jadwal, guru_id) || ownClassesIn(records, jadwal, guru_id).length,
    )
    .filter((jadwal) => !event_id || eventIdOf(records, jadwal) === event_id)
    .sort((a, b) => Date.parse(a.tanggal_mulai) - Date.parse(b.tanggal_mulai))
  return itemsOf(call, sessions, (jadwal) => showListed(call, jadwal))
}

function one(call: Call) {
  closeForgotten(call)
  const jadwal = found(call.records.get(path, call.id))
  const shown = showSession(call, jadwal)
  // Answer keys go to readers of the session alone; other staff get the session without `Soal`.
  if (!may(sessionReaders, call, jadwal)) return { data: shown }
  const Soal = questionsOf(call.records, jadwal.bank_soal_id).map(({ id, kunci_jawaban }) => ({ id, kunci_jawaban }))
  return { data: { ...shown, BankSoal: { ...shown.BankSoal, Soal } } }
}

/**
 * Shared by making and changing a session. `PAUSED` and `COMPLETED` are not accepted as a status
 * here: a session gets there through its own addresses, with their checks.
 */
export const sessionFields = {
  bank_soal_id: is.id,
  tahun_pelajaran_id: is.id,
  semester_id: is.id,
  pengawas_guru_id: is.id,
  ...texts('nama_sesi', 'token_ujian'),
  tanggal_mulai: is.date,
  tanggal_selesai: is.date,
  durasi_menit: is.number,
  toleransi_terlambat_menit: is.number,
  target_kelas_ids: is.list(is.id),
  status: is.oneOf('DRAFT', 'ACTIVE'),
  bypass_overlap_guard: is.flag,
  // Settings that the school itself does not read come along as they are.
  setting_keamanan: z
    .looseObject({ target_siswa_ids: is.list(is.id), max_tab_switches: is.number, kktp_threshold: is.number })
    .optional(),
}

function check(records: Records, jadwal: Jadwal) {
  const refuse = (message: string) => new Refusal(422, message)
  if (!records.get('cbt/bank-soal', jadwal.bank_soal_id)) throw refuse('Bank soal wajib dipilih')
  if ((jadwal.nama_sesi ?? '').trim().length < 3) throw refuse('Nama sesi minimal 3 karakter')
  // Written as a negation because of unreadable or missing dates: they parse to NaN, for which
  // every comparison is false, and so are refused. The duration below is tested in the same way.
  if (!(Date.parse(jadwal.tanggal_mulai) < Date.parse(jadwal.tanggal_selesai))) {
    throw refuse('Waktu selesai harus setelah waktu mulai.')
  }
  if (!(jadwal.durasi_menit >= 10)) throw refuse('Durasi minimal 10 menit')
  // Students who are named one by one can stand in for a class.
  if (!jadwal.target_kelas_ids.length && !jadwal.setting_keamanan.target_siswa_ids?.length) {
    throw refuse('Pilih minimal satu kelas target ujian')
  }
}

/**
 * Another exam at the time of this one. A class sits one at a time, but each faith its own. Follow-up sessions are for a few
 * students, and take no class's time.
 */
export function overlapOf(records: Records, jadwal: Jadwal) {
  // Both groups must have somebody and share nobody. If one is empty, nothing shows that they are
  // apart, and the sessions count as clashing. Students are compared as objects, so both calls of
  // `admittedTo` have to hand out the same rows.
  function isForOthers(it: Jadwal) {
    const [ours, theirs] = [admittedTo(records, jadwal), admittedTo(records, it)]
    return ours.length > 0 && theirs.length > 0 && !theirs.some((siswa) => ours.includes(siswa))
  }
  // Sessions that merely touch do not clash: one until 09:30 and one from 09:30 pass. Comparing
  // the students comes last, for the few that share a class and a time.
  return records
    .find(path)
    .filter((it) => it.id !== jadwal.id && it.target_kelas_ids.some((id) => jadwal.target_kelas_ids.includes(id)))
    .filter((it) => it.status !== 'COMPLETED' && !isFollowUp(it))
    .filter(
      ({ tanggal_mulai, tanggal_selesai }) =>
        Date.parse(tanggal_mulai) < Date.parse(jadwal.tanggal_selesai) &&
        Date.parse(jadwal.tanggal_mulai) < Date.parse(tanggal_selesai),
    )
    .find((it) => !isForOthers(it))
}

type SessionBody = BodyOf<typeof sessionFields>

/** What is given otherwise than it was before. */
export function changesIn(
  { setting_keamanan: settings = {}, ...given }: SessionBody,
  before: { setting_keamanan?: object },
) {
  // Compares by content, so a list of classes with the same ids in the same order is no change. A
  // duration sent as 90 over a stored 90 drops out; a null over a stored value stays, and clears
  // it later.
  const changesOf = <Part extends object>(part: Part, stored: object = {}) =>
    Object.fromEntries(
      Object.entries(part).filter(
        ([key, value]) => !isDeepStrictEqual(value, (stored as Record<string, unknown>)[key]),
      ),
    ) as Partial<Part>
  return { ...changesOf(given, before), setting_keamanan: changesOf(settings, before.setting_keamanan) }
}

/** Makes a session, or changes the one that was there `before`. Its settings are merged: null clears one. */
export function saveSession(records: Records, body: SessionBody, before?: Jadwal) {
  // `bypass_overlap_guard` is taken out so that it is not stored. Token and status have rules of
  // their own below.
  const { bypass_overlap_guard, token_ujian, status, ...given } = body
  // Defaults first, then the stored session, then what is given. So an existing session keeps its
  // id and status, and a status in the body counts for new ones only.
  const draft = {
    id: crypto.randomUUID(),
    target_kelas_ids: [],
    toleransi_terlambat_menit: 15,
    status: status ?? 'DRAFT',
    ...before,
    ...given,
    setting_keamanan: { ...before?.setting_keamanan, ...given.setting_keamanan },
  } as unknown as Jadwal
  // Read after merging, because the event may follow from settings that have only just been given.
  const fixed = records.get('cbt/event', eventIdOf(records, draft))?.custom_token
  // A given token is trimmed and put in capitals: ` ab12 ` becomes `AB12`. Otherwise the session
  // keeps its own, then comes the event's fixed one, then a new one.
  const jadwal = {
    ...draft,
    token_ujian: token_ujian?.trim().toUpperCase() ?? (before?.token_ujian || fixed || newToken()),
  }
  check(records, jadwal)
  // Stored answers point to the questions of the old bank by their ids, and would match nothing in
  // another.
  if (before && before.bank_soal_id !== jadwal.bank_soal_id && hasBegun(records, before)) {
    throw new Refusal(409, 'Bank soal tidak dapat diganti karena sesi ini sudah dikerjakan siswa.')
  }
  // Looked at only when time or classes are given, so a session that already overlaps can still
  // have its other fields changed.
  const isMoved = given.tanggal_mulai || given.tanggal_selesai || given.target_kelas_ids
  const other = isMoved && !bypass_overlap_guard && overlapOf(records, jadwal)
  if (other) throw new Refusal(409, `Waktu sesi bertabrakan dengan "${other.nama_sesi}".`)
  records.put(path, jadwal)
  // Passes on the difference: from 60 to 90 minutes it is 30, and after shortening it is negative.
  if (before) addMinutes(records, jadwal, jadwal.durasi_menit - before.durasi_menit)
  return jadwal
}

/** Whether a student has entered. */
export const hasBegun = (records: Records, { id }: Jadwal) =>
  records.find('cbt/peserta', { jadwal_ujian_id: id }).some(({ waktu_mulai }) => waktu_mulai)

/**
 * Participants go first, as they are found by the session's id and would otherwise stay behind
 * without a session.
 */
export function removeSession(records: Records, { id }: Jadwal) {
  for (const peserta of records.find('cbt/peserta', { jadwal_ujian_id: id })) records.remove('cbt/peserta', peserta.id)
  records.remove(path, id)
}

/**
 * A session's staff get its keys: nobody makes one with a bank that they may not read. Whose class has sat it knows them,
 * and may owe the class a remedial.
 */
function checkBank(call: Call, bankId: unknown) {
  // A bank that does not exist passes here; `check` refuses it later with its own message.
  // `isKnown` runs only once a bank was found, which is why it may rely on one.
  const bank = call.records.get('cbt/bank-soal', bankId)
  const isKnown = () => call.records.find(path, { bank_soal_id: bank!.id }).some((it) => may(classTeachers, call, it))
  if (bank && !may(bankReaders, call, bank) && !isKnown()) throw forbidden()
}

/** The students whose scores go by themselves from a teacher's main session to where its follow-up's would. */
function followedBy({ records, user }: Call, jadwal: Jadwal) {
  // The goal is subject, semester and slot together. The slot counts only where scores go over by
  // themselves, so a main session without that does not match a follow-up that has it. Without a
  // main session the set is empty.
  const main = records.get(path, jadwal.setting_keamanan.parent_jadwal_id)
  const goalOf = ({ bank_soal_id, semester_id, setting_keamanan: settings }: Jadwal) => [
    records.get('cbt/bank-soal', bank_soal_id)?.mapel_id,
    semester_id,
    settings.auto_transfer_rapor && settings.target_rapor_slot,
  ]
  const isSame = !!main && isTeacherOf(records, main, user.guru_id) && isDeepStrictEqual(goalOf(main), goalOf(jadwal))
  return new Set(isSame ? participantsOf(records, main).map(({ siswa_id }) => siswa_id) : [])
}

/** Teachers arrange sessions of what they teach, and let scores go over by themselves only into their own sheets. */
function checkSubject(call: Call, jadwal: Jadwal) {
  const { records, user } = call
  if (isCommittee(call)) return
  const mapel_id = records.get('cbt/bank-soal', jadwal.bank_soal_id)?.mapel_id
  // A teacher can hold a subject in two ways: through an own assignment, or through an active
  // teaching unit that points to somebody's assignment.
  const units = records.find('kurikulum/unit-pengajaran', { guru_id: user.guru_id, is_active: true })
  const taught = units.map(({ guru_mapel_id }) => records.get('kurikulum/guru-mapel', guru_mapel_id))
  const teaches = [...records.find('kurikulum/guru-mapel', { guru_id: user.guru_id }), ...taught].some(
    (row) => row?.mapel_id === mapel_id,
  )
  if (!teaches) {
    throw new Refusal(403, 'Sesi untuk mata pelajaran yang tidak Anda ampu disusun oleh panitia ujian.')
  }
  const [isOwnSheet, followed] = [mayGrade(call, jadwal), followedBy(call, jadwal)]
  const isAllowed = ({ id }: { id: string }) => followed.has(id) || isOwnSheet(id)
  // One student outside the teacher's sheets is enough to refuse. Students without a sheet pass
  // `mayGrade`, as no score of theirs would be written.
  if (jadwal.setting_keamanan.auto_transfer_rapor && !admittedTo(records, jadwal).every(isAllowed)) {
    throw new Refusal(403, 'Nilai hanya dapat ditransfer otomatis ke kelas yang Anda ajar.')
  }
}

/** During an event only the committee may schedule. Follow-ups stay the teachers' own. */
function checkLock(call: Call, jadwal: Jadwal) {
  const event = activeEvent(call.records)
  // The event's own flag decides, even when it is false; only without one does the type count.
  // With no event at all this comes out true, so the condition below asks for the event first.
  const isLocked = event?.lock_teacher_scheduling ?? event?.tipe_pelaksanaan !== 'MANDIRI'
  if (event && isLocked && !isCommittee(call) && !isFollowUp(jadwal)) {
    throw new Refusal(409, `Selama ${event.nama_event}, sesi ujian dijadwalkan oleh panitia.`)
  }
}

/** A teacher changes or deletes only their own session, and only until a student has entered it. */
function checkRescheduling(call: Call, jadwal: Jadwal) {
  if (isCommittee(call)) return
  const { created_by_guru_id, guru_mapel_id } = jadwal.setting_keamanan
  const owners = [created_by_guru_id, guru_mapel_id, call.records.get('cbt/bank-soal', jadwal.bank_soal_id)?.guru_id]
  // The account's `guru_id` has to be tested first: an owner that is not set is undefined in the
  // list, and would match an account without a teacher.
  if (!call.user.guru_id || !owners.includes(call.user.guru_id as string)) throw forbidden()
  checkLock(call, jadwal)
  if (hasBegun(call.records, jadwal)) throw new Refusal(409, 'Sesi ini sudah dikerjakan siswa. Hubungi panitia ujian.')
}

function create(call: CallWith<typeof sessionFields>) {
  const { records, body } = call
  // Asked before saving, while the two checks after it need the session as `saveSession` has put
  // it together, with defaults and settings.
  checkBank(call, body.bank_soal_id)
  const jadwal = saveSession(records, body)
  checkLock(call, jadwal)
  checkSubject(call, jadwal)
  announceChange(call)
  return { data: showSession(call, jadwal) }
}

function update(call: CallWith<typeof sessionFields>) {
  const { records, body } = call
  const before = sessionOf(call)
  // The whole session comes along, whatever was changed.
  const { bypass_overlap_guard, ...given } = body
  // From here on only real differences count, so resending unchanged times does not look like
  // moving the session.
  const { setting_keamanan, ...changes } = changesIn(given, before)
  // Who only watches over the room signs and takes notes.
  const isSigning =
    Object.values(changes).every((value) => value === undefined) &&
    Object.keys(setting_keamanan).every((key) => /^(tanda_tangan|waktu_ttd|catatan)_/.test(key))
  // A request that changes nothing counts as signing, too, since `every` holds for an empty list.
  // Ownership is judged by `before`: the body may name other teachers in its settings, and those
  // count only once stored.
  if (!isSigning) checkRescheduling(call, before)
  if (changes.bank_soal_id) checkBank(call, changes.bank_soal_id)
  // Receives the changes alone, because `saveSession` takes a given time or class list as a move
  // and then looks for overlaps.
  const jadwal = saveSession(records, { ...changes, setting_keamanan, bypass_overlap_guard }, before)
  if (!isSigning) checkSubject(call, jadwal)
  announceChange(call)
  return { data: showSession(call, jadwal) }
}

/** An address that changes one session and answers with it. */
const step = (name: string, change: (call: Call, jadwal: Jadwal) => void): Action => ({
  method: 'post',
  path: `${path}/:id/${name}`,
  who: sessionStaff,
  run: (call) => {
    const jadwal = sessionOf(call)
    // Closing is final: none of the steps gets past this, not even a new token.
    if (jadwal.status === 'COMPLETED') throw new Refusal(409, 'Sesi ujian ini sudah ditutup.')
    change(call, jadwal)
    announceChange(call)
    // Fetched again, since `change` stores a new row and `jadwal` is still the old one.
    return { data: showSession(call, sessionOf(call)) }
  },
})

function activate({ records }: Call, jadwal: Jadwal) {
  if (!questionsOf(records, jadwal.bank_soal_id).length) {
    throw new Refusal(409, 'Bank soal sesi ini belum memiliki butir soal.')
  }
  // After a pause it counts anew: whom the pause kept out is not late, and a session that goes on another day is that day's.
  const diaktifkan_pada = (jadwal.status === 'ACTIVE' && jadwal.diaktifkan_pada) || new Date().toISOString()
  // Activating a session that is already running keeps its first moment, so a second click makes
  // nobody late or early.
  records.put(path, { ...jadwal, status: 'ACTIVE', diaktifkan_pada })
}

/**
 * Guards pausing and completing. A paused session passes and can be completed directly; a closed
 * one has been refused by `step` before.
 */
function opened(jadwal: Jadwal) {
  if (jadwal.status === 'DRAFT') throw new Refusal(409, 'Sesi ujian ini belum diaktifkan.')
  return jadwal
}

/** Whoever watches the room asks every few seconds, and a class's drawings are megabytes. */
const withoutSignature = (shown: ReturnType<typeof showParticipant>) => ({
  ...shown,
  metadata_perangkat: { ...shown.metadata_perangkat, tanda_tangan: undefined },
})

/**
 * The address names the student, not the participant's row. Going through `sessionOf` applies the
 * action's `who` before anybody is looked up.
 */
const namedParticipant = (call: Call) =>
  found(participantsOf(call.records, sessionOf(call)).find(({ siswa_id }) => siswa_id === call.params.siswa))

/**
 * Of the actions on a single session, only reading it goes without `sessionOf`, as all staff may
 * see the timetable. In the seeds, `seedParticipants` reads the sessions that `seedSessions` made.
 */
export const examSessions: Family = {
  actions: [
    { method: 'get', path, who: staff, run: list },
    { method: 'get', path: `${path}/:id`, who: staff, run: one },
    action({ method: 'post', path, who: authors, body: sessionFields, run: create }),
    action({ method: 'put', path: `${path}/:id`, who: sessionStaff, body: sessionFields, run: update }),
    {
      method: 'delete',
      path: `${path}/:id`,
      who: sessionOwners,
      run: (call) => {
        // For a teacher this refuses a session that a student has entered. The committee passes,
        // and the participants' answers go with the session.
        checkRescheduling(call, sessionOf(call))
        removeSession(call.records, sessionOf(call))
        announceChange(call)
        return { data: null }
      },
    },
    step('regenerate-token', ({ records }, jadwal) => records.put(path, { ...jadwal, token_ujian: newToken() })),
    step('activate', activate),
    step('pause', ({ records }, jadwal) => records.put(path, { ...opened(jadwal), status: 'PAUSED' })),
    step('complete', (call, jadwal) => completeSession(call, opened(jadwal))),
    {
      method: 'get',
      path: `${path}/:id/peserta`,
      who: [...sessionReaders, ...classTeachers],
      run: (call) => {
        const { records, query } = call
        const jadwal = sessionOf(call)
        // A class teacher who is no reader sees the students whose sheet they may write, and those
        // who have no sheet.
        const isTheirs = may(sessionReaders, call, jadwal) ? () => true : mayGrade(call, jadwal)
        const shown = participantsOf(records, jadwal)
          .filter(({ siswa_id }) => isTheirs(siswa_id))
          .map((peserta) => showParticipant(records, jadwal, peserta))
          .filter(({ Siswa }) => !query.kelas_id || Siswa.Kelas?.id === query.kelas_id)
          .map(query.tanpa_ttd ? withoutSignature : (one) => one)
        return { data: shown.sort((a, b) => a.Siswa.nama_lengkap.localeCompare(b.Siswa.nama_lengkap, 'id')) }
      },
    },
    action({
      method: 'post',
      path: `${path}/:id/transfer-rapor`,
      who: [...sessionOwners, ...classTeachers],
      body: {
        target_slot: required(is.oneOf('sumatif_1', 'sumatif_2', 'sumatif_3', 'sumatif_4', 'sumatif_akhir')),
        siswa_ids: required(is.list(is.id)),
        bulatkan: is.flag,
      },
      run: (call) => {
        const { target_slot, siswa_ids, bulatkan } = call.body
        const jadwal = sessionOf(call)
        // Ids of students who are not in the session are passed over silently.
        const named = participantsOf(call.records, jadwal).filter(({ siswa_id }) => siswa_ids.includes(siswa_id))
        // A colleague's classes may have sat it, too: their sheets are the colleague's.
        const mayWrite = mayGrade(call, jadwal)
        const chosen = named.filter(({ siswa_id }) => mayWrite(siswa_id))
        // Refused only when students were found and none may be graded. In a mixed choice the
        // permitted ones go over, and the returned count tells how many grades changed.
        if (named.length && !chosen.length) throw forbidden()
        // Without `former` scores, grades are only filled in or raised. A missing `bulatkan` means
        // two decimals here, although `transferScores` alone would round: 82.456 becomes 82.46,
        // and 82 with the flag.
        const transferred_count = transferScores(call, jadwal, chosen, target_slot, { isWhole: !!bulatkan })
        return { data: { target_slot, transferred_count } }
      },
    }),
    action({
      method: 'post',
      path: `${path}/:id/peserta/:siswa/reset`,
      who: sessionStaff,
      body: { mode: required(is.oneOf('reconnect', 'retake')) },
      run: (call) => {
        // Nobody enters a closed session again: the reset would only take the score away.
        if (sessionOf(call).status === 'COMPLETED') throw new Refusal(409, 'Sesi ujian ini sudah ditutup.')
        resetParticipant(call.records, namedParticipant(call), call.body.mode)
        announceChange(call)
        return { data: null }
      },
    }),
    {
      method: 'post',
      path: `${path}/:id/peserta/:siswa/dispensasi`,
      who: sessionStaff,
      run: (call) => {
        // Stores a copy with the flag set and leaves the rest of the sitting as it is; doing it
        // twice changes nothing more.
        call.records.put('cbt/peserta', { ...namedParticipant(call), dispensasi_terlambat: true })
        announceChange(call)
        return { data: null }
      },
    },
  ],
  seeds: { cakrawala: { [path]: seedSessions, 'cbt/peserta': seedParticipants } },
}
