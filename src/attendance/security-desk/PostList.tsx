/*
 * Draws the common frame and rows for the post's lists of guests and of exit permits. The frame
 * neither filters nor counts: it reports a changed search or status through onFilter, and the
 * caller sifts its own rows and passes them back as children. A row holds one state of its own,
 * whether it is unfolded, and that matters on narrow screens alone, since from the sm width up the
 * styles show everything.
 */
import clsx from 'clsx'
import { ChevronDown, Search } from 'lucide-react'
import { useState, type ReactNode } from 'react'

import { AppInput } from '@/ui/controls/AppInput'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Badge } from '@/ui/feedback/Badge'

/**
 * Owned by the caller, so a list keeps its filter as long as the caller stays mounted.
 */
type PostFilter = { search: string; status: string }

/**
 * ALL is the id of the tab that the frame puts before the caller's statuses; callers must let it
 * match every row.
 */
export const noFilter: PostFilter = { search: '', status: 'ALL' }

type Props = {
  title: string
  /** How many are still open, once that is known. */
  count?: string
  subtitle: string
  actions: ReactNode
  search: { placeholder: string; 'aria-label': string }
  /**
   * Maps the id of a status to its tab label, in the order in which the tabs appear. ALL is taken
   * by the frame.
   */
  statuses: Record<string, string>
  filter: PostFilter
  /**
   * Receives the whole filter, with the part that did not change copied over, so it can be a plain
   * state setter.
   */
  onFilter: (filter: PostFilter) => void
  children: ReactNode
}

/** The frame of the post's lists of the day: who is in, who is out. */
export const PostList = ({ title, count, subtitle, actions, search, statuses, filter, onFilter, children }: Props) => (
  <section className="card">
    <header className="flex flex-wrap items-center gap-x-4 gap-y-2 px-gutter pt-3">
      <div className="min-w-0 grow sm:basis-80">
        <div className="flex flex-wrap items-center gap-x-2">
          <h2 className="text-lg font-semibold max-sm:sr-only">{title}</h2>
          {count && <Badge variant="primary">{count}</Badge>}
        </div>
        <p className="text-sm text-muted max-lg:hidden">{subtitle}</p>
      </div>
      <div className="flex gap-2 empty:hidden">{actions}</div>
    </header>
    <div className="flex flex-wrap items-center gap-2 border-b px-gutter py-3">
      <div className="grow basis-72">
        <AppInput
          {...search}
          type="search"
          leftIcon={Search}
          value={filter.search}
          onChange={({ target }) => onFilter({ ...filter, search: target.value })}
        />
      </div>
      <TabSwitcher
        aria-label="Status"
        className="max-sm:grow"
        options={Object.entries({ ALL: 'Semua', ...statuses }).map(([id, label]) => ({ id, label }))}
        activeTab={filter.status}
        onChange={(status) => onFilter({ ...filter, status })}
      />
    </div>
    {children}
  </section>
)

/**
 * The order inside these nodes matters on a phone: while the row is folded, of several elements in
 * action or children just the first is shown. The most pressing button and the most telling line
 * must come first.
 */
type RowProps = {
  name: string
  badges: ReactNode
  /**
   * Hidden on a phone until the row is unfolded.
   */
  times: ReactNode
  action: ReactNode
  /**
   * Greys the row out; it does not remove the action, which is up to the caller.
   */
  isOver: boolean
  children: ReactNode
}

/** On a phone a row is a line or two with its first action, and a tap shows the rest. */
export function PostRow({ name, badges, times, action, isOver, children }: RowProps) {
  // Toggled by a see-through button that covers the name and its lines but not the action beside
  // them, so a tap on the action does not unfold the row.
  const [isOpen, open] = useState(false)
  return (
    <li
      className={clsx(
        'flex items-center gap-x-3 px-gutter py-1.5 sm:flex-wrap sm:gap-x-4 sm:gap-y-1 sm:py-2',
        isOpen && 'max-sm:flex-wrap',
        isOver && 'bg-sunken text-muted',
      )}
    >
      <div className="relative flex min-h-11 min-w-0 grow items-center gap-3 sm:basis-72">
        <span
          aria-hidden
          className={clsx(
            'grid size-9 shrink-0 place-items-center rounded-full font-semibold max-sm:hidden',
            isOver ? 'bg-neutral-soft' : 'bg-work-soft text-work-ink',
          )}
        >
          {name[0]?.toUpperCase()}
        </span>
        <div className="min-w-0 grow wrap-anywhere">
          <div className="flex flex-wrap items-center gap-x-2">
            <span className="font-semibold">{name}</span>
            {badges}
          </div>
          <div
            className={clsx(
              'flex-wrap gap-x-4 text-sm text-muted sm:flex',
              !isOpen && 'max-sm:*:truncate max-sm:*:not-first:hidden',
            )}
          >
            {children}
          </div>
        </div>
        <ChevronDown aria-hidden className={clsx('size-4 shrink-0 text-muted sm:hidden', isOpen && 'rotate-180')} />
        <button
          type="button"
          aria-label={`Rincian ${name}`}
          aria-expanded={isOpen}
          className="absolute inset-0 sm:hidden"
          onClick={() => open(!isOpen)}
        />
      </div>
      <div
        className={clsx(
          'flex shrink-0 flex-wrap items-center justify-between gap-x-4 gap-y-2 empty:hidden',
          isOpen ? 'max-sm:w-full' : 'max-sm:*:not-first:hidden',
          // A long text takes two lines, so that the name has room.
          !isOpen && action && 'max-sm:w-24 max-sm:*:w-full max-sm:*:text-sm',
        )}
      >
        {action}
        <div className={clsx('text-sm empty:hidden sm:-order-1 sm:text-right', !isOpen && 'max-sm:hidden')}>
          {times}
        </div>
      </div>
    </li>
  )
}
