/*
 * Plays one exam through the app's pages, first as a student, then as the proctor, then as the
 * student again. The helpers change the account and enter the room, and each change of account
 * empties the local and session storage. The order matters: the answers must have reached the
 * server before the student's first page goes, and the proctor's changes must be through before
 * the student returns. The last steps read the choices from the screen.
 */
import { cleanup, fireEvent, screen, waitFor } from '@testing-library/react'
import { requests, signIn, visit } from '@tests/app'
import { answer, fillIn, press, pressLabel, rowAction } from '@tests/screen'
import { expect, test } from 'vitest'

import { useAuthStore } from '@/core/session'
import { cbtApi } from '@/exams/api'

const shown = (number: number) => screen.findByText(`Soal No. ${number} dari 20`)
const type = (key: string) => fireEvent.keyDown(document.body, { key })

/** Signs in at the same school, on a device that remembers nothing. */
async function become(login: string) {
  // The old page is unmounted first, so that it is gone before its storage and its account are.
  cleanup()
  localStorage.clear()
  sessionStorage.clear()
  await useAuthStore.getState().loginAction(`${login}@sekolah.test`, 'rahasia')
}

/** Enters the running exam as a page does that has only been loaded again. */
async function enter() {
  const { id, token_ujian: token } = (await cbtApi.getMyExams()).find(
    ({ status_jadwal }) => status_jadwal === 'ACTIVE',
  )!
  // Started through the API and not through the page, so that the page finds an exam that is
  // already running.
  await cbtApi.startExamSession({ jadwal_ujian_id: id, token_masuk: token!, metadata_perangkat: { tanda_tangan: 'x' } })
  const studentKey = useAuthStore.getState().user!.siswa_id!
  // The key and the fields are those that `tabMemory.running` reads. Without a `jadwalId`, a token
  // and a signature it would report no running exam.
  sessionStorage.setItem(
    'cbt_active_exam_session_v1',
    JSON.stringify({ jadwalId: id, token, signature: 'x', studentKey }),
  )
  visit('/cbt/ruang-ujian')
  await shown(1)
  return { id, studentKey }
}

test('answers given out of order and changed are there on another device, once the proctor lets that student in again', async () => {
  await signIn('siswa@sekolah.test')
  const { id, studentKey } = await enter()
  await press('Lanjut')
  await press('Lanjut')
  await shown(3)
  // The third question comes before the first, and the second stays empty, so answers stored by
  // order of arrival would stand in the wrong place at the end.
  type('c')
  await press('Sebelumnya')
  await shown(2)
  await press('Sebelumnya')
  await shown(1)
  type('a')
  // A must be seen as chosen before B replaces it, or the test would not show a change of answer.
  await screen.findByRole('button', { name: /^A/, pressed: true })
  type('b')
  await waitFor(
    () => {
      // While no sync has been sent, `at(-1)!` is undefined and the access throws, which makes
      // `waitFor` try again.
      const { jawaban } = requests('post', `/cbt/engine/jadwal/${id}/sync`).at(-1)!.body as { jawaban: object[] }
      expect(jawaban).toContainEqual(expect.objectContaining({ jawaban_siswa: 'B' }))
    },
    { timeout: 15_000 },
  )

  await become('pembimbing')
  const ownOf = (all: Awaited<ReturnType<typeof cbtApi.getPesertaList>>) =>
    all.find(({ siswa_id }) => siswa_id === studentKey)!
  await waitFor(async () => expect(ownOf(await cbtApi.getPesertaList(id)).jawaban_json).not.toEqual([])) // stored
  const before = await cbtApi.getPesertaList(id)
  const own = ownOf(before)
  // Someone who already has answers, so that starting from zero has something to take away.
  const other = before.find(
    ({ siswa_id, status, jawaban_json }) => siswa_id !== studentKey && status === 'IN_PROGRESS' && jawaban_json.length,
  )!
  visit('/cbt/jadwal')
  await pressLabel(`Monitor ${(await cbtApi.getJadwalById(id)).nama_sesi}`)
  await fillIn('Cari peserta', own.Siswa.nis!)
  await rowAction(own.Siswa.nama_lengkap, 'Izinkan Masuk Kembali')
  await answer(/Izinkan/)
  await fillIn('Cari peserta', other.Siswa.nis!)
  await rowAction(other.Siswa.nama_lengkap, 'Ulang dari Nol')
  await answer(/Ulang/)
  await waitFor(async () => {
    const after = await cbtApi.getPesertaList(id)
    // Compares by position, so both lists must have the same order. A third student whose status
    // changed would add an entry and fail the test.
    const changed = after.filter((one, n) => one.status !== before[n]!.status)
    expect(Object.fromEntries(changed.map((one) => [one.siswa_id, [one.status, one.jawaban_json.length]]))).toEqual({
      [studentKey]: ['STANDBY', own.jawaban_json.length],
      [other.siswa_id]: ['STANDBY', 0],
    })
  })

  const state = async () => (await cbtApi.getJadwalById(id)).status
  await press('Jeda')
  await waitFor(async () => expect(await state()).toBe('PAUSED'))
  await press('Aktifkan Sesi')
  await answer('Aktifkan Sekarang')
  await waitFor(async () => expect(await state()).toBe('ACTIVE'))

  await become('siswa')
  await enter()
  // B, the later choice, and not the A that it replaced.
  await screen.findByRole('button', { name: /^B/, pressed: true })
  await press('Lanjut')
  await shown(2)
  expect(screen.queryByRole('button', { pressed: true })).toBeNull()
  await press('Lanjut')
  await shown(3)
  await screen.findByRole('button', { name: /^C/, pressed: true })
})
