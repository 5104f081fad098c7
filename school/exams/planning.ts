/*
 * Carries out what the exam committee does to many sessions in one request: publishing a
 * timetable, emptying sessions out, assigning rooms and supervisors, closing or reopening
 * sittings, and messaging the candidate supervisors. Publishing is the intricate part: it matches
 * each timetable entry, class by class, with a stored session, then updates, creates or merges
 * sessions. The row's terbit holds the timetable entry as last published, and comparing it with
 * the row itself shows what was changed by hand. Three handlers guard existing sessions through
 * isWaiting, directly or by way of isOpen, while the monitoring action goes by the session's
 * status instead.
 */
import { isDeepStrictEqual } from 'node:util'

import { firstOf } from '../../src/core/format.ts'
import { groupBy } from '../../src/core/groups.ts'
import { sendWhatsapp, waNumber } from '../communication/whatsapp/outbox.ts'
import { action, found, Refusal, type CallWith, type Family } from '../engine/action.ts'
import { is, required, texts } from '../engine/body.ts'
import type { Records } from '../engine/store.ts'
import { announceChange, committee, eventIdOf, isFollowUp, type Jadwal } from './access.ts'
import { completeSession, participantsOf, resetParticipant } from './participants.ts'
import { changesIn, hasBegun, overlapOf, removeSession, saveSession, sessionFields } from './sessions.ts'

/**
 * Serves both as the collection name in the store and as the start of the addresses below, so
 * changing it moves both.
 */
const path = 'cbt/jadwal'

const session = is.object({ ...sessionFields, target_kelas_ids: required(is.list(is.id)) })
const published = { items: required(is.list(session)) }

/** What has begun, or been signed for, changes by its own address only: whatever is done to many passes it by. */
const isWaiting = (records: Records, jadwal: Jadwal) =>
  jadwal.status === 'DRAFT' &&
  !hasBegun(records, jadwal) &&
  !Object.entries(jadwal.setting_keamanan).some(([field, value]) => value && field.startsWith('tanda_tangan'))

/** What publishing may change: what it has made itself, and nobody has begun. */
const isOpen = (records: Records, it: Jadwal) =>
  !!it.setting_keamanan.nama_sesi_waktu && !isFollowUp(it) && isWaiting(records, it)

/**
 * Finds the session that stands for a class's exam: that of its paper, else one with another paper of its subject, else that
 * of the exam whose hour it takes. So it is known again after its day, slot, paper or subject has changed.
 */
function standingFor(records: Records, items: Jadwal[]) {
  // Follow-up sessions are left out, so a timetable entry cannot take one over as if it were the
  // main exam.
  const sessions = records.find(path).filter((it) => !isFollowUp(it))
  // The event and the class are part of each key, so sessions of different events or classes never
  // stand for each other.
  const keyOf = (it: Jadwal, kelas: string, what?: string | number) => [eventIdOf(records, it), kelas, what].join('|')
  const keysOf = (some: Jadwal[], key: typeof keyOf) =>
    new Set(some.flatMap((it) => it.target_kelas_ids.map((kelas) => key(it, kelas))))
  const paperOf = (it: Jadwal, kelas: string) => keyOf(it, kelas, it.bank_soal_id)
  const hourOf = (it: Jadwal, kelas: string) => keyOf(it, kelas, Date.parse(it.tanggal_mulai))
  // A paper that is both in the timetable and in a stored session identifies the exam by itself.
  // Where it is on one side alone the paper may have been exchanged, and examOf falls back to the
  // subject.
  const [planned, known] = [keysOf(items, paperOf), keysOf(sessions, paperOf)]
  function examOf(it: Jadwal, kelas: string) {
    const paper = paperOf(it, kelas)
    // What a teacher has arranged is another exam of the subject.
    const isSame = (planned.has(paper) && known.has(paper)) || !it.setting_keamanan.nama_sesi_waktu
    // Say a class has paper P1 stored and the timetable now brings P2 of the same subject. Neither
    // paper is on both sides, so both get the subject key and meet there. With P1 and P2 both
    // stored and both planned, each keeps its own paper key and they stay apart.
    return isSame ? paper : keyOf(it, kelas, records.get('cbt/bank-soal', it.bank_soal_id)?.mapel_id)
  }
  const exams = keysOf(items, examOf)
  // One seat for each session and class. The classes of the last publishing count too, so a class
  // taken out by hand still leads to its session and is not given a new one.
  const seats = sessions.flatMap((it) => {
    const classes = new Set([...it.target_kelas_ids, ...(it.terbit?.target_kelas_ids ?? [])])
    return [...classes].map((kelas) => ({ it, kelas, exam: examOf(it, kelas) }))
  })
  // A session that may still change, and whose exam has left the timetable, is filed under its
  // hour, where the entry now taking that hour finds it. One that is not open stays under its exam
  // and is not handed to another subject.
  const standing = groupBy(seats, ({ it, kelas, exam }) =>
    exams.has(exam) || !isOpen(records, it) ? exam : hourOf(it, kelas),
  )
  // Looking up consumes: shift hands out each seat once, so a second entry with the same key and
  // class gets the next session or none. Ask once for each entry and class, and keep the answer.
  return (item: Jadwal, kelas: string) =>
    (standing.get(examOf(item, kelas)) ?? standing.get(hourOf(item, kelas)))?.shift()?.it
}

