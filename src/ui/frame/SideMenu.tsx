import clsx from 'clsx'
import { ChevronsLeft, ChevronsRight } from 'lucide-react'
import type { ReactNode } from 'react'
import { create } from 'zustand'

import { useIsPhoneFrame } from '@/core/breakpoints'
import { recall, remember } from '@/core/storage'
import { AppButton } from '@/ui/controls/AppButton'
import { Skeleton } from '@/ui/feedback/Skeleton'

const FOLDED = 'kelvora_sidebar_collapsed'

/** Whether the menu beside the page is a narrow rail of icons, on every page and at the next visit. */
export const useFoldedMenu = create<{ isFolded: boolean; toggle: () => void }>()((set, get) => ({
  isFolded: recall(FOLDED) === true,
  toggle() {
    const isFolded = !get().isFolded
    remember(FOLDED, isFolded)
    set({ isFolded })
  },
}))

/** The one menu beside a page: that of its module, or of the desk on screen. */
export function SideMenu({ children }: { children: ReactNode }) {
  const { isFolded, toggle } = useFoldedMenu()
  const label = isFolded ? 'Lebarkan Sidebar' : 'Ciutkan Sidebar'
  return (
    <aside
      className={clsx(
        'sticky top-[calc(4.5rem+var(--news))] flex h-[calc(100dvh-7.5rem-var(--news))] shrink-0 flex-col gap-2 self-start rounded-lg border bg-surface p-2 print:hidden',
        isFolded ? 'w-16' : 'w-64',
      )}
    >
      <div className="flex min-h-0 grow flex-col gap-2">{children}</div>
      <AppButton
        variant="ghost"
        title={label}
        aria-label={isFolded ? label : undefined}
        className={clsx('font-normal', isFolded ? 'px-0' : 'justify-start px-2.5')}
        onClick={toggle}
      >
        {isFolded ? <ChevronsRight aria-hidden /> : <ChevronsLeft aria-hidden />}
        {!isFolded && label}
      </AppButton>
    </aside>
  )
}

type AwaitedProps = { hasTabs?: boolean; hasMenu: boolean; children: ReactNode }

/** While a desk is being loaded: what will stand around it has its place from the first moment. */
export const AwaitedDesk = ({ hasTabs, hasMenu, children }: AwaitedProps) =>
  useIsPhoneFrame() ? (
    children
  ) : (
    <div className={clsx(hasTabs && '-mt-4')}>
      {hasTabs && <div className="mr-[calc(-1rem-var(--beside))] mb-4 -ml-4 h-10.25 border-b bg-surface" />}
      <div className="flex items-start gap-4">
        {hasMenu && (
          <SideMenu>
            {Array.from({ length: 8 }, (_, i) => (
              <Skeleton key={i} className="h-6 shrink-0" />
            ))}
          </SideMenu>
        )}
        <div className="min-w-0 grow">{children}</div>
      </div>
    </div>
  )

/** An entry in it, whose current one is marked by `aria-current="page"`. */
export const menuEntry =
  'flex h-control items-center gap-2.5 rounded-md px-2 text-base hover:bg-hover aria-[current=page]:bg-work-soft aria-[current=page]:font-semibold aria-[current=page]:text-work-ink'

/** For the current entry's `ref`. A long menu scrolls, and a link from elsewhere may lead to its last entry. */
export function reveal(entry: HTMLElement | null) {
  entry?.scrollIntoView({ block: 'nearest' })
}
