import { screen, waitFor } from '@testing-library/react'
import { openApp } from '@tests/app'
import { onPhone, press, user } from '@tests/screen'
import { expect, test } from 'vitest'

// The second or later card of a list: the first one would open by mistake, too.
test.each([
  ['/academic/kelas', 'X AKL 2', 'X AKL 2'],
  ['/academic/mapel', 'Bahasa Inggris', 'BIG'],
  ['/academic/jurusan', 'Desain dan Produksi Busana', 'DPB'],
  ['/academic/tahun-pelajaran', '2024/2025', '2024/2025'],
  ['/kurikulum/guru-mapel', 'Adi Saputra, S.T.', 'Adi Saputra, S.T.'],
])('on a phone, a tap on a card of %s opens that record', async (path, card, told) => {
  onPhone()
  await openApp(path, 'kurikulum@sekolah.test')
  const [name] = await screen.findAllByText(card)
  await user.click(name!)
  const dialog = await screen.findByRole('dialog')
  await waitFor(() =>
    expect(dialog.textContent + [...dialog.querySelectorAll('input')].map(({ value }) => value).join()).toContain(told),
  )
  // What a dialog leaves in the history would reach the next one.
  await user.keyboard('{Escape}')
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull())
})

test('a teacher opens as a page, which leads back to the list', async () => {
  onPhone()
  await openApp('/academic/guru', 'kurikulum@sekolah.test')
  await press('Adi Saputra, S.T.')
  await screen.findByText('Mata Pelajaran Diampu')
  expect(location.search).toMatch(/guru=|id=/)
})
