/*
 * Walks through the device list in the opened app and checks which requests it sends. It leafs to
 * the last page, lets one refresh bring a body with nothing but a message, then searches for
 * something that matches no device.
 */
import { screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { answerOnce, openApp, requests } from '@tests/app'
import { press } from '@tests/screen'
import { expect, test } from 'vitest'

const path = '/notifications/subscriptions'
/**
 * An empty search leaves a trailing space that trim removes, so page 1 without a search reads '1'.
 */
const asked = () => requests('get', path).map(({ query }) => `${query.page} ${query.search}`.trim())

test("parents' devices are leafed through and searched from the first page", async () => {
  const user = userEvent.setup()
  await openApp(path)
  await screen.findByText('Total: 34')
  const next = () => screen.getByRole('button', { name: 'Next' })
  await user.click(next())
  await user.click(next())
  await user.click(next())
  // At ten to a page, 34 devices fill four pages, so three clicks reach the end.
  expect(next()).toHaveProperty('disabled', true)
  await waitFor(() => expect(asked()).toEqual(['1', '2', '3', '4']))

  answerOnce('get', path, { body: { message: 'Sibuk' } })
  await press('Refresh')
  await waitFor(() => expect(asked()).toHaveLength(5))
  screen.getByText('Total: 34') // what was read stays

  await user.type(screen.getByPlaceholderText('Cari nama atau endpoint...'), 'tidak ada')
  await screen.findByText('Tidak ada perangkat yang cocok.')
  // The search began on page 4, yet it has to ask for page 1.
  expect(asked().at(-1)).toBe('1 tidak ada')
})
