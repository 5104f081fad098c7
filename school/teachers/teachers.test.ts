import { expect, test } from 'vitest'

import { openTrial } from '../engine/trial.ts'

test('a NIP becomes a password only where it is one person’s own', async () => {
  const { ask, login } = openTrial()
  // The first two share a number, the third has a temporary one.
  const guru_ids = ['guru-007', 'guru-008', 'guru-009', 'guru-guru']
  const answer = await ask('admin', 'POST', 'academic/guru/bulk-reset-password', {
    mode: 'NIP',
    targetScope: 'SELECTED',
    guru_ids,
  })
  expect(answer).toMatchObject({ total: 4, updated: 1, failed: 3 })
  expect((await login('guru', '198703152011011004')).data.user).toMatchObject({ must_change_password: true })
})

test.each([
  ['kurikulum', 'kepsek', 401],
  ['tu', 'kepsek', 401],
  ['kurikulum', 'bpbk', 401],
  ['tu', 'bpbk', 200],
  ['kurikulum', 'guru', 200],
  ['kurikulum', 'walikelas', 200],
])('%s sets the password of %s, which then signs in: %i', async (who, whose, status) => {
  const { ask, login } = openTrial()
  await ask(who, 'PUT', `academic/guru/guru-${whose}`, { password: 'rahasia-baru' })
  expect((await login(whose, 'rahasia-baru')).status).toBe(status)
})
