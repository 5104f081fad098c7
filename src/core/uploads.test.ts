import { answerOnce, signIn } from '@tests/app'
import { expect, test } from 'vitest'

import { uploadLooseFile } from './uploads'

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
  answerOnce('post', '/upload', { body: { success: true, data: null } })
  expect(await uploadLooseFile(logo())).toBe('')
  const photo = logo()
  answerOnce('post', '/upload', { body: { success: true, url } })
  await uploadLooseFile(photo)
  expect(await uploadLooseFile(photo)).toBe(url) // a form is sent again
  answerOnce('post', '/upload', { body: { success: false, message: 'Penyimpanan penuh.' } })
  await expect(uploadLooseFile(logo())).rejects.toThrow('Penyimpanan penuh.')
})
