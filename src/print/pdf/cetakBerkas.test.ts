/*
 * Prints documents through the real PDF generator and reads text, positions and page counts back
 * out of the result, so the cases check what lands on the paper. The print helper supplies a
 * summons for class c with a known school, and the tests override what they need. Some cases call
 * the row, certificate and report card builders directly. The clock is frozen before each test
 * because signing dates and meeting days are derived from it.
 */
import { readPdf } from '@tests/pdf'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'

import { toAttendanceRecapRow } from '@/print/pdf/families/attendance'
import { certificateOf, reportCardOf } from '@/print/pdf/families/internship'

import { generateCetakBerkasPdf } from './cetakBerkas'
import type { CetakBerkasRequest, PdfLesson, PrintData, PrintedForm, PrintRun } from './request'

// Only Date is faked. Timers stay real, so waiting code can still finish. The frozen day, 22
// December 2025, is a Monday.
beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'], now: new Date('2025-12-22T03:00:00Z') }))
afterEach(() => void vi.useRealTimers())

/**
 * The level is the text "11" in one class and the number 11 in another, so the choice
 * all_tingkat_11 has to match both.
 */
const classes = [
  { id: 'a', nama_kelas: 'X TKJ 1', tingkat: 10 },
  { id: 'b', nama_kelas: 'XI TKJ 1', tingkat: '11' },
  { id: 'c', nama_kelas: 'XI TKJ 2', tingkat: 11 },
]

/**
 * filterData is taken out and merged by itself, so a case that adds one field keeps the class
 * list. The other fields replace their defaults whole: a given sekolah is not mixed with the one
 * below.
 */
async function print({ filterData, ...request }: Partial<CetakBerkasRequest>) {
  const blob = await generateCetakBerkasPdf({
    module: 'kesiswaan',
    printType: 'letter_summons',
    selectedClassId: 'c',
    sekolah: { nama: 'SMK Cakrawala', kota: 'Garut', kepala_sekolah: 'Drs. Asep', nip_kepala: '19680512' },
    filterData: { classes, ...filterData },
    ...request,
  })
  expect(blob.type).toBe('application/pdf')
  const pdf = await readPdf(blob)
  // Gives the first text that matches, with its place. When nothing does, the error shows the
  // whole document, which tells more than a failed comparison.
  const lineOf = (text: string) => {
    const found = pdf.texts.find((entry) => entry.text.includes(text))
    if (!found) throw new Error(`"${text}" is not in the document:\n${pdf.all}`)
    return found
  }
  // Splitting gives one piece more than there are occurrences, hence the minus one.
  return { ...pdf, lineOf, count: (text: string) => pdf.all.split(text).length - 1 }
}

// An id that matches no class, and no id at all, still give one run of pages, headed with the
// fallback name Kelas.
test.each([
  ['c', ['XI TKJ 2']],
  ['all', ['X TKJ 1', 'XI TKJ 1', 'XI TKJ 2']],
  ['all_tingkat_11', ['XI TKJ 1', 'XI TKJ 2']],
  ['unknown', ['Kelas']],
  ['', ['Kelas']],
])('for the choice "%s" every class gets its own pages, letterhead and signature', async (selectedClassId, names) => {
  const progress: number[] = []
  const filterData = { classes, violations: [{ Siswa: { nama_siswa: 'Eka' } }] }
  const blob = await generateCetakBerkasPdf(
    { module: 'kesiswaan', printType: 'recap_violations', selectedClassId, filterData },
    { onProgress: (done) => progress.push(done) },
  )
  const { pages, texts, all } = await readPdf(blob)
  // The class name in the heading is found by its horizontal place, between 57 and 59, which keeps
  // the same words elsewhere on the page out of the count.
  const headed = texts.filter(({ x, text }) => x > 57 && x < 59 && /Kelas|TKJ/.test(text) && !/Teknik/.test(text))
  expect(headed.map(({ text }) => text)).toEqual(names.map((name) => `: ${name}`))
  expect(pages).toBe(names.length)
  expect(all.split('DINAS PENDIDIKAN\n').length - 1).toBe(names.length)
  expect(all.split('Kepala Sekolah,').length - 1).toBe(names.length)
  expect(all).toContain('0 Poin')
  // Progress is told before each class with the number already done, so three classes give 0, 1
  // and 2, but not 3.
  expect(progress).toEqual(names.map((_, index) => index))
})

