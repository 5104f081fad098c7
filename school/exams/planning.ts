import { sendWhatsapp, waNumber } from '../communication/whatsapp/outbox.ts'
import { action, found, Refusal, type CallWith, type Family } from '../engine/action.ts'
import { is, required, texts } from '../engine/body.ts'
import type { Records } from '../engine/store.ts'
import { announceChange, committee, eventIdOf, isFollowUp, type Jadwal } from './access.ts'
import { completeSession, participantsOf, resetParticipant } from './participants.ts'
import { hasBegun, removeSession, saveSession, sessionFields } from './sessions.ts'

const path = 'cbt/jadwal'

const published = { items: required(is.list(is.object(sessionFields))) }

/** What has begun, or been signed for, changes by its own address only: whatever is done to many passes it by. */
const isWaiting = (records: Records, jadwal: Jadwal) =>
  jadwal.status === 'DRAFT' &&
  !hasBegun(records, jadwal) &&
  !Object.entries(jadwal.setting_keamanan).some(([field, value]) => value && field.startsWith('tanda_tangan'))

type Place = Partial<Pick<Jadwal, 'target_kelas_ids' | 'tanggal_mulai' | 'setting_keamanan' | 'bank_soal_id'>>

const slotOf = ({ setting_keamanan: settings, tanggal_mulai }: Place) =>
  [settings?.event_id, tanggal_mulai?.slice(0, 10), settings?.nama_sesi_waktu].join('|')

/** Event, classes, day and slot: what a session is known by when the timetable is published again. */
const placeOf = (session: Place) => [slotOf(session), session.target_kelas_ids?.toSorted()].join('|')

/** Event, classes and bank as published: what stays of a session whose day, slot or paper has changed. */
const examOf = ({ setting_keamanan: settings, target_kelas_ids, bank_soal_id }: Place) =>
  [settings?.event_id, target_kelas_ids?.toSorted(), settings?.jadwal_terbit?.bank_soal_id ?? bank_soal_id].join('|')

function publish(call: CallWith<typeof published>) {
  const { records } = call
  const regular = records.find(path).filter((it) => !isFollowUp(it))
  const items = new Map(call.body.items.map((item) => [placeOf(item as Place), item as Place]))
  const places = new Set(items.keys())
  // A class whose exam was postponed by hand may have two in one slot of a day. The one that is meant comes last.
  const likeness = (it: Jadwal) => {
    const item = items.get(placeOf(it))
    return !item ? 0 : examOf(item) === examOf(it) ? 2 : Number(item.tanggal_mulai === it.tanggal_mulai)
  }
  const standing = new Map(regular.toSorted((a, b) => likeness(a) - likeness(b)).map((it) => [placeOf(it), it]))
  if (places.size < call.body.items.length) {
    throw new Refusal(422, 'Dua sesi pada satu hari bernama sama. Bedakan namanya, lalu terbitkan lagi.')
  }
  // A session whose place is gone, or is another exam's now, moves to its exam's new one, or the class would sit it twice.
  const exams = new Set([...items.values()].map(examOf))
  const isLeaving = (it: Jadwal) => {
    const item = items.get(placeOf(it))
    return !item || (examOf(item) !== examOf(it) && exams.has(examOf(it)))
  }
  const displaced = new Map(
    regular
      .filter((it) => isLeaving(it) && it.setting_keamanan.nama_sesi_waktu && isWaiting(records, it))
      .map((it) => [examOf(it), it]),
  )
  const leaving = new Set(displaced.values())
  const counts = { created_count: 0, updated_count: 0, skipped_count: 0 }
  // Published for whole grades and for single classes by turns, what a class sits already would come once more.
  const sittings = regular.filter((it) => !places.has(placeOf(it)) && !isWaiting(records, it))
  for (const given of call.body.items) {
    const slot = slotOf(given as Place)
    const isSitting = (id: string) => sittings.some((it) => it.target_kelas_ids.includes(id) && slotOf(it) === slot)
    const target_kelas_ids = given.target_kelas_ids?.filter((id) => !isSitting(id))
    if (given.target_kelas_ids?.length && !target_kelas_ids?.length) {
      counts.skipped_count++
      continue
    }
    const item = { ...given, target_kelas_ids }
    const place = placeOf(item as Place)
    const exam = examOf(item as Place)
    const there = standing.get(place)
    const here = there && !leaving.has(there) ? there : undefined
    const before = here && examOf(here) === exam ? here : (displaced.get(exam) ?? here)
    if (before !== here) displaced.delete(exam)
    if (before && !isWaiting(records, before)) {
      counts.skipped_count++
      continue
    }
    const saved = saveSession(records, { ...item, bypass_overlap_guard: true }, before)
    standing.set(place, saved)
    const isSame = JSON.stringify({ ...before, ...saved }) === JSON.stringify(before)
    counts[!before ? 'created_count' : isSame ? 'skipped_count' : 'updated_count']++
  }
  announceChange(call)
  return { data: counts }
}

const removed = { ids: is.list(is.id), event_id: is.id, target_tingkat: is.list(is.number) }

function removeMany(call: CallWith<typeof removed>) {
  const { records } = call
  const { ids, event_id, target_tingkat: grades } = call.body
  if (!ids && !event_id) throw new Refusal(422, 'Pilih sesi atau event ujian yang akan dikosongkan.')
  const isOfGrades = ({ target_kelas_ids }: Jadwal) =>
    !grades?.length ||
    target_kelas_ids.some((id) => grades.includes(Number(records.get('academic/kelas', id)?.tingkat)))
  const sessions = records
    .find(path)
    .filter((it) => (ids ? ids.includes(it.id) : eventIdOf(records, it) === event_id && isOfGrades(it)))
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
