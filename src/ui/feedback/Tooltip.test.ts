/*
 * Checks the placing of a bubble in a window of 1366 by 768: the wished side, the flip above and
 * below, the left limit, and a side placement that never flips.
 */
import { expect, test } from 'vitest'

import { placeTooltip } from './Tooltip'

const anchor = (left: number, top: number) => new DOMRect(left, top, 40, 20)

// Third row: the anchor ends at 700, which leaves 68 below, so the bubble goes above, at 680 - 8 =
// 672.
test.each([
  ['top', anchor(500, 300), { left: 520, top: 292, transform: 'translate(-50%, -100%)' }],
  ['top', anchor(500, 100), { left: 520, top: 128, transform: 'translate(-50%, 0)' }],
  ['bottom', anchor(500, 680), { left: 520, top: 672, transform: 'translate(-50%, -100%)' }],
  ['top', anchor(0, 300), { left: 160, top: 292, transform: 'translate(-50%, -100%)' }],
  ['right', anchor(500, 20), { left: 548, top: 30, transform: 'translate(0, -50%)' }],
] as const)('case %#: beside an anchor, %s', (wanted, box, place) => {
  expect(placeTooltip(wanted, box, 1366, 768)).toEqual(place)
})