test('a document that nobody waits for any more is given up', async () => {
  // A calendar has a single run, and the signal is already aborted when the check before that run
  // is reached, so the promise rejects instead of giving a blob.
  const request = { module: 'kurikulum', printType: 'calendar', selectedClassId: '', filterData: {} } as const
  await expect(generateCetakBerkasPdf(request, { signal: AbortSignal.abort() })).rejects.toThrow(/abort/i)
})

test('a summons without details is an honest form; long details push the rest down and stay on the paper', async () => {
  const blank = await print({ selectedClassId: '' })
  expect(blank.all).toContain('Nomor : 800 / ____ / Kesiswaan / 2025')
  expect(blank.all).toContain('ketertiban, kedisiplinan, dan perkembangan')
  expect(blank.all).toContain('Selasa / 23 Desember 2025')
  expect(blank.count('TANDA TANGAN ELEKTRONIK')).toBe(0)
  // Without given school days, Sunday is passed over and Saturday is not: Saturday the 27th leads
  // to Monday the 29th, while Friday the 26th, set next, leads to Saturday the 27th.
  vi.setSystemTime('2025-12-27T03:00:00Z')
  expect((await print({})).all).toContain('Senin / 29 Desember 2025')
  vi.setSystemTime('2025-12-26T03:00:00Z')
  expect((await print({})).all).toContain('Sabtu / 27 Desember 2025')
  // With a week that ends on Friday, the same Friday the 26th leads to Monday the 29th.
  const tenantInfo = { hari_sekolah: ['SENIN', 'SELASA', 'RABU', 'KAMIS', 'JUMAT'] }
  expect((await print({ tenantInfo })).all).toContain('Senin / 29 Desember 2025')
  // From Friday the 26th the search passes the closed Saturday, then Sunday, then the closed
  // Monday and Tuesday, and stops at Wednesday the 31st.
  const closedDays = ['2025-12-27', '2025-12-29', '2025-12-30']
  expect((await print({ filterData: { closedDays } })).all).toContain('Rabu / 31 Desember 2025')
  // A given letter date moves the starting point: counted from the 22nd the meeting is on the
  // 23rd, although the clock stands at the 26th.
  expect((await print({ letterDate: '2025-12-22' })).all).toContain('Selasa / 23 Desember 2025')

  const agendaPertemuan =
    'Klarifikasi ketidakhadiran pada jam produktif dan penyelesaian tunggakan tugas praktik bengkel '.repeat(2)
  const full = await print({
    isSigned: true,
    eventDetails: { nomorSurat: '421/12', tanggalPertemuan: 'menyusul', agendaPertemuan },
    filterData: { selectedStudent: { nama_siswa: 'Eka Yulianti', nis: 24251001 } },
  })
  expect(full.all).toContain('Nomor : 421/12')
  expect(full.all).toContain('EKA YULIANTI')
  // A meeting day that is not a date is printed as it was written.
  expect(full.all).toContain('menyusul')
  // Both summonses are the same up to the agenda, so the shift of the closing sentence measures
  // the extra lines: n printed lines lower it by 5 × (n − 1).
  const lowered = full.lineOf('Demikian').y - blank.lineOf('Demikian').y
  expect(lowered).toBeCloseTo(
    5 * (full.texts.filter(({ text, x }) => x > 57 && agendaPertemuan.includes(text)).length - 1),
  )
  // Guards the comparison above: if the agenda stayed on one line, both of its sides would be 0
  // and it would prove nothing.
  expect(lowered).toBeGreaterThan(4)
  expect(full.lineOf('Kepala Sekolah,').y).toBeGreaterThan(full.lineOf('terima kasih').y)
  expect(full.lineOf('TANDA TANGAN').y).toBeLessThan(full.lineOf('Drs. Asep').y)
})

