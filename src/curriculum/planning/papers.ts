/*
 * Turns goals and a teacher's choices into plain descriptions of planning papers, with no drawing
 * done here. Four builders each take a PaperContext plus what is particular to their paper: a
 * threshold, a rubric, semester marks, or weeks with ticks. The choices are looked up by each
 * goal's key, while row numbers follow the order of the goals list. The finished Paper keeps its
 * context, so identityLines and fileStem can be worked out from it later without further
 * arguments.
 */
import {
  buildKktpIntervals,
  confineThreshold,
  hoursOf,
  RUBRIC_LEVELS,
  type Rubric,
  type TujuanPembelajaran,
} from './rules'
import { tickKey, type Half, type Week } from './weeks'

// What the planning documents say. The drawn PDF and the sheet on the print desk are both made from it.

export type Goal = TujuanPembelajaran & { key: string }

export type PaperContext = {
  subject: string
  fase: string
  tahun: string
  teacher: string
  nip: string
  source: string
  goals: Goal[]
}

type PaperColumn = { head: string; /** In millimetres. */ width?: number; isCentred?: boolean }
export type PaperTable = {
  columns: PaperColumn[]
  /**
   * Cells are matched to columns by position, so a column added to or moved in a builder needs the
   * same change in its rows and in any foot.
   */
  body: (string | number)[][]
  foot?: string[]
  size: number
  isTight?: boolean
}

export type Paper = {
  kind: 'KKTP' | 'PROTA' | 'PROMES'
  /** Its name in the repository. */
  judul: string
  heading: string
  orientation: 'portrait' | 'landscape'
  /** The last of the four identity lines. */
  note: [label: string, value: string]
  context: PaperContext
  tables: PaperTable[]
}

const narrow = (head: string, width: number): PaperColumn => ({ head, width, isCentred: true })
const wide = (...heads: string[]): PaperColumn[] => heads.map((head) => ({ head }))
/**
 * The fallback counts from 1: a goal without a code in the third row is shown as "TP 3".
 */
const codeOf = (goal: Goal, place: number) => goal.kode_tp || `TP ${place + 1}`
const about = ({ subject, fase }: PaperContext) => `${subject} — Fase ${fase}`
/**
 * The const assertion keeps kind as the literal 'KKTP'; widened to string, it would no longer fit
 * Paper where it is spread in.
 */
const criteria = { kind: 'KKTP', heading: 'KRITERIA KETERCAPAIAN TUJUAN PEMBELAJARAN (KKTP)' } as const

export const identityLines = ({ context, note }: Paper): [string, string][][] => [
  [
    ['Mata Pelajaran', context.subject],
    ['Fase / Tahun', `Fase ${context.fase} / ${context.tahun}`],
  ],
  [['Guru Pengampu', context.teacher], note],
]

/**
 * Each run of other characters becomes one underscore, so "Seni & Budaya" gives "Seni_Budaya".
 * Both KKTP papers of a subject and phase get the same stem, since it holds neither threshold nor
 * approach.
 */
export const fileStem = ({ kind, context }: Paper) =>
  `${kind}_${context.subject.replace(/[^A-Za-z0-9]+/g, '_')}_Fase_${context.fase}`

export function intervalPaper(context: PaperContext, typed: number): Paper {
  // The title, the note and the goal rows must print the confined number, because the bands are
  // built from it. A typed 40 becomes 50 in all of them.
  const threshold = confineThreshold(typed)
  const bands = buildKktpIntervals(threshold)
  return {
    ...criteria,
    context,
    judul: `KKTP ${about(context)} (Ambang ${threshold})`,
    orientation: 'portrait',
    note: ['Pendekatan', `Interval Nilai (KKTP >= ${threshold})`],
    tables: [
      {
        size: 8.5,
        columns: wide('Rentang Nilai', 'Predikat', 'Status', 'Tindak Lanjut'),
        body: bands.map((band) => [
          `${band.min} - ${band.max}`,
          band.label,
          band.tuntas ? 'Tuntas' : 'Belum Tuntas',
          band.tindakLanjut,
        ]),
      },
      {
        size: 8.5,
        columns: [
          narrow('No', 10),
          narrow('Kode TP', 20),
          ...wide('Tujuan Pembelajaran / Materi Pokok', 'Indikator Ketercapaian'),
          narrow('Ambang', 20),
        ],
        body: context.goals.map((goal, i) => [
          i + 1,
          goal.kode_tp,
          goal.judul_materi,
          goal.deskripsi_tp || '-',
          `>= ${threshold}`,
        ]),
      },
    ],
  }
}

