/*
 * Feeds raw exam text to the parsers and checks the questions, options, keys and doubts that come
 * out. Whole documents go through parseSoalDocument, and its cards are then judged by doubtOf and
 * isImportCardReady, joined by mergeCards or shaped by importItemOf. Single blocks go straight to
 * parseSoalText, and bare key lists to parseAnswerKeyList. The last table checks which clipboards
 * isText takes for text.
 */
import { expect, test } from 'vitest'

import {
  doubtOf,
  importItemOf,
  isImportCardReady,
  mergeCards,
  parseAnswerKeyList,
  parseSoalDocument,
  parseSoalText,
  reletter,
  splitOptionLines,
} from './rules'
import { isText } from './transfers'

// In the first row the options keep their written order b, C, a and are lettered anew; the star on
// Jakarta beats the line with the key, so the key is B, its new place. Two columns read as a, c,
// b, d are put in letter order instead, and a loose line joins the option before it. Without
// options the whole text stays the question, yet its key is still read.
test.each([
  ['1. Ibu kota?\nb) Bogor\n[C] Jakarta *\na. Solo\nKunci: A', 'Ibu kota?', ['Bogor', 'Jakarta', 'Solo'], 'B'],
  ['Hasil 2 + 3? A. 4 B. 5 C. 6\nJawaban: b', 'Hasil 2 + 3?', ['4', '5', '6'], 'B'],
  ['Soal 2: Mana?\nA. panjang\nsekali\nB. dua\nKunci: B', 'Mana?', ['panjang sekali', 'dua'], 'B'],
  [
    'Mana?\na. satu  c. tiga\nb. dua  d. empat\ndan lima\nKunci: C',
    'Mana?',
    ['satu', 'dua', 'tiga', 'empat dan lima'],
    'C',
  ],
  ['1.Mana?\na.satu\nb.dua\nKunci: B', 'Mana?', ['satu', 'dua'], 'B'],
  ['Mana?\vA. satu\vB. dua\vKunci: B', 'Mana?', ['satu', 'dua'], 'B'],
  ['Hanya soal\nKunci: C', 'Hanya soal\nKunci: C', [], 'C'],
])('reads %j', (text, question, options, kunciJawaban) => {
  const parsed = parseSoalText(text)!
  expect({ ...parsed, options: parsed.options.map(({ teks }) => teks) }).toMatchObject({
    question,
    options,
    kunciJawaban,
  })
})

/**
 * In the last row this line, the points, the page count and the star after each question must
 * vanish from the cards. That star marks no key, so both cards fall back to A.
 */
const marker = 'Tandai satu oval saja.'
test.each([
  ['1. Satu?\nA. a1\nB. b1\n2. Dua? A. a2 B. b2\nKunci Jawaban\n1. B 2. A', 'BA'],
  ['1. Satu?\nA. a1\nB. b1\n2. Dua?\nA. a2\nB. b2\nKunci Jawaban: 1. B 2. A', 'BA'],
  ['1.Satu?\na.a1\nb.b1\n2.Dua?\na.a2 b.b2\nKunci Jawaban Bahasa Inggris\n1.b 2.a', 'BA'],
  ['Satu?\nA. a1\nB. b1\nKunci: B\n\nDua?\nA. a2\nB. b2', 'BA'],
  [`1. Satu? *\n1 poin\n${marker}\n○ a1\n○ b1\nHalaman 1 dari 2\n2. Dua? *\n${marker}\n○ a2\n○ b2`, 'AA'],
])('cuts %j into two questions', (text, keys) => {
  // The index that map passes becomes nomor_urut, from 0 here, and is not compared. importItemOf
  // also drops blank options, so the texts below are those of filled ones.
  const items = parseSoalDocument(text).cards.map(importItemOf)
  const texts = items.flatMap((item) => [item.konten_pertanyaan, ...item.opsi_jawaban_json.map(({ teks }) => teks)])
  expect(texts).toEqual(['Satu?', 'a1', 'b1', 'Dua?', 'a2', 'b2'])
  expect(items.map((item) => item.kunci_jawaban).join('')).toBe(keys)
})

test('a worked answer may take several lines', () => {
  // The worked answer runs on over line breaks until the line with the key ends it.
  const parsed = parseSoalText('Mana?\nA. satu\nB. dua\nPembahasan:\nIni mudah.\nItu jelas.\nKunci: B')
  expect(parsed).toMatchObject({ pembahasan: 'Ini mudah.\nItu jelas.', kunciJawaban: 'B', isUnclear: false })
})