/** Whether a class was put into a published session by hand, or taken out of it. */
const isMoved = ({ terbit, target_kelas_ids }: Jadwal, kelas: string) =>
  !!terbit && terbit.target_kelas_ids.includes(kelas) !== target_kelas_ids.includes(kelas)

/** What was set by hand since the last publishing stays, unless the timetable has changed it, too. */
function publish(call: CallWith<typeof published>) {
  const { records, body } = call
  // The index is built before the first save, so sessions created in the loop below are not
  // matched with later entries.
  const findStanding = standingFor(records, body.items as Jadwal[])
  const [found, kept, leftAlone] = [new Set<Jadwal>(), new Set<Jadwal>(), new Set<Jadwal>()]
  const held: Jadwal[] = []
  const counts = { created_count: 0, updated_count: 0, skipped_count: 0 }
  for (const item of body.items) {
    const seats = item.target_kelas_ids.map((kelas) => ({ kelas, there: findStanding(item as Jadwal, kelas) }))
    // Whoever has begun the exam, or has a session of their own for it, is not called to it again.
    const free = seats.filter(({ there }) => !there || isOpen(records, there))
    // Published for A and B, then changed by hand to A and C: B drops out here because it was
    // moved, C comes back through added, and the session is saved for A and C again.
    const open = free.filter(({ kelas, there }) => !there || !isMoved(there, kelas))
    for (const { there } of seats) {
      if (!there || isOpen(records, there)) continue
      // The comparison is with the last published entry where there is one, so a difference made
      // by hand alone does not raise the notice.
      const { bank_soal_id, tanggal_mulai, durasi_menit } = changesIn(item, there.terbit ?? there)
      if (bank_soal_id || tanggal_mulai || durasi_menit) leftAlone.add(there)
    }
    if (!open.length) {
      counts.skipped_count++
      continue
    }
    // A session kept for an earlier entry is not taken again. When the timetable splits one
    // session in two, the first entry updates it and the second creates its own.
    const own = [...new Set(open.flatMap(({ there }) => (there && !kept.has(there) ? there : [])))]
    const [before] = own
    // Merged sessions are noted here and removed after the loop, because a later entry may still
    // keep one of them.
    for (const there of own) found.add(there)
    if (before) kept.add(before)
    // Moved by hand from 08:00 to 09:00 while the timetable still says 08:00, the start is no
    // change and 09:00 stays. Once the timetable says 10:00, it is a change and wins.
    const changes = before ? changesIn(item, before.terbit ?? before) : item
    const added = own.flatMap((there) => there.target_kelas_ids.filter((kelas) => isMoved(there, kelas)))
    const target_kelas_ids = [...new Set([...open.map(({ kelas }) => kelas), ...added])]
    const saved = saveSession(records, { ...changes, target_kelas_ids, bypass_overlap_guard: true }, before)
    // Stored with the classes as the timetable has them, not as saved. Storing the saved ones
    // would make the next publishing lose sight of what was moved by hand.
    records.put(path, { ...saved, terbit: { ...item, target_kelas_ids: free.map(({ kelas }) => kelas) } })
    held.push(saved)
    counts[!before ? 'created_count' : isDeepStrictEqual(saved, before) ? 'skipped_count' : 'updated_count']++
  }
  // Classes that sat it alone now do so with their grade.
  for (const jadwal of found) if (!kept.has(jadwal)) removeSession(records, jadwal)
  announceChange(call)

  const [ids, events] = [held.map(({ id }) => id), body.items.map((item) => eventIdOf(records, item as Jadwal))]
  // Counted after the merged sessions are gone, so those are not reported. The dropped ones are
  // not deleted here; the notice tells the committee to do it.
  const isDropped = (it: Jadwal) =>
    !ids.includes(it.id) && events.includes(eventIdOf(records, it)) && isOpen(records, it)
  const dropped = records.find(path).filter(isDropped).length
  const clashing = new Set(held.flatMap((it) => overlapOf(records, it)?.nama_sesi ?? []))
  const notices = [
    dropped && `${dropped} sesi terbit sebelumnya tidak ada lagi di matriks. Hapus melalui fase Monitoring.`,
    leftAlone.size &&
      `${leftAlone.size} sesi yang sudah dimulai atau dibuat tersendiri dibiarkan. Ubah melalui Edit Jadwal.`,
    clashing.size &&
      `Bersamaan dengan ujian lain kelasnya: ${firstOf([...clashing])}. Pindahkan atau hapus salah satunya.`,
  ].filter(Boolean)
  const message = leftAlone.size ? 'Jadwal lainnya sudah sesuai.' : undefined
  return { data: { ...counts, message, notices } }
}

