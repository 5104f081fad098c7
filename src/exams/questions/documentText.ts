// Cuts a document's text, or a printed online form, into questions.
import type { OpsiJawaban, SoalBody } from '@/exams/rules'

import { findKeys, listedKeys, type Key } from './answerKeys'
import { marksIn, piecesOf, type Piece } from './optionSets'
import {
  cleanLines,
  introduction,
  isAsking,
  isKeyAbove,
  isNote,
  joinWrapped,
  lettered,
  LETTERS,
  linesOf,
  notesIn,
  optionMarker,
  placeOfOptions,
  questionOf,
  questionStart,
  readQuestion,
  released,
  type ParsedSoal,
} from './pastedText'

/** A question that waits to be checked and imported. */
export type PuzzleCard = Omit<SoalBody, 'jenis_soal' | 'pembahasan'> & {
  tempId: string
  selected: boolean
  pembahasan: string
  raw_source_block: string
  /** The source tells no key. Until somebody chooses one, it is the usual A. */
  isKeyGuessed?: boolean
  /** What the check of an import found odd about its text. */
  doubt?: string
  isKeyDoubtful?: boolean
}

export const isFilled = ({ teks, gambar_url }: OpsiJawaban) => !!teks.trim() || !!gambar_url

/** Of a card that may be imported as it is, but wants a look. */
export const isDoubtful = (card: PuzzleCard) => isImportCardReady(card) && !!(card.doubt || card.isKeyDoubtful)

export function isImportCardReady({ konten_pertanyaan, opsi_jawaban_json, kunci_jawaban }: PuzzleCard) {
  const filled = opsi_jawaban_json.filter(isFilled)
  return !!konten_pertanyaan.trim() && filled.length >= 2 && filled.some(({ kode }) => kode === kunci_jawaban)
}

const numberIn = (line: string) => Number(/\d+/.exec(line)?.[0])
const bullet = /^[○◯●•oO]\s+/
const choiceMarker = /^(?:tandai\s+satu\s+oval\s+saja|mark\s+only\s+one\s+oval)\.?$/i
const pointsLine = /^(?:\d{1,3}[.)]?\s*)?\d+\s*(?:poin|points?)$/i
const bareNumber = /^\d{1,3}[.)]$/
const noise = [
  /^(?:konten ini tidak dibuat atau didukung oleh|this content is neither created nor endorsed by) google\.?$/i,
  /^google\s+(?:formulir|forms)$/i,
  /^\*\s*(?:menunjukkan pertanyaan yang wajib diisi|indicates required question)?$/i,
  /^(?:halaman|hal|p ?a ?g ?e)\b\W*\d+(?:\s*(?:dari|of|\/)\s*\d+)?$/i,
  /^(?:\d+\s*\|\s*p ?a ?g ?e|[-–]\s*\d+\s*[-–])$/i,
  /^https?:\/\/docs\.google\.com\/forms\//i,
  /^\W*selamat (?:mengerjakan|bekerja)\W*$/i,
]

const isNoise = (line: string) => noise.some((pattern) => pattern.test(line))
const isOptionLine = (line: string) => optionMarker.test(line.replace(bullet, ''))
const isMarker = (line: string) => choiceMarker.test(line)

export function normalizeImportOptions(options: Partial<OpsiJawaban>[]): OpsiJawaban[] {
  return LETTERS.map((kode) => {
    const given = options.findLast((option, n) => (option.kode?.toUpperCase() || LETTERS[n] || 'A') === kode)
    return { kode, teks: given?.teks?.trim() ?? '', gambar_url: given?.gambar_url ?? null }
  })
}

export const emptyImportOptions = () => normalizeImportOptions([])

export const cleanImportedQuestionText = (text: string) =>
  released(
    linesOf(text)
      .filter((line) => !pointsLine.test(line) && !bareNumber.test(line) && !isNoise(line))
      .join('\n')
      .replace(questionStart, '')
      .replace(/[ \t]*\*+$/gm, '')
      .replace(/(?:\s\*+)?\s*\(\d+\s*(?:poin|points?)\)$/i, '')
      .replace(/(?:\s\*+)?\s\d+\s*(?:poin|points?)$/i, '')
      .trim(),
  )

