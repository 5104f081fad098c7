/*
 * Drives the counselling pages as a signed-in counsellor and checks the outcome at three places:
 * the screen, the requests that were sent, and the records read back through bpbkApi. Most set-up
 * that the screen is not being tested for goes through the same API, so a test can mix clicks with
 * direct writes. Steps within a test build on each other, and the waits between them (gone, row,
 * findByText) keep a later step from acting on a page that has not caught up. Small tables at the
 * end of several flows cover the pure rules for scores, net points and log changes.
 */
import { screen, waitFor } from '@testing-library/react'
import { answerOnce, openApp, requests, signIn, visit } from '@tests/app'
import { withoutPictures } from '@tests/files'
import { readPdf } from '@tests/pdf'
import {
  answer,
  choose,
  column,
  fillIn,
  gone,
  press,
  pressLabel,
  row,
  rowAction,
  rowActions,
  user,
} from '@tests/screen'
import { expect, test } from 'vitest'

import { getTenantToday } from '@/core/time'
import { downloadSiswaFile, siswaApi } from '@/students/api'

import { bpbkApi } from './api'
import { printAssessmentReport } from './assessmentReport'
import { compareChange, instruments, netPointsOf, resultOf } from './rules'

/**
 * Types a student's id into the picker and takes the hit with Enter. The button for changing the
 * student appears once the choice has landed, so waiting for it keeps the next field from being
 * filled too early.
 */
async function pickStudent(label = 'Siswa') {
  await fillIn(label, 'siswa-0300{Enter}')
  await screen.findByText('Ganti Siswa')
}

test('a case is opened, changed, closed with its note, and then only offers reopening', async () => {
  await openApp('/dashboard?tab=bpbk&subtab=cases', 'bpbk@sekolah.test')
  await pressLabel('Tambah Kasus')
  await pickStudent('Pilih Siswa')
  await fillIn('Judul Kasus', 'Cemas ujian')
  await press('Buka Kasus')
  await gone('Buka Kasus')
  await rowAction('Cemas ujian', 'Edit Kasus')
  await choose('Prioritas Tindakan', 'Tinggi (Darurat)')
  await press('Simpan Perubahan')
  await (await row('Cemas ujian')).findByText('TINGGI')
  // The id is needed to tie a session to this case, and later to read the case back.
  const [kasus] = (await bpbkApi.getKasusBK({ search: 'Cemas ujian' })).rows
  const session = { siswa_id: 'siswa-0300', tanggal: getTenantToday() }
  // Three records of the same student tell apart what the detail shows: a session of this case, a
  // session of no case, and a summons that names no case. The summons is expected there all the
  // same, the loose session is not.
  await bpbkApi.createKonseling({ ...session, masalah: 'Sesi kasus ini', kasus_bk_id: kasus!.id })
  await bpbkApi.createKonseling({ ...session, masalah: 'Sesi lain' })
  await bpbkApi.createPemanggilan({
    siswa_id: 'siswa-0300',
    alasan: 'Dipanggil tanpa menyebut kasus',
    tanggal_pemanggilan: getTenantToday(),
  })
  await rowAction('Cemas ujian', 'Detail')
  await screen.findByText(/Dipanggil tanpa menyebut kasus/)
  await screen.findByText(/Sesi kasus ini/)
  // Absence proves something only after the linked session has appeared, as the sessions are on
  // the screen by then.
  expect(screen.queryByText(/Sesi lain/)).toBeNull()
  await user.keyboard('{Escape}')
  await rowAction('Cemas ujian', 'Tutup Kasus (Selesaikan)')
  await fillIn('Catatan Penyelesaian', 'Sudah tenang')
  await press('Tutup Kasus')
  // A closed case drops out of the list as it first opens, so the filter must be widened before
  // its row can be found again.
  await gone('Cemas ujian')
  await choose('Status kasus', 'Semua Status')
  await (await row('Cemas ujian')).findByText('SELESAI')
  // Neither value was entered in the form above, so this pins what it sends by default: the
  // narrowest visibility and today's date.
  expect(requests('post', '/bpbk/cases')[0]?.body).toMatchObject({
    visibility: 'SENSITIVE',
    tanggal_kasus: getTenantToday(),
  })
  expect((await bpbkApi.getKasusBK({ search: 'Cemas ujian' })).rows).toMatchObject([
    { catatan_selesai: 'Sudah tenang' },
  ])
  // The first two actions are left out of the comparison; what follows them must be exactly these
  // two, so an action for closing the case would fail here.
  expect((await rowActions('Cemas ujian')).slice(2)).toEqual(['Buka Kembali Kasus', 'Hapus Kasus'])
  await rowAction('Cemas ujian', 'Buka Kembali Kasus')
  await answer('Buka Kembali')
  await screen.findByText('Kasus dibuka kembali')
  expect((await bpbkApi.getKasusBKById(kasus!.id)).status).not.toBe('SELESAI')

  visit('/bpbk/konseling')
  await rowAction('Sesi lain', 'Edit Catatan')
  await choose('Hubungkan dengan Kasus BK', /^Cemas ujian/)
  await press('Simpan Sesi Bimbingan')
  await gone('Edit Catatan Konseling')
  const sessions = (await bpbkApi.getKonseling({ siswa_id: 'siswa-0300' })).rows
  // One session was created with the case's id, the other has just been linked through the form.
  expect(sessions.filter((one) => one.kasus_bk_id === kasus!.id)).toHaveLength(2)

  withoutPictures()
  visit('/bpbk/cetak-berkas')
  await choose('Kelas', new RegExp(`^${kasus!.Siswa!.Kelas!.nama_kelas}`))
  await choose('Siswa', new RegExp(`^${kasus!.Siswa!.nama_siswa}`))
  // The request follows the choice with a delay, so the check is repeated until the latest one
  // carries the student.
  await waitFor(() =>
    expect(requests('get', '/bpbk/konseling').at(-1)!.query).toMatchObject({ siswa_id: 'siswa-0300' }),
  )
})

