import { expect, test } from 'vitest'

import { openTrial } from '../../engine/trial.ts'

const chat = 'communication/threads/guru-walikelas/messages'

test.each([
  ['admin', 'GET', chat, undefined, 403],
  ['siswa', 'POST', chat, { content: 'Halo' }, 403],
  ['guru', 'POST', 'communication/threads/siaran-rapor/messages', { content: 'Halo' }, 403],
  ['guru', 'POST', 'communication/broadcasts', { title: 'A', message: 'B' }, 403],
  ['kurikulum', 'POST', 'communication/broadcasts', { title: 'A', message: 'B' }, 200],
  ['siswa', 'POST', 'communication/threads', { type: 'DISPOSISI', title: 'A', targetUserIds: ['guru'] }, 403],
  ['guru', 'POST', 'communication/threads', { type: 'DIRECT', targetUserIds: ['admin-samudra'] }, 422],
  ['guru', 'POST', chat, { attachments: [{ type: 'FILE', url: 'https://example.test/a.pdf' }] }, 422],
  ['guru', 'POST', chat, { attachments: [{ type: 'AUDIO_VOICE_NOTE', url: 'data:text/html;base64,AA==' }] }, 422],
])('%s: %s %s %j is answered %i', async (who, method, path, body, status) => {
  expect(await openTrial().ask(who, method, path, body)).toMatchObject({ status })
})

test('two people have one private chat, and numbers are shown to the staff only', async () => {
  const { ask } = openTrial()
  const again = await ask('walikelas', 'POST', 'communication/threads', { type: 'DIRECT', targetUserIds: ['guru'] })
  expect(again.data.id).toBe('guru-walikelas')
  expect((await ask('guru', 'GET', 'communication/members/siswa')).data).toMatchObject({
    user: { nis: expect.any(String) },
    waliKelas: { name: expect.any(String) },
  })
  expect((await ask('siswa', 'GET', 'communication/members/guru')).data.user).not.toHaveProperty('no_hp')
})
