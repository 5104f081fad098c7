import pages from 'virtual:pages'

import { pageKeys } from './pageKeys'
import { flags, standards, type Flag } from './standards'

export type PageQualityRecord = Record<Flag, boolean | null> & {
  displayName: string
  filename?: string
  /** From the project's root, with backslashes between the folders. */
  relativePath?: string
}

export type PageStandard = {
  name: string
  /** "VERIFIED" is met, "WARNING" met with reservations, anything else not met. */
  status?: string
  details?: string
  description?: string
  /** Without it people lose data or cannot use the page. */
  isCritical?: boolean
}

const answers: Record<string, boolean> = { 1: true, 0: false }

/** `academic_siswa` is "Academic Siswa", for want of a better name. */
const nameOf = (key: string) =>
  key
    .replace(/_?page$/, '')
    .replace(/(^|[_-])(\w)/g, (_, gap: string, letter: string) => (gap && ' ') + letter.toUpperCase())

function recordOf(key: string): PageQualityRecord {
  const page = pages[key]
  const values = flags.map((flag, i) => [flag, answers[page?.answers[i] ?? ''] ?? null])
  return {
    ...(Object.fromEntries(values) as Record<Flag, boolean | null>),
    displayName: page?.title ?? nameOf(key),
    filename: page?.path.split('\\').at(-1),
    relativePath: page?.path,
  }
}

/** Which standards each page keeps. A page that does not exist yet has no file and no answers. */
export const HARDENING_REGISTRY: Record<string, PageQualityRecord> = Object.fromEntries(
  pageKeys.map((key) => [key, recordOf(key)]),
)

export function getHardeningEntry(key: string): { displayName: string; standards: PageStandard[] } | undefined {
  const record = Object.hasOwn(HARDENING_REGISTRY, key) ? HARDENING_REGISTRY[key] : undefined
  if (!record) return undefined
  const kept = flags.flatMap((flag) => {
    const [name, details, isCritical] = standards[flag] ?? []
    if (!name || record[flag] === null) return []
    return { name, details, isCritical, status: record[flag] ? 'VERIFIED' : 'BELUM' }
  })
  return { displayName: record.displayName, standards: kept }
}

/** Addresses that end alike in several modules. */
const fixed: [ending: RegExp, key: string][] = [
  [/\/jenis-pelanggaran$/, 'kesiswaan_jenis_pelanggaran'],
  [/\/kesiswaan.*\/monitoring$/, 'kesiswaan_monitoring'],
  [/\/piket$/, 'kesiswaan_piket'],
  [/\/pos-keamanan$/, 'kesiswaan_pos_keamanan'],
  [/\/guru$/, 'academic_guru'],
  [/\/kelas$/, 'academic_kelas'],
  [/\/siswa$/, 'academic_siswa'],
  [/\/struktur-organisasi$/, 'academic_struktur_organisasi'],
]

const overlap = (one: string, other: string) => one.includes(other) || other.includes(one)

/** The page that an address most likely shows. */
export function guessPageKey(pathname: string, registry = HARDENING_REGISTRY): string | undefined {
  const path = pathname.toLowerCase().replace(/\/$/, '')
  const [, known] = fixed.find(([ending]) => ending.test(path)) ?? []
  if (known) return known

  const segments = path.split('/').filter(Boolean)
  const word = segments.at(-1)?.replaceAll('-', '')
  let best: { key?: string; score: number } = { score: 0 }
  for (const [key, { relativePath, filename }] of Object.entries(registry)) {
    if (!relativePath) continue
    const bare = (name: string) =>
      name
        .toLowerCase()
        .replace(/\.\w+$/, '')
        .replace(/page$/, '')
    const parts = bare(relativePath)
      .split('\\')
      .filter((part) => part && !['src', 'pages', 'index'].includes(part))
    const shared = parts.filter((part) => segments.some((segment) => overlap(segment, part))).length
    const score = shared + (word && filename && overlap(word, bare(filename)) ? 2 : 0)
    if (score > best.score) best = { key, score }
  }
  return best.key
}
