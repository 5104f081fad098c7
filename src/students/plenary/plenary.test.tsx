import { screen } from '@testing-library/react'
import { answerOnce, openApp, requests } from '@tests/app'
import { answer, choose, press, user } from '@tests/screen'
import { expect, test } from 'vitest'

import { approvePlenoGreenZone } from './api'

test('the council decides and locks its decisions', async () => {
  await openApp('/academic/pleno', 'kurikulum@sekolah.test')
  await user.click((await screen.findAllByText('Dossier 360°'))[0]!)
  await screen.findByText(/^Triase:/)
  await press(/^Simpan/)
  await screen.findByText('Putusan sidang pleno untuk siswa berhasil disimpan.')
  await press('Finalisasi')
  await press('Kunci Putusan')
  await answer(/^(Ya|Konfirmasi|Lanjut)/)
  await screen.findByText('Sinkronkan ke Transisi')
  await expect(approvePlenoGreenZone('pleno', 'x-akl-1')).rejects.toThrow('Sidang sudah difinalisasi.')
})

test('no decision is saved without the dossier of its student', async () => {
  await openApp('/academic/pleno', 'kurikulum@sekolah.test')
  answerOnce('get', '/academic/pleno/sessions/pleno/students/siswa-0001/dossier', {
    status: 403,
    body: { success: false, message: 'Dossier tertutup.' },
  })
  await user.click((await screen.findAllByText('Dossier 360°'))[0]!)
  await screen.findByText(/Dossier tertutup|Akses ditolak/)
  expect(screen.queryByText(/^Simpan/)?.closest('button')?.disabled ?? true).toBe(true)
})

test('a meeting is not created with the semester of a year that was chosen before', async () => {
  await openApp('/academic/pleno', 'kurikulum@sekolah.test')
  await press('Buat Sidang')
  const years = await screen.findByLabelText<HTMLSelectElement>('Tahun Pelajaran', { selector: 'select' })
  await expect.poll(() => years.length).toBeGreaterThan(2)
  await user.selectOptions(years, years.options[1]!)
  await choose('Semester', /Ganjil/)
  await user.selectOptions(years, years.options[years.length - 1]!)
  await press('Simpan')
  await screen.findByText('Mohon lengkapi data form')
  expect(requests('post')).toEqual([])
})
