import { screen } from '@testing-library/react'
import { openApp, requests } from '@tests/app'
import { fillIn, press, user } from '@tests/screen'
import { expect, test } from 'vitest'

test('weights are saved only from 0 to 100 and adding up to 100', async () => {
  await openApp('/hubin/settings', 'hubin@sekolah.test')
  await user.click((await screen.findAllByLabelText(/^Atur Bobot/))[0]!)
  await press('DUDI + Sidang (2 Unsur)')
  for (const [industry, examination, told] of [
    ['150', '-50', 'Setiap bobot harus bilangan bulat dari 0 sampai 100'],
    ['60', '30', 'Total persentase bobot DUDI + Sidang harus pas 100% (Saat ini: 90%)'],
    ['60', '40', 'Skema penilaian berhasil disimpan'],
  ] as const) {
    await fillIn('Bobot DUDI (%)', industry)
    await fillIn('Bobot Sidang (%)', examination)
    await press('Simpan Perubahan')
    await screen.findByText(told)
  }
  expect(requests('put')).toMatchObject([
    { body: { assessmentMode: 'DUDI_SIDANG', weightDudi: 60, weightLaporan: 0, weightSidang: 40 } },
  ])
})
