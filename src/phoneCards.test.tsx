/*
 * Opens pages of the app as on a phone, each under an account that works with it, and taps the
 * cards of their lists. One table checks that a card opens its own record, the other that a card
 * hides its buttons until it is unfolded. Both find the cards by the same markup, `main
 * ul.divide-y > li`, so a change to the classes of the list breaks them together.
 */
import { waitFor, within } from '@testing-library/react'
import { openApp } from '@tests/app'
import { onPhone, user } from '@tests/screen'
import { expect, test } from 'vitest'

/** What has been opened tells of its record in a dialog, its fields, or a heading. */
const opened = () =>
  Array.from(document.querySelectorAll<HTMLInputElement>('[role=dialog], [role=dialog] input, main :is(h1, h2)'))
    .map(({ value, textContent }) => value ?? textContent)
    .join()

test.each([
  ['/attendance/rekap', 'walikelas'],
  ['/academic/semester', 'kurikulum'],
  ['/kurikulum/wali-kelas', 'kurikulum'],
  ['/academic/siswa', 'kesiswaan'],
  ['/academic/jenis-kegiatan', 'kesiswaan'],
  ['/users', 'admin'],
  ['/cooperative/members', 'koperasi'],
  ['/cooperative/tickets', 'pengawaskoperasi'],
  ['/sarpras/inventory', 'sarpras'],
  ['/kurikulum/supervisi', 'kurikulum'],
])('on a phone the second card of %s opens the second record', async (path, account) => {
  onPhone()
  await openApp(path, `${account}@sekolah.test`)
  const name = await waitFor(() => {
    // The second card is taken because a list that opened its first record whatever was tapped
    // would pass with the first.
    const card = document.querySelectorAll('main ul.divide-y > li')[1]
    expect(card).toBeTruthy()
    return card!.querySelector('p, button:not(:empty), .font-semibold')!
  })
  const title = name.textContent
  // An empty title is contained in every text, so without this the last check could not fail.
  expect(title).toMatch(/\w{3}/)
  await user.click(name)
  await waitFor(() => expect(opened()).toContain(title))
})

test.each([
  ['/attendance/buku-tamu', 'piket', 'Detail Tamu'],
  ['/sarpras/loans', 'toolman', 'Kembalikan'],
  ['/sarpras/maintenance', 'sarpras', 'Selesai'],
  ['/cooperative/loans', 'koperasi', 'Detail'],
  ['/cooperative/suppliers', 'toko', 'Ubah supplier CV Sinar Ilmu'],
  ['/cooperative/assets', 'koperasi', 'Ubah aset Rak Gondola Empat Susun'],
])('on a phone the cards of %s unfold to their buttons', async (path, account, action) => {
  onPhone()
  await openApp(path, `${account}@sekolah.test`)
  const cards = await waitFor(() => {
    const found = document.querySelectorAll<HTMLElement>('main ul.divide-y > li')
    expect(found.length).toBeGreaterThan(1)
    return Array.from(found)
  })
  // A function, because the buttons must be looked for again after the taps. `queryAllByRole`
  // gives an empty list where `getByRole` would throw.
  const buttons = () => cards.flatMap((card) => within(card).queryAllByRole('button', { name: action }))
  expect(buttons()).toEqual([])
  // Throws unless a card has exactly one folded button.
  for (const card of cards) await user.click(within(card).getByRole('button', { expanded: false }))
  // One card with the button is enough, as not every record need offer the action.
  expect(buttons()).not.toEqual([])
})
