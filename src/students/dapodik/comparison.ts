/*
 * Defines the rows that compare Dapodik with the school's register and turns them into what
 * screens, papers and the server need. `inDapodik` gathers Dapodik's values from the several
 * places where they may stand, and the snapshot, the differences and the update records build on
 * it. Updates prefer Dapodik's values, whereas imports prefer the row's own. `schoolIdOf` decides
 * whether a row belongs to a student of the register at all, and updates leave out the rest.
 */
import { groupsOf } from '@/core/groups'

import { compareRombelNames, NO_ROMBEL, type ClassOption } from './rombel'

type Texts<Field extends string> = { [Name in Field]?: string | null }
type Attribute = 'nisn' | 'nik' | 'nama' | 'jenis_kelamin' | 'tempat_lahir' | 'tanggal_lahir' | 'rombel'

export const sourceLabels = { LIVE: 'Live Port 5774', STAGING: 'Staging Platform' }
export type SourceMode = keyof typeof sourceLabels

/**
 * Keyed by the `status` of a row.
 */
export const categoryLabels: Record<string, string> = {
  MISMATCH: 'Selisih Data',
  DAPODIK_ONLY: 'Hanya di Dapodik',
  KELVORA_ONLY: 'Hanya di Kelvora',
  MATCH: 'Selaras',
}

/** One student of the comparison between the national data system (Dapodik) and the school's register. */
export type DapodikComparisonRow = Texts<Attribute | 'nis'> & {
  id: string
  status?: string
  diffs?: { field: string; label: string; dapodik?: string | null; kelvora?: string | null }[]
  /** `nipd` is the school number. */
  dapodikRaw?:
    | (Texts<Attribute | 'nama_siswa' | 'nipd' | 'nama_rombel'> & {
        registrasi_peserta_didik?: Texts<'nipd'> | null
        rombongan_belajar?: Texts<'nama'> | null
        tingkat_pendidikan_id?: string | number | null
      })
    | null
  kelvoraRaw?: ({ id?: string } & Texts<'nama_siswa' | 'kelas_id'>) | null
}
type Row = DapodikComparisonRow

export type ComparisonSummary = Record<
  'totalDapodik' | 'totalKelvora' | 'matchCount' | 'mismatchCount' | 'dapodikOnlyCount' | 'kelvoraOnlyCount',
  number
>
export type Comparison = { summary?: ComparisonSummary; rows: Row[] }

/** The token is sent, and never comes back. */
export type DapodikSettings = { host: string; npsn: string; token?: string }
/**
 * `has_token` tells that a token is stored without revealing it.
 */
export type DapodikConfig = Texts<'host' | 'npsn' | 'last_connected_at'> & { has_token?: boolean }
export type StagingMeta = { pulled_at: string | null; total: number }

/** What Dapodik holds of one of the school's students; nothing where it does not know them. */
export function snapshotOf(rows: Row[], siswaId: string) {
  // Rows without an id in the register yield undefined here and so match no student. Values that
  // Dapodik lacks come back as empty texts.
  const row = rows.find((one) => schoolIdOf(one) === siswaId)
  if (!row?.dapodikRaw) return undefined
  const { nisn = '', nis = '', rombel = '' } = inDapodik(row)
  return { nisn, nis, rombel }
}

export const isOnlyInDapodik = ({ status }: Row) => status === 'DAPODIK_ONLY'

/** The row of somebody whom only Dapodik knows has an id, too, but none of the register's. */
export const schoolIdOf = (row: Row) => (isOnlyInDapodik(row) ? undefined : (row.kelvoraRaw?.id ?? row.id))

/** The class and the name that papers print. */
export const rombelOf = ({ dapodikRaw, rombel }: Row) => dapodikRaw?.nama_rombel || rombel || NO_ROMBEL
export const dapodikNameOf = ({ dapodikRaw, nama }: Row) => dapodikRaw?.nama || dapodikRaw?.nama_siswa || nama || ''

/**
 * Gives the first value that is not blank, trimmed, or undefined if there is none: for "  ", null
 * and " 12 " it gives "12". Because blanks turn into undefined, callers can chain `??` after it.
 */
const filled = (...values: (string | null | undefined)[]) => values.map((value) => value?.trim()).find(Boolean)

/** What Dapodik says of a student. */
function inDapodik({ dapodikRaw }: Row) {
  // A row without a Dapodik record gives undefined for each value instead of failing.
  const raw = dapodikRaw ?? {}
  return {
    nisn: filled(raw.nisn),
    nik: filled(raw.nik),
    nis: filled(raw.nipd, raw.registrasi_peserta_didik?.nipd),
    nama: filled(raw.nama, raw.nama_siswa),
    jenis_kelamin: filled(raw.jenis_kelamin),
    tempat_lahir: filled(raw.tempat_lahir),
    tanggal_lahir: filled(raw.tanggal_lahir),
    rombel: filled(raw.nama_rombel, raw.rombongan_belajar?.nama, raw.rombel),
  }
}

