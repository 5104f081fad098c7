/*
 * Checks that two fast clicks on the next-page button move the book two pages on, even while
 * answers are slow.
 */
import { screen, waitFor } from '@testing-library/react'
import { answerOnce, openApp, requests } from '@tests/app'
import { user } from '@tests/screen'
import { expect, test } from 'vitest'

test('quick steps through the book all count', async () => {
  await openApp('/academic/buku-induk', 'tu@sekolah.test')
  const next = await screen.findByLabelText('Halaman Berikutnya')
  const { path, query } = requests('get').find((one) => one.path.includes('buku-induk'))!
  expect(query.page).toBe('1')
  // The delay keeps page 2 unanswered during the second click.
  answerOnce('get', path, { delay: 300 })
  await user.dblClick(next)
  await waitFor(() => expect(requests('get', path).at(-1)?.query.page).toBe('3'))
})
