/*
 * Drives the exam room as a student would, from the token through the signature and the questions
 * to handing in, and checks the texts on screen, the requests sent and the browser storage. Most
 * tests sign in, look up the student's ACTIVE exam through cbtApi and then visit the page, so the
 * test data must hold such an exam. Where the server has to misbehave, answerOnce prepares a reply
 * before the step that asks for it. The last page tests share returnToExam, which starts them in
 * the middle of an exam.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react'
import { answerOnce, openApp, requests, signIn, visit } from '@tests/app'
import { fillIn, press } from '@tests/screen'
import { expect, onTestFinished, test, vi } from 'vitest'

import { useAuthStore } from '@/core/session'
import { cbtApi } from '@/exams/api'

import { examRoomAddress, formatCountdown, greetingName, sessionTitle } from './rules'

test('a wrong token is refused with its reason, and nobody starts unsigned', async () => {
  await openApp('/cbt/ruang-ujian?token=salah', 'siswa@sekolah.test')
  await press('Masuk Ujian')
  await screen.findByText('Periksa kembali token yang diberikan pengawas.')
  // The real token comes from the API, so the second attempt passes the gate and reaches the
  // missing signature.
  const running = (await cbtApi.getMyExams()).find(({ status_jadwal }) => status_jadwal === 'ACTIVE')!
  await fillIn('Token Ujian', running.token_ujian!)
  await press('Masuk Ujian')
  await press('Mulai Ujian')
  await screen.findByText('Harap bubuhkan tanda tangan kehadiran & pakta integritas terlebih dahulu')
  // The message alone would not prove this: the start request must never have been sent.
  expect(requests('post', '/cbt/engine/start')).toEqual([])
})

test('whoever came by a link before the session was opened gets in without a token to type', async () => {
  await signIn('siswa@sekolah.test')
  const running = (await cbtApi.getMyExams()).find(({ status_jadwal }) => status_jadwal === 'ACTIVE')!
  const body = { success: false, code: 'SESSION_NOT_ACTIVE', message: 'Sesi ujian belum dibuka.' }
  answerOnce('post', '/cbt/engine/verify-token', { status: 409, body })
  visit(examRoomAddress(running))
  await screen.findByText('Sesi ujian belum dibuka.')
  // Prepared only after the refusal is on screen, so this reply meets the retry. No token is typed
  // in between, so the one from the address has to serve again.
  answerOnce('post', '/cbt/engine/verify-token', { body: { success: true, data: { jadwal_id: running.id } } })
  await press('Coba Lagi')
  expect(await screen.findByText('Kehadiran & Pakta Integritas')).toBeTruthy()
  // Nobody is told a limit that the school has not named.
  expect(screen.queryByText(/pelanggaran ke-/)).toBeNull()
})

test('a remedial session is offered once, and not the one that is over', async () => {
  await signIn('siswa@sekolah.test')
  // Both sessions are alike but for status_peserta, so only that can decide which one is offered.
  const sessions = ['FINISHED', 'STANDBY'].map((status_peserta) => ({
    id: status_peserta,
    nama_sesi: `Remedial ${status_peserta}`,
    is_remedial: true,
    status_jadwal: 'ACTIVE',
    status_peserta,
  }))
  answerOnce('get', '/cbt/engine/my-exams', { body: { success: true, data: sessions } })
  visit('/cbt/ruang-ujian')
  // Waiting for the offered session first matters: on a list still loading, the absence checked
  // next would prove nothing.
  await screen.findByText('Remedial STANDBY')
  expect(screen.queryByText('Remedial FINISHED')).toBeNull()
})

test('whoever lost the answer to the start is told the minutes that are left now', async () => {
  await signIn('siswa@sekolah.test')
  const { id, token_ujian } = (await cbtApi.getMyExams()).find(({ status_jadwal }) => status_jadwal === 'ACTIVE')!
  // Each call sends the same exam and token, so the later ones repeat a start that has already
  // been made.
  const start = () =>
    cbtApi.startExamSession({
      jadwal_ujian_id: id,
      token_masuk: token_ujian!,
      metadata_perangkat: { tanda_tangan: 'x', waktu_ttd: new Date().toISOString() },
    })
  const { sisa_waktu_detik: whole } = await start()
  answerOnce('post', '/cbt/engine/start', { isLost: true })
  // A lost answer must be told apart from a refusal by the server, hence the check on isRefusal.
  await expect(start()).rejects.toHaveProperty('isRefusal', false)
  // Only Date is faked, so real timers keep running and awaited requests can still finish. The
  // clock jumps 600,000 ms, which is 600 seconds.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 600_000 })
  onTestFinished(() => void vi.useRealTimers())
  // If the first start gave 3600 seconds, this one may give 3000 at most. It is not an exact
  // match, because time spent since the first start may count as well.
  expect(whole! - (await start()).sisa_waktu_detik!).toBeGreaterThanOrEqual(600)
})

/** A student whose page was loaded again in the middle of the exam. */
async function returnToExam() {
  await signIn('siswa@sekolah.test')
  const { id, token_ujian } = (await cbtApi.getMyExams()).find(({ status_jadwal }) => status_jadwal === 'ACTIVE')!
  await cbtApi.startExamSession({
    jadwal_ujian_id: id,
    token_masuk: token_ujian!,
    metadata_perangkat: { tanda_tangan: 'x' },
  })
  // The student key comes from the session store, so signing in has to come first.
  const running = {
    jadwalId: id,
    token: token_ujian,
    signature: 'x',
    studentKey: useAuthStore.getState().user!.siswa_id,
  }
  // Must be stored before the visit, so that the page finds it on loading and goes straight to the
  // questions.
  sessionStorage.setItem('cbt_active_exam_session_v1', JSON.stringify(running))
  visit('/cbt/ruang-ujian')
  await screen.findByText('Soal No. 1 dari 20')
}

