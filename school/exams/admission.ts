import { classIn, stayedIn } from '../academic/seating.ts'
import { Refusal, text, type Call } from '../engine/action.ts'
import {
  eventIdOf,
  isFollowUp,
  isSatBy,
  questionsOf,
  semesterOf,
  subjectOf,
  supervisorsOf,
  type Jadwal,
  type Peserta,
  type Reader,
} from './access.ts'
import { cameLater, closeForgotten, isMakeUpBefore, participantOf, settled, WAIT } from './participants.ts'
// Which sessions a student is told of, and whether they are let in.
import { isTokenOf, tokenOf } from './tokens.ts'

export const refusal = (code: string, message: string, hint?: string) =>
  new Refusal(409, message, { code, details: { hint } })

/** Tells whether the asking student may sit a session. Their class is looked up once for each semester. */
function admission({ records, user }: Call) {
  const siswa = records.get('academic/siswa', user.siswa_id)
  const classes = new Map<string, string | undefined>()
  return (jadwal: Jadwal) => {
    const semester = semesterOf(records, jadwal)
    if (siswa && !classes.has(semester.id)) {
      const isThere = stayedIn(records, siswa, semester)
      classes.set(semester.id, isThere ? classIn(records, siswa, semester)?.id : undefined)
    }
    const kelas = classes.get(semester.id)
    const named = jadwal.setting_keamanan.target_siswa_ids
    const isOfClass = () => jadwal.target_kelas_ids.includes(kelas!) && isSatBy(records, jadwal, kelas!)(siswa!)
    const isMeant = !!kelas && (named?.length ? named.includes(siswa!.id) : isOfClass())
    // Who is at work may go on, whatever becomes of the class or the session's list meanwhile.
    return isMeant || (!!siswa && !!participantOf(records, jadwal, siswa.id).attempt_id)
  }
}

const sessionsOf = (call: Call) => call.records.find('cbt/jadwal').filter(admission(call))

export const sittingOf = (call: Call, jadwal: Jadwal) =>
  settled(call.records, jadwal, participantOf(call.records, jadwal, text(call.user.siswa_id)))

const isTokenless = (records: Reader, jadwal: Jadwal) =>
  jadwal.setting_keamanan.tokenless ?? !!records.get('cbt/event', eventIdOf(records, jadwal))?.tokenless

const opens = (records: Reader, jadwal: Jadwal, token: string) =>
  token === 'TOKENLESS' ? isTokenless(records, jadwal) : isTokenOf(records, jadwal, token)

const wrongToken = () =>
  refusal(
    'TOKEN_INVALID',
    'Token ujian tidak cocok dengan sesi ujian Anda.',
    'Periksa kembali token yang diberikan pengawas.',
  )

export function namedSession(call: Call, id: unknown) {
  const jadwal = call.records.get('cbt/jadwal', id)
  if (jadwal && admission(call)(jadwal)) return jadwal
  throw refusal('NOT_A_PARTICIPANT', 'Anda tidak terdaftar sebagai peserta sesi ujian ini.')
}

/** An event may give all its sessions one token: the one that can be sat now comes first. */
export function sessionByToken(call: Call, token: string) {
  const matching = sessionsOf(call).filter((jadwal) => opens(call.records, jadwal, token))
  const running = matching.filter(({ status }) => status === 'ACTIVE')
  const jadwal =
    running.find((one) => ['STANDBY', 'IN_PROGRESS'].includes(sittingOf(call, one).status)) ??
    running[0] ??
    matching.find(({ status }) => status !== 'COMPLETED') ??
    matching[0]
  if (!jadwal) throw wrongToken()
  return jadwal
}

/** The school has finished for the student, and still takes what their phone holds. */
export const awaitsSubmission = ({ finalised_at }: Peserta) => !!finalised_at && Date.now() <= finalised_at + WAIT

/** Refuses, with the reason, unless the student may enter. */
export function admit(call: Call, jadwal: Jadwal, token: string) {
  const peserta = sittingOf(call, jadwal)
  const { status, sign_in, waktu_mulai, dispensasi_terlambat } = peserta
  if (status === 'DISQUALIFIED') {
    throw refusal('DISQUALIFIED', 'Anda didiskualifikasi dari ujian ini.', 'Hubungi pengawas untuk membuka blokir.')
  }
  if (status === 'FINISHED') throw refusal('ALREADY_FINISHED', 'Anda sudah menyelesaikan ujian ini.')
  // Who is at work already only loads the page again: neither a pause nor a new token keeps them out.
  if (status === 'IN_PROGRESS' && sign_in === call.session) return peserta
  if (jadwal.status === 'COMPLETED') throw refusal('SESSION_CLOSED', 'Sesi ujian sudah ditutup.')
  if (jadwal.status !== 'ACTIVE') {
    const message = jadwal.status === 'PAUSED' ? 'Sesi ujian sedang dijeda.' : 'Sesi ujian belum dibuka.'
    throw refusal('SESSION_NOT_ACTIVE', message, 'Tunggu pengawas mengaktifkan sesi.')
  }
  if (!opens(call.records, jadwal, token)) throw wrongToken()
  if (sign_in && sign_in !== call.session && jadwal.setting_keamanan.lock_device) {
    throw refusal(
      'DEVICE_LOCKED',
      'Ujian ini sedang dikerjakan di perangkat lain.',
      'Minta pengawas menyambungkan ulang sesi Anda.',
    )
  }
  if (!waktu_mulai && !dispensasi_terlambat) checkTime(jadwal)
  return peserta
}

