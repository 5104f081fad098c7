import clsx from 'clsx'
import { Search } from 'lucide-react'
import type { ReactNode } from 'react'

import { AppInput } from '@/ui/controls/AppInput'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Badge } from '@/ui/feedback/Badge'

export type PostFilter = { search: string; status: string }

export const noFilter: PostFilter = { search: '', status: 'ALL' }

type Props = {
  title: string
  /** How many are still open, once that is known. */
  count?: string
  subtitle: string
  actions: ReactNode
  search: { placeholder: string; 'aria-label': string }
  statuses: Record<string, string>
  filter: PostFilter
  onFilter: (filter: PostFilter) => void
  children: ReactNode
}

/** The frame of the post's lists of the day: who is in, who is out. */
export const PostList = ({ title, count, subtitle, actions, search, statuses, filter, onFilter, children }: Props) => (
  <section className="card">
    <header className="flex flex-wrap items-center gap-x-4 gap-y-2 px-gutter pt-3">
      <div className="min-w-0 grow basis-80">
        <div className="flex flex-wrap items-center gap-x-2">
          <h2 className="text-lg font-semibold">{title}</h2>
          {count && <Badge variant="primary">{count}</Badge>}
        </div>
        <p className="text-sm text-muted max-lg:hidden">{subtitle}</p>
      </div>
      <div className="flex gap-2 max-sm:w-full max-sm:*:grow max-sm:empty:hidden">{actions}</div>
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

type RowProps = {
  name: string
  badges: ReactNode
  times: ReactNode
  action: ReactNode
  isOver: boolean
  children: ReactNode
}

export const PostRow = ({ name, badges, times, action, isOver, children }: RowProps) => (
  <li
    className={clsx(
      'flex flex-wrap items-center gap-x-4 gap-y-1 px-gutter py-2 sm:py-3',
      isOver && 'bg-sunken text-muted',
    )}
  >
    <div className="flex min-w-0 grow basis-72 gap-3">
      <span
        aria-hidden
        className={clsx(
          'grid size-9 shrink-0 place-items-center rounded-full font-semibold max-sm:hidden',
          isOver ? 'bg-neutral-soft' : 'bg-work-soft text-work-ink',
        )}
      >
        {name[0]?.toUpperCase()}
      </span>
      <div className="min-w-0 wrap-anywhere">
        <div className="flex flex-wrap items-center gap-x-2">
          <span className="font-semibold">{name}</span>
          {badges}
        </div>
        <div className="text-sm text-muted">{children}</div>
      </div>
    </div>
    <div className="flex flex-wrap items-center justify-between gap-x-4 gap-y-2 empty:hidden max-sm:w-full">
      <div className="text-sm empty:hidden sm:text-right">{times}</div>
      {action}
    </div>
  </li>
)
