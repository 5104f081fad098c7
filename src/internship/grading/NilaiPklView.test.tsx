/*
 * Drives the grading screen as a user would, by typing, pasting and pressing, and then checks what
 * was posted or what is stored. A second person's work is played by writing through hubinApi or
 * into the school's records, often between the typing and the press of "Simpan", so the order of
 * steps inside a test is part of what it proves. Where special records are needed, a new school is
 * opened and its store is edited directly. The helpers at the top find fields by their label,
 * which holds the student's name.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react'
import { answerOnce, openApp, openNewSchool, requests, signIn, visit } from '@tests/app'
import { showDialog } from '@tests/dialog'
import { answer, choose, fillIn, gone, press, pressLabel, user } from '@tests/screen'
import { expect, test, vi } from 'vitest'

import { useAuthStore } from '@/core/session'
import { hubinApi } from '@/internship/api'

import PklSanggahModal from './PklSanggahModal'
import { toGradeRow, type PklScoreBatch } from './rules'

const BATCH = '/hubin/penempatan/nilai-batch'
/**
 * Looks at the newest batch alone, and throws where none was posted.
 */
const lastBatch = () => (requests('post', BATCH).at(-1)!.body as PklScoreBatch).scores
/**
 * Reads the whole recap anew and turns one entry into a grade row, so a check sees what is stored
 * and not what the screen shows.
 */
const stored = async (id: string) => toGradeRow((await hubinApi.getRekapPklSiswa()).find((one) => one.id === id)!)

/**
 * Sets the whole value in one change event, so the text replaces what the field held instead of
 * being added to it.
 */
async function type(label: string, text: string) {
  await user.click(await screen.findByLabelText(label))
  fireEvent.change(screen.getByLabelText(label), { target: { value: text } })
}

/** A block that was copied from a spreadsheet. */
async function paste(label: string, ...lines: string[][]) {
  // The click makes this cell the active element, to which the paste below is sent.
  await user.click(await screen.findByLabelText(label))
  // Tabs part the cells and line breaks the rows, as a spreadsheet puts them on the clipboard.
  const text = lines.map((cells) => cells.join('\t')).join('\n')
  fireEvent.paste(document.activeElement!, { clipboardData: { getData: () => text } })
}

test("a save lays what was typed over a colleague's newest entries, and refuses a score above 100", async () => {
  await openApp('/hubin/nilai-pkl', 'pembimbing@sekolah.test')
  const { nama_siswa } = await stored('pkl-1')
  await type(`SOP & K3LH ${nama_siswa}`, '150')
  await press('Simpan')
  await screen.findByText(`Nilai ${nama_siswa} harus di antara 0 dan 100.`)
  // One score out of range holds back the whole save, so nothing may have been posted yet.
  expect(requests('post', BATCH)).toEqual([])

  await type(`SOP & K3LH ${nama_siswa}`, '80')
  // Fills another cell of the same student after the typing. The save has to keep it beside the
  // typed 80, and without a question, as the two cells do not meet.
  await hubinApi.upsertNilaiPklBatch([{ siswa_pkl_id: 'pkl-1', sidang_materi: 100 }])
  await press('Simpan')
  await screen.findByText('Semua nilai tersimpan')
  // Twelve entries go out although a cell of only one student was typed.
  expect(lastBatch()).toHaveLength(12)
  // Those that were plotted from a spreadsheet have none: a server would find nobody.
  expect(requests('get', '/hubin/penempatan/rekap').filter(({ query }) => query.semester_id)).toEqual([])
  expect(await stored('pkl-1')).toMatchObject({ hard_sop_k3lh: 80, sidang_materi: 100, nilai_akhir_pkl: 83.5 })
})