function checkTime(jadwal: Jadwal) {
  const start = Date.parse(jadwal.tanggal_mulai)
  // A supervisor may open half an hour early. One who opens late makes no student late.
  if (Date.now() < start - 30 * 60_000) throw refusal('SESSION_NOT_ACTIVE', 'Waktu ujian belum dimulai.')
  const opened = Math.max(start, Date.parse(jadwal.diaktifkan_pada ?? jadwal.tanggal_mulai))
  // A remedial or make-up is often open for days, and each student comes when he can.
  const tolerated = isFollowUp(jadwal) ? Infinity : opened + (jadwal.toleransi_terlambat_menit ?? 15) * 60_000
  const latest = Math.min(tolerated, Date.parse(jadwal.tanggal_selesai))
  if (Date.now() > latest) {
    throw refusal('LATE', 'Batas waktu masuk ujian sudah terlewati.', 'Minta dispensasi keterlambatan kepada pengawas.')
  }
}

export function describe(call: Call, jadwal: Jadwal) {
  const { records } = call
  const { nama_sesi, durasi_menit, setting_keamanan: settings } = jadwal
  const siswa = records.get('academic/siswa', call.user.siswa_id)
  const kelas = text(siswa && classIn(records, siswa, semesterOf(records, jadwal))?.id)
  const event = records.get('cbt/event', eventIdOf(records, jadwal))
  // One room that is named holds all its classes, whatever rooms they usually have.
  const isNamed = !!settings.ruang_ujian && settings.ruang_ujian !== 'Multi-Ruang Kelas'
  const planned = settings.ruang_ujian ? undefined : event?.room_mappings?.find(({ kelas_id }) => kelas_id === kelas)
  const room = isNamed ? undefined : ((settings.kelas_room_map ?? settings.room_mappings)?.[kelas] ?? planned)
  return {
    nama_sesi,
    mapel: subjectOf(records, jadwal),
    durasi_menit,
    jumlah_soal: questionsOf(records, jadwal.bank_soal_id).length,
    ruang_ujian: room?.slot_ruang ?? settings.ruang_ujian,
    ruang_ujian_nama: room?.nama_ruang ?? settings.ruang_ujian_nama,
  }
}

export function resultOf({ setting_keamanan }: Jadwal, { status, nilai_akhir, jumlah_benar, jumlah_salah }: Peserta) {
  return { status, ...(setting_keamanan.show_result_instant && { nilai_akhir, jumlah_benar, jumlah_salah }) }
}

export function myExams(call: Call) {
  const { records } = call
  closeForgotten(call)
  const sessions = sessionsOf(call).sort((a, b) => Date.parse(a.tanggal_mulai) - Date.parse(b.tanggal_mulai))
  const follows = ({ setting_keamanan: settings }: Jadwal, main: Jadwal) =>
    !isFollowUp(main) && (settings.parent_jadwal_id === main.id || settings.parent_bank_soal_id === main.bank_soal_id)

  function item(jadwal: Jadwal): object {
    const peserta = sittingOf(call, jadwal)
    const main = sessions.find((other) => follows(jadwal, other))
    const hasMadeUp = () =>
      sessions.some((other) => isMakeUpBefore(records, jadwal, sittingOf(call, other), peserta.waktu_mulai))
    const is_susulan = !!main && !sittingOf(call, main).waktu_mulai && !hasMadeUp()
    const supervisors = supervisorsOf(jadwal).flatMap((id) => records.get('academic/guru', id) ?? [])
    return {
      ...describe(call, jadwal),
      id: jadwal.id,
      event_id: eventIdOf(records, jadwal),
      token_ujian: jadwal.status === 'ACTIVE' && !isTokenless(records, jadwal) ? tokenOf(records, jadwal) : null,
      status_jadwal: jadwal.status,
      status_peserta: peserta.waktu_mulai ? peserta.status : undefined,
      is_remedial: isFollowUp(jadwal),
      is_susulan,
      tipe_peserta: is_susulan ? 'SUSULAN' : isFollowUp(jadwal) ? 'REMEDIAL' : 'REGULER',
      kktp_threshold: jadwal.setting_keamanan.kktp_threshold,
      nama_sesi_waktu: jadwal.setting_keamanan.nama_sesi_waktu,
      tanggal_mulai: jadwal.tanggal_mulai,
      tanggal_selesai: jadwal.tanggal_selesai,
      waktu_mulai: peserta.waktu_mulai,
      waktu_selesai: peserta.waktu_selesai,
      hasil: peserta.waktu_selesai ? resultOf(jadwal, peserta) : null,
      pengawas_list: supervisors.map(({ id, nama_guru, foto, nip }) => ({ id, nama: nama_guru, foto, nip })),
      children: sessions.filter((other) => follows(other, jadwal)).map(item),
    }
  }
  // Nobody has missed what a class sat before they came to it.
  const isOwn = (jadwal: Jadwal) =>
    !cameLater(records, jadwal, sittingOf(call, jadwal)) || sessions.some((other) => follows(other, jadwal))
  return sessions.filter(isOwn).map(item)
}
