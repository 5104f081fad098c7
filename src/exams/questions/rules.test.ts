import { expect, test } from 'vitest'

import {
  importItemOf,
  isImportCardReady,
  mergeCards,
  parseAnswerKeyList,
  parseSoalDocument,
  parseSoalText,
  questionsOfText,
  reletter,
  splitOptionLines,
} from './rules'
import { isText, textOf } from './transfers'

test.each([
  ['1. Ibu kota?\nb) Bogor\n[C] Jakarta *\na. Solo\nKunci: A', 'Ibu kota?', ['Solo', 'Bogor', 'Jakarta'], 'C'],
  ['Akar 400?\na. 18  c. 20\nb. 19  d. 21\nKunci: C', 'Akar 400?', ['18', '19', '20', '21'], 'C'],
  ['Akar 400?\na.18\tc.20\nb.19\td.21\nKunci: C', 'Akar 400?', ['18', '19', '20', '21'], 'C'],
  [
    'Siapa?\nA.Ir. Soekarno\nB.Drs. Hatta\nC.H. Agus\nKunci: B',
    'Siapa?',
    ['Ir. Soekarno', 'Drs. Hatta', 'H. Agus'],
    'B',
  ],
  [
    'Siapa?\nA. J. Watt\tC. Bell\nB. Thomas A. Edison\tD. I. Newton',
    'Siapa?',
    ['J. Watt', 'Thomas A. Edison', 'Bell', 'I. Newton'],
    undefined,
  ],
  ['Siapa?\nA. A. Yani\nB. D. I. Panjaitan\nKunci: A', 'Siapa?', ['A. Yani', 'D. I. Panjaitan'], 'A'],
  ['Mana?\nA.\ta.pop(1)\nB.\tb.pop(1)\nKunci: A', 'Mana?', ['a.pop(1)', 'b.pop(1)'], 'A'],
  ['Simak!\nC. Babbage?\nA.x\tC.PT. Y\nB.y\tD.z\nKunci: C', 'Simak!\nC. Babbage?', ['x', 'y', 'PT. Y', 'z'], 'C'],
  ['Mana?\nA.Yogya.\tC.Kas (D)\nB.Solo.\tD.x\nKunci: C', 'Mana?', ['Yogya.', 'Solo.', 'Kas (D)', 'x'], 'C'],
  ['Mana?\n(A) x (B)\t(C) z\n(B) y\nKunci: C', 'Mana?', ['x (B)', 'y', 'z'], 'C'],
  ['Tanda kali di lembar sebar?\nA. +\nB. *\nC. -\nKunci: B', 'Tanda kali di lembar sebar?', ['+', '*', '-'], 'B'],
  ['**Mana?**\n- A. 2**3\n- **B. dua**\n- C. tiga', 'Mana?', ['2**3', 'dua', 'tiga'], 'B'],
  [
    'Cetak?\nfor i in x:\n\tif i:\n\t    print(i)\nA. 1\nB. 2',
    'Cetak?\nfor i in x:\n    if i:\n        print(i)',
    ['1', '2'],
    undefined,
  ],
  ['Mana?\vA. satu\vB. dua\vKunci: B', 'Mana?', ['satu', 'dua'], 'B'],
  ['Hasil 2 + 3? A. 4 B. 5 C. 6\nJawaban: b', 'Hasil 2 + 3?', ['4', '5', '6'], 'B'],
  ['Mana?\nA. satu *\tB. dua\nC. tiga\tD. empat', 'Mana?', ['satu', 'dua', 'tiga', 'empat'], 'A'],
  ['Mana?\nA. satu\nB. dua yang\npanjang*', 'Mana?', ['satu', 'dua yang panjang'], 'B'],
  ['Mana? A. satu B. dua C.\ntiga D. empat\nKunci: C', 'Mana?', ['satu', 'dua', 'tiga', 'empat'], 'C'],
  ['Hasil 2 + 3?\na.4 b.5 c.6 d.7\nKunci: b', 'Hasil 2 + 3?', ['4', '5', '6', '7'], 'B'],
  ['Hasil 2 + 3?\nA. 4\nB. 5\n✅ **Jawaban: B. 5**', 'Hasil 2 + 3?', ['4', '5'], 'B'],
  ['Hasil 2 + 3?\nA. 4\nB. 5\nJawaban yang benar adalah B', 'Hasil 2 + 3?', ['4', '5'], 'B'],
  ['Hasil 2 + 3? A. 4 B. 5 C. 6 (Kunci Jawaban: B)', 'Hasil 2 + 3?', ['4', '5', '6'], 'B'],
  ['Hasil 2 + 3?\nA. 4\nB. 5 ✅\nC. 6', 'Hasil 2 + 3?', ['4', '5', '6'], 'B'],
  ['Soal 2: Mana?\nA. panjang\nsekali\nB. dua\nKunci: B', 'Mana?', ['panjang sekali', 'dua'], 'B'],
  [
    'Read!\nA: Hi!\nB: Hello!\nThis is ...\nA. a greeting\nB. a farewell\nKey: A',
    'Read!\nA: Hi!\nB: Hello!\nThis is ...',
    ['a greeting', 'a farewell'],
    'A',
  ],
  ['Read!\nA: Hi!\nB: Hello!\nWho is polite?', 'Read!\nA: Hi!\nB: Hello!\nWho is polite?', [], undefined],
  ['Luas?\nA) 2(a + b)\tC) b\nB) a\tD) 2b\nKunci: C', 'Luas?', ['2(a + b)', 'a', 'b', '2b'], 'C'],
  ['Hanya soal\nKunci: C', 'Hanya soal\nKunci: C', [], 'C'],
])('reads %j', (text, question, options, kunciJawaban) => {
  const parsed = parseSoalText(text)!
  expect({ ...parsed, options: parsed.options.map(({ teks }) => teks) }).toMatchObject({
    question,
    options,
    kunciJawaban,
  })
})

