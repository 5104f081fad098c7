/*
 * Shows the five setup steps as a row of buttons and lets the user move between them. It holds no
 * state: the caller owns the current step and says through obstacleOf why another one is still
 * closed. A closed step is dimmed but stays clickable, because the click is what shows the reason
 * as a toast.
 */
import clsx from 'clsx'
import { Check } from 'lucide-react'
import toast from 'react-hot-toast'

/**
 * The order is the numbering: the title at index 0 is step 1, which is why the line for narrow
 * screens reads titles[step - 1].
 */
const titles = [
  'Mode Operasional',
  'Bagan Akun (COA)',
  'Saldo Awal Neraca',
  'Sub-Ledger Anggota',
  'Aktivasi Konsolidasi',
]

type Props = { step: number; onStep: (step: number) => void; obstacleOf: (step: number) => string | undefined }

export const StepBar = ({ step, onStep, obstacleOf }: Props) => (
  <nav aria-label="Langkah setup" className="mb-4">
    <ol className="flex items-center gap-1">
      {titles.map((title, place) => {
        const number = place + 1
        const isCurrent = number === step
        // The current step is not checked, so it is never dimmed and a click on it calls onStep
        // again. The tick further down depends on position alone: at step 3, steps 1 and 2 have
        // it.
        const obstacle = isCurrent ? undefined : obstacleOf(number)
        return (
          <li
            key={title}
            className="flex items-center gap-1 not-first:grow not-first:before:h-px not-first:before:grow not-first:before:bg-line-strong"
          >
            <button
              type="button"
              aria-current={isCurrent && 'step'}
              title={obstacle && 'Selesaikan langkah sebelumnya terlebih dahulu'}
              className={clsx(
                'flex items-center gap-2 rounded-md p-1.5 text-sm',
                isCurrent && 'font-semibold',
                obstacle && 'opacity-50',
              )}
              onClick={() => (obstacle ? toast.error(obstacle) : onStep(number))}
            >
              <span
                className={clsx(
                  'grid size-7 place-items-center rounded-full',
                  isCurrent ? 'bg-work text-on-work' : 'bg-neutral-soft',
                )}
              >
                {number < step ? <Check size={16} aria-hidden /> : number}
              </span>
              <span className="max-lg:sr-only">{title}</span>
            </button>
          </li>
        )
      })}
    </ol>
    <p aria-hidden className="mt-1 font-semibold lg:hidden">
      Langkah {step}: {titles[step - 1]}
    </p>
  </nav>
)