const removed = {
  ids: is.list(is.id),
  event_id: is.id,
  target_tingkat: is.list(is.number),
  ...texts('tahun_pelajaran_id', 'semester_id'),
  force: is.flag,
}

function removeMany(call: CallWith<typeof removed>) {
  const { records } = call
  const { ids, event_id, target_tingkat: grades } = call.body
  if (!ids && !event_id) throw new Refusal(422, 'Pilih sesi atau event ujian yang akan dikosongkan.')
  // Without grades all sessions of the event qualify. One class of a wanted grade is enough, so a
  // session shared by grades 10 and 11 goes when 10 alone is named.
  const isOfGrades = ({ target_kelas_ids }: Jadwal) =>
    !grades?.length ||
    target_kelas_ids.some((id) => grades.includes(Number(records.get('academic/kelas', id)?.tingkat)))
  const sessions = records
    .find(path)
    .filter((it) => (ids ? ids.includes(it.id) : eventIdOf(records, it) === event_id && isOfGrades(it)))
  // Asks isWaiting and not isOpen, so sessions arranged by hand are deleted as well.
  const waiting = sessions.filter((it) => isWaiting(records, it))
  for (const jadwal of waiting) removeSession(records, jadwal)
  announceChange(call)
  const left = sessions.length - waiting.length
  const kept = left ? ` ${left} sesi yang sudah dimulai dibiarkan.` : ''
  return { data: { message: `${waiting.length} sesi ujian berhasil dihapus.${kept}` } }
}

const plotted = {
  items: required(
    is.list(
      is.object({
        jadwal_id: is.id,
        ...texts('ruang_ujian', 'pengawas_1_id', 'pengawas_1_nama', 'pengawas_1_nip'),
        ...texts('proktor_id', 'proktor_nama', 'proktor_nip', 'pengawas_2_id', 'pengawas_2_nama', 'pengawas_2_nip'),
      }),
    ),
  ),
}

