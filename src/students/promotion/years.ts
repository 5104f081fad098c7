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

export const nameCore = (name: string) => name.replace(/^(XII|XI|X|12|11|10)\s*/i, '').trim()
