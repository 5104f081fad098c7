/*
 * Sorts activity policies into scopes, puts staff positions in a fixed order and converts a policy
 * to and from the shape in which it is edited. `openRule` turns the list of position ids into a
 * map of ticks through `ticksOf`, and `tickedIn` turns that map back into a list for saving. The
 * functions are pure and share nothing but the constant tables.
 */
import type { JadwalKegiatanPolicy, JadwalKegiatanPolicyBody } from '@/schedule/rules'

type Named = Pick<JadwalKegiatanPolicy, 'nama' | 'jenis_kegiatan' | 'is_dhuha'>

/**
 * Scopes overlap: a "Senam Pagi" of kind PEMBIASAAN is in both PEMBIASAAN and KETARUNAAN, while a
 * club named "Rohis" is in both ESKUL and DHUHA. An unknown scope lets every policy through.
 */
export function isInPolicyScope({ nama, jenis_kegiatan, is_dhuha }: Named, scope: string) {
  const kind = jenis_kegiatan?.toUpperCase() ?? ''
  const words = `${kind} ${nama}`
  const isClub = kind === 'ESKUL'
  const isDhuha = is_dhuha || /dh?uha|rohis/i.test(words)
  const isCadet = !isClub && !isDhuha && /taruna|upacara|apel|pembiasaan|baris|senam/i.test(words)
  const scopes: Record<string, boolean> = { ESKUL: isClub, DHUHA: isDhuha, PEMBIASAAN: !isClub, KETARUNAAN: isCadet }
  return scopes[scope] ?? true
}

const emptyTexts: Record<string, string> = {
  KETARUNAAN: 'Belum ada jadwal Ketarunaan / Upacara / Apel yang aktif.',
  DHUHA: 'Belum ada jadwal Pembiasaan Dhuha yang aktif.',
  ESKUL: 'Belum ada jadwal Ekstrakurikuler yang aktif.',
  PEMBIASAAN: 'Belum ada jadwal Pembiasaan yang aktif.',
}

export const noPolicyText = (scope: string) => emptyTexts[scope] ?? 'Belum ada Jadwal Kegiatan aktif.'

const positionOrder = `KEPALA_SEKOLAH KURIKULUM KESISWAAN HUBIN SARPRAS TU_KEPALA TU KAPROG KABENG BPBK BKK
  KETUA_PEMBINA_TARUNA KOORDINATOR_DHUHA PEMBINA_ROHIS PEMBINA_TARUNA PEMBINA_ESKUL WALIKELAS
  KETUA_KOPERASI PENGAWAS_KOPERASI SEKRETARIS_KOPERASI BENDAHARA_KOPERASI MANAJER_TOKO_KOPERASI
  TU_KEPEGAWAIAN TU_KEUANGAN TU_PERSURATAN TU_SARPRAS TOOLMAN GERBANG`.split(/\s+/)

export type Position = { id: string; code: string; name: string }

/**
 * A missing code gives -1 + 1 = 0, which is falsy and becomes 100, behind the 28 listed codes;
 * KESISWAAN at index 2 gives 3.
 */
const placeOf = ({ code }: Position) => positionOrder.indexOf(code.toUpperCase()) + 1 || 100

/**
 * Equal places, such as two unlisted codes, fall back to the name in Indonesian order. `toSorted`
 * leaves the caller's array as it was.
 */
export const sortPositions = (positions: Position[]) =>
  positions.toSorted((a, b) => placeOf(a) - placeOf(b) || a.name.localeCompare(b.name, 'id'))

const cadetSet = ['KETUA_PEMBINA_TARUNA', 'PEMBINA_TARUNA', 'KESISWAAN', 'KAPROG', 'BPBK', 'WALIKELAS']

/** Positions that are usually chosen together. */
export const positionSets = {
  'Tim Ketarunaan': cadetSet,
  'Tim Pembiasaan': [...cadetSet, 'KOORDINATOR_DHUHA', 'PEMBINA_ROHIS'],
}

/** A rule as it is edited: each position for itself, so that two people may each add another one. */
export const openRule = ({ wajib_position_ids, ...rule }: JadwalKegiatanPolicyBody) => ({
  wajib_tap_terminal_guru: rule.wajib_tap_terminal_guru,
  wajib_guru_beririsan: rule.wajib_guru_beririsan,
  positions: ticksOf(wajib_position_ids),
  jadwal_kegiatan_ids: rule.jadwal_kegiatan_ids,
})

export type OpenRule = ReturnType<typeof openRule>

/**
 * Duplicate ids collapse into one key.
 */
export const ticksOf = (ids: string[]): Record<string, true | undefined> =>
  Object.fromEntries(ids.map((id) => [id, true as const]))

/**
 * An unticked position may stay as a key with `undefined`, so the value decides, not the key.
 */
export const tickedIn = (positions: OpenRule['positions']) => Object.keys(positions).filter((id) => positions[id])

/**
 * An unknown or absent id falls back to the first policy that is not `is_apel_pulang`, then to the
 * first of all; an empty list gives `undefined`.
 */
export const selectedRule = (rules: JadwalKegiatanPolicy[], id?: string) =>
  rules.find((rule) => rule.id === id) ?? rules.find(({ is_apel_pulang }) => !is_apel_pulang) ?? rules[0]