test('two people grade one student: whoever saves later is asked first, and other cells stay', async () => {
  await openApp('/hubin/nilai-pkl', 'pembimbing@sekolah.test')
  const { nama_siswa } = await stored('pkl-1')
  // Writes past the screen, which has no part in this save.
  const colleague = (scores: object) => hubinApi.upsertNilaiPklBatch([{ siswa_pkl_id: 'pkl-1', ...scores }])
  await type(`SOP & K3LH ${nama_siswa}`, '80')
  // The 60 lands on the typed cell and has to raise the question; the 61 lands on a cell that was
  // not typed here and has to stay.
  await colleague({ hard_sop_k3lh: 60, soft_kejujuran: 61 })
  await press('Simpan')
  await screen.findByText(`Sementara itu diisi orang lain: SOP & K3LH ${nama_siswa}: 60.`)
  // Arrives while the question is open, and must still be there after the overwriting.
  await colleague({ soft_kerjasama: 62 })
  await answer('Ganti dan simpan')
  await screen.findByText('Semua nilai tersimpan')
  expect(await stored('pkl-1')).toMatchObject({ hard_sop_k3lh: 80, soft_kejujuran: 61, soft_kerjasama: 62 })

  await pressLabel(`Kosongkan nilai ${nama_siswa}`)
  // Written while the confirmation is open, so the clearing would wipe a score that its user has
  // not seen. A second question has to name it.
  await colleague({ soft_kerjasama: 63 })
  await answer('Kosongkan')
  await screen.findByText(`Sementara itu diisi orang lain: Kerjasama ${nama_siswa}: 63.`)
  await answer('Kembali')
  // Going back leaves the colleague's score as it was.
  expect(await stored('pkl-1')).toMatchObject({ soft_kerjasama: 63 })
})

test('what was typed while the list showed another status is saved with its final score, and asked about', async () => {
  await openApp('/hubin/nilai-pkl?tab=sidang', 'pembimbing@sekolah.test')
  // The first student is typed for and then filtered away; the second shows that the list of the
  // other status has arrived.
  const [{ nama_siswa }, finished] = await Promise.all([stored('pkl-1'), stored('pkl-32')])
  await type(`Penguasaan Materi ${nama_siswa}`, '80')
  await press('Berita Acara')
  await screen.findByText('Nilai yang belum disimpan tidak ikut dalam berkas.')
  await user.keyboard('{Escape}')
  await press('✅ Selesai')
  // Waits for both signs, so that the save below really concerns a student who is no longer on
  // screen.
  await waitFor(() => {
    screen.getAllByText(finished.nama_siswa)
    expect(screen.queryAllByText(nama_siswa)).toEqual([])
  })
  // Differs from the typed 80, so the save has to ask although the row is out of sight.
  await hubinApi.upsertNilaiPklBatch([{ siswa_pkl_id: 'pkl-1', sidang_materi: 60 }])
  await press('Simpan')
  await answer('Ganti dan simpan')
  await screen.findByText('Semua nilai tersimpan')
  // Picked by id, because the batch may hold other students too.
  const sent = lastBatch().find(({ siswa_pkl_id }) => siswa_pkl_id === 'pkl-1')
  expect(sent).toMatchObject({ sidang_materi: 80, nilai_akhir_pkl: 80 })
})

test('an intern who has gone to another supervisor does not keep the others from being saved', async () => {
  const records = openNewSchool().store.of('cakrawala')
  await useAuthStore.getState().loginAction('pembimbing@sekolah.test', 'rahasia')
  visit('/hubin/nilai-pkl')
  // Within this test the name "gone" is a grade row and hides the imported helper.
  const [gone, other] = await Promise.all([stored('pkl-1'), stored('pkl-2')])
  await type(`SOP & K3LH ${gone.nama_siswa}`, '80')
  await type(`SOP & K3LH ${other.nama_siswa}`, '81')
  // Moves the placement after both rows were typed, so one save holds a row that may go and one
  // that may not.
  records.put('hubin/penempatan', { ...records.get('hubin/penempatan', 'pkl-1')!, pembimbing_id: 'guru-041' })
  await press('Simpan')
  await screen.findByText(new RegExp(`tidak ada lagi di daftar Anda: ${gone.nama_siswa}`))
  // The row that was held back still counts as unsaved, while the other one is stored.
  await screen.findByText('1 siswa belum disimpan')
  expect(await stored('pkl-2')).toMatchObject({ hard_sop_k3lh: 81 })
})

