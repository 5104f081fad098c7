/*
 * Tests the member search of the cashier dialog through the screen, signed in as a cooperative
 * user. One test covers a single hit followed by a search without hits, the other an answer that
 * arrives after a member was chosen by hand.
 */
import { screen, within } from '@testing-library/react'
import { answerOnce, signIn } from '@tests/app'
import { showDialog } from '@tests/dialog'
import { fillIn, press, user } from '@tests/screen'
import { expect, test } from 'vitest'

import UnifiedCashierModal from './UnifiedCashierModal'

// The second search follows a served member, so anything left over from the first would show.
test('Enter serves the one member whom the present text finds, never an earlier hit', async () => {
  await signIn('koperasi@sekolah.test')
  showDialog(<UnifiedCashierModal onClose={() => {}} />)
  await fillIn('Cari anggota', 'Joko Widianto{Enter}')
  await screen.findByText('Angsuran Pinjaman #3')
  await press('Ganti Anggota')
  // The spaces around the text are deliberate: the message below quotes the keyword without them.
  await fillIn('Cari anggota', ' Zzz {Enter}')
  await screen.findByText('Anggota dengan kata kunci "Zzz" tidak ditemukan.')
  expect(screen.queryByText('Joko Widianto')).toBeNull()
})

test('a late answer takes nobody away who has been chosen meanwhile', async () => {
  await signIn('koperasi@sekolah.test')
  showDialog(<UnifiedCashierModal onClose={() => {}} />)
  await fillIn('Cari anggota', 'Siti{Enter}')
  const [first] = within(await screen.findByLabelText('Hasil pencarian Siti')).getAllByRole('button')
  // Holds back the next member search by 800 ms, so that the click on the earlier hit comes first.
  answerOnce('get', '/cooperative/toko/members', { delay: 800 })
  await fillIn('Cari anggota', 'Joko Widianto{Enter}')
  await user.click(first!)
  await screen.findByText('Ganti Anggota')
  // Waiting 1000 ms outlasts the delay of 800 ms; checked sooner, the test would pass before the
  // late answer could do any harm.
  await new Promise((resolve) => setTimeout(resolve, 1000))
  expect(screen.queryByText('Joko Widianto')).toBeNull()
})
