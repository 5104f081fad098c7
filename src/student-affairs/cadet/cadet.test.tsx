/*
 * Drives the cadet screens as a user would, then checks both what is shown and what was posted.
 * The grading tests open a class with `openClass`, type into the cells that `cells` finds, and
 * look at the latest bulk save through `sent`. A colleague's work is played by calling
 * `apiRequest` directly, behind the back of the open sheet. Where the order of typing, saving and
 * such a call matters, the steps wait for a visible message before they go on.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react'
import { answerOnce, openApp, requests, signIn, visit } from '@tests/app'
import { showDialog } from '@tests/dialog'
import { catchDownloads, withoutPictures } from '@tests/files'
import { answer, choose, column, fillIn, gone, press, pressLabel, row, rowAction, user } from '@tests/screen'
import { expect, test, vi } from 'vitest'

import { cache } from '@/core/cache'
import { apiRequest } from '@/core/request'
import { readSheet } from '@/core/sheets'
import { getTenantToday } from '@/core/time'

import { getKetarunaanNilai } from './api'
import type { GradeItem } from './scores'
import SertifikatKetarunaanModal from './SertifikatKetarunaanModal'

const path = '/kesiswaan/program-ketarunaan'

/**
 * Returns only when the score cells are on the screen, because `cells` does not wait and throws
 * when it finds none.
 */
async function openClass(name: RegExp) {
  await openApp('/dashboard?tab=ketarunaan&subtab=penilaian', 'kesiswaan@sekolah.test')
  await choose('Rombel yang dinilai', name)
  await screen.findAllByLabelText(/^SAMAPTA /)
}

/**
 * The label must begin with the pillar, so the inputs of the archive correction, labelled "Koreksi
 * PBB", are not among them.
 */
const cells = (pillar: string) => screen.getAllByLabelText(new RegExp(`^${pillar} `))
/**
 * Looks at the last bulk save only, and throws when none has been sent yet.
 */
const sent = () => requests('post', `${path}/nilai/bulk`).at(-1)!.body as { items: GradeItem[] }

test('fill and paste start from the stored scores, another class asks first, and a refused save locks nothing', async () => {
  await openClass(/^X TBSM 1/)
  // Read before anything is typed, to be compared with what is sent at the end.
  const stored = cells('PBB').map((cell) => Number(cell.textContent))
  const discipline = Number(cells('DISIPLIN')[0]!.textContent)
  // The first answer fills the whole MENTAL column with 90. The second is out of range and must
  // leave that 90 in place, which the body of the last save confirms.
  vi.spyOn(window, 'prompt').mockReturnValueOnce('90').mockReturnValueOnce('150')
  await pressLabel('Isi serentak MENTAL')
  await pressLabel('Isi serentak MENTAL')
  await screen.findByText('Nilai harus berkisar antara 0 - 100.')
  await user.click(cells('SAMAPTA')[0]!)
  // The tabs spread this over three pillars. The decimal comma is understood, so SAMAPTA becomes
  // 85.5, while the word for PBB and the 850 for DISIPLIN are no valid scores.
  fireEvent.paste(document.activeElement!, { clipboardData: { getData: () => '85,5\tsakit\t850' } })
  await screen.findByText('Berhasil menempel 1 baris × 3 kolom dari Excel!')
  await user.click(cells('PBB')[0]!)
  await user.keyboard('120{Enter}')
  // The two are the 120 typed over the pasted word in PBB, and the 850 in DISIPLIN.
  await screen.findByText('2 nilai tidak sah, tidak disimpan')
  await choose('Rombel yang dinilai', /^X AKL 1/)
  await answer('Tetap di sini')

  // This refusal waits for the next bulk save. The first press below does not use it up, since the
  // invalid scores stop that attempt before a request is made.
  answerOnce('post', `${path}/nilai/bulk`, { body: { message: 'Server sibuk.' } })
  await press('Simpan & Kunci')
  await screen.findByText('Belum dikunci: Nilai harus berkisar antara 0 - 100.')
  // Escape drops the invalid entries, so these two cells go back to their stored scores.
  for (const pillar of ['PBB', 'DISIPLIN']) {
    await user.click(cells(pillar)[0]!)
    await user.keyboard('{Escape}')
  }
  await press('Simpan & Kunci')
  await answer('Simpan & Kunci')
  await screen.findByText('Server sibuk.')
  // Locking is a second request that follows the save, so a refused save must not be followed by
  // one.
  expect(requests('post', `${path}/nilai/lock`)).toEqual([])

  await press('Simpan & Kunci')
  await answer('Simpan & Kunci')
  await screen.findByText(/^Mode Hanya Baca/)
  expect(sent().items[0]).toMatchObject({ nilai_samapta: 85.5, nilai_disiplin: discipline, nilai_mental: 90 })
  expect(sent().items.map(({ nilai_pbb }) => nilai_pbb)).toEqual(stored)
  // An empty cell counts as 0 in `stored`, so without this the comparison above could pass on a
  // class that has no PBB scores.
  expect(Math.max(...stored)).toBeGreaterThan(0)
})

