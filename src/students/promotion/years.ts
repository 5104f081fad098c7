// This file imports nothing, so that the practice school judges by the same rules.

export function parseTahunRange(label?: string | null) {
  const [start = 0, end = start && start + 1] = (label?.match(/\d{4}/g) ?? []).map(Number)
  return { start, end }
}

export const isTahunAfter = (source?: string | null, target?: string | null) =>
  parseTahunRange(source).start > 0 && parseTahunRange(target).start > parseTahunRange(source).start

export function nextTahunLabel(label?: string | null) {
  const { start, end } = parseTahunRange(label)
  return start ? `${end}/${end + 1}` : ''
}

export const filterTargetTahun = <Year extends { tahun: string }>(source: string | undefined, years: Year[] = []) =>
  source ? years.filter(({ tahun }) => isTahunAfter(source, tahun)) : years

/** The major's length decides, else the school's last grade. */
export const graduatingGrade = (durasi: string | null | undefined, lastGrade: number) =>
  durasi === '4_TAHUN' ? 13 : durasi === '3_TAHUN' ? 12 : lastGrade

const romans = ['I', 'II', 'III', 'IV', 'V', 'VI', 'VII', 'VIII', 'IX', 'X', 'XI', 'XII', 'XIII']

/** `VII A`, `7C`, `XII-1`. Below the tenth grade no word may follow: `IPA 1` names none. */
const gradePrefix = /^\s*(XIII|XII|XI|X|1[0-3]|(?:VIII|VII|VI|V|IX|IV|III|II|I|[1-9])(?![A-Z]{2}|\d))([\s.-]*)/i

export const nameCore = (name: string) => name.replace(gradePrefix, '').trim()

/** The grade with which a class's name begins. */
export function gradeNamed(name: string) {
  const grade = gradePrefix.exec(name)?.[1]?.toUpperCase() ?? ''
  return Number(grade) || romans.indexOf(grade) + 1 || undefined
}

/** The same class a grade higher, written as the school writes it: `8C` after `7C`. */
export function nameInGrade(name: string, tingkat: number) {
  const [, grade = '', gap = ' '] = gradePrefix.exec(name) ?? []
  return `${/\d/.test(grade) ? tingkat : romans[tingkat - 1]}${gap}${nameCore(name)}`.trim()
}
