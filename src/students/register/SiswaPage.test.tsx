/*
 * Drives the student register as a user would, by labels and visible text, and then compares the
 * requests sent with what the screen promised. The helpers open the page for an account, narrow it
 * to one student or tick the first rows, and return records read through the API to compare with.
 * Single replies are replaced where a failure is needed, and the clock is set where the result
 * depends on the day.
 */
import { screen, waitFor, within } from '@testing-library/react'
import { answerOnce, openApp, openNewSchool, requests, visit } from '@tests/app'
import { catchDownloads } from '@tests/files'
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
import { expect, test, vi } from 'vitest'

import { dataChanged } from '@/core/cache'
import { useAuthStore } from '@/core/session'
import { readSheet } from '@/core/sheets'
import { getTenantToday } from '@/core/time'
import { importSiswaFromExcel, siswaApi } from '@/students/api'
import { bukuIndukApi } from '@/students/master-book/api'

const path = '/academic/siswa'
const office = 'tu@sekolah.test'
const rizky = 'Muhammad Rizky Ramadhan'

/**
 * Bodies in the order sent, so an equality check also proves that no further request of that
 * method went out.
 */
const bodies = (method: string, address?: string) => requests(method, address).map(({ body }) => body)

/**
 * Waits until the names on screen contain the search text, so that the next step does not act on
 * rows from before the search. An empty column passes too, as every holds for no rows.
 */
async function search(name: string) {
  await user.click(await screen.findByPlaceholderText('Cari nama, NIS, atau NISN...'))
  await user.paste(name)
  await waitFor(() => expect(column('Nama Siswa').every((text) => text.includes(name))).toBe(true))
}

/**
 * Returns the first match across all statuses, while the screen still filters by the usual one.
 */
async function openOn(name: string, account = office) {
  await openApp(path, account)
  await search(name)
  return (await siswaApi.list({ search: name })).rows[0]!
}

async function openTool(name: string) {
  await press('Lainnya')
  await press(name)
}

/**
 * Ticks the first boxes and returns the ids of as many active students from the API. The two agree
 * because the page opens on the same status and order.
 */
async function tickFirst(count: number) {
  await openApp(path, office)
  await screen.findAllByLabelText(/^Lihat & Kelola/)
  // The lookahead skips the box that selects the whole page, which would otherwise be counted as
  // the first row.
  for (const box of screen.getAllByLabelText(/^Pilih (?!semua)/).slice(0, count)) await user.click(box)
  return (await siswaApi.list({ status: 'AKTIF', limit: count })).rows.map(({ id }) => id)
}

test('a page costs one request; a refused correction keeps its typing, an emptied one clears', async () => {
  await openApp(path, office)
  await screen.findAllByLabelText(/^Lihat & Kelola/)
  // Comparing the whole list proves that a single request was made, and that empty filters are
  // left out of it.
  expect(requests('get', path).map(({ query }) => query)).toEqual([{ page: '1', limit: '25', status: 'AKTIF' }])

  await pressLabel('Saringan')
  await choose('Jenis Kelamin', 'Laki-laki')
  await choose('Tingkat', 'XI')
  await waitFor(() =>
    expect(requests('get', path).at(-1)?.query).toEqual({
      page: '1',
      limit: '25',
      status: 'AKTIF',
      gender: 'L',
      tingkat: '11',
    }),
  )
  // Clearing brings back the usual filters before the search; with the grade and gender still set,
  // the student might not be listed.
  await press('Hapus saringan')
  await user.keyboard('{Escape}')

  await search(rizky)
  // Another student's NIS is the surest one to be refused as already in use.
  const [taken, own] = [await siswaApi.detail('siswa-0001'), (await siswaApi.list({ search: rizky })).rows[0]!]
  await press(own.nis)
  await fillIn(`NIS ${rizky}`, `${taken.nis}{Enter}`)
  await screen.findByText('NIS sudah digunakan.')
  // The field is still open after the refusal, or it could not be filled again. Enter on the
  // emptied field sends null, not an empty string.
  await fillIn(`NIS ${rizky}`, '{Enter}')
  await screen.findByText(`NIS ${rizky} berhasil diperbarui`)
  expect(bodies('put')).toEqual([{ nis: taken.nis }, { nis: null }])
})

// The e-mail column has to be shown first, as it is not among the columns at the start. No PUT may
// go out: the refusal happens before the server is asked.
test('an emptied e-mail address is no success: the stored one shows again', async () => {
  await openOn(rizky)
  await openTool('Tampilkan Semua Kolom')
  await press('siswa@sekolah.test')
  await fillIn(`Email ${rizky}`, '{Enter}')
  await screen.findByText('Email akun tidak dapat dikosongkan, hanya diganti.')
  await screen.findByText('siswa@sekolah.test')
  expect(requests('put')).toEqual([])
})

