/*
 * Drives the document pages as a signed-in user and checks what the screen shows and which
 * requests went out. A reply can be replaced once with answerOnce, to play a refusal, a lost
 * answer or a changed record. Direct API calls in the middle of a test play another person who
 * changes the same document while a dialog is open. The first two tests need no app and call the
 * rules alone.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react'
import { answerOnce, openApp, openNewSchool, requests, signIn, visit } from '@tests/app'
import { answer, choose, fillIn, gone, press, pressLabel, row, rowAction, user } from '@tests/screen'
import { expect, test } from 'vitest'

import { useAuthStore } from '@/core/session'
import { kurikulumApi } from '@/curriculum/api'
import { getBahanAjarReader, saveBahanAjarReader } from '@/curriculum/modules/api'

import { copyOf, defaultSourceYear } from './rules'

// Case and punctuation do not count, and the document's title may be longer than the template's.
// The title '?!' has no letters to compare and must claim nothing, although an empty text is
// contained in any title.
test('a template is claimed by a document of its kind that holds its title', () => {
  const own = [{ judul: 'TEKS anekdot: kelas X', jenis: 'rpp' }]
  expect(copyOf({ judul: 'Teks Anekdot', jenis: 'RPP' }, own)).toBe(own[0])
  expect(copyOf({ judul: 'Teks Anekdot', jenis: 'ATP' }, own)).toBeUndefined()
  expect(copyOf({ judul: '?!', jenis: 'RPP' }, own)).toBeUndefined()
})

// The list runs on past the target, so taking the last or the newest year would give 2027/2028 and
// fail.
test('documents are copied from the year before the target', () => {
  const years = ['2024/2025', '2025/2026', '2026/2027', '2027/2028'].map((tahun) => ({ id: tahun, tahun }))
  expect(defaultSourceYear(years, '2026/2027')).toBe('2025/2026')
})

test('a refused edit keeps what was typed, and the next try changes the document', async () => {
  await openApp('/kurikulum/perangkat', 'guru@sekolah.test')
  await choose('Jenis', /^RPP/)
  // Waits until the filter has taken the module off the list, so that the next step works on the
  // filtered rows.
  await gone(/^Modul 1/)
  await rowAction('RPP Trigonometri', 'Edit')
  await fillIn(/^Judul/, 'RPP Sudut Istimewa')
  // Refuses the next patch only; the second press gets the normal answer.
  answerOnce('patch', '/kurikulum/perangkat/perangkat-2', { body: { message: 'Sedang dikunci.' } })
  await press('Simpan Perubahan')
  await screen.findByText('Sedang dikunci.')
  await press('Simpan Perubahan')
  await row('RPP Sudut Istimewa')
  // An edit must never turn into a new document, not even after a refusal: two patches to one
  // address and no post.
  expect(requests('post')).toEqual([])
  expect(requests('patch').map(({ path }) => path)).toEqual(Array(2).fill('/kurikulum/perangkat/perangkat-2'))
  expect(requests('patch').at(-1)?.body).toMatchObject({ judul: 'RPP Sudut Istimewa', mapel_id: 'MTK' })
})

test('subjects that could not be read are read again where one is chosen', async () => {
  await signIn('guru@sekolah.test')
  // Has to be set before the visit, since opening the page may already read the subjects and use
  // up the single answer.
  answerOnce('get', '/academic/mapel', { status: 403 })
  visit('/kurikulum/perangkat')
  await rowAction('Modul 1: Eksponen dan Logaritma', 'Edit')
  await user.click(await screen.findByLabelText('Mata Pelajaran'))
  await press('Coba lagi')
  await choose('Mata Pelajaran', 'Bahasa Indonesia')
  await press('Simpan Perubahan')
  await waitFor(() => expect(requests('patch')[0]?.body).toMatchObject({ mapel_id: 'BIN' }))
})

test('an edit keeps what a colleague has changed in the same document meanwhile', async () => {
  await openApp('/kurikulum/perangkat', 'kurikulum@sekolah.test')
  await choose('Jenis', /^RPP/)
  await rowAction('RPP Trigonometri', 'Edit')
  await fillIn(/^Judul/, 'RPP Sudut Istimewa')
  const { judul, jenis, mapel_id, guru_id, fase } = await kurikulumApi.getPerangkatById('perangkat-2')
  // The colleague sets the grade and the sharing while the open form still holds the old values.
  // Sent as it stands, the form would put those back.
  const change = { judul, jenis, mapel_id, guru_id, fase, tingkat: 11, is_shared: true }
  await kurikulumApi.updatePerangkatAjar('perangkat-2', change)
  await press('Simpan Perubahan')
  await row('RPP Sudut Istimewa')
  // The new title was saved, and the two fields that were not touched here keep the colleague's
  // values.
  expect(await kurikulumApi.getPerangkatById('perangkat-2')).toMatchObject({ tingkat: 11, is_shared: true })
})

test('two people who write one chapter do not replace each other unasked', async () => {
  await openApp('/kurikulum/perangkat', 'guru@sekolah.test')
  await rowAction('Modul 1: Eksponen dan Logaritma', 'Susun')
  await fillIn('Judul Bab', 'eksponen')
  const { konten } = await getBahanAjarReader('perangkat-1', {})
  // The rest of the first meeting is passed back as it was read, so its topic is the one thing
  // that differs.
  await saveBahanAjarReader('perangkat-1', [{ ...konten[0]!, topik: 'Milik Rekan' }], {})
  await press('Simpan Bab')
  await screen.findByText(/Berhasil Disimpan/)
  // Only the title was touched here, and only the meetings there.
  expect((await getBahanAjarReader('perangkat-1', {})).konten.map(({ topik }) => topik)).toEqual(['Milik Rekan'])
  // Its capitals came with the save, and from nobody else.
  await fillIn('Judul Bab', 'logaritma')
  await press('Simpan Bab')
  await waitFor(async () =>
    expect((await getBahanAjarReader('perangkat-1', {})).perangkat?.judul).toBe('Bab 1: Logaritma'),
  )
  // Now this side changes the meetings as well, which the colleague did before, so the save asks
  // first. Answering 'Kembali' stores nothing, and the one meeting remains.
  await press('+ Tambah Sesi')
  await press('Simpan Bab')
  await answer('Kembali')
  expect((await getBahanAjarReader('perangkat-1', {})).konten).toHaveLength(1)
})

test('a new module is written for the subject that was chosen', async () => {
  await openApp('/kurikulum/perangkat', 'guru@sekolah.test')
  await press('Susun Modul Baru')
  await press('Buka Studio')
  await fillIn('Judul Bab', 'Vektor')
  await press('Simpan Bab')
  // The lookup throws when nothing matches, so this fails unless the new row names its subject.
  expect((await row('Bab 1: Vektor')).getAllByText(/Matematika/)).not.toEqual([])
})

test('a programme is made for the phase and the semester of its document, and for any other', async () => {
  const records = openNewSchool().store.of('cakrawala')
  const document = records.get('kurikulum/perangkat', 'perangkat-3')!
  // The phase is taken out of the record and left in the title alone, so the builder has to find F
  // without the field. The record is changed before signing in, so that the page never sees the
  // old one.
  records.put('kurikulum/perangkat', { ...document, jenis: 'PROMES', judul: 'Promes — Fase F', fase: null })
  await useAuthStore.getState().loginAction('guru@sekolah.test', 'rahasia')
  visit('/kurikulum/perangkat')
  await rowAction('Promes — Fase F', 'Susun Promes')
  await screen.findByText(/Komposisi Fungsi/)
  const period = screen.getByLabelText<HTMLSelectElement>('Periode')
  // The value of the option joins the ids of year and semester with three underscores, and the
  // builder has to start at the document's own pair.
  expect(period.value).toBe(`${document.tahun_pelajaran_id}___${document.semester_id}`)
  // Moves on to another semester, for which a programme must be stored as its own document with
  // phase F.
  await choose('Periode', '2025/2026 • Genap')
  await screen.findByText('Susun Program Semester Genap (PROMES)')
  // It waits for those who signed in that year.
  await waitFor(() => expect(screen.getByText('Simpan ke Perangkat Ajar')).toHaveProperty('disabled', false))
  await press('Simpan ke Perangkat Ajar')
  const programme = 'Program Semester Genap (PROMES) Matematika — Fase F'
  expect((await row(programme)).getByText(/2025\/2026 \(Genap\)/)).toBeTruthy()
  expect(records.find('kurikulum/perangkat', { judul: programme })).toMatchObject([{ fase: 'F' }])
})

test('a document that was written as a text opens as one, and is read as one', async () => {
  await openApp('/kurikulum/perangkat', 'guru@sekolah.test')
  // A reader's answer with no meetings and the source NONE means that there is no module behind
  // the document, so its text is to be opened instead.
  const body = { success: true, data: { konten: [], source: 'NONE', perangkat: { judul: 'RPP Trigonometri' } } }
  answerOnce('get', '/kurikulum/bahan-ajar/reader/perangkat-2', { body })
  await rowAction('RPP Trigonometri', 'Susun')
  expect(await screen.findByText('Editor Naskah Perangkat Ajar')).toBeTruthy()
  await user.keyboard('{Escape}')
  await gone('Editor Naskah Perangkat Ajar')
  // The first replacement was used up by 'Susun', so 'Baca' needs its own.
  answerOnce('get', '/kurikulum/bahan-ajar/reader/perangkat-2', { body })
  await rowAction('RPP Trigonometri', 'Baca')
  // The text is shown in a frame that has the document's title, and srcdoc holds its content.
  expect((await screen.findByTitle<HTMLIFrameElement>('RPP Trigonometri')).srcdoc).toContain('Trigonometri')
})

test('a new chapter that is saved twice is one document', async () => {
  await openApp('/kurikulum/perangkat', 'guru@sekolah.test')
  await rowAction('Modul 1: Eksponen dan Logaritma', 'Susun')
  await press('Tambah Bab')
  await fillIn('Judul Bab', 'vektor  dan ATP')
  await press('Simpan Bab')
  await screen.findByText('Bab 2: Vektor dan ATP')
  await fillIn('Judul Bab', 'matriks')
  await press('Simpan Bab')
  await screen.findByText('Bab 2: Matriks')
  // The second title replaced the first. Had the second save made a new document, both chapters
  // would be listed.
  expect(screen.queryByText('Bab 2: Vektor dan ATP')).toBeNull()

  await choose('Kelas dan Fase', /^Kelas 11/)
  // The chapter starts with 'Pertemuan 1', so the sessions are now Pertemuan 1, Sinus and Kosinus.
  // The one added last is the one being edited, which is why the aims below end up in Kosinus.
  for (const topic of ['Sinus', 'Kosinus']) {
    await press('+ Tambah Sesi')
    await fillIn('Topik Pertemuan', topic)
  }
  await fillIn('Tujuan Pembelajaran 1', 'Mengukur')
  await user.click(screen.getAllByText('Tambah Baris')[0]!)
  await fillIn('Tujuan Pembelajaran 2', 'Menghitung')
  await pressLabel('Hapus tujuan 2')
  // Takes out Sinus, which moves Kosinus up to second place. The duplicate of session 2 is
  // therefore a copy of Kosinus with its single aim 'Mengukur', as aim 2 was removed before.
  await pressLabel('Hapus Sesi 2')
  await answer('Keluarkan')
  await pressLabel('Duplikasi Sesi 2')
  await press('Simpan Bab')
  // Looks for the latest request that carries konten_json each time it is called, so waitFor can
  // go on asking until the new save has been sent.
  const content = () => requests().findLast(({ body }) => (body as { konten_json?: [] })?.konten_json)!.body
  await waitFor(() =>
    expect(content()).toMatchObject({
      metadata: { tingkat: 11, fase: 'F' },
      konten_json: [
        { topik: 'Pertemuan 1' },
        { topik: 'Kosinus', tujuan_pembelajaran: ['Mengukur'] },
        { topik: 'Kosinus (salinan)', tujuan_pembelajaran: ['Mengukur'] },
      ],
    }),
  )

  // A chapter that is taken out stays stored until the next save.
  await pressLabel('Hapus Bab 2')
  await answer('Keluarkan')
  await screen.findByText(/^Bab keluar dari draf/)
  expect(requests('delete')).toEqual([])
  await press('Simpan Bab')
  await waitFor(() => expect(requests('delete')).toHaveLength(1))
  await gone('Bab 2: Matriks')
})

test('a second module of one name is one document, also when the answer is lost', async () => {
  await openApp('/kurikulum/perangkat', 'guru@sekolah.test')
  const judul = 'Bab 2: Vektor'
  // A module with this very title is already stored, so the studio cannot tell its own chapter by
  // the name alone.
  await saveBahanAjarReader('new', [], { judul, mapel_id: 'MTK', guru_id: 'guru-guru' })
  await rowAction('Modul 1: Eksponen dan Logaritma', 'Susun')
  await press('Tambah Bab')
  await fillIn('Judul Bab', 'Vektor')
  // The first save gets no answer, so the studio does not learn the id of what may have been
  // stored.
  answerOnce('post', '/kurikulum/bahan-ajar/reader/new', { isLost: true })
  for (const description of ['Satu', 'Dua']) {
    await fillIn('Deskripsi', description)
    await press('Simpan Bab')
    await waitFor(() => expect(requests('post').at(-1)?.body).toMatchObject({ metadata: { deskripsi: description } }))
    // The button is disabled while saving; without this wait the second round would press it too
    // early.
    await waitFor(() => expect(screen.getByText('Simpan Bab').closest('button')!.disabled).toBe(false))
  }
  const documents = await kurikulumApi.getPerangkatAjar({ guru_id: 'guru-guru' })
  // One is the module stored at the start, the other the new chapter. A third would mean that the
  // repeated save had made another document.
  expect(documents.filter((one) => one.judul === judul)).toHaveLength(2)
})

test('a module written in the studio is read before it is sent back, and its teacher reads why', async () => {
  await openApp('/kurikulum/perangkat', 'kurikulum@sekolah.test')
  await rowAction('Modul 1: Eksponen dan Logaritma', 'Verifikasi')
  // Waiting for the meetings matters twice: the reviewer has to see them, and the save button is
  // disabled until they are loaded.
  expect(await screen.findByText(/Pertemuan 4: Menyajikan Eksponen/)).toBeTruthy()
  await choose(/Keputusan/, 'Perlu revisi')
  await fillIn('Catatan untuk Guru', 'Lengkapi asesmen.')
  await press('Simpan Verifikasi')
  await screen.findByText('Status verifikasi perangkat ajar berhasil diperbarui')
  useAuthStore.getState().logout()
  await useAuthStore.getState().loginAction('guru@sekolah.test', 'rahasia')
  visit('/kurikulum/perangkat')
  const [own, other] = await Promise.all(['Modul 1: Eksponen dan Logaritma', 'RPP Trigonometri'].map(row))
  // This lookup throws when the note is missing, so it needs no expect.
  own!.getByText(/Lengkapi asesmen\./)
  // The note belongs to the reviewed document and must not show up on the teacher's other row.
  expect(other!.queryByText(/Lengkapi asesmen/)).toBeNull()
})

test('a file is not another one because its address is signed anew', async () => {
  await openApp('/kurikulum/perangkat', 'kurikulum@sekolah.test')
  await rowAction('Program Tahunan Matematika', 'Verifikasi')
  await choose(/Keputusan/, 'Perlu revisi')
  const stored = await kurikulumApi.getPerangkatById('perangkat-3')
  // The same file with another query string. The comparison before the review drops whatever
  // follows the question mark, so the verdict goes through.
  const body = { success: true, data: { ...stored, file_url: `${stored.file_url}?signature=2` } }
  answerOnce('get', '/kurikulum/perangkat/perangkat-3', { status: 200, body })
  await press('Simpan Verifikasi')
  expect(await screen.findByText('Status verifikasi perangkat ajar berhasil diperbarui')).toBeTruthy()
})

test('what a teacher rewrites while it is reviewed is not approved unread', async () => {
  await openApp('/kurikulum/perangkat', 'kurikulum@sekolah.test')
  await rowAction('Modul 1: Eksponen dan Logaritma', 'Verifikasi')
  await screen.findByText(/Pertemuan 4: Menyajikan Eksponen/)
  await choose(/Keputusan/, 'Setujui')
  const { konten } = await getBahanAjarReader('perangkat-1', {})
  // The teacher cuts the module to its first meeting while the dialog still shows all of them.
  await saveBahanAjarReader('perangkat-1', konten.slice(0, 1), {})
  await press('Simpan Verifikasi')
  await screen.findByText(/baru saja diubah gurunya/)
  // The refusal must come before the verdict is sent, so there is no review request at all, not
  // merely a failed one.
  expect(requests('post', '/kurikulum/perangkat/perangkat-1/review')).toEqual([])
})

test('last year’s documents are copied once', async () => {
  await openApp('/kurikulum/perangkat', 'guru@sekolah.test')
  await row('RPP Trigonometri')
  // The first round copies the one document, the second finds it in the target year and skips it,
  // and the third overwrites it, which counts as copied again.
  for (const [mode, message] of [
    [/^Lewati/, '1 dokumen disalin, 0 dilewati.'],
    [/^Lewati/, '0 dokumen disalin, 1 dilewati.'],
    [/^Perbarui/, '1 dokumen disalin, 0 dilewati.'],
  ] as const) {
    await press('Lainnya')
    fireEvent.click(await screen.findByText('Salin dari Tahun Lalu'))
    await press(mode)
    await press('Salin Sekarang')
    expect(await screen.findByText(message)).toBeTruthy()
    // The dialog has to be closed before the next round opens it anew, or the presses could land
    // in the old one.
    await gone(/^Salin Perangkat Ajar/)
  }
  // The messages alone do not show which mode was sent, so the three request bodies are checked as
  // well.
  const modes = requests('post', '/kurikulum/perangkat/rollover').map(({ body }) => (body as { mode: string }).mode)
  expect(modes).toEqual(['skip_existing', 'skip_existing', 'overwrite'])
})
