/*
 * Checks the clubs' rules, requests and screens together. Most tests sign in, work the screen
 * through the shared helpers, and then compare what is shown with the recorded requests or with a
 * fresh read through the API functions. Where a result depends on the date, the clock is set or
 * the practice is moved to today.
 */
import { screen, waitFor } from '@testing-library/react'
import { answerOnce, openApp, requests, signIn, visit } from '@tests/app'
import { answer, choose, column, fillIn, gone, press, pressLabel, row, rowAction, user } from '@tests/screen'
import { expect, onTestFinished, test, vi } from 'vitest'

import { ALL_DAY_CODES } from '@/core/dates'
import { weekdayIndex } from '@/core/days'
import { apiRequest } from '@/core/request'
import { useAuthStore } from '@/core/session'
import { getTenantToday } from '@/core/time'
import { jadwalApi } from '@/schedule/api'
import { jenisKegiatanMasterApi } from '@/student-affairs/activity-types/api'
import { tapKegiatanRfid } from '@/student-affairs/programmes/api'

import {
  addAnggotaKegiatanEskul,
  addPembinaKegiatanEskul,
  getAnggotaKegiatanEskul,
  removeAnggotaKegiatanEskul,
  searchEskulSiswaPicker,
} from './api'
import { isCoachOf, isOwnAssignment } from './rules'

test('a namesake of the coach is greeted, but changes nothing', () => {
  // The club is written ' futsal' here and 'Futsal' below, so the match also relies on names being
  // normalised. Teacher 'b' shares only the name and gets the greeting alone; 'a' has the right
  // id.
  const coach = { id: '1', guru_id: 'a', nama_guru: 'Budi', eskul_nama: ' futsal' }
  expect([
    isOwnAssignment(coach, 'b', 'BUDI'),
    isCoachOf({ nama: 'Futsal' }, [coach], 'b'),
    isCoachOf({ nama: 'Futsal' }, [coach], 'a'),
  ]).toEqual([true, false, true])
})

test('an id cannot leave its place in the address', async () => {
  await signIn('kesiswaan@sekolah.test')
  // Any error with a message will do. What matters is the recorded path, where the slash has been
  // encoded.
  await expect(removeAnggotaKegiatanEskul('../x')).rejects.toThrow(/./)
  expect(requests('delete')[0]!.path).toContain('/member/..%2Fx')
})

test('clubs meet when their schedule says, and a class joins one in a single request', async () => {
  await openApp('/dashboard?tab=ekskul', 'kesiswaan@sekolah.test')
  await screen.findByText('Rabu (15.30–17.00)')
  expect(screen.getAllByText('Belum terjadwal')).toHaveLength(3)

  await user.click((await screen.findAllByText('Karate'))[0]!)
  await screen.findByText('Total: 33 Data')
  await press('Total Anggota Siswa')
  await pressLabel('Tambah Anggota')
  await press(/^(Banyak|Massal|Sekaligus|Beberapa)/)
  await screen.findByText('Pilih kelas untuk melihat siswanya.')
  // Saving too early is part of the test: each missing choice has to bring up its own message. The
  // count of one at the end then also shows that this attempt posted nothing to the club.
  await press(/^Simpan Anggota/)
  await screen.findByText('Kegiatan wajib dipilih')
  await choose('Kegiatan eskul', 'Karate')
  await screen.findByText('Minimal satu siswa dipilih')
  await choose('Kelas', /^X AKL 1/)
  await press('Pilih semua')
  await press(/^Simpan Anggota/)
  await screen.findByText('Anggota berhasil ditambahkan')
  // The whole class was selected, yet one request carries all of its students.
  expect(requests('post', '/attendance/anggota-kegiatan-eskul/kegiatan-8/add')).toHaveLength(1)
})

