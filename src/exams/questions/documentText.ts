// Cuts a document's text, or a printed online form, into questions.
import type { OpsiJawaban, SoalBody } from '@/exams/rules'

import {
  isNote,
  joinWrapped,
  lettered,
  LETTERS,
  linesOf,
  optionMarker,
  parseSoalText,
  placeOfOptions,
  released,
  splitInlineOptions,
  withBlanks,
  withoutNotes,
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
}

const questionStart = /^(?:soal\s*(?:no\.?)?\s*\d+\s*[:.-]?|\d{1,3}[.)]\s)/i
const numberIn = (line: string) => Number(/\d+/.exec(line)?.[0])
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
      .replace(/\(\d+\s*(?:poin|points?)\)$/i, '')
      .replace(/\s\d+\s*(?:poin|points?)$/i, '')
      .trim(),
  )

/** Each number with its letter, in their order. Where a question has several right answers, there is no letter. */
function keyPairsOf(text: string): (readonly [number: number, letter: string])[] {
  const pairs = [
    ...text.matchAll(
      /(?<=^|[\s,;|])(\d{1,3})(?:\s*[.):=-]\s*)?\(?([A-E])[.)]?(?=$|[\s,;|])(\s*(?:,|&|dan\b)\s*[A-E](?=$|[\s,;|]))?/gi,
    ),
  ]
    .map(([, number, letter, another]) => [Number(number), another ? '' : letter!.toUpperCase()] as const)
    .filter(([number]) => number >= 1)
  if (pairs.length) return pairs
  const pieces = text
    .toUpperCase()
    .replace(/[().]/g, '')
    .split(/[\s,;|]+/)
  const letters = pieces.flatMap((letter, n) => (/^[A-E]$/.test(letter) ? { letter, before: pieces[n - 1] ?? '' } : []))
  // A table's cells have no dots after their numbers, and it often goes on in a second pair of columns.
  const isTable = letters.every(({ before }) => /^\d{1,3}$/.test(before))
  return letters.map(({ letter, before }, n) => [isTable ? Number(before) : n + 1, letter] as const)
}

export const parseAnswerKeyList = (text: string): Record<number, string> =>
  Object.fromEntries(keyPairsOf(text).filter(([, letter]) => letter))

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
  const all = linesOf(block).filter((line) => !isNoise(line))
  const marker = all.findIndex(isMarker)
  if (marker > 0) {
    const { lines, ...notes } = withoutNotes(all.slice(marker + 1))
    const texts = joinWrapped(lines, isOptionLine).map((line) => line.replace(bullet, '').replace(optionMarker, ''))
    if (texts.length >= 2) {
      const question = cleanImportedQuestionText(all.slice(0, marker).join('\n'))
      return { ...notes, isFullQuestion: true, question, options: normalizeImportOptions(lettered(texts)) }
    }
  }
  const parsed = parseSoalText(block)
  return parsed?.isFullQuestion ? { ...parsed, options: normalizeImportOptions(parsed.options) } : null
}

/**
 * The first question often follows numbered instructions, and would be taken for their last one's list. A list goes on to 2
 * before any options, or another list.
 */
function withoutInstructions(groups: string[][]) {
  const place = groups.findIndex((group) => group.some(isOptionLine))
  const group = groups[place] ?? []
  const end = group.findIndex(isOptionLine)
  const [first, second = end] = group
    .slice(0, end)
    .flatMap((line, n) => (n && questionStart.test(line) && numberIn(line) === 1 ? n : []))
  const isList = group.slice(first, second).some((line) => /(?<!\S)2[.)]\s/.test(line))
  if (!first || numberIn(group[0]!) < 2 || isList) return groups
  return groups.toSpliced(place, 1, group.slice(0, first), group.slice(first))
}

const heading =
  /^(?:[A-E]|[IVX]+)[.)]\s+(?:soal\s+)?(?:pilihan\s+ganda|uraian|ess?a[iy]|isian|(?:beri|isi|jawab|pilih)lah)\b/i