test('the desk asks before its other period empties the sheet of a section', async () => {
  await openApp('/dashboard?tab=kesiswaan&subtab=ketarunaan', 'kesiswaan@sekolah.test')
  await press('Penilaian')
  await choose('Rombel yang dinilai', /^X TBSM 1/)
  await screen.findAllByLabelText(/^PBB /)
  await user.click(cells('PBB')[0]!)
  await user.keyboard('81{Enter}')
  await choose('Periode akademik', /2025\/2026 • Genap/)
  await answer('Tetap di sini')
  // Staying keeps the typed score as well as the period.
  expect(cells('PBB')[0]!.textContent).toBe('81')
  await press('Jadwal Kegiatan')
  // The 81 is still unsaved after moving to another section, so the change of period has to ask
  // here too, although the sheet is out of sight.
  await choose('Periode akademik', /2025\/2026 • Genap/)
  await answer('Buang perubahan')
  await press('Program Ketarunaan')
  // The chosen class survives the change, and its grades are asked for again with the new period.
  await waitFor(() =>
    expect(requests('get', `${path}/nilai`).at(-1)!.query).toMatchObject({
      kelas_id: 'x-tbsm-1',
      tahun_pelajaran_id: 'tp-2025',
      semester_id: 'tp-2025-genap',
    }),
  )
})

test('a spreadsheet is compared pillar by pillar, whatever the order of its columns', async () => {
  await openClass(/^X TBSM 1/)
  // The second cadet is taken on purpose: the pasted table has a single row, so matching by
  // position instead of by name would hit the first one.
  const [, name] = /^PBB (.*)/.exec(cells('PBB')[1]!.getAttribute('aria-label')!)!
  await press('Lainnya')
  await press('Bandingkan dengan Excel')
  async function compare(value: string) {
    fireEvent.change(await screen.findByLabelText('Data dari Excel'), { target: { value } })
    await press('Bandingkan')
  }
  // A column headed only "Nilai" does not tell which pillar it holds, so nothing can be compared
  // yet.
  await compare(`Nama\tNilai\n${name}\t61`)
  await screen.findByText(/^Beri judul pada kolom nilai/)
  // PBB stands before SAMAPTA here. Were the columns taken by position, 61 and 72 would end up in
  // each other's pillar.
  await compare(`Nama\tNilai PBB\tNilai Samapta\tNilai Akhir\n${name}\t61\t72\t66`)
  await press('Terapkan (1)')
  await waitFor(() => expect(['SAMAPTA', 'PBB'].map((pillar) => cells(pillar)[1]!.textContent)).toEqual(['72', '61']))
})

