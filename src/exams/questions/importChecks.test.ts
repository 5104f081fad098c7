/*
 * Reads whole papers and compares the mark of each resulting card with an expected list. A plain
 * paper of four questions is the base: one table spoils it by a single replacement and names the
 * marks this must cause, the other holds papers in rarer layouts that must cause none. The last
 * test follows one incomplete card through rereading and merging.
 */
import { expect, test } from 'vitest'

import { isDoubtful, mergeCards, readDocument, rereadCard } from './rules'

/**
 * The name goes into each option too, so that a slip such as "D. empat Air" hits one question
 * only. The closing line break lets questions be joined as they are.
 */
const question = (number: number, name: string) =>
  `${number}. ${name}?\nA. satu ${name}\nB. dua ${name}\nC. tiga ${name}\nD. empat ${name}\n`
const keys = 'Kunci Jawaban\n1. A\n2. B\n3. C\n4. D'
const paper = question(1, 'Api') + question(2, 'Air') + question(3, 'Batu') + question(4, 'Kayu') + keys

/**
 * Gives one entry a card, so the length of the list also tells how many cards were read. A
 * doubtful card without words of its own shows as 'kunci', a plain one as an empty string.
 */
const doubtsIn = (text: string) =>
  readDocument(text, 1).cards.map((card) => (isDoubtful(card) ? (card.doubt ?? 'kunci') : ''))

// Each row holds the text to replace, the slip, and the mark of each card. With 5 in place of 3
// the numbers run 1, 2, 5, 4: neither 5 nor 4 follows its neighbour, and the card before a gap is
// marked as well, hence three marks. Without its number the third question ends up in the second,
// which leaves three cards.
test.each([
  ['C. tiga Air', 'tiga Air', ['', 'huruf opsi C tidak jelas', '', '']],
  ['D. empat Air', 'C. empat Air', ['', 'huruf opsi D tidak jelas', '', '']],
  ['D. empat Air\n', '', ['', 'ada 3 opsi, soal lain 4', '', '']],
  ['D. empat Air', 'D. empat Air\nE. lima\nF. enam', ['', 'opsi F terlewat', 'memuat opsi soal lain', '']],
  ['D. empat Air', 'D. empat (Air', ['', 'opsi D memuat teks lain', '', '']],
  ['D. empat Air', 'D. empat Air\nSkor: 2', ['', '', 'memuat teks di atas nomornya', '']],
  ['D. empat Air', 'D. empat Air\nKunci: B\nPerhatikan gambar!', ['', 'pembahasan memuat teks lain', '', '']],
  ['Batu?', 'Batu?\nUjian Akhir Kelas X\nPilih!\nUjian Akhir Kelas X', ['', '', 'memuat judul halaman', '']],
  ['2. Air', '\nUjian Akhir Kelas X\n2. Air', ['', 'memuat teks di atas nomornya', '', '']],
  ['3. Batu', 'Batu', ['', 'memuat soal lain', 'nomor soal tidak urut']],
  ['3. Batu', '5. Batu', ['', ...Array<string>(3).fill('nomor soal tidak urut')]],
  ['2. Air', 'Soal SAS – Halaman 2\n2. Air', ['', 'memuat judul halaman', '', '']],
  ['2. Air', '2. Perhatikan gambar!\nAir', ['', 'gambar belum ada', '', '']],
  ['dua Air', 'lim┬(x→2)', ['', 'rumus belum rapi', '', '']],
  ['2. Air', '2. Arti kata air dalam teks tersebut', ['', 'teks yang ditanyakan belum ada', '', '']],
  ['1. Api', '1. Teks untuk soal 1 dan 2\nApi', ['', 'teks yang ditanyakan belum ada', '', '']],
  ['2. Air', '2. Indikator: Siswa tahu.\nAir', ['', 'memuat petunjuk atau kisi-kisi', '', '']],
  // A list without numbers lacks one, and none of its keys is sure.
  ['1. A\n2. B\n3. C\n4. D', 'A, B, C', ['kunci', 'kunci', 'kunci', '']],
  [keys, 'Kunci: Kayu manis', ['', '', '', '']],
  [keys, 'Kunci: Berkayu', ['', '', '', 'kunci']],
])('with %j as %j the paper has doubts', (plain, slip, doubts) => {
  // Only the first occurrence is replaced, so the text of a row must first occur where the slip is
  // meant.
  expect(doubtsIn(paper.replace(plain, slip))).toEqual(doubts)
})