/** Differences are named alone. Their two values stand in the records. */
export function withBothValues(row: Row): Row {
  const national: Record<string, string | undefined> = inDapodik(row)
  // The register's own name takes precedence over the row's, so that a difference in names sets
  // the two sources against each other.
  const own = { ...row, nama: row.kelvoraRaw?.nama_siswa ?? row.nama } as Record<string, unknown>
  return {
    ...row,
    diffs: row.diffs?.map((diff) => ({
      ...diff,
      kelvora: own[diff.field] as string | undefined,
      dapodik: national[diff.field],
    })),
  }
}

/** Dapodik's values, and the school's where Dapodik has none. */
export const buildDapodikUpdateRecords = (rows: Row[]) =>
  rows.filter(schoolIdOf).map((row) => {
    // The filter above leaves rows with an id in the register, which is why the assertion below
    // holds. A blank in Dapodik does not blank the school's value: with nik "" there and "317"
    // here, "317" is sent. `kelas_id` comes from the register's record, as Dapodik's class is
    // passed by name.
    const national = inDapodik(row)
    return {
      kelvoraId: schoolIdOf(row)!,
      nisn: national.nisn ?? filled(row.nisn),
      nik: national.nik ?? filled(row.nik),
      nis: national.nis ?? filled(row.nis),
      nama: national.nama ?? filled(row.nama),
      jenis_kelamin: national.jenis_kelamin ?? filled(row.jenis_kelamin),
      tempat_lahir: national.tempat_lahir ?? filled(row.tempat_lahir),
      tanggal_lahir: national.tanggal_lahir ?? filled(row.tanggal_lahir),
      rombel: national.rombel ?? filled(row.rombel),
      kelas_id: filled(row.kelvoraRaw?.kelas_id),
    }
  })
export type DapodikUpdateRecord = ReturnType<typeof buildDapodikUpdateRecords>[number]

/** An import asks the row first; papers ask Dapodik's record first. */
const importRombelOf = ({ rombel, dapodikRaw }: Row) =>
  filled(rombel, dapodikRaw?.nama_rombel, dapodikRaw?.rombongan_belajar?.nama) ?? NO_ROMBEL

export type RombelGroup = { dapodikRombel: string; studentCount: number; students: Row[] }

/**
 * Groups are sorted by class name, not by the order of the rows. Callers that want the names
 * printed on papers pass their own `nameOf`.
 */
export function rombelGroups(rows: Row[], nameOf: (row: Row) => string = importRombelOf): RombelGroup[] {
  return groupsOf(rows, nameOf)
    .sort(([a], [b]) => compareRombelNames(a, b))
    .map(([dapodikRombel, students]) => ({ dapodikRombel, studentCount: students.length, students }))
}

export type ImportPeriod = { tahun_pelajaran_id?: string; semester_id?: string }

export const buildDapodikImportRecords = (
  rows: Row[],
  mapping: Record<string, string>,
  classes: ClassOption[],
  period: ImportPeriod,
) =>
  rows.map((row) => {
    // Rows without a Dapodik record fall back to their own fields.
    const raw = row.dapodikRaw ?? {}
    // The mapping must be keyed by the names that `rombelGroups` gives by default, since both use
    // `importRombelOf`. An empty choice becomes undefined, so the student is sent without a class.
    const kelas_id = mapping[importRombelOf(row)] || undefined
    return {
      nisn: filled(row.nisn, raw.nisn),
      nik: filled(row.nik, raw.nik),
      nis: filled(row.nis, raw.registrasi_peserta_didik?.nipd),
      nama: filled(row.nama, raw.nama, raw.nama_siswa),
      jenis_kelamin: filled(row.jenis_kelamin, raw.jenis_kelamin) ?? 'L',
      tempat_lahir: filled(row.tempat_lahir, raw.tempat_lahir),
      tanggal_lahir: filled(row.tanggal_lahir, raw.tanggal_lahir),
      rombel: filled(row.rombel, raw.nama_rombel),
      kelas_id,
      jurusan_id: classes.find(({ value }) => value === kelas_id)?.jurusan_id ?? undefined,
      ...period,
    }
  })
export type DapodikImportRecord = ReturnType<typeof buildDapodikImportRecords>[number]

export const EMPTY_VALUE = '(Kosong)'
const genders: Record<string, string> = { L: 'Laki-laki (L)', P: 'Perempuan (P)' }

/**
 * Gender codes are spelled out whatever their case: "p" shows as "Perempuan (P)". An unknown code
 * is shown as it stands, and null or an empty text as "(Kosong)".
 */
export function formatDiffValue(field: string, value: string | number | null | undefined) {
  const shown = String(value ?? '')
  return (field === 'jenis_kelamin' && genders[shown.trim().toUpperCase()]) || shown || EMPTY_VALUE
}

/**
 * Indonesian grouping puts a dot between thousands, so 1234 shows as "1.234".
 */
export const formatCount = (count: number) => count.toLocaleString('id-ID')
