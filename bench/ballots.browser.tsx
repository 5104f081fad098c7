import { useQuery } from '@tanstack/react-query'

import { ratQueries, refreshMeeting } from '@/cooperative/meeting/queries'

import { show } from './harness/browser.ts'
import type { Benchmark } from './harness/measure.ts'

// A minute passes in a second and a half, so an answer takes what would be two seconds on the hall's network.
const BALLOTS = 300
const [BETWEEN_BALLOTS, ANSWER] = [5, 50]

const pause = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds))

let [cast, underWay, most] = [0, 0, 0]
async function slowFetch() {
  const data = { id: 'rat', votingSessions: [{ id: 'vote', options: [{ id: 'yes', voteCount: cast }] }] }
  most = Math.max(most, ++underWay)
  await pause(ANSWER)
  underWay--
  return Response.json({ success: true, data })
}

const Tally = () => <output>{useQuery(ratQueries.detail('rat')).data?.votingSessions[0]?.totalVotes}</output>

/** Until the page and the projector over it both show the last ballot. */
const voting = (isAnnounced: (ballot: number) => boolean) => async () => {
  window.fetch = slowFetch
  await show(
    <>
      <Tally />
      <Tally />
    </>,
  )
  return async () => {
    for (let ballot = 1; ballot <= BALLOTS; ballot++) {
      cast++
      if (isAnnounced(ballot)) refreshMeeting('rat', 'RAT_BALLOT_CAST')
      await pause(BETWEEN_BALLOTS)
    }
    while ([...document.querySelectorAll('output')].some(({ value }) => Number(value) !== cast)) await pause(1)
    if (most > 1) throw new Error(`${most} reads of the tally were under way at once.`)
  }
}

export default {
  title: '300 ballots in a minute, with one read of the tally under way at a time',
  goal: 1.2,
  against: 'one read after the last ballot',
  runs: 1,
  ours: voting(() => true),
  reference: voting((ballot) => ballot === BALLOTS),
} satisfies Benchmark
