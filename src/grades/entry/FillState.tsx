/*
 * Draws how far a grading task is filled, as a dot, a chip or figures with a bar. Dot and bar take
 * their colour from one table keyed by status, while the chip takes tone and wording from
 * FILL_STATUS.
 */
import clsx from 'clsx'

import { fillPercentage, type FillStatus, type GradeFillTask } from '@/grades/rules'
import { Badge } from '@/ui/feedback/Badge'

import { FILL_STATUS } from './rules'

/**
 * A status added to FillStatus without a colour here fails to compile.
 */
const fills = { completed: 'bg-success', partial: 'bg-warning', empty: 'bg-danger' } satisfies Record<
  FillStatus,
  string
>

/**
 * Pulses for `partial` alone, and not for those who ask their system for less motion.
 */
export const FillDot = ({ status }: { status: FillStatus }) => (
  <span
    className={clsx('size-2 shrink-0 rounded-full', fills[status], status === 'partial' && 'motion-safe:animate-pulse')}
  />
)

export const FillChip = ({ status, wording = 'long' }: { status: FillStatus; wording?: 'short' | 'long' }) => (
  <Badge variant={FILL_STATUS[status].tone}>
    <FillDot status={status} /> {FILL_STATUS[status][wording]}
  </Badge>
)

/** Beside the figures that it draws, which say the same to those who cannot see it. */
const FillBar = ({ task }: { task: GradeFillTask }) => (
  <div aria-hidden className="mt-1 h-1.5 overflow-clip rounded-full bg-neutral-soft">
    <div className={clsx('h-full', fills[task.status])} style={{ width: `${fillPercentage(task)}%` }} />
  </div>
)

/**
 * Figure and bar width both come from fillPercentage, so they cannot disagree.
 */
export const FillProgress = ({ task }: { task: GradeFillTask }) => (
  <div className="min-w-32 text-sm">
    <div className="flex justify-between gap-2">
      <span>
        {task.siswa_terisi}/{task.total_siswa} Siswa
      </span>
      <span className="font-semibold">{fillPercentage(task)}%</span>
    </div>
    <FillBar task={task} />
  </div>
)
