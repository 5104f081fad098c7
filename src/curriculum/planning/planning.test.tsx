/*
 * Checks planning at two levels. Most tests sign in to a prepared school, work the screens as a
 * teacher would, and then look at the page, the stored records or the requests sent. The others
 * call the rules, the week calendar and the paper builders directly, and read the drawn PDF back
 * as text with page numbers. Tests that need unusual records change the store before signing in,
 * so that the first reads already find them.
 */
import { screen, waitFor, within } from '@testing-library/react'
import { answerOnce, openApp, openNewSchool, requests, signIn, visit } from '@tests/app'
import { readPdf } from '@tests/pdf'
import { answer, choose, fillIn, gone, press, pressLabel, user } from '@tests/screen'
import { expect, test } from 'vitest'

import { useAuthStore } from '@/core/session'
import { guruMapelApi } from '@/teachers/assignments/api'

import { getAtpList, upsertAtp } from './api'
import { buildPaperPdf } from './paperPdf'
import { intervalPaper, promesPaper, type Paper } from './papers'
import { atpSentenceCase, atpTitleCase, blankGoal, type AtpBody } from './rules'
import { weeksOfSemester } from './weeks'

test('names and sentences are tidied', () => {
  // The first "dan" is capitalised because it opens the name, the second stays small. ATP and TKJ
  // pass as acronyms, while the single letter X goes through ordinary capitalising.
  expect(atpTitleCase(' dan  ATP untuk kelas X dan TKJ')).toBe('Dan ATP untuk Kelas X dan TKJ')
  // Only a letter at the start or after a full stop, question mark or exclamation mark is raised,
  // so "émosi" stays small in mid-sentence.
  expect(atpSentenceCase('3 hal.   lalu émosi? ya')).toBe('3 hal. Lalu émosi? Ya')
})

test('moved goals are stored with their new places and their ids; blank rows are not sent', async () => {
  await openApp('/kurikulum/atp', 'guru@sekolah.test')
  await press('Susun ATP')
  await press('Pilih Template')
  await screen.findByText('Global Preset')
  await user.keyboard('{Escape}')
  await gone('Global Preset')
  // Moving the first goal down and deleting the fourth leaves the ids 2, 1, 3, 5, 6, 7. The two
  // added rows become TP 7 and TP 8, and only TP 7 is filled in.
  await pressLabel('Turunkan TP 1')
  await pressLabel('Hapus TP 4')
  await press('Tambah TP')
  await press('Tambah TP')
  await user.type(within(screen.getByLabelText('TP 7')).getByLabelText(/Materi Pokok/), 'vektor di bidang')
  await press('Simpan ATP')
  // The new goal takes the first free code, which is 1.4 after the deletion, not one that follows
  // the last row.
  await screen.findByText('TP 1.4 Vektor di Bidang')
  const { id, tujuan_pembelajaran: goals } = requests('post', '/kurikulum/atp')[0]!.body as AtpBody
  expect(id).toBe('atp-E')
  expect(goals.map(({ urutan }) => urutan)).toEqual([1, 2, 3, 4, 5, 6, 7])
  // The new goal has no id yet, whereas the moved ones keep theirs, so a change of place is not
  // mistaken for a new goal.
  expect(goals.map(({ id }) => id?.replace('atp-E-', ''))).toEqual(['2', '1', '3', '5', '6', '7', undefined])
})

test('whoever teaches a part of a colleague’s subject plans it, too', async () => {
  const records = openNewSchool().store.of('cakrawala')
  const units = 'kurikulum/unit-pengajaran'
  // Only the teaching unit changes hands. No assignment is added, so the subject has to be offered
  // on the strength of the unit.
  records.put(units, { ...records.get(units, 'unit-2')!, guru_id: 'guru-guru' })
  await useAuthStore.getState().loginAction('guru@sekolah.test', 'rahasia')
  visit('/kurikulum/atp')
  await choose('Mata Pelajaran', /^Konsentrasi Keahlian Pengembangan/)
  await press('Susun ATP')
  expect(await screen.findByLabelText(/^Nama ATP/)).toBeTruthy()
})

