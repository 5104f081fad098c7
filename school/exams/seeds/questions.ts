/*
 * Supplies the texts of the demo questions, each as a tuple with the right answer directly after
 * the question. Mathematics is calculated from the question's number, and the other subjects are
 * made from word pairs. The answers are not mixed here: `seedQuestions` gives the right one its
 * place.
 */
import { scatter } from '../../seed/names.ts'

/** The text, the right answer, and four wrong ones. */
export type Question = [text: string, right: string, ...wrong: string[]]

/**
 * `around(7, 1)` gives 7, 8, 6, 9, 10: the right value, then four near it. The step must not be 0,
 * or they would all be the same.
 */
const around = (right: number, step: number, unit = (n: number) => String(n)) =>
  [0, 1, -1, 2, 3].map((n) => unit(right + n * step)) as [string, ...string[]]

function sum(n: number): Question {
  // `a` runs from 2 to 8, `b` from 3 to 14 and `x` from 4 to 12. As `a` is not 0, it can serve as
  // a step for the wrong answers.
  const [a, b, x] = [2 + (scatter(n) % 7), 3 + (scatter(n * 5) % 12), 4 + (n % 9)]
  const price = (amount: number) => `Rp${amount.toLocaleString('id-ID')}`
  // The shoes cost b × 20,000 less a × 5 percent, which is b × 200 × (100 − 5a) in whole rupiah.
  // With b = 5 and a = 4 that is 100,000 less 20%, so 80,000.
  const kinds: Question[] = [
    [`Nilai x yang memenuhi persamaan ${a}x + ${b} = ${a * x + b} adalah ...`, ...around(x, 1)],
    [`Suku ke-${x} barisan aritmetika ${b}, ${b + a}, ${b + 2 * a}, ... adalah ...`, ...around(b + (x - 1) * a, a)],
    [
      `Koperasi sekolah menjual sepatu kerja seharga ${price(b * 20_000)}.\n\nSelama pekan promosi, setiap anggota mendapat potongan ${a * 5}%. Berapa yang harus dibayar seorang anggota untuk sepasang sepatu?`,
      ...around(b * 200 * (100 - a * 5), 5000, price),
    ],
    [`Diketahui f(x) = x² − ${a}x + ${b}. Nilai f(${x}) adalah ...`, ...around(x * x - a * x + b, 2)],
  ]
  // The four kinds take turns, so 20 questions hold five of each.
  return kinds[n % kinds.length]!
}

/** Asks for the second of each pair; the next pairs give the wrong answers. */
const fromPairs = (ask: (word: string) => string, pairs: Record<string, string>) =>
  Object.keys(pairs).map((word, n): Question => {
    const answers = Object.values(pairs)
    // Counting wraps around at the end: the last of ten pairs takes its wrong answers from the
    // first four. It needs at least five pairs with different answers, or one would appear twice.
    const [right, ...wrong] = [0, 1, 2, 3, 4].map((next) => answers[(n + next) % answers.length]!)
    return [ask(word), right!, ...wrong]
  })

/**
 * Functions, so that a subject's questions are made only when they are asked for.
 */
const bySubject: Record<string, () => Question[]> = {
  MTK: () => Array.from({ length: 20 }, (_, n) => sum(n)),
  BIN: () =>
    fromPairs((word) => `Makna kata "${word}" dalam teks laporan adalah ...`, {
      observasi: 'peninjauan secara cermat',
      klasifikasi: 'penyusunan menurut golongan',
      negosiasi: 'tawar-menawar untuk mencapai kesepakatan',
      anekdot: 'cerita singkat yang lucu dan mengesankan',
      argumen: 'alasan untuk memperkuat pendapat',
      hipotesis: 'anggapan yang masih harus dibuktikan',
      prosedur: 'tahap kegiatan untuk menyelesaikan pekerjaan',
      resensi: 'ulasan tentang sebuah buku',
      biografi: 'riwayat hidup yang ditulis orang lain',
      evaluasi: 'penilaian atas hasil kerja',
    }),
  BIG: () =>
    fromPairs((word) => `Which word is closest in meaning to "${word}"?`, {
      purchase: 'buy',
      repair: 'fix',
      assist: 'help',
      require: 'need',
      select: 'choose',
      reply: 'answer',
      permit: 'allow',
      construct: 'build',
      depart: 'leave',
      commence: 'begin',
    }),
  // Keys are the last part of a subject's id. `D-AKL` ends in `AKL`, finds no entry here and gets
  // an empty list.
  PPLG: () =>
    fromPairs((word) => `Dalam pengembangan perangkat lunak, ${word} digunakan untuk ...`, {
      HTML: 'menyusun struktur halaman web',
      CSS: 'mengatur tampilan halaman web',
      'kendali versi': 'mencatat riwayat perubahan kode',
      SQL: 'mengolah data dalam basis data',
      'kunci primer': 'membedakan setiap baris dalam tabel',
      indeks: 'mempercepat pencarian data',
    }),
}

/** `D-PPLG` and `K-PPLG` share their questions. */
export const questionsFor = (mapelId: string) => bySubject[mapelId.split('-').at(-1)!]?.() ?? []
