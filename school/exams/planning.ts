import { sendWhatsapp } from '../communication/whatsapp/outbox.ts'
import { action, found, Refusal, type CallWith, type Family } from '../engine/action.ts'
import { is, required, texts } from '../engine/body.ts'
import { announceChange, committee, eventIdOf, isFollowUp, type Jadwal } from './access.ts'
import { completeSession, participantsOf, resetParticipant } from './participants.ts'
import { hasBegun, removeSession, saveSession, sessionFields } from './sessions.ts'

const path = 'cbt/jadwal'

const published = { items: required(is.list(is.object(sessionFields))) }

type Place = Partial<Pick<Jadwal, 'target_kelas_ids' | 'tanggal_mulai' | 'setting_keamanan' | 'bank_soal_id'>>

/** Event, classes, day and slot: what a session is known by when the timetable is published again. */
const placeOf = ({ setting_keamanan: settings, target_kelas_ids, tanggal_mulai }: Place) =>
  [settings?.event_id, target_kelas_ids?.toSorted(), tanggal_mulai?.slice(0, 10), settings?.nama_sesi_waktu].join('|')

/** Event, classes and bank: what stays of a session whose day or slot has changed. */
const examOf = ({ setting_keamanan: settings, target_kelas_ids, bank_soal_id }: Place) =>
  [settings?.event_id, target_kelas_ids?.toSorted(), bank_soal_id].join('|')

function publish(call: CallWith<typeof published>) {
  const { records } = call
  const standing = new Map(
    records
      .find(path)
      .filter((it) => !isFollowUp(it))
      .map((it) => [placeOf(it), it]),
  )
  const places = new Set(call.body.items.map((item) => placeOf(item as Place)))
  const isWaiting = (it: Jadwal) => it.status === 'DRAFT' && !hasBegun(records, it)
  // A session whose place is gone moves to its exam's new one, or the class would sit it twice.
  const displaced = new Map(
    [...standing]
      .filter(([place, it]) => !places.has(place) && it.setting_keamanan.nama_sesi_waktu && isWaiting(it))
      .map(([, it]) => [examOf(it), it]),
  )
  const counts = { created_count: 0, updated_count: 0, skipped_count: 0 }
  for (const item of call.body.items) {
    const place = placeOf(item as Place)
    const exam = examOf(item as Place)
    const before = standing.get(place) ?? displaced.get(exam)
    if (!standing.has(place)) displaced.delete(exam)
    if (before && !isWaiting(before)) {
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
  for (const jadwal of sessions) removeSession(records, jadwal)
  announceChange(call)
  return { data: { message: `${sessions.length} sesi ujian berhasil dihapus.` } }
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
  for (const { jadwal_id, ...given } of call.body.items) {
    const jadwal = found(records.get(path, jadwal_id))
    const before = jadwal.setting_keamanan
    const places = Object.entries(given).map(([field, value]) => [field, value ?? ''])
    const after = { ...before, ...Object.fromEntries(places) }
    // A signature is its signer's, not the place's.
    const replaced = (['pengawas_1', 'pengawas_2', 'proktor'] as const).filter(
      (place) => (before[`${place}_id`] || '') !== (after[`${place}_id`] || ''),
    )
    for (const place of replaced) {
      for (const field of [`tanda_tangan_${place}`, `tanda_tangan_${place}_at`, `waktu_ttd_${place}`])
        delete after[field]
    }
    records.put(path, {
      ...jadwal,
      setting_keamanan: after,
      ...('pengawas_1_id' in given && { pengawas_guru_id: null }),
    })
  }
  announceChange(call)
  return { data: { updated_count: call.body.items.length } }
}

const ordered = {
  jadwal_ids: required(is.list(is.id)),
  action: required(is.oneOf('RETAKE_ALL', 'COMPLETE_ALL', 'UNBLOCK_ALL')),
}

function order(call: CallWith<typeof ordered>) {
  const { records, body } = call
  for (const jadwal of body.jadwal_ids.map((id) => found(records.get(path, id)))) {
    if (body.action === 'COMPLETE_ALL') {
      if (jadwal.status === 'ACTIVE' || jadwal.status === 'PAUSED') completeSession(records, jadwal)
      continue
    }
    // Nobody enters a closed session: one that is to be sat again waits to be opened, and others keep their scores.
    if (jadwal.status === 'COMPLETED') {
      if (body.action === 'UNBLOCK_ALL') continue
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
    .filter((number) => number.replace(/\D/g, '').length >= 9)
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