test('typing survives the clearing of another row and a claim; an empty name is not copied', async () => {
  await openApp('/hubin/nilai-pkl', 'pembimbing@sekolah.test')
  const [typed, cleared, other] = await Promise.all([stored('pkl-1'), stored('pkl-2'), stored('pkl-3')])
  await type(`Nama pemilik / pimpinan DUDI ${typed.nama_siswa}`, 'Bu Rina')
  await pressLabel(`Kosongkan nilai ${cleared.nama_siswa}`)
  await answer('Kosongkan')
  await screen.findByText(/berhasil disimpan/)
  // An array given to toMatchObject has to match in length as well, so this also proves that the
  // name typed for the first student was not sent along.
  expect(lastBatch()).toMatchObject([{ siswa_pkl_id: 'pkl-2', hard_sop_k3lh: null, nilai_akhir_pkl: null }])

  await user.click(screen.getAllByText('Sanggah / Keluar')[0]!)
  await fillIn(/Catatan Lapangan/, '  Sudah pindah ')
  await press('Kirim Sanggah & Kecualikan')
  await gone('Kirim Sanggah & Kecualikan')
  // The blanks typed around the note are trimmed away.
  expect(requests('post').at(-1)!.body).toEqual({ alasan: 'SISWA_KELUAR', catatan: 'Sudah pindah' })

  // The button still offers the name typed at the start, so neither the clearing nor the claim has
  // emptied the sheet.
  await pressLabel(/Salin nama pemilik "Bu Rina"/)
  await press('Simpan')
  await screen.findByText('Semua nilai tersimpan')
  // The owner's name arrives, while the instructor's name stays as this student had it before the
  // copying.
  expect(await stored('pkl-3')).toMatchObject({
    penanggung_jawab_nama: 'Bu Rina',
    instruktur_nama: other.instruktur_nama,
  })
})

// Each case holds the words for the title and the fields that set the second student apart: the
// company's id in one, the dates in the other.
test.each([
  ['another branch of the company', { mitra_id: 'cabang' }],
  ['the batch before', { tanggal_mulai: '2026-07-20T00:00:00Z', tanggal_selesai: '2026-10-30T00:00:00Z' }],
])('the names at a company are not copied to %s', async (_, apart) => {
  const records = openNewSchool().store.of('cakrawala')
  const placement = records.get('hubin/penempatan', 'pkl-2')!
  // The copy has the same company name under another id. In the case with other dates the
  // placement does not refer to it.
  records.put('hubin/mitra', { ...records.get('hubin/mitra', placement.mitra_id)!, id: 'cabang' })
  records.put('hubin/penempatan', { ...placement, ...apart })
  await useAuthStore.getState().loginAction('pembimbing@sekolah.test', 'rahasia')
  visit('/hubin/nilai-pkl')
  const [here, there] = await Promise.all([stored('pkl-1'), stored('pkl-2')])
  // Makes sure of the setup: with two different company names the test would not show that an
  // equal name is too little to copy by.
  expect(here.mitra_nama).toBe(there.mitra_nama)
  await type(`Nama pemilik / pimpinan DUDI ${here.nama_siswa}`, 'Bu Rina')
  await pressLabel(/Salin nama pemilik "Bu Rina"/)
  await press('Simpan')
  await screen.findByText('Semua nilai tersimpan')
  // Shows that the copying took place; otherwise an unchanged second student would prove nothing.
  expect(await stored('pkl-3')).toMatchObject({ penanggung_jawab_nama: 'Bu Rina' })
  expect(await stored('pkl-2')).toMatchObject({ penanggung_jawab_nama: there.penanggung_jawab_nama })
})