test('a note sets a student aside, who is still found by name', async () => {
  await openOn(rizky)
  await rowAction(rizky, 'Catatan Administrasi & Nonaktifkan')
  await fillIn('Catatan Administrasi', ' Cuti sakit ')
  await pressLabel('Nonaktifkan sementara')
  await press('Simpan Catatan')
  await screen.findByText(`${rizky} dinonaktifkan & catatan disimpan`)
  // The note is trimmed, and the status goes in the same request, so one cannot be saved without
  // the other.
  expect(bodies('put')).toEqual([{ catatan: 'Cuti sakit', status: 'TIDAK_AKTIF' }])
  // The student is no longer AKTIF, so the search under the usual status comes up empty and the
  // table offers this button.
  await press('Cari di semua status')
  await row(rizky)
})

test('deleting tells what goes with a student; deleting all counts everybody and asks twice', async () => {
  const adi = 'Adi Cahyo Simanjuntak'
  const { id } = await openOn(adi)
  await rowAction(adi, 'Hapus Data Siswa')
  await screen.findByText('Peringatan: Siswa ini memiliki data terkait yang akan ikut terhapus.')
  await answer('Hapus Siswa')
  await screen.findByText('Tidak ada siswa aktif yang cocok')
  // The progress message has to go before everybody is counted, so that the total no longer
  // includes the deleted student.
  await gone('Menghapus data siswa...')

  // An empty filter counts students of every status, as the warning speaks of the whole register
  // and not of the list on screen.
  const { total } = await siswaApi.list({})
  await openTool('Hapus Semua Siswa')
  await screen.findByText(`Anda akan menghapus SELURUH (${total}) data siswa di sistem ini, termasuk:`)
  await answer('Hapus Semua Data')
  await screen.findByText('Konfirmasi Terakhir')
  await answer('Batalkan')
  // The second question was cancelled, so the single deletion from before remains the only one.
  expect(requests('delete').map((request) => request.path)).toEqual([`${path}/${id}`])
})

test('a class move goes on after a failure, and leaves that student ticked', async () => {
  const ids = await tickFirst(3)
  // Fails the second of three: the third is still moved, which gives 2 moved, 1 failed and 1 left
  // ticked.
  answerOnce('put', `${path}/${ids[1]}`, { status: 409 })
  await press('Pindah Kelas')
  await choose('Kelas Tujuan Baru', 'X AKL 1 (Tingkat 10)')
  await press('Pindahkan Sekarang')
  await screen.findByText('2 siswa berhasil dipindahkan ke kelas X AKL 1.')
  await screen.findByText('1 siswa gagal dipindahkan.')
  await screen.findByText('1 siswa dipilih')
  // One request per student, in the order ticked, with the refused one in its place and not
  // repeated.
  expect(requests('put').map((request) => request.path)).toEqual(ids.map((id) => `${path}/${id}`))
})

test('an exit needs a reason, and holds from the school’s today', async () => {
  // At 05:30 in UTC+7 it is 22:30 UTC on the day before, so a date taken from UTC would be one day
  // short. Faking Date alone leaves real timers running, on which the waiting for the screen
  // depends.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(`${getTenantToday()}T05:30+07:00`) })
  const ids = await tickFirst(2)
  await press('Mutasi / Keluar')
  expect(await screen.findByText('Konfirmasi Mutasi')).toHaveProperty('disabled', true)
  await choose('Jenis Mutasi / Keluar', 'Undur Diri (Keluar)')
  await fillIn('Alasan / Keterangan', ' Ikut orang tua ')
  await press('Konfirmasi Mutasi')
  await screen.findByText('Berhasil memproses 2 siswa.')
  // The school's calendar day, written as midnight UTC.
  const tanggal = `${getTenantToday()}T00:00:00.000Z`
  expect(bodies('post', `${path}/bulk-status`)).toEqual([
    { ids, status: 'KELUAR', tanggal, keterangan: 'Ikut orang tua' },
  ])
  vi.useRealTimers()
})