test('one student of a class joins, one of two members leaves, and the others stay as they are', async () => {
  await openApp('/attendance/anggota-kegiatan-eskul', 'kesiswaan@sekolah.test')
  // Needs at least three students in this class: one joins through the API, one through the
  // screen, and the third stays out as the control.
  const [first, second, third] = await searchEskulSiswaPicker('', 'x-akl-2')
  const [club] = (await jenisKegiatanMasterApi.getAll()).filter(({ nama }) => nama === 'Karate')
  await addAnggotaKegiatanEskul(club!.id, [first!.id])
  // Reads `names`, which is declared after it. That works because the function is first called
  // later; a call before that declaration would throw. Narrowing to these names keeps other
  // members of the club out of the comparison.
  const members = async () =>
    (await getAnggotaKegiatanEskul(club!.id)).map((one) => one.nama_siswa).filter((name) => names.includes(name))
  const names = [first!, second!, third!].map(({ nama_siswa }) => nama_siswa)

  await pressLabel('Tambah Anggota')
  await press(/^(Banyak|Massal|Sekaligus|Beberapa)/)
  await choose('Kegiatan eskul', 'Karate')
  await choose('Kelas', /^X AKL 2/)
  await press(names[1]!)
  await press('Simpan Anggota (1)')
  await screen.findByText('Anggota berhasil ditambahkan')
  // Only the first two names may appear. Both sides are sorted, so the order of the answer does
  // not matter.
  expect((await members()).sort()).toEqual(names.slice(0, 2).sort())

  visit('/dashboard?tab=ekskul&subtab=rekap')
  await choose('Dokumen', 'Anggota Karate')
  const karate = await getAnggotaKegiatanEskul(club!.id)
  await screen.findByText(names[1]!)
  expect(column('Nama Siswa').sort()).toEqual(karate.map((one) => one.nama_siswa).sort())
  // The last Friday may have been a holiday.
  await choose('Dokumen', 'Presensi Karate (Jumat)')
  // This test records no attendance, hence the 0, while the number of members is left open.
  await screen.findByText(/^0 dari \d+ anggota hadir$/)
  await choose('Dokumen', 'Rekap semua ekskul')
  expect(await (await row('Karate')).findByText(String(karate.length))).toBeTruthy()

  visit('/attendance/anggota-kegiatan-eskul')
  await press('Matriks')
  await screen.findByText('Jumlah', { selector: 'td' })
  // The last cell of the club's column belongs to the total row, so it has to equal the number of
  // members just read.
  expect(column('Karate').at(-1)).toBe(String(karate.length))
  await press('Anggota Siswa')
  await fillIn('Pencarian', names[0]!)
  await rowAction(names[0]!, 'Keluarkan')
  await answer('Keluarkan')
  await gone(names[0]!)
  // The first student was taken out and the third never joined, so the second alone is left.
  expect(await members()).toEqual([names[1]])
})

test('a practice is stored as a club’s, so that its coach may take the roll', async () => {
  await openApp('/dashboard?tab=ekskul&subtab=jadwal', 'kesiswaan@sekolah.test')
  await pressLabel('Jadwalkan Paskibra')
  await press('Kam')
  await press('Simpan Jadwal')
  await screen.findByLabelText('Hapus jadwal Paskibra')
  // The last post is the save just made. Its kind has to be ESKUL, which the form must set by
  // itself, as the test never chooses it.
  expect(requests('post').at(-1)?.body).toMatchObject({ nama: 'Paskibra', jenis_kegiatan: 'ESKUL', hari: ['KAMIS'] })

  // Taken before the edit, to show that the edit changes the record in place: the number of
  // schedules stays the same and the same id now has both days.
  const before = await jadwalApi.getJadwalKegiatan({})
  await pressLabel('Edit Jadwal Paskibra')
  await press('Jum')
  await press('Simpan Jadwal')
  await screen.findByText(/Kamis, Jumat/)
  const { id } = before.find(({ nama }) => nama === 'Paskibra')!
  const after = await jadwalApi.getJadwalKegiatan({})
  expect(after).toHaveLength(before.length)
  expect(after.find((one) => one.id === id)?.hari).toEqual(['KAMIS', 'JUMAT'])
})

test('a practice planned in the summer holidays is not over before it begins', async () => {
  // Only `Date` is replaced. Real timers keep running, since the waiting helpers depend on them.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-07-05T10:00:00+07:00') })
  // Runs even when the test fails, so the fixed date does not leak into the next test.
  onTestFinished(() => void vi.useRealTimers())
  await openApp('/dashboard?tab=ekskul&subtab=jadwal', 'kesiswaan@sekolah.test')
  await pressLabel('Jadwalkan Paskibra')
  await press('Kam')
  await press('Simpan Jadwal')
  expect(await screen.findByLabelText('Hapus jadwal Paskibra')).toBeTruthy()
})

