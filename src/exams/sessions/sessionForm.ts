// What the session form starts with, and what it sends.
import { formatTanggal } from '@/core/dates'
import { getServerNow, toTenantDateTimeLocal, toTenantDateTimeString } from '@/core/time'
import { changesOf } from '@/exams/changes'
import { computeSessionEnd } from '@/exams/exam-kinds/rules'
import {
  hasBegun,
  MANY_ROOMS,
  shufflingOf,
  type BankSoal,
  type JadwalBody,
  type JadwalUjian,
  type SettingKeamanan,
} from '@/exams/rules'

/**
 * Empty without a moment, which lets `sessionValues` fall through to a computed end.
 */
const local = (moment?: string) => (moment ? toTenantDateTimeLocal(moment) : '')

/**
 * Minutes between two local times: 13:35 to 15:35 gives 120. An empty or unreadable one gives NaN,
 * which becomes 0, so `Math.max` in `windowAfter` still works.
 */
const lengthOf = (start: string, end: string) => (Date.parse(end) - Date.parse(start)) / 60_000 || 0

/**
 * What is stored comes first, then what the bank suggests, then a default. `sessionBody` and
 * `wholeBody` call this again to learn what the form began with, so the same session has to give
 * the same values each time; otherwise untouched fields would count as edited.
 */
export function sessionValues(jadwal: JadwalUjian | undefined, bank: BankSoal | undefined, guruId: string) {
  const settings = jadwal?.setting_keamanan ?? {}
  const shuffling = shufflingOf(bank ?? jadwal?.BankSoal)
  // The server's clock, so that a new session does not start at a wrong time on a device that runs
  // fast or slow.
  const now = getServerNow().toISOString()
  const start = local(jadwal ? jadwal.tanggal_mulai : now)
  const minutes = jadwal?.durasi_menit ?? bank?.alokasi_menit ?? 60
  // `||` and not `??`, because `local` answers a missing end with an empty string.
  const end = local(jadwal?.tanggal_selesai) || computeSessionEnd(start, minutes)
  // A daily test is called so already.
  const newName = bank
    ? `Ulangan ${bank.judul.replace(/^Ulangan /i, '')}`
    : `Sesi Ujian ${formatTanggal(now, { day: '2-digit', year: undefined })}`
  // Numbers become text for the input fields, and `sessionFieldsOf` turns them back. An existing
  // session without a first supervisor stays without one; a new one proposes `guruId`. Likewise
  // the transfer of scores starts switched on for a new session, but off for a stored one that
  // says nothing.
  return {
    bank_soal_id: jadwal?.bank_soal_id ?? bank?.id ?? '',
    nama_sesi: jadwal?.nama_sesi ?? newName,
    tanggal_mulai: start,
    tanggal_selesai: end,
    window: lengthOf(start, end),
    durasi_menit: String(minutes),
    toleransi_terlambat_menit: String(jadwal?.toleransi_terlambat_menit ?? 15),
    target_kelas_ids: jadwal?.target_kelas_ids ?? [],
    block_tab_switching: settings.block_tab_switching ?? true,
    max_tab_switches: String(settings.max_tab_switches ?? 3),
    shuffle_questions: settings.shuffle_questions ?? shuffling.shuffle_questions,
    shuffle_options: settings.shuffle_options ?? shuffling.shuffle_options,
    show_result_instant: settings.show_result_instant ?? false,
    auto_transfer_rapor: settings.auto_transfer_rapor ?? !jadwal,
    target_rapor_slot: settings.target_rapor_slot ?? 'sumatif_akhir',
    ruang_ujian: settings.ruang_ujian ?? '',
    pengawas_1_id: jadwal ? (settings.pengawas_1_id ?? '') : guruId,
    proktor_id: settings.proktor_id || settings.pengawas_2_id || '',
  }
}

export type SessionValues = ReturnType<typeof sessionValues>

type Window = Pick<SessionValues, 'tanggal_mulai' | 'tanggal_selesai' | 'durasi_menit' | 'window'>

/**
 * The window moves with its start, and grows while the minutes need it: those who come late still find it open.
 * `window` is its length in minutes as somebody chose it, to which it returns when a mistyped duration is corrected.
 */
export function windowAfter(values: Window, changes: Partial<Window>): Partial<Window> {
  const { tanggal_mulai: start, tanggal_selesai: end, durasi_menit: minutes, window } = { ...values, ...changes }
  // An end that somebody sets is taken as it is and becomes the new chosen length: 13:35 to 15:00
  // stores 85.
  if (changes.tanggal_selesai) return { window: lengthOf(start, end) }
  // Without a new start or duration the end stays. An emptied duration also stops here, so the end
  // does not jump while somebody is typing.
  if (!changes.tanggal_mulai && !changes.durasi_menit) return {}
  // `window` itself is not changed here. From 13:35 with a window of 120, 150 minutes end at
  // 16:05, and going back to 90 ends at 15:35 again.
  return { tanggal_selesai: computeSessionEnd(start, Math.max(window, Number(minutes))) }
}

/** When it begins and ends, as the server is told. */
export const momentsOf = ({
  tanggal_mulai,
  tanggal_selesai,
}: Pick<SessionValues, 'tanggal_mulai' | 'tanggal_selesai'>) => ({
  tanggal_mulai: tanggal_mulai && toTenantDateTimeString(tanggal_mulai),
  tanggal_selesai: tanggal_selesai && toTenantDateTimeString(tanggal_selesai),
})

