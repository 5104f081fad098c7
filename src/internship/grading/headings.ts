const compact = (text: string) => text.toLowerCase().replace(/[^a-z0-9]/g, '')

/** They say nothing of what is graded: "Nilai Disiplin", "Etos Kerja", "Kompetensi Sosial", "Penguasaan Alat". */
const common = ['nilai', 'kerja', 'kompetensi', 'penguasaan']

/** Below the name of what is graded: "Disiplin: Angka". */
const isValueName = /^(nilai|skor|angka|huruf|predikat)$/i

/**
 * What a heading says of its own column. The group above it holds others, too: "Aspek Teknis: Kerapian". Neither is
 * "Non Teknis" one of the names in it, nor "Aspek Teknis 2".
 */
function ownName(heading: string) {
  const [, own = heading] = /: (.+)$/.exec(heading) ?? []
  const name = isValueName.test(own) ? heading : own
  return /\bnon\b|\s\d$/i.test(name) ? '' : name.trim()
}

/** Whether a heading, or its end, speaks of the same as a word of a column's title: "Jujur" of "Kejujuran", "K3" of "K3LH". */
function isAlike(wanted: string, word: string) {
  if (wanted === word) return true
  const isTelling = wanted.length > 3 || /[a-z]\d/.test(wanted)
  return word.length > 3 && (wanted.includes(word) || (isTelling && word.includes(wanted)))
}

/** "K3" beside "K2" or "K4" says no more than "3". */
function isCounted(wanted: string, block: string[][]) {
  const [, letters, number] = /^([a-z]+)(\d)$/.exec(wanted) ?? []
  const others = letters ? [-1, 1].map((step) => letters + (Number(number) + step)) : []
  return others.length > 0 && block.some((cells) => cells.some((cell) => others.includes(compact(cell))))
}

/**
 * The column that a heading names. Companies and examiners have sheets of their own, in another order, and the name of a group
 * may stand before that of the column: "Aspek Teknis K3".
 */
export function columnNamed<Column extends { title: string; short?: string }>(
  heading: string,
  columns: readonly Column[],
  /** The cells that came with it. */
  block: string[][] = [],
) {
  const wordsOf = ({ title, short = '' }: Column) =>
    `${title} ${short}`
      .split(/[^\p{L}\d]+/u)
      .map(compact)
      .filter((word) => word.length > 2 && !common.includes(word))
  const words = ownName(heading).split(/\s+/)
  const endings = words.map((_, start) => compact(words.slice(start).join(''))).toReversed()
  for (const wanted of endings) {
    if (!wanted || common.includes(wanted) || isCounted(wanted, block)) continue
    const [found, other] = columns.filter((column) => wordsOf(column).some((word) => isAlike(wanted, word)))
    const column = columns.find(({ title }) => compact(title) === wanted) ?? (other ? undefined : found)
    if (column) return column
  }
  return undefined
}