test('a practice whose attendance was taken can be given up, and is not lost', async () => {
  await signIn('kesiswaan@sekolah.test')
  // Moves the practice to today's weekday and to the whole day, so that the tap below falls within
  // its hours whenever the test runs.
  const always = { hari: [ALL_DAY_CODES[weekdayIndex(getTenantToday())]], waktu_mulai: '00:00', waktu_selesai: '23:59' }
  await apiRequest('put', '/kesiswaan/jadwal-kegiatan/latihan-futsal', { data: always })
  const [member] = await getAnggotaKegiatanEskul('kegiatan-7')
  await tapKegiatanRfid({
    rfid_token: member!.siswa_id,
    jenis_kegiatan: 'ESKUL',
    jadwal_kegiatan_id: 'latihan-futsal',
  })
  visit('/dashboard?tab=ekskul&subtab=jadwal')
  await pressLabel('Hapus jadwal Futsal')
  await answer('Hapus')
  // With its practice gone, the club is offered for scheduling again, while the attendance
  // document can still be chosen below.
  await screen.findByLabelText('Jadwalkan Futsal')
  visit('/dashboard?tab=ekskul&subtab=rekap')
  await choose('Dokumen', /^Presensi Futsal/)
  expect(await screen.findByText('Presensi Futsal')).toBeTruthy()
})

test('a past semester’s list names who was a member then, and no club that the reader may not see', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-01-12T10:00:00+07:00') })
  onTestFinished(() => void vi.useRealTimers())
  await signIn('kesiswaan@sekolah.test')
  // Makes the teacher who signs in later a coach of this one club, which is what lets him read its
  // list.
  await addPembinaKegiatanEskul('kegiatan-7', ['guru-guru'])
  const [leaver] = await getAnggotaKegiatanEskul('kegiatan-7')
  // The member leaves at the faked date in January 2027, so he belongs to the earlier semester's
  // list but not to the current one.
  await removeAnggotaKegiatanEskul(leaver!.id)
  await useAuthStore.getState().loginAction('guru@sekolah.test', 'rahasia')
  visit('/dashboard?tab=ekskul&subtab=rekap')
  await choose('Dokumen', 'Anggota Futsal')
  // Waits for rows first; on a table still empty, the check that the leaver is absent would pass
  // without proving anything.
  await waitFor(() => expect(column('Nama Siswa').length).toBeGreaterThan(1))
  expect(column('Nama Siswa')).not.toContain(leaver!.nama_siswa)
  await choose('Periode akademik', /2026\/2027 • Ganjil/)
  await screen.findByText('Semester Ganjil Tahun Pelajaran 2026/2027')
  // The teacher coaches Futsal alone, so no other club may be listed for him.
  expect(column('Ekstrakurikuler')).toEqual(['Futsal'])
  await choose('Dokumen', 'Anggota Futsal')
  expect(column('Nama Siswa')).toContain(leaver!.nama_siswa)
})

test('for the coming semester the list names the present members, also where semesters have no dates', async () => {
  await signIn('kesiswaan@sekolah.test')
  const year = { tahun_pelajaran_id: 'tp-2026', TahunPelajaran: { id: 'tp-2026', tahun: '2026/2027' } }
  const data = [
    { ...year, id: 'tp-2026-ganjil', nama_semester: 'Ganjil', is_active: true },
    { ...year, id: 'next', nama_semester: 'Genap', is_active: false },
  ]
  // Replaces the semester list for one answer, with records that carry no start or end date, so
  // the screen cannot place the inactive one by its dates.
  answerOnce('get', '/academic/semester', { body: { success: true, data } })
  visit('/dashboard?tab=ekskul&subtab=rekap')
  await choose('Periode akademik', /2026\/2027 • Genap/)
  await choose('Dokumen', 'Anggota Futsal')
  await waitFor(() => expect(column('Nama Siswa').length).toBeGreaterThan(1))
})

test('a coach is assigned and released', async () => {
  await openApp('/attendance/anggota-kegiatan-eskul', 'kesiswaan@sekolah.test')
  await press('Guru Pembina')
  // The delay lets the dialog open before its teachers have arrived, so the choice below has to
  // cope with a late list.
  answerOnce('get', '/attendance/pembina-kegiatan-eskul/guru-picker', { delay: 500 })
  await pressLabel('Tambah Pembina')
  await choose(/^Pilih Guru/, 'Budi Santoso, S.Pd.')
  // A teacher alone is not enough; the button stays disabled until a club is chosen as well.
  expect(screen.getByText<HTMLButtonElement>('Simpan Penugasan').disabled).toBe(true)
  await choose(/^Pilih Ekstrakurikuler/, 'Futsal')
  await press('Simpan Penugasan')
  expect((await row('Budi Santoso, S.Pd.')).getByText('Futsal')).toBeTruthy()
  await rowAction('Budi Santoso, S.Pd.', 'Hapus')
  await answer('Hapus Penugasan')
  await screen.findByText('Penugasan pembina dihapus')
})