/**
 * The level columns and their cells both come from RUBRIC_LEVELS, which keeps them in step. A goal
 * without an entry, or with only spaces in a field, prints a dash.
 */
export const rubricPaper = (context: PaperContext, rubric: Rubric): Paper => ({
  ...criteria,
  context,
  judul: `KKTP ${about(context)} (Rubrik)`,
  orientation: 'landscape',
  note: ['Pendekatan', 'Rubrik 4 Kriteria'],
  tables: [
    {
      size: 7.5,
      columns: [
        narrow('No', 10),
        narrow('Kode', 18),
        { head: 'Tujuan Pembelajaran' },
        ...RUBRIC_LEVELS.map(({ label }) => ({ head: label, width: 46 })),
      ],
      body: context.goals.map((goal, i) => [
        i + 1,
        goal.kode_tp,
        goal.judul_materi,
        ...RUBRIC_LEVELS.map(({ field }) => rubric[goal.key]?.[field]?.trim() || '-'),
      ]),
    },
  ],
})

export type Marks = Record<string, Half>

/**
 * A goal that was never marked counts as first semester, here and in the totals, so a paper can be
 * made from an empty Marks.
 */
export const halfOf = (marks: Marks, goal: Goal) => marks[goal.key] ?? 'GANJIL'

/**
 * Since halfOf puts each goal in exactly one half, the two sums add up to the hours of all goals.
 * Goals of 4, 6 and 2 hours with the second marked GENAP give 6 and 6.
 */
export function semesterTotals(goals: Goal[], marks: Marks) {
  const hoursIn = (half: Half) => hoursOf(goals.filter((goal) => halfOf(marks, goal) === half))
  return `Total Ganjil: ${hoursIn('GANJIL')} JP • Total Genap: ${hoursIn('GENAP')} JP`
}

/**
 * The foot fills the same six columns as the rows: the split by semester stands under the topic,
 * the grand total under the hours.
 */
export const protaPaper = (context: PaperContext, marks: Marks): Paper => ({
  kind: 'PROTA',
  context,
  judul: `Program Tahunan (PROTA) ${about(context)}`,
  heading: 'PROGRAM TAHUNAN (PROTA) — KURIKULUM MERDEKA',
  orientation: 'portrait',
  note: ['Sumber ATP', context.source || '-'],
  tables: [
    {
      size: 8.5,
      columns: [
        narrow('No', 10),
        narrow('Kode TP', 20),
        { head: 'Materi Pokok / Tujuan Pembelajaran', width: 48 },
        { head: 'Capaian / Indikator' },
        narrow('Semester', 24),
        narrow('Alokasi', 20),
      ],
      body: context.goals.map((goal, i) => [
        i + 1,
        codeOf(goal, i),
        goal.judul_materi,
        goal.deskripsi_tp || '-',
        halfOf(marks, goal) === 'GANJIL' ? 'Ganjil (1)' : 'Genap (2)',
        `${goal.alokasi_jp} JP`,
      ]),
      foot: ['', '', semesterTotals(context.goals, marks), '', 'TOTAL', `${hoursOf(context.goals)} JP`],
    },
  ],
})

/**
 * Ticks hold keys made by tickKey. A week with a label stays empty even if its key is among them,
 * so ticks set before a holiday was known do not reach the paper. With 24 weeks the fixed widths
 * add up to 269 mm.
 */
export const promesPaper = (context: PaperContext, semester: string, weeks: Week[], ticks: string[]): Paper => ({
  kind: 'PROMES',
  context,
  judul: `Program Semester ${semester} (PROMES) ${about(context)}`,
  heading: `PROGRAM SEMESTER ${semester.toUpperCase()} (PROMES) — KURIKULUM MERDEKA`,
  orientation: 'landscape',
  note: ['Sumber ATP', context.source || '-'],
  tables: [
    {
      size: 7.5,
      isTight: true,
      columns: [
        narrow('No', 8),
        narrow('Kode', 16),
        { head: 'Tujuan Pembelajaran / Materi', width: 55 },
        narrow('JP', 10),
        ...weeks.map(({ month, number }) => narrow(`${month.slice(0, 3)}\nM${number}`, 7.5)),
      ],
      body: context.goals.map((goal, i) => [
        i + 1,
        codeOf(goal, i),
        goal.judul_materi,
        goal.alokasi_jp,
        ...weeks.map((week) => (!week.label && ticks.includes(tickKey(goal.key, week)) ? 'V' : '')),
      ]),
    },
  ],
})
