import { screen } from '@testing-library/react'
import { answerOnce, signIn } from '@tests/app'
import { showDialog } from '@tests/dialog'
import { user } from '@tests/screen'
import { expect, test } from 'vitest'

import CooperativeProfileForm from './CooperativeProfileForm'

test('a logo that the server refuses is told', async () => {
  await signIn('koperasi@sekolah.test')
  showDialog(<CooperativeProfileForm canEdit />)
  answerOnce('post', '/upload', { status: 400, body: { message: 'Berkas bukan gambar.' } })
  await user.upload(await screen.findByLabelText('Berkas logo'), new File(['?'], 'logo.png', { type: 'image/png' }))
  expect(await screen.findByText('Berkas bukan gambar.')).toBeTruthy()
})