/**
 * The number brings its own prefix, yet the signature has to show the prefix just once, as "NIP.
 * 12".
 */
const asep = { nama_guru: 'Asep', nip: 'NIP 12' }
const strukturList = [{ kode: 'KEPALA_SEKOLAH', organizationalAssigns: [{ User: { Guru: asep } }] }]

// A name from the school or the tenant goes before the one in the organisation chart. Name and
// number stay together: a name found without a number is signed with a dash, not with the number
// of the person in the chart. With no name anywhere, both become dotted lines to fill in by hand.
test.each([
  [{ sekolah: { kepala_sekolah: 'Budi', nip_kepala: '1968' }, strukturList }, ['Budi', 'NIP. 1968']],
  [{ sekolah: {}, tenantInfo: { kepala_sekolah: 'Cici' }, strukturList }, ['Cici', 'NIP. -']],
  [
    { sekolah: { nama: '', nama_kepala_sekolah: 'Dewi', nip_kepala_sekolah: '1970' }, strukturList },
    ['Dewi', 'NIP. 1970'],
  ],
  [{ sekolah: null, strukturList }, ['Asep', 'NIP. 12']],
  [{ sekolah: null }, ['.'.repeat(40), `NIP. ${'.'.repeat(40)}`]],
])('of %j the principal signs as %j', async (sources, signed) => {
  const { texts } = await print({ module: 'kurikulum', printType: 'calendar', ...sources })
  // The signature block is drawn last, so the final two texts are the name and the number.
  expect(texts.slice(-2).map(({ text }) => text)).toEqual(signed)
})

test('a letter that is printed again names who was principal then', async () => {
  const forms: PrintedForm[] = []
  const request = { module: 'kesiswaan', printType: 'letter_summons', selectedClassId: 'c' } as const
  // Collects the forms in the order of printing, so forms[0] belongs to the first call and
  // forms[1] to the second.
  const onLetter = (_: string, form: PrintedForm) => forms.push(form)
  const sekolah = { kepala_sekolah: 'Dra. Sri', nip_kepala: '19690101' }
  await generateCetakBerkasPdf({ ...request, sekolah, filterData: { classes } }, { onLetter })
  // The form is spread over the helper's defaults, which name a different principal in sekolah.
  // The principal kept in the form has to win.
  const { all } = await print(forms[0]!)
  expect(all).toContain('Dra. Sri\nNIP. 19690101')
  expect(all).not.toContain('Drs. Asep')

  // Where nobody was known, the name is not a line of dots for ever.
  await generateCetakBerkasPdf({ ...request, filterData: { classes } }, { onLetter })
  // No name was found at that printing, so the form holds no principal and this reprint looks the
  // name up afresh.
  expect((await print(forms[1]!)).all).toContain('Drs. Asep')
})

test('a signature block that no longer fits stands on a page of its own, whole', async () => {
  const room = async (count: number) => {
    const assets = Array.from({ length: count }, () => ({ nama: 'Meja', jumlah: 20, kondisi: 'BAIK' }))
    const document = await print({ module: 'sarpras', printType: 'room_inventory', filterData: { assets } })
    expect(document.all).toContain('20 Unit\n20 Unit\n0 Unit')
    return document
  }
  // Fifteen rows leave enough room under the table for the block and nineteen do not. The block
  // then moves as a whole, so place, date and title are all on page 2. The height 21 is the 15
  // where a fresh page starts plus the gap of 6 before the closing.
  expect(await room(15)).toMatchObject({ pages: 1 })
  const full = await room(19)
  expect(full.lineOf('Kepala Sekolah,')).toMatchObject({ page: 2, y: expect.closeTo(21) })
  expect(full.lineOf('Garut, 22 Desember 2025')).toMatchObject({ page: 2 })
})

