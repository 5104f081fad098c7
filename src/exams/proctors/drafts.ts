/*
 * Lays unsaved staffing over saved exam sessions and turns the result into the shapes that the
 * screens, the automatic plotting and saving need. `draftOf` is the base: it reads the saved
 * fields, older ones included, and lets the draft win, and the other functions that take `drafts`
 * go through it. An empty id means nobody, whereas a field absent from a draft means unchanged.
 */
import { parseTingkatNumber } from '@/exams/exam-kinds/rules'
import { parseSessionRoomInfo } from '@/exams/planning/rules'
import { hasBegun, MANY_ROOMS, supervisorIdOf, type JadwalUjian, type PlottingItem } from '@/exams/rules'

export type PlottingDraft = { ruang_ujian: string; pengawas_1_id: string; proktor_id: string }

/** Unsaved changes, by session id. What somebody has not changed follows what colleagues save. */
export type Drafts = Record<string, Partial<PlottingDraft>>

export type Staff = { id: string; nama_guru: string; nip?: string; no_hp?: string; jenis_ptk?: string }

/**
 * The whole trimmed value must match, in upper or lower case: ' tu ' does, 'GURU TU' does not.
 * Staff without a `jenis_ptk` do not count as office staff.
 */
export const isOfficeStaff = ({ jenis_ptk }: Staff) =>
  /^(TENAGA_KEPENDIDIKAN|TU|TATA_USAHA|STAFF?)$/i.test(jenis_ptk?.trim() ?? '')

/**
 * The draft is spread last, so a drafted '' beats a saved id. With `pengawas_2_id: 'b'` saved and
 * no `proktor_id`, the proctor is 'b', but nobody once `proktor_id: ''` is drafted.
 */
export const draftOf = (jadwal: JadwalUjian, drafts: Drafts): PlottingDraft => ({
  ruang_ujian: jadwal.setting_keamanan.ruang_ujian?.trim() ?? '',
  pengawas_1_id: supervisorIdOf(jadwal) ?? '',
  proktor_id: jadwal.setting_keamanan.proktor_id || jadwal.setting_keamanan.pengawas_2_id || '',
  ...drafts[jadwal.id],
})

/** By session id. */
export const staffingOf = (sessions: JadwalUjian[], drafts: Drafts = {}) =>
  Object.fromEntries(sessions.map((jadwal) => [jadwal.id, draftOf(jadwal, drafts)]))

/** The sessions as they will be once the drafts are saved. */
export const withDrafts = (sessions: JadwalUjian[], drafts: Drafts) =>
  sessions.map((jadwal): JadwalUjian => {
    if (!drafts[jadwal.id]) return jadwal
    const draft = draftOf(jadwal, drafts)
    // Blanked because `draftOf` falls back to `pengawas_2_id`: a proctor taken off in the draft
    // would otherwise come back when the result is read again.
    const older = { pengawas_1_guru_id: '', pengawas_2_guru_id: '', pengawas_2_id: '' }
    return { ...jadwal, pengawas_guru_id: '', setting_keamanan: { ...jadwal.setting_keamanan, ...older, ...draft } }
  })

/**
 * A `room` that is given wins unless blank. A parsed code equal to the session's name is no room,
 * and gives 'R.XX'. The grade of the question bank goes before the parsed one.
 */
export function parseSessionRoom(jadwal: JadwalUjian, room?: string) {
  const { roomCode, rombel, tingkat } = parseSessionRoomInfo(jadwal)
  return {
    roomCode: room?.trim() || (roomCode === jadwal.nama_sesi ? 'R.XX' : roomCode),
    rombel,
    tingkat: parseTingkatNumber(jadwal.BankSoal?.tingkat) ?? tingkat,
  }
}

/** Where one supervisor can stay all day. Grades that each sit in many rooms share only the name of these. */
export function placeOf(jadwal: JadwalUjian) {
  // Reads the session alone, so a drafted room counts only after `withDrafts`.
  const { roomCode, tingkat } = parseSessionRoom(jadwal)
  return roomCode === MANY_ROOMS ? `${roomCode} ${tingkat}` : roomCode
}

export const NOBODY = { pengawas_1_id: '', proktor_id: '' }

export const isStaffed = ({ pengawas_1_id, proktor_id }: PlottingDraft) => !!(pengawas_1_id || proktor_id)

/** The drafts that give the `targets` the source's supervisor and proctor, for those that differ. */
export function copyStaff(source: JadwalUjian, targets: JadwalUjian[], drafts: Drafts): Drafts {
  // Read through the drafts, so unsaved choices are copied too, and a source without staff empties
  // its targets.
  const { pengawas_1_id, proktor_id } = draftOf(source, drafts)
  return Object.fromEntries(
    targets.flatMap((jadwal) => {
      const draft = draftOf(jadwal, drafts)
      const isSame = draft.pengawas_1_id === pengawas_1_id && draft.proktor_id === proktor_id
      return isSame || hasBegun(jadwal) ? [] : [[jadwal.id, { ...drafts[jadwal.id], pengawas_1_id, proktor_id }]]
    }),
  )
}

/**
 * The proctor is written under both names, as `draftOf` reads either. An id not found in `staff`
 * is kept, with an empty name and number.
 */
export function plottingItemOf(jadwal_id: string, draft: PlottingDraft, staff: Staff[]): PlottingItem {
  const supervisor = staff.find(({ id }) => id === draft.pengawas_1_id)
  const proctor = staff.find(({ id }) => id === draft.proktor_id)
  const [nama, nip] = [proctor?.nama_guru ?? '', proctor?.nip ?? '']
  return {
    jadwal_id,
    ...draft,
    pengawas_1_nama: supervisor?.nama_guru ?? '',
    pengawas_1_nip: supervisor?.nip ?? '',
    proktor_nama: nama,
    proktor_nip: nip,
    pengawas_2_id: draft.proktor_id,
    pengawas_2_nama: nama,
    pengawas_2_nip: nip,
  }
}
