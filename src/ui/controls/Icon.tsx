import { createElement, isValidElement, type ComponentType, type ReactElement } from 'react'

type Drawable = ComponentType<{ size?: number | string; className?: string }>

/** An icon that the caller has drawn, or one to draw. */
export type IconInput = ReactElement | Drawable

const isDrawable = (icon: unknown): icon is Drawable =>
  typeof icon === 'function' || (typeof icon === 'object' && icon !== null && '$$typeof' in icon)

/** Draws an icon at a size in pixels; one that is drawn already is placed as it is. */
export function Icon({ icon, size, className }: { icon: unknown; size: number; className?: string }) {
  if (isValidElement(icon)) return icon
  return isDrawable(icon) ? createElement(icon, { size, className, 'aria-hidden': true } as object) : null
}
