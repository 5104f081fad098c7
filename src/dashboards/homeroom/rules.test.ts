/*
 * Pins down the homeroom rules with small records: the picker's labels, the early warnings, the
 * conduct list, the changes of officers and the roster's text. All of them are imported through
 * `./rules`, which hands on the modules for organisation and watch. The four students and their
 * officer records further down are shared by the tests after them, so a change there shifts
 * several expectations at once.
 */
import { expect, test } from 'vitest'

import {
  classPosts,
  disciplineEntries,
  ewsEntries,
  isCritical,
  journalCategoryOf,
  officerChanges,
  regusOf,
  rosterText,
  toWaliKelasOption,
  withClass,
  type RawEwsEntry,
} from './rules'

// `withClass` has to come first: it lifts the teacher out of `User` and the class out of the unit.
// The bare record has neither, so both names fall back to their defaults and the NIP is left out.
test('an option finds teacher and class wherever the record has them', () => {
  const bare = { id: 't', is_active: true, guru_id: 'g' }
  const nested = withClass({
    ...bare,
    User: { Guru: { nama_guru: 'Ani', nip: '19' } },
    StrukturOrganisasi: { Kelas: { id: 'k', nama_kelas: 'X 1' } },
  })
  expect(toWaliKelasOption(nested, 'kelas_id')).toMatchObject({ value: 'k', label: 'Ani (NIP: 19) - [Wali Kelas X 1]' })
  expect(toWaliKelasOption(withClass(bare), 'assignment_id')).toMatchObject({
    value: 't',
    label: 'Guru - [Wali Kelas Kelas]',
  })
})

test('a journal category outside the table shows its code', () => {
  // One code of the table, one unknown code that is shown as it stands, and an empty one that gets
  // the default label.
  expect(['RAPAT_ORTU', 'LAIN', ''].map((code) => journalCategoryOf(code).label)).toEqual([
    'Rapat Orang Tua',
    'LAIN',
    'Lainnya',
  ])
})

// The third row gives 0, not 90: a null counts as given, and 0 lies below 75. In the fourth, three
// absences are enough despite 80 percent. In the last, the 0 of the first field wins over the 5,
// and 75 itself is not critical.
test.each<[RawEwsEntry, number | undefined, boolean]>([
  [{ total_alfa: 4 }, undefined, true],
  [{ total_alfa: 2 }, undefined, false],
  [{ persentase_kehadiran: null, persentase: 90 }, 0, true],
  [{ persentase: '80', alfaCount: 3 }, 80, true],
  [{ persentase: 74 }, 74, true],
  [{ persentase: 75, totalAlphaThisMonth: 0, total_alfa: 5 }, 75, false],
])('%o has the percentage %s, and is critical: %s', (raw, percent, critical) => {
  // The alert must go unused, as the list has an entry.
  const [entry] = ewsEntries([raw], [{ nama: 'Tidak dipakai' }])
  expect([entry!.persentase, isCritical(entry!)]).toEqual([percent, critical])
})

test("the summary's alerts stand in for an empty list, without a made-up percentage", () => {
  // Undefined rather than 0, which `isCritical` would take for a percentage below 75.
  expect(ewsEntries([], [{ siswaId: 's', nama: 'Ani' }])).toMatchObject([
    { id: 's', persentase: undefined, kategoriRisk: 'TINGGI' },
  ])
})

test('violations come before cases, each with its own defaults', () => {
  // 23:30 UTC on the 5th is already the 6th at the school, so the case moves on a day while the
  // violation keeps the date it was written with.
  expect(
    disciplineEntries(
      [{ id: 'v', tanggal: '2026-01-05T01:00:00Z' }],
      [{ id: '17', created_at: '2026-01-05T23:30:00Z' }],
      'X 1',
    ),
  ).toMatchObject([
    { id: 'v', tanggal: '2026-01-05', status: 'BARU', sumber: 'TATIB', kelas: 'X 1' },
    { id: 'bk-17', tanggal: '2026-01-06', status: 'PROSES', sumber: 'BK', jenisPelanggaran: 'Konseling Kasus Siswa' },
  ])
})

/**
 * Ids equal names to make the expectations readable. Only Ani has a gender, so the roster prints
 * "(P)" for her and "(Siswa)" for Budi.
 */