// Letters without numbers count from 1. Under the essay heading, "1. A. Yani" must not replace the
// B already read for 1, whereas a key may be followed by the text of its option, as in "1. B.
// Vitamin C".
test.each([
  ['1. A 2) b 3-(C)', { 1: 'A', 2: 'B', 3: 'C' }],
  ['No\tKunci\tNo\tKunci\n1\tA\t3\tC\n2 B 4 D', { 1: 'A', 2: 'B', 3: 'C', 4: 'D' }],
  ['B C A D', { 1: 'B', 2: 'C', 3: 'A', 4: 'D' }],
  ['1. B. 2. C.\nEsai\n1. A. Yani\n2. a. 5 liter', { 1: 'B', 2: 'C' }],
  ['1. B. Vitamin C\n2. D\n3. A. Titik D', { 1: 'B', 2: 'D', 3: 'A' }],
])('%s is a list of keys', (text, keys) => expect(parseAnswerKeyList(text)).toEqual(keys))

const unclear = 'Opsi atau kunci tidak jelas'
const noKey = (letter: string) => `Kunci belum dipilih, diisi ${letter}`
// Each row lists one doubt for each card, and undefined where there is none. When two packages
// give number 1 the keys B and A, its card is doubted, while number 2, with B in both, is not.
test.each([
  ['1. Satu?\nA. x\nB. y\n2. Dua?\nA. x\nB. y\nKunci: B', [noKey('A'), undefined]],
  ['1. Satu?\nA. x\nB. x\nKunci: B', ['Ada opsi yang sama']],
  ['1. Satu?\nA. w  C. y\nB. x  E. z\nKunci: C', [unclear]],
  ['1. Satu?\nA. Benar\nB. Salah\nKunci: Benar', [unclear]],
  ['1. Satu?\nA. x\nB. y\nC.\nD. z\nKunci: B', [unclear]],
  ['1. Satu?\n2. Dua?\nA. x\nB. y\nKunci: B', ['Nomor 2 tidak ditemukan']],
  ['1. Satu?\n2. Dua?\nA. x\nB. y\n3.Tiga?\nA. x\nB. y\nKunci: B', ['Nomor 2 tidak ditemukan', undefined]],
  ['1. Satu?\nA. x\nB. y\n1. Dua?\nA. x\nB. y\nKunci Jawaban\n1. B\n2. A', [noKey('B'), noKey('B')]],
  [
    '1. Satu?\nA. x\nB. y\n2. Dua?\nA. x\nB. y\nKunci Jawaban\n1. B\n2. B\nPaket 2\n1. A\n2. B',
    [noKey('A'), undefined],
  ],
  ['1. Satu?\nA. x\nB. y\n2. Dua?\nA. x\nB. y\nKunci Jawaban\n1. B. y\n2. B\n1. A. Yani', [noKey('B'), undefined]],
])('the cards of %j have the doubts %j', (text, doubts) => {
  const { cards } = parseSoalDocument(text)
  expect(cards.map(doubtOf)).toEqual(doubts)
})

test('a question keeps the statements that it numbers, and takes no instructions', () => {
  const { cards } = parseSoalDocument(
    '1. Berdoalah.\n2. Telitilah.\n1. Simak!\n1. air\n2. api\nYang panas?\nA. 1\nB. 2\n2. Dua?\nA. x\nB. y',
  )
  // slice skips the one card that comes before the two questions, so no instruction may leak into
  // "Simak!". The numbered statements stand before its options and stay in the question, though
  // they too count 1 and 2.
  expect(cards.slice(1).map((card) => card.konten_pertanyaan)).toEqual(['Simak!\n1. air\n2. api\nYang panas?', 'Dua?'])
})

test('a text between two questions belongs to those that it names', () => {
  const text = 'Data berikut untuk soal nomor 2 dan 3!\nAir itu basah.'
  const { cards } = parseSoalDocument(
    `1. Satu?\nA. x\nB. y\n${text}\n2. Dua?\nA. x\nB. y\n3. Tiga?\nA. x\nB. y\n4. Empat?\nA. x\nB. y`,
  )
  // The text is copied in front of both questions it names, and must not run on in option B of the
  // first.
  const questions = ['Satu?', `${text}\nDua?`, `${text}\nTiga?`, 'Empat?']
  expect(cards.map((card) => card.konten_pertanyaan)).toEqual(questions)
})

