import { screen, waitFor } from '@testing-library/react'
import { openApp, requests } from '@tests/app'
import { choose, fillIn, gone, press, user } from '@tests/screen'
import { expect, test } from 'vitest'

import { sesiApi } from '@/attendance/lesson/api'

const rows = () => Array.from(document.querySelectorAll('main tbody tr'), (row) => row.textContent)

test("a teacher narrows his month to a class, and writes the missing lesson's journal", async () => {
  await openApp('/attendance/riwayat-ajar', 'guru@sekolah.test')
  const [missing] = await screen.findAllByText('+ Isi Jurnal')
  const kelas = /X+I* \w+ \d/.exec(missing!.closest('tr')!.textContent)![0]
  await choose('Kelas', new RegExp(`^${kelas}`))
  await waitFor(() => expect(rows().length > 0 && rows().every((row) => row.includes(kelas))).toBe(true))
  await user.click(screen.getAllByText('+ Isi Jurnal')[0]!)
  await fillIn(/^Judul Materi/, 'Deret geometri')
  await press('Simpan Jurnal')
  await gone('Simpan Jurnal')
  const [{ path } = { path: '' }] = requests('put')
  const lesson = await sesiApi.getSesi(path.split('/').at(-1)!)
  expect([lesson.Kelas?.nama_kelas, lesson.ProgresMateri?.judul_materi]).toEqual([kelas, 'Deret geometri'])
  expect(rows().filter((row) => row.includes('Deret geometri'))).toHaveLength(1)
})