/** How many of the lines between two markers are the first question's options. The rest begin the next question. */
function optionLineCount(tail: string[]) {
  const filled = tail.flatMap((line, n) => (line ? n : []))
  if (isOptionLine(tail[filled[0] ?? 0] ?? '')) {
    let [last = 0] = filled
    for (const n of filled) {
      const line = tail[n]!
      if (questionStart.test(line) || pointsLine.test(line)) break
      if (!isOptionLine(line)) continue
      // Past an unmarked line the run goes on only with the next letter: that line was a wrapped option.
      const letter = (at: number) => /[A-E]/i.exec(tail[at]!)![0].toUpperCase().charCodeAt(0)
      if (tail.slice(last + 1, n).some(Boolean) && letter(n) !== letter(last) + 1) break
      last = n
    }
    return last + 1
  }
  const points = tail.findIndex((line) => pointsLine.test(line))
  const next = tail.findIndex((line) => questionStart.test(line) || bareNumber.test(line) || line.endsWith('*'))
  if (next >= 2 && (points < 0 || next < points)) return next
  if (points >= 3) return points - 1
  return filled.length >= 3 ? filled[Math.min(4, filled.length - 2)]! + 1 : tail.length
}

export function splitGoogleFormBlocks(text: string) {
  const lines = text
    .split(/\r\n?|\n/)
    .map((line) => line.trim())
    .filter((line) => !isNoise(line))
  const markers = lines.flatMap((line, n) => (isMarker(line) ? n : []))
  let start = 0
  return markers.map((marker, n) => {
    const isLast = n === markers.length - 1
    const tail = lines.slice(marker + 1, markers[n + 1])
    const own = isLast ? tail : tail.slice(0, optionLineCount(tail))
    const options = joinWrapped(own.filter(Boolean), isOptionLine).slice(0, isLast ? 7 : 6)
    const block = [...lines.slice(start, marker + 1).filter(Boolean), ...options].join('\n')
    start = marker + 1 + own.length
    return block
  })
}

/** A whole question with its five options, or nothing. */
export function parseImportBlock(block: string): ParsedSoal | null {
  const all = cleanLines(block).filter((line) => line && !isNoise(line))
  const marker = all.findIndex(isMarker)
  if (marker > 0) {
    const { rest, ...notes } = notesIn(all.slice(marker + 1), [])
    const texts = joinWrapped(rest, isOptionLine).map((line) => line.replace(bullet, '').replace(optionMarker, ''))
    if (texts.length >= 2) {
      const question = cleanImportedQuestionText(all.slice(0, marker).join('\n'))
      return { ...notes, isFullQuestion: true, question, options: normalizeImportOptions(lettered(texts)) }
    }
  }
  const [first = '', ...others] = all
  return whole(readQuestion([first.replace(questionStart, ''), ...others]))
}

const whole = (read: ParsedSoal) =>
  read.isFullQuestion
    ? { ...read, question: released(read.question), options: normalizeImportOptions(read.options) }
    : null

const heading =
  /^(?:[A-E]|[IVX]+)[.)]\s+(?:soal\s+)?(?:pilihan\s+ganda|uraian|ess?a[iy]|isian|(?:beri|isi|jawab|pilih)lah)\b/i

/** `A. Pilihan Ganda` above the questions looks like an option. A real one has its neighbours. */
function withoutHeadings(lines: string[]) {
  const places = lines.map((line) => marksIn(line).map(({ letter }) => letter.charCodeAt(0)))
  return lines.map((line, n) => {
    const isNamed = heading.test(line)
    const [place = 0, ...others] = places[n]!
    if (!(isNamed || (place && optionMarker.test(line))) || others.length) return line
    const next = lines.findIndex((one, at) => at > n && one)
    const before =
      places
        .slice(0, n)
        .findLast(({ length }) => length)
        ?.at(-1) ?? 0
    // Whatever it is called: its letter is taken, and the numbers begin anew below it.
    if (/^(?:soal\s*)?1\b/i.test(lines[next] ?? '') && (isNamed || before >= place)) return ''
    const isOption = before === place - 1 || places[next]?.[0] === place + 1
    return isNamed && !isOption ? '' : line
  })
}

