/*
 * Checks how uploads are answered, remembered and repeated. A loose file is stored first and its
 * address then goes into the record that names it. When an answer is lost, the `attempt` in the
 * query shows whether the next request counts as the same one or a new one: the same content keeps
 * it, a changed file gets another.
 */
import { answerOnce, requests, signIn } from '@tests/app'
import { expect, test, vi } from 'vitest'

import { apiRequest, uploadFileWithSocket } from './request'
import { uploadLooseFile } from './uploads'

/**
 * Each call makes a new File with equal content. `uploadLooseFile` remembers by object, so these
 * are uploaded anew each time.
 */
const logo = () => new File(['png'], 'logo.png', { type: 'image/png' })

test('the address of an upload is found wherever the server names it, and a refusal throws', async () => {
  await signIn('admin@sekolah.test')
  const url = '/uploads/logo.png'
  for (const body of [
    { success: true, data: { url } },
    { success: true, data: url },
    { success: true, url },
    { success: undefined, url },
  ]) {
    answerOnce('post', '/upload', { body })
    expect(await uploadLooseFile(logo())).toBe(url)
  }
  // With no address in either place the result is an empty text, which is also forgotten, so the
  // same file could be sent again.
  answerOnce('post', '/upload', { body: { success: true, data: null } })
  expect(await uploadLooseFile(logo())).toBe('')
  const photo = logo()
  answerOnce('post', '/upload', { body: { success: true, url } })
  await uploadLooseFile(photo)
  // No second upload happens: the same File object gets the promise that was kept for it.
  expect(await uploadLooseFile(photo)).toBe(url) // a form is sent again
  answerOnce('post', '/upload', { body: { success: false, message: 'Penyimpanan penuh.' } })
  await expect(uploadLooseFile(logo())).rejects.toThrow('Penyimpanan penuh.')
})

test('an import whose counts come without an envelope has succeeded', async () => {
  await signIn('admin@sekolah.test')
  const counts = { created: 3, errors: ['Baris 4: NISN ganda'] }
  // There is neither a `success` flag nor `data` around the counts, so the whole body has to
  // arrive as `data`.
  answerOnce('post', '/academic/siswa/import', { body: { success: undefined, ...counts } })
  expect((await uploadFileWithSocket('/academic/siswa/import', logo())).data).toEqual(counts)
})

test('a record whose answer was lost is the same with the same file chosen again, and another with another file', async () => {
  await signIn('hubin@sekolah.test')
  const path = '/hubin/mitra'
  // Every upload gets its own address. The lost record's logo is answered with `/uploads/1.png`
  // and the repeated one with `/uploads/3.png`, yet both records must go out with equal bodies.
  let stored = 0
  async function create(file: File) {
    stored += 1
    answerOnce('post', '/upload', { body: { success: true, url: `/uploads/${stored}.png` } })
    return apiRequest('post', path, { data: { nama: 'CV Uji', logo: await uploadLooseFile(file) } })
  }
  answerOnce('post', path, { isLost: true })
  await expect(create(logo())).rejects.toThrow('Jawaban server tidak diterima')
  await create(new File(['other'], 'logo.png'))
  await create(logo())
  const [lost, other, again] = requests('post', path)
  expect(other!.query.attempt).not.toBe(lost!.query.attempt)
  expect([again!.query, again!.body]).toEqual([lost!.query, lost!.body])
})

test('a spreadsheet that was saved since an answer was lost is another import', async () => {
  await signIn('admin@sekolah.test')
  // Name and bytes stay equal, so the time of saving alone tells the files apart.
  function send(lastModified: number) {
    const data = new FormData()
    data.append('file', new File(['85'], 'nilai.xlsx', { lastModified }))
    return apiRequest('post', '/upload', { data })
  }
  answerOnce('post', '/upload', { isLost: true })
  await expect(send(1)).rejects.toThrow('Jawaban server tidak diterima')
  // The corrected file goes first and the old one after it: another import in between must not
  // make the lost attempt forgotten.
  for (const savedAt of [2, 1]) {
    answerOnce('post', '/upload', { body: { success: true, url: '/uploads/nilai.xlsx' } })
    await send(savedAt)
  }
  const [lost, corrected, again] = requests('post', '/upload').map(({ query }) => query.attempt)
  expect(corrected).not.toBe(lost)
  expect(again).toBe(lost)
})

test('whoever corrects a refused spreadsheet and sends it again is asked to choose it anew', async () => {
  await signIn('admin@sekolah.test')
  const file = new File(['85'], 'nilai.xlsx')
  // So a browser answers for a file that was saved since it was chosen.
  const unreadable = () => new ReadableStream({ start: (stream) => stream.error(new Error('NotReadableError')) })
  // An own `slice` hides the one every File inherits, so reading the content through it fails.
  Object.assign(file, { slice: unreadable })
  const data = new FormData()
  data.append('file', file)
  // A browser throws the same error when the network is gone, so only the unreadable file can lead
  // to the advice to choose it again.
  vi.spyOn(globalThis, 'fetch').mockRejectedValueOnce(new TypeError('Failed to fetch'))
  await expect(apiRequest('post', '/upload', { data })).rejects.toThrow('Pilih berkasnya sekali lagi')
})