const marker = 'Tandai satu oval saja.'
test.each([
  ['1. Satu?\nA. a1\nB. b1\n2. Dua? A. a2 B. b2\nKunci Jawaban\n1. B 2. A', 'BA'],
  ['1. Satu?\nA. a1\nB. b1\n\n2. Dua?\nA. a2\nB. b2\n\nKunci: 1.B 2.A', 'BA'],
  ['1. Satu?\nA. a1\nB. b1\n2. Dua?\nA. a2\nB. b2\nKunci Jawaban Pilihan Ganda\n1. B\n2. A', 'BA'],
  ['1. Satu?\nA. a1\nB. b1\nKunci Jawaban:\nB\n2. Dua?\nA. a2\nB. b2\nKunci Jawaban:\nA', 'BA'],
  ['1. Satu?\nA. a1\nB. b1\n2. Dua?\nA. a2\nB. b2\nKunci Jawaban PSAS Kelas X\nNo\tKunci\n1\tB\n2\tA', 'BA'],
  ['1.Satu?\nA.a1\nB. b1\n2.Dua?\nA. a2\nB.b2\nKunci Jawaban\n1B 2A', 'BA'],
  [
    '### Soal 1\nSatu?\nA. a1\nB. b1\n\n---\n\n### Soal 2\nDua?\nA. a2\nB. b2\n\n## Kunci Jawaban\n1. **B**\n2. **A**',
    'BA',
  ],
  [
    '1. Satu?\nA. a1\nB. b1\n2. Dua?\nA. a2\nB. b2\nKunci Jawaban\nI. Pilihan Ganda\n1. B\n2. A\nII. Essay\n1. A noun is it.',
    'BA',
  ],
  ['Satu?\nA. a1\nB. b1\nKunci: B\n\nDua?\nA. a2\nB. b2', 'BA'],
  ['**Nomor 1**\nSatu?\nA. a1\nB. b1\nKunci: B\nNo. 2\nDua?\nA. a2\nB. b2', 'BA'],
  [`1. Satu? *\n1 poin\n${marker}\n○ a1\n○ b1\nHalaman 1 dari 2\n2. Dua? *\n${marker}\n○ a2\n○ b2`, 'AA'],
])('cuts %j into two questions', (text, keys) => {
  const items = parseSoalDocument(text).cards.map(importItemOf)
  const texts = items.flatMap((item) => [item.konten_pertanyaan, ...item.opsi_jawaban_json.map(({ teks }) => teks)])
  expect(texts).toEqual(['Satu?', 'a1', 'b1', 'Dua?', 'a2', 'b2'])
  expect(items.map((item) => item.kunci_jawaban).join('')).toBe(keys)
})