/** `A. Pilihan Ganda` above the questions looks like an option. A real one has its neighbours. */
function withoutHeadings(lines: string[]) {
  const place = (line = '') => (isOptionLine(line) ? line.toUpperCase().charCodeAt(0) : 0)
  const lastPlace = (line = '') => place(splitInlineOptions(line).at(-1))
  return lines.map((line, n) => {
    const isNamed = heading.test(line)
    if (!(isNamed || isOptionLine(line)) || splitInlineOptions(line).length > 1) return line
    const [earlier, after = ''] = [lines.slice(0, n), lines.slice(n + 1).find(Boolean)]
    // Whatever it is called: its letter is taken, and the numbers begin anew below it.
    if (/^1[.)]\s/.test(after) && (isNamed || lastPlace(earlier.findLast(isOptionLine)) >= place(line))) return ''
    const isOption = lastPlace(earlier.findLast(Boolean)) === place(line) - 1 || place(after) === place(line) + 1
    return isNamed && !isOption ? '' : line
  })
}

/** Of a text to read. After a worked answer, which may have several lines, only the plainest count: it tells the key. */
const introductions = {
  option:
    /\b(?:soal|nomor|teks|bacaan|wacana|kutipan|perhatikan|cermati|bacalah|simak(?:lah)?|text|read|questions?)\b/i,
  note: /^(?:teks|bacaan|wacana|bacalah|text|read)\b(?! (?:tersebut|itu|ini|di atas)\b)|\b(?:soal|questions?)\b.*\d/i,
}

/** Whether a line begins anew, as the one before it had room for more. */
const isNewAfter = (before: string, line: string) => before.length < 30 && /^\p{Lu}/u.test(line)

/**
 * What stands between two questions, such as a text to read, begins the next one. Where nothing sets it apart from the last
 * option, it is that option's rest.
 */
function withTextsBefore(groups: string[][]) {
  let texts: string[] = []
  return groups.map(([first = '', ...lines]) => {
    const [label = ''] = questionStart.exec(first) ?? []
    const group = label ? [label + [...texts, first.slice(label.length)].join('\n'), ...lines] : [first, ...lines]
    const isOption = (line: string) => isOptionLine(line.replace(/^\*\s*/, ''))
    texts = []
    if (group.filter(isOption).length < 2) return group
    const { first: start, last } = placeOfOptions(group, isOption)
    const note = group.findIndex((line, n) => n > last && isNote(line))
    const end = Math.max(last, group.findLastIndex(isNote)) + 1
    const rest = group.slice(end)
    // A journal entry, for one, has two lines in each option.
    const marks = group.slice(start, last).map((line) => (isOption(line) ? ' ' : line && '+'))
    const wrapped = Math.max(
      ...marks
        .join('')
        .split(' ')
        .map(({ length }) => length),
    )
    const apart = rest.findIndex((line, n) => {
      if (!line) return note < 0
      if (/^\p{Ll}/u.test(line)) return false
      if (note >= 0) return introductions.note.test(line)
      return (n >= wrapped && isNewAfter(group[last + n]!, line)) || introductions.option.test(line)
    })
    if (apart >= 0) texts = rest.splice(apart).filter((line) => line && !isNoise(line))
    const joined = (lines: string[]) => lines.filter((line) => line && !isNoise(line)).join(' ')
    if (note < 0) return [...group.slice(0, last), joined([group[last]!, ...rest])]
    const notes = joinWrapped(group.slice(note, end).filter(Boolean), isNote)
    return [
      ...group.slice(0, last),
      joined(group.slice(last, note)),
      ...notes.slice(0, -1),
      joined([notes.at(-1)!, ...rest]),
    ]
  })
}

