/*
 * Draws the bar above the questions, with subject, student, progress, violations, the state of the
 * answers and the time left. The bar subscribes to a chosen set of store fields, and the clock is
 * a component of its own with its own subscription. A tick therefore redraws the clock and leaves
 * the rest alone.
 */
import clsx from 'clsx'
import { CloudAlert, CloudCheck, CloudUpload, Timer, WifiOff, type LucideIcon } from 'lucide-react'
import { useStore } from 'zustand'
import { useShallow } from 'zustand/react/shallow'

import { useAuthStore } from '@/core/session'
import { Badge } from '@/ui/feedback/Badge'

import type { ExamRoom } from './engine'
import type { SyncStatus } from './roomState'
import { countAnswers, formatCountdown, sessionTitle } from './rules'

/**
 * Icon, words and colour for each sync status. The `satisfies` check turns a status without an
 * entry into a type error, while each entry keeps its tuple type for the destructuring below.
 */
const statuses = {
  synced: [CloudCheck, 'Tersimpan', 'text-muted'],
  syncing: [CloudUpload, 'Mengirim…', 'text-muted'],
  offline: [WifiOff, 'Offline, aman di perangkat', 'text-warning-ink'],
  error: [CloudAlert, 'Belum terkirim', 'text-danger-ink'],
} satisfies Record<SyncStatus, [LucideIcon, string, string]>

export function ExamBar({ room }: { room: ExamRoom }) {
  // The selector builds a new object on each call, so without the shallow comparison each store
  // change would count as a new value and redraw the bar. Adding secondsLeft to this list would
  // bring back a redraw on each tick.
  const { session, sync, isOnline, answers, questions, violations, violationLimit } = useStore(
    room.state,
    useShallow((state) => ({
      session: state.session,
      sync: state.sync,
      isOnline: state.isOnline,
      answers: state.answers,
      questions: state.questions,
      violations: state.violations,
      violationLimit: state.violationLimit,
    })),
  )
  const name = useAuthStore(({ user }) => user?.full_name)
  // A lost connection overrules the sync status: with isOnline false, even 'synced' or 'syncing'
  // is shown as offline.
  const [Icon, status, colour] = statuses[isOnline ? sync : 'offline']
  // With 12 answered and 2 doubtful out of 40 the line reads "12/40 terjawab · 2 ragu"; at 0
  // doubtful the second part is left out.
  const { answered, doubtful } = countAnswers(answers)
  return (
    <header className="sticky top-0 z-10 border-b bg-surface">
      <div className="mx-auto grid max-w-6xl grid-cols-[minmax(0,1fr)_auto] items-center gap-x-3 gap-y-1 px-gutter py-2">
        <div>
          <h1 className="truncate text-lg font-semibold">{session?.mapel || 'Ujian'}</h1>
          <p className="truncate text-xs text-muted">{[name, sessionTitle(session!)].filter(Boolean).join(' · ')}</p>
        </div>
        <Countdown room={room} />
        <div className="col-span-2 flex flex-wrap items-center gap-x-2 text-xs text-muted">
          <span>
            {answered}/{questions.length} terjawab{doubtful > 0 && ` · ${doubtful} ragu`}
          </span>
          {violations > 0 && (
            <Badge variant="danger">
              Pelanggaran {violations}/{violationLimit}
            </Badge>
          )}
          <span className={clsx('ml-auto flex items-center gap-1', colour)}>
            <Icon className="size-4" aria-hidden /> {status}
          </span>
        </div>
      </div>
    </header>
  )
}

/** All that a tick of the clock draws again. */
function Countdown({ room }: { room: ExamRoom }) {
  // The colour turns at five minutes: 301 seconds is still neutral, 300 is already red.
  const secondsLeft = useStore(room.state, (state) => state.secondsLeft)
  return (
    <p
      role="timer"
      aria-label="Sisa waktu"
      className={clsx(
        'flex items-center gap-1.5 rounded-md px-2.5 py-1 text-xl font-semibold tabular-nums',
        secondsLeft <= 300 ? 'bg-danger-soft text-danger-ink' : 'bg-neutral-soft',
      )}
    >
      <Timer className="size-5" aria-hidden /> {formatCountdown(secondsLeft)}
    </p>
  )
}
