// Finds the options in a text, whichever way they are laid out: one a line, in columns, or behind the question. Whatever
// reads questions takes them from here, so that no initial or formula is an option to one reader and text to the next.

/** A line of text, or the options that stand together in some lines. */
export type Piece = { source: string; options?: Option[]; isLettered?: boolean; depth?: number }
type Option = { text: string; isKey: boolean }
type Mark = { letter: string; form: string; line: number; at: number; end: number; place: number }

const LETTERS = 'ABCDE'
/** A star belongs to what it touches: in "A. x *  B. y" the first is the key. */
const marker = /(?<=^|\s)(\*|(?<=^\s*)\*\s*)?(?:([([])([A-E])([)\]])|([A-E])([.)\]:-]))(\s*)/gi
/** Where a mark stands: a letter within a line is the least sure, above all if its blank is missing. */
const [isGlued, inLine, inColumn, atStart] = [0, 1, 2, 3]

export function marksIn(text: string, line = 0) {
  const marks: Mark[] = []
  for (const found of text.matchAll(marker)) {
    const [whole, , open = '', bracketed, close = '', bare, sign = '', blank] = found
    const before = text.slice(0, found.index)
    const end = found.index + whole.length
    const around = before.trim() ? (/\t$| {2}$/.test(before) ? inColumn : inLine) : atStart
    const place = around === inLine && !blank ? isGlued : around
    const letter = (bracketed ?? bare)!
    const form = open + (letter === letter.toUpperCase() ? 'A' : 'a') + (bracketed ? close : sign)
    // "B.Bandung" lacks its blank.
    const isApart =
      (open && place === inLine ? blank === ' ' : blank) ||
      (end === text.length
        ? place === atStart || marks[0]?.form === form
        : /[.)]/.test(sign) || (/[.)]/.test(close) && place > inLine))
    // As in "Gambar a. dan b.", "R. A. Kartini", "A. A. Yani" and "2(a + b)".
    const isNamed = place <= inLine && /^(?:dan|atau|serta)\b/i.test(text.slice(end))
    const isInitial = (place <= inLine && /(?:^|[\s.(])[A-Z]\.\s*$/.test(before)) || marks.at(-1)?.end === found.index
    if (!isApart || isInitial || isNamed || (sign === ')' && /\([^)]*$/.test(before))) continue
    marks.push({ letter: letter.toUpperCase(), form, line, at: found.index, end, place })
  }
  return marks
}

const isAfter = (one: Mark, other: Mark) => one.line > other.line || (one.line === other.line && one.at > other.at)

/** B, C and so on, which follow an A. The surest mark of each letter counts. */
function followed(first: Mark, others: Mark[]) {
  const chains = [atStart, inColumn, inLine, isGlued].map((least) => {
    const chain = [first]
    for (const letter of LETTERS.slice(1)) {
      const same = others.filter(
        (one) => one.letter === letter && one.place >= least && (one.place > inLine || one.form === first.form),
      )
      const surest = same.filter(({ place }) => place === Math.max(...same.map((one) => one.place)))
      const next = surest.find((one) => isAfter(one, chain.at(-1)!)) ?? surest[0]
      if (!next) break
      chain.push(next)
    }
    return least > isGlued || chain.length > 2 ? chain : []
  })
  const longest = Math.max(...chains.map(({ length }) => length))
  return chains.find(({ length }) => length === longest)!
}

/** Where a letter was mistyped, as in A, B, C, C, E, the options are still those at the start of their lines. */
function withMistyped(chain: Mark[], others: Mark[]) {
  const lines = [chain[0]!, ...others].filter(({ place, form }) => place === atStart && form === chain[0]!.form)
  const wrong = lines.filter(({ letter }, n) => letter !== LETTERS[n]).length
  return lines.length > chain.length && lines.length <= 5 && wrong === 1 ? lines : chain
}

function optionsAt(lines: string[], marks: Mark[][], start: number, isBreak: (line: string) => boolean) {
  for (const first of marks[start]!.filter(({ letter }) => letter === 'A')) {
    const next = lines.findIndex(
      (line, n) =>
        n > start &&
        (isBreak(line) ||
          marks[n]!.some(
            ({ letter, place }, at) =>
              letter === 'A' && (place >= first.place || /[BC]/.test(marks[n]![at + 1]?.letter ?? '')),
          )),
    )
    const others = marks
      .slice(start, next < 0 ? undefined : next)
      .flat()
      .filter((one) => isAfter(one, first))
    const chain = withMistyped(followed(first, others), others)
    const [, second] = chain
    // Names in two lines are no options.
    if (second && (second.line === first.line || Math.max(first.place, second.place) > inLine)) return chain
  }
  return undefined
}

export const unstarred = (text: string) => (text.length > 1 ? text.replace(/\s*\*$/, '') : text)

function optionOf(lines: string[], mark: Mark, next?: Mark): Option {
  const own = lines.slice(mark.line, (next?.line ?? mark.line) + 1)
  if (next) own.push(own.pop()!.slice(0, next.at))
  const text = [own[0]!.slice(mark.end), ...own.slice(1)]
    .map((line) => line.trim())
    .filter(Boolean)
    .join(' ')
  const isStarred = lines[mark.line]!.slice(mark.at).startsWith('*')
  return { text: unstarred(text), isKey: isStarred || text !== unstarred(text) }
}

/** Options in no order, or without an A. */
function looseOptions(marks: Mark[][]) {
  const found = marks.flatMap(([first]) => (first?.place === atStart ? first : []))
  const sorted = found.toSorted((a, b) => a.letter.localeCompare(b.letter))
  return sorted.every(({ letter }, n) => letter === LETTERS[n]) ? sorted : found.slice(0, 5)
}

/** Options end before a line at which `isBreak` tells that something else begins. */
export function piecesOf(lines: string[], isBreak: (line: string) => boolean, isLoose = false) {
  const marks = lines.map(marksIn)
  const loose = isLoose ? looseOptions(marks) : []
  const start = Math.min(...loose.map(({ line }) => line))
  const pieces: Piece[] = []
  for (let n = 0; n < lines.length; n++) {
    const chain = loose.length > 1 ? n === start && loose : optionsAt(lines, marks, n, isBreak)
    if (!chain) {
      pieces.push({ source: lines[n]! })
      continue
    }
    const read = chain.toSorted((a, b) => (isAfter(a, b) ? 1 : -1))
    const options = new Map(read.map((mark, at) => [mark, optionOf(lines, mark, read[at + 1])]))
    const { at } = read[0]!
    const before = lines[n]!.slice(0, at).trim()
    if (before) pieces.push({ source: before })
    const end = read.at(-1)!.line
    pieces.push({
      source: [lines[n]!.slice(at), ...lines.slice(n + 1, end + 1)].filter(Boolean).join('\n'),
      options: chain.map((mark) => options.get(mark)!),
      isLettered: chain.every(({ letter }, place) => letter === LETTERS[place]),
      depth: Math.max(...read.slice(1).map(({ line }, place) => line - read[place]!.line)),
    })
    n = end
  }
  return pieces
}