// Seen from 22 December 2025, the recap of May gets the teacher recorded with it, or a blank line
// if there is none, because today's teacher may not have led the class then. The recap of November
// falls back to today's teacher. The day follows the same split: 30 June for May, today for
// November.
test.each([
  ['2025-05', { nama_guru: 'Mei', nip: '75' }, 'Mei', '30 Juni 2025'],
  ['2025-05', null, '_______________________', '30 Juni 2025'],
  ['2025-11', null, 'Kini', '22 Desember 2025'],
])(
  'the recap of %s is signed by who led the class then, if known',
  async (bulanRekap, wali_kelas, signer, signingDay) => {
    const present = { id: 'c', nama_kelas: 'XI TKJ 2', WaliKelas: [{ Guru: { nama_guru: 'Kini' } }] }
    const { all } = await print({
      module: 'attendance',
      printType: 'monthly_recap',
      eventDetails: { bulanRekap },
      filterData: {
        classes: [present],
        rekapMap: { c: { students: [{ siswa_id: '7', nama_siswa: 'Eka' }], wali_kelas } },
      },
    })
    expect(all).toMatch(new RegExp(`Wali Kelas,\\s+${signer}\\s+NIP`))
    expect(all).toContain(signingDay)
  },
)

test('a warning is signed by parent, homeroom teacher and principal, and counts what is recorded', async () => {
  const { all } = await print({
    module: 'attendance',
    printType: 'attendance_warning',
    eventDetails: { bulanRekap: '2025-11' },
    filterData: {
      selectedStudent: { id: 7, nama_siswa: 'Eka', nama_ayah: 'Pak Eka', nama_ibu: 'Bu Eka' },
      rekapMap: {
        c: [
          { siswa_id: '6', nama_siswa: 'Eka', ALPA: 1 },
          { siswa_id: '7', nama_siswa: 'Eka', SAKIT: 2, IZIN: 3, ALPA: 5 },
        ],
      },
    },
  })
  // Both rows bear the same name, so only siswa_id tells them apart, and it is the text "7" where
  // the pupil's id is the number 7. A match by name would take the first row, with its single
  // absence.
  expect(all).toMatch(/Sakit\n:\n2 Hari\nIzin\n:\n3 Hari\nTanpa keterangan\n:\n5 Hari/)
  // With no guardian recorded the father signs for the parents, ahead of the mother. No counsellor
  // name was given, so the middle signer gets an empty line in brackets.
  for (const text of ['November 2025', '( Pak Eka )', 'Wali Kelas,', '( ___________________ )', 'Drs. Asep'])
    expect(all).toContain(text)
})

// Rows come with keys in lower or upper case. The share is worked out from the days: 15 present of
// 15 + 3 + 1 + 1 = 20 is 75%, and a late day counts as attended, so 1 + 1 of 8 is 25%. A share
// that is already given, such as 88, is used as it is, and without any days it is a dash.
test.each([
  [
    { nama: 'Eka', hadir: 15, sakit: 3, izin: 1, alpa: 1 },
    ['11', 'EKA', '15 Hari', '3 Hari', '1 Hari', '1 Hari', '75%'],
  ],
  [{ id: 2, HADIR: 1, TERLAMBAT: 1, ALPA: 6 }, ['12', '-', '1 Hari', '0 Hari', '0 Hari', '6 Hari', '25%']],
  [{ nama_siswa: 'Budi', nis: 9, persentase: 88 }, ['9', 'BUDI', '0 Hari', '0 Hari', '0 Hari', '0 Hari', '88%']],
  [{ nama_siswa: 'Budi' }, ['-', 'BUDI', '0 Hari', '0 Hari', '0 Hari', '0 Hari', '-']],
])('the recap of %j reads %j', (row, cells) => {
  const students = [
    { id: 1, nama_siswa: 'Eka', nis: 11 },
    { id: 2, nama_siswa: 'Dian', nis: 12 },
  ]
  // The index 0 becomes the running number 1. A missing pupil number is looked up in the list, by
  // name for the first row and by id for the second; the missing name of the second row stays a
  // dash.
  expect(toAttendanceRecapRow(row, 0, students)).toEqual(['1', ...cells])
})

