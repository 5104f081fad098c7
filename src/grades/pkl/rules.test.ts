/*
 * Tests which placements get papers and what the report card and the certificate then say. The
 * functions under test are called directly on small objects that hold just the fields a case
 * needs, so no request is made. The school, its settings and the class are shared by the cases
 * that build a report or certificate, and a case that needs another year spreads the class into a
 * copy.
 */
import { expect, test } from 'vitest'

import type { RaporYearSettings } from '@/grades/rules'

import {
  buildRaporPklData,
  buildSertifikatPklData,
  dueOf,
  onePerStudent,
  pklObjectivesOf,
  placementOf,
  type PklClass,
} from './rules'

/**
 * The two report days differ, so a date in a result shows which semester was chosen. The head's
 * name differs from the school's principal for the same reason.
 */
const settings = {
  tanggal_rapor_ganjil: '2024-12-20',
  tanggal_rapor_genap: '2025-06-05',
  kepsek_nama: 'Bu Baru',
} as RaporYearSettings
const school = {
  nama: 'SMK 7',
  alamat: '',
  kota: 'Garut',
  jenjang: 'SMK',
  principal: { nama: 'Pak Lama', nip: '1' },
  settings,
  profile: {},
  tenant: {},
}
/**
 * Semester '2' is the even one, which is why the cases below expect 5 June and not 20 December.
 */
const of = { kelasNama: 'XII TKR', semesterNama: '2' } as PklClass

test('the graded placement counts before a newer one, and a missing NIS matches nobody', () => {
  // Changed four months before placement b, yet it wins, because the grade is compared before the
  // date of change.
  const graded = { id: 'a', siswa_id: 'eka', nilai_akhir_pkl: 80, updated_at: '2025-01-01' }
  const other = { id: 'c', Siswa: { id: 'adi', nis: '—' } }
  const placements = [{ id: 'b', siswa_id: 'eka', updated_at: '2025-05-01' }, other, graded, { id: 'd' }]
  expect(placementOf({ id: 'eka' }, placements)).toBe(graded)
  // Budi and Adi carry the same mark for a missing NIS. Comparing it as a number would give Budi
  // the placement of Adi.
  expect(placementOf({ id: 'budi', nis: '—' }, placements)).toBeUndefined()
  // The result keeps the order of the list, not the ranking, and d is left out because it names no
  // student.
  expect(onePerStudent(placements)).toEqual([other, graded])
  // Its grade would put it first, so this fails if cancelled placements are removed only after
  // sorting.
  const cancelled = { id: 'e', siswa_id: 'eka', status: 'BATAL' as const, nilai_akhir_pkl: 40 }
  expect(placementOf({ id: 'eka' }, [cancelled, placements[0]!])).toBe(placements[0])
  expect(onePerStudent([cancelled])).toEqual([])
  // Neither is graded and both changed at the same moment, so only the start date can decide.
  const [first, second] = ['2025-03-01', '2025-04-01'].map((tanggal_mulai) => ({ ...placements[0]!, tanggal_mulai }))
  expect(onePerStudent([first!, second!])).toEqual([second])
})

test.each([
  ['of a class that is away together, everybody', [], '2020-07-13', null, ['eka', 'adi']],
  ['beside a batch that is back, who left after it only once graded', ['2020-12-18'], '2021-01-04', null, ['eka']],
  ['beside a batch that is back, who is graded before the last day', ['2020-12-18'], '2021-01-04', 80, ['eka', 'adi']],
  ['beside a batch that left before it was back, the first', ['2020-12-18'], '2020-12-14', null, ['eka']],
  ['beside one who came back early, those who left with them', ['2020-09-30'], '2020-07-13', null, ['eka', 'adi']],
])('papers are due for %s', (_, [tanggal_selesai], tanggal_mulai, nilai_akhir_pkl, due) => {
  // Eka is graded in all cases and only the end date varies; an empty list leaves it undefined.
  // What changes the outcome for Adi is the start date and the grade.
  const first = { siswa_id: 'eka', tanggal_mulai: '2020-07-13', tanggal_selesai, nilai_akhir_pkl: 80 }
  const second = { siswa_id: 'adi', tanggal_mulai, nilai_akhir_pkl }
  // In the second case Eka is back on 2020-12-18 and Adi, who left on 2021-01-04, is active
  // without a grade, so Adi waits. In the third the 80 lifts that wait.
  expect(dueOf([first, second]).map(({ siswa_id }) => siswa_id)).toEqual(due)
})

