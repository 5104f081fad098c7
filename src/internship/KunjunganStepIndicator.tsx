/*
 * Draws the steps of a wizard as a row of circles joined by lines, from its props alone. Each
 * step's id is compared with currentStep to make it done, current or still ahead, which sets its
 * colours and icon. Its place in the list decides whether a line leads on to a next step.
 */
import clsx from 'clsx'
import { Check, type LucideIcon } from 'lucide-react'

/**
 * The id is also the React key, so it must be unique within the list.
 */
type Step = { id: number; label: string; icon: LucideIcon }

/** The steps of a wizard, whose ids rise from 1. */
export const KunjunganStepIndicator = ({ steps, currentStep }: { steps: readonly Step[]; currentStep: number }) => (
  <ol className="flex">
    {steps.map(({ id, label, icon: Icon }, place) => {
      // With currentStep at 2, step 1 is done, step 2 is current and step 3 is neither. A
      // currentStep above the last id shows every step as done.
      const isDone = id < currentStep
      const isCurrent = id === currentStep
      return (
        <li
          key={id}
          aria-current={isCurrent ? 'step' : undefined}
          className={clsx(
            'relative grid flex-1 justify-items-center gap-1',
            isDone ? 'text-success-ink' : isCurrent ? 'text-indigo-ink' : 'text-muted',
          )}
        >
          {place < steps.length - 1 && (
            <span className={clsx('absolute top-4 left-1/2 h-0.5 w-full', isDone ? 'bg-success' : 'bg-line')} />
          )}
          <span
            className={clsx(
              'relative grid size-8 place-items-center rounded-full',
              isDone
                ? 'bg-success text-on-status'
                : isCurrent
                  ? 'scale-110 bg-indigo-solid text-white shadow-pop'
                  : 'border bg-surface',
            )}
          >
            {isDone ? <Check aria-hidden size={15} /> : <Icon aria-hidden size={15} />}
          </span>
          <span className="text-2xs font-semibold whitespace-nowrap uppercase max-sm:text-[0.5625rem]">{label}</span>
        </li>
      )
    })}
  </ol>
)