// In a counselling statement the guardian goes before father and mother. Clock times are printed
// with a dot, so 06:50 becomes 06.50.
test.each([
  ['kesiswaan', 'letter_summons', ['EKA', 'XI TKJ 2']],
  ['kesiswaan', 'recap_achievements', ['Juara 1']],
  ['kesiswaan', 'recap_violations', ['Terlambat']],
  ['bpbk', 'bk_statement', ['Nama\n:\nPak Wali\nAlamat']],
  ['attendance', 'teacher_attendance', ['06.50\n15.10\n4 JP']],
] as const)('%s prints in %s what belongs there: %j', async (module, printType, texts) => {
  const Siswa = { nama_siswa: 'Eka' }
  const { all } = await print({
    module,
    printType,
    filterData: {
      selectedStudent: { id: 7, nama_siswa: 'Eka', nama_wali: 'Pak Wali', nama_ayah: 'Pak Eka', nama_ibu: 'Bu Eka' },
      achievements: [{ Siswa, nama_prestasi: 'Juara 1' }],
      violations: [{ Siswa, jenis_pelanggaran: 'Terlambat' }],
      rekapList: [{ nama_guru: 'Siti', status: 'HADIR', jam_masuk: '06:50', jam_pulang: '15:10', total_jp: 4 }],
    },
  })
  for (const text of texts) expect(all).toContain(text)
})

test('a counselling card tells what has been concluded', async () => {
  const counselings = [
    { tanggal: '2025-11-03', tipe: 'KARIR', masalah: 'Magang', status: 'SELESAI' },
    { tanggal: '2025-11-10', tipe: 'INDIVIDU', masalah: 'Bolos', status: 'PROSES' },
  ]
  const { all } = await print({ module: 'bpbk', printType: 'bk_consult', filterData: { counselings } })
  // Cells are read as separate lines, and [^] matches line breaks too, so one pattern checks both
  // rows and their order. PROSES is printed as Berjalan.
  expect(all).toMatch(/Magang\n-\nSelesai[^]*Bolos\n-\nBerjalan/)
})

test('days that could not be read are dashes in the recap, not zeros', async () => {
  // The pupils are known but there is no recap for the class. Zeros would claim that nobody was
  // ever absent.
  const filterData = { studentsMap: { c: [{ nama_siswa: 'Eka', nis: '11' }] } }
  const { all } = await print({ module: 'attendance', printType: 'monthly_recap', filterData })
  expect(all).toContain('EKA\n-\n-\n-\n-\n-')
  expect(all).toContain('belum tersedia')
  expect(all).not.toContain('Kepala Sekolah,')
})

test.each(['monthly_recap', 'monthly_matrix', 'semester_recap', 'blank_attendance'])(
  'the %s of 40 pupils is one page',
  async (printType) => {
    // The same forty serve as class list and as recap, so documents filled from records and the
    // blank form both have their full number of rows.
    const students = Array.from({ length: 40 }, (_, place) => ({
      id: place,
      nama_siswa: `Siswa ${place}`,
      terlambat: 1,
    }))
    const filterData = { studentsMap: { c: students }, rekapMap: { c: students } }
    expect(await print({ module: 'attendance', printType, filterData })).toMatchObject({ pages: 1 })
  },
)

test('a form for the roll leaves out the days of rest, which are not Sundays everywhere', async () => {
  const form = {
    module: 'attendance',
    printType: 'blank_attendance',
    filterData: {},
    eventDetails: { bulanRekap: '2026-11' },
  } as const
  // Picks out each day's initial with the number under it. In November 2026 the 1st is a Sunday,
  // "M\n1", and the 6th a Friday, "J\n6".
  const daysFor = async (hari_sekolah: string[]) =>
    (await print({ ...form, tenantInfo: { hari_sekolah } })).all.match(/\b[SRKJM]\n\d+/g)
  // A list with Monday alone does not turn the other days into days of rest: Friday the 6th stays
  // on the form. Six days without JUMAT do change the week, so Sunday the 1st appears and Friday
  // goes.
  const [usual, fridayOff] = [
    await daysFor(['SENIN']),
    await daysFor(['SABTU', 'MINGGU', 'SENIN', 'SELASA', 'RABU', 'KAMIS']),
  ]
  expect([usual?.includes('M\n1'), usual?.includes('J\n6')]).toEqual([false, true])
  expect([fridayOff?.includes('M\n1'), fridayOff?.includes('J\n6')]).toEqual([true, false])
})

