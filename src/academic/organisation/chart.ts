/*
 * Turns the tree of posts, keyed by code, into sections ready to be drawn. `chartOfTab` makes the
 * single section of one tab, `fullChart` all of them in a fixed order, and both take the
 * management part from `leadership`. The building of nodes is left to the functions of `tree`;
 * here it is decided which codes go where.
 */
import { isInGroup, managementCodes } from './positions'
import type { StrukturNode, StrukturTree } from './rules'
import {
  buildKetarunaanTree,
  buildManagementTree,
  buildStrukturTree,
  buildTataUsahaTree,
  type MajorNames,
} from './tree'

/** What is drawn: one tree, or two with a line between them. */
export type ChartSection = {
  id: string
  title?: string
  subtitle?: string
  upper: StrukturNode | null
  caption?: string
  lower?: StrukturNode | null
}

type ChartInput = {
  tree: StrukturTree
  majors: MajorNames
  grades: number[]
  jenjang: string
  /** Posts that nobody holds are of no interest to readers. */
  isReadOnly: boolean
}

function leadership({ tree, jenjang, isReadOnly }: ChartInput): Pick<ChartSection, 'upper' | 'caption' | 'lower'> {
  const { wakil, operasional } = managementCodes(jenjang)
  // Built for the card alone: its children are replaced below by the deputies' divisions, on a
  // copy. Without a principal `upper` is empty and those divisions are not shown either.
  const principal = buildStrukturTree(['KEPALA_SEKOLAH'], tree)
  const divisions = (codes: string[]) => buildManagementTree(codes, tree, { hideEmptySubSlots: isReadOnly })?.children
  const daily = divisions(operasional)
  return {
    upper: principal && { ...principal, children: divisions(wakil) ?? [] },
    caption: 'Bidang Sarana & Operasional',
    lower: daily
      ? {
          id: 'PIMPINAN_GRP2_ROOT',
          label: 'MANAJEMEN OPERASIONAL',
          subLabel: '',
          type: 'ROOT',
          data: {},
          children: daily,
        }
      : null,
  }
}

/** One group of posts. */
export function chartOfTab(tab: string, codes: readonly string[], input: ChartInput): ChartSection {
  const { tree, majors, grades } = input
  if (tab === 'PIMPINAN') return { id: tab, ...leadership(input) }
  if (tab === 'TATA_USAHA') return { id: tab, upper: buildTataUsahaTree(tree, majors, grades) }
  if (tab === 'KETARUNAAN') return { id: tab, upper: buildKetarunaanTree(tree) }
  // Only this tab ignores the codes it was given and gathers from the tree whatever belongs to no
  // group; the special tabs above never get this far.
  const shown = tab === 'LAINNYA' ? Object.keys(tree).filter((code) => !isInGroup(code)) : codes
  return { id: tab, upper: buildStrukturTree(shown, tree, majors, grades) }
}

const sections = [
  {
    id: 'G2',
    title: 'Akademik & Kompetensi',
    subtitle: 'Ketua Program & Wali Kelas',
    upper: ['KAPROG', 'KABENG', 'TOOLMAN'],
    caption: 'Jajaran Wali Kelas',
    lower: ['WALIKELAS'],
  },
  {
    id: 'G3',
    title: 'Layanan & Bimbingan',
    subtitle: 'Konseling & Petugas Khusus',
    upper: ['BPBK', 'BKK', 'GERBANG'],
    caption: 'Petugas Khusus',
    lower: ['PETUGAS_KELAS', 'PETUGAS_ABSENSI'],
  },
]

const leading = ['KEPALA_SEKOLAH', 'KURIKULUM', 'KESISWAAN', 'HUBIN', 'SARPRAS', 'TU_KEPALA']
/**
 * Codes that have their place in the first three sections; the last one takes all others. Codes in
 * `sections` are counted by themselves, but one drawn by `leadership` has to be listed in
 * `leading`, or it would appear twice. A code listed there and drawn nowhere would be missing from
 * the full chart.
 */
const owned = new Set([...leading, ...sections.flatMap(({ upper, lower }) => [...upper, ...lower])])

/** The whole structure, section by section. */
export function fullChart(input: ChartInput): ChartSection[] {
  const { tree, majors, grades } = input
  const build = (codes: string[]) => buildStrukturTree(codes, tree, majors, grades)
  // Left out as a whole when `upper` is empty, including the operational part in `lower`.
  const leaders = leadership(input)
  return [
    // Without a principal nobody stands at its head.
    ...(leaders.upper ? [{ id: 'G1', title: 'Pimpinan & Manajemen', subtitle: 'Manajerial Sekolah', ...leaders }] : []),
    ...sections.map(({ upper, lower, ...words }) => ({ ...words, upper: build(upper), lower: build(lower) })),
    {
      id: 'G4',
      title: 'Jabatan Lainnya',
      subtitle: 'Struktur Tambahan',
      upper: build(Object.keys(tree).filter((code) => !owned.has(code))),
    },
  ].filter(({ upper, lower }) => upper ?? lower)
}
