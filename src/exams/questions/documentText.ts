// Cuts a document's text, or a printed online form, into questions.
import type { OpsiJawaban, SoalBody } from '@/exams/rules'

import {
  lettered,
  LETTERS,
  lineEnd,
  linesOf,
  optionMarker,
  parseSoalText,
  splitInlineOptions,
  withoutNotes,
  type ParsedSoal,
} from './pastedText'

/** A question that waits to be checked and imported. */
export type PuzzleCard = Omit<SoalBody, 'jenis_soal' | 'pembahasan'> & {
  tempId: string
  selected: boolean
  pembahasan: string
  raw_source_block: string
  /** What to look at before the import. Whoever chooses a key has looked. */
  doubt?: string
}

const questionStart = /^(?:soal\s*(?:no\.?)?\s*\d+\s*[:.-]?|\d{1,3}[.)](?=\s|\p{L}))\s*/iu
const bullet = /^[○◯●•oO]\s+/
const choiceMarker = /^(?:tandai\s+satu\s+oval\s+saja|mark\s+only\s+one\s+oval)\.?$/i
const pointsLine = /^(?:\d{1,3}[.)]?\s*)?\d+\s*(?:poin|points?)$/i
const bareNumber = /^\d{1,3}[.)]$/
const noise = [
  /^(?:konten ini tidak dibuat atau didukung oleh|this content is neither created nor endorsed by) google\.?$/i,
  /^google\s+(?:formulir|forms)$/i,
  /^\*\s*(?:menunjukkan pertanyaan yang wajib diisi|indicates required question)?$/i,
  /^(?:halaman \d+ dari|page \d+ of) \d+$/i,
  /^https?:\/\/docs\.google\.com\/forms\//i,
]

const isNoise = (line: string) => noise.some((pattern) => pattern.test(line))
const isOptionLine = (line: string) => optionMarker.test(line.replace(bullet, '')) || /^[A-E][.)]/i.test(line)
const isMarker = (line: string) => choiceMarker.test(line)

export function normalizeImportOptions(options: Partial<OpsiJawaban>[]): OpsiJawaban[] {
  return LETTERS.map((kode) => {
    const given = options.findLast((option, n) => (option.kode?.toUpperCase() || LETTERS[n] || 'A') === kode)
    return { kode, teks: given?.teks?.trim() ?? '', gambar_url: given?.gambar_url ?? null }
  })
}

export const emptyImportOptions = () => normalizeImportOptions([])

export const cleanImportedQuestionText = (text: string) =>
  linesOf(text)
    .filter((line) => !pointsLine.test(line) && !bareNumber.test(line) && !isNoise(line))
    .join('\n')
    .replace(questionStart, '')
    .replace(/[ \t]*\*+$/gm, '')
    .replace(/\(\d+\s*(?:poin|points?)\)$/i, '')
    .replace(/[\s*]+\d+\s*(?:poin|points?)$/i, '')
    .trim()

/** What has words behind it is a key with its option's text, or, after the key of that number, an essay's answer. */
function numberedKeysIn(text: string) {
  const found = [
    ...text.matchAll(/(?<=^|[\s,;|])(\d{1,3})\s*[.):= \t-]\s*\(?([A-E])\)?(?=$|[\s,;|]|\.([ \t]*(?!\d+[.)])\S)?)/gim),
  ].map(([, number, letter, words]) => ({ number: Number(number), letter: letter!.toUpperCase(), words }))
  const bare = found.filter(({ words }) => !words)
  const others = found.filter(({ words, number }) => words && bare.every((key) => key.number !== number))
  // The last one counts.
  return [...others.reverse(), ...bare].flatMap(({ number, letter }) => (number ? [[number, letter] as const] : []))
}

/** `1. B 2) C 3=(A)`, or letters alone, one for each question. */
export function parseAnswerKeyList(text: string): Record<number, string> {
  const pairs = numberedKeysIn(text)
  if (pairs.length) return Object.fromEntries(pairs)
  const letters = text
    .toUpperCase()
    .replace(/[().]/g, '')
    .split(/[\s,;|]+/)
  return Object.fromEntries(letters.filter((piece) => /^[A-E]$/.test(piece)).map((letter, n) => [n + 1, letter]))
}