test('a table of keys in two pairs of columns is read by its numbers', () => {
  expect(parseAnswerKeyList('No\tKunci\tNo\tKunci\n1\tA\t3\tC\n2\tB\t4\tD')).toEqual({ 1: 'A', 2: 'B', 3: 'C', 4: 'D' })
  expect(parseAnswerKeyList('1 2 3\nB C A')).toEqual({ 1: 'B', 2: 'C', 3: 'A' })
})

test.each([
  ['1. Hasil?\nA. satu  C. tiga\nB. dua  D. empat\nKunci: C', 'Hasil?', 'tiga'],
  ['1. Siapa?\nA. Cut Nyak Dien\nB. R. A. Kartini\nC. R. E. Martadinata\nKunci: C', 'Siapa?', 'R. E. Martadinata'],
  ['1. Siapa?\nA. Soeharto\nB. K.H. A. Dahlan\nC. Soekarno\nKunci: B', 'Siapa?', 'K.H. A. Dahlan'],
  [
    '1. Simak!\n1. air\n2. api\nYang panas?\nA. 1\nB. 2\n2. Lain?\nA. x\nB. y\nKunci Jawaban\n1. B\n2. A',
    'Simak!\n1. air\n2. api\nYang panas?',
    '2',
  ],
  [
    '1. Great?\nA. bad\nB. sad\nC. good\nText for question 2\nA: Hi!\nB: Hello!\n2. Who?\nA. x\nB. y\nC. z\nKunci: 1. C 2. A',
    'Great?',
    'good',
  ],
  // A long line's rest is no text for the next question, and a page's number is no option's.
  [
    '1. Siapa?\nA. Ismail Marzuki  B. Kusbini  C. W. R.\nSupratman\n2. Lain?\nA. x\nB. yang panjangnya lebih dari separuh baris\n7\n3. Apa?\nA. x\nB. y\nKunci: 1. C 2. B 3. A',
    'Siapa?',
    'W. R. Supratman',
  ],
  // Numbers in columns are no keys, whatever stands above them.
  [
    '1. Ada 3 buku.\nJawaban yang tepat adalah ...\nA. 1\tC. 3\nB. 2\tD. 4\n2. Lain?\nA. x\nB. y\nKunci Jawaban\n1. C\n2. A',
    'Ada 3 buku.\nJawaban yang tepat adalah ...',
    '3',
  ],
  // Numbered instructions are no part of the first question.
  [
    'Petunjuk\n1. Berdoalah.\n2. Bacalah.\n1. Hasil?\nA. x\nB. y\n2. Lain?\nA. x\nB. y\nKunci Jawaban\n1. A\n2. B',
    'Hasil?',
    'x',
  ],
  [
    '1. Uraikan!\n2. Cocokkan!\n1. a\n2. b\ndan\n1. c\n2. d\nA. x\nB. y\nKunci Jawaban\n1. -\n2. B\n3. A',
    'Cocokkan!\n1. a\n2. b\ndan\n1. c\n2. d',
    'y',
  ],
])('in %j the key names the right option', (text, question, right) => {
  const { konten_pertanyaan, opsi_jawaban_json, kunci_jawaban } = parseSoalDocument(text).cards.find(isImportCardReady)!
  const key = opsi_jawaban_json.find(({ kode }) => kode === kunci_jawaban)!
  expect([konten_pertanyaan, key.teks]).toEqual([question, right])
})

