/*
 * Pairs the rows of the national system with the school's students and reports, pair by pair,
 * which attributes differ. Pairing runs in rounds, one for each key, and whoever finds a partner
 * leaves the later rounds. What remains unpaired on either side gets a row with a status of its
 * own.
 */
import { isSameRombel } from '../../src/students/dapodik/rombel.ts'
import type { Row } from '../engine/store.ts'

type National = Row<'dapodik/source'>
/** One of the school's students in Dapodik's words. */
export type Own = National & { kelas_id?: string | null }

/**
 * In order: the name used in the answer, the key read from both rows, the label, and the flag that
 * switches the check off when it is 'false'.
 */
const attributes = [
  ['nama', 'nama', 'Nama', 'check_nama'],
  ['nis', 'nipd', 'NIS', 'check_nis'],
  ['nisn', 'nisn', 'NISN', 'check_nisn'],
  ['nik', 'nik', 'NIK', 'check_nik'],
  ['rombel', 'nama_rombel', 'Rombel', 'check_kelas'],
  ['jenis_kelamin', 'jenis_kelamin', 'Jenis Kelamin', 'check_jenis_kelamin'],
  ['tanggal_lahir', 'tanggal_lahir', 'Tanggal Lahir', 'check_tanggal_lahir'],
  ['tempat_lahir', 'tempat_lahir', 'Tempat Lahir', 'check_tempat_lahir'],
] as const

/** The surest first: a NISN may have been given to two students by mistake. */
const keys: ((one: National) => string)[] = [
  ({ nik }) => nik,
  ({ nama, tanggal_lahir }) => tanggal_lahir && `${nama.toUpperCase()} ${tanggal_lahir}`,
  ({ nisn }) => nisn,
]

const shown = ({ nipd, nama_rombel, id, nama, nisn, nik, jenis_kelamin, tempat_lahir, tanggal_lahir }: National) => ({
  id,
  nama,
  nisn,
  nik,
  jenis_kelamin,
  tempat_lahir,
  tanggal_lahir,
  nis: nipd,
  rombel: nama_rombel,
})
const rawOf = ({ id, nama, kelas_id }: Own) => ({ id, nama_siswa: nama, kelas_id })

export function compare(national: National[], school: Own[], flags: Record<string, string>) {
  const pairs = new Map<National, Own>()
  const alone = new Set(school)
  for (const keyOf of keys) {
    // Built anew in each round from those still alone. If two students share a key the later one
    // is indexed, and the other waits for the next key.
    const index = new Map([...alone].map((own) => [keyOf(own), own]))
    for (const one of national) {
      // A blank key on the national side is skipped, or it would match a student whose value is
      // blank too.
      const own = !pairs.has(one) && keyOf(one) && index.get(keyOf(one))
      // The deletion fails if an earlier row of this round took the student already, so nobody is
      // paired twice.
      if (own && alone.delete(own)) pairs.set(one, own)
    }
  }
  const checked = attributes.filter(([, , , flag]) => flags[flag] !== 'false')
  const isSame = (field: string, a: string, b: string) =>
    a.toUpperCase() === b.toUpperCase() ||
    (field === 'rombel' && flags.ignore_class_whitespace !== 'false' && isSameRombel(a, b))
  const rows = national.map((dapodikRaw) => {
    const own = pairs.get(dapodikRaw)
    if (!own) return { ...shown(dapodikRaw), status: 'DAPODIK_ONLY', diffs: [], dapodikRaw }
    const diffs = checked
      .filter(([field, key]) => !isSame(field, own[key], dapodikRaw[key]))
      .map(([field, , label]) => ({ field, label }))
    // A paired row shows the school's values; Dapodik's are found in dapodikRaw.
    return { ...shown(own), status: diffs.length ? 'MISMATCH' : 'MATCH', diffs, dapodikRaw, kelvoraRaw: rawOf(own) }
  })
  const matchCount = rows.filter(({ status }) => status === 'MATCH').length
  // With 10 national rows, 9 students, 8 pairs and 6 matches there are 2 mismatches, 2 rows only
  // in Dapodik and 1 only at school.
  return {
    summary: {
      totalDapodik: national.length,
      totalKelvora: school.length,
      matchCount,
      mismatchCount: pairs.size - matchCount,
      dapodikOnlyCount: national.length - pairs.size,
      kelvoraOnlyCount: alone.size,
    },
    rows: [
      ...rows,
      ...[...alone].map((own) => ({ ...shown(own), status: 'KELVORA_ONLY', diffs: [], kelvoraRaw: rawOf(own) })),
    ],
  }
}
