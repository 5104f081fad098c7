import { JENIS_LABELS, phaseOfGrade, type PerangkatAjar } from '@/curriculum/rules'

export const jenisOptions = Object.entries(JENIS_LABELS).map(([value, label]) => ({ value, label }))
export const jenisFilterOptions = [{ value: '', label: 'Semua Jenis' }, ...jenisOptions]

/** Also of a document that was filed without its phase: its grade or its title tells. */
export const phaseOf = ({ fase, tingkat, judul }: Partial<PerangkatAjar>) =>
  fase || phaseOfGrade(tingkat) || /\bFase ([A-F])\b/.exec(judul ?? '')?.[1]

const plain = (title?: string | null) =>
  (title ?? '')
    .toLowerCase()
    .replace(/[^a-z\d]+/g, ' ')
    .trim()

/** Whether one title holds the other, whatever their case and punctuation. */
export function titlesMatch(one?: string | null, other?: string | null) {
  const [a, b] = [plain(one), plain(other)]
  return !!a && !!b && (a.includes(b) || b.includes(a))
}

type Titled = Pick<PerangkatAjar, 'judul' | 'jenis'>

/** The teacher's own copy of a template. */
export const copyOf = <Row extends Titled>({ judul, jenis }: Titled, documents: Row[]) =>
  documents.find(
    (one) => (!jenis || !one.jenis || jenis.toLowerCase() === one.jenis.toLowerCase()) && titlesMatch(judul, one.judul),
  )

/** The latest year before the target, in whichever order the years come; else any other. */
export function defaultSourceYear(years: { id: string; tahun: string }[], targetId: string) {
  const target = years.find(({ id }) => id === targetId)?.tahun ?? ''
  const others = years.filter(({ id }) => id !== targetId)
  const earlier = others.filter(({ tahun }) => tahun < target).toSorted((a, b) => b.tahun.localeCompare(a.tahun))
  return (earlier[0] ?? others[0])?.id ?? ''
}

/** The legacy kinds get no new templates. */
export const templateKinds = jenisOptions.filter(({ value }) => value !== 'RPP' && value !== 'SILABUS')

export const templateLevels = Object.entries({
  PAUD: 'PAUD / TK',
  SD: 'SD / MI',
  SMP: 'SMP / MTs',
  SMA: 'SMA / MA',
  SMK: 'SMK / MAK',
  SLB: 'SLB',
  ALL: 'Umum / All',
}).map(([value, label]) => ({ value, label }))
