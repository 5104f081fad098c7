import { screen } from '@testing-library/react'
import { signIn, visit } from '@tests/app'
import { press } from '@tests/screen'
import { expect, test } from 'vitest'

import { apiRequest } from '@/core/request'
import { useAuthStore } from '@/core/session'

test("a teacher who is given the officer's right finds its dashboard from the workspace", async () => {
  await signIn('admin@sekolah.test')
  const permissions = ['dashboard.view.guru', 'dashboard.view.petugas']
  await apiRequest('put', '/users/roles/role-guru/permissions', { data: { permissions } })
  await useAuthStore.getState().loginAction('guru@sekolah.test', 'rahasia')
  visit('/dashboard?tab=ringkasan')
  await press('Petugas Kelas')
  expect(await screen.findByText(/dari [1-9]\d* sesi selesai/)).toBeTruthy()
})
