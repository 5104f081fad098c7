import { screen } from '@testing-library/react'
import { signIn } from '@tests/app'
import { showDialog } from '@tests/dialog'
import { fillIn, press } from '@tests/screen'
import { expect, test } from 'vitest'

import UnifiedCashierModal from './UnifiedCashierModal'

test('Enter serves the one member whom the present text finds, never an earlier hit', async () => {
  await signIn('koperasi@sekolah.test')
  showDialog(<UnifiedCashierModal onClose={() => {}} />)
  await fillIn('Cari anggota', 'Joko Widianto{Enter}')
  await screen.findByText('Angsuran Pinjaman #3')
  await press('Ganti Anggota')
  await fillIn('Cari anggota', ' Zzz {Enter}')
  await screen.findByText('Anggota dengan kata kunci "Zzz" tidak ditemukan.')
  expect(screen.queryByText('Joko Widianto')).toBeNull()
})
