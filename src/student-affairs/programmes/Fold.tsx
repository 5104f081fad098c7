/*
 * A button head that shows or hides the content below it, with the open state kept locally.
 */
import clsx from 'clsx'
import { ChevronDown } from 'lucide-react'
import { useState, type ReactNode } from 'react'

type Props = { head: ReactNode; startsOpen?: boolean; children: ReactNode }

/** One of several blocks in a card, opened and closed by its head. */
export function Fold({ head, startsOpen = false, children }: Props) {
  // The prop only sets the first state, and later changes to it are ignored. Closed content is
  // unmounted, so it loses its own state and is missing from a printout.
  const [isOpen, setOpen] = useState(startsOpen)
  return (
    <div className="not-last:border-b">
      <button
        type="button"
        aria-expanded={isOpen}
        className="flex min-h-row w-full break-after-avoid items-center gap-2 px-4 py-2 text-left hover:bg-hover"
        onClick={() => setOpen(!isOpen)}
      >
        {head}
        <ChevronDown aria-hidden className={clsx('size-4 shrink-0 text-muted print:hidden', isOpen && 'rotate-180')} />
      </button>
      {isOpen && children}
    </div>
  )
}