test('an examiner named for all does not take the place of who has examined some already', async () => {
  const records = openNewSchool().store.of('cakrawala')
  const scores = { sidang_materi: 80, sidang_komunikasi: 80, sidang_sikap: 80 } // the report is still to come
  // The three have equal scores and differ in the examiner: a name to be replaced, one to be kept
  // and none at all.
  for (const [id, penguji_nama] of [
    ['pkl-1', 'Bu Salah'],
    ['pkl-2', 'Bu Lama'],
    ['pkl-3', ''],
  ] as const) {
    records.put('hubin/penempatan', {
      ...records.get('hubin/penempatan', id)!,
      nilai_json: { ...scores, penguji_nama },
    })
  }
  await useAuthStore.getState().loginAction('kaprog@sekolah.test', 'rahasia')
  visit('/hubin/nilai-pkl?tab=sidang')
  await type(`Nama penguji ${(await stored('pkl-1')).nama_siswa}`, 'Pak Baru')
  await press('Terapkan nama ini ke seluruh siswa')
  await press('Simpan')
  await screen.findByText('Semua nilai tersimpan')
  const examiners = async () =>
    (await Promise.all(['pkl-1', 'pkl-2', 'pkl-3', 'pkl-4'].map(stored))).map(({ penguji_nama }) => penguji_nama)
  // The first name gives way because it was typed over directly. The second has scores and an
  // examiner and is passed by; the third has scores but no name, so it is filled.
  expect(await examiners()).toEqual(['Pak Baru', 'Bu Lama', 'Pak Baru', 'Pak Baru'])

  // Somebody else goes on with those who are left.
  await type(`Nama penguji ${(await stored('pkl-4')).nama_siswa}`, 'Bu Ganti')
  await press('Terapkan nama ini ke seluruh siswa')
  await press('Simpan')
  await screen.findByText('Semua nilai tersimpan')
  // After the first round the third student has both scores and a name, and is now passed by as
  // well. The fourth changes because the new name was typed there.
  expect(await examiners()).toEqual(['Pak Baru', 'Bu Lama', 'Pak Baru', 'Bu Ganti'])

  // Scores count as soon as they are typed.
  await type(`Penguasaan Materi ${(await stored('pkl-4')).nama_siswa}`, '80')
  await type(`Nama penguji ${(await stored('pkl-5')).nama_siswa}`, 'Pak Akhir')
  await press('Terapkan nama ini ke seluruh siswa')
  await press('Simpan')
  await screen.findByText('Semua nilai tersimpan')
  // The 80 was not saved yet when the name was applied to all, but it already keeps "Bu Ganti" in
  // place.
  expect(await examiners()).toEqual(['Pak Baru', 'Bu Lama', 'Pak Baru', 'Bu Ganti'])
  expect(await stored('pkl-5')).toMatchObject({ penguji_nama: 'Pak Akhir' })
})

test("a company's sheet finds its students and columns, and names who is not here", async () => {
  await openApp('/hubin/nilai-pkl', 'pembimbing@sekolah.test')
  const [one, other] = await Promise.all([stored('pkl-1'), stored('pkl-2')])
  // Goes into the first student's cell, yet the sheet lists the other student first and has K3
  // before this column. Filling by position would put scores in the wrong cells, so names or
  // numbers and headings have to decide. "81,00" has a decimal comma and must come out as 81.
  await paste(
    `Kompetensi Teknis ${one.nama_siswa}`,
    ['No', 'NIS', 'Nama', 'K3', 'Kompetensi Teknis', 'Rata-rata'],
    ['1', other.nis, other.nama_siswa, '82', '81,00', '81,5'],
    ['2', '99999', 'Siti Pindah', '50', '50', '50'],
    ['3', one.nis, one.nama_siswa, '92', '91,00', '91,5'],
  )
  // The unknown student is named, and does not keep the other two rows from being filled.
  await screen.findByText(/siswanya tidak ada di lembar ini: Siti Pindah/)
  await press('Simpan')
  await screen.findByText('Semua nilai tersimpan')
  expect(await stored('pkl-1')).toMatchObject({ hard_kompetensi_teknis: 91, hard_sop_k3lh: 92 })
  expect(await stored('pkl-2')).toMatchObject({ hard_kompetensi_teknis: 81, hard_sop_k3lh: 82 })
})

