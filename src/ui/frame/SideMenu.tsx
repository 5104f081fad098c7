import clsx from 'clsx'
import type { ReactNode } from 'react'

/** The one menu beside a page: that of its module, or of the desk on screen. */
export const SideMenu = ({ isRail = false, children }: { isRail?: boolean; children: ReactNode }) => (
  <aside
    className={clsx(
      'sticky top-[calc(4.5rem+var(--news))] flex h-[calc(100dvh-7.5rem)] shrink-0 flex-col gap-2 self-start rounded-lg border bg-surface p-2 print:hidden',
      isRail ? 'w-16' : 'w-64',
    )}
  >
    {children}
  </aside>
)

/** An entry in it, whose current one is marked by `aria-current="page"`. */
export const menuEntry =
  'flex h-control items-center gap-2.5 rounded-md px-2 text-base hover:bg-hover aria-[current=page]:bg-work-soft aria-[current=page]:font-semibold aria-[current=page]:text-work-ink'
