/*
 * Offers a chip that shows whether it is on, and the list change that goes with it.
 */
import type { ReactNode } from 'react'

import { AppButton } from './AppButton'

/**
 * Leaves `items` untouched and returns a new array, with an added item at the end.
 */
export const toggled = <Item,>(items: Item[], item: Item) =>
  items.includes(item) ? items.filter((other) => other !== item) : [...items, item]

type Props = { isOn: boolean; onClick: () => void; disabled?: boolean; title?: string; children: ReactNode }

/** One of several classes or majors that may be chosen together. */
export const Chip = ({ isOn, children, ...button }: Props) => (
  <AppButton size="sm" variant={isOn ? 'ecosystemSubtle' : 'outline'} aria-pressed={isOn} {...button}>
    {isOn && <span aria-hidden>✓</span>}
    {children}
  </AppButton>
)