/**
 * All four questions share the same options, so each card has to be found behind the one before
 * it.
 */
const four = (options: string) => [1, 2, 3, 4].map((number) => `${number}. Soal ke-${number} adalah ....\n${options}`)
// Where parts count anew, eight cards bear 1 to 4 twice while the keys run from 1 to 8, so key 5
// belongs to the first question of the second part.
test.each([
  ['columns', four('a. Kas\tc. Modal\nb. Utang\td. Prive\nKunci: c').join('\n')],
  ['one line', `${four('A. 4  B. 5  C. R. A. Kartini  D. [2, 5)').join('\n\n')}\nKunci: 1-4: A B C D`],
  ['keys that name their options', four('(A) Kas\n(B) Modal *\n(C) Utang\nPembahasan: Lihat\nbuku.').join('\n')],
  [
    'parts that count anew',
    `${[...four('A. x\nB. y'), 'B. Lanjutan', ...four('A. x\nB. y')].join('\n')}\nKunci Jawaban\n1.A 2.B 3.A 4.B 5.B 6.A 7.B 8.A`,
  ],
  [
    'signs of its own',
    `${four('A. 1), 2), dan 3)\nB. Kas (D), modal (K)\nC. Kas (K), modal (D)\nD. semua').join('\n')}\nKEY\n1. A 2. B 3. A 4. B`,
  ],
  ['one wording', `${four('Pernyataan yang tepat adalah\nA. x\nB. y').join('\n')}\nKunci: A, B, A, B`],
  ['a list of keys below each part', ['A', 'B'].map((name) => `PAKET ${name}\n${paper}\n\n`).join('')],
  ['reasons', `${four('A. x\nB. y').join('\n')}\nKUNCI JAWABAN\n1. A – karena x.\n2. B (y)\n3. A\n4. B`],
  [
    'texts, lists and a dialogue',
    `Teks untuk soal 1 dan 2\nIbu pergi.\n${four('A. 1 dan 2\nB. 2 dan 3').join('\n')}
5. Simak!\n1. air\n2. api\n3. batu\nYang panas?\nA. 1\nB. 2\n6. Read!\nAndi: Hi!\nBudi: Hello!\nWho is polite?\nA. Andi\nB. Budi
B. Benar Salah\n1. Api panas.\nA. Benar\nB. Salah\nKunci Jawaban\n1.A 2.B 3.A 4.B 5.B 6.A\nB. 1.A`,
  ],
  [
    'lines that a page has wrapped',
    `${four('A. Majelis Permusyawaratan Rakyat bersama Dewan\nPerwakilan Daerah\nB. Presiden').join('\n')}\n5. Siapa?\nA. x\nB. y\nKunci: 1-3 ABA  4-5 BA`,
  ],
])('a well-made paper with %s has none', (_, text) => {
  expect(doubtsIn(text).filter(Boolean)).toEqual([])
})

test('a card loses its mark once its text is right, and not by being read again', () => {
  // The second question has three options here while the others have four, which is what marks it.
  const cut = readDocument(paper.replace('D. empat Air\n', ''), 1).cards[1]!
  expect(isDoubtful(rereadCard(cut)!)).toBe(true)
  expect(isDoubtful(rereadCard({ ...cut, raw_source_block: question(2, 'Air') })!)).toBe(false)
  // The other card differs in its source alone, which holds just the lost option.
  expect(isDoubtful(mergeCards(cut, { ...cut, raw_source_block: 'D. empat Air' }))).toBe(false)
})