test('goals that the curriculum office adds meanwhile survive the teacher’s save', async () => {
  await openApp('/kurikulum/atp', 'guru@sekolah.test')
  await press('Susun ATP')
  // The builder is already open with an unsaved change when the other goal is stored; opened
  // later, it would simply have loaded that goal and the test would prove nothing.
  await fillIn(/^Nama ATP/, 'ATP Matematika Kelas X')
  const flow = async () => (await getAtpList({ guru_id: 'guru-guru' })).find(({ id }) => id === 'atp-E')!
  const { TujuanPembelajaran: goals, ...rest } = await flow()
  // The copy drops its id so that it is a goal of its own and not a second version of the first
  // one.
  const added = { ...goals[0]!, id: undefined, kode_tp: 'TP 9', judul_materi: 'Matriks', urutan: 9 }
  await upsertAtp({ ...rest, tujuan_pembelajaran: [...goals, added] })
  await press('Simpan ATP')
  await screen.findByText(/Rencana ATP & TP berhasil disimpan/)
  const { nama_atp, TujuanPembelajaran: now } = await flow()
  expect([nama_atp, now.at(-1)?.judul_materi, now.length]).toEqual([
    'ATP Matematika Kelas X',
    'Matriks',
    goals.length + 1,
  ])
})

test('a first flow replaces the one that was written on another device meanwhile only after asking', async () => {
  await openApp('/kurikulum/atp', 'guru@sekolah.test')
  await choose('Fase', /^Fase D/)
  await press('Susun ATP')
  await fillIn(/^Nama ATP/, 'ATP Dua')
  await fillIn(/^Materi Pokok/, 'Pecahan')
  const owner = { guru_id: 'guru-guru', mapel_id: 'MTK', fase: 'D' }
  const first = { ...owner, nama_atp: 'ATP Satu', total_alokasi_jp: 40, status: 'PUBLISHED' }
  // Written through the API while the builder still believes that phase D has no flow, which is
  // what makes the save ask.
  const { id } = await upsertAtp({ ...first, tujuan_pembelajaran: [{ ...blankGoal([]), judul_materi: 'Bilangan' }] })
  await press('Simpan ATP')
  await answer('Ganti dan simpan')
  await screen.findByText(/Rencana ATP & TP berhasil disimpan/)
  // The stored flow keeps the id of the first write, but its name and goals are those of the
  // second.
  expect(await getAtpList(owner)).toMatchObject([
    { id, nama_atp: 'ATP Dua', total_alokasi_jp: 40, TujuanPembelajaran: [{ judul_materi: 'Pecahan' }] },
  ])
})

test('the criteria are printed for the threshold or the rubric that was chosen', async () => {
  await signIn('guru@sekolah.test')
  const assignments = await guruMapelApi.getGuruMapelList({ guru_id: 'guru-guru' })
  // The assignments are cut down to the teacher's name, so the teacher's NIP has to come from the
  // signed-in profile.
  const data = assignments.map(({ Guru, ...one }) => ({ ...one, Guru: { nama_guru: Guru!.nama_guru } }))
  answerOnce('get', '/kurikulum/guru-mapel', { body: { success: true, data } })
  visit('/kurikulum/atp')
  await press('Susun KKTP')
  await fillIn('Ambang KKTP (50-95)', '80')
  await press('Cetak')
  expect(await screen.findAllByText(/KKTP >= 80/)).toBeTruthy()
  const numbers = () => screen.getAllByText(/^NIP/).map(({ textContent }) => textContent)
  // Three different lines are wanted, one for each signer; a repeated number would make the set
  // smaller.
  await waitFor(() => expect(new Set(numbers()).size).toBe(3))
  await user.keyboard('{Escape}')
  await gone(/KKTP >= 80/)

  await press('Rubrik 4 Kriteria')
  // Two goals get different texts for the same level, which shows that each text stays with its
  // own goal.
  const [first, second] = await screen.findAllByLabelText('Cukup')
  await user.type(first!, 'Perlu contoh')
  await user.type(second!, 'Sebagian benar')
  await press('Cetak')
  // The table cell is asked for because the same words also stand in the field where they were
  // typed.
  await screen.findByText('Perlu contoh', { selector: 'td' })
  await screen.findByText('Sebagian benar', { selector: 'td' })
})

