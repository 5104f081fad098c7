/*
 * Checks the risk badge, the chart's tooltip and the figures of the report. The first two tests
 * render components directly with made-up points; the last opens the app and queues one answer for
 * the chosen student's trend.
 */
import { cleanup, render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { answerOnce, openApp } from '@tests/app'
import { choose } from '@tests/screen'
import { afterEach, expect, test } from 'vitest'

import { cache } from '@/core/cache'
import { siswaListQuery } from '@/students/identity/queries'
import { siswaLabel } from '@/students/rules'

import { RiskTooltip, RiskTrendChart } from './RiskTrendChart'
import type { RiskPoint } from './rules'

// Unmounts what a test rendered, so that the next one's queries don't find it.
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

test.each([
  ['HIGH', 'danger'],
  ['MEDIUM', 'warning'],
  ['LOW', 'success'],
  [undefined, 'success'],
])('the level %s is marked as %s', (risk_level, colour) => {
  render(<RiskTooltip point={point({ risk_level })} />)
  // A missing level is written as LOW, so the last row expects "LOW (40)".
  expect(screen.getByText(`${risk_level ?? 'LOW'} (40)`).className).toContain(colour)
  expect(screen.queryByText('Kejadian Linimasa:')).toBeNull()
})

test('a point tells what happened then, and nothing while none is looked at', async () => {
  const user = userEvent.setup()
  const events = [{ type: 'CASE_CLOSE', title: 'Kasus selesai' }]
  render(<RiskTrendChart points={[point(), point({ date: '2026-12-12', events })]} />)
  expect(screen.queryByRole('tooltip')).toBeNull()
  await user.hover(screen.getByRole('button', { name: /^12 Des 2026/ }))
  // CASE_CLOSE has no colour of its own and gets red from its CASE prefix. The dot stands just
  // before the title.
  expect(screen.getByText('Kasus selesai').previousElementSibling?.className).toContain('red')
  // getByText throws when nothing matches, so this line is itself a check.
  screen.getByText('-5')
})

test('the report shows how the chosen student stands now', async () => {
  await openApp('/dashboard?tab=bpbk&subtab=laporan', 'bpbk@sekolah.test')
  // The same query as the select's first one, so the second row is among its options.
  const { rows } = await cache.fetchQuery(siswaListQuery({ limit: 20 }))
  // The two snapshots differ in each figure checked below, which shows that the last one is used.
  const snapshots = [point(), point({ date: '2026-12-12', violations_score: 60, alpa_count: 7, active_cases: 3 })]
  const data = { snapshots, events: [] }
  answerOnce('get', `/bpbk/reports/student-risk-trend/${rows[1]!.id}`, { status: 200, body: { success: true, data } })
  await choose('Siswa', siswaLabel(rows[1]!))
  const figure = async (title: string) =>
    (await screen.findByText(title)).parentElement!.nextElementSibling!.textContent
  expect(await figure('Poin Pelanggaran')).toBe('60')
  expect(await figure('Alpa (30 Hari)')).toBe('7x')
  expect(await figure('Kasus Aktif')).toBe('3')
})