export const sessionFieldsOf = (values: SessionValues) => ({
  bank_soal_id: values.bank_soal_id,
  nama_sesi: values.nama_sesi.trim(),
  ...momentsOf(values),
  durasi_menit: Number(values.durasi_menit),
  toleransi_terlambat_menit: Number(values.toleransi_terlambat_menit),
  target_kelas_ids: values.target_kelas_ids,
})

/**
 * Who watches over several classes is plotted by the committee. Plotting passes by what has begun: there, only this form can
 * replace somebody.
 */
export const takesStaff = ({ target_kelas_ids }: SessionValues, isOwnSupervision?: boolean, jadwal?: JadwalUjian) =>
  isOwnSupervision || target_kelas_ids.length <= 1 || (!!jadwal && hasBegun(jadwal))

type Known = {
  guruId: string
  isOwnSupervision?: boolean
  classes: { id: string; nama_kelas: string }[]
  teachers: { id: string; nama_guru: string; nip?: string | null }[]
}

/** Of a session that is edited only what was edited is sent: a colleague may have changed the rest meanwhile. */
export function sessionBody(values: SessionValues, known: Known, jadwal?: JadwalUjian): JadwalBody {
  const body = wholeBody(values, known, jadwal)
  if (!jadwal) return body
  // Built by the same function as `body`, so defaults and rounding are alike on both sides and
  // cancel out in `changesOf`.
  const before = wholeBody(sessionValues(jadwal, undefined, ''), known, jadwal)
  return {
    // An end that the session lacks was proposed, and becomes its end.
    ...changesOf(body, { ...before, tanggal_selesai: jadwal.tanggal_selesai && before.tanggal_selesai }),
    setting_keamanan: changesOf(body.setting_keamanan!, before.setting_keamanan!),
  }
}

function wholeBody(values: SessionValues, known: Known, jadwal?: JadwalUjian): JadwalBody {
  // A new session has nothing to compare with, so `isEdited` is then true for any field.
  const before = jadwal && sessionValues(jadwal, undefined, '')
  // As text, a list of classes is joined by commas: the same classes in another order count as
  // edited.
  const isEdited = (field: keyof SessionValues) => !before || String(before[field]) !== String(values[field])
  const stored = jadwal?.setting_keamanan
  const ids = values.target_kelas_ids
  const nameOf = (id?: string) => known.classes.find((kelas) => kelas.id === id)?.nama_kelas
  const roomOf = (id?: string) => (nameOf(id) ? `Kelas ${nameOf(id)}` : 'Ruang Ujian')
  const storedRooms = stored?.kelas_room_map ?? stored?.room_mappings
  // A class keeps the room that was plotted for it, and a new class gets one named after itself.
  // Classes no longer chosen drop out.
  const rooms = Object.fromEntries(
    ids.map((id) => [id, storedRooms?.[id] ?? { slot_ruang: nameOf(id) ?? 'Ruang Ujian', nama_ruang: roomOf(id) }]),
  )
  const usualRoom = (classes: string[]) => (classes.length > 1 ? MANY_ROOMS : roomOf(classes[0]))
  const typed = values.ruang_ujian.trim()
  // An untouched standard name follows the classes: "Kelas A" turns into "Kelas B" when the
  // session moves from A to B, whereas "Lab 1" stays. An emptied field returns to the standard
  // name.
  const room = !typed || (before && typed === usualRoom(before.target_kelas_ids)) ? usualRoom(ids) : typed
  const isStaffed = takesStaff(values, known.isOwnSupervision, jadwal)
  // Writes a post's id, name and number together, so that they cannot name different people.
  // Without a choice, or where `takesStaff` says no, the three become null.
  function post(name: 'pengawas_1' | 'pengawas_2' | 'proktor', chosen: string) {
    const id = (isStaffed && chosen) || null
    const guru = known.teachers.find((teacher) => teacher.id === id)
    return { [`${name}_id`]: id, [`${name}_nama`]: guru?.nama_guru ?? null, [`${name}_nip`]: guru?.nip ?? null }
  }
  const { block_tab_switching, shuffle_questions, shuffle_options, show_result_instant, auto_transfer_rapor } = values
  // The stored settings come first, so that those the form does not know survive. Rooms,
  // supervisors and signatures are overwritten just when their field was edited; a replaced
  // person's signature must not stay. For `max_tab_switches`, 0 or unreadable text gives 3, and a
  // negative number gives 1.
  const setting_keamanan: SettingKeamanan = {
    ...(stored ?? { lock_device: true, token_refresh_interval: 0, created_by_guru_id: known.guruId || null }),
    block_tab_switching,
    shuffle_questions,
    shuffle_options,
    show_result_instant,
    auto_transfer_rapor,
    max_tab_switches: Math.max(1, Number(values.max_tab_switches) || 3),
    target_rapor_slot: auto_transfer_rapor ? values.target_rapor_slot : null,
    ...(isEdited('target_kelas_ids') && { kelas_room_map: rooms, room_mappings: rooms }),
    ruang_ujian: room,
    // Students are told this name, and would go to the old room.
    ...(stored?.ruang_ujian_nama && room !== stored.ruang_ujian && { ruang_ujian_nama: room }),
    ...(isEdited('pengawas_1_id') && {
      ...post('pengawas_1', values.pengawas_1_id || (known.isOwnSupervision ? known.guruId : '')),
      ...(jadwal && { tanda_tangan_pengawas_1: null, tanda_tangan_pengawas_1_at: null }),
    }),
    ...(isEdited('proktor_id') && {
      ...post('proktor', values.proktor_id),
      ...post('pengawas_2', values.proktor_id),
      ...(jadwal && { tanda_tangan_proktor: null, tanda_tangan_pengawas_2: null }),
    }),
  }
  return { ...sessionFieldsOf(values), setting_keamanan }
}
