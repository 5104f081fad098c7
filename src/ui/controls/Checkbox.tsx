/*
 * Draws a checkbox as a button with the checkbox role. The box keeps no state: a click only
 * reports the wanted value, and the mark changes when the caller passes a new `checked`. A label
 * given here is tied to the box by id, otherwise the name can come from a surrounding FieldFrame.
 */
import { Check, Minus } from 'lucide-react'
import { useId, type ComponentProps, type ReactNode } from 'react'

import { mergeClassNames } from '@/ui/theme/classNames'

import { useFieldTies } from './FieldFrame'

export type Checked = boolean | 'indeterminate'

type Props = Omit<ComponentProps<'button'>, 'onChange'> & {
  /** `indeterminate`: some of what the box stands for is chosen. */
  checked?: Checked
  /**
   * Hears true from an empty or an indeterminate box, and false from a checked one.
   */
  onCheckedChange?: (checked: boolean) => void
  /** Called when there is no `onCheckedChange`. */
  onChange?: (checked: boolean) => void
  label?: ReactNode
}

/** A box with three states, all of them the caller's. */
export function Checkbox({ checked = false, onCheckedChange, onChange, label, className, ...button }: Props) {
  const ownId = useId()
  // Without a label no id is made up, because useFieldTies takes an id as a sign that the control
  // is named and would then leave out the frame's label.
  const id = button.id ?? (label ? ownId : undefined)
  const ties = useFieldTies({ ...button, id })
  const report = onCheckedChange ?? onChange
  const box = (
    <button
      type="button"
      role="checkbox"
      aria-checked={checked === 'indeterminate' ? 'mixed' : checked}
      onClick={() => report?.(checked !== true)}
      {...button}
      {...ties}
      className={mergeClassNames(
        'target grid size-4.5 shrink-0 place-items-center rounded-sm border text-on-work disabled:opacity-50',
        checked ? 'border-pick bg-pick' : 'border-line-strong bg-surface',
        className,
      )}
    >
      {checked === 'indeterminate' && <Minus size={14} strokeWidth={3} aria-hidden />}
      {checked === true && <Check size={14} strokeWidth={3} aria-hidden />}
    </button>
  )
  if (!label) return box
  return (
    <span className="flex min-h-control items-center gap-2.5">
      {box}
      <label htmlFor={id} className="text-base">
        {label}
      </label>
    </span>
  )
}
