/*
 * Checks the profile form against the test server: a refused logo upload shows the server's own
 * message, and a second save works after the first has rewritten the interest rate.
 */
import { screen, waitFor } from '@testing-library/react'
import { answerOnce, requests, signIn } from '@tests/app'
import { showDialog } from '@tests/dialog'
import { fillIn, press, user } from '@tests/screen'
import { expect, test } from 'vitest'

import CooperativeProfileForm from './CooperativeProfileForm'

test('a logo that the server refuses is told', async () => {
  await signIn('koperasi@sekolah.test')
  showDialog(<CooperativeProfileForm canEdit />)
  answerOnce('post', '/upload', { status: 400, body: { message: 'Berkas bukan gambar.' } })
  await user.upload(await screen.findByLabelText('Berkas logo'), new File(['?'], 'logo.png', { type: 'image/png' }))
  expect(await screen.findByText('Berkas bukan gambar.')).toBeTruthy()
})

test('the profile is saved again after a rate with a comma', async () => {
  await signIn('koperasi@sekolah.test')
  showDialog(<CooperativeProfileForm canEdit />)
  // A function, so that each retry of `waitFor` counts the requests made by then.
  const sent = () => requests('put', '/cooperative/settings').map(({ body }) => body)
  await fillIn('Bunga Pinjaman (% per bulan)', '1,7')
  await press('Simpan Perubahan')
  // The field turning from `1,7` to `1.7` shows that the normalised rate is back in the form.
  // Waiting for it keeps the second edit from running into the first save.
  await screen.findByDisplayValue('1.7')
  await fillIn('Situs Web', 'koperasi.id')
  await press('Simpan Perubahan')
  await waitFor(() => expect(sent()).toHaveLength(2))
  expect(sent()[1]).toMatchObject({ cooperative_default_interest_rate: '1.7', cooperative_website: 'koperasi.id' })
})
