/*
 * Checks the rules for stored photo links and for times against sample values. The links cover the
 * forms that carry an id, an id that gives the placeholder, and links that must yield neither an
 * address nor a thumbnail.
 */
import { afterEach, expect, test } from 'vitest'

import { formatClockWithZone } from '@/core/time'

import { formatMoment, getDriveThumbnailUrl, resolvePhotoUrl } from './rules'

afterEach(() => localStorage.removeItem('active_timezone'))

test.each([
  ['https://drive.google.com/open?id=a-1', /^https:.*\/d\/a-1=s300$/],
  ['https://drive.google.com/file/d/a-1/view', /^https:.*\/d\/a-1=s300$/],
  ['/kelvora-storage/file/d/a-1/view', /kelvora-storage\/d\/a-1=s300$/],
  ['https://drive.google.com/file/d/1_gdrive_x/view', /placeholder/],
])('%s has a thumbnail', (link, thumbnail) => expect(getDriveThumbnailUrl(link)).toMatch(thumbnail))

// The first link also holds `/file/d/x`, so it shows that the link is judged before an id is
// looked for.
test.each(['javascript:alert(1)//file/d/x', 'data:text/html,<script>', '/kelvora-storage/../api/users'])(
  '%s is not opened',
  (link) => {
    expect([resolvePhotoUrl(link), getDriveThumbnailUrl(link)]).toEqual(['', undefined])
  },
)

test("times follow the school's clock", () => {
  localStorage.setItem('active_timezone', 'Asia/Jayapura')
  // Asia/Jayapura is nine hours ahead of UTC, so 23:30 becomes 08:30 on the next day. A bare clock
  // time keeps its digits and only its zone changes.
  expect(['07:30 WIB', '2026-01-04T23:30:00Z', 'WIB'].map(formatClockWithZone)).toEqual(['07:30 WIT', '08:30 WIT', '-'])
  expect(formatMoment('2026-01-04T23:30:00Z')).toBe('5 Januari 2026, 08:30')
})