test('a certificate says nothing that is not recorded', () => {
  const run = {
    filterData: { _principalName: 'Drs. Asep', _principalNip: 'NIP. 12' },
    sekolah: { kota: 'Garut' },
  } as PrintRun
  const bare = certificateOf({ Siswa: { nama_siswa: 'Eka' } }, run)
  // Marks that are missing stay null and missing words become a dash, so neither looks like a
  // result. The principal's number loses the prefix it carries in the run.
  expect(bare).toMatchObject({
    nomor_sertifikat: '-',
    tanggal_terbit: 'Garut, 22 Desember 2025',
    sekolah: { kepala_sekolah: 'Drs. Asep', nip_kepala: '12' },
    siswa: { nama_siswa: 'Eka', tanggal_lahir: null, program_keahlian: '-' },
    penilaian: { hard_kompetensi_teknis: null, nilai_akhir_pkl: null, predikat_pkl: '-' },
  })
  const checklistData = { current_year: { tahun: '2026/2027' }, current_semester: { nama_semester: 'Genap' } }
  // An empty placement has no year or semester of its own, so both come from the current ones in
  // the checklist.
  expect(reportCardOf({}, { ...run, checklistData })).toMatchObject({
    tanggal_terbit: '22 Desember 2025',
    tahun_pelajaran: '2026/2027',
    semester: 'Genap',
  })
  // The placement's own end goes before the current semester: 18 December lies in the first half
  // of the school year, so Genap gives way to Ganjil.
  expect(reportCardOf({ tanggal_selesai: '2026-12-18' }, { ...run, checklistData }).semester).toBe('Ganjil')
  const placed = { SiswaAkademik: { tahunPelajaran: { tahun: '2024/2025' } } }
  // Placed in December for January, at work until March, and back in January.
  const periods = [
    ['2025-01-06', null],
    ['2024-11-04', '2025-03-28'],
    ['2024-07-15', '2025-01-10'],
  ]
  // All three are filed under Ganjil, and still the days decide. A start on 6 January gives Genap,
  // and so does work from November to 28 March. July to 10 January remains Ganjil, as a few days
  // in the new year do not move it.
  const semesters = periods.map(([tanggal_mulai, tanggal_selesai]) => {
    const filed = { ...placed, tanggal_mulai, tanggal_selesai, Semester: { nama_semester: 'Ganjil' } }
    return reportCardOf(filed, { ...run, checklistData }).semester
  })
  expect(semesters).toEqual(['Genap', 'Genap', 'Ganjil'])
  // The school year filed with the placement goes before the current one, 2026/2027.
  expect(reportCardOf(placed, { ...run, checklistData }).tahun_pelajaran).toBe('2024/2025')
})

test("a past year's report card is signed by that year's principal, and not by today's homeroom teacher", () => {
  const run: PrintRun = {
    module: 'hubin',
    printType: 'pkl_rapor',
    selectedClassId: 'x',
    filterData: {
      _principalName: 'Drs. Asep',
      _principalNip: '',
      classes: [{ id: 'x', WaliKelas: [{ Guru: { nama_guru: 'Rina' } }] }],
    },
    checklistData: { current_year: { id: 'now' } },
  }
  // Returns the two names that depend on the year of the placement, the principal's first.
  const signers = (placement: Parameters<typeof reportCardOf>[0]) => {
    const { sekolah, wali_kelas } = reportCardOf(placement, run)
    return [sekolah.kepala_sekolah, wali_kelas.nama]
  }
  // The placement's year is the current one, so today's principal and the present homeroom teacher
  // sign.
  expect(signers({ tahun_pelajaran_id: 'now' })).toEqual(['Drs. Asep', 'Rina'])
  const referensi_sertifikat = { penandatangan_nama: 'Dr. Budi' }
  // For another year the principal is taken from the certificate's reference. The homeroom teacher
  // stays empty, since only today's is known here.
  expect(signers({ tahun_pelajaran_id: 'then', referensi_sertifikat })).toEqual(['Dr. Budi', ''])
  const ledBy = (nama_guru: string) => ({ nama_kelas: `Kelas ${nama_guru}`, WaliKelas: { Guru: { nama_guru } } })
  // The class of the pupil's school year goes before the class the pupil is in now. WaliKelas is a
  // single object here and a list in the run above, and both shapes have to be read.
  const wentOn = { Siswa: { Kelas: ledBy('Baru') }, SiswaAkademik: { kelas: ledBy('Lama') } }
  expect(reportCardOf(wentOn, run)).toMatchObject({ siswa: { nama_kelas: 'Kelas Lama' }, wali_kelas: { nama: 'Lama' } })
  // The filed class has a name but no teacher. The pupil's present class bears the same name, so
  // its teacher is used even for another year.
  const named = { Siswa: { Kelas: ledBy('Lama') }, SiswaAkademik: { kelas: { nama_kelas: 'Kelas Lama' } } }
  expect(signers({ tahun_pelajaran_id: 'then', ...named })[1]).toBe('Lama')
})

