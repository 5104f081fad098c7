// Finds the lists of keys in a document, and gives each question its own. What is not certain is no key.

import { marksIn } from './optionSets'
import { isNote, optionMarker, questionStart } from './pastedText'

/** Of a question that has several right answers, the letter is empty. */
export type Key = { number: number; letter: string }

/** `1-5: B A C D E` or `1-5 BACDE  6-10 ABCDD` */
const range = /(\d{1,3})\s*(?:[-–]|s\.?\/?d\.?|sampai)\s*(\d{1,3})\W+((?:[A-E][\s,;]*)+)(?=\d|$)/gi
/** `2. B. Vitamin C`, `2. B (vitamin C)` or `2. B – as it says` */
const withText = /^(\d{1,3})[.)]\s*\(?([A-E])(?:[.)]\s+|\s+[-–—(]\s*|\s*[:=]\s*)\S/i

const wordsIn = (text: string) => text.toUpperCase().match(/[\p{L}\d]+/gu) ?? []
const isLetter = (word = '') => /^[A-E]$/.test(word)
const lettersIn = (text: string) => wordsIn(text).filter(isLetter)

function rangesIn(line: string): Key[] {
  const ranges = [...line.matchAll(range)].map(([, from, to, letters = '']) => {
    const keys = Array.from(letters.replace(/[^A-E]/gi, ''), (letter, n) => ({
      number: Number(from) + n,
      letter: letter.toUpperCase(),
    }))
    return keys.at(-1)?.number === Number(to) ? keys : []
  })
  return /^\W*$/.test(line.replace(range, '')) && ranges.every(({ length }) => length) ? ranges.flat() : []
}

/** Only numbers and letters, and what heads them in a table. */
const isPlain = (line: string) =>
  /^[\p{L}\d\s.,;:|()=&/–-]*$/u.test(line) &&
  line
    .replace(/^(?:[IVX]+|[A-E])[.)]\s+(?=1\W)/, '')
    .replace(/\b(?:no(?:mor)?|kunci|jawaban|dan)\b/gi, '')
    .split(/[^\p{L}\d]+/u)
    .every((part) => /^(?:\d{0,3}[A-E]?|[A-E])$/i.test(part))

/** `1. B 2=C 3D`. A question with several letters has no one key. */
function pairsIn(line: string): Key[] {
  const words = wordsIn(line).flatMap((word) => /^(\d+)([A-E])$/.exec(word)?.slice(1) ?? word)
  return words.flatMap((word, n) =>
    /^\d{1,3}$/.test(word) && isLetter(words[n + 1])
      ? { number: Number(word), letter: isLetter(words[n + 2]) ? '' : words[n + 1]! }
      : [],
  )
}

function keysIn(text: string): Key[] {
  const lines = text.split('\n').map((line) => line.trim())
  const starts = lines.map((line) => Number(/^\d+/.exec(line)?.[0]))
  const keys = lines.flatMap((line, n): Key[] => {
    const ranged = rangesIn(line)
    if (ranged.length) return ranged
    const letters = lettersIn(line)
    if (!isPlain(line)) {
      const [, number, letter = ''] = withText.exec(line) ?? []
      return number ? [{ number: Number(number), letter: letter.toUpperCase() }] : []
    }
    // A table may have its numbers in one row, and the letters below them.
    const above = lines[n - 1]?.match(/\d+/g) ?? []
    if (letters.length > 1 && letters.length === above.length && !/\d/.test(line) && !lettersIn(lines[n - 1]!).length)
      return letters.map((letter, place) => ({ number: Number(above[place]), letter }))
    // The answers may be named, too: the third one is "C. 5 A".
    return pairsIn(line).filter(
      ({ number }, place) => !place || !starts.some((start, at) => at !== n && start === number),
    )
  })
  const numbered = keys.filter(({ number }) => number >= 1)
  const letters = lettersIn(lines.filter(isPlain).join(' '))
  return numbered.length ? numbered : letters.map((letter, n) => ({ number: n + 1, letter }))
}

