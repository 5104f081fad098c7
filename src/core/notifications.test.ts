/*
 * Mounts the notification hook twice on one query cache to show that both instances follow the
 * same read ids in `localStorage`, and checks the paging that comes back with the log.
 */
import { QueryClientProvider } from '@tanstack/react-query'
import { act, renderHook, waitFor } from '@testing-library/react'
import { signIn } from '@tests/app'
import { createElement, type ReactNode } from 'react'
import { expect, test } from 'vitest'

import { cache } from './cache'
import { getNotificationLogs, useNotifications } from './notifications'

const KEY = 'notifications_read_ids'
const wrapper = ({ children }: { children: ReactNode }) =>
  createElement(QueryClientProvider, { client: cache }, children)

test('what is read in one list is read in all, also in other tabs', async () => {
  await signIn()
  const [bell, sheet] = [
    renderHook(useNotifications, { wrapper }).result,
    renderHook(useNotifications, { wrapper }).result,
  ]
  await waitFor(() => expect(bell.current.recent.length).toBeGreaterThan(2))
  const [first, second, third] = bell.current.recent.map(({ id }) => id) as [string, string, string]
  const all = bell.current.unreadCount

  act(() => bell.current.markAsReadLocal(first))
  act(() => sheet.current.markAsReadLocal(second))
  // Each hook marked one id, and both count both.
  expect([bell.current.unreadCount, sheet.current.unreadCount]).toEqual([all - 2, all - 2])

  localStorage.setItem(KEY, JSON.stringify([first, second, third])) // another tab, whose news have not arrived yet
  // Writing to `localStorage` directly fires no event in this window, so the hooks have not been
  // told of `third`. It survives because marking reads the storage again before adding `lama`.
  act(() => sheet.current.markAsReadLocal('lama'))
  expect(JSON.parse(localStorage.getItem(KEY)!)).toEqual([first, second, third, 'lama'])
  act(() => bell.current.markAllAsReadLocal())
  expect(sheet.current.unreadCount).toBe(0)
})

test('the log says which page it is', async () => {
  await signIn()
  const { logs, pagination } = await getNotificationLogs({ page: 2, limit: 3 })
  expect(logs).toHaveLength(3)
  // 8 entries in pages of 3 make 3 pages, the last with 2.
  expect(pagination).toMatchObject({ page: 2, limit: 3, total: 8, totalPages: 3 })
})
