/*
 * Checks the notification page with its stored marks, and the counting rule at the edges of a day
 * and a week.
 */
import { screen } from '@testing-library/react'
import { signIn, visit } from '@tests/app'
import { gone, press } from '@tests/screen'
import { expect, test } from 'vitest'

import { countNotifications } from './rules'

test('marking all as read is kept on the device, apart from the bell; a failed delivery stays marked', async () => {
  await signIn()
  // Broken JSON is put in first: the page must still open, with its entries unread, and write a
  // proper list over it.
  localStorage.setItem('readNotificationIds', '{"broken":')
  visit('/notifications')
  await screen.findAllByText('BARU')
  await press('Tandai Semua Dibaca')
  await gone('BARU')
  screen.getByText('GAGAL')
  expect(JSON.parse(localStorage.getItem('readNotificationIds')!)).toContain('notif-4')
  // The bell keeps its marks under another key, which must stay untouched.
  expect(localStorage.getItem('notifications_read_ids')).toBeNull()
})

// The clock stands at 23:30 UTC on the 18th, already 06:30 on the 19th at UTC+7. There 17:00Z is
// midnight and counts as today, while 16:59Z is yesterday. 23:30Z on the 11th is exactly seven
// days back and still counts; a minute earlier does not, nor does the time in the future.
test('today is the school’s, and the week ends exactly seven days back', () => {
  const times = [
    '2026-12-18T17:00Z',
    '2026-12-18T16:59Z',
    '2026-12-11T23:30Z',
    '2026-12-11T23:29Z',
    '2026-12-20T00:00Z',
  ]
  // The times double as ids, so `slice(1)` marks all but the first as read.
  const entries = times.map((created_at) => ({ id: created_at, created_at }))
  expect(countNotifications(entries, new Set(times.slice(1)), new Date('2026-12-18T23:30Z'))).toEqual({
    unread: 1,
    today: 1,
    week: 3,
  })
})