/** How many of the lines between two markers are the first question's options. The rest begin the next question. */
function optionLineCount(tail: string[]) {
  const filled = tail.flatMap((line, n) => (line ? n : []))
  const other = filled.find((n) => !isOptionLine(tail[n]!)) ?? tail.length
  const lastOption = filled.findLast((n) => n < other)
  if (lastOption !== undefined) return lastOption + 1
  const points = tail.findIndex((line) => pointsLine.test(line))
  const next = tail.findIndex((line) => questionStart.test(line) || bareNumber.test(line) || line.endsWith('*'))
  if (next >= 2 && (points < 0 || next < points)) return next
  if (points >= 3) return points - 1
  return filled.length >= 3 ? filled[Math.min(4, filled.length - 2)]! + 1 : tail.length
}

/** Under each question, a printed form tells to mark one oval. */
export function splitGoogleFormBlocks(text: string) {
  const lines = text
    .split(lineEnd)
    .map((line) => line.trim())
    .filter((line) => !isNoise(line))
  const markers = lines.flatMap((line, n) => (isMarker(line) ? n : []))
  let start = 0
  return markers.map((marker, n) => {
    const isLast = n === markers.length - 1
    const tail = lines.slice(marker + 1, markers[n + 1])
    const own = isLast ? tail : tail.slice(0, optionLineCount(tail))
    const options = own.filter(Boolean).slice(0, isLast ? 7 : 6)
    const block = [...lines.slice(start, marker + 1).filter(Boolean), ...options].join('\n')
    start = marker + 1 + own.length
    return block
  })
}

/** A whole question with its five options, or nothing. */
export function parseImportBlock(block: string): ParsedSoal | null {
  const all = linesOf(block).filter((line) => !isNoise(line))
  const marker = all.findIndex(isMarker)
  if (marker > 0) {
    const { lines, ...notes } = withoutNotes(all.slice(marker + 1))
    const texts = lines.map((line) => line.replace(bullet, '').replace(optionMarker, ''))
    if (texts.length >= 2) {
      const question = cleanImportedQuestionText(all.slice(0, marker).join('\n'))
      return { ...notes, isFullQuestion: true, question, options: normalizeImportOptions(lettered(texts)) }
    }
  }
  const parsed = parseSoalText(all.join('\n'))
  return parsed?.isFullQuestion ? { ...parsed, options: normalizeImportOptions(parsed.options) } : null
}

const textFor = /\b(?:untuk|berikut|for|following|answer)\b.*?\b(?:soal|nomor|no|questions?|numbers?)\b\D*(\d.*)/i

/** Above the questions that it names may stand a text: "Bacalah teks berikut untuk soal nomor 4 dan 5!" */
function moveTexts(groups: string[][]) {
  const named = (line: string) => textFor.exec(line)?.[1]?.match(/\d+/g)?.map(Number) ?? []
  for (const [n, group] of groups.entries()) {
    const first = numberIn(groups[n + 1]?.[0] ?? '')
    const options = group.findIndex(isOptionLine)
    const at = group.findIndex((line, place) => place > options && named(line)[0] === first)
    if (at < 0) continue
    // The line may also name a year.
    const last = Math.max(...named(group[at]!).filter((number) => number < first + 10))
    const text = group.splice(at).join('\n').trim()
    for (const below of groups.slice(n + 1, n + 2 + last - first)) {
      below[0] = below[0]!.replace(questionStart, (label) => `${label}${text}\n`)
    }
  }
}

