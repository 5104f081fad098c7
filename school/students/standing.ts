import { studentStatusLabels } from '../../src/students/status.ts'
import { registrationIn, semesterOn } from '../academic/seating.ts'
import { classOnReturn, decideSeats, hasLeft } from '../academic/seats.ts'
import { changeAccount } from '../access/account.ts'
import { action, found, Refusal, type Call, type Family } from '../engine/action.ts'
import { is, required, texts } from '../engine/body.ts'
import { today } from '../engine/clock.ts'
import type { Records, Row } from '../engine/store.ts'
import { attach, EXIT_PROOF } from './attachments.ts'
import { office } from './keepers.ts'

const path = 'academic/siswa'
type Student = Row<typeof path>

const changes = 'siswa-status'

/** What else changes with a student's status or class: the account, the registrations, the timeline. */
export function followStanding(call: Call, siswa: Student, before: Student, lampiran_id?: string) {
  const { records, user } = call
  const { id, status } = siswa
  if (status === before.status && siswa.kelas_id === before.kelas_id) return
  const kelas = status === 'AKTIF' ? records.get('academic/kelas', siswa.kelas_id) : undefined
  if (kelas?.is_active === false)
    throw new Refusal(409, `${kelas.nama_kelas} sudah tidak aktif. Pilih kelas lain untuk ${siswa.nama_siswa}.`)
  decideSeats(records, siswa, before)
  // The days until now stay with the class in which he was, or until he came back, which may be entered later.
  const wasThere = status === before.status || hasLeft(before.status)
  if (wasThere && status === 'AKTIF' && before.kelas_id && siswa.kelas_id !== before.kelas_id) {
    const back = siswa.pernah_keluar?.findLast(({ dari }) => dari === before.tanggal_keluar)?.sampai
    const former = { kelas_id: before.kelas_id, sampai: [back ?? today(), today()].sort()[0]! }
    records.put(path, { ...siswa, kelas_sebelumnya: [...(siswa.kelas_sebelumnya ?? []), former] })
  }
  if (status === before.status) return
  for (const plan of plansOf(records, id)) records.remove(changes, plan.id)

  // Who leaves school can no longer sign in; who returns can. A graduate still may, for tracer study and job board.
  const isHere = status === 'AKTIF'
  const maySignIn = isHere || status === 'LULUS'
  changeAccount(call, siswa.user_id, { status: maySignIn ? 'ACTIVE' : 'INACTIVE' })
  records.put(changes, {
    id: crypto.randomUUID(),
    siswa_id: id,
    status,
    tanggal: new Date().toISOString(),
    keterangan: isHere ? null : siswa.alasan_keluar,
    user_name: user.full_name,
    lampiran_id,
  })
}

/** Whoever returns, or was taken for a graduate, sits where the school has him by now, unless he is given another class. */
export function seatedAgain({ records }: Call, siswa: Student, before: Student) {
  const isBack = siswa.status === 'AKTIF' && hasLeft(before.status) && siswa.kelas_id === before.kelas_id
  return isBack ? { ...siswa, kelas_id: classOnReturn(records, siswa) ?? null } : siswa
}

/** A leaving that somebody has dated ahead. */
export const plansOf = (records: Records, siswa_id: string) => records.find(changes, { siswa_id, is_planned: true })

/** What is known of such a leaving. Whoever confirms it, the council or the keeper of the proofs, changes no day of it. */
export function plannedLeaving(records: Records, siswa_id: string, status: string): Partial<Change> {
  // A transfer that was planned without a letter is proved, or decided, as any other.
  const isMeant = (planned: string) => planned === status || (planned === 'PINDAH' && status === 'MUTASI')
  const plan = plansOf(records, siswa_id).find((one) => isMeant(one.status))
  return plan ? { tanggal: plan.tanggal, alasan: plan.keterangan, lampiran_id: plan.lampiran_id ?? undefined } : {}
}

/**
 * Whoever is back has no last day any more. Set aside for a while, or since an earlier semester, he was away in between;
 * otherwise the leaving was a mistake.
 */
function backAgain(records: Records, siswa: Student, { status, tanggal_keluar: dari }: Student): Student {
  const isLong = () => semesterOn(records, dari!)?.id !== semesterOn(records, today())?.id
  const wasAway = !!dari && (status === 'TIDAK_AKTIF' || isLong())
  return {
    ...siswa,
    ...(siswa.tanggal_keluar === dari && { tanggal_keluar: null, alasan_keluar: null }),
    ...(wasAway && { pernah_keluar: [...(siswa.pernah_keluar ?? []), { dari, sampai: today() }] }),
  }
}

/** Whoever leaves on a later day is a student like any other until then: in class, at the gate and with his account. */
export function hereUntil(call: Call, siswa: Student, before: Student, lampiran_id?: string): Student {
  const { records, user } = call
  const { id: siswa_id, status, tanggal_keluar: tanggal, alasan_keluar: keterangan } = siswa
  if (hasLeft(before.status)) return hasLeft(status) ? siswa : backAgain(records, siswa, before)
  // The days until the last one count, also where nobody has named it.
  if (!tanggal && hasLeft(status)) return { ...siswa, tanggal_keluar: today() }
  if (!tanggal || tanggal <= today()) return siswa
  const here = { ...siswa, status: before.status, tanggal_keluar: null, alasan_keluar: null }
  if (!hasLeft(status)) return { ...here, status }
  for (const plan of plansOf(records, siswa_id)) records.remove(changes, plan.id)
  const id = crypto.randomUUID()
  const plan = { id, siswa_id, status, tanggal, keterangan, lampiran_id, user_name: user.full_name }
  records.put(changes, { ...plan, is_planned: true })
  return here
}

