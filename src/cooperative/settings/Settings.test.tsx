/*
 * Works the settings screen as the chair and checks both changes against the API, not just on the
 * screen. The category and the right are picked from the data that is read, so the test isn't
 * bound to fixed names.
 */
import { screen, waitFor } from '@testing-library/react'
import { openApp } from '@tests/app'
import { press, pressLabel, user } from '@tests/screen'
import { expect, test } from 'vitest'

import { savingCategoryApi } from '@/cooperative/savings/api'

import { delegationApi } from './api'

test('one kind of savings is switched off, and the chair hands over one more right', async () => {
  await openApp('/cooperative/settings', 'ketuakoperasi@sekolah.test')
  const kinds = await savingCategoryApi.all()
  // `isActive` may be absent, which counts as active, hence the comparison with false.
  const place = kinds.findLastIndex(({ isActive }) => isActive !== false)
  const kind = kinds[place]!
  await press('Jenis Simpanan')
  await pressLabel(`Nonaktifkan ${kind.name}`)
  await screen.findByLabelText(`Aktifkan ${kind.name}`)
  expect(await savingCategoryApi.all()).toEqual(kinds.with(place, { ...kind, isActive: false }))

  const { groups, targets, capabilities } = await delegationApi.get()
  const given = groups.flatMap((group) => group.capabilities).findLast(({ code }) => !capabilities.includes(code))!
  await press('Delegasi Wewenang')
  // A label may be found in several places; the last match goes with the last right picked above.
  await user.click((await screen.findAllByLabelText(given.label)).at(-1)!)
  await press('Simpan Delegasi')
  const read = async () => {
    const now = await delegationApi.get()
    // Sorted, since the order of the rights doesn't matter here. The targets must come back
    // unchanged.
    return [now.targets, now.capabilities.toSorted()]
  }
  await waitFor(async () => expect(await read()).toEqual([targets, [...capabilities, given.code].toSorted()]))
})
