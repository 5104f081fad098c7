/*
 * Runs the monitoring screens and the status form in the test app. The first test walks through
 * the filters, the status dialog, the teacher locator, the recap and the special days, comparing
 * what is shown with the figure, name or class that was chosen. The second checks where a status
 * change is sent and what it carries. Steps within a test build on the state left by earlier ones,
 * so their order matters.
 */
import { screen, waitFor } from '@testing-library/react'
import { answerOnce, openApp, requests, signIn, visit } from '@tests/app'
import { showDialog } from '@tests/dialog'
import { answer, choose, fillIn, gone, press, pressLabel, row, user } from '@tests/screen'
import { expect, test } from 'vitest'

import { normalizeKbmSession } from '@/attendance/lesson/rules'

import { listKejadianKhusus } from './api'
import { getTeacherKbmStatusBadge } from './badges'
import TeacherStatusForm from './TeacherStatusForm'

const statusOf = (code: string) => getTeacherKbmStatusBadge(code).titleCaseLabel
/**
 * Reads the page anew at each call, so `waitFor` can poll it.
 */
const shown = () => document.querySelectorAll('main article').length

test('each figure of the day lists what it counts, and an unusual day is that of its class', async () => {
  await openApp('/attendance/monitoring', 'kurikulum@sekolah.test')
  const late = await screen.findByText(/^Telat \d+$/)
  await waitFor(() => expect(shown()).toBe(30)) // a page
  await user.click(late)
  // `match` gives an array, which `Number` reads through its text: ['12'] becomes 12.
  await waitFor(() => expect(shown()).toBe(Number(late.textContent.match(/\d+/))))
  await press('Reset')
  const live = screen.getByText('SESI LIVE').closest<HTMLElement>('.card')!
  await user.click(live)
  await waitFor(() => expect(shown()).toBe(Number(live.textContent.match(/\d+/))))

  // Taking the second card rather than the first can reveal a dialog that opens for the wrong
  // lesson.
  const second = document.querySelectorAll('main article')[1]!
  // Reads a class name such as 'X AKL 2' from the card. The dialog's summary line has it between
  // two dots, after the teacher and before the time.
  const kelas = /X+I* \w+ \d/.exec(second.textContent)![0]
  await user.click(second.querySelector('[aria-expanded]')!)
  await press('Ubah Status Guru')
  await screen.findByText(new RegExp(` · ${kelas} · `), { selector: '[role=dialog] *' })
  await user.keyboard('{Escape}')

  await press('SESI LIVE')
  await choose('Kelas', /^X AKL 2/)
  const lessons = () => Array.from(document.querySelectorAll('main article'), (card) => card.textContent)
  // `every` is true for an empty list, so the length is checked too; otherwise the wait could end
  // before a card has come.
  await waitFor(() => expect(lessons().length > 0 && lessons().every((text) => text.includes('X AKL 2'))).toBe(true))

  await press('Cari Posisi Guru')
  await fillIn('Cari guru', 'Budi Santoso')
  const found = () => Array.from(document.querySelectorAll('[role=dialog] li'), (one) => one.textContent)
  await waitFor(() => expect(found().length > 0 && found().every((text) => text.includes('Budi Santoso'))).toBe(true))
  await user.keyboard('{Escape}')

  visit('/kurikulum/rekap-kbm')
  const third = (await screen.findAllByText('Lihat Rincian Audit'))[2]!
  await user.click(third)
  await screen.findByText(third.closest('article')!.querySelector('h3')!.textContent, { selector: '[role=dialog] *' })

  // Taken before the event is made: the new one is told apart by its id, and after the deletion
  // the list must equal this one again.
  const before = await listKejadianKhusus()
  visit('/attendance/settings')
  await press('Aktifkan PJJ')
  await choose('Kelas', /^X AKL 2/)
  await fillIn(/^Keterangan/, 'Atap bocor')
  await press('Simpan')
  ;(await row('Atap bocor')).getByText(/X AKL 2/)
  const isNew = ({ id }: { id: string }) => !before.some((event) => event.id === id)
  expect((await listKejadianKhusus()).filter(isNew)).toMatchObject([{ jenis: 'PJJ', kelas_id: 'x-akl-2' }])
  await pressLabel('Hapus Atap bocor')
  await answer('Hapus')
  await gone('Atap bocor')
  expect(await listKejadianKhusus()).toEqual(before)
})

test('whoever stands in gets the attendance; another stand-in is named to the teacher', async () => {
  await signIn('kurikulum@sekolah.test')
  // 'ani' is the lesson's own teacher and 'guru-piket' the one standing in.
  const lesson = normalizeKbmSession({ id: 's', guru_id: 'ani', guru_pelaksana_id: 'guru-piket' })
  const path = (teacher: string) => `/attendance/sesi-absensi/s/absen-guru/${teacher}`
  const accepted = { body: { success: true, data: null } }
  answerOnce('patch', path('guru-piket'), accepted)
  answerOnce('patch', path('ani'), accepted)
  // The empty `onClose` leaves the form up after the first save, so the second can be made in it.
  showDialog(<TeacherStatusForm item={lesson} onClose={() => {}} />)
  await choose(/^Status/, statusOf('SAKIT'))
  await press('Simpan')
  await screen.findByText('Status guru berhasil diperbarui.')
  await choose(/^Status/, statusOf('INVAL'))
  await press('Simpan')
  await waitFor(() =>
    expect(requests('patch')).toMatchObject([
      { path: path('guru-piket'), body: { status: 'SAKIT' } },
      { path: path('ani'), body: { status: 'INVAL', guru_inval_id: 'guru-piket' } },
    ]),
  )
})