function blocksOf(body: string) {
  const lines = withoutHeadings(body.split('\n').map((line) => line.trim()))
  if (lines.some(isMarker)) return splitGoogleFormBlocks(body)
  const groups: string[][] = [[]]
  let [last, isList] = [0, false]
  const all = lines.flatMap(splitInlineOptions)
  let next = 0
  for (const [place, line] of all.entries()) {
    const isStart = place >= next && questionStart.test(line)
    // Between two questions, too, there may be a numbered list, to be read for the second.
    if (isStart && last && numberIn(line) === 1 && groups.at(-1)!.some(isOptionLine)) {
      const options = all.findIndex((one, n) => n > place && isOptionLine(one))
      next = all.findLastIndex(
        (one, n) => n > place && n < options && questionStart.test(one) && numberIn(one) === last + 1,
      )
    }
    if (isStart && place >= next) {
      const number = numberIn(line)
      // Before its options a question may list statements, which are numbered anew.
      isList = !groups.at(-1)!.some(isOptionLine) && (isList || (last > 0 && number !== last + 1))
      if (!isList) {
        groups.push([])
        last = number
      }
    }
    groups.at(-1)!.push(line)
  }
  const filled = (blocks: string[]) => blocks.map((block) => block.trim()).filter(Boolean)
  const numbered = filled(withTextsBefore(withoutInstructions(groups)).map((group) => group.join('\n')))
  return numbered.length <= 1 && body.includes('\n\n') ? filled(body.split(/\n{2,}/)) : numbered
}

/** Where the first key stands above the first question, each stands above its own. */
function withKeysInside(text: string) {
  const lines = text.split('\n')
  const isKey = (line: string) => /^\s*Kunci: [A-E]$/i.test(line)
  if (
    !lines
      .slice(
        0,
        Math.max(
          0,
          lines.findIndex((line) => questionStart.test(line.trim())),
        ),
      )
      .some(isKey)
  )
    return text
  let key: string | undefined
  const moved = lines.flatMap((line) => {
    if (isKey(line)) {
      key = line
      return []
    }
    if (!key || !questionStart.test(line.trim())) return line
    const found = [line, key]
    key = undefined
    return found
  })
  return key ? text : moved.join('\n')
}

/** A line of its own above more than one question's key, or the first question's key follows. It may name the paper, too. */
const keyHeadings = [
  /\n[ \t]*(?:KUNCI\s+JAWABAN|DAFTAR\s+KUNCI|ANSWER\s+KEY)[ \t]*:?[ \t]*\n(?!\s*[A-E]\s*\n\s*\S{2})/i,
  /\n[ \t]*(?:KUNCI(?:\s+JAWABAN)?|JAWABAN)(?:\s+(?:SOAL|PILIHAN\s+GANDA|PG))*\s*:?\s*(?=1(?:\s*[.):=-]|[A-E]\b))/i,
  /\n[ \t]*KUNCI(?:\s+JAWABAN)?\s*:\s*(?=(?:[A-E][\s,;]+){2,}[A-E]\W*$)/i,
  /\n[ \t]*KUNCI\s+JAWABAN\b.*\n(?=(?:.*\n){0,2}?\s*1\s*[.):=-]?\s*\(?[A-E]\)?\s*(?:\n|\d|$))/i,
]

/** Essays are counted anew: "1. A noun is ..." below them is not the first question's key. */
function withoutEssays(keys: string) {
  const [choices = ''] = keys.split(/^.*\b(?:uraian|ess?a[iy]|isian)\b.*$/im)
  return Object.keys(parseAnswerKeyList(choices)).length > 1 ? choices : keys
}

/** Where a section's key list is followed by further questions. */
function placeAfterKeys(lines: string[]) {
  const letters = lines.map((line) => /^\s*([A-E])[.)]\s/i.exec(line)?.[1]?.toUpperCase())
  const options = letters.findIndex((letter, n) => letter === 'A' && letters.slice(n + 1).find(Boolean) === 'B')
  const isKeyLine = (line: string) =>
    /[A-E]/i.test(line) && line.split(/[^\p{L}\d]+/u).every((part) => /^\d{0,3}[A-E]?$/i.test(part))
  const place = lines.slice(0, Math.max(0, options)).findLastIndex(isKeyLine) + 1
  const between = lines.slice(place, options).join('\n')
  return /\b(?:uraian|ess?a[iy]|isian|pembahasan|penjelasan|rubrik|skor)\b/i.test(between) ? 0 : place
}