test('a text that names no question is seen where it stands', () => {
  const { cards } = parseSoalDocument('1. Satu?\nA. v\nB. w\nC. x\nD. y\nE. z\nSimak!\nAir.\n2. Dua?\nA. x\nB. y')
  // With no number to go by, the text is not moved: it runs on in option E, and the doubt points
  // the teacher to it.
  expect([cards[0]!.opsi_jawaban_json[4]!.teks, doubtOf(cards[0]!)]).toEqual(['z Simak! Air.', unclear])
})

test('a worked answer stays with its question, and so does the key', () => {
  const answer = 'Pembahasan:\nPerhatikan airnya.'
  const { cards } = parseSoalDocument(
    `1. Satu?\nA. x\nB. y\n${answer}\nKunci: B\n2. Dua?\nA. x\nB. y\nKunci: A\n${answer}\n3. Tiga?\nA. x\nB. y`,
  )
  // The worked answer is found before the key as well as after it. The third question has neither,
  // so it gets the fallback A and an empty text.
  expect(cards.map((card) => [card.konten_pertanyaan, card.kunci_jawaban, card.pembahasan])).toEqual([
    ['Satu?', 'B', 'Perhatikan airnya.'],
    ['Dua?', 'A', 'Perhatikan airnya.'],
    ['Tiga?', 'A', ''],
  ])
})

test('initials in an option begin no other', () => {
  const [card] = parseSoalDocument('1. Siapa?\nA. R. A. Kartini\nB. A. Yani').cards
  expect(card!.opsi_jawaban_json.slice(0, 2).map(({ teks }) => teks)).toEqual(['R. A. Kartini', 'A. Yani'])
})

test('a question whose options are pictures, and so lost in the text, stands by itself', () => {
  const { cards } = parseSoalDocument('1. Satu?\nA.\nB.\n2. Dua?\nA. x\nB. y')
  // The first card has no filled option, where two are needed. The second names no key, but its
  // fallback A is a filled option, so it is ready.
  expect(cards.map((card) => [card.konten_pertanyaan, isImportCardReady(card)])).toEqual([
    ['Satu?', false],
    ['Dua?', true],
  ])
})

test('a question cut by a page break is whole once merged, with its picture, and a picture fills an option', () => {
  // The blank line cuts the block in two, so the upper card has one option only and cannot be
  // ready.
  const [upper, lower] = parseSoalDocument('Mana?\nA. satu\n\nB. dua').cards
  expect(isImportCardReady(upper!)).toBe(false)
  // The picture comes from the lower card because the upper has none. The key is set to C, an
  // option still blank, so the card is not ready although A and B are filled.
  const card = { ...mergeCards(upper!, { ...lower!, gambar_stimulus_url: '/s.png' }), kunci_jawaban: 'C' }
  expect(card.gambar_stimulus_url).toBe('/s.png')
  expect(isImportCardReady(card)).toBe(false)
  card.opsi_jawaban_json[2]!.gambar_url = '/c.png'
  expect(isImportCardReady(card)).toBe(true)
  expect(importItemOf(card, 1).opsi_jawaban_json).toHaveLength(3)
})

test('lines stop at E, and the key follows its option', () => {
  // Counting from place 3, the lines become D and E, and the third is dropped.
  expect(splitOptionLines('- x\n- y\n- z', 3).items.map(({ kode, text }) => kode + text)).toEqual(['Dx', 'Ey'])
  const options = ['A', 'C'].map((kode) => ({ kode, teks: kode }))
  // The options A and C become A and B, so the key C turns into B. The key B matched no option
  // before, and is emptied.
  expect(['C', 'B'].map((key) => reletter(options, key).kunci_jawaban)).toEqual(['B', ''])
})

test.each([
  ['a cell, which comes with its picture', 'Bandung', '<td>Bandung</td>', true],
  ['a picture from a page', '', '<img src="a.png">', false],
  ['a text with a formula as a picture', 'Nilai x', '<p>Nilai x <img src="a.png"></p>', false],
  ['a screenshot', '', '', false],
])('%s', (_, plain, html, wanted) => {
  const getData = (type: string) => (type === 'text/html' ? html : plain)
  expect(isText({ getData } as DataTransfer)).toBe(wanted)
})