test('the early warning leads to a session; its case stays when the link fails', async () => {
  await openApp('/bpbk', 'bpbk@sekolah.test')
  const [student] = (await bpbkApi.getEarlyWarning())!
  await pressLabel(`Tindak Lanjut ${student!.nama_siswa}`)
  await press('Simpan Sesi Bimbingan')
  await screen.findByText(`Sesi bimbingan untuk ${student!.nama_siswa} berhasil dicatat.`)
  await gone('Tindak Lanjut Bimbingan Siswa (EWS)')
  const body = requests('post', '/bpbk/konseling')[0]!.body as { masalah: string }
  // The exact list of keys matters: the form is opened from an early-warning row, and none of that
  // row's risk figures may slip into the saved session.
  expect(Object.keys(body).sort()).toEqual(['masalah', 'siswa_id', 'status', 'tanggal', 'tipe', 'visibility'])
  expect(body.masalah).toContain(`Pelanggaran +${student!.violations}, Alpa ${student!.alpaCount}x`)

  await press('Didampingi')
  // The id is fetched now because the failing answer below has to be set for this very session.
  const [session] = (await bpbkApi.getKonseling({ search: 'Tindak lanjut EWS' })).rows
  await rowAction(body.masalah, 'Catat Sesi Lanjutan')
  await fillIn('Fokus Bimbingan / Masalah', 'Pertemuan kedua')
  await press('Simpan Sesi Bimbingan')
  await rowAction('Pertemuan kedua', 'Tandai Sesi Selesai')
  await gone('Pertemuan kedua')
  const both = (await bpbkApi.getKonseling({ siswa_id: student!.id })).rows
  // Finishing the follow-up must leave the first session open, so each is checked by its own text.
  expect(Object.fromEntries(both.map(({ masalah, status }) => [masalah, status]))).toMatchObject({
    [body.masalah]: 'PROSES',
    'Pertemuan kedua': 'SELESAI',
  })
  // Only the next update of this session gets this answer. The new case is sent by another request
  // and goes through, which leaves a case without its link.
  answerOnce('put', `/bpbk/konseling/${session!.id}`, { body: { message: 'Server sibuk.' } })
  await rowAction(body.masalah, 'Eskalasi ke Kasus BK')
  await fillIn('Judul Kasus', 'Poin menumpuk')
  await press('Buka Kasus')
  await screen.findByText(/Sesi belum terhubung ke kasus baru: Server sibuk/)
  // The case must exist once although the link failed: neither taken back nor created twice.
  expect((await bpbkApi.getKasusBK({ search: 'Poin menumpuk' })).total).toBe(1)
})

test('without an early warning of the school, the home shows none', async () => {
  await signIn('bpbk@sekolah.test')
  // The report arrives without any data, which is different from a list with no students in it.
  answerOnce('get', '/bpbk/reports', { body: { success: true, data: {} } })
  visit('/bpbk')
  // The audit log shows that the page has been drawn; without this wait the missing warning could
  // pass on an empty screen.
  await screen.findByText('Log Audit')
  await waitFor(() => expect(screen.queryByText('Peringatan Dini (EWS)')).toBeNull())
})

