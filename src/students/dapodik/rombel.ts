// How class names are compared. This file imports nothing, so that the practice school compares them alike.

export const NO_ROMBEL = 'Tanpa Rombel'

const romans = ['', 'I', 'II', 'III', 'IV', 'V', 'VI', 'VII', 'VIII', 'IX', 'X', 'XI', 'XII', 'XIII']
/**
 * The keys must match the words in the pattern of `normalize`; a word found there but missing here
 * would turn into the text "undefined".
 */
const aliases: Record<string, string> = { KULINER: 'KUL', TKJ: 'TJKT', TP: 'TM' }

/**
 * Brings a name to one spelling: "Kelas 12 TKJ-1" loses its prefix, then becomes "XII TKJ-1", "XII
 * TKJ 1" and at last "XII TJKT 1". The prefix must go first, because the grade is looked for at
 * the start. Separators become spaces before the aliases, because an underscore counts as part of
 * a word and would hide its edge.
 */
const normalize = (name: string, grade: RegExp) =>
  name
    .toUpperCase()
    .trim()
    .replace(/^(KELAS|TINGKAT)\s+/, '')
    .replace(grade, (number) => romans[Number(number)]!)
    .replace(/[-_.]+/g, ' ')
    .replace(/\b(KULINER|TKJ|TP)(?=\d|\b)/g, (word) => aliases[word]!)
    .replace(/([A-Z])(\d)/g, '$1 $2')
    .replace(/\s+/g, ' ')
    .trim()

/**
 * Knows grade 13, where the loose form stops at 12: "13 TKJ 1" becomes "XIII TJKT 1" here and "13
 * TJKT 1" there. The lookahead keeps a longer number from being read as a grade.
 */
export const normalizeRombelStrict = (name: string) => normalize(name, /^(1[0-3]|[1-9])(?!\d)/)
export const normalizeRombelLoose = (name: string) => normalize(name, /^(1[0-2]|[1-9])(?!\d)/)

const squeezed = (name: string) => name.toUpperCase().replace(/\s/g, '')
/**
 * The longest numeral comes first, or X would match the start of XII and leave "II" behind. Grades
 * below X are not removed, so "VII A" and "VIII A" stay different even under the loose rule.
 */
const withoutGrade = (name: string) => squeezed(name.replace(/^(XIII|XII|XI|X)/, ''))
const hasGrade = (name: string) => /^(XIII|XII|XI|X)\b/.test(name)

/**
 * Compares in widening steps: the names without spaces, the cleaned names, then the names without
 * their grade. An empty name equals only another empty one. With `gradesCount`, two names that
 * both carry a grade from X to XIII stop before the last step, while "TJKT 1" and "X TJKT 1" still
 * meet there. A name that is nothing but such a grade cannot match at that step.
 */
function isSame(one: string, other: string, clean: (name: string) => string, gradesCount: boolean) {
  if (!one || !other) return one === other
  if (squeezed(one) === squeezed(other)) return true
  const [a, b] = [clean(one), clean(other)]
  if (squeezed(a) === squeezed(b)) return true
  if (gradesCount && hasGrade(a) && hasGrade(b)) return false
  return !!withoutGrade(a) && withoutGrade(a) === withoutGrade(b)
}

/** Never equates two grades. */
export const isSameRombel = (one: string, other: string) => isSame(one, other, normalizeRombelStrict, true)
/** Takes another grade's class of the same programme and number, too. */
export const isSameRombelLoose = (one: string, other: string) => isSame(one, other, normalizeRombelLoose, false)

export const classKey = (name: string) => name.toLowerCase().replace(/[^a-z0-9]/g, '')
export const romanizeGradePrefix = (name: string) =>
  name.replace(/^(1[0-2]|[1-9])(?!\d)/, (number) => romans[Number(number)]!).replace(/^kelas\s+/i, '')

export type ClassOption = { value: string; label: string; nama_kelas?: string; jurusan_id?: string | null }

/**
 * Runs four rules from strict to loose, each over all classes, so a close match late in the list
 * beats a loose one early in it. "10 TKJ 1" has the keys "10tkj1" and "xtkj1", which miss
 * "xtjkt1"; the second rule then finds "X TJKT 1", as both names are cleaned to that.
 */
function propose(rombel: string, classes: ClassOption[]) {
  if (!rombel || rombel === NO_ROMBEL) return undefined
  const keys = [classKey(rombel), classKey(romanizeGradePrefix(rombel))]
  // For the last rule, which needs at least two words, since a lone "A" would be contained in a
  // great many names.
  const words = rombel
    .toUpperCase()
    .split(/[\s_-]+/)
    .filter(Boolean)
  const first = (fits: (name: string) => boolean) => classes.find((one) => fits(one.nama_kelas || one.label))
  return (
    first((name) => keys.includes(classKey(name))) ??
    // Before the loose rule, which would give every grade the class that is listed first.
    first((name) => isSameRombel(name, rombel)) ??
    first((name) => isSameRombelLoose(name, rombel)) ??
    first((name) => words.length > 1 && words.every((word) => name.toUpperCase().includes(word)))
  )
}

/** The school's class that is proposed for each class of Dapodik; an empty text where there is none. */
export const autoMapRombels = (groups: { dapodikRombel: string }[], classes: ClassOption[]): Record<string, string> =>
  Object.fromEntries(groups.map(({ dapodikRombel }) => [dapodikRombel, propose(dapodikRombel, classes)?.value ?? '']))

/**
 * Searched from the top, so the longer numerals must come first: `^X` matches XI, XII and XIII as
 * well.
 */
const gradeKeys = [
  [/^(XIII|13)/, 4000],
  [/^(XII|12)/, 3000],
  [/^(XI|11)/, 2000],
  [/^(X|10)/, 1000],
] as const

/**
 * Puts grades 10 to 13 in order, names with any other start after them at 5000, and students
 * without a class last.
 */
export const rombelSortKey = (name: string) =>
  !name || name === NO_ROMBEL
    ? 99_999
    : (gradeKeys.find(([grade]) => grade.test(name.trim().toUpperCase()))?.[1] ?? 5000)

const collator = new Intl.Collator('id', { numeric: true, sensitivity: 'base' })

/**
 * The difference is 0 within one grade, and the names then decide. Numbers in them compare by
 * value, so "X A 2" comes before "X A 10".
 */
export const compareRombelNames = (a: string, b: string) =>
  rombelSortKey(a) - rombelSortKey(b) || collator.compare(a, b)