/** Of a text to read. After a worked answer, which may have several lines, only the plainest count: it tells the key. */
const introductions = {
  option: introduction,
  note: /^(?:uraian|ess?a[iy]|isian)\b|^(?:teks|bacaan|wacana|bacalah|text|read)\b(?! (?:tersebut|itu|ini|di atas)\b)|\b(?:soal|questions?)\b.*\d/i,
}

/** Whether a line begins anew, as the one before it had room for more. */
const isNewAfter = (before: string, line: string) =>
  (/^\d{1,3}$/.test(line) && !/(?<!\p{L})[A-E][.)\]]$/iu.test(before)) ||
  (/^\p{Lu}/u.test(line) && (before.length < 30 || line.endsWith('!')))

/** A question's number, 0 where it has none, and all that stands from there to the next number. */
type Block = { number: number; label: string; pieces: Piece[] }

const hasOptions = (pieces: Piece[]) => pieces.some(({ options }) => options)
const textPiece = (source: string): Piece => ({ source })

/**
 * The first question often follows numbered instructions, and would be taken for their last one's list. A list goes on to 2
 * before any options, or another list.
 */
function withoutInstructions(blocks: Block[], startOf: (piece: Piece) => string) {
  const place = blocks.findIndex(({ pieces }) => hasOptions(pieces))
  const block = blocks[place]
  if (!block || block.number < 2) return blocks
  const end = block.pieces.findIndex(({ options }) => options)
  const ones = block.pieces.flatMap((piece, n) => (n < end && numberIn(startOf(piece)) === 1 ? n : []))
  const [first, second = end] = ones
  if (first === undefined || block.pieces.slice(first, second).some((piece) => numberIn(startOf(piece)) === 2))
    return blocks
  const label = startOf(block.pieces[first]!)
  const [start, ...rest] = block.pieces.slice(first)
  return blocks.toSpliced(
    place,
    1,
    { ...block, pieces: block.pieces.slice(0, first) },
    { number: 1, label, pieces: [textPiece(start!.source.slice(label.length)), ...rest] },
  )
}

/** How many pieces behind a question's options are still its own. Where nothing sets a text apart, it is the last option's rest. */
function ownLength(pieces: Piece[], place: number, isPartsLast: boolean) {
  const rest = pieces.slice(place + 1)
  const note = rest.findLastIndex(({ source }) => isNote(source))
  // An answer in the next question's dialogue is none to this one.
  const next = rest.findIndex(
    ({ source: line }, n) =>
      /^[^\p{Ll}]/u.test(line) && !isNote(line) && (rest[n - 1]?.source === '' || introductions.option.test(line)),
  )
  if (next >= 0 && next < rest.findIndex(({ source: line }) => isNote(line))) return place + 1 + next
  const { source = '', depth = 0 } = pieces[place] ?? {}
  const sources = [source.split('\n').at(-1)!, ...rest.map((piece) => piece.source)]
  const apart = rest.findIndex(({ source: line }, n) => {
    if (n <= note || /^\p{Ll}/u.test(line)) return false
    if (note >= 0) return introductions.note.test(line)
    return !line || isPartsLast || (n >= depth - 1 && isNewAfter(sources[n]!, line)) || introductions.option.test(line)
  })
  const isAsked =
    note < 0 &&
    !isPartsLast &&
    /(?:\?|\.{3}|…)$/.test(sources.at(-1)!) &&
    !isAsking(pieces[place - 1]?.source) &&
    sources.every((line) => line && !introductions.option.test(line))
  return apart < 0 || isAsked ? pieces.length : place + 1 + apart
}