test.each([
  // Each part of a paper may count anew, with its keys at the paper's end, or below the part, or numbered on.
  [
    '1. Satu?\n{}\n2. Dua?\n{}\nB. Benar Salah\n1. Tiga?\n{}\n2. Empat?\n{}\nKunci Jawaban\nI. 1. A 2. C\nII. 1. B 2. A',
    'ACBA',
  ],
  [
    '1. Satu?\n{}\n2. Dua?\n{}\nKunci Jawaban\n1. A\n2. C\nUlangan 2\n1. Tiga?\n{}\n2. Empat?\n{}\nKunci Jawaban\n1. B\n2. A',
    'ACBA',
  ],
  ['1. Satu?\n{}\n2. Dua?\n{}\n1. Tiga?\n{}\n2. Empat?\n{}\nKunci Jawaban\n1. A\n2. C\n3. B\n4. A', 'ACBA'],
  ['1. Satu?\n{}\n2. Dua?\n{}\nB. Jodohkan\n1. Api\n2. Air\nKunci Jawaban\n1. A\n2. C\nB. Jodohkan\n1. B\n2. A', 'AC'],
  // A title above the questions moves no key to the question before its own.
  ['Ulangan\n1. Satu?\n{}\n2. Dua?\n{}\n3. Tiga?\n{}\nKunci Jawaban\n1. B\n2. -\n3. C', 'B?C'],
  ['1. Satu?\n{}\nJawaban: Benar\n2. Dua?\n{}\nJawaban: Salah\n3. Tiga?\n{}\nJawab: C', 'ABC'],
  ['1. Satu?\n{}\n2. Dua?\n{}\n3. Tiga?\n{}\nKunci: B, C, A', 'BCA'],
  ['Kunci: B\n1. Satu?\n{}\nKunci: C\n2. Dua?\n{}\nKunci: A\n3. Tiga?\n{}', 'BCA'],
  ['1. Satu?\n{}\n2. Dua?\n{}\n3. Tiga?\n{}\n4. Empat?\n{}\nKunci\n1 – 2 : CB\t3 – 4 : AB', 'CBAB'],
  ['Key: 1. C 2. B\nUlangan\n1. Satu?\n{}\n2. Dua?\n{}', 'CB'],
  ['1. Satu?\n{}\nKunci: B\n2 Dua?\n{}\nKunci: C\n3.14 x 2?\n{}\nKunci: A', 'BCA'],
  ['1. Satu?\n{}\nKunci: B\nDua?\n{}\nKunci: C\n3. Tiga?\n{}\nKunci: A', '?A'],
  ['1. Satu?\nA. Benar\nB, Salah\nC. Ragu\n2. Dua?\n{}\nKunci\n1. C\n2. B', 'CB'],
  ['1. Satu?\n{}\n2. Dua?\n{}\nKunci Jawaban\n1. **B** – karena salah.\n2. C (ragu)', 'BC'],
  ['1. Satu?\n{}\nKunci: B dan C\nAlasannya jelas.\n2. Dua?\n{}\nKunci: B\n3. Tiga?\n{}\nKunci: A atau B', '?B?'],
  ['1. Satu?\n{}\n2. Dua?\n{}\n3. Tiga?\n{}\nKunci Jawaban\n1. B, C\n2. C\n3. B', '?CB'],
  ['Ulangan\nSoal 1\nSatu?\n{}\nSoal 2\nDua?\n{}\nKunci Soal\nNo\t1\t2\nKunci\tC\tB', 'CB'],
  ['1. Satu?\nA. Benar\nB. Salah\nB. Ragu\n2. Dua?\n{}\nKunci\n1. B\n2. C', '?C'],
  ['1. Satu?\n{}\n2. Dua?\n{}\n3. Tiga?\n{}\nKunci\n1-2: C B\n3. B. 5 C', 'CBB'],
  ['Gambar a. dan b. sama. Satu?\n{}\nDua?\n{}\nKunci: B\nTiga?\n{}\nUraian\n1. Jelaskan!', '?B?'],
  ['No\tSoal\tKunci\n1\tSatu?\n{}\tB\n2\tDua?\n{}\tC', 'BC'],
  ['1. Satu?\n{}\n2. Dua?\n{}\nKunci Jawaban\n1. B. Vitamin C\n2. A. Benar', 'BA'],
  ['1. Satu?\n{}\n\nTanya: Apa?\nJawab: Salah\n2. Itu?\n{}', '??'],
  ['1. Satu?\n{}\n2. Tanya: Apa?\nJawab: Salah\nItu?\n{}', '??'],
])('%j has the keys %s, and ? where none is sure', (text, keys) => {
  const cards = parseSoalDocument(text.replaceAll('{}', 'A. Benar\nB. Salah\nC. Ragu')).cards.filter(isImportCardReady)
  expect(cards.map((card) => (card.isKeyGuessed ? '?' : card.kunci_jawaban)).join('')).toBe(keys)
  expect(
    cards.map((card) =>
      card.opsi_jawaban_json
        .map(({ teks }) => teks)
        .join(' ')
        .trim(),
    ),
  ).toEqual(cards.map(() => 'Benar Salah Ragu'))
})

