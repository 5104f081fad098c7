/*
 * Checks which uploads are accepted, and which photo a person's record shows after uploads and
 * deletions.
 */
import { expect, test } from 'vitest'

import { openTrial } from '../engine/trial.ts'

/**
 * The second case sends script text under the same file name and type, so the content has to
 * decide. The third starts with these six bytes and is thus six over the limit.
 */
const png = [0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a]
test.each([
  [200, 'a photo', png],
  [415, 'a page that calls itself a photo', [...Buffer.from('<script>')]],
  [413, 'a photo of more than 5 MB', [...png, ...Array<number>(5 * 1024 * 1024).fill(0)]],
])('the answer is %i to %s', async (status, _, bytes) => {
  const form = new FormData()
  form.append('kategori', 'FOTO')
  form.append('file', new File([new Uint8Array(bytes)], 'foto.png', { type: 'image/png' }))
  expect(await openTrial().ask('guru', 'POST', 'academic/guru/guru-guru/documents', form)).toMatchObject({ status })
})

test('with a deleted photo the one before is shown again, or none', async () => {
  const { ask, records } = openTrial()
  const path = 'academic/siswa/siswa-0009/documents'
  const upload = async (bytes = png) => {
    const form = new FormData()
    form.append('kategori', 'FOTO')
    form.append('file', new File([new Uint8Array(bytes)], 'foto.png', { type: 'image/png' }))
    return (await ask('admin', 'POST', path, form)).data.id as string
  }
  const [first, second] = [await upload(), await upload()]
  const shown = () => records.get('academic/siswa', 'siswa-0009')!.foto
  // Uploaded last and also as FOTO, but it is no image: it must neither replace the second photo
  // nor come forward when that is deleted.
  await upload([...Buffer.from('%PDF-1.7')])
  expect(shown()).toContain(second)
  await ask('admin', 'DELETE', `${path}/${second}`)
  expect(shown()).toContain(first)
  await ask('admin', 'DELETE', `${path}/${first}`)
  expect(shown()).toBeNull()
})