/**
 * An exit that is cancelled was no transfer either, and nobody signs its letter any more. Who was away for long, with a
 * signed one, did leave, and has come back.
 */
export function cancelLeaving(records: Records, { id: siswa_id, tanggal_keluar }: Student, wasAway: boolean) {
  const plans = plansOf(records, siswa_id)
  for (const { id } of plans) records.remove(changes, id)
  const days = [tanggal_keluar, ...plans.map(({ tanggal }) => tanggal)]
  for (const { id, tanggal, tipe } of records.find('correspondence/mutasi', { siswa_id })) {
    if (tipe !== 'MUTASI_KELUAR' || !days.includes(tanggal)) continue
    const letter = records.get('correspondence/surat-keluar', id)
    const isSigned = letter?.status === 'DIKIRIM'
    if (wasAway && isSigned) continue
    records.remove('correspondence/mutasi', id)
    const alasan_penolakan = 'Kepindahan siswa ini dibatalkan.'
    if (letter && !isSigned)
      records.put('correspondence/surat-keluar', { ...letter, status: 'DITOLAK', alasan_penolakan })
  }
}

type Change = { status: string; tanggal?: string | null; alasan?: string | null; lampiran_id?: string }

/** Gives a student another status. Leaving keeps its day and reason, returning clears them. */
export function changeStatus(call: Call, before: Student, { status, tanggal, alasan, lampiran_id }: Change) {
  const isLeaving = hasLeft(status)
  const changed = {
    ...before,
    status,
    tanggal_keluar: isLeaving ? (tanggal ?? today()).slice(0, 10) : null,
    alasan_keluar: isLeaving ? (alasan ?? null) : null,
  }
  const siswa = hereUntil(call, seatedAgain(call, changed, before), before, lampiran_id)
  call.records.put(path, siswa)
  followStanding(call, siswa, before, lampiran_id)
}

/** Those whose day has come leave, under the name of whoever has decided it. */
function leaveToday(call: Call) {
  const { records } = call
  for (const plan of records.find(changes, { is_planned: true }).filter(({ tanggal }) => tanggal <= today())) {
    records.remove(changes, plan.id)
    const siswa = records.get(path, plan.siswa_id)
    const { status, tanggal, keterangan: alasan, lampiran_id, user_name } = plan
    const decided = { ...call, user: { ...call.user, full_name: user_name } }
    // The semester that the council has judged stays as it has left it, with its report card.
    const semester = records.get('academic/semester', plan.judged_in)
    const judged = semester && registrationIn(records, plan.siswa_id, semester)
    if (siswa) changeStatus(decided, siswa, { status, tanggal, alasan, lampiran_id: lampiran_id ?? undefined })
    if (judged) records.put('academic/siswa-akademik', judged)
  }
}

export const standing: Family = {
  daily: leaveToday,
  actions: [
    action({
      method: 'post',
      path: `${path}/bulk-status`,
      who: office,
      body: {
        ids: required(is.list(is.id)),
        status: required(is.oneOf(...Object.keys(studentStatusLabels)), 'Status wajib dipilih.'),
        tanggal: required(is.date, 'Tanggal wajib diisi.'),
        keterangan: is.text,
      },
      run: (call) => {
        const { ids, status, tanggal, keterangan: alasan } = call.body
        if (!ids.length) throw new Refusal(422, 'Tidak ada siswa yang dipilih.')
        for (const id of ids) changeStatus(call, found(call.records.get(path, id)), { status, tanggal, alasan })
        call.announce('siswa_update')
        return { data: { updated: ids.length }, message: `Status ${ids.length} siswa diperbarui.` }
      },
    }),
    action({
      method: 'post',
      path: `${path}/:id/keluar`,
      who: office,
      body: { status: required(is.oneOf('KELUAR', 'MUTASI', 'DO'), 'Jenis keluar wajib dipilih.'), ...texts('alasan') },
      run: (call) => {
        const siswa = found(call.records.get(path, call.id))
        if (siswa.status !== 'AKTIF') throw new Refusal(409, 'Siswa ini sudah tidak aktif.')
        const proof = attach(call, siswa, { judul: 'Bukti Dapodik', kategori: EXIT_PROOF })
        const { status, alasan } = call.body
        const plan = plannedLeaving(call.records, siswa.id, status)
        const leaving = { ...plan, status, alasan: alasan || plan.alasan, lampiran_id: proof.id }
        // He needs his card until his last day.
        changeStatus(call, plan.tanggal ? siswa : { ...siswa, no_rfid: null }, leaving)
        call.announce('siswa_update', { id: siswa.id })
        return { data: null, message: 'Siswa dinyatakan keluar.' }
      },
    }),
  ],
}
