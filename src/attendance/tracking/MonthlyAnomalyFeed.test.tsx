/*
 * Checks that an empty month shows the notice for missing data, although the feed opens on its
 * anomaly filter.
 */
import { render, screen } from '@testing-library/react'
import { expect, test } from 'vitest'

import MonthlyAnomalyFeed from './MonthlyAnomalyFeed'

test('a month without any record does not call the student punctual', () => {
  render(<MonthlyAnomalyFeed details={[]} />)
  screen.getByText('Tidak Ada Data Presensi')
  expect(screen.queryByText(/hadir tepat waktu/)).toBeNull()
})
