/*
 * Draws the row of links by which somebody on a wide screen moves between his desks. The list of
 * tabs is cut in two: the first part stands in the row, the rest in a menu behind a button at its
 * end. Which tab is current comes from the caller, and a choice is a plain link that changes the
 * address, so the menu's being open is the only state kept here.
 */
import clsx from 'clsx'
import { ChevronDown } from 'lucide-react'
import { useRef, useState } from 'react'
import { Link } from 'react-router'

import { Floating } from '@/ui/controls/Floating'
import { Icon } from '@/ui/controls/Icon'

import type { StaffTab } from './tabs'

/** So many stand side by side; an administrator has over twenty. */
const VISIBLE = 6

type Props = { tabs: StaffTab[]; active: StaffTab }

/** The desks that somebody works at, above the page. Phones have their dock. */
export function WorkspaceTabs({ tabs, active }: Props) {
  // A menu never holds just one tab: seven stand in the row in full, while eight give six and a
  // menu of two.
  const first = tabs.slice(0, tabs.length > VISIBLE + 1 ? VISIBLE : tabs.length)
  const more = tabs.slice(first.length)
  // With the twelfth of twenty tabs active, the row shows six and then that one, so the current
  // desk is in sight. It stays in the menu, too, as `more` follows from `first` alone.
  const isElsewhere = !first.some(({ id }) => id === active.id)
  return (
    <nav aria-label="Ruang kerja" className="flex border-b bg-surface px-4 max-lg:hidden print:hidden">
      <div className="scrollbar-none flex min-w-0 overflow-x-auto">
        {[...first, ...(isElsewhere ? [active] : [])].map((tab) => (
          <Link
            key={tab.id}
            to={`/dashboard?tab=${tab.id}`}
            aria-current={tab.id === active.id ? 'page' : undefined}
            className="flex h-10 shrink-0 items-center border-b-2 border-transparent px-3 text-base text-muted hover:text-ink aria-[current=page]:border-work-mark aria-[current=page]:font-semibold aria-[current=page]:text-work-ink"
          >
            {tab.label}
          </Link>
        ))}
      </div>
      {more.length > 0 && <More tabs={more} active={active} />}
    </nav>
  )
}

/**
 * Gets only the tabs left over, so `active` may be none of them, and then no entry is marked.
 */
function More({ tabs, active }: Props) {
  const [isOpen, open] = useState(false)
  const button = useRef<HTMLButtonElement>(null)
  return (
    <>
      <button
        ref={button}
        type="button"
        aria-expanded={isOpen}
        className="flex h-10 shrink-0 items-center gap-1 px-3 text-base text-muted hover:text-ink"
        onClick={() => open(!isOpen)}
      >
        Lainnya <ChevronDown className={clsx('size-4', isOpen && 'rotate-180')} aria-hidden />
      </button>
      {isOpen && (
        <Floating
          anchor={button}
          onClose={() => open(false)}
          className="grid w-72 overflow-y-auto rounded-lg bg-raised p-1 shadow-pop"
        >
          {tabs.map(({ id, label, icon }) => (
            <Link
              key={id}
              to={`/dashboard?tab=${id}`}
              aria-current={id === active.id ? 'page' : undefined}
              className="flex h-control items-center gap-2.5 rounded-md px-2.5 hover:bg-hover aria-[current=page]:bg-work-soft aria-[current=page]:text-work-ink"
              onClick={() => open(false)}
            >
              <Icon icon={icon} size={16} /> {label}
            </Link>
          ))}
        </Floating>
      )}
    </>
  )
}