test('a template of another phase does not replace that phase’s flow unasked', async () => {
  await openApp('/kurikulum/atp', 'guru@sekolah.test')
  await press('Susun ATP')
  await press('Pilih Template')
  await choose('Saring fase', 'Fase F (Kelas 11-12 SMA/SMK)')
  await user.click(await screen.findByText('ATP Bahasa Indonesia Fase F'))
  await press('Gunakan Template Ini')
  // The question names the stored flow of phase F, though the builder is open on phase E; refusing
  // must leave the builder as it was.
  await screen.findByText(/menggantikan "ATP Matematika Fase F"/)
  await press('Batal')
  expect(screen.getByLabelText<HTMLInputElement>(/Nama ATP/).value).toBe('ATP Matematika Fase E')
})

test('an imported template replaces no flow', async () => {
  // With the phase F flow gone, one of the two templates below meets a stored flow and the other
  // does not.
  openNewSchool().store.of('cakrawala').remove('kurikulum/atp', 'atp-F')
  await useAuthStore.getState().loginAction('guru@sekolah.test', 'rahasia')
  for (const [template, told] of [
    ['ATP Matematika Fase E', /sudah ada. Muat template ini/],
    ['ATP Matematika Fase F', /^Template berhasil diimpor/],
  ] as const) {
    visit('/kurikulum/atp-templates')
    await user.click(await screen.findByText(template))
    await press('Gunakan Template Ini')
    await press('Impor')
    expect(await screen.findByText(told)).toBeTruthy()
  }
  // The question is left unanswered, so no import of this template may have been sent.
  expect(requests('post', '/kurikulum/atp-templates/template-1/import')).toEqual([])
})

test('subjects of one name are told apart where a teacher chooses', async () => {
  const records = openNewSchool().store.of('cakrawala')
  const [taught] = records.find('kurikulum/guru-mapel', { mapel_id: 'MTK' })
  // A second subject with the same name but another code; the code in brackets is what tells them
  // apart in the list.
  records.put('academic/mapel', { ...records.get('academic/mapel', 'MTK')!, id: 'MTK12', kode_mapel: 'MTK12' })
  records.put('kurikulum/guru-mapel', { ...taught!, id: 'again', guru_id: 'guru-guru', mapel_id: 'MTK12' })
  await useAuthStore.getState().loginAction('guru@sekolah.test', 'rahasia')
  visit('/kurikulum/atp')
  await choose('Mata Pelajaran', 'Matematika (MTK12)')
  expect((await screen.findByLabelText<HTMLSelectElement>('Mata Pelajaran')).value).toBe('MTK12')
})

test('in the first days of a new semester, teachers find the flows of the last one', async () => {
  const records = openNewSchool().store.of('cakrawala')
  const [taught] = records.find('kurikulum/guru-mapel', { guru_id: 'guru-guru' })
  const running = records.get('academic/semester', taught!.semester_id)!
  records.put('academic/semester', { ...running, is_active: false })
  // The copy is made from the record as read before it was switched off, so it is the active one.
  // No assignment refers to its new id.
  records.put('academic/semester', { ...running, id: 'baru', nama_semester: 'Genap', tanggal_mulai: '2027-01-04' })
  await useAuthStore.getState().loginAction('guru@sekolah.test', 'rahasia')
  visit('/kurikulum/atp')
  expect(await screen.findByText(/^ATP Matematika Fase E/)).toBeTruthy()
})

