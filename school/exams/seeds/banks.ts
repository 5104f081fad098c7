/*
 * Fills the demo school with question banks, their questions and the papers made of them.
 * `seedBanks` derives a bank's owner, contributors and classes from the teaching assignments of
 * the active semester. The other two functions walk over the banks found in the store, so the
 * banks have to be there first. Ids come from `bankIdOf`, which the session seeds call as well to
 * find an exam's bank.
 */
import { activeSemester } from '../../academic/periods.ts'
import { text } from '../../engine/action.ts'
import { today } from '../../engine/clock.ts'
import type { Row } from '../../engine/store.ts'
import { scatter } from '../../seed/names.ts'
import { questionsOf, type Bank, type Reader } from '../access.ts'
import { EVENT, OLD_EVENT } from './events.ts'
import { questionsFor } from './questions.ts'

/**
 * A grade without an entry here has no numeral, and `bankIdOf` would write `undefined` into its
 * id.
 */
const romans: Record<number, string> = { 10: 'X', 11: 'XI' }

/**
 * `D-PPLG` in grade 10 becomes `bank-d-pplg-x`.
 */
export const bankIdOf = (mapelId: string, tingkat: number) => `bank-${mapelId}-${romans[tingkat]}`.toLowerCase()

/** Shared banks for three subjects, some for one major, and the first demo teacher's own. Most subjects have none yet. */
export function seedBanks(school: Reader): Bank[] {
  const semester = activeSemester(school)!

  /** Written by a demo account where one teaches it, and shared with the others who do. */
  function bank(mapel_id: string, tingkat_num: number, jurusan_id?: string): Bank {
    const teaching = school
      .find('kurikulum/guru-mapel', { mapel_id, semester_id: semester.id })
      .filter(({ kelas_id }) => school.get('academic/kelas', kelas_id)?.tingkat === tingkat_num)
    // Somebody who teaches several classes has several rows; the set leaves one entry each, in the
    // order of the rows.
    const teachers = [...new Set(teaching.map(({ guru_id }) => text(guru_id)))]
    // An id like `guru-guru` ends in a letter and is preferred to a numbered one like `guru-014`.
    // If all are numbered, the first one found owns the bank.
    const guru_id = teachers.find((id) => !/\d$/.test(id)) ?? teachers[0]!
    const tingkat = romans[tingkat_num]!
    const subject = school.get('academic/mapel', mapel_id)!.nama_mapel
    return {
      id: bankIdOf(mapel_id, tingkat_num),
      kode_bank: `PSAS-${today().slice(0, 4)}-${mapel_id}-${tingkat}`,
      judul: `PSAS - ${subject} Tingkat ${tingkat}${jurusan_id ? ` (${jurusan_id})` : ''}`,
      guru_id,
      mapel_id,
      tahun_pelajaran_id: semester.tahun_pelajaran_id,
      semester_id: semester.id,
      event_id: EVENT,
      tingkat,
      tingkat_num,
      ...(jurusan_id && { jurusan: jurusan_id, jurusan_id, target_jurusan_ids: [jurusan_id] }),
      target_kelas_ids: [...new Set(teaching.map(({ kelas_id }) => text(kelas_id)))],
      alokasi_menit: 90,
      acak_soal: true,
      acak_opsi: true,
      status: 'PUBLISHED',
      is_shared: true,
      kontributor: teachers.filter((id) => id !== guru_id).map((id) => ({ guru_id: id, can_edit_soal: true })),
    }
  }

  const [tenth, eleventh] = [bank('MTK', 10), bank('MTK', 11)]
  // Taken out first, so that the entry added below, which may not edit, is the account's only one
  // among the contributors.
  const others = eleventh.kontributor!.filter(({ guru_id }) => guru_id !== 'guru-guru')
  const own = { ...tenth, guru_id: 'guru-guru', status: 'DRAFT' as const, is_shared: false, kontributor: [] }
  // The old event has to be stored by now, since last year's bank takes its school year from it.
  const lastYear = school.get('cbt/event', OLD_EVENT)!.tahun_pelajaran_id
  return [
    tenth,
    { ...eleventh, kontributor: [...others, { guru_id: 'guru-guru', can_edit_soal: false }] },
    ...['BIN', 'BIG'].flatMap((subject) => [bank(subject, 10), bank(subject, 11)]),
    bank('SEJ', 10),
    bank('D-PPLG', 10, 'PPLG'),
    bank('D-AKL', 10, 'AKL'),
    { ...bank('K-PPLG', 11, 'PPLG'), is_kolaborasi_resmi: true, kolaborasi_badge: 'Kolaborasi 2 Unit' },
    { ...own, id: 'bank-sendiri', event_id: null, kode_bank: 'PSLM-MTK-X-M', judul: 'PSLM - Matematika Tingkat X' },
    { ...own, id: 'bank-kosong', event_id: null, kode_bank: 'TRYOUT-MTK-X-M', judul: 'TRYOUT - Matematika Tingkat X' },
    {
      ...tenth,
      id: 'bank-lalu',
      event_id: OLD_EVENT,
      tahun_pelajaran_id: lastYear,
      semester_id: `${lastYear}-genap`,
      kode_bank: 'PSAT-MTK-X',
      judul: 'PSAT - Matematika Tingkat X',
    },
  ]
}

/** Under the bank's own id: the seeded students were given these. */
export const seedPapers = (school: Reader): Row<'cbt/naskah'>[] =>
  school.find('cbt/bank-soal').map(({ id, semester_id }) => ({
    id,
    bank_soal_id: id,
    semester_id,
    soal: questionsOf(school, id),
  }))

/**
 * Subjects that `questionsFor` knows nothing about, such as `SEJ`, leave their banks without
 * questions. Ids start with the bank's id, so banks of one subject can hold the same texts side by
 * side.
 */
export const seedQuestions = (school: Reader): Row<'cbt/soal'>[] =>
  school
    .find('cbt/bank-soal')
    .filter(({ id }) => id !== 'bank-kosong')
    .flatMap((bank) =>
      questionsFor(bank.mapel_id).map(([konten_pertanyaan, right, ...wrong], n) => {
        // This one place, 0 to 4, decides both where the right answer goes and which letter is the
        // key. With 2, two wrong answers come before it, two after, and the key is `C`.
        const key = scatter(n * 7) % 5
        const options = [...wrong.slice(0, key), right, ...wrong.slice(key)]
        return {
          id: `${bank.id}-soal-${n + 1}`,
          bank_soal_id: bank.id,
          nomor_urut: n + 1,
          unit_pengajaran_id: bank.is_kolaborasi_resmi ? `unit-${n < 3 ? 1 : 2}` : null,
          jenis_soal: 'PG' as const,
          konten_pertanyaan,
          bobot: 1,
          opsi_jawaban_json: options.map((teks, place) => ({ kode: 'ABCDE'[place]!, teks, gambar_url: null })),
          kunci_jawaban: 'ABCDE'[key]!,
          pembahasan: `Jawaban yang tepat: ${right}.`,
        }
      }),
    )
