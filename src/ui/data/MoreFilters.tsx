/*
 * Hides filter fields behind one button that opens and closes a floating panel. Only whether the
 * panel is open is kept here; the count, the fields and the clearing belong to the caller. The
 * fields are mounted only while the panel is open, so their values must live outside them.
 */
import { SlidersHorizontal, X } from 'lucide-react'
import { useRef, useState, type ReactNode } from 'react'

import { AppButton } from '@/ui/controls/AppButton'
import { Floating } from '@/ui/controls/Floating'
import { Counter } from '@/ui/feedback/Badge'

type Props = {
  /** How many of them narrow the list. */
  count: number
  /**
   * Does not close the panel. Its button is disabled once `count` is 0.
   */
  onClear: () => void
  /** Labelled fields. */
  children: ReactNode
}

/** Filters that a toolbar has no room for. The button tells how many are in use. */
export function MoreFilters({ count, onClear, children }: Props) {
  const [isOpen, open] = useState(false)
  // Sits on the span around the button, which serves as the panel's anchor and also places the
  // counter at its corner.
  const button = useRef<HTMLSpanElement>(null)
  return (
    <span ref={button} className="relative">
      <AppButton
        variant="outline"
        className="max-sm:w-control max-sm:px-0"
        aria-label={count ? `Saringan, ${count} dipakai` : 'Saringan'}
        aria-haspopup="dialog"
        aria-expanded={isOpen}
        onClick={() => open(!isOpen)}
      >
        <SlidersHorizontal aria-hidden /> <span className="max-sm:hidden">Saringan</span>
      </AppButton>
      {count > 0 && <Counter className="absolute -top-1.5 -right-1.5 bg-pick">{count}</Counter>}
      {isOpen && (
        <Floating
          anchor={button}
          role="dialog"
          aria-label="Saringan"
          className="grid w-80 gap-3 p-4 *:w-full!"
          onClose={() => open(false)}
        >
          {children}
          <AppButton variant="ghost" size="sm" disabled={!count} onClick={onClear}>
            <X aria-hidden /> Hapus saringan
          </AppButton>
        </Floating>
      )}
    </span>
  )
}