const readable =
  '\\b(?:teks|bacaan|wacana|kutipan|cerita|cerpen|novel|puisi|pantun|geguritan|dialog|percakapan|paragraf|kalimat|pernyataan|berita|artikel|informasi|narasi|stimulus|surat|iklan|pengumuman|poster|infografis|ilustrasi|kasus|data|tabel|grafik|diagram|peta|gambar|kode|program|texts?|passage|dialogue|conversation|letter|e-?mail|memo|story|notice|advertisement|announcement|invitation|brochure|recipe|table|chart|graph|picture)\\b'
const reading = new RegExp(
  `^(?:(?:baca|cermati|perhatikan|simak|amati|read|study|look at)(?:lah)?\\b(?=.*\\b(?:berikut|di ?bawah|below|following|carefully|and answer)\\b).*${readable}|(?:teks|text|bacaan|wacana)[\\s\\d:.IVX]*$)`,
  'i',
)
const severalQuestions =
  /\b(?:soal|pertanyaan|nomor|nomer|no|questions?|numbers?)\b\D{0,9}(\d{1,3}(?:(?:\s*(?:[-–—,&]|s\.?\s?\/?\s?d\b\.?|sampai|dengan|hingga|dan|to|until|through|and|nomor|no\.?|lan|nganti|jeung|nepi ka))+\s*\d{1,3})+)/i

/** Whatever is to be read, the line tells for which questions it is. What tells how to answer a whole part is no text. */
const isFor = /\b(?:untuk|berikut|di ?bawah|berdasarkan|kanggo|kangge|pikeun|for|following|below)\b/i
const isHowTo =
  /\b(?:petunjuk|pilih(?:an|lah)?|jawab(?:an|lah)?|(?:kerja|tentu)kan(?:lah)?|isi(?:lah|an)?|silang|uraian|ess?a[iy]|bobot|skor|nilai|poin|waktu|beri(?:lah)? tanda|lingkari(?:lah)?|choose|cross|each)\b/i

/** The questions that a text names as its own, as in `Bacalah teks berikut untuk soal nomor 3-5!` */
export function questionsOfText(line: string) {
  const numbers = severalQuestions.exec(line)?.[1]?.match(/\d+/g) ?? []
  const [first, last] = [Number(numbers[0]), Number(numbers.at(-1))]
  const isText = new RegExp(readable, 'i').test(line) || (isFor.test(line) && !isHowTo.test(line))
  return isText && first < last && last - first < 10 ? { first, last } : undefined
}
/** That may take two lines. A title above it is none of them. */
const namedBy = ({ source }: Piece, at: number, pieces: Piece[]) => {
  const next = pieces[at + 1]?.source ?? ''
  const isWrapped = new RegExp(readable, 'i').test(source) && !/[.!?:]$/.test(source) && !questionsOfText(next)
  return questionsOfText(isWrapped ? `${source} ${next}` : source)
}

/**
 * What stands between two questions, such as a text to read, begins the next one. An exam shuffles its questions, so all that
 * the text names have it.
 */
function withTextsBefore(blocks: Block[]) {
  const title = blocks.findIndex(({ pieces }) => hasOptions(pieces)) - 1
  let texts: Piece[] = []
  let shared = { first: 0, last: 0, pieces: texts }
  return blocks.map(({ number, label, pieces: own }, n) => {
    const named = texts.map(namedBy)
    const start = named.findLastIndex((one) => one?.first === number)
    if (start >= 0) {
      shared = { ...named[start]!, pieces: texts.slice(start) }
      texts = texts.slice(0, start)
    }
    // The next part of a paper may count anew.
    if (number < shared.first || number > shared.last) shared = { first: 0, last: 0, pieces: [] }
    const above = [...texts, ...shared.pieces]
    // In a text with gaps, the number is the question.
    const isGap = above.length > 0 && !!own.find(({ source }) => source)?.options
    const pieces = [...above, ...(isGap ? [textPiece(`(${number}) ....`)] : []), ...own]
    const place = placeOfOptions(pieces)
    // Above the first question, its text follows the paper's title or instructions.
    const isReading = (piece: Piece, at: number) =>
      n === title && (at > 0 || !label) && (!!namedBy(piece, at, pieces) || reading.test(piece.source))
    const length = place < 0 ? pieces.findIndex(isReading) : ownLength(pieces, place, blocks[n + 1]?.number === 1)
    // A number alone is a page's.
    texts = length < 0 ? [] : pieces.slice(length).filter(({ source }) => source && !/^\d+$/.test(source))
    return { number, label, pieces: pieces.slice(0, length < 0 ? undefined : length).filter(({ source }) => source) }
  })
}