test("the office's list fills in the rest: it is blank where the supervisor has typed, and empties nothing there", async () => {
  await openApp('/hubin/nilai-pkl', 'pembimbing@sekolah.test')
  const [typed, other] = await Promise.all([stored('pkl-1'), stored('pkl-4')])
  await type(`SOP & K3LH ${typed.nama_siswa}`, '80')
  const first = `Kompetensi Teknis ${typed.nama_siswa}`
  // The headings are shorter than the field labels and the first student's cells are empty, while
  // the other student has both scores.
  await paste(first, ['Nama', 'Teknis', 'SOP'], [typed.nama_siswa, '', ''], [other.nama_siswa, '71', '72'])
  await screen.findByText(`Sel kosong tidak menghapus nilai yang sudah ada: ${typed.nama_siswa}.`)
  // Holds neither known headings nor scores. It is refused, and must not undo the paste before it.
  await paste(first, ['A', 'B'])
  await screen.findByText(/^Tidak ada yang ditempel/)
  await press('Simpan')
  await screen.findByText('Semua nilai tersimpan')
  expect(await stored('pkl-1')).toMatchObject({ hard_sop_k3lh: 80 })
  expect(await stored('pkl-4')).toMatchObject({ hard_kompetensi_teknis: 71, hard_sop_k3lh: 72 })
})