test('a save keeps what a colleague has filled in meanwhile, and asks before it replaces the same score', async () => {
  await openClass(/^X TBSM 1/)
  // The query of this request holds the class and period that the colleague's save needs further
  // down.
  const [context] = requests('get', `${path}/nilai`)
  await user.click(cells('PBB')[0]!)
  await user.keyboard('81{Enter}')
  await press('Simpan')
  await screen.findByText('Nilai ketarunaan tersimpan.')
  await waitFor(() => expect(cache.isFetching()).toBe(0)) // or the sheet shows the colleague's score before the next is typed
  const [first, second, ...others] = sent().items
  // The colleague changes two scores: the first cadet's PBB to 60, which clashes with the 82 typed
  // below, and the second cadet's MENTAL to 61, which the sheet has not touched.
  const theirs = [{ ...first!, nilai_pbb: 60 }, { ...second!, nilai_mental: 61 }, ...others]
  // Typed before the colleague saves: afterwards the sheet may show his score already.
  await user.click(cells('PBB')[0]!)
  await user.keyboard('82{Enter}')
  await apiRequest('post', `${path}/nilai/bulk`, { repeatable: true, data: { ...context!.query, items: theirs } })
  await press('Simpan')
  // Only the clash is asked about, and the question names the colleague's score.
  await screen.findByText(/diisi orang lain: .*: 60\./)
  await answer('Ganti dan simpan')
  await waitFor(() => expect(sent().items[0]!.nilai_pbb).toBe(82))
  // The 61 has to travel along in the same body. Sending the sheet's older value would undo the
  // colleague's work.
  expect(sent().items[1]!.nilai_mental).toBe(61)
})

test('a refused score is corrected after the others were saved, and that replaces nobody’s', async () => {
  await openClass(/^X AKL 1/)
  await user.click(cells('PBB')[0]!)
  await user.keyboard('81{Enter}')
  await user.click(cells('MENTAL')[0]!)
  // Out of range, so this score stays behind while the valid 81 is saved.
  await user.keyboard('101{Enter}')
  await press('Simpan')
  await screen.findByText('Nilai ketarunaan tersimpan.')
  await user.click(cells('MENTAL')[0]!)
  await user.keyboard('88{Enter}')
  // No question is answered after this press. If the sheet took its own earlier save for somebody
  // else's, the 88 would not be sent and the wait below would fail.
  await press('Simpan')
  await waitFor(() => expect(sent().items[0]).toMatchObject({ nilai_pbb: 81, nilai_mental: 88 }))
})

test('locked grades are corrected for a reason, and the others stay as they are', async () => {
  // The grades of this class are locked, so they are changed through the archive correction and
  // not in the cells.
  await openClass(/^X TKRO 1/)
  const stored = cells('PBB').map((cell) => Number(cell.textContent))
  await press('Koreksi Arsip')
  fireEvent.change((await screen.findAllByLabelText(/^Koreksi PBB/))[0]!, { target: { value: '12' } })
  await screen.findByText('Diubah')
  const other = screen.getAllByLabelText(/^Koreksi PBB/)[1]!
  await user.click(other)
  // Typed without Enter: pressing the button must still have the value checked.
  await user.keyboard('850')
  await press('Simpan Koreksi')
  await screen.findByText('Nilai harus berkisar antara 0 - 100.')
  await user.click(other)
  await user.keyboard('{Escape}')
  await press('Simpan Koreksi')
  await screen.findByText('Alasan koreksi arsip wajib diisi minimal 5 karakter.')
  // Neither the invalid score nor the missing reason may let a request through.
  expect(requests('post', `${path}/nilai/bulk`)).toEqual([])
  // The spaces around the reason are trimmed before it is sent, as the expected body shows.
  await fillIn(/^Alasan koreksi/, ' Salah ketik ')
  await press('Simpan Koreksi')
  await waitFor(() => expect(cells('PBB')[0]!.textContent).toBe('12'))
  expect(sent()).toMatchObject({ is_archive_correction: true, correction_reason: 'Salah ketik' })
  // A correction posts the whole class, so the scores that were not edited must go out exactly as
  // they were stored.
  expect(sent().items.map(({ nilai_pbb }) => nilai_pbb)).toEqual([12, ...stored.slice(1)])
  // The grades stay locked during a correction, hence no new lock request.
  expect(requests('post', `${path}/nilai/lock`)).toEqual([])

  await press('Koreksi Arsip')
  // The dialog is opened and filled in while the stored score is still 12. The colleague's 60
  // comes after that, so the save has a difference to notice.
  fireEvent.change((await screen.findAllByLabelText(/^Koreksi PBB/))[0]!, { target: { value: '13' } })
  await fillIn(/^Alasan koreksi/, 'Salah ketik')
  const [first, ...others] = sent().items
  // Reuses the body of the previous correction, so the archive flag, the reason and the period
  // come along and only the first score differs.
  await apiRequest('post', `${path}/nilai/bulk`, {
    repeatable: true,
    data: {
      ...(requests('post', `${path}/nilai/bulk`).at(-1)!.body as object),
      items: [{ ...first!, nilai_pbb: 60 }, ...others],
    },
  })
  await press('Simpan Koreksi')
  await screen.findByText(/diubah orang lain: PBB .*: 60\./)
  await answer('Ganti dan simpan')
  await waitFor(() => expect(sent().items[0]!.nilai_pbb).toBe(13))
})