test('a class without placements gets a notice instead of an empty certificate', async () => {
  const { pages, texts } = await print({ module: 'hubin', printType: 'pkl_sertifikat' })
  expect(pages).toBe(1)
  // These two are the only texts on the page: neither letterhead nor signature is drawn around the
  // notice.
  expect(texts.map(({ text }) => text)).toEqual([
    'BELUM ADA DATA PENEMPATAN PKL',
    expect.stringContaining('Siswa kelas XI TKJ 2 belum memiliki penempatan'),
  ])
})

/**
 * One Monday lesson of class c. The extra fields are spread last, so a case can replace any
 * default, even the class or the day.
 */
const lesson = (slot_index: number, guru_id: string, more: PdfLesson = {}): PdfLesson => ({
  hari: 'SENIN',
  slot_index,
  kelas_id: 'c',
  guru_id,
  mapel_id: 'm',
  jenis_kegiatan: 'KBM',
  Kelas: { nama_kelas: 'XI TKJ 2' },
  Guru: { nama_guru: `Guru ${guru_id}` },
  Mapel: { nama_mapel: 'Matematika Terapan' },
  ...more,
})

/**
 * Hours 1 to 4 share class, teacher and subject and can be joined; hour 5 differs in both teacher
 * and subject. Class b has lessons on Saturday, written in lower case with spaces around it, and
 * on Sunday.
 */
const week: PrintData = {
  gurus: [{ id: 'x', nama_guru: 'Guru x' }],
  jadwalList: [
    lesson(0, 'all', { nama: 'PEMBIASAAN Upacara', is_pembiasaan: true, Mapel: null }),
    lesson(1, 'x'),
    lesson(2, 'x'),
    lesson(3, 'x'),
    lesson(4, 'x'),
    lesson(5, 'y', { jam_mulai: '10:00', jam_selesai: '11:00', mapel_id: 'n' }),
    lesson(1, 'y', { kelas_id: 'b', Kelas: { nama_kelas: 'XI TKJ 1' }, hari: ' sabtu ' }),
    lesson(2, 'y', { kelas_id: 'b', Kelas: { nama_kelas: 'XI TKJ 1' }, hari: 'MINGGU' }),
  ],
}
/**
 * Monday has a pattern of its own that replaces the general slots: hour 1 starts at 13:00 instead
 * of 12:00, and there are bells for hours 1 and 3 only.
 */
const shift = {
  id: 'siang',
  name: 'Siang',
  slots: [{ slot: 1, start: '12:00', end: '12:40' }],
  day_patterns: {
    SENIN: {
      start_time: '13:00',
      slots: [
        { slot: 1, start: '13:00', end: '13:40' },
        { slot: 3, start: '14:20', end: '15:00' },
      ],
    },
  },
}

