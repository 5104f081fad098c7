/*
 * Checks which links may be opened, and how typed phone numbers become digits and then chat links.
 */
import { expect, test } from 'vitest'

import { buildWaChatLink, isSafeLink, toWaLinkDigits } from './links'

// The storage folder must open the path, after one slash at most, so `//lain.test/uploads/a`
// fails; `%2e.` counts as two dots that climb out of it.
test.each([
  ['https://drive.test/cv?id=1', true],
  [' HTTP://10.0.0.2/cv.pdf', true],
  ['/uploads/cv.pdf', true],
  ['kelvora-storage/storage/foto 1.png', true],
  ['javascript:alert(1)//https://a.test', false],
  ['data:text/html,<script>', false],
  ['//lain.test/uploads/a', false],
  ['/uploads/%2e./auth/logout', false],
  ['https://', false],
  [null, false],
])('the link %o is safe: %s', (link, isSafe) => {
  expect(isSafeLink(link)).toBe(isSafe)
})

// Two numbers in one field make 24 digits, above the limit of 15, so the first is taken. `0812345`
// becomes `62812345`, one digit short of the nine required.
test.each([
  ['0812-3456-789', '628123456789'],
  ['812 3456 789', '628123456789'],
  ['+62 812-3456-789', '628123456789'],
  ['+62 (0)812-3456-789', '628123456789'],
  ['+60 12-345 6789', '60123456789'],
  ['+852 9123 4567', '+85291234567'],
  ['(+852) 9123 4567', '+85291234567'],
  ['(+62) 812-3456-789', '628123456789'],
  ['+812-3456-7890', '6281234567890'],
  ['+857-1111-2222', '6285711112222'],
  ['0812-3456-7890 / 0857 1111 2222', '6281234567890'],
  ['0812345', undefined],
  ['120363041234567890@g.us', undefined],
  [null, undefined],
])('the number %o is reached as %o', (phone, digits) => {
  expect(toWaLinkDigits(phone)).toBe(digits)
})

test('a chat link carries its text whole, or none', () => {
  expect(buildWaChatLink('08123456789', ' A & B\n#1 ')).toBe('https://wa.me/628123456789?text=A%20%26%20B%0A%231')
  expect(buildWaChatLink('628123456789', ' ')).toBe('https://wa.me/628123456789')
  // The plus must survive until the link is built: without it this number would get a 62 in front.
  expect(buildWaChatLink(toWaLinkDigits('+852 9123 4567')!)).toBe('https://wa.me/85291234567')
})