test('without a database, an answer outlives a reload in local storage, until it is handed in', async () => {
  await returnToExam()
  // A function, since the keys have to be read afresh before and after handing in.
  const kept = () => Object.keys(localStorage).filter((key) => key.startsWith('cbt_ans_'))
  fireEvent.keyDown(document.body, { key: 'c' })
  await waitFor(() => expect(kept()).toHaveLength(1))
  visit('/cbt/ruang-ujian')
  // After the second visit, option C shown as pressed can only come from what was kept.
  await screen.findByRole('button', { name: /^C/, pressed: true })
  await press('Selesaikan Ujian')
  await press('Serahkan Ujian')
  // A string must match the whole text, so the heading 'Soal No. 1 dari 20' does not satisfy this.
  // It waits for the result, one answer out of twenty, before storage is checked.
  await screen.findByText('1 dari 20')
  expect(kept()).toEqual([])
})

test('in the phone app, which leaves fullscreen at once, a closed warning does not bring the next', async () => {
  await returnToExam()
  vi.stubGlobal('Capacitor', { isNativePlatform: () => true })
  const requestFullscreen = vi.fn<() => Promise<void>>().mockResolvedValue()
  // Puts a watched function on the page element, so that any attempt to go back to fullscreen
  // would be counted.
  Object.assign(document.documentElement, { requestFullscreen })
  onTestFinished(() => {
    vi.unstubAllGlobals()
    // Removed by hand, because unstubAllGlobals undoes only what stubGlobal set.
    Reflect.deleteProperty(document.documentElement, 'requestFullscreen')
  })
  fireEvent(document, new Event('fullscreenchange'))
  await press('Kembali ke Ujian')
  expect(requestFullscreen).not.toHaveBeenCalled()
})

// 3725 seconds are 1 hour, 2 minutes and 5 seconds, while 65 seconds show no hour part. The
// subject is cut from the title whatever its case, with its plus signs taken literally. A null
// token leaves the parameter out, and & is escaped so that it cannot split the address.
test.each([
  [formatCountdown(3725), '1:02:05'],
  [formatCountdown(65), '01:05'],
  [sessionTitle({ nama_sesi: 'PSAS - c++ (X 1 - R.01)', mapel: 'C++' }), 'PSAS (X 1 - R.01)'],
  [greetingName('  MUHAMMAD RIZKY '), 'Muhammad'],
  [greetingName(), 'Siswa'],
  [examRoomAddress({ id: 'j', token_ujian: null }), '/cbt/ruang-ujian?jadwal_id=j'],
  [examRoomAddress({ id: 'j', token_ujian: 'A&B' }), '/cbt/ruang-ujian?jadwal_id=j&token=A%26B'],
])('%s reads %s', (text, wanted) => expect(text).toBe(wanted))