test('an export shows what attendance has filled in, and a certificate has it saved first', async () => {
  withoutPictures()
  const downloads = catchDownloads()
  await openClass(/^X AKL 1/)
  // Fills MENTAL on the sheet from attendance without storing it.
  await press('Tarik Presensi')
  await answer('Tarik Nilai')
  await screen.findByText(/^Berhasil menyinkronkan kehadiran 5 siklus/)
  await press('Ekspor Mail Merge')
  await waitFor(() => expect(screen.getByText<HTMLButtonElement>('Unduh Excel').disabled).toBe(false))
  await press('Unduh Excel')
  await screen.findByText(/^Berhasil mengunduh data nilai rombel X AKL 1/)
  const [head, first] = (await readSheet(downloads[0]!.file)).rows
  // The column is looked up by its name in the head row, so the test does not depend on the order
  // of the fields.
  expect(String(first![head!.indexOf('nilai_mental')])).toBe(cells('MENTAL')[0]!.textContent)

  const open = screen.getAllByTitle('Pratinjau & Cetak Sertifikat Ketarunaan')[0]!
  await user.click(open)
  await answer('Batal')
  // Up to here the pulled scores exist on the sheet alone: neither the export nor the cancelled
  // certificate has saved them.
  expect(requests('post', `${path}/nilai/bulk`)).toEqual([])
  await user.click(open)
  await answer('Simpan & Buka')
  expect((await row('Sikap dan Mental')).getByText(cells('MENTAL')[0]!.textContent)).toBeTruthy()
  expect(sent().items[0]).toMatchObject({ nilai_mental: Number(cells('MENTAL')[0]!.textContent) })
  // A pillar without a grade must not be judged as the lowest predicate, and the final score stays
  // open for the same reason.
  expect((await row('Kesamaptaan Jasmani')).queryByText('KURANG')).toBeNull()
  screen.getByText('Nilai Akhir: belum lengkap')
  await screen.findByText('Hendra Gunawan, S.Pd., M.M.', { selector: '[role=dialog] *' })
})

test('a certificate of last year is signed by those who led the cadets then', async () => {
  await signIn()
  const send = async (method: 'post' | 'put', to: string, data = {}) =>
    (await apiRequest<{ id: string }>(method, to, { data })).data
  // Fetched before the new year is set up, so the certificate gets the rows and scheme of the
  // earlier period.
  const { rows, skema } = await getKetarunaanNilai({
    kelas_id: 'x-tkro-1',
    tahun_pelajaran_id: 'tp-2026',
    semester_id: 'tp-2026-ganjil',
  })
  const { id: tahun_pelajaran_id } = await send('post', '/academic/tahun-pelajaran', { tahun: '2027/2028' })
  const next = { nama_semester: 'Ganjil', tahun_pelajaran_id, tanggal_mulai: getTenantToday() }
  // Each step needs the one before: the semester takes the id of the new year, and its activation
  // takes the id of the semester.
  await send('put', `/academic/semester/${(await send('post', '/academic/semester', next)).id}/activate`)
  // This makes somebody else head of the committee after the move to the new year. The certificate
  // must still show the head of `tp-2026`.
  await send('post', `${path}/kepanitiaan/assign`, { guru_id: 'guru-010', role_type: 'KETUA' })
  // Empty texts count as unknown, so the certificate falls back on the cadet's row.
  const names = { kelasId: '', kelasNama: '', jurusanNama: '', tahun: '', semester: '' }
  const context = { skema, today: getTenantToday(), ...names }
  const dialog = {
    cadet: rows[0]!,
    cadets: rows,
    context,
    onSelectStudent: vi.fn<() => void>(),
    onClose: vi.fn<() => void>(),
  }
  showDialog(<SertifikatKetarunaanModal {...dialog} tahunPelajaranId="tp-2026" />)
  expect(await screen.findByText('Zaki Puspa Kurniawan, S.Kom.')).toBeTruthy()
})

