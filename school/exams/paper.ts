import { createHash } from 'node:crypto'

import { questionsOf, type Jadwal, type Reader } from './access.ts'

/** One attempt's questions in its own order, with their options lettered anew. It is the same whenever it is asked for. */
export function paperOf(records: Reader, { bank_soal_id, setting_keamanan: settings }: Jadwal, attempt: string) {
  function shuffled<Item>(items: Item[], isWanted: boolean | undefined, nameOf: (item: Item) => string) {
    if (isWanted === false) return items
    const lots = items.map((item) => ({
      item,
      lot: createHash('sha256')
        .update(attempt + nameOf(item))
        .digest('hex'),
    }))
    return lots.sort((a, b) => (a.lot < b.lot ? -1 : 1)).map(({ item }) => item)
  }
  const questions = shuffled(questionsOf(records, bank_soal_id), settings.shuffle_questions, ({ id }) => id).map(
    (soal) => ({
      ...soal,
      options: shuffled(soal.opsi_jawaban_json, settings.shuffle_options, ({ kode }) => soal.id + kode),
    }),
  )
  const options = new Map(questions.map((soal) => [soal.id, soal.options]))
  const letters = ['A', 'B', 'C', 'D', 'E']
  return {
    /** Named field by field: neither key nor worked answer may come along. */
    soal: questions.map((soal, n) => ({
      id: soal.id,
      nomor_urut: n + 1,
      jenis_soal: 'PG',
      konten_pertanyaan: soal.konten_pertanyaan,
      gambar_stimulus_url: soal.gambar_stimulus_url,
      opsi_jawaban_json: soal.options.map(({ teks, gambar_url }, place) => ({
        kode: letters[place],
        teks,
        gambar_url,
      })),
    })),
    /** As the student saw it, which is also how violations name a question. */
    numberOf: (soalId: string) => questions.findIndex(({ id }) => id === soalId) + 1,
    has: (soalId: string) => options.has(soalId),
    toBank: (soalId: string, shown: string) => options.get(soalId)?.[letters.indexOf(shown)]?.kode ?? '',
    toShown: (soalId: string, own: string) =>
      letters[options.get(soalId)?.findIndex(({ kode }) => kode === own) ?? -1] ?? '',
  }
}
