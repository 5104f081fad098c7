// Tells which questions of a read document want a look.
//
// The parser reads what it can, and guesses where a document is not plain. This check does not know how: it finds each card
// in the source again, and compares the cards with one another. What it cannot find there as a plain question with its
// letters, its number and its key is marked, and the teacher looks. So a slip in a document that is read wrong needs no
// further rule in the parser, as long as the card is marked. A well-made document has no marks, or nobody heeds them.
import { isFilled, isImportCardReady, questionsOfText, type PuzzleCard } from './documentText'

const dense = (text: string) => text.toLowerCase().replace(/[\s*]+/g, '')
const numberOf = ({ raw_source_block }: PuzzleCard) =>
  Number(/^(?:soal\D{0,5})?(\d{1,3})(?!\d)/i.exec(raw_source_block)?.[1] ?? 0)
const filledIn = ({ opsi_jawaban_json }: PuzzleCard) => opsi_jawaban_json.filter(isFilled)
const letterAfter = (letter: string) => String.fromCharCode(letter.charCodeAt(0) + 1)

/** The source without its blanks, and for each of its signs the line it stands in. */
function sourceOf(source: string) {
  const lines = source.split(/\r\n?|[\n\v\u2028]/).map((line) => line.trim())
  const parts = lines.map(dense)
  // One or two lines, as a list of keys, may be longer than the page is wide.
  const lengths = lines.map(({ length }) => length).toSorted((a, b) => b - a)
  const lineOf = parts.flatMap((part, n) => Array<number>(part.length).fill(n))
  return { lines, text: parts.join(''), lineOf, width: lengths[Math.min(2, lengths.length - 1)]! }
}
type Source = ReturnType<typeof sourceOf>
type Place = { start: number; end: number }

/** Each option behind its letter, between two places in the source. A printed form has no letters. */
function placesOf(card: PuzzleCard, source: Source, from: number, to: number) {
  const isForm = /^(?:tandai satu oval|mark only one)/im.test(card.raw_source_block)
  const own = source.text.slice(0, to)
  return filledIn(card).map(({ kode, teks }): Place | undefined => {
    const text = dense(teks)
    const marked = isForm ? [text] : ['.', ')', ']', ':', '-'].map((sign) => kode.toLowerCase() + sign + text)
    const found = marked.map((one) => own.indexOf(one, from)).filter((place) => place >= 0)
    const start = Math.min(...found) + (isForm ? 0 : 2)
    return found.length ? { start, end: start + text.length } : undefined
  })
}

const title =
  /\b(?:kelas|semester|ujian|ulangan|sumatif|asesmen|penilaian|p[ast]s|psa[st]|s[at]s|sm[apk]|halaman|tahun)\b/i
/** What stands on every page comes between the lines of a question. */
const isPageTitle = (line: string, lines: string[]) =>
  /[\p{L}\d]$/u.test(line) &&
  (/\b(?:halaman|hal|page)\b\W*\d+(?:\s*(?:dari|of|\/)\s*\d+)?$/i.test(line) ||
    (title.test(line) && lines.indexOf(line) !== lines.lastIndexOf(line)))

/** Whether a line ends within an option although the next word had room, or a page's title or number follows. */
function isBroken({ lines, lineOf, width }: Source, { start, end }: Place) {
  const own = lines.slice(lineOf[start], lineOf[end - 1]! + 1).filter(Boolean)
  return own.slice(1).some((line, n) => {
    const isFull = own[n]!.length + 1 + line.split(' ')[0]!.length >= 0.8 * width
    if (isPageTitle(line, lines)) return true
    return /^[^\p{Ll}]/u.test(line) && (!isFull || (/^\d{1,3}$/.test(line) && lineOf[start] !== lineOf[start - 1]))
  })
}

const isCut = (text: string) => /(?:\?|\.{3}|…)\s+\S/.test(text)
/** Intervals such as [2, 5) are closed, too, and `1) dan 3)` names statements. */
const isOpen = (text: string) =>
  [text, text.replace(/(?<![\w(])(?:\d{1,2}|[a-z]|[ivx]+)\)/gi, '')].every(
    (one) => one.split(/[([]/).length !== one.split(/[)\]]/).length,
  )