test('the scheme keeps its weights when only the mode changes', async () => {
  await openClass(/^X TBSM 1/)
  await press('Lainnya')
  await press('Skema & Bobot')
  await choose('Mode Pelatihan', 'Murni Ketarunaan')
  // The other three weights add up to 75, so 30 makes 105 and is refused, while 25 restores the
  // 100.
  await fillIn(/^Bobot SAMAPTA/, '30')
  await press('Simpan Perubahan')
  await screen.findByText('Jumlah keempat bobot harus 100%')
  await fillIn(/^Bobot SAMAPTA/, '25')
  await press('Simpan Perubahan')
  await gone('Skema Penilaian Ketarunaan')
  expect(requests('post', `${path}/skema`).at(-1)!.body).toMatchObject({
    bobot_samapta: 25,
    mode_pelatihan: 'FULL_TARUNA',
  })
})

test('a teacher takes a free seat of the committee', async () => {
  await openApp('/dashboard?tab=ketarunaan&subtab=struktur_organisasi', 'kesiswaan@sekolah.test')
  await pressLabel('Ploting Bendahara & Logistik')
  await screen.findByText(/^Budi Santoso, S\.Pd\. \(NIP/)
  await choose(/^Pilih Guru/, /^Budi Santoso, S\.Pd\./)
  // A cleared title must be left out of the body. `toEqual` below would fail on an empty
  // `custom_title`.
  await user.clear(screen.getByLabelText(/^Nama Jabatan/))
  await press('Simpan Penugasan Panitia')
  await screen.findByText('Budi Santoso, S.Pd.')
  expect(requests('post', `${path}/kepanitiaan/assign`)[0]!.body).toEqual({
    guru_id: 'guru-guru',
    role_type: 'BENDAHARA',
    is_leader: false,
  })

  visit('/dashboard?tab=ketarunaan&subtab=ploting_panitia')
  await rowAction('Budi Santoso, S.Pd.', 'Ubah')
  await fillIn(/^Nama Jabatan/, 'Juru Bayar')
  await press('Simpan Penugasan Panitia')
  await gone('Ubah Penugasan Panitia')
  await (await row('Budi Santoso, S.Pd.')).findByText('Juru Bayar')
  await rowAction('Budi Santoso, S.Pd.', 'Ubah')
  await screen.findByDisplayValue('Juru Bayar')
  await press('Batal')
  await rowAction('Budi Santoso, S.Pd.', 'Hapus')
  // Taken before the deletion, to show that only this one row goes and the rest keep their order.
  const others = column('Nama Guru').filter((name) => name !== 'Budi Santoso, S.Pd.')
  await answer('Hapus Penugasan')
  await gone('Budi Santoso, S.Pd.')
  expect(column('Nama Guru')).toEqual(others)
})

test('cadets stand in the order of their names, as in the lists that scores are pasted from', async () => {
  await signIn('kesiswaan@sekolah.test')
  // Given out of order and without a scheme or scores, which is enough for the sorting.
  const rows = ['Citra', 'Adi', 'Bima'].map((nama_siswa) => ({ siswa_id: nama_siswa, nama_siswa }))
  answerOnce('get', `${path}/nilai`, { body: { success: true, data: { rows } } })
  const sheet = await getKetarunaanNilai({ kelas_id: 'x', tahun_pelajaran_id: 'y', semester_id: 'z' })
  expect(sheet.rows.map(({ nama_siswa }) => nama_siswa)).toEqual(['Adi', 'Bima', 'Citra'])
})
