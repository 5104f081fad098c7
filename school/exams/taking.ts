// What the student's exam room asks. Requests come late, twice and out of order: none may put an older answer back.
import { students } from '../engine/access.ts'
import { action, text, type Call, type CallWith, type Family } from '../engine/action.ts'
import { is, required, texts } from '../engine/body.ts'
import type { Jadwal, Peserta } from './access.ts'
import {
  admit,
  awaitsSubmission,
  describe,
  myExams,
  namedSession,
  refusal,
  resultOf,
  sessionByToken,
  sittingOf,
} from './admission.ts'
import { newPaper, paperOf } from './paper.ts'
import { finished, secondsLeft, transferIfAutomatic } from './participants.ts'

const path = 'cbt/engine'
const kind = 'cbt/peserta'

const limitOf = ({ setting_keamanan }: Jadwal) => setting_keamanan.max_tab_switches || 3
const plainToken = (token: string) => token.trim().toUpperCase()

const entry = {
  jadwal_ujian_id: required(is.id),
  token_masuk: required(is.text, 'Token ujian wajib diisi.'),
  metadata_perangkat: is.object({
    ...texts('userAgent', 'tanda_tangan', 'waktu_ttd', 'waktu_reconnect', 'waktu_recovery'),
    screenWidth: is.number,
    screenHeight: is.number,
    pakta_integritas: is.flag,
    reconnected: is.flag,
    recovery: is.flag,
  }),
}

function begin(call: CallWith<typeof entry>, jadwal: Jadwal): Peserta {
  const { records, body, session } = call
  const before = admit(call, jadwal, plainToken(body.token_masuk))
  const metadata_perangkat = {
    ...before.metadata_perangkat,
    ...body.metadata_perangkat,
  } as Peserta['metadata_perangkat']
  if (!before.waktu_mulai && !metadata_perangkat.tanda_tangan) {
    throw refusal('UNSIGNED', 'Tanda tangan kehadiran wajib dibubuhkan sebelum ujian dimulai.')
  }
  const left = secondsLeft(before) ?? jadwal.durasi_menit * 60
  const peserta = {
    ...before,
    status: 'IN_PROGRESS' as const,
    attempt_id: before.attempt_id ?? crypto.randomUUID(),
    paper: before.paper ?? newPaper(records, jadwal),
    sign_in: session,
    is_moved: !!before.is_moved || (!!before.attempt_id && (before.sign_in ?? before.sat_at) !== session),
    // Another device has another clock, and one that ran ahead must not shut out what the new page sends.
    last_sent: before.sign_in === session ? Math.min(before.last_sent ?? 0, Date.now()) : null,
    deadline: before.deadline ?? Date.now() + left * 1000,
    sisa_waktu_detik: left,
    updated_at: new Date().toISOString(),
    waktu_mulai: before.waktu_mulai ?? new Date().toISOString(),
    metadata_perangkat,
  }
  records.put(kind, peserta)
  return peserta
}

function start(call: CallWith<typeof entry>) {
  const jadwal = namedSession(call, call.body.jadwal_ujian_id)
  const known = sittingOf(call, jadwal)
  const isReturn = call.body.metadata_perangkat?.reconnected || call.body.metadata_perangkat?.recovery
  // A page that comes back too late hands in what it has.
  const isOver = isReturn && awaitsSubmission(known) && known.sign_in === call.session
  const peserta = isOver ? known : begin(call, jadwal)
  const paper = paperOf(call.records, jadwal, peserta)
  return {
    data: {
      soal: paper.soal,
      durasi_menit: jadwal.durasi_menit,
      // No time left would mean all of it. One second lets the page hand in.
      sisa_waktu_detik: (!isOver && secondsLeft(peserta)) || 1,
      setting_keamanan: {
        max_tab_switches: limitOf(jadwal),
        block_tab_switching: jadwal.setting_keamanan.block_tab_switching,
      },
      jawaban_tersimpan: peserta.jawaban_json.map((item) => ({
        ...item,
        jawaban_siswa: paper.toShown(item.soal_id, item.jawaban_siswa),
      })),
      attempt_id: peserta.attempt_id,
      jumlah_pelanggaran: peserta.log_pelanggaran_json.length,
      waktu_server: Date.now(),
    },
  }
}