test('what stands between questions is no option, and a text to read begins the next one', () => {
  const first = 'Judul\nA. Pilihan Ganda\nPilihlah!\n1. Satu?\nA. a1\nB. b1 yang\nlebih panjang'
  const second = 'Teks untuk soal nomor 2\nIbu pergi.\n2. Siapa?\nA. a2\nB. b2\nPembahasan: Ibu.\nItu jawaban soal ini.'
  const cards = parseSoalDocument(
    `${first}\n${second}\nData soal 3\n1. air\n3. Tiga?\nA. a3\nB. b3\nB. Uraian\n1. Jelaskan!`,
  ).cards
  const items = cards.filter(isImportCardReady).map((card) => importItemOf(card, 1))
  expect(items.map((one) => [one.konten_pertanyaan, ...one.opsi_jawaban_json.map(({ teks }) => teks)])).toEqual([
    ['Satu?', 'a1', 'b1 yang lebih panjang'],
    ['Teks untuk soal nomor 2\nIbu pergi.\nSiapa?', 'a2', 'b2'],
    ['Data soal 3\n1. air\nTiga?', 'a3', 'b3'],
  ])
})

test.each([
  ['Perhatikan transaksi berikut untuk menjawab pertanyaan 3 hingga 5!', { first: 3, last: 5 }],
  ['Wacan kanggo soal nomer 3 lan 5', { first: 3, last: 5 }],
  ['Untuk soal nomor 3-5, pilihlah jawaban yang tepat!', undefined],
  ['Untuk soal nomor 1-5, berilah tanda centang!', undefined],
  ['Jumlah soal: 40, 5 lembar untuk tiap siswa', undefined],
])('%s names its questions', (line, expected) => expect(questionsOfText(line)).toEqual(expected))

test('each question that a text names has it, as an exam shuffles them', () => {
  const options = 'A. x\nB. y\n'
  const first = `Ulangan teks 2026\nBacalah teks berikut untuk menjawab\nsoal nomor 1-2!\nIbu pergi.\n1. Siapa?\n${options}2. Ke mana?\n${options}`
  const second = `3. Apa?\n${options}Text for questions 4 and 5\nI (4) .... it and (5) ....\n4. ${options}5. ${options}`
  const { cards } = parseSoalDocument(`${first}${second}B. Benar Salah\n1. Lain?\n${options}`)
  const text = 'Bacalah teks berikut untuk menjawab\nsoal nomor 1-2!\nIbu pergi.'
  const gaps = 'Text for questions 4 and 5\nI (4) .... it and (5) ....'
  expect(cards.map((card) => card.konten_pertanyaan)).toEqual([
    'Ulangan teks 2026',
    `${text}\nSiapa?`,
    `${text}\nKe mana?`,
    'Apa?',
    `${gaps}\n(4) ....`,
    `${gaps}\n(5) ....`,
    'Lain?',
  ])
})

