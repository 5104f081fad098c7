import { categoryLabels, dapodikNameOf, rombelGroups, rombelOf, type DapodikComparisonRow } from './comparison'

/** A student on the verification sheet. `number` counts within the class, of `classSize`. */
export type SheetLine = { row: DapodikComparisonRow; rombel: string; number: number; classSize: number }

export type VerifikasiSheetPage = {
  lines: SheetLine[]
  hasSignatures: boolean
  isSignaturesOnly: boolean
  /** The first page of the document, or of its class. */
  isOpening: boolean
  /** Where each class has pages of its own. */
  rombel?: string
}

const names = new Intl.Collator('id', { sensitivity: 'base' })

/** One list for each class, classes and names in order. */
export const sheetLinesByClass = (rows: DapodikComparisonRow[]): SheetLine[][] =>
  rombelGroups(rows, rombelOf).map(({ dapodikRombel: rombel, students }) =>
    students
      .toSorted((a, b) => names.compare(dapodikNameOf(a), dapodikNameOf(b)))
      .map((row, place) => ({ row, rombel, number: place + 1, classSize: students.length })),
  )

const room = { besideSignatures: 10, opening: 15, later: 18 }

function pagesOf(lines: SheetLine[], rombel?: string) {
  const pages: VerifikasiSheetPage[] = []
  for (let rest = lines; ;) {
    const isOpening = !pages.length
    const hasSignatures = rest.length <= room.besideSignatures
    const taken = rest.slice(0, isOpening ? room.opening : room.later)
    pages.push({ lines: taken, hasSignatures, isSignaturesOnly: !isOpening && !taken.length, isOpening, rombel })
    if (hasSignatures) return pages
    rest = rest.slice(taken.length)
  }
}

export function paginateVerifikasiSheets(rows: DapodikComparisonRow[], isPerClass: boolean) {
  const classes = sheetLinesByClass(rows)
  return isPerClass && classes.length
    ? classes.flatMap((lines) => pagesOf(lines, lines[0]!.rombel))
    : pagesOf(classes.flat())
}

/** Whom Dapodik does not know is not listed there under the school's own name. */
export const nameInDapodik = (row: DapodikComparisonRow) =>
  row.status === 'KELVORA_ONLY' ? `- (${categoryLabels.KELVORA_ONLY})` : dapodikNameOf(row)

export const nikOf = ({ nik, dapodikRaw }: DapodikComparisonRow) => nik || dapodikRaw?.nik || '-'

/** The names have columns of their own. */
export const otherDifferences = ({ diffs = [] }: DapodikComparisonRow) =>
  diffs
    .filter(({ field }) => field !== 'nama')
    .map(({ label }) => label)
    .join(', ')

export const SHEET_TITLE = 'LEMBAR VERIFIKASI SELISIH DATA DAPODIK & CEKLIS BERKAS PENDUKUNG SISWA'
export const SHEET_AUDIENCE = 'UNTUK WALI KELAS & TIM OPERATOR PENDATAAN PENDIDIKAN'

export const supportingPapers = {
  Ijazah: 'Ijazah Terakhir',
  KK: 'Kartu Keluarga',
  KTP: 'KTP Siswa / Ortu',
  NISN: 'Bukti / Kartu NISN',
  Akta: 'Akta Kelahiran',
}
