import type { ComponentProps } from 'react'

/** The round button that takes a picture. */
export const Shutter = (props: Omit<ComponentProps<'button'>, 'className'>) => (
  <button
    type="button"
    aria-label="Ambil foto"
    {...props}
    className="size-16 rounded-full border-4 border-white bg-work ring-2 ring-black/40 active:scale-95 disabled:opacity-50"
  />
)
