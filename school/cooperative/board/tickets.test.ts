/*
 * Checks through the trial school that a reply and a status change each touch their own ticket and
 * leave the seeded third one alone.
 */
import { expect, test } from 'vitest'

import { openTrial } from '../../engine/trial.ts'

test('an officer answers one ticket and closes another', async () => {
  const { ask, records } = openTrial()
  const state = () => records.find('cooperative/tickets').map(({ status, messages }) => [status, messages.at(-1)!.text])
  const [, answered, closed] = state()
  await ask('ketuakoperasi', 'POST', 'cooperative/tickets/tiket-1/reply', { reply: 'Kami periksa.' })
  await ask('ketuakoperasi', 'PUT', 'cooperative/tickets/tiket-2/status', { status: 'CLOSED' })
  // The closed ticket must keep its earlier last message, since a status change adds none.
  expect(state()).toEqual([['IN_PROGRESS', 'Kami periksa.'], ['CLOSED', answered![1]], closed])
})
