// The questions as one student was given them.
import { createHash, randomUUID } from 'node:crypto'
import { isDeepStrictEqual } from 'node:util'

import { activeSemester } from '../academic/periods.ts'
import type { Records, Row } from '../engine/store.ts'
import { questionsOf, semesterOf, type Jadwal, type Peserta, type Reader } from './access.ts'

type Soal = Row<'cbt/soal'>

/** What somebody who begins now is given. Most of a school shares one copy of a bank. */
export function newPaper(records: Records, jadwal: Jadwal) {
  const { bank_soal_id, setting_keamanan: settings } = jadwal
  const { id: semester_id } = semesterOf(records, jadwal)
  const soal = questionsOf(records, bank_soal_id)
  const known = records
    .find('cbt/naskah', { bank_soal_id, semester_id })
    .find((one) => isDeepStrictEqual(one.soal, soal))
  const id = known?.id ?? randomUUID()
  const bank = records.get('cbt/bank-soal', bank_soal_id)
  if (!known) records.put('cbt/naskah', { id, bank_soal_id, semester_id, soal })
  return {
    id,
    shuffle_questions: (settings.shuffle_questions ?? bank?.acak_soal) !== false,
    shuffle_options: (settings.shuffle_options ?? bank?.acak_opsi) !== false,
  }
}

/** Whatever has become of their bank since. */
export const questionsFor = (records: Reader, { bank_soal_id }: Jadwal, { paper }: Peserta) =>
  records.get('cbt/naskah', paper?.id)?.soal ?? questionsOf(records, bank_soal_id)

const questionIn = (soal: Soal) => `${soal.konten_pertanyaan} ${soal.gambar_stimulus_url ?? ''}`
const numbersIn = ({ konten_pertanyaan }: Soal) => konten_pertanyaan.match(/\d+/g)?.join(' ')
/** What each letter says. */
const optionsOf = ({ opsi_jawaban_json }: Soal) =>
  new Map(opsi_jawaban_json.map(({ kode, teks, gambar_url }) => [kode, `${teks ?? ''} ${gambar_url ?? ''}`]))

/** Whether a question reads as before, but for a slip of the pen. */
function isSlip(given: Soal, now: Soal) {
  const [a = '', b = ''] = [given, now].map((soal) => questionIn(soal).replace(/[^\p{L}\p{N}]/gu, ''))
  const [shorter, longer] = [a.length, b.length].toSorted((one, other) => one - other) as [number, number]
  let [start, end] = [0, 0]
  while (start < shorter && a[start] === b[start]) start++
  while (end < shorter - start && a.at(-1 - end) === b.at(-1 - end)) end++
  return longer - start - end <= 2
}

/**
 * A mended text, key or weight holds also where the question has been given out. Its options keep their letters there. What
 * was sat in an earlier semester stays as it was: its report cards are out, and a bank that is used again is changed for
 * others.
 */
export function mendPapers(records: Records, soal: Soal) {
  const { bank_soal_id } = soal
  for (const paper of records.find('cbt/naskah', { bank_soal_id, semester_id: activeSemester(records)?.id })) {
    const mended = paper.soal.map((given) => (given.id === soal.id ? mend(given, soal) : given))
    if (!isDeepStrictEqual(mended, paper.soal)) records.put('cbt/naskah', { ...paper, soal: mended })
  }
}

function mend(given: Soal, now: Soal): Soal {
  const [before, after] = [optionsOf(given), optionsOf(now)]
  const isSameQuestion = questionIn(given) === questionIn(now)
  const texts = [...after.values()]
  if (!isSameQuestion && ![...before.values()].some((text) => texts.includes(text))) return given
  // With other numbers or words and another answer it is a new question, made of the old one for the next class.
  const isNewAnswer = before.get(given.kunci_jawaban) !== after.get(now.kunci_jawaban)
  if (isNewAnswer && (numbersIn(given) !== numbersIn(now) || !isSlip(given, now))) return given
  // Of two options that read the same by a slip, one may be mended where it stands.
  const hasMoved = (text: string) => [...after].some(([kode, said]) => said === text && before.get(kode) !== text)
  // A new text with a new key in a new wording is another question's.
  const isNewKey = (kode: string) => !isSameQuestion && kode === now.kunci_jawaban && kode !== given.kunci_jawaban
  const isOnlyReworded = [...before].every(
    ([kode, text]) => after.get(kode) === text || (after.has(kode) && !hasMoved(text) && !isNewKey(kode)),
  )
  const { nomor_urut } = given
  if (isOnlyReworded && after.size === before.size) return { ...now, nomor_urut }
  const right = [given.kunci_jawaban, ...before.keys()].find(
    (kode) => before.get(kode) === after.get(now.kunci_jawaban),
  )
  return { ...now, nomor_urut, opsi_jawaban_json: given.opsi_jawaban_json, kunci_jawaban: right ?? given.kunci_jawaban }
}

/** One attempt's questions in its own order, with their options lettered anew. It is the same whenever it is asked for. */
export function paperOf(records: Reader, jadwal: Jadwal, peserta: Peserta) {
  const { attempt_id, paper = jadwal.setting_keamanan } = peserta
  function shuffled<Item>(items: Item[], isWanted: boolean | undefined, nameOf: (item: Item) => string) {
    if (isWanted === false) return items
    const lots = items.map((item) => ({
      item,
      lot: createHash('sha256')
        .update(attempt_id + nameOf(item))
        .digest('hex'),
    }))
    return lots.sort((a, b) => (a.lot < b.lot ? -1 : 1)).map(({ item }) => item)
  }
  const given = questionsFor(records, jadwal, peserta)
  const questions = shuffled(given, paper?.shuffle_questions, ({ id }) => id).map((soal) => ({
    ...soal,
    options: shuffled(soal.opsi_jawaban_json, paper?.shuffle_options, ({ kode }) => soal.id + kode),
  }))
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