function blocksOf(body: string) {
  const lines = body.split('\n').map((line) => line.trim())
  if (lines.some(isMarker)) return splitGoogleFormBlocks(body)
  const all = lines.flatMap(splitInlineOptions)
  const hasOptions = all.some(isOptionLine)
  const groups: string[][] = [[]]
  for (const line of all) {
    // Before its options, a question may number its own statements.
    const group = groups.at(-1)!
    const isInside = hasOptions && groups.length > 1 && !group.some(isOptionLine)
    // Numbered instructions stand before the first one.
    const isFirst = groups.length === 2 && numberIn(line) === 1 && group.some((above) => numberIn(above) === 2)
    if (questionStart.test(line) && (!isInside || isFirst)) groups.push([])
    groups.at(-1)!.push(line)
  }
  moveTexts(groups)
  const filled = (blocks: string[]) => blocks.map((block) => block.trim()).filter(Boolean)
  const numbered = filled(groups.map((group) => group.join('\n')))
  return numbered.length <= 1 && lines.includes('') ? filled(body.split(/\n{2,}/)) : numbered
}

export function doubtAbout(parsed: ParsedSoal | null, key: string, isKeyFound: boolean) {
  if (parsed?.isUnclear) return 'Opsi atau kunci tidak jelas'
  return isKeyFound ? undefined : `Kunci belum dipilih, diisi ${key}`
}

/** The number that a question has in its document. */
const numberIn = (block: string) => Number(/^(?:soal\s*)?(?:no\.?\s*)?(\d{1,3})[.):]/i.exec(block)?.[1] ?? 0)

export function parseSoalDocument(source: string, startNumber = 1) {
  const text = source.replace(lineEnd, '\n').trim()
  const heading =
    /\n[ \t]*(?:KUNCI(?:\s+JAWABAN[\p{L} ]*)?|DAFTAR\s+KUNCI|ANSWER\s+KEY)[ \t]*:?[ \t]*(?:\n|(?=1[.)=]))/iu.exec(text)
  const end = heading ? text.slice(heading.index + heading[0].length) : ''
  const listed = parseAnswerKeyList(end)
  // Where options follow, that was the key of one question.
  const hasKeyList = heading && Object.keys(listed).length >= 2 && !/^\s*A[.)]\s.*\s+B[.)]\s/im.test(end)
  const keys = hasKeyList ? listed : {}
  const blocks = blocksOf(hasKeyList ? text.slice(0, heading.index).trim() : text)
  const questions = blocks.map((block, n) => ({
    block,
    number: numberIn(block) || n + 1,
    parsed: parseImportBlock(block),
  }))
  const now = Date.now()
  let detectedKeysCount = 0
  const cards = questions.map(({ block, number, parsed }, n): PuzzleCard => {
    const key = parsed?.kunciJawaban ?? keys[number] ?? keys[n + 1]
    if (key) detectedKeysCount++
    // Where a paper or its list of keys counts anew, the list does not tell whose key it names.
    const isOnlyOne =
      questions.filter((one) => one.parsed && one.number === number).length < 2 &&
      numberedKeysIn(end).every(([listedFor, letter]) => listedFor !== number || letter === key)
    const isKeyFound = !!parsed?.kunciJawaban || (!!keys[number] && isOnlyOne)
    // It may stand unseen in this one, which has no options of its own.
    const next = questions[n + 1]?.number ?? 0
    const isNextMissing = next > number + 1 || (next <= number && RegExp(`^${number + 1}[.)]`, 'm').test(block))
    return {
      tempId: `puzzle-${now}-${n}`,
      selected: true,
      nomor_urut: startNumber + n,
      konten_pertanyaan: parsed?.question ?? cleanImportedQuestionText(block),
      gambar_stimulus_url: null,
      bobot: 1,
      opsi_jawaban_json: parsed?.options ?? emptyImportOptions(),
      kunci_jawaban: key ?? 'A',
      doubt: isNextMissing ? `Nomor ${number + 1} tidak ditemukan` : doubtAbout(parsed, key ?? 'A', isKeyFound),
      pembahasan: parsed?.pembahasan ?? '',
      raw_source_block: block,
    }
  })
  const rawBlocks = blocks.map((block, n) => ({ id: `raw-blk-${now}-${n}`, index: n + 1, text: block }))
  return { cards, rawBlocks, detectedKeysCount }
}