test('a visit files its report and enters the history', async () => {
  await openApp('/bpbk/homevisit', 'bpbk@sekolah.test')
  await press('Catat Home Visit')
  await pickStudent()
  await fillIn('Alasan Kunjungan', 'Sepekan tanpa kabar')
  await fillIn('Hasil Kunjungan', 'Ayahnya dirawat')
  await user.upload(
    screen.getByLabelText('Foto atau laporan'),
    new File(['%PDF-1.4'], 'laporan.pdf', { type: 'application/pdf' }),
  )
  await press('Simpan')
  await rowAction('Sepekan tanpa kabar', 'Lihat Riwayat & Kasus Siswa')
  await screen.findByText('Skor Risiko EWS')
  // The reason stands once in the row and once in the history that was opened from it.
  expect(screen.getAllByText('Sepekan tanpa kabar')).toHaveLength(2)
  const [visit] = (await bpbkApi.getHomeVisits({ search: 'Sepekan tanpa kabar' })).rows
  expect(visit).toMatchObject({ siswa_id: 'siswa-0300', hasil: 'Ayahnya dirawat' })
  // There is no expectation here: the test fails if the download of the filed document rejects.
  await downloadSiswaFile('siswa-0300', visit!.foto_dokumen_id!)
})

test('an instrument scores an assessment, and a long analysis goes on over the page', async () => {
  withoutPictures()
  await openApp('/bpbk/asesmen', 'bpbk@sekolah.test')
  await pressLabel('Tambah Asesmen')
  await pickStudent()
  await choose('Instrumen Baku', 'Gaya Belajar (Massal)')
  await fillIn('Auditori', '12')
  await press('Gunakan Hasil')
  await press('Simpan')
  await row('Auditori (12)')
  const saved = (await bpbkApi.getAsesmen({ siswa_id: 'siswa-0300' })).rows[0]!
  expect(saved.keterangan).toMatch(/Rincian: .*12/)
  // Sixty lines at a step of 4.5 take 270 in height, too much for the room left under the sections
  // above them.
  const keterangan = Array.from({ length: 60 }, (_, line) => `Temuan ${line + 1}`).join('\n')
  const { pages, texts } = await readPdf(await printAssessmentReport({ ...saved, keterangan }))
  expect(pages).toBe(2)
  // The last finding and, after it, the counsellor's name must both stand on page 2, so the
  // signatures follow the text instead of staying on page 1.
  expect(JSON.stringify(texts.filter(({ page }) => page === 2))).toMatch(/Temuan 60.*Yuliana Puspitasari/)
})

// DCM takes two leading aspects. With 9, 5 and 4 the limit is 5 and Belajar drops out; raised to 5
// it ties and joins as a third. It comes after Sosial because ties keep the instrument's order,
// not that of the tally. An empty tally gives an empty score.
test.each([
  ['VAK', { Visual: 3, Auditori: 8, Kinestetik: 7 }, 'Auditori (8)'],
  ['VAK', { Visual: 7, Auditori: 2, Kinestetik: 7 }, 'Visual (7), Kinestetik (7)'],
  ['DCM', { Belajar: 4, Karir: 9, Sosial: 5 }, 'Karir (9), Sosial (5)'],
  ['DCM', { Belajar: 5, Karir: 9, Sosial: 5 }, 'Karir (9), Sosial (5), Belajar (5)'],
  ['VAK', {}, ''],
])('the result of %s with %o', (code, tally, score) => {
  expect(
    resultOf(
      instruments.find((one) => one.code === code)!,
      tally,
    ).score,
  ).toBe(score)
})

const about = (siswa_id: string) => ({ siswa_id, tanggal: getTenantToday() })

// Each kind brings its own way to create and list records, while the steps below are shared. The
// lists give pairs of student and text, ready to be turned into an object.
test.each([
  {
    path: 'konseling',
    noun: 'Catatan',
    label: 'Fokus Bimbingan / Masalah',
    create: (siswa_id: string, masalah: string) => bpbkApi.createKonseling({ ...about(siswa_id), masalah }),
    list: async () => (await bpbkApi.getKonseling({ search: 'Uji' })).rows.map((row) => [row.siswa_id, row.masalah]),
  },
  {
    path: 'homevisit',
    noun: 'Kunjungan',
    label: 'Alasan Kunjungan',
    create: (siswa_id: string, alasan: string) => bpbkApi.createHomeVisit({ ...about(siswa_id), alasan }),
    list: async () => (await bpbkApi.getHomeVisits({ search: 'Uji' })).rows.map((row) => [row.siswa_id, row.alasan]),
  },
  {
    path: 'asesmen',
    noun: 'Asesmen',
    label: 'Nama / Tipe Asesmen',
    create: (siswa_id: string, nama_asesmen: string) => bpbkApi.createAsesmen({ ...about(siswa_id), nama_asesmen }),
    list: async () => (await bpbkApi.getAsesmen({ search: 'Uji' })).rows.map((row) => [row.siswa_id, row.nama_asesmen]),
  },
])('of three in $path one is changed, another deleted, and none added', async (kind) => {
  await signIn('bpbk@sekolah.test')
  // Every record gets a student of its own, siswa-0300 to siswa-0302, so that the student can
  // serve as the key at the end.
  for (const [n, name] of ['Uji satu', 'Uji dua', 'Uji tiga'].entries()) await kind.create(`siswa-030${n}`, name)
  visit(`/bpbk/${kind.path}`)
  await rowAction('Uji dua', `Edit ${kind.noun}`)
  // The form must show the stored text before it is overwritten.
  await screen.findByDisplayValue('Uji dua')
  await fillIn(kind.label, 'Uji empat')
  // The three forms label their save button differently; the anchors keep other buttons that
  // merely contain the word from matching.
  await press(/^Simpan( Perubahan| Sesi Bimbingan)?$/)
  await row('Uji empat')
  await rowAction('Uji tiga', `Hapus ${kind.noun}`)
  await answer(`Hapus ${kind.noun}`)
  await gone('Uji tiga')
  const left = await kind.list()
  // The count is checked apart from the contents, because an edit that added a second record for
  // the same student would vanish when the pairs become an object.
  expect(left).toHaveLength(2)
  expect(Object.fromEntries(left)).toEqual({ 'siswa-0300': 'Uji satu', 'siswa-0301': 'Uji empat' })
})