test('a timetable joins the hours of one lesson and takes its times from the shift of the class', async () => {
  const tenantInfo = { shift_jam_pelajaran: { shifts: [shift], class_assignments: { c: 'siang' } } }
  const roster = { module: 'kurikulum', printType: 'roster', filterData: week } as const
  const { all, pages, count } = await print({ ...roster, tenantInfo })
  expect(pages).toBe(1)
  expect(all).toContain('KELAS: XI TKJ 2')
  // Hours 1 to 4 become one cell, from the bell of hour 1 at 13:00 to the last known end, 15:00,
  // which belongs to hour 3.
  expect(all).toContain('MATEMATIKA\nGuru x\n(13:00-15:00)')
  expect(count('Guru x')).toBe(1)
  expect(count('Guru y')).toBe(1)
  // The fourth and the fifth hour have no bell in this shift.
  expect(all).not.toContain('(10:00-11:00)')
  // With haveOwnTimes the times stored in the lesson itself count, so hour 5 shows its 10:00 to
  // 11:00 again.
  const former = await print({ ...roster, tenantInfo, filterData: { ...week, haveOwnTimes: true } })
  expect(former.all).toContain('(10:00-11:00)')
  expect(all).toContain('Upacara\n(06:30-07:00)')
  expect(all).not.toContain('SABTU')

  const everyClass = await print({ ...roster, selectedClassId: 'all' })
  // Three classes are chosen, but only b and c have lessons, and a class without any gets no page.
  expect(everyClass.pages).toBe(2)
  expect(everyClass.count('Upacara')).toBe(1)
  expect(everyClass.count('SABTU')).toBe(1)
  // MINGGUAN contains MINGGU, so those hits are taken off before the day itself is counted.
  expect(everyClass.count('MINGGU') - everyClass.count('MINGGUAN')).toBe(1)
  expect(everyClass.count('Kepala Sekolah,')).toBe(2)

  const teacher = await print({ ...roster, printType: 'roster_teacher', selectedGuruId: 'x' })
  expect(teacher.all).toContain('NAMA GURU: GURU X')
  // No shift is passed here, so the four joined hours fall back to the default times.
  expect(teacher.all).toContain('XI TKJ 2\nMATEMATIKA\n(07:00-10:20)')

  const jadwalList = week.jadwalList?.map((one) => (one.is_pembiasaan ? { ...one, Guru: null } : one))
  const teachers = await print({ ...roster, printType: 'roster_teacher', filterData: { ...week, jadwalList } })
  // The ceremony names no teacher and therefore stands on the page of both x and y.
  expect([teachers.pages, teachers.count('Upacara')]).toEqual([2, 2])

  // The same teacher has hours 1 and 2 in another class at the same time. That must not break up
  // the joined hours of class c, and Monday must still be printed just once.
  const afternoon = [1, 2].map((slot) => lesson(slot, 'x', { kelas_id: 'b', Kelas: { nama_kelas: 'X TKJ 1' } }))
  const both = { ...week, jadwalList: [...afternoon, ...week.jadwalList!] }
  const twice = await print({ ...roster, printType: 'roster_teacher', selectedGuruId: 'x', filterData: both })
  expect(twice.all).toContain('XI TKJ 2\nMATEMATIKA\n(07:00-10:20)')
  expect([twice.count('X TKJ 1'), twice.count('SENIN')]).toEqual([1, 1])

  // Two teachers with one name and different ids: grouping by name would merge their pages into
  // one.
  const namesakes = ['x', 'y'].map((id) => lesson(1, id, { Guru: { nama_guru: 'Eka' } }))
  const same = await print({ ...roster, printType: 'roster_teacher', filterData: { jadwalList: namesakes } })
  expect([same.pages, same.count('NAMA GURU: EKA')]).toEqual([2, 2])
})

test('a document that is only announced says so, in any module', async () => {
  // Announced documents are recognised by print type before the module or the classes are looked
  // at, so choosing all classes still gives a single page.
  const { all, pages } = await print({ module: 'hubin', printType: 'osis_sk', selectedClassId: 'all' })
  expect(pages).toBe(1)
  expect(all).toContain('FITUR SEGERA HADIR (COMING SOON)')
  expect(all).toContain('Data Contoh 4-D')
})
