/*
 * Checks that textIn restores raised and lowered signs by matching the plain text of a clipboard
 * with its HTML.
 */
import { expect, test } from 'vitest'

import { textIn } from './shiftedText'

// The slash has no raised sign, so 1/2 becomes ^(1/2). An equation missing from the HTML stays as
// in the plain text.
test.each([
  ['23 × 22 = ....', '<p>2<sup>3</sup> × 2<span><sup>2</sup></span> = ....</p>', '2³ × 2² = ....'],
  [
    '1.\tMassa H2O\nA.\t10-3 kg',
    '<ol><li>Massa H<sub>2</sub>O</li></ol><li>10<sup>-3</sup> kg',
    '1.\tMassa H₂O\nA.\t10⁻³ kg',
  ],
  ['x2 + 41/2', 'x<span style="vertical-align:super">2</span> + 4<sup>1/2</sup>', 'x² + 4^(1/2)'],
  [
    'Akar x=(-b±√(b^2-4ac))/2a adalah\nLuas 5 cm2',
    '<p>Akar <img> adalah</p><p>Luas 5 cm<sup>2</sup></p>',
    'Akar x=(-b±√(b^2-4ac))/2a adalah\nLuas 5 cm²',
  ],
  ['Harga 25', '<p>Harga 25</p>', 'Harga 25'],
])('%j is pasted as it was copied', (plain, html, wanted) => {
  expect(textIn({ getData: (type) => (type === 'text/html' ? html : plain) })).toBe(wanted)
})
