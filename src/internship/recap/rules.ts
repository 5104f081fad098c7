/*
 * Turns raw recap data into complete rows and derives from them what the screens and the print
 * need: percentages, their mean, the sheets and the signature blocks. The other functions rely on
 * cleanRecapRow having filled the gaps, above all on null as the one mark of a missing percentage.
 */
import { personOf, withoutStaff, type PklSignerSet } from '@/internship/signers/rules'

/**
 * The order here is also that of the total columns in the table. D is a letter without a total.
 */
export const RECAP_COUNTS = { H: 'HADIR', S: 'SAKIT', I: 'IZIN', A: 'ALPA', T: 'TERLAMBAT' } as const

export const LETTER_NAMES: Record<string, string> = {
  H: 'Hadir',
  S: 'Sakit',
  I: 'Izin',
  A: 'Alpa',
  T: 'Terlambat',
  D: 'Dinas Luar',
}

const texts = [
  'siswa_pkl_id',
  'nama_siswa',
  'nis',
  'nama_kelas',
  'nama_mitra',
  'nama_pembimbing',
  'pembimbing_id',
] as const
/**
 * Taken from RECAP_COUNTS, so a count added there is typed and cleaned as well.
 */
const numbers = [...Object.values(RECAP_COUNTS), 'total_poin'] as const

/** One intern's month. `dailyMap` has a letter for a day's number. */
export type PklRecapRow = Record<(typeof texts)[number], string> &
  Record<(typeof numbers)[number], number> & {
    dailyMap: Record<string, string>
    /** None before the first day. */
    persentase: number | null
  }

export type RecapViewMode = 'MATRIX' | 'SUMMARY'

/**
 * Missing texts become empty and unusable numbers 0. The percentage counts only if dailyMap has a
 * day: 90 with an empty map becomes null, while a missing percentage with one day becomes 0.
 */
export const cleanRecapRow = (raw: Partial<PklRecapRow>) =>
  ({
    ...Object.fromEntries(texts.map((field) => [field, raw[field] ?? ''])),
    ...Object.fromEntries(numbers.map((field) => [field, Number(raw[field]) || 0])),
    dailyMap: raw.dailyMap ?? {},
    persentase: Object.keys(raw.dailyMap ?? {}).length ? Number(raw.persentase) || 0 : null,
  }) as PklRecapRow

export const percentText = ({ persentase }: PklRecapRow) => (persentase === null ? '–' : `${persentase}%`)

/** Of those who have begun. */
export function meanPercent(rows: PklRecapRow[]) {
  // Null turns into an empty list and drops out; a real 0 stays and lowers the mean.
  const known = rows.flatMap(({ persentase }) => persentase ?? [])
  return known.length ? Math.round(known.reduce((sum, one) => sum + one, 0) / known.length) : null
}

/** The rows of each printed sheet, with the number that its first one has. */
export function recapSheets(rows: PklRecapRow[], orientation: 'portrait' | 'landscape') {
  const size = orientation === 'landscape' ? 24 : 30
  // An empty recap still gets one sheet, which the signatures need. In portrait 50 rows give
  // sheets that start at 1 and 31, the second with 20 rows.
  return Array.from({ length: Math.max(1, Math.ceil(rows.length / size)) }, (_, sheet) => ({
    first: sheet * size + 1,
    rows: rows.slice(sheet * size, (sheet + 1) * size),
  }))
}

export type SecondSigner = 'PEMBIMBING' | 'KAPROG'

type Teacher = { id: string; nama_guru: string; nip?: string | null }
type Sources = { signers: Omit<PklSignerSet, 'isLoading'>; teachers: Teacher[]; rows: PklRecapRow[]; guruId?: string }

function supervisorOf({ teachers, rows, guruId }: Sources) {
  // Rows without a supervisor id are passed over, so they don't count as another supervisor.
  const [first, ...others] = new Set(rows.flatMap(({ pembimbing_id }) => pembimbing_id || []))
  // Nobody signs for a colleague's interns: whose recap this is, is written in by hand.
  if (!guruId && others.length) return { nama: '', nip: '' }
  const id = guruId || first
  // A dash counts as no name. With no id known, the first usable name in the rows is taken.
  const name = rows.find(
    (row) => row.nama_pembimbing && row.nama_pembimbing !== '-' && (!id || row.pembimbing_id === id),
  )?.nama_pembimbing
  // Without an id the teacher is matched by name, ignoring case, to get at the NIP.
  const teacher = teachers.find((one) => (id ? one.id === id : one.nama_guru.toLowerCase() === name?.toLowerCase()))
  return { nama: name || teacher?.nama_guru || '', nip: teacher?.nip ?? '' }
}

/** The deputy head, and the supervisor or head of programme. */
export function recapSignatureDefaults(sources: Sources, second: SecondSigner) {
  const { kaprog, wakasekHubin } = sources.signers
  // Fills in for a head of programme who is not assigned, but only if the recap is filtered by
  // supervisor; otherwise that name stays blank.
  const given = sources.guruId ? supervisorOf(sources) : { nama: '', nip: '' }
  return {
    deputy: {
      ...personOf(wakasekHubin),
      title: (wakasekHubin.isAssigned && withoutStaff(wakasekHubin.jabatan)) || 'Waka. Bidang Hubungan Industri',
    },
    second:
      second === 'KAPROG'
        ? { ...(kaprog.isAssigned ? personOf(kaprog) : given), title: kaprog.jabatan }
        : { ...supervisorOf(sources), title: 'Guru Pembimbing PKL' },
  }
}