type Section = { blocks: string[]; keys: ReturnType<typeof keyPairsOf> }

function sectionsOf(text: string): Section[] {
  const heading = keyHeadings.map((one) => one.exec(text)).find(Boolean)
  if (!heading) return [{ blocks: blocksOf(text), keys: [] }]
  const after = text.slice(heading.index + heading[0].length).split('\n')
  const next = placeAfterKeys(after)
  const keys = keyPairsOf(withoutEssays(after.slice(0, next || undefined).join('\n')))
  if (new Set(keys.map(([number]) => number)).size < 2) return [{ blocks: blocksOf(text), keys: [] }]
  const rest = next ? sectionsOf(after.slice(next).join('\n').trim()) : []
  return [{ blocks: blocksOf(text.slice(0, heading.index).trim()), keys }, ...rest]
}

const numberOf = (block: string) => Number(/^(?:soal\s*)?(?:no\.?\s*)?(\d{1,3})[.):]/i.exec(block)?.[1])

/**
 * The listed key of each block. Where numbers begin anew with each part of a paper, the keys of one number follow one another
 * as its questions do, or the keys are numbered on. Whatever else is listed twice tells none.
 */
function listedKeys({ blocks, keys }: Section, isQuestion: boolean[]) {
  const numbers = blocks.map((block, n) => numberOf(block) || (isQuestion[n] ? n + 1 : 0))
  const questions = blocks.flatMap((_, n) => (isQuestion[n] ? n : []))
  const isAnew = new Set(questions.map((n) => numbers[n])).size < questions.length
  const isNumberedOn =
    isAnew && keys.length === questions.length && new Set(keys.map(([number]) => number)).size === keys.length
  const lettersAt = (number?: number) => keys.flatMap(([one, letter]) => (one === number ? letter : []))
  return blocks.map((_, n) => {
    const place = isQuestion[n] ? questions.indexOf(n) : n
    if (isNumberedOn && isQuestion[n]) return lettersAt(place + 1)[0]
    const letters = lettersAt(numbers[n])
    if (!letters.length)
      return questions.some((one) => numbers[one] === place + 1) ? undefined : lettersAt(place + 1)[0]
    const same = numbers.flatMap((number, at) => (number === numbers[n] ? at : []))
    const places = [same, same.filter((at) => isQuestion[at])].find(({ length }) => length === letters.length)
    return places ? letters[places.indexOf(n)] : new Set(letters).size === 1 && !isAnew ? letters[0] : undefined
  })
}

export function parseSoalDocument(source: string, startNumber = 1) {
  const sections = sectionsOf(withKeysInside(withBlanks(source)).trim())
  const blocks = sections.flatMap((section) => section.blocks)
  const read = sections.map((section) => section.blocks.map(parseImportBlock))
  const listed = sections.flatMap((section, n) => listedKeys(section, read[n]!.map(Boolean)))
  const parsedBlocks = read.flat()
  const now = Date.now()
  let detectedKeysCount = 0
  const cards = blocks.map((block, n): PuzzleCard => {
    const parsed = parsedBlocks[n]
    const key = parsed?.kunciJawaban ?? (listed[n] || undefined)
    if (key) detectedKeysCount++
    return {
      tempId: `puzzle-${now}-${n}`,
      selected: true,
      nomor_urut: startNumber + n,
      konten_pertanyaan: parsed?.question ?? cleanImportedQuestionText(block),
      gambar_stimulus_url: null,
      bobot: 1,
      opsi_jawaban_json: parsed?.options ?? emptyImportOptions(),
      kunci_jawaban: key ?? 'A',
      isKeyGuessed: !key,
      pembahasan: parsed?.pembahasan ?? '',
      raw_source_block: released(block),
    }
  })
  const rawBlocks = blocks.map((block, n) => ({ id: `raw-blk-${now}-${n}`, index: n + 1, text: released(block) }))
  return { cards, rawBlocks, detectedKeysCount }
}
