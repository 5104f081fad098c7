/*
 * Checks that a burst of refreshes during an unanswered read leads to just one further read, whose
 * answer is the one that stays.
 */
import { QueryObserver } from '@tanstack/react-query'
import { waitFor } from '@testing-library/react'
import { expect, onTestFinished, test } from 'vitest'

import { cache } from '@/core/cache'

import { ratQueries, refreshMeeting } from './queries'

test('ballots during a slow read are read after it, so that its late answer cannot overwrite them', async () => {
  const answers: ((tally: number) => void)[] = []
  const queryFn = () => new Promise<number>((resolve) => answers.push(resolve))
  const screen = new QueryObserver(cache, {
    queryKey: ['coop-rat', ...ratQueries.detail('slow').queryKey.slice(1)],
    queryFn,
  })
  onTestFinished(screen.subscribe(() => {}))

  // Awaiting a resolved promise lets pending microtasks run between ballots, so the 300 refreshes
  // do not all fall into one synchronous run.
  for (let ballot = 0; ballot < 300; ballot++) {
    refreshMeeting('slow', 'RAT_BALLOT_CAST')
    await Promise.resolve()
  }
  expect(answers).toHaveLength(1)
  answers[0]!(0)
  await waitFor(() => expect(answers).toHaveLength(2))
  answers[1]!(300)
  await waitFor(() => expect(screen.getCurrentResult()).toMatchObject({ data: 300, isFetching: false }))
})
