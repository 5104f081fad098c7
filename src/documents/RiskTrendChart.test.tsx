/*
 * Tests the tooltip's colour for a risk level, and that hovering over a point of the chart brings
 * up its events and scores.
 */
import { cleanup, render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { afterEach, expect, test } from 'vitest'

import type { RiskPoint } from '@/student-affairs/counselling/rules'

import { RiskTooltip, RiskTrendChart } from './RiskTrendChart'

// Clears the page, so that a tooltip from one row of the table is not found by the next.
afterEach(cleanup)

const point = (more: Partial<RiskPoint> = {}): RiskPoint => ({
  date: '2026-12-05',
  risk_score: 40,
  violations_score: 45,
  achievement_score: 5,
  alpa_count: 2,
  active_cases: 1,
  ...more,
})

// A point without a level must look and read like LOW.
test.each([
  ['HIGH', 'danger'],
  ['MEDIUM', 'warning'],
  ['LOW', 'success'],
  [undefined, 'success'],
])('the level %s is marked as %s', (risk_level, colour) => {
  render(<RiskTooltip point={point({ risk_level })} />)
  expect(screen.getByText(`${risk_level ?? 'LOW'} (40)`).className).toContain(colour)
  expect(screen.queryByText('Kejadian Linimasa:')).toBeNull()
})

test('a point tells what happened then, and nothing while none is looked at', async () => {
  const user = userEvent.setup()
  const events = [{ type: 'CASE_CLOSE', title: 'Kasus selesai' }]
  render(<RiskTrendChart points={[point(), point({ date: '2026-12-12', events })]} />)
  expect(screen.queryByRole('tooltip')).toBeNull()
  await user.hover(screen.getByRole('button', { name: /^12 Des 2026/ }))
  expect(screen.getByText('Kasus selesai').previousElementSibling?.className).toContain('red')
  // The achievement score of 5 is shown as a deduction, which fits the sample point: 45 for
  // violations less 5 gives the risk score of 40.
  screen.getByText('-5')
})