/** What looks like a mark, as `(D)` for debit does in each option, or like a number or a note. */
function holdsMore(letter: string, text: string, others: string[]) {
  const next = letterAfter(letter)
  const mark = `(?<=\\s)\\(?[${next}${next.toLowerCase()}]\\s?[.)](?:[\\s,;]|$)|\\t\\(?[A-Ha-h][.)]`
  const marked = new RegExp(`(?<![A-Z]\\.\\s*|\\([^)]*)(?:${mark})`)
  return (
    (marked.test(text) && !others.some((one) => marked.test(one))) ||
    /\s\d{1,3}[.)]\s+\p{Lu}|\b(?:skor|bobot|poin|kunci|jawaban)\s*[:=]/iu.test(text)
  )
}

function optionDoubt(card: PuzzleCard, source: Source, places: (Place | undefined)[]) {
  const options = filledIn(card)
  const lost = options.find((_, n) => !places[n])
  if (lost) return `huruf opsi ${lost.kode} tidak jelas`
  const broken = places.map((place) => isBroken(source, place!))
  const odd = options.find(({ kode, teks }, n) => {
    const others = options.flatMap((one) => (one.kode === kode ? [] : one.teks))
    return (
      holdsMore(kode, teks, others) ||
      (broken[n] && broken.includes(false)) ||
      (isCut(teks) && !others.some(isCut)) ||
      (isOpen(teks) && !others.every(isOpen)) ||
      teks.length > 3 * Math.max(...others.map(({ length }) => length)) + 40
    )
  })
  if (odd) return `opsi ${odd.kode} memuat teks lain`
  const end = Math.max(...places.map((place) => place!.end))
  const next = letterAfter(options.at(-1)!.kode)
  const isMore =
    source.lineOf[end] !== source.lineOf[end - 1] && new RegExp(`^\\(?${next}[.)]`, 'i').test(source.text.slice(end))
  return isMore ? `opsi ${next} terlewat` : undefined
}

/** Of what is to be read for a question, and stands above its number. */
const introduction =
  /^(?:soal|nomor|teks|bacaan|wacana|kutipan|perhatikan|cermati|baca|bacalah|simak|simaklah|data|tabel|gambar|text|read|questions?)\b|\b(?:soal|questions?)\b.*\d/i