test('the office grades one class at a time', async () => {
  await openApp('/hubin/nilai-pkl', 'hubin@sekolah.test')
  // Gathers the class names shown in brackets, without repeats, so one entry means that students
  // of a single class are drawn.
  const classes = () => [...new Set(screen.queryAllByText(/^\(XII /).map(({ textContent }) => textContent))]
  // No class has been chosen at this point, and still a single one is shown.
  await waitFor(() => expect(classes()).toEqual(['(XII AKL 1)']))
  await choose('Kelas', 'XII TKRO 1')
  await waitFor(() => expect(classes()).toEqual(['(XII TKRO 1)']))
  await press('🟢 Aktif')
  await screen.findByText('Tidak ada data siswa pada filter ini.')
  // Throws if the select has dropped the class along with its last student.
  screen.getByDisplayValue('XII TKRO 1')
})

test('who went on over the summer is examined, though the new year has no scheme yet', async () => {
  await signIn('pembimbing@sekolah.test')
  // The next reading of the settings brings an empty object, so the screen has to manage without a
  // stored scheme.
  answerOnce('get', '/hubin/settings', { body: { success: true, data: {} } })
  visit('/hubin/nilai-pkl?tab=sidang')
  await screen.findByText('100%')
  expect((await screen.findAllByLabelText(/^Penguasaan Materi /))[0]!.getAttribute('aria-disabled')).toBe('false')
})

test('an examiner is chosen for one examinee', async () => {
  await openApp('/hubin/nilai-pkl?tab=sidang', 'hubin@sekolah.test')
  const examiners = async () =>
    new Map((await hubinApi.getRekapPklSiswa()).map((one) => [toGradeRow(one).nama_siswa, toGradeRow(one).penguji_id]))
  const before = await examiners()
  const field = (await screen.findAllByLabelText(/^Nama penguji /))[1]!
  // Typing only searches; the press on the teacher offered is what chooses the id checked below.
  fireEvent.change(field, { target: { value: 'Budi Santoso' } })
  await press('Budi Santoso, S.Pd.')
  await press('Simpan')
  await screen.findByText('Semua nilai tersimpan')
  // "Nama penguji " has thirteen characters, so the rest of the label is the student's name.
  const name = field.getAttribute('aria-label')!.slice(13)
  // Compares all students, so a change to somebody else's examiner would fail here too. The last
  // entry replaces the one of the same name.
  expect(await examiners()).toEqual(new Map([...before, [name, 'guru-guru']]))
})

test('nothing can be saved while the grades have not been read', async () => {
  await signIn('pembimbing@sekolah.test')
  // The frame asks the same address for the teacher's examinees.
  for (let n = 0; n < 4; n++) answerOnce('get', '/hubin/penempatan/rekap', { status: 403 })
  visit('/hubin/nilai-pkl')
  await screen.findByText('Nilai PKL gagal dimuat')
  // The button has to be absent, since there is nothing read to lay the typing over.
  expect(screen.queryByRole('button', { name: 'Simpan' })).toBeNull()
})

test('a signature that could not be saved is kept, and goes alone at the next try', async () => {
  // jsdom has no canvas to draw on.
  vi.spyOn(await import('@/ui/dialog/DigitalSignaturePadModal'), 'DigitalSignaturePadModal').mockImplementation(
    ({ onSave }) => <button onClick={() => onSave('data:image/png;base64,AA')}>Goreskan</button>,
  )
  await openApp('/hubin/nilai-pkl?tab=sidang', 'pembimbing@sekolah.test')
  await pressLabel(`TTD ${(await stored('pkl-32')).nama_siswa}`)
  // Fails one post alone, so the retry behind "Belum tersimpan" gets through.
  answerOnce('post', BATCH, { status: 500 })
  await press('Goreskan')
  await press('Belum tersimpan')
  await waitFor(async () => expect((await stored('pkl-32')).ttd_siswa).toBe('data:image/png;base64,AA'))
  // Lists the exact fields: a retried signature may not carry along scores that somebody has
  // changed meanwhile.
  expect(Object.keys(lastBatch()[0]!)).toEqual(['siswa_pkl_id', 'ttd_siswa', 'waktu_ttd_siswa'])
})

test('the rejected claim of a student who has left does not read as waiting', async () => {
  await signIn('hubin@sekolah.test')
  const student = toGradeRow({ siswa_status: 'KELUAR', pkl_sanggah: { status: 'REJECTED' } })
  // The right to review is given, so a missing reject button follows from the state of the claim
  // and not from the user's rights.
  showDialog(<PklSanggahModal student={student} canReview onClose={() => {}} />)
  await screen.findByText('Status: Ditolak')
  expect(screen.queryByText('Tolak Sanggah')).toBeNull()
})

test('"Buang" and another period ask before they empty the sheet', async () => {
  await openApp('/hubin/nilai-pkl', 'pembimbing@sekolah.test')
  const { nama_siswa } = await stored('pkl-1')
  await type(`SOP & K3LH ${nama_siswa}`, '80')
  await press('Buang')
  // Declining has to leave the typing alone; the count of one unsaved student after the second
  // refusal shows it.
  await answer('Lanjut mengisi')
  await choose('Periode akademik', /2025\/2026 • Genap/)
  await answer('Tetap di sini')
  await screen.findByText('1 siswa belum disimpan')
  await choose('Periode akademik', /2025\/2026 • Genap/)
  await answer('Buang perubahan')
  await gone('1 siswa belum disimpan')
  // Goes back to the first period, to show that the typing was dropped and not just put away with
  // its period.
  await choose('Periode akademik', /2026\/2027 • Ganjil/)
  expect(await screen.findByLabelText(`SOP & K3LH ${nama_siswa}`)).not.toHaveProperty('value', '80')
})

test("in February the first semester's sheet has nobody whose internship began after it", async () => {
  // Fakes the date alone, so that the timers behind waiting and finding run on.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-02-01T09:00:00+07:00') })
  const records = openNewSchool().store.of('cakrawala')
  const [first, second] = records.find('hubin/penempatan', { pembimbing_id: 'guru-pembimbing', status: 'AKTIF' })
  // Begins in January, after the first semester's last month, while the first placement keeps its
  // dates.
  records.put('hubin/penempatan', { ...second!, tanggal_mulai: '2027-01-11', tanggal_selesai: '2027-06-11' })
  const [stays, comes] = [first, second].map((one) => records.get('academic/siswa', one!.siswa_id)!.nama_siswa)
  await useAuthStore.getState().loginAction('pembimbing@sekolah.test', 'rahasia')
  visit('/hubin/nilai-pkl')
  // The newcomer is listed in the running semester, so the later absence is due to the change of
  // period.
  await screen.findAllByText(comes!)
  await choose('Periode akademik', /2026\/2027 • Ganjil/)
  await gone(comes!)
  expect(screen.queryAllByText(stays!)).not.toEqual([])
})