const students = ['Ani', 'Budi', 'Cici', 'Dedi'].map((nama_siswa) => ({
  id: nama_siswa,
  nama_siswa,
  jenis_kelamin: nama_siswa === 'Ani' ? 'P' : null,
}))
/**
 * Dedi's title comes first and contains "Ketua" too: a search for that word alone would take him
 * for the leader.
 */
const officers = [
  { id: '0', siswa_id: 'Dedi', custom_title: 'Wakil Ketua' },
  { id: '1', siswa_id: 'Ani', custom_title: 'Ketua Kelas' },
  { id: '2', siswa_id: 'Budi', custom_title: 'Sekretaris 1' },
  { id: '3', siswa_id: 'Cici', custom_title: 'Petugas Absensi' },
].map((officer) => ({ kelas_id: 'k', ...officer }))

// Whoever stays in a post is posted again, under the title of their place in the choice: Budi,
// chosen second, goes from "Sekretaris 1" to "Sekretaris 2" without a removal. An empty choice
// just removes.
test.each([
  ['km', ['Ani'], [], ['Ketua Murid (KM)']],
  ['km', [], ['1'], []],
  ['sekretaris', ['Dedi'], ['2'], ['Sekretaris 1']],
  ['sekretaris', ['Dedi', 'Budi'], [], ['Sekretaris 1', 'Sekretaris 2']],
] as const)('saving %s with %o removes %o and posts %o', (post, chosen, removed, posted) => {
  // The rows are readonly through `as const`, so the choice is copied into a plain array.
  const { remove, create } = officerChanges(post, [...chosen], officers, 'k')
  expect([remove.map(({ id }) => id), create.map(({ custom_title }) => custom_title)]).toEqual([removed, posted])
})

test('whoever has several records for a post holds it once, and loses all of them with it', () => {
  // Each record stands here twice, the second time with a "b" after its id.
  const twice = [...officers, ...officers.map((one) => ({ ...one, id: `${one.id}b` }))]
  const [km, , secretaries] = classPosts({ posts: {}, regus: {} }, twice, students)
  expect([km!.assignedStudentIds, secretaries!.assignedStudentIds]).toEqual([['Ani'], ['Budi']])
  const removed = (['km', 'sekretaris'] as const).map((post) => officerChanges(post, ['Dedi'], twice, 'k').remove)
  expect(removed.map((records) => records.map(({ id }) => id))).toEqual([
    ['1', '1b'],
    ['2', '2b'],
  ])
})

test("the leader is the officer record's, and who has left the class holds no post", () => {
  // The plan's Dedi loses to Ani's officer record. For the deputy the plan counts instead: its
  // only id belongs to no student, and Dedi's record as "Wakil Ketua" doesn't fill the gap.
  const [km, wakil] = classPosts({ posts: { km: ['Dedi'], wakil: ['pindah'] }, regus: {} }, officers, students)
  expect([km!.assignedStudentNames, wakil!.assignedStudentNames]).toEqual([['Ani'], ['(Belum Ditentukan)']])
})

test('the roster reads as a WhatsApp message, and a regu that lost its coordinator has another', () => {
  // "pindah" is not among the members, so Ani, the first of them, leads in the expected text. Regu
  // 2 is missing from the plan and is printed with no members and no coordinator line.
  const plan = { posts: {}, regus: { 1: { members: ['Ani', 'Budi'], koordinator: 'pindah' } } }
  const regus = regusOf(plan, students, [
    { index: 1, name: 'Senin' },
    { index: 2, name: 'Selasa' },
  ])
  expect(rosterText('X Akl', regus)).toBe(`🧹 *JADWAL REGU PIKET KEBERSIHAN KELAS X AKL*
Total Peserta: 2 Siswa (2 Regu Kerja)
──────────────────────

📅 *SENIN (Regu 1)* - 2 Siswa
👑 *Koordinator:* Ani
Anggota:
  1. Ani (P)
  2. Budi (Siswa)

📅 *SELASA (Regu 2)* - 0 Siswa
Anggota:

_Mohon hadir 15 menit sebelum bel masuk dan menjaga ketertiban 5R kelas._
*Wali Kelas X Akl*`)
})
