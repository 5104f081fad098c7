// Reads one question, or a few options, from text that a teacher pastes.
import type { OpsiJawaban } from '@/exams/rules'

import { marksIn, piecesOf, unstarred, type Piece } from './optionSets'

export const LETTERS = ['A', 'B', 'C', 'D', 'E'] as const

export type ParsedSoal = {
  isFullQuestion: boolean
  question: string
  options: OpsiJawaban[]
  kunciJawaban?: string
  pembahasan?: string
  /** Where the options' letters are mistyped, no letter tells the key. */
  isMistyped?: boolean
}

export const optionMarker = /^(?:[A-E][.)\]:-]|\([A-E]\)|\[[A-E]\])\s+/i
export const questionStart = /^(?:soal\s*(?:no\.?)?\s*\d+\s*[:.-]?|\d{1,3}[.)](?:\s|$|(?=\p{L})))\s*/iu
const numberLabel = /^(?:soal\s*(?:no\.?)?\s*\d+\s*[:.-]?|\d+[.)\]:-]\s|\d{1,3}[.)](?=\p{L}))\s*/iu
const listMarker = /^(?:[A-E1-5][.)\]:-]|\([A-E1-5]\)|[•●▪◦*-])\s+/i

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
    .replace(/^[ \t]*\**(?:no\.?|nomor)[ \t]*(\d{1,3})[ \t]*[:.]?\**[ \t]*$/gim, 'Soal $1')
    .replace(/^[ \t]*[-•●○][ \t]+(?=(?:\*\*)?[A-E][.)])/gim, '')
    .replace(/^[ \t]*(?:\*\*(\(?[A-E][.)].*\S)|(\(?[A-E][.)][ \t]+)\*\*(.*\S))\*\*[ \t]*$/gim, '*$1$2$3')
    .replace(/(?<![\w*])\*\*(?=\S)(.*?\S)\*\*(?![\w*])/g, '$1')
    // A tick behind an option marks the key, unless the options themselves are ticks and crosses.
    .replace(/^[ \t]*([A-E][.)][ \t](?:(?![✅❌✔✖✓✗☑]).)*[^\s✅❌✔✖✓✗☑])[ \t]*[✅✔✓☑]\uFE0F?[ \t]*$/gimu, '*$1')
    // The key may stand behind the last option, in its line.
    .replace(
      /(?<!kunci|correct)[ \t]+(?=\(?(?:kunci(?:\s+jawaban)?|jawaban|(?:correct\s+)?answer)\s*[:=]\s*\(?[A-E](?:\W*$|[.)]\s))(?<=(?:^|\s)[A-E][.)]\s.*\S[ \t]+)/gim,
      '\n',
    )

/** In a table the key stands in a cell of its own, behind the last option. */
function withoutKeyColumn(text: string) {
  const isTable = /^[ \t]*No\.?\t.*(?:soal|pertanyaan)/im.test(text)
  return (isTable ? text.replace(/^([ \t]*\d{1,3})\t(?=\S{2})/gm, '$1.\t') : text).replace(
    /^([ \t]*[B-Eb-e][.)]\s.*\S)(?<!\s[A-Ea-e][.)])[ ]*\t[ ]*([A-E])[ \t\d]*$(?=\s*(?:\d{1,3}[.)]\s|(?![^])))/gm,
    '$1\nKunci: $2',
  )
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

/** `C tiga` or `C, tiga` between the options B and D lacks its point. */
function withPoints(lines: string[]) {
  const isOption = (code: number, line = '') => /^[A-E][.)]/i.test(line) && line.charCodeAt(0) === code
  return lines.map((line, n) => {
    const [, letter = '', text] = /^([B-D])(?:\s*[.,;:]\s*|\s+)(\S.*)$/i.exec(line) ?? []
    const code = letter.charCodeAt(0)
    const isBetween =
      text &&
      isOption(code - 1, lines.slice(0, n).findLast(Boolean)) &&
      isOption(code + 1, lines.slice(n + 1).find(Boolean))
    return isBetween && !optionMarker.test(line) ? `${letter}. ${text}` : line
  })
}

