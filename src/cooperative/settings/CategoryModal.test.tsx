/*
 * Edits the second saving category through the dialog, then reads the stored list back to see what
 * was saved.
 */
import { waitFor } from '@testing-library/react'
import { signIn } from '@tests/app'
import { showDialog } from '@tests/dialog'
import { fillIn, press, pressLabel } from '@tests/screen'
import { expect, test, vi } from 'vitest'

import { savingCategoryApi } from '@/cooperative/savings/api'

import CategoryModal from './CategoryModal'

test('an edit changes the category, and keeps what was not touched', async () => {
  await signIn('koperasi@sekolah.test')
  const before = await savingCategoryApi.all()
  const onClose = vi.fn<() => void>()
  showDialog(<CategoryModal category={before[1]} onClose={onClose} />)
  await fillIn('Nominal Default', '25.000')
  await pressLabel('Warna 1')
  await press('Simpan Perubahan')
  await waitFor(() => expect(onClose).toHaveBeenCalled())
  // Comparing the whole list also catches changes to other categories or untouched fields. The
  // typed `25.000` uses Indonesian grouping and must arrive as the number 25000.
  expect(await savingCategoryApi.all()).toEqual(
    before.with(1, { ...before[1]!, defaultAmount: 25_000, color: '#3B82F6' }),
  )
})
