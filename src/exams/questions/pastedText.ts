// Reads one question, or a few options, from text that a teacher pastes.
import type { OpsiJawaban } from '@/exams/rules'

export const LETTERS = ['A', 'B', 'C', 'D', 'E'] as const

export type ParsedSoal = {
  isFullQuestion: boolean
  question: string
  options: OpsiJawaban[]
  kunciJawaban?: string
  pembahasan?: string
  /** Its options are not lettered A, B, C …, one is empty, or the key is only how a word begins. */
  isUnclear?: boolean
}

export const optionMarker = /^(?:[A-E][.)\]:-]|\([A-E]\)|\[[A-E]\])(?:\s+|$)/i
const numberLabel = /^(?:soal\s*(?:no\.?)?\s*\d+\s*[:.-]?|\d+[.)\]:-](?=\s|\p{L}))\s*/iu
const listMarker = /^(?:[A-E1-5][.)\]:-]|\([A-E1-5]\)|[•●▪◦*-])\s+/i
const keyLine = /^(?:kunci(?:\s*jawaban)?|jawaban|answer|ans|key)\s*[:=-]\s*\(?([A-E])(\p{L}?)/iu
const explanationLabel = /^(?:pembahasan|penjelasan|explanation)\s*[:=-]\s*/im

/** Word has a sign of its own for a new line within a paragraph. */
export const lineEnd = /\r\n?|[\n\v]/g

export const linesOf = (text: string) =>
  text
    .split(lineEnd)
    .map((line) => line.trim())
    .filter(Boolean)

export const lettered = (texts: string[]) => texts.slice(0, 5).map((teks, n) => ({ kode: LETTERS[n]!, teks }))

/** Takes the key and the worked answer, which may be several lines long, out of a question's lines. */
export function withoutNotes(all: string[]) {
  const [, key, restOfWord] = keyLine.exec(all.findLast((line) => keyLine.test(line)) ?? '') ?? []
  const others = all.filter((line) => !keyLine.test(line)).join('\n')
  const [question = '', ...explained] = others.split(explanationLabel)
  const pembahasan = explained.join('').trim()
  return {
    lines: linesOf(question),
    kunciJawaban: key?.toUpperCase(),
    pembahasan: pembahasan || undefined,
    isUnclear: !!restOfWord || linesOf(pembahasan).some(letterOf),
  }
}

/** An option may begin or end with a star, which marks it as the key. */
const unstarred = (line: string) => line.replace(/^\*\s*/, '').replace(/\s*\*$/, '')
const letterOf = (line: string) => /[A-E]/i.exec(optionMarker.exec(unstarred(line))?.[0] ?? '')?.[0].toUpperCase()

/** Behind an option stand only later ones, and behind an initial stands a name: "A. B. J. Habibie" is one. */
export function splitInlineOptions(line: string) {
  const parts = line.split(/(?<!(?:^|\s)\p{L}\.)\s+(?=[A-E][.)]\s)/iu)
  const letters = parts.flatMap((part) => /^[A-E](?=[.)]\s)/i.exec(part)?.[0].toUpperCase() ?? [])
  const isList = letters.length > 1 && letters.every((letter, n) => !n || letter > letters[n - 1]!)
  return isList ? parts : [line]
}

/** Among lettered lines, one without a letter is the rest of the option above it, and so is one that goes on in lower case. */
function joinWrapped(lines: string[]) {
  const last = lines.findLastIndex(letterOf)
  return lines.reduce<string[]>(
    (joined, line, n) =>
      last && !letterOf(line) && (n < last || /^\p{Ll}/u.test(line))
        ? joined.with(-1, `${joined.at(-1)} ${line}`)
        : [...joined, line],
    [],
  )
}

/** Two columns are read line by line: A, D, B, E, C. */
function inOrder(options: string[]) {
  const sorted = LETTERS.flatMap((letter) => options.find((line) => letterOf(line) === letter) ?? [])
  const isWhole = sorted.length === options.length && letterOf(sorted.at(-1)!) === LETTERS[sorted.length - 1]
  return isWhole && sorted[0] === options[0] ? sorted : options
}

/** For those who type no space behind a letter: "a.Jakarta". */
const spaced = (text: string) =>
  linesOf(text).some(letterOf) ? text : text.replace(/(?<=^|\s)[A-E][.)](?=\S)/gim, '$& ')

export function parseSoalText(text?: string | null): ParsedSoal | null {
  const { lines, ...notes } = withoutNotes(linesOf(spaced(text ?? '')).flatMap(splitInlineOptions))
  if (!text || !lines.length) return null
  const unlabelled = (question: string) => question.trim().replace(numberLabel, '').trim()
  const whole = (question: string, options: string[]) => {
    const texts = options.map((line) => unstarred(line).replace(optionMarker, '').trim())
    const starred = options.slice(0, 5).findLastIndex((line) => line !== unstarred(line))
    return {
      isFullQuestion: true,
      question: unlabelled(question),
      // What stands below the last option is seen there, and so is not lost.
      options: lettered(texts.length > 5 ? [...texts.slice(0, 4), texts.slice(4).join(' ')] : texts),
      kunciJawaban: LETTERS[starred] ?? notes.kunciJawaban,
      pembahasan: notes.pembahasan,
      isUnclear:
        notes.isUnclear ||
        texts.includes('') ||
        options.some((line, n) => !LETTERS[n] || letterOf(line) !== LETTERS[n]) ||
        linesOf(question).some(letterOf),
    }
  }

  // Before them may stand a dialogue of A and B, or a line that begins with "A. Yani".
  const lastA = lines.findLastIndex((line) => letterOf(line) === 'A')
  const first = lines.slice(lastA + 1).some(letterOf) ? lastA : lines.findIndex(letterOf)
  const listed = first > 0 ? inOrder(joinWrapped(lines.slice(first))) : []
  if (listed.length > 1) return whole(lines.slice(0, first).join('\n'), listed)

  const running = lines.join('\n')
  const start = running.search(/\bA[.)\]:-]\s/i)
  const inline = running.slice(start).split(/\b(?=[A-E][.)\]:-]\s)/i)
  if (start > 0 && inline.length > 1) {
    return whole(
      running.slice(0, start),
      inline.map((option) => option.trim()),
    )
  }
  return { ...notes, isFullQuestion: false, question: unlabelled(text), options: [] }
}

/** One option a line, from the option at `startIndex` on. */
export function splitOptionLines(text: string, startIndex = 0) {
  const given = linesOf(text)
  const isInline = given.length === 1 && /\b[A-E][.)]\s.+\s[B-E][.)]\s/i.test(given[0]!)
  const lines = isInline ? linesOf(text.replace(/\b(?=[A-E][.)]\s)/gi, '\n')) : given
  const isMulti = lines.length > 1
  const items = lines
    .map((line, n) => ({ index: startIndex + n, text: line.replace(listMarker, '').trim() }))
    .filter(({ index }) => !isMulti || index < 5)
    .map((item) => ({ ...item, kode: LETTERS[item.index] ?? 'A' }))
  return { isMulti, items }
}