test('who goes on at another company has not come back, and whoever starts after that is not of the next batch', () => {
  const [before, after] = [
    { siswa_id: 'eka', tanggal_mulai: '2020-07-13', tanggal_selesai: '2020-09-30' },
    { siswa_id: 'eka', tanggal_mulai: '2020-10-01' },
  ]
  const late = { siswa_id: 'adi', tanggal_mulai: '2020-10-05' }
  // Eka's current placement is the second, which has not ended, so no batch counts as back and Adi
  // has nobody to wait behind.
  expect(dueOf([before, after, late])).toEqual([before, after, late])
})

test("who repeats the internship gets this year's papers, and who is only to do so last year's", () => {
  const placed = (siswa_id: string, tahun_pelajaran_id: string, tanggal_mulai: string) => ({
    siswa_id,
    tahun_pelajaran_id,
    tanggal_mulai,
    tanggal_selesai: tanggal_mulai.replace('-01', '-06'),
  })
  const then = ['eka', 'adi', 'budi'].map((name) => placed(name, 'then', '2020-01-06'))
  // A start in 2999 keeps Adi's second placement planned on whatever day the tests run.
  const [again, planned] = [placed('eka', 'now', '2020-07-13'), placed('adi', 'now', '2999-01-04')]
  // Eka's last year with a begun placement is 'now', so the older one drops out. Adi's planned one
  // does not count as begun, which leaves last year's.
  expect(dueOf([again, planned, ...then])).toEqual([again, then[1], then[2]])
})

test("absences come from the placement, its attendance, then the report; the year's head signs", () => {
  const record = buildRaporPklData(
    { sakit_pkl: 0, auto_sakit: 9, auto_izin: 2, catatan_pkl: 'Rajin\nMutasi: dari PT Maju (sering bolos)' },
    { id: 'eka', sakit: 5, izin: 5, alpa: 3 },
    of,
    school,
  )
  // The stored 0 gives way to the 9 counted by attendance, the 2 beats the row's 5, and only
  // `alpa` comes from the row. The new head has no NIP, and must not be printed with the '1' of
  // the principal.
  expect(record).toMatchObject({
    pkl: { sakit_pkl: 9, izin_pkl: 2, alpa_pkl: 3, catatan_pkl: 'Rajin' },
    sekolah: { kepala_sekolah: 'Bu Baru', nip_kepala: '' },
    tanggal_terbit: '5 Juni 2025',
  })
})

test('an internship that went on over the summer has no report card from before its end', () => {
  const referensi_sertifikat = { tanggal_terbit: '2025-08-15' }
  const issued = (tahunPelajaranNama: string, tanggal_selesai: string) => {
    const placement = { tanggal_selesai, referensi_sertifikat }
    return buildRaporPklData(placement, undefined, { ...of, tahunPelajaranNama }, school).tanggal_terbit
  }
  // August 2025 belongs to the school year after 2024/2025, so the certificate's date is used. The
  // end in June, on the next line, still lies within the year and keeps the report day.
  expect(issued('2024/2025', '2025-08-08')).toBe('15 Agustus 2025')
  expect(issued('2024/2025', '2025-06-30')).toBe('5 Juni 2025')
  expect(issued('2098/2099', '2099-08-08')).toBe('5 Juni 2025') // still at work when the year's are issued
})

test("without an objective of its own, a placement's report tells the partner's", () => {
  const placement = { hard_kompetensi_teknis: 80, Mitra: { deskripsi_tp: 'Menyambung serat optik' } }
  // Row 2 is the technical competence. It needs the score of 80 above, since a row without a score
  // shows a dash instead of the objective.
  const told = (deskripsi_tp: string | null) =>
    pklObjectivesOf(buildRaporPklData({ ...placement, deskripsi_tp }, undefined, of, school))[2]!.description
  expect([null, 'Merawat server'].map(told)).toEqual(['Menyambung serat optik', 'Merawat server'])
})

test('what nobody has assessed gets neither a score nor praise', () => {
  // A 0 is a score that somebody gave, so it must not be treated like the fields left out.
  const placement = { hard_sop_k3lh: 0 }
  const report = buildRaporPklData(placement, undefined, of, school)
  expect(pklObjectivesOf(report).map(({ score }) => score)).toEqual(['-', '0', '-', '-'])
  expect([pklObjectivesOf(report)[0]!.description, report.pkl.catatan_pkl]).toEqual(['-', '-'])
  // Only two of the eight scores are known, one from each source, so there is no mean to fall back
  // on and the final score stays null.
  expect(buildSertifikatPklData(placement, { soft_kerjasama: 70 }, school, '', {})).toMatchObject({
    durasi_jp: '792',
    penilaian: {
      hard_sop_k3lh: 0,
      soft_kerjasama: 70,
      hard_alur_bisnis: null,
      nilai_akhir_pkl: null,
      predikat_pkl: '-',
    },
  })
})
