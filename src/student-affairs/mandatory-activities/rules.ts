import type { JadwalKegiatanPolicy, JadwalKegiatanPolicyBody } from '@/schedule/rules'

type Named = Pick<JadwalKegiatanPolicy, 'nama' | 'jenis_kegiatan' | 'is_dhuha'>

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

const placeOf = ({ code }: Position) => positionOrder.indexOf(code.toUpperCase()) + 1 || 100

export const sortPositions = (positions: Position[]) =>
  positions.toSorted((a, b) => placeOf(a) - placeOf(b) || a.name.localeCompare(b.name, 'id'))

const cadetSet = ['KETUA_PEMBINA_TARUNA', 'PEMBINA_TARUNA', 'KESISWAAN', 'KAPROG', 'BPBK', 'WALIKELAS']

/** Positions that are usually chosen together. */
export const positionSets = {
  'Tim Ketarunaan': cadetSet,
  'Tim Pembiasaan': [...cadetSet, 'KOORDINATOR_DHUHA', 'PEMBINA_ROHIS'],
}

export type PolicyEdit = Partial<Omit<JadwalKegiatanPolicyBody, 'jadwal_kegiatan_ids'>>

const comparable = (value: unknown) => (Array.isArray(value) ? value.map(String).toSorted().join() : value)

/** Only what differs from the stored rule is kept, so that a colleague's change of anything else shows through. */
export const changesOf = (rule: JadwalKegiatanPolicy, edit: PolicyEdit = {}): PolicyEdit =>
  Object.fromEntries(
    Object.entries(edit).filter(([name, value]) => comparable(value) !== comparable(rule[name as keyof PolicyEdit])),
  )

export const selectedRule = (rules: JadwalKegiatanPolicy[], id?: string) =>
  rules.find((rule) => rule.id === id) ?? rules.find(({ is_apel_pulang }) => !is_apel_pulang) ?? rules[0]