function numberedBlocks(lines: string[]) {
  const named = /^soal\s*(?:no\.?)?\s*\d+\s*[:.-]?\s*/i
  const start = lines.filter((line) => named.test(line)).length > 1 ? named : questionStart
  const startOf = ({ source, options }: Piece) => (options ? '' : (start.exec(source)?.[0] ?? ''))
  const all = piecesOf(lines, (line) => start.test(line) || isNote(line))
  /** `3 Tiga?` or `3.15 x 2 = ...`, where question 3 is due and stands nowhere else before the next options. */
  function mistypedStart({ source, options }: Piece, place: number, number: number) {
    const end = all.findIndex((one, n) => n > place && one.options)
    const isElsewhere = all.slice(place, Math.max(place, end)).some((one) => numberIn(startOf(one)) === number)
    const [label = '', digits] = (!options && /^(\d{1,3})(?:\s*[.,:;)-]\s*|\s+)(?=[^\p{Ll}\s])/u.exec(source)) || []
    return Number(digits) === number && end > place && !isElsewhere ? label : ''
  }
  const blocks: Block[] = [{ number: 0, label: '', pieces: [] }]
  let [isList, next] = [false, 0]
  for (const [place, piece] of all.entries()) {
    const { number: last, pieces } = blocks.at(-1)!
    const label = startOf(piece) || (last && hasOptions(pieces) ? mistypedStart(piece, place, last + 1) : '')
    const number = numberIn(label)
    // Between two questions, too, there may be a numbered list, to be read for the second.
    if (place >= next && last && number === 1 && hasOptions(pieces)) {
      const end = all.findIndex(({ options }, n) => n > place && options)
      next = all.findLastIndex((one, n) => n > place && n < end && numberIn(startOf(one)) === last + 1)
    }
    if (label && place >= next) {
      // Before its options a question may list statements, which are numbered anew.
      isList = !hasOptions(pieces) && (isList || (last > 0 && number !== last + 1))
      if (!isList) {
        blocks.push({ number, label, pieces: [textPiece(piece.source.slice(label.length))] })
        continue
      }
    }
    blocks.at(-1)!.pieces.push(piece)
  }
  return withTextsBefore(withoutInstructions(blocks, startOf)).filter(({ label, pieces }) => label || pieces.length)
}

/** Without numbers, a question begins behind the options and the notes of the one before it. */
function unnumberedBlocks(lines: string[]): Block[] {
  const pieces = piecesOf(lines, isNote)
  const places = pieces.flatMap(({ options }, n) => (options ? n : []))
  const starts = places.slice(0, -1).flatMap((place, n) => {
    const rest = pieces.slice(place + 1, places[n + 1])
    const note = rest.findLastIndex(({ source }) => isNote(source))
    const start = rest.findIndex(({ source }, at) => at > note && /^[^\p{Ll}]/u.test(source))
    return start < 0 ? [] : place + 1 + start
  })
  return [0, ...starts].map((start, n) => {
    const own = pieces.slice(start, starts[n]).filter(({ source }) => source)
    return { number: 0, label: '', pieces: own.slice(0, ownLength(own, placeOfOptions(own), !starts[n])) }
  })
}

function blocksOf(lines: string[]) {
  const numbered = numberedBlocks(lines)
  const lists = numbered.filter(({ pieces }) => hasOptions(pieces))
  const most = Math.max(0, ...lists.map(({ pieces }) => pieces.filter(({ options }) => options).length))
  if (lists.length === 1 && most > (numbered.length > 1 ? 2 : 1)) return unnumberedBlocks(lines)
  if (numbered.length > 1 || !lines.includes('')) return numbered
  const paragraphs = lines
    .join('\n')
    .split(/\n{2,}/)
    .filter(Boolean)
  return paragraphs.map((text): Block => ({ number: 0, label: '', pieces: piecesOf(text.split('\n'), isNote) }))
}

