/*
 * Checks a lesson's roll on two levels: the pure functions that build and mark rows, and the list
 * on screen against the tests' own school server. The tests on screen sign in first, since rights
 * decide what is locked. Those that mark students create a lesson through the API, then compare
 * what was sent or stored with what is shown. A prepared answer has to be set before the action
 * that triggers its request.
 */
import { screen, waitFor, within } from '@testing-library/react'
import { answerOnce, openApp, requests, signIn } from '@tests/app'
import { showDialog } from '@tests/dialog'
import { gone, press, user } from '@tests/screen'
import { expect, test } from 'vitest'

import { getTenantToday } from '@/core/time'

import { sesiApi } from './api'
import { marked, rollOf, teacherCopy, teacherIdOf } from './roll'
import { normalizeKbmSession, rowNameOf } from './rules'
import SesiAttendanceList from './SesiAttendanceList'

test('whoever is marked present again keeps the time at which he first came', () => {
  const came = '2026-03-02T07:01'
  // Marking him absent clears the visible time, yet the row must still remember it for the next
  // step.
  const away = marked({ id: 'a', status: 'HADIR', waktu_tap: came }, { status: 'ALPA', now: '2026-03-02T09:00' })
  expect(away.waktu_tap).toBeNull()
  // The mark is made at 09:01, but the time shown goes back to 07:01.
  expect(marked(away, { status: 'HADIR', now: '2026-03-02T09:01' }).waktu_tap).toBe(came)
})

test.each([
  ['BELUM_TAP', 'HADIR'],
  ['ALPA', 'ALPA'],
])("where the school says %s, the device's copy of the teacher's status leaves %s", (guru_status, shown) => {
  // The copy says present in both cases. It fills in only where the school has no status yet; a
  // status the school does give stands.
  teacherCopy.write('s', 'g', { status: 'HADIR' })
  expect(rollOf([], { id: 's', guru_id: 'g', guru_status })[0]!.status).toBe(shown)
})

test('a delegated lesson has the stand-in on its roll, who is marked in his own name', () => {
  const lesson = { id: 's', guru_id: 'ani', Guru: { id: 'ani', nama_guru: 'Ani' } }
  const [row] = rollOf([], { ...lesson, guru_pelaksana_id: 'budi', guru_pengganti_nama: 'Budi' })
  expect([teacherIdOf(row!), rowNameOf(row!), row!.catatan]).toEqual(['budi', 'Budi', 'Menggantikan Ani'])
})

test('a class officer marks the students, and neither marks the teacher nor reads what ails him', async () => {
  await signIn('petugas@sekolah.test')
  const lesson = { id: 's', kelas_id: 'xi-pplg-1', guru_id: 'ani', Guru: { id: 'ani', nama_guru: 'Ani' } }
  const AbsenGuru = [{ status: 'SAKIT', catatan: 'Rawat inap' }]
  // The running status opens the roll for marking, so the missing buttons on the teacher's row
  // come from the officer's role and not from a closed lesson.
  const sesi = normalizeKbmSession({ ...lesson, status: 'BERLANGSUNG', AbsenGuru })
  showDialog(
    <SesiAttendanceList sesi={sesi} records={[{ id: 'a', siswa_id: 'a', nama_siswa: 'Cici', status: 'HADIR' }]} />,
  )
  await screen.findByLabelText('Status Cici')
  // The name appears once, as plain text, and the group of buttons that would carry the label is
  // not there.
  expect([screen.getAllByText('Ani').length, screen.queryByLabelText('Status Ani')]).toEqual([1, null])
  expect(screen.queryByText(/Rawat inap/)).toBeNull()
})