test('a teacher without assignments hears that the new year has no semester yet', async () => {
  const records = openNewSchool().store.of('cakrawala')
  for (const { id } of records.find('kurikulum/guru-mapel')) records.remove('kurikulum/guru-mapel', id)
  // Closing the active years and semesters first leaves the new year as the active one, with no
  // semester in it.
  for (const kind of ['academic/tahun-pelajaran', 'academic/semester'] as const)
    for (const period of records.find(kind, { is_active: true })) records.put(kind, { ...period, is_active: false })
  records.put('academic/tahun-pelajaran', { id: 'baru', tahun: '2027/2028', is_active: true })
  await useAuthStore.getState().loginAction('guru@sekolah.test', 'rahasia')
  visit('/kurikulum/atp')
  expect(await screen.findByText('Belum ada semester aktif, sehingga belum ada penugasan mengajar.')).toBeTruthy()
})

/**
 * The number 77 serves as a marker: finding "NIP. 77" in a PDF tells on which page the signatures
 * stand.
 */
const signers = {
  kepsekNama: 'Kepala',
  kepsekNip: '77',
  wakaNama: 'Waka',
  wakaNip: '-',
  kota: '',
  sekolahNama: 'SMK Uji',
}
const draw = async (paper: Paper) => readPdf((await buildPaperPdf(paper, signers)).output('blob'))

/**
 * The goals share one code and 4 hours each, and differ by key: g0, g1 and so on. Ticks can
 * therefore be aimed at a single row.
 */
const context = (count: number) => ({
  subject: 'Matematika',
  fase: 'E',
  tahun: '2026/2027',
  teacher: 'Guru',
  nip: '',
  source: 'ATP',
  goals: Array.from({ length: count }, (_, i) => ({ ...blankGoal([]), key: `g${i}`, judul_materi: 'Materi' })),
})

test('the criteria name the threshold that their bands use', async () => {
  // 99 is confined to 95. The upper half then splits at 95 + floor(5 / 2) = 97, which gives the
  // ranges below.
  const { all } = await draw(intervalPaper(context(1), 99))
  for (const text of ['KKTP >= 95', '71 - 94', '95 - 97', '98 - 100']) expect(all).toContain(text)
})

test('nothing is taught before the semester begins, nor after its end', () => {
  const semester = { tanggal_mulai: '2026-07-13', tanggal_selesai: '2026-12-18' }
  const lost = weeksOfSemester('2026/2027', 'GANJIL', [], semester).filter(({ label }) => label)
  // 8 to 14 July loses Wednesday to Friday, three working days, and is out. 15 to 21 December
  // loses only Monday the 21st and stays.
  expect(lost.map(({ key }) => key)).toEqual(['0_0', '0_1', '5_3'])
})

test('a holiday week is never ticked on paper, and signatures that do not fit take the last goals along', async () => {
  const holiday = {
    id: 'l',
    judul: 'Libur',
    jenis: 'LIBUR_SEKOLAH',
    tahun_pelajaran_id: '',
    keterangan: '',
    tanggal_mulai: '2026-07-01',
    tanggal_selesai: '2026-07-08',
  } as const
  // The holiday takes all five working days of the first July week but only the 8th from the
  // second, so of the two ticks below one is printed.
  const weeks = weeksOfSemester('2026/2027', 'GANJIL', [holiday])
  const { texts, pages } = await draw(promesPaper(context(14), 'Ganjil', weeks, ['g0_0_0', 'g0_0_1']))
  expect(texts.filter(({ text }) => text === 'V')).toHaveLength(1)
  expect(texts.filter(({ text, page }) => text === 'Jul' && page === 1)).toHaveLength(4)
  const pageOf = (wanted: string) => texts.find(({ text }) => text === wanted)?.page
  // Rows 13 and 14 would fit on the first page, but move to the second so that the signatures do
  // not stand there alone.
  expect([pages, pageOf('12'), pageOf('13'), pageOf('NIP. 77')]).toEqual([2, 1, 2, 2])
})