/** Where the first key stands above the first question, each stands above its own. */
function withKeysInside(lines: string[]) {
  const first = lines.findIndex((line) => questionStart.test(line))
  const above = lines.slice(0, Math.max(0, first))
  if (!above.some(isKeyAbove) || above.some((line) => marksIn(line).length)) return lines
  let key: string[] = []
  const moved = lines.flatMap((line) => {
    if (isKeyAbove(line)) {
      key = [line]
      return []
    }
    if (!questionStart.test(line)) return line
    const found = [line, ...key]
    key = []
    return found
  })
  return key.length ? lines : moved
}

type Question = { number: number; source: string; read: ParsedSoal | null }

function questionsIn(all: string[]): Question[] {
  if (all.some(isMarker)) {
    return splitGoogleFormBlocks(all.join('\n')).map((source) => ({
      number: numberIn(linesOf(source).find((line) => questionStart.test(line)) ?? ''),
      source,
      read: parseImportBlock(source),
    }))
  }
  const lines = withKeysInside(withoutHeadings(all.filter((line) => !isNoise(line))))
  return blocksOf(lines).map(({ number, label, pieces }) => {
    const source = label + pieces.map((piece) => piece.source).join('\n')
    return { number, source, read: whole(questionOf(pieces)) ?? parseImportBlock(source) }
  })
}

/** Each part of a paper may have its own list of keys below it. Behind the last one stand essays' answers and the like. */
function sectionsOf(lines: string[]): { questions: Question[]; keys: Key[] }[] {
  const found = findKeys(lines)
  if (!found) return [{ questions: questionsIn(lines), keys: [] }]
  const rest = lines.slice(found.end)
  const pieces = piecesOf(rest, (line) => questionStart.test(line) || isNote(line))
  const place = pieces.findIndex(({ options }) => options)
  const isMore =
    place >= 0 &&
    pieces
      .slice(0, place)
      .every(({ source }) => !/\b(?:uraian|ess?a[iy]|isian|pembahasan|penjelasan|rubrik|skor)\b/i.test(source))
  const questions = questionsIn(lines.slice(0, found.start))
  const [next, ...others] = isMore ? sectionsOf(rest) : []
  if (!next) return [{ questions, keys: found.keys }]
  // A list above all questions is for those below it.
  const isAbove = !next.keys.length && questions.every(({ read }) => !read)
  return isAbove
    ? [{ questions, keys: [] }, { ...next, keys: found.keys }, ...others]
    : [{ questions, keys: found.keys }, next, ...others]
}

export function parseSoalDocument(source: string, startNumber = 1) {
  const questions = sectionsOf(cleanLines(source.trim())).flatMap((section) => {
    const letters = listedKeys(
      section.keys,
      section.questions.map(({ number, read }) => ({ number, isFull: !!read })),
    )
    return section.questions.map((question, n) => ({
      ...question,
      key: question.read?.kunciJawaban ?? (question.read?.isMistyped ? undefined : letters[n]),
    }))
  })
  const now = Date.now()
  const cards = questions.map(({ source: block, read, key }, n): PuzzleCard => ({
    tempId: `puzzle-${now}-${n}`,
    selected: true,
    nomor_urut: startNumber + n,
    konten_pertanyaan: read?.question ?? cleanImportedQuestionText(block),
    gambar_stimulus_url: null,
    bobot: 1,
    opsi_jawaban_json: read?.options ?? emptyImportOptions(),
    kunci_jawaban: key || 'A',
    isKeyGuessed: !key,
    pembahasan: read?.pembahasan ?? '',
    raw_source_block: released(block),
  }))
  const rawBlocks = questions.map(({ source: block }, n) => ({
    id: `raw-blk-${now}-${n}`,
    index: n + 1,
    text: released(block),
  }))
  return { cards, rawBlocks, detectedKeysCount: questions.filter(({ key }) => key).length }
}
