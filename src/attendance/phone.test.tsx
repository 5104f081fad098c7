/*
 * Checks on a phone layout that tapping the second card opens that card's record and not the first
 * one's. The expected name is read from the card itself, so no test data is repeated here.
 */
import { screen, waitFor } from '@testing-library/react'
import { openApp } from '@tests/app'
import { onPhone, user } from '@tests/screen'
import { expect, test } from 'vitest'

test.each([
  ['/attendance/buku-tamu', 'piket', 'dialog'],
  ['/attendance/rekap', 'walikelas', 'heading'],
])('on a phone the second card of %s opens the second record', async (path, account, opened) => {
  onPhone()
  await openApp(path, `${account}@sekolah.test`)
  // The cards arrive after the page, so the search repeats until a second one exists.
  const name = await waitFor(() => {
    const card = document.querySelectorAll('main ul.divide-y > li')[1]
    expect(card).toBeTruthy()
    return card!.querySelector('p, button')!
  })
  await user.click(name)
  expect(await screen.findByRole(opened, { name: name.textContent })).toBeTruthy()
})