test('headings, worked answers and another count leave each question its own text', () => {
  const first = 'A. Berilah tanda silang!\n1. Satu?\na. uraian  b. isian\nPembahasan:\nMudah.\nTeks tersebut jelas.'
  const second = '2. Dua?\nA. Kas\nModal\nB. Kas\nUtang\n3. Tiga?\nA. a3\nB. b3\nMatematika'
  const { cards } = parseSoalDocument(`${first}\n${second}\nB. Isian\n1. Satu!\n2. Dua!\n3. Tiga!\n4. Empat!`)
  const texts = cards.map((card) => [card.konten_pertanyaan, ...card.opsi_jawaban_json.map(({ teks }) => teks)])
  expect(texts.map((some) => some.filter(Boolean))).toEqual([
    ['Satu?', 'uraian', 'isian'],
    ['Dua?', 'Kas Modal', 'Kas Utang'],
    ['Tiga?', 'a3', 'b3'],
    ['Matematika\nSatu!'],
    ['Dua!'],
    ['Tiga!'],
    ['Empat!'],
  ])
})

test('a question cut by a page break is whole once merged, with its picture, and a picture fills an option', () => {
  const [upper, lower] = parseSoalDocument('Mana?\nA. satu\n\nB. dua').cards
  expect(isImportCardReady(upper!)).toBe(false)
  const card = { ...mergeCards(upper!, { ...lower!, gambar_stimulus_url: '/s.png' }), kunci_jawaban: 'C' }
  expect(card.gambar_stimulus_url).toBe('/s.png')
  expect(isImportCardReady(card)).toBe(false)
  card.opsi_jawaban_json[2]!.gambar_url = '/c.png'
  expect(isImportCardReady(card)).toBe(true)
  expect(importItemOf(card, 1).opsi_jawaban_json).toHaveLength(3)
})

test.each([
  ['(1) dan (2)\n(1) dan (3)\n(2) dan (3)', ['(1) dan (2)', '(1) dan (3)', '(2) dan (3)']],
  ['Ir. Soekarno\nMoh. Hatta\nB. J. Habibie\nA. Yani', ['Ir. Soekarno', 'Moh. Hatta', 'B. J. Habibie', 'A. Yani']],
  ['Bandung\nB. Jakarta\nC. Kota\nSolo\nD. Medan', ['Bandung', 'Jakarta', 'Kota Solo', 'Medan']],
  ['A.PT. X\tB.CV. Y', ['PT. X', 'CV. Y']],
  ['A. satu\n**B. dua**\nC. tiga', ['satu', 'dua', 'tiga']],
])('the options in %j keep what they say', (text, wanted) => {
  expect(splitOptionLines(text).items.map((item) => item.text)).toEqual(wanted)
})

test('lines stop at E, and the key follows its option', () => {
  expect(splitOptionLines('- x\n- y\n- z', 3).items.map(({ kode, text }) => kode + text)).toEqual(['Dx', 'Ey'])
  const options = ['A', 'C'].map((kode) => ({ kode, teks: kode }))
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

test.each([
  ['UTF-8', [0xef, 0xbb, 0xbf, 0x32, 0xc3, 0x97]],
  ['the old code page of Windows', [0x32, 0xd7]],
  ["Notepad's Unicode", [0xff, 0xfe, 0x32, 0, 0xd7, 0]],
])('a text saved in %s keeps its signs', async (_, bytes) => {
  expect(await textOf(new Blob([new Uint8Array(bytes)]))).toBe('2×')
})
