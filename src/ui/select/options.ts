import type { CSSProperties } from 'react'

import { withPlainQuotes } from '@/core/format'
import { mentionsAsTyped } from '@/core/search'

/** One entry of a list to choose from. */
export type SelectOption<Value extends string | number = string | number> = {
  value: Value
  label: string | number | { name?: string }
  disabled?: boolean
  /** A heading over the entries below it, not a choice. */
  isGroupHeader?: boolean
  /** Colour of a dot before the label. */
  statusDotClass?: string
  rightBadge?: string
  rightBadgeClass?: string
  /** Colour of the text once it is chosen. */
  warna?: string
  /** The record that the entry stands for. */
  raw?: unknown
}

export function labelText({ label, value }: SelectOption): string {
  const text = typeof label === 'object' ? label?.name : label
  return String(text ?? value ?? '')
}

const same = (one: unknown, other: unknown) => String(one).toLowerCase() === String(other).toLowerCase()

/** Old records name their choice by its label instead of its value. */
export const chosenOf = <Option extends SelectOption>(options: Option[], value: unknown) =>
  value === '' || value === null || value === undefined
    ? undefined
    : options.find((option) => !option.isGroupHeader && (same(option.value, value) || same(labelText(option), value)))

/** Keeps what contains the text, and the headings that still have something below them. */
export function matching<Option extends SelectOption>(options: Option[], text: string): Option[] {
  if (!text) return options
  let heading: Option | undefined
  return options.flatMap((option) => {
    if (option.isGroupHeader) {
      heading = option
      return []
    }
    if (!mentionsAsTyped(text, labelText(option))) return []
    const found = heading ? [heading, option] : [option]
    heading = undefined
    return found
  })
}

/** The one that a typed text leaves no doubt about: its whole name, or all that is found. */
export function namedBy<Option extends SelectOption>(text: string, found: Option[]) {
  const wanted = withPlainQuotes(text).trim().toLowerCase()
  const choices = wanted ? found.filter(({ isGroupHeader, disabled }) => !isGroupHeader && !disabled) : []
  const named = choices.filter((option) => {
    const label = labelText(option).toLowerCase()
    return label === wanted || label.startsWith(`${wanted} (`)
  })
  return named.length === 1 ? named[0] : choices.length === 1 ? choices[0] : undefined
}

type View = {
  width: number
  height: number
  /** Less than the height while a phone's keyboard is open. */ visible: number
}

/** Where the list stands: below its field or above it, and never cut off at the side. */
export function placeList(
  field: Pick<DOMRect, 'top' | 'bottom' | 'left' | 'right' | 'width'>,
  count: number,
  view: View,
) {
  const estimate = Math.min(320, count * 38 + 50)
  const below = view.visible - field.bottom
  const isAbove = below < estimate && field.top > below
  const isRight = field.left + 360 > view.width - 16
  // A phone's list takes the whole width, however narrow its field.
  const edge = Math.max(16, Math.min(isRight ? view.width - field.right : field.left, view.width - 356))
  const maxWidth = Math.min(580, view.width - edge - 16)
  return {
    [isRight ? 'right' : 'left']: edge,
    [isAbove ? 'bottom' : 'top']: (isAbove ? view.height - field.top : field.bottom) + 4,
    minWidth: Math.min(Math.max(field.width, 340), maxWidth),
    maxWidth,
    maxHeight: Math.min(300, (isAbove ? field.top : below) - 8),
  } satisfies CSSProperties
}