const answers = is.list(
  is.object({
    soal_id: required(is.id),
    jawaban_siswa: is.text,
    is_ragu: is.flag,
    timestamp: required(is.number),
    dijawab_pada: is.number,
    durasi_detik: is.number,
    revisit_count: is.number,
  }),
)
const syncing = { jawaban: answers, sisa_waktu_detik: is.number, attempt_id: is.id }
const submission = { jawaban_final: answers, attempt_id: is.id }
type Sent = NonNullable<CallWith<typeof syncing>['body']['jawaban']>

/** The sitting that these answers are meant for: the same attempt, from the sign-in that started last. */
function ownSitting(call: Call<{ attempt_id?: string | null }>, jadwal: Jadwal) {
  const peserta = sittingOf(call, jadwal)
  const { attempt_id } = call.body
  const isOther = !!attempt_id && attempt_id !== peserta.attempt_id
  // Only the one device that sat it knows the attempt's name, also when its student has signed in anew since the end, or
  // was still to be let in again.
  const isKnown = !!attempt_id && !isOther && !peserta.is_moved && awaitsSubmission(peserta)
  if (isOther || (!peserta.sign_in && !isKnown)) {
    throw refusal('SESSION_RESET', 'Sesi Anda diatur ulang oleh pengawas. Muat ulang soal untuk melanjutkan.')
  }
  if (peserta.sign_in !== call.session && !isKnown) {
    throw refusal('OTHER_DEVICE', 'Ujian ini sudah dilanjutkan di perangkat lain.')
  }
  return peserta
}

/** An answer that is given at the last moment is still on its way for so long. */
const LAG = 60_000

/**
 * A phone that was cut off hands in late what it holds, and says when each answer was given, by the school's clock. One
 * that does not say has just been given. What was given after the end does not count.
 */
function inTime({ deadline, waktu_selesai }: Peserta, sent: Sent) {
  const end = deadline ?? Date.parse(waktu_selesai ?? '')
  return sent.filter(({ dijawab_pada, timestamp }) => {
    // Where the phone's clock has been set meanwhile, the answer's age still tells.
    const age = timestamp - (dijawab_pada ?? timestamp)
    return !(Math.min(dijawab_pada ?? Infinity, Date.now() - age) > end + LAG)
  })
}

/** An answer's own time moves only when its value changes. */
function merged({ records }: Call, jadwal: Jadwal, peserta: Peserta, all: Sent) {
  const sent = inTime(peserta, all)
  const paper = paperOf(records, jadwal, peserta)
  const kept = new Map(peserta.jawaban_json.map((item) => [item.soal_id, item]))
  for (const { soal_id, is_ragu = false, ...item } of sent.filter((one) => paper.has(one.soal_id))) {
    const before = kept.get(soal_id)
    // Another page of the same phone may still send what it held.
    if (before && item.dijawab_pada && item.dijawab_pada < before.timestamp) continue
    // The room cannot take an answer back, so an empty one is one that it has not heard of.
    const jawaban_siswa = paper.toBank(soal_id, text(item.jawaban_siswa)) || before?.jawaban_siswa || ''
    const isSame = before?.jawaban_siswa === jawaban_siswa && before.is_ragu === is_ragu
    kept.set(soal_id, {
      soal_id,
      nomor: paper.numberOf(soal_id),
      jawaban_siswa,
      is_ragu,
      timestamp: isSame ? before.timestamp : (item.dijawab_pada ?? item.timestamp),
      durasi_detik: Math.max(item.durasi_detik ?? 0, before?.durasi_detik ?? 0),
      revisit_count: Math.max(item.revisit_count ?? 1, before?.revisit_count ?? 1),
    })
  }
  return [...kept.values()].sort((a, b) => paper.numberOf(a.soal_id) - paper.numberOf(b.soal_id))
}

/** The page must not take for stored what would count no more. */
const isTooLate = (peserta: Peserta) => !!peserta.finalised_at && !awaitsSubmission(peserta)
const tooLate = () => refusal('TOO_LATE', 'Jawaban di perangkat ini terlambat. Tunjukkan kepada pengawas.')

