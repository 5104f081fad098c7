/*
 * Exercises the settings hook inside the application's own query cache, once for a signed-in user
 * with a school and once after the school has been taken out of the session store. The second case
 * checks the fallback values, the rejected write and that no PUT request was made.
 */
import { QueryClientProvider } from '@tanstack/react-query'
import { renderHook, waitFor } from '@testing-library/react'
import { requests, signIn } from '@tests/app'
import type { ReactNode } from 'react'
import { expect, test } from 'vitest'

import { cache } from '@/core/cache'
import { useAuthStore } from '@/core/session'

import { useTenantSettings } from './useTenantSettings'

const wrapper = ({ children }: { children: ReactNode }) => (
  <QueryClientProvider client={cache}>{children}</QueryClientProvider>
)

test('a school changes its settings and reads them again', async () => {
  await signIn()
  const { result } = renderHook(useTenantSettings, { wrapper })
  await waitFor(() => expect(result.current.printHeader.logoDaerah).toBeTruthy())
  await result.current.updateSettings({ absensi_mode: 'MULTI_SESI', print_header_lines: [] })
  await waitFor(() => expect(result.current).toMatchObject({ isMultiShift: true, printHeader: { lines: [] } }))
})

test('somebody who belongs to no school has none to change', async () => {
  await signIn()
  // The user stays signed in but loses both the tenant id, which switches the query off, and the
  // tenant that would otherwise stand in for the record.
  useAuthStore.setState(({ user }) => ({ user: { ...user!, tenant_id: undefined, tenant: undefined } }))
  const { result } = renderHook(useTenantSettings, { wrapper })
  expect(result.current).toMatchObject({ tenant: null, absensiMode: 'SIMPLE', isLoading: false })
  await expect(result.current.updateSettings({})).rejects.toThrow('Tenant ID tidak ditemukan')
  expect(requests('put')).toEqual([])
})