function plot(call: CallWith<typeof plotted>) {
  const { records } = call
  let updated_count = 0
  for (const { jadwal_id, ...given } of call.body.items) {
    const jadwal = found(records.get(path, jadwal_id))
    if (!isWaiting(records, jadwal)) continue
    updated_count++
    const before = jadwal.setting_keamanan
    // A field sent as null clears its place, while one that was not sent keeps what it had.
    const places = Object.entries(given).map(([field, value]) => [field, value ?? ''])
    records.put(path, {
      ...jadwal,
      setting_keamanan: { ...before, ...Object.fromEntries(places) },
      ...('pengawas_1_id' in given && { pengawas_guru_id: null }),
    })
  }
  announceChange(call)
  return { data: { updated_count } }
}

const ordered = {
  jadwal_ids: required(is.list(is.id)),
  action: required(is.oneOf('RETAKE_ALL', 'COMPLETE_ALL', 'UNBLOCK_ALL')),
}

function order(call: CallWith<typeof ordered>) {
  const { records, body } = call
  // All ids are looked up before the first session is touched, so an unknown one stops the request
  // with nothing half done.
  for (const jadwal of body.jadwal_ids.map((id) => found(records.get(path, id)))) {
    if (body.action === 'COMPLETE_ALL') {
      if (jadwal.status === 'ACTIVE' || jadwal.status === 'PAUSED') completeSession(call, jadwal)
      continue
    }
    // Nobody enters a closed session: one that is to be sat again waits to be opened, and is named alone.
    if (jadwal.status === 'COMPLETED') {
      if (body.action === 'UNBLOCK_ALL' || body.jadwal_ids.length > 1) continue
      records.put(path, { ...jadwal, status: 'DRAFT', diaktifkan_pada: null })
    }
    // Retaking resets all participants, unblocking just the disqualified. A closed session named
    // alone arrives here too, already set back to DRAFT.
    for (const peserta of participantsOf(records, jadwal)) {
      if (body.action === 'RETAKE_ALL') resetParticipant(records, peserta, 'retake')
      else if (peserta.status === 'DISQUALIFIED') resetParticipant(records, peserta, 'reconnect')
    }
  }
  announceChange(call)
  return { data: null }
}

const broadcast = { message: required(is.text, 'Isi pesan wajib diisi.') }

function tellCandidates({ records, id, body }: CallWith<typeof broadcast>) {
  // waNumber merely tests here: the number goes on as it is written in the teacher's record, and
  // teachers whose number fails the test are left out of sent_count.
  const numbers = (found(records.get('cbt/event', id)).kandidat_pengawas_ids ?? [])
    .map((guruId) => records.get('academic/guru', guruId)?.no_hp ?? '')
    .filter(waNumber)
  if (!numbers.length) throw new Refusal(422, 'Belum ada kandidat yang memiliki nomor HP.')
  for (const to of numbers) sendWhatsapp(records, { to, message: body.message })
  return { data: { sent_count: numbers.length } }
}

/** What the committee does to many sessions at once. */
export const examPlanning: Family = {
  actions: [
    action({ method: 'post', path: `${path}/bulk-create`, who: committee, body: published, run: publish }),
    action({ method: 'post', path: `${path}/bulk-delete`, who: committee, body: removed, run: removeMany }),
    action({ method: 'patch', path: `${path}/bulk-plotting`, who: committee, body: plotted, run: plot }),
    action({ method: 'post', path: `${path}/bulk-monitoring-action`, who: committee, body: ordered, run: order }),
    action({
      method: 'post',
      path: 'cbt/settings/events/:id/kandidat-broadcast-wa',
      who: committee,
      body: broadcast,
      run: tellCandidates,
    }),
  ],
}
