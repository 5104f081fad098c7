// Reads one question, or a few options, from text that a teacher pastes.
import type { OpsiJawaban } from '@/exams/rules'

export const LETTERS = ['A', 'B', 'C', 'D', 'E'] as const

export type ParsedSoal = {
  isFullQuestion: boolean
  question: string
  options: OpsiJawaban[]
  kunciJawaban?: string
  pembahasan?: string
}

export const optionMarker = /^(?:[A-E][.)\]:-]|\([A-E]\)|\[[A-E]\])\s+/i
export const numberLabel = /^(?:soal\s*(?:no\.?)?\s*\d+\s*[:.-]?|\d+[.)\]:-]\s)\s*/i
const listMarker = /^(?:[A-E1-5][.)\]:-]|\([A-E1-5]\)|[•●▪◦*-])\s+/i
/** Without a colon, only a letter of its own is a key: "Jawaban yang benar adalah bahwa ..." is not. */
const keyLine =
  /^(?:(?:kunci\s*)?jawaban(?:nya|\s+(?:yang\s+)?(?:benar|tepat))?|kunci|(?:correct\s+)?answer|ans|key)(?:(?:\s+adalah)?\s*[:=-]\s*\(?|(?:\s+adalah)?\s+\(?(?=[A-E](?:\W*$|\.\s)))([A-E])/i
const explanationLine = /^(?:pembahasan|penjelasan|explanation)\s*[:=-]\s*(.+)/i

export const linesOf = (text: string) =>
  text
    .split(/\r\n?|\n/)
    .map((line) => line.trim())
    .filter(Boolean)

/** Stands for a blank that begins a line, where trimming must leave it. */
const HELD = '\u2800'
export const released = (text: string) => text.replaceAll(HELD, ' ')

export const lettered = (texts: string[]) =>
  texts.slice(0, 5).map((teks, n) => ({ kode: LETTERS[n]!, teks: released(teks) }))

/** Where a copied text marks what is bold, a bold option is the key, as one with an asterisk is. */
const withoutMarkup = (text: string) =>
  text
    // Headings and the rules between questions. A single # begins a comment in code.
    .replace(/^[ \t]*(?:#{2,6}[ \t]+|-{3,}[ \t]*$)/gm, '')
    .replace(/^[ \t]*[-•●○][ \t]+(?=(?:\*\*)?[A-E][.)])/gim, '')
    .replace(/^[ \t]*(?:\*\*([A-E][.)][ \t].*\S)|([A-E][.)][ \t]+)\*\*(.*\S))\*\*[ \t]*$/gim, '*$1$2$3')
    .replace(/(?<![\w*])\*\*(?=\S)(.*?\S)\*\*(?![\w*])/g, '$1')
    // A tick behind an option marks the key, unless the options themselves are ticks and crosses.
    .replace(/^[ \t]*([A-E][.)][ \t](?:(?![✅❌✔✖✓✗☑]).)*[^\s✅❌✔✖✓✗☑])[ \t]*[✅✔✓☑]\uFE0F?[ \t]*$/gimu, '*$1')
    // The key may stand behind the last option, in its line.
    .replace(
      /(?<!kunci|correct)[ \t]+(?=\(?(?:kunci(?:\s+jawaban)?|jawaban|(?:correct\s+)?answer)\s*[:=]\s*\(?[A-E](?:\W*$|[.)]\s))(?<=(?:^|\s)[A-E][.)]\s.*\S[ \t]+)/gim,
      '\n',
    )
    // "✅ Jawaban: B" and "(Jawaban: B)" are notes, too: students would read them in the last option.
    .replace(
      /^[^\p{L}\p{N}\n]+(?=(?:kunci|jawaban|correct answer|answer|pembahasan|penjelasan|explanation)\b.{0,20}?(?::|\b[A-E]\W*$))/gimu,
      '',
    )
    // In columns "(A)" is read as "A." is: inside an option's own text it may be a name for something.
    .replace(/^[ \t]*\([A-E]\)[ \t].*(?:\t| {2})\([A-E]\)[ \t].*$/gim, (line) =>
      line.replace(/(^[ \t]*|\t| {2})\(([A-E])\)(?=[ \t])/gi, '$1$2.'),
    )