/** `from` is where the question before this one ends. */
function questionDoubt(card: PuzzleCard, { text, lines, lineOf }: Source, from: number) {
  const question = card.konten_pertanyaan.trim()
  const [first = ''] = question.split('\n')
  const at = text.indexOf(dense(first), from)
  const number = numberOf(card)
  if (number && !new RegExp(`${number}[.,:)\\]-]*$`).test(text.slice(0, at))) {
    if (/^\(?[A-H][.)\]]?\s/.test(first)) return 'memuat opsi soal lain'
    const isOwn = new RegExp(`^\\D{0,8}${number}(?!\\d)`)
    const above = lines.slice(
      lineOf[at],
      lines.findIndex((line, n) => n > lineOf[at]! && isOwn.test(line)),
    )
    // A text that stands alone has sentences. A page's title has none.
    const isText = !lines[lineOf[at]! - 1] && above.some((line) => /[.!?:…"”]$/.test(line))
    if (!introduction.test(first) && !questionsOfText(first) && !isText) return 'memuat teks di atas nomornya'
  }
  if (question.split('\n').some((line) => isPageTitle(line, lines))) return 'memuat judul halaman'
  if (
    /^(?:(?:indikator|level|ranah|kompetensi|capaian|tujuan|mata pelajaran|penyusun)\b[^:.]*:|berilah tanda|pilihlah (?:salah satu )?jawaban)/im.test(
      question,
    )
  )
    return 'memuat petunjuk atau kisi-kisi'
  // A list in a question begins with 1. Any other number is that of a question.
  const numbers = [...question.matchAll(/^\(?(\d{1,3})[.)]\s/gm)].map(([, digits]) => Number(digits))
  const isOther = numbers.some((one, n) => (one === 1 ? numbers[n - 1] === 1 : numbers[n - 1] !== one - 1))
  const letters = /^\W*[A-E]/.test(card.raw_source_block.split('\n').at(-1)!) ? 'ABC' : 'abc'
  const options = new RegExp(Array.from(letters, (letter) => `(?:^|\\s)\\(?${letter}[.)]`).join('[^]*'))
  return isOther || options.test(question) ? 'memuat soal lain' : undefined
}

const inText =
  /^[^.!?:"“]*\b(?:teks|bacaan|wacana?|geguritan|kutipan|puisi|cerpen|dialog|percakapan|paragraf|tabel|grafik|data|pernyataan|kode|program)\b(?: \S+)? (?:tersebut|di ?atas|ing (?:n?dh?uwur|inggil)|di luhur)\b|\bthe (?:text|passage|dialogue|conversation)\b/i
const inPicture =
  /\b(?:perhatikan|amati|lihat)(?:lah)? (?:\S+ )?gambar\b|\bgambar (?:berikut|tersebut|di ?(?:atas|bawah|samping))\b|\blook at the picture\b/i

/** A text brings no pictures, and what is to be read may stand at another question, which an exam shows at another time. */
function lackOf(card: PuzzleCard, cards: PuzzleCard[]) {
  const question = card.konten_pertanyaan.trim()
  if (inPicture.test(question)) return 'gambar belum ada'
  // Word copies its equations as `lim┬(x→2)` and `■(2&1@3&4)`.
  const texts = [question, ...card.opsi_jawaban_json.map(({ teks }) => teks)]
  if (texts.some((text) => /[┬┴▒〖〗■█]/.test(text))) return 'rumus belum rapi'
  const isNamed = cards.some((other) => {
    const [first = ''] = other.konten_pertanyaan.trim().split('\n')
    const named = questionsOfText(first)
    return named && named.first < numberOf(card) && numberOf(card) <= named.last && !question.startsWith(first)
  })
  return isNamed || (inText.test(question) && !question.includes('\n')) ? 'teks yang ditanyakan belum ada' : undefined
}

function explanationDoubt({ pembahasan }: PuzzleCard, { text, lines, lineOf }: Source, from: number) {
  const told = dense(pembahasan)
  const at = text.indexOf(told, from)
  if (!told || told.startsWith('kunci:') || at < 0) return undefined
  const isNamed = /(?:pembahasan|penjelasan|explanation)\W*$/.test(text.slice(0, at))
  const others = lines.slice(lineOf[at]! + 1, lineOf[at + told.length - 1]! + 1)
  return isNamed && !others.some((line) => introduction.test(line)) ? undefined : 'pembahasan memuat teks lain'
}

/** Most questions have the same number of options. Three in a row may be a part of their own. */
function countDoubts(cards: PuzzleCard[]) {
  const counts = cards.map((card) => (isImportCardReady(card) ? filledIn(card).length : 0))
  const timesOf = (count: number) => counts.filter((one) => one === count).length
  const usual = Math.max(...counts.filter((count) => counts.every((one) => !one || timesOf(one) <= timesOf(count))))
  return counts.map((count, n) => {
    const isPart = [0, 1, 2].some((back) => [0, 1, 2].every((at) => counts[n - back + at] === count))
    return count === usual || isPart ? undefined : `ada ${count} opsi, soal lain ${usual}`
  })
}

function numberDoubts(cards: PuzzleCard[]) {
  const numbers = cards.map(numberOf)
  const isNumbered = numbers.filter(Boolean).length > cards.length / 2
  const isGap = numbers.map((number, n) => !!numbers[n - 1] && number > 1 && number !== numbers[n - 1]! + 1)
  return numbers.map((number, n) => {
    if (!isNumbered) return undefined
    return !number ? 'tidak bernomor' : isGap[n] || isGap[n + 1] ? 'nomor soal tidak urut' : undefined
  })
}

const answer =
  /^\W*(?:kunci|jawab|jwb|(?:correct )?answer|ans\b|key\b)[^:=]*?(?:[:=-]|adalah|\s(?=\(?[A-E]\W*$))\s*(.*)$/i

/** Beside its question a key is a letter, a whole option, or a star. */
function hasOwnKey({ raw_source_block: block, opsi_jawaban_json, kunci_jawaban: key }: PuzzleCard) {
  const text = opsi_jawaban_json.find(({ kode }) => kode === key)!.teks
  const stars = [`*${key}.`, `*${key})`, `*(${key})`, `${text}*`].map((one) => one.replace(/\s+/g, '').toLowerCase())
  const answers = block.split('\n').flatMap((line) => answer.exec(line.trim())?.[1] ?? [])
  const letter = new RegExp(`^\\W*${key}(?:\\W*$|[.)]\\s|\\s*[(:=–—-])`, 'i')
  return (
    stars.some((star) => block.replace(/\s+/g, '').toLowerCase().includes(star)) ||
    answers.some((one) => letter.test(one) || dense(one).replace(/\.$/, '') === dense(text).replace(/\.$/, ''))
  )
}

type Listed = [number: number, letter: string]

/** `1-5: B A C D E`, `1. B`, or letters alone, one for each question. */
function listedIn(list: string, count: number): Listed[] {
  const lettersIn = (text: string) => text.match(/(?<![\p{L}\d])[A-E](?![\p{L}\d])/giu) ?? []
  const ranges = list.matchAll(/(\d{1,3})\s*(?:[-–]|s\.?\/?d\.?|sampai)\s*(\d{1,3})\W+((?:[A-E][ \t,;]*)+)(?!\p{L})/giu)
  const ranged = [...ranges].flatMap(([, from, to, letters = '']) => {
    const all = letters.match(/[A-E]/gi) ?? []
    return all.length === Number(to) - Number(from) + 1 ? all.map((one, n): Listed => [Number(from) + n, one]) : []
  })
  const pairs = list.matchAll(/(?<![\p{L}\d])(\d{1,3})[ \t]*[.):=-]?[ \t]*\(?([A-E])(?![\p{L}\d])/giu)
  const numbered = ranged.length ? ranged : [...pairs].map(([, number, letter]): Listed => [Number(number), letter!])
  const letters = lettersIn(list)
  return numbered.length || letters.length !== count ? numbered : letters.map((letter, n): Listed => [n + 1, letter])
}

/** Whether a key stands beside its question, or once by its number in what no question holds. */
function areKeysPlain(cards: PuzzleCard[], rest: string[]) {
  const list = rest
    .slice(rest.findIndex((line) => /^\W*(?:daftar|kunci|jawaban|answers?|keys?)\b/i.test(line)))
    .join('\n')
  const ready = cards.filter(isImportCardReady)
  const numbers = ready.map((card, n) => numberOf(card) || n + 1)
  // The questions of each part may count anew, and the list go on.
  const isAnew = new Set(numbers).size < numbers.length
  const listed = listedIn(list, isAnew ? ready.length : (numbers.at(-1) ?? 0))
  const isInOrder = isAnew && listed.length === ready.length && listed.every(([number], n) => number === n + 1)
  return cards.map((card) => {
    const place = ready.indexOf(card)
    if (place < 0 || card.isKeyGuessed || hasOwnKey(card)) return true
    if (isInOrder) return listed[place]![1].toUpperCase() === card.kunci_jawaban
    const letters = listed.flatMap(([number, letter]) => (number === numbers[place] ? letter.toUpperCase() : []))
    const same = numbers.flatMap((number, n) => (number === numbers[place] ? n : []))
    return letters.length === same.length && letters[same.indexOf(place)] === card.kunci_jawaban
  })
}

/** The cards with what is doubtful about them, in a few words. */
export function withDoubts(text: string, cards: PuzzleCard[]): PuzzleCard[] {
  const source = sourceOf(text)
  const [counts, numbers] = [countDoubts(cards), numberDoubts(cards)]
  let cursor = 0
  const starts = cards.map((card) => {
    const last = dense(card.konten_pertanyaan.trim().split('\n').at(-1)!)
    const at = isImportCardReady(card) ? source.text.indexOf(last, cursor) : -1
    if (at >= 0) cursor = at + last.length
    return at < 0 ? at : cursor
  })
  const rest: string[] = []
  let from = 0
  const doubts = cards.map((card, n) => {
    const start = starts[n]!
    if (!isImportCardReady(card)) return undefined
    if (start < 0) return 'teks berbeda dari sumber'
    const end = from
    const places = placesOf(card, source, start, starts.slice(n + 1).find((one) => one >= 0) ?? source.text.length)
    rest.push(...source.lines.slice((source.lineOf[end - 1] ?? -1) + 1, source.lineOf[start]))
    from = Math.max(start, ...places.map((place) => place?.end ?? 0))
    return (
      optionDoubt(card, source, places) ??
      questionDoubt(card, source, end) ??
      explanationDoubt(card, source, from) ??
      counts[n] ??
      numbers[n] ??
      lackOf(card, cards)
    )
  })
  rest.push(...source.lines.slice((source.lineOf[from - 1] ?? -1) + 1))
  const isPlain = areKeysPlain(cards, rest)
  return cards.map((card, n) => ({ ...card, doubt: doubts[n], isKeyDoubtful: !isPlain[n] }))
}