/** The lines of a text, without what only its layout needs. Word has a sign of its own for a new line in a paragraph. */
export function cleanLines(text: string) {
  const lines = withoutKeyColumn(withoutMarkup(text.replace(/[\v\u2028]/g, '\n'))).split(/\r\n?|\n/)
  return withPoints(withIndents(lines).map((line) => line.trim()))
}

const answerLabel =
  /^\W*(?:kunci(?:\s*jawaban)?|jawab(?:an(?:nya)?)?(?:\s+(?:yang\s+)?(?:benar|tepat))?|jwb|(?:correct\s+)?answer|ans|key)\b\.?(?:\s+adalah)?(?:\s*[:=-]\s*(.*)|\s+(\(?[A-E](?:\W*$|[.)]\s.*)))$/i
const explanationLabel = /^\W*(?:pembahasan|penjelasan|explanation)(?:\s*[:=-]\s*(.*)|)$/i
export const isNote = (line: string) => answerLabel.test(line) || explanationLabel.test(line)

const plain = (text: string) => text.toLowerCase().replace(/^[\s(]+|[\s.)]+$/g, '')
/** `B, C, A` may be the keys of three questions. */
const severalLetters = /^[a-e](?:\s*[,/]\s*[a-e]|(?:\s*,\s*[a-e])*\s*,?\s*(?:(?:dan|atau)\b|&)\s*[a-e])+$/

/** `Jawaban: Benar` names the key by its option's text, and is no B. Several letters are no key. */
function letterOf(answer: string, texts: string[]) {
  const given = plain(answer)
  if (severalLetters.test(given)) return undefined
  const named = /^[a-e]$/.test(given) ? -1 : texts.findIndex((text) => plain(text) === given)
  return LETTERS[named] ?? /^[a-e]/.exec(given)?.[0].toUpperCase()
}