/** In a table the key stands in a cell of its own, behind the last option. */
function withoutKeyColumn(text: string) {
  const isTable = /^[ \t]*No\.?\t.*(?:soal|pertanyaan)/im.test(text)
  return (isTable ? text.replace(/^([ \t]*\d{1,3})\t(?=\S{2})/gm, '$1.\t') : text).replace(
    /^([ \t]*[B-Eb-e][.)]\s.*\S)(?<!\s[A-Ea-e][.)])[ ]*\t[ ]*([A-E])[ \t\d]*$(?=\s*(?:\d{1,3}[.)]\s|(?![^])))/gm,
    '$1\nKunci: $2',
  )
}

const answerLine = /^\W*(?:kunci(?:\s*jawaban)?|jawab(?:an)?|jwb|answer)\.?\s*[:=]\s*(\S.*)/i
/** `B, C, A` may be the keys of three questions. */
const severalLetters = /^[a-e](?:\s*[,/]\s*[a-e]|(?:\s*,\s*[a-e])*\s*,?\s*(?:dan\b|&)\s*[a-e])$/
const plain = (text: string) => text.toLowerCase().replace(/[\s.)]+$/, '')

/** `Jawaban: Benar` names the key by its option's text, and is no B. Several letters are no key. */
function withLetterKeys(lines: string[]) {
  let options: string[] = []
  return lines.map((line, n) => {
    const found = splitInlineOptions(line.trim()).filter((part) => optionMarker.test(part))
    if (found.length) {
      options = letterOf(found[0]!) === 'A' ? found : [...options, ...found]
      return line
    }
    const answer = plain(answerLine.exec(line)?.[1] ?? '')
    // An answer in the next question's dialogue is none to this one.
    if (numberLabel.test(line.trim()) || (!answer && line.trim() && !lines[n - 1]?.trim())) options = []
    if (severalLetters.test(answer)) return `Pembahasan: Kunci ${answer.toUpperCase()}`
    const isLetter = /^[a-e](?:[.)]\s|$)/.test(answer)
    const named = isLetter ? answer : options.find((option) => plain(option.replace(optionMarker, '')) === answer)
    return answer && named ? `Kunci: ${letterOf(named)}` : line
  })
}

/** In Python the blanks before a line tell what a loop repeats. */
function withIndents(lines: string[]) {
  const depthOf = (line: string) => line.replaceAll('\t', '    ').search(/\S|$/)
  let outer = Infinity
  return lines.map((line) => {
    const depth = depthOf(line)
    const isMarked = /^\s*\W*(?:[A-E][.)]|[a-e][.)]\s|\d{1,3}[.)])/.test(line)
    if (isMarked || (line.trim() && depth <= outer)) {
      outer = /^\s*(?:for|while|if|elif|else|def|class|try|except|finally|with)\b.*:\s*$/.test(line) ? depth : Infinity
      return line
    }
    return line.trim() && HELD.repeat(depth - outer) + line.trim()
  })
}

/** `2.Siapa` is a question's number, and `B.Bandung` an option near its neighbours, also where the blank was forgotten. */
export function withBlanks(text: string) {
  const lines = withIndents(withLetterKeys(withoutKeyColumn(withoutMarkup(text)).split(/\r\n?|\n/)))
  const places = lines.map((line) => /^[\s*]*([A-E])[.)]/i.exec(line)?.[1]!.toUpperCase().charCodeAt(0))
  return lines
    .map((line, n) => {
      const place = places[n]
      if (!place) return line.replace(/^(\s*\d{1,3}[.)])(?=\p{L})/u, '$1 ')
      const near = places.slice(Math.max(0, n - 3), n + 4)
      const isOption = near.includes(place - 1) || near.includes(place + 1) || /(\t| {2})[A-E][.)]/i.test(line)
      if (!isOption) return line
      // "C.V. Maju" begins with initials, but not where its letter is the one that is due, as in "A.Ir. Soekarno".
      const [before, after] = [places.slice(0, n).findLast(Boolean), places.slice(n + 1).find(Boolean)]
      const isFirst = after === 66 || /(\t| {2})\s*B[.)]/i.test(line)
      const isDue = place === 65 ? isFirst : before === place - 1 && after !== place
      const glued = isDue ? /^([\s*]*[A-E][.)])(?=\S)/i : /^([\s*]*[A-E][.)])(?=\S)(?!\p{L}{1,2}\.)/iu
      return line
        .replace(glued, '$1 ')
        .replace(/((?<!(?:^|[\s*])[A-E][.)]\s*)(?:\t| {2})[\s*]*[A-E][.)])(?=\S)/gi, '$1 ')
    })
    .join('\n')
}

