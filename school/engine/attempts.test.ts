/*
 * Sends the same creation under one attempt key, by two people and after a refusal, and compares
 * answers and records.
 */
import { expect, test } from 'vitest'

import { openTrial } from './trial.ts'

test('an attempt is answered again with its first result; a refused one and another person begin anew', async () => {
  const { login, send, records } = openTrial()
  const [admin, other] = await Promise.all(
    ['admin', 'kurikulum'].map(async (name) => (await login(name)).data.token as string),
  )
  const create = (token: string, nama_kelas: string, attempt: string) =>
    send(token, 'POST', `academic/kelas?attempt=${attempt}`, { nama_kelas, tingkat: 10 })
  const before = records.find('academic/kelas').length
  const first = await create(admin!, 'X Baru', 'a')
  expect(await create(admin!, 'X Baru', 'a')).toEqual(first)
  expect(await create(admin!, 'X Lain', 'a')).toEqual(first) // a reloaded page has proposed another name
  // The key is the same, but another person's attempt really runs and meets the taken name.
  expect((await create(other!, 'X Baru', 'a')).message).toBe('Nama kelas sudah digunakan.')
  await send(admin!, 'DELETE', `academic/kelas/${first.data.id}`)
  // The refusal was not kept, so the same attempt runs again now that the name is free.
  expect((await create(other!, 'X Baru', 'a')).status).toBe(200)
  // One added, one deleted, one added: a record named `X Lain` would make it two more.
  expect(records.find('academic/kelas')).toHaveLength(before + 1)
})