test('a refused mark is taken back, and each student keeps his own status and reason', async () => {
  await signIn('guru@sekolah.test')
  const lesson = { kelas_id: 'x-akl-1', guru_id: 'guru-guru', jenis_kegiatan: 'KBM' }
  const tanggal = getTenantToday()
  const { data } = await sesiApi.createSesiAbsensi({ ...lesson, tanggal, waktu_mulai: `${tanggal}T00:00` })
  const roll = await sesiApi.getSesiAttendanceDetail(data.id)
  const [first, second] = roll
  // Counted beforehand, because the roll may already hold students on leave; the chip is later
  // expected at one more than this.
  const onLeave = roll.filter(({ status }) => status === 'IZIN' || status === 'SAKIT').length
  const tap = `/attendance/sesi-absensi/${data.id}/tap-siswa`
  showDialog(<SesiAttendanceList sesi={normalizeKbmSession(data)} />)
  const buttons = within(await screen.findByLabelText(`Status ${rowNameOf(first!)}`))

  // Set for one request only: the next mark is refused, and the one after it reaches the school as
  // usual.
  answerOnce('post', tap, { status: 409, body: { message: 'Ditolak.' } })
  await user.click(buttons.getByLabelText('Alpa'))
  await waitFor(() => expect(requests('post', tap)).toHaveLength(1))
  // The chip counts the rows as displayed, so zero means the refused mark is off the roll again.
  await screen.findByText('Alpa 0')

  // Illness asks for a reason first, so nothing is sent until the status is saved.
  await user.click(buttons.getByLabelText('Sakit'))
  await press('Simpan Status')
  await screen.findByText(`Izin ${onLeave + 1}`)
  // Index 1, because the refused mark was request 0. Saving without a reason sends an empty note.
  await waitFor(() =>
    expect(requests('post', tap)[1]?.body).toEqual({
      siswa_akademik_id: first!.siswa_id,
      status: 'SAKIT',
      catatan: '',
    }),
  )

  // The next dialog has a button of the same name, so the first one must be gone before it is
  // pressed again.
  await gone('Simpan Status')
  await user.click(within(screen.getByLabelText(`Status ${rowNameOf(second!)}`)).getByLabelText('Izin'))
  await press('Acara Keluarga')
  await press('Simpan Status')
  // Reads from the school instead of the screen. The third student, untouched, shows that the
  // marks did not spill over to others.
  await waitFor(async () =>
    expect((await sesiApi.getSesiAttendanceDetail(data.id)).slice(0, 3)).toMatchObject([
      { siswa_id: first!.siswa_id, status: 'SAKIT' },
      { siswa_id: second!.siswa_id, status: 'IZIN', catatan: 'Acara Keluarga' },
      { status: 'BELUM_TAP' },
    ]),
  )
})

test('a student whose mark is on its way takes no other, whoever is marked meanwhile', async () => {
  await signIn('guru@sekolah.test')
  const tanggal = getTenantToday()
  const lesson = { kelas_id: 'x-akl-1', guru_id: 'guru-guru', jenis_kegiatan: 'KBM', tanggal }
  const { data } = await sesiApi.createSesiAbsensi({ ...lesson, waktu_mulai: `${tanggal}T00:00` })
  const [first, second] = await sesiApi.getSesiAttendanceDetail(data.id)
  const tap = `/attendance/sesi-absensi/${data.id}/tap-siswa`
  showDialog(<SesiAttendanceList sesi={normalizeKbmSession(data)} />)
  const present = async (row: typeof first) =>
    within(await screen.findByLabelText(`Status ${rowNameOf(row!)}`)).getByLabelText('Hadir')

  // Holds the first student's request open long enough for the second to be marked meanwhile.
  answerOnce('post', tap, { delay: 1500 })
  await user.click(await present(first))
  await user.click(await present(second))
  // The button is looked up anew each time, and is marked as disabled for assistive tools while it
  // stays focusable.
  expect((await present(first)).ariaDisabled).toBe('true')
  await waitFor(async () => expect((await present(first)).ariaDisabled).toBe('false'))
})

test('a failed read of the substitute duties is not shown as having none', async () => {
  await openApp('/dashboard?tab=kbm', 'guru@sekolah.test')
  await screen.findByText('Uji Alarm')
  // Set only once the board has loaded, and before the tab that reads the duties is pressed.
  answerOnce('get', '/piket/guru-izin', { status: 403 })
  await press('Tugas Inval')
  await screen.findByText('Tugas inval gagal dimuat')
  expect(screen.queryByText(/Tidak Ada Tugas Inval/)).toBeNull()
})