/** What it tells may stand below it. */
const noteLabel = /^(?:kunci\s*jawaban|kunci|jawaban|answer|pembahasan|penjelasan|explanation)\s*:$/i
export const isNote = (line: string) => [keyLine, explanationLine, noteLabel].some((pattern) => pattern.test(line))

/** Takes the key and the worked answer out of a question's lines. */
export function withoutNotes(all: string[]) {
  const last = (pattern: RegExp) => all.flatMap((line) => pattern.exec(line)?.[1] ?? []).at(-1)
  return {
    lines: all.filter((line) => !isNote(line)),
    kunciJawaban: last(keyLine)?.toUpperCase(),
    pembahasan: last(explanationLine),
  }
}

/** A letter that follows another at once is an initial, as in "E. A. Yani", "R. A. Kartini" or "K.H. A. Dahlan". */
const inlineMarker = /(?<=^|\s)(?<!(?:(?:^|\s)[A-Ea-e][.)]|(?:^|[\s.])[A-Z]\.)\s+)(?=[A-Ea-e][.)]\s)/g

export function splitInlineOptions(line: string) {
  // Behind an option only later ones follow.
  let last = optionMarker.test(line) ? '' : undefined
  const parts = line.replace(inlineMarker, (_, place: number) => {
    const letter = line[place]!.toUpperCase()
    if (last !== undefined && letter <= last) return ''
    if (last !== undefined) last = letter
    return '\n'
  })
  return parts.split('\n').length > 2 ? linesOf(parts) : [line]
}

/** An option may itself be an asterisk, as the sign that multiplies. */
const unstarred = (line: string) => line.replace(/^\*\s*/, '').replace(/(?<!^\W?[A-E]\W\s*)\s?\*$/i, '')

const letterOf = (line: string) => /[A-E]/i.exec(unstarred(line))?.[0].toUpperCase() ?? ''

/** Options may stand in columns. Their letters tell their order, if they are A, B, C and so on: a key goes by them. */
function byLetter(options: string[]) {
  const sorted = options.flatMap(splitInlineOptions).sort((a, b) => letterOf(a).localeCompare(letterOf(b)))
  return sorted.every((line, n) => letterOf(line) === LETTERS[n]) ? sorted : options
}

/** An unmarked line between marked ones is the rest of an option that was too long for its line. */
export function joinWrapped(lines: string[], isMarked: (line: string) => boolean) {
  const [first, last] = [lines.findIndex(isMarked), lines.findLastIndex(isMarked)]
  const joined: string[] = []
  for (const [n, line] of lines.entries()) {
    joined.push(n > first && n < last && !isMarked(line) ? `${joined.pop()} ${line}` : line)
  }
  return joined
}

/**
 * The first and the last line of the options. What else is lettered, such as a dialogue or given values before them, or a
 * notice for the next question after them, is shorter or comes first.
 */