export const parseAnswerKeyList = (text: string): Record<number, string> =>
  Object.fromEntries(keysIn(text).flatMap(({ number, letter }) => (letter ? [[number, letter]] : [])))

/** It may name the paper, too. */
const heading =
  /^\W*(?:daftar\s+kunci|kunci|jawaban|answer\s+keys?|(?:answers|keys?)(?:\s+answers?)?(?=\W*(?:$|1\W)))\b(?:\s+jawaban\b)?(.*)$/i
const essays = /\b(?:uraian|ess?a[iy]|isian)\b/i
/** Options may be letters, too, as in "A. O", or numbers in columns, as in "A. 10  C. 14". */
const isOptions = (line: string) => optionMarker.test(line) && (marksIn(line).length > 1 || !pairsIn(line).length)
const isKeys = (line: string) =>
  withText.test(line) ||
  rangesIn(line).length > 0 ||
  (isPlain(line) &&
    /[A-E\d]/i.test(line) &&
    !isOptions(line) &&
    (pairsIn(line).length > 0 || !/[A-E]\W+\d/i.test(line)))

/** How many lines a list of keys has. Each part of a paper may have its name, and a table's head, above its keys. */
function lengthOfKeys(lines: string[]) {
  let length = 0
  for (;;) {
    const next = lines.findIndex((line, n) => n >= length && isKeys(line))
    const titles = lines.slice(length, Math.max(length, next)).filter(Boolean)
    if (next < 0 || titles.length > 2 || titles.some((line) => questionStart.test(line) || essays.test(line)))
      return length
    length = next + 1
  }
}

/** Where a list of at least two keys stands in a document's lines. */
export function findKeys(lines: string[]) {
  for (const [start, line] of lines.entries()) {
    const [, title] = heading.exec(line) ?? []
    if (title === undefined || isLetter(title.trim().toUpperCase())) continue
    const [, own = ''] = /(?::|^\D*(?=1\W))\s*(.*)/.exec(title) ?? []
    // "Kunci: B" is the key of the question above it, and so is "Kunci: B dan C".
    if (
      isNote(line) &&
      own &&
      (/\d/.test(own) ? [...pairsIn(own), ...rangesIn(own)].length < 2 : !isPlain(own) || lettersIn(own).length < 3)
    )
      continue
    const end = start + 1 + lengthOfKeys(lines.slice(start + 1))
    const keys = keysIn([isPlain(own) || rangesIn(own).length ? own : '', ...lines.slice(start + 1, end)].join('\n'))
    if (new Set(keys.map(({ number }) => number)).size > 1) return { start, end, keys }
  }
  return undefined
}

/**
 * The listed key of each question. Where numbers begin anew with each part of a paper, the keys of one number follow one
 * another as its questions do, or the keys are numbered on. Whatever else is listed twice tells none.
 */
export function listedKeys(keys: Key[], questions: { number: number; isFull: boolean }[]) {
  const full = questions.filter(({ isFull }) => isFull)
  const isAnew = new Set(full.map(({ number }) => number)).size < full.length
  const isElsewhere = full.every(({ number }) => keys.every((key) => key.number !== number))
  const isInOrder =
    (isAnew || isElsewhere) && keys.length === full.length && keys.every(({ number }, n) => number === n + 1)
  return questions.map((question) => {
    if (isInOrder) return keys[full.indexOf(question)]?.letter
    const letters = keys.flatMap(({ number, letter }) => (number === question.number ? letter : []))
    const same = questions.filter(({ number }) => number === question.number)
    const places = [same, same.filter(({ isFull }) => isFull)].find(({ length }) => length === letters.length)
    if (places) return letters[places.indexOf(question)]
    return new Set(letters).size === 1 && !isAnew ? letters[0] : undefined
  })
}