test('ticked newcomers get one password before their first day', async () => {
  await openApp(path, office)
  const { rows } = await siswaApi.list({ status: 'AKTIF', limit: 2 })
  const siswa_ids = rows.map(({ id }) => id)
  // Turns two active students into newcomers, which takes them out of the usual list until the
  // status filter is changed.
  for (const id of siswa_ids) await siswaApi.update(id, { status: 'AKTIF_PPDB' })
  await pressLabel('Saringan')
  await choose('Status', 'Aktif (PPDB)')
  await user.keyboard('{Escape}')
  // Waits for exactly the two newcomers; ticking sooner could catch rows of the unfiltered list.
  await waitFor(() => expect(screen.getAllByLabelText(/^Pilih (?!semua)/)).toHaveLength(2))
  for (const box of screen.getAllByLabelText(/^Pilih (?!semua)/)) await user.click(box)
  await press('Password')
  await choose('Kata Sandi Baru', 'Satu kata sandi untuk semua')
  await fillIn('Kata Sandi', 'enam66')
  await press('Proses Password')
  await screen.findByText('Proses selesai 100%!')
  // The ticked ids go along with the status they were listed under, so the request does not fall
  // back on AKTIF.
  expect(bodies('post', `${path}/bulk-generate-accounts`)).toEqual([
    { mode: 'CUSTOM', customPassword: 'enam66', targetScope: 'SELECTED', status: 'AKTIF_PPDB', siswa_ids },
  ])
})

test('a shared number is mended from Dapodik; emptying it is no success', async () => {
  await openApp(path, office)
  const { nama_siswa, nis } = await siswaApi.detail('siswa-0416')
  await openTool('Cek Kualitas NIS/NISN')
  await user.click(await screen.findByText('NIS Ganda (1)'))
  // The other holder of the number has fields with the same labels, so the search is limited to
  // this student's list item.
  const line = within(screen.getByText(nama_siswa, { selector: 'li p' }).closest('li')!)
  await user.clear(line.getByLabelText('NIS:'))
  await user.click(line.getByText('Simpan'))
  await screen.findByText(/^Nomor tidak dapat dikosongkan/)
  // After the refusal the field shows the stored number again, and nothing has been sent.
  expect(line.getByLabelText('NIS:')).toHaveProperty('value', nis)
  expect(requests('put')).toEqual([])

  await user.click(await line.findByText('Terapkan Dapodik'))
  await user.click(line.getByText('Simpan'))
  await screen.findByText(`Koreksi identitas ${nama_siswa} berhasil disimpan!`)
  // The count falls from 1 to 0 in the open dialog, because the report is computed from the
  // students read again after saving.
  await screen.findByText('NIS Ganda (0)')
})

test('school numbers are given as the preview said, in the chosen order', async () => {
  await openApp(path, office)
  await openTool('Generate NIS')
  const second = (await screen.findAllByLabelText(/^Naikkan /))[1]!
  // Moves the second class to the top. The element is kept, since its list item travels with it
  // and then shows the new starting number.
  await user.click(second)
  // Read after the move: a number ending in 00001 is the first of its series and shows that the
  // preview follows the new order.
  const promised = /NIS mulai (\d+00001)$/.exec(second.closest('li')!.textContent)![1]!
  await press(/^Buat \d+ NIS$/)
  await screen.findByText(/NIS berhasil dibuat\.$/)
  // Whoever received the promised number must belong to the class that was moved up.
  const [first] = (await siswaApi.list({ search: promised })).rows
  expect(`Naikkan ${first?.Kelas?.nama_kelas}`).toBe(second.getAttribute('aria-label'))
})

test('the export holds everybody whatever is searched, and imports without a change', async () => {
  const downloads = catchDownloads()
  await openOn(rizky)
  await pressLabel('Ekspor ke Excel')
  await screen.findByText(/^✅ Berhasil! \d+ siswa aktif \+ \d+ alumni diekspor\.$/)
  const { name, file } = downloads[0]!
  expect(name).toMatch(/^Laporan_Siswa__\d{8}\.xlsx$/)
  // The page is narrowed to one name, so more than 1200 rows can only come from the whole
  // register.
  expect((await readSheet(file)).rows.length).toBeGreaterThan(1200)
  // Feeding the export back proves that its columns and values are read as they were written:
  // nobody is created, changed or refused.
  const { data } = await importSiswaFromExcel(new File([file], name))
  expect(data).toMatchObject({ created: 0, updated: 0, failed: 0 })
})