export function placeOfOptions(lines: string[], isMarked: (line: string) => boolean) {
  const starts = lines.flatMap((line, n) => (isMarked(line) && letterOf(line) === 'A' ? n : []))
  const runs = starts.map((start, n) => {
    const run = lines.slice(start, starts[n + 1])
    const letters = run.filter(isMarked).flatMap(splitInlineOptions).map(letterOf).sort()
    const count = letters.every((letter, at) => letter === LETTERS[at]) ? letters.length : 0
    return { first: start, last: start + run.findLastIndex(isMarked), count }
  })
  const found = runs.findLast(({ count }) => count > 2) ?? (runs[1] && runs.findLast(({ count }) => count > 1))
  return found ?? { first: lines.findIndex(isMarked), last: lines.findLastIndex(isMarked) }
}

export function parseSoalText(text?: string | null): ParsedSoal | null {
  const { lines, ...notes } = withoutNotes(linesOf(withBlanks(text ?? '')))
  if (!text || !lines.length) return null
  const unlabelled = (question: string) => released(question.trim().replace(numberLabel, '').trim())
  const isMarked = (line: string) => optionMarker.test(unstarred(line))
  // Where the question itself comes last, what is lettered above it are speakers or given values.
  const last = lines.at(-1)!
  const isAskedLast =
    !isMarked(last) && !/^\p{Ll}/u.test(last) && splitInlineOptions(last).length < 2 && /(?:[?!]|\.{3}|…)$/.test(last)
  if (isAskedLast) return { ...notes, isFullQuestion: false, question: unlabelled(text), options: [] }

  const { first } = placeOfOptions(lines, isMarked)
  const joined = first > 0 ? joinWrapped(lines.slice(first), isMarked) : []
  const end = joined.findLastIndex(isMarked) + 1
  const listed = [...byLetter(joined.slice(0, end)), ...joined.slice(end)].slice(0, 5)
  if (listed.length >= 2) {
    return {
      ...notes,
      isFullQuestion: true,
      question: unlabelled(lines.slice(0, first).join('\n')),
      options: lettered(listed.map((line) => unstarred(line).replace(optionMarker, '').trim())),
      kunciJawaban: LETTERS[listed.findLastIndex((line) => line !== unstarred(line))] ?? notes.kunciJawaban,
    }
  }

  const running = lines.join('\n')
  const start = running.search(/\bA[.)\]:-]\s/i)
  const inline = running.slice(start).split(/\b[A-E][.)\]:-]\s+/i)
  if (start > 0 && inline.length > 2) {
    const options = lettered(inline.slice(1).map((option) => option.trim()))
    return { ...notes, isFullQuestion: true, question: unlabelled(running.slice(0, start)), options }
  }
  return { ...notes, isFullQuestion: false, question: unlabelled(text), options: [] }
}

/** Markers follow one another. Others are what an option says itself, as "(1) dan (3)" or "B. J. Habibie" does. */
function isList(lines: string[]) {
  const markOf = (line: string) =>
    listMarker
      .exec(line)?.[0]
      .replace(/[^A-E1-5]/gi, '')
      .toUpperCase()
  const marks = lines.flatMap((line) => markOf(line) ?? [])
  const isNext = (mark: string, n: number) => !n || !mark || mark.charCodeAt(0) === marks[n - 1]!.charCodeAt(0) + 1
  // The first may have been left out of what was copied.
  return marks.length > 1 && lines.slice(0, 2).some((line) => listMarker.test(line)) && marks.every(isNext)
}

/** One option a line, from the option at `startIndex` on. */
export function splitOptionLines(text: string, startIndex = 0) {
  // The sign of the key would tell it to the students.
  let lines = linesOf(withBlanks(text)).map((line) => line.replace(/^\*\s*(?=[A-E][.)]\s)/i, ''))
  if (lines.length === 1) lines = splitInlineOptions(lines[0]!)
  if (lines.every((line) => optionMarker.test(line))) lines = byLetter(lines)
  const isMulti = lines.length > 1
  const isMarked = (line: string) => listMarker.test(line)
  const items = (
    !isMulti || isList(lines) ? joinWrapped(lines, isMarked).map((line) => line.replace(listMarker, '')) : lines
  )
    .map((line, n) => ({ index: startIndex + n, kode: LETTERS[startIndex + n] ?? 'A', text: released(line).trim() }))
    .filter(({ index }) => !isMulti || index < 5)
  return { isMulti, items }
}