// Equal values are not reported, and neither are closed_at, updated_at and tenant_id although they
// differ. A key missing on one side counts as a change, and so does a log without any old value.
test.each([
  [{ oldValue: { status: 'PROSES', a: 1 }, newValue: { status: 'SELESAI', a: 1, closed_at: 'x' } }, ['status']],
  [{ oldValue: { updated_at: 1 }, newValue: { updated_at: 2 } }, []],
  [{ oldValue: { gone: 1 }, newValue: {} }, ['gone']],
  [{ oldValue: null, newValue: { judul: 'a', tenant_id: 't' } }, ['judul']],
])('the log compares %j', (change, fields) => {
  expect(compareChange(change)).toMatchObject({ fields })
})

// With 10 points of achievement the nets are 30, 31, 75 and 76, one on each side of both limits;
// 30 and 75 themselves still belong to the milder colour.
test('net points turn amber above 30 and red above 75', () => {
  const variants = [40, 41, 85, 86].map(
    (poin_pelanggaran) => netPointsOf({ poin_pelanggaran, poin_prestasi: 10 }).variant,
  )
  expect(variants).toEqual(['success', 'warning', 'warning', 'error'])
})

test('the case roster sorts all its students, and another class begins at its first page', async () => {
  await openApp('/bpbk/siswa', 'bpbk@sekolah.test')
  await screen.findAllByText('Detail & Linimasa')
  // The highest net of all active students, not of one page, is what the sorted column must begin
  // with.
  const top = Math.max(...(await siswaApi.getAll({ status: 'AKTIF' })).map((one) => netPointsOf(one as object).net))
  await press('Net Poin')
  // The second press turns the order round, so that the highest comes first.
  await press('Net Poin')
  await waitFor(() => expect(column('Net Poin')[0]).toBe(`${top} Poin`))
  // Leaving the first page is what gives the check below its meaning: the new class must set the
  // page back to 1.
  await pressLabel('Halaman Berikutnya')
  await choose('Pilih Kelas', /^XI TKRO 1/)
  await waitFor(() =>
    expect(requests('get', '/academic/siswa').at(-1)?.query).toMatchObject({ page: '1', kelas_id: 'xi-tkro-1' }),
  )
})

test('a longer note does not open a case again that a colleague has closed meanwhile', async () => {
  await openApp('/dashboard?tab=bpbk&subtab=cases', 'bpbk@sekolah.test')
  const { rows } = await bpbkApi.getKasusBK({ status: 'AKTIF' })
  const [kasus] = rows
  await rowAction(kasus!.Siswa!.nama_siswa!, 'Edit Kasus')
  await fillIn('Keterangan / Kronologi Detil', 'ditambah')
  // The case is closed behind the open form, which still holds the old status. Saving must bring
  // the new note and leave the closing alone.
  await bpbkApi.closeKasusBK(kasus!.id, 'Selesai')
  await press('Simpan Perubahan')
  await waitFor(async () =>
    expect(await bpbkApi.getKasusBKById(kasus!.id)).toMatchObject({ status: 'SELESAI', keterangan: 'ditambah' }),
  )
})

test('what lies in the recycle bin counts as deleted', async () => {
  await signIn('bpbk@sekolah.test')
  // The row carries no mark of deletion, so the flag expected below can only be added on this
  // side, from having asked for deleted records.
  const list = [{ id: 'a', siswa_id: 'siswa-0300', alasan: 'Terhapus keliru' }]
  answerOnce('get', '/bpbk/home-visit', { body: { success: true, data: { list } } })
  expect((await bpbkApi.getHomeVisits({ show_deleted: true })).rows[0]!.isDeleted).toBe(true)
})