test('a homeroom teacher has the own class alone, and makes it follow a pasted list', async () => {
  await openApp(`${path}?context=walikelas`, 'walikelas@sekolah.test')
  await screen.findAllByLabelText(/^Lihat & Kelola/)
  // The class comes from the page's own first request, and the student to compare is then taken
  // from that class.
  const [{ query } = { query: {} }] = requests('get', path)
  const [siswa] = (await siswaApi.list({ kelas_id: (query as Record<string, string>).kelas_id })).rows
  expect(new Set(column('Kelas')).size).toBe(1)
  // Neither deleting nor anything about logins may be offered to this account.
  expect((await rowActions(siswa!.nama_siswa)).join()).not.toMatch(/Hapus|Login/)

  const downloads = catchDownloads()
  await pressLabel('Cek Excel Kelas')
  await pressLabel('Data dari Excel')
  await user.paste('-\t-')
  await screen.findByText(/^Tidak ada baris berisi NIS/)
  // Number drops leading zeros, as a spreadsheet does: 0081234567 would become 81234567. The name
  // differs as well, so this one line yields two differences.
  await user.paste(`\n${siswa!.nis}\t${Number(siswa!.nisn)}\tNama Baru`)
  await (await row('Ex: Nama Baru')).findByText('NISN beda nol depan')
  await press('Ekspor Laporan')
  await screen.findByText('Laporan hasil perbandingan berhasil diekspor.')
  expect((await readSheet(downloads[0]!.file)).rows[4]?.at(-1)).toBe('NISN beda nol depan; Nama beda')
  await press('Ikuti Data Excel')
  await screen.findByText('Data 1 siswa kini mengikuti Excel.')
  // Only the name is sent. The NISN differs by its lost zeros alone, so the stored one is kept.
  expect(bodies('put')).toEqual([{ nama_siswa: 'Nama Baru' }])
})

test('a link that the gateway could not send is offered to be sent by hand', async () => {
  const open = vi.spyOn(window, 'open').mockReturnValue(null)
  const { id } = await openOn(rizky)
  // The reply counts as a success yet carries waError, which is what brings up the sending by
  // hand.
  const data = { parentPhone: '0812-34 56', loginLink: 'https://a.test/x', rawMessage: 'Halo Bu', waError: 'Terputus' }
  answerOnce('post', `${path}/${id}/send-parent-access`, { status: 200, body: { success: true, data } })
  await rowAction(rizky, 'Kirim Akses Orang Tua')
  await screen.findByText('WA Gateway Offline — Salin & kirim manual via WA')
  await press('Kirim via WA Web')
  // The number is reduced to digits and its leading 0 replaced by 62, so 0812-34 56 becomes
  // 628123456, and the text is URL-encoded.
  expect(open.mock.calls[0]?.[0]).toBe('https://wa.me/628123456?text=Halo%20Bu')
})

test('between two years the register lists those who have been promoted, and newcomers', async () => {
  const records = openNewSchool().store.of('cakrawala')
  const pupils = records.find('academic/siswa', { status: 'AKTIF' })
  // The first pupil stays AKTIF and the others become NAIK, so a list that looked for AKTIF alone
  // would hold one.
  for (const one of pupils.slice(1)) records.put('academic/siswa', { ...one, status: 'NAIK' })
  // The clock is set before the login, so that whatever the app derives from today already falls
  // between the two years.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.parse('2027-06-28T08:00+07:00') })
  await useAuthStore.getState().loginAction('admin@sekolah.test', 'rahasia')
  visit(path)
  expect(await screen.findAllByText(/^X AKL 1/)).toBeTruthy()
  expect(await siswaApi.getAll({ status: 'AKTIF' })).toHaveLength(pupils.length)
  const book = (page: number) => bukuIndukApi.getList({ status: 'AKTIF', page })
  expect(await book(1)).toMatchObject({ total: pupils.length })
  // Everybody is read once, and again when somebody has changed.
  const read = requests('get', '/academic/buku-induk')
  // A full second page of 15 comes out of what the first call read, so the request list must not
  // have grown.
  expect((await book(2)).rows).toHaveLength(15)
  expect(requests('get', '/academic/buku-induk')).toEqual(read)
  records.put('academic/siswa', { ...pupils.at(-1)!, status: 'KELUAR' })
  // Without this signal the second page would still come from the earlier reading and count the
  // pupil who has left.
  await dataChanged('siswa')
  expect(await book(2)).toMatchObject({ total: pupils.length - 1 })

  const stays = records.find('academic/siswa', { kelas_id: 'x-akl-1', status: 'NAIK' })[0]!
  // The leaving date lies a week after the set clock, so this pupil is still listed, with that
  // date shown.
  records.put('academic/siswa', { ...stays, status: 'TINGGAL', tanggal_keluar: '2027-07-05' })
  await choose('Kelas', /^X AKL 1/)
  await screen.findByText(/^Keluar .*2027$/)
  await openTool('Akun & Password Massal')
  await press('Proses Password')
  await screen.findByText('Proses selesai 100%!')
  // Counted from the pupils as they were before the changes, so the one who stays down a year is
  // among those expected.
  const members = pupils.filter(({ kelas_id }) => kelas_id === 'x-akl-1')
  // The text of the whole list is compared, so a further line, such as one for failures, would
  // break the match.
  expect(screen.getByText('Diproses').closest('dl')?.textContent).toBe(`Diproses${members.length}`)
})