function sync(call: CallWith<typeof syncing>) {
  const jadwal = namedSession(call, call.id)
  const peserta = ownSitting(call, jadwal)
  const { jawaban = [], sisa_waktu_detik } = call.body
  if (peserta.status !== 'IN_PROGRESS') {
    // The page of a student for whom the school has finished is to hand in while it still can. One that has done so, and
    // lost the answer, learns it by asking again.
    throw isTooLate(peserta) ? tooLate() : refusal('SESSION_CLOSED', 'Sesi ujian sudah ditutup.')
  }
  const sent = jawaban.reduce((latest, { timestamp }) => Math.max(latest, timestamp), 0)
  const left = secondsLeft(peserta)!
  if (sent < (peserta.last_sent ?? 0)) return { data: { sisa_waktu_detik: left } }
  call.records.put(kind, {
    ...peserta,
    jawaban_json: merged(call, jadwal, peserta, jawaban),
    last_sent: sent,
    updated_at: new Date().toISOString(),
    // A phone whose own time is up only asks what is left.
    sisa_waktu_detik: Math.min(left, sisa_waktu_detik || left),
  })
  return { data: { sisa_waktu_detik: left } }
}

function submit(call: CallWith<typeof submission>) {
  const jadwal = namedSession(call, call.id)
  const peserta = ownSitting(call, jadwal)
  if (peserta.status !== 'IN_PROGRESS' && !awaitsSubmission(peserta)) {
    if (isTooLate(peserta)) throw tooLate()
    return { data: resultOf(jadwal, peserta) }
  }
  const jawaban_json = merged(call, jadwal, peserta, call.body.jawaban_final ?? [])
  const ended = peserta.waktu_selesai ? Date.parse(peserta.waktu_selesai) : undefined
  const row = {
    ...finished(call.records, jadwal, { ...peserta, jawaban_json }, ended),
    finalised_at: null,
    // Where the answer is lost, it is asked for again.
    sign_in: call.session,
  }
  call.records.put(kind, row)
  // The others' scores went over when the session was closed.
  if (jadwal.status === 'COMPLETED') transferIfAutomatic(call, jadwal, [row])
  return { data: resultOf(jadwal, row) }
}

const report = { tipe_pelanggaran: required(is.text), detail: is.text, soal_nomor: is.number }

function violation(call: CallWith<typeof report>) {
  const jadwal = namedSession(call, call.id)
  const peserta = sittingOf(call, jadwal)
  // The last report and the submission that it causes leave together, and either may arrive first.
  const isJustOver = peserta.status === 'FINISHED' && Date.now() - Date.parse(peserta.waktu_selesai ?? '') < 60_000
  const isWatched = jadwal.setting_keamanan.block_tab_switching !== false && peserta.sign_in === call.session
  if (!isWatched || (peserta.status !== 'IN_PROGRESS' && !isJustOver)) return { data: null }
  const log = [
    ...peserta.log_pelanggaran_json,
    { ...call.body, detail: text(call.body.detail), waktu: new Date().toISOString() },
  ]
  let row: Peserta = { ...peserta, log_pelanggaran_json: log }
  if (log.length >= limitOf(jadwal)) {
    row = { ...row, status: 'DISQUALIFIED' }
    if (!isJustOver) row = { ...finished(call.records, jadwal, row), finalised_at: Date.now() }
  }
  call.records.put(kind, row)
  return { data: null }
}

export const examRoom: Family = {
  actions: [
    { method: 'get', path: `${path}/my-exams`, who: students, run: (call) => ({ data: myExams(call) }) },
    action({
      method: 'post',
      path: `${path}/verify-token`,
      who: students,
      body: { token_ujian: required(is.text, 'Token ujian wajib diisi.'), jadwal_id: is.id },
      run: (call) => {
        const token = plainToken(call.body.token_ujian)
        const jadwal = call.body.jadwal_id ? namedSession(call, call.body.jadwal_id) : sessionByToken(call, token)
        admit(call, jadwal, token)
        return { data: { jadwal_id: jadwal.id, max_tab_switches: limitOf(jadwal), ...describe(call, jadwal) } }
      },
    }),
    action({ method: 'post', path: `${path}/start`, who: students, body: entry, run: start }),
    action({ method: 'post', path: `${path}/jadwal/:id/sync`, who: students, body: syncing, run: sync }),
    action({ method: 'post', path: `${path}/jadwal/:id/violation`, who: students, body: report, run: violation }),
    action({ method: 'post', path: `${path}/jadwal/:id/submit`, who: students, body: submission, run: submit }),
  ],
}