/** The key and the worked answer in the lines behind a question's options, and what stands before them. */
export function notesIn(lines: string[], texts: string[]) {
  const first = lines.findIndex(isNote)
  const rest = first < 0 ? lines : lines.slice(0, first)
  const notes = lines.slice(rest.length)
  // The last option may go on in lines of its own.
  const whole = texts.map((text, n) => (n < texts.length - 1 ? text : [text, ...rest].join(' ').trim()))
  const keys = new Set<string>()
  const told: string[] = []
  let isAwaited = false
  for (const line of notes.filter(Boolean)) {
    const answer = answerLabel.exec(line)
    const isBelow: boolean = isAwaited && /^\W*[A-E]\b/i.test(line)
    const given: string | undefined = answer ? (answer[1] ?? answer[2] ?? '') : isBelow ? line : undefined
    isAwaited = given === ''
    // The rest of a key that names its option, or a page's number.
    if (!answer && !told.length && (/^\d{1,3}$/.test(line) || whole.some((text) => text.endsWith(` ${line}`)))) continue
    if (given === undefined) told.push(explanationLabel.test(line) ? (explanationLabel.exec(line)![1] ?? '') : line)
    else if (given) {
      const key = letterOf(given, whole)
      if (key) keys.add(key)
      else told.push(`Kunci: ${given}`)
    }
  }
  return {
    rest,
    // Two of them mean that another question's text is among the notes.
    kunciJawaban: keys.size === 1 ? [...keys][0] : undefined,
    pembahasan: told.join(' ').trim() || undefined,
  }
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

export const isBreak = (line: string) => questionStart.test(line) || isNote(line)

/** Of what is to be read before a question. */
export const introduction =
  /^(?:uraian|ess?a[iy]|isian)\b|\b(?:soal|nomor|teks|bacaan|wacana|kutipan|perhatikan|cermati|bacalah|simak(?:lah)?|text|read|questions?)\b/i

/**
 * The last options are the question's own: speakers, steps or given values stand before them. But what is to be read for the
 * next question may stand behind them.
 */
export function placeOfOptions(pieces: Piece[]) {
  let own = -1
  for (const [n, { source, options }] of pieces.entries()) {
    if (own >= 0 && isNote(source)) return own
    const isNext = own >= 0 && pieces.slice(own + 1, n).some((piece) => introduction.test(piece.source))
    if (options && !(isNext && options.length < 3)) own = n
  }
  return own
}

const textOf = (pieces: Piece[]) => pieces.map(({ source }) => source).join('\n')

/** Where the question itself comes last, what is lettered above it are speakers or given values. */
export const isAsking = (line = '') => !/^\p{Ll}/u.test(line) && /(?:[?!]|\.{3}|…)$/.test(line)

/** The key may be told before the options, too, but not by what somebody answers in a dialogue. */
export const isKeyAbove = (line: string) => /^kunci\b.*[:=]\s*[A-E]$/i.test(line)

export function questionOf(pieces: Piece[]): ParsedSoal {
  const place = placeOfOptions(pieces)
  const { options = [], isLettered } = pieces[place] ?? {}
  const texts = options.map(({ text }) => text)
  const { rest, ...notes } = notesIn(
    pieces.slice(place + 1).map(({ source }) => source),
    texts,
  )
  const lines = rest.filter(Boolean)
  if (!options.length || isAsking(lines.at(-1))) {
    return { ...notes, isFullQuestion: false, question: textOf(pieces), options: [] }
  }
  const above = pieces.slice(0, place)
  const key =
    notes.kunciJawaban ??
    above
      .findLast(({ source }) => isKeyAbove(source))
      ?.source.at(-1)!
      .toUpperCase()
  const last = [texts.pop(), ...lines].join(' ')
  texts.push(unstarred(last))
  const starred = last === texts.at(-1) ? options.findLastIndex(({ isKey }) => isKey) : options.length - 1
  return {
    isFullQuestion: true,
    question: textOf(above.filter(({ source }) => !isKeyAbove(source))).trim(),
    options: lettered(texts),
    kunciJawaban: LETTERS[starred] ?? (isLettered ? key : undefined),
    pembahasan: notes.pembahasan,
    isMistyped: !isLettered,
  }
}

/** A question that stands alone. Its options may be in no order. */
export function readQuestion(lines: string[]) {
  const read = questionOf(piecesOf(lines, isNote))
  return read.isFullQuestion || isAsking(lines.findLast((line) => line && !isNote(line)))
    ? read
    : questionOf(piecesOf(lines, isNote, true))
}

export function parseSoalText(text?: string | null): ParsedSoal | null {
  const [first = '', ...others] = cleanLines(text ?? '').filter(Boolean)
  if (!text || [first, ...others].every((line) => !line || isNote(line))) return null
  const lines = [first.replace(numberLabel, ''), ...others].filter(Boolean)
  const read = readQuestion(lines)
  const isFullQuestion = read.isFullQuestion && !!read.question
  const question = released(isFullQuestion ? read.question : lines.join('\n'))
  return { ...read, isFullQuestion, question, options: isFullQuestion ? read.options : [] }
}

/** Behind an option only later ones follow. */
export function splitInlineOptions(line: string) {
  const marks = marksIn(line).filter(({ letter }, n, all) => all.slice(0, n).every((one) => one.letter < letter))
  if (marks.length < 2) return [line]
  return linesOf([0, ...marks.map(({ at }) => at)].map((at, n) => line.slice(at, marks[n]?.at)).join('\n'))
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

function optionTexts(text: string) {
  const all = cleanLines(text).filter(Boolean)
  const [first, ...others] = piecesOf(all, () => false)
  const options = first?.options?.map((option) => option.text)
  if (options) return [...options.slice(0, -1), [options.at(-1), ...others.map(({ source }) => source)].join(' ')]
  const lines = all.length === 1 ? splitInlineOptions(all[0]!) : all
  if (lines.length > 1 && !isList(lines)) return lines
  return joinWrapped(lines, (line) => listMarker.test(line)).map((line) => line.replace(listMarker, ''))
}

/** One option a line, from the option at `startIndex` on. */
export function splitOptionLines(text: string, startIndex = 0) {
  const texts = optionTexts(text)
  const isMulti = texts.length > 1
  const items = texts
    .map((line, n) => ({ index: startIndex + n, kode: LETTERS[startIndex + n] ?? 'A', text: released(line).trim() }))
    .filter(({ index }) => !isMulti || index < 5)
  return { isMulti, items }
}
