/*
 * Shows the outcome of a vote in two layouts and the state of a voting session as a badge. Both
 * lists take their options from resultsOf and keep the order it returns, so the place in that
 * order is what gets numbered or labelled. The components hold no state and follow the session
 * they are given.
 */
import clsx from 'clsx'
import { CircleCheck } from 'lucide-react'

import { percentText } from '@/core/percent'
import { Badge } from '@/ui/feedback/Badge'
import { Progress } from '@/ui/feedback/Progress'

import { resultsOf, votingOptionLabel, type RatVotingSession, type RatVotingStatus } from './rules'

/**
 * bg-none clears a background image, which would otherwise paint over the plain colour chosen
 * here.
 */
const bar = (isLeading: boolean) => clsx('bg-none', isLeading ? 'bg-success' : 'bg-line-strong')

/** The tally for the board, and in large letters for the hall. */
export const VoteResults = ({ session, isLarge }: { session: RatVotingSession; isLarge?: boolean }) => (
  <ol className={clsx('grid grid-cols-1', isLarge ? 'gap-6 text-xl lg:text-3xl' : 'gap-3')}>
    {resultsOf(session.options, session.totalVotes).map(({ id, title, voteCount, percentage, isLeading }, place) => (
      <li key={id} className="grid grid-cols-1 gap-1">
        <p className="flex flex-wrap items-center gap-x-3">
          <span className="text-muted">#{place + 1}</span>
          <b className="min-w-0 font-semibold wrap-break-word">{title}</b>
          {isLeading && (
            <Badge variant="success" className={clsx(isLarge && 'lg:text-xl')}>
              👑 Terdepan
            </Badge>
          )}
          <span className="ml-auto tabular-nums">{voteCount} Suara</span>
          <b className="tabular-nums">{percentText(percentage)}</b>
        </p>
        <Progress
          aria-label={title}
          value={percentage}
          className={clsx(isLarge && 'h-6')}
          indicatorClassName={bar(isLeading)}
        />
      </li>
    ))}
  </ol>
)

/**
 * Passes resultsOf no total, whereas VoteResults hands it session.totalVotes. The leading option
 * is marked by colour and by an icon with a spoken label, so it does not depend on seeing the
 * colour.
 */
export const MemberVoteResults = ({ session }: { session: RatVotingSession }) => (
  <ol className="grid grid-cols-1 gap-2">
    {resultsOf(session.options).map((option, place) => (
      <li
        key={option.id}
        className={clsx(
          'flex items-center gap-2 rounded-md border px-3 py-2',
          option.isLeading && 'border-success-line bg-success-soft',
        )}
      >
        {option.isLeading && (
          <CircleCheck role="img" aria-label="Terdepan" className="size-4 shrink-0 text-success-ink" />
        )}
        <div className="min-w-0 grow wrap-break-word">
          <p className="font-medium">{votingOptionLabel(option, place)}</p>
          <p className="text-sm text-muted">{option.description}</p>
        </div>
        <span className="whitespace-nowrap">{option.voteCount} suara</span>
        <b>{percentText(option.percentage)}</b>
      </li>
    ))}
  </ol>
)

export function VoteStatus({ status }: { status: RatVotingStatus }) {
  if (status === 'ACTIVE') return <Badge variant="warning">Sedang Berlangsung</Badge>
  // Any status other than ACTIVE and CLOSED reads as not yet opened, so a status added to the type
  // would show that way until it gets its own case.
  return <Badge>{status === 'CLOSED' ? 'Ditutup' : 'Belum Dibuka'}</Badge>
}
