/*
 * Draws the desk's menu as groups of entries and marks the one whose section is open.
 * `groupEntries` sorts the desk's entries under its categories, and `Entry` makes each a link to
 * an address that the desk builds. No state is kept here: a click changes the address, from which
 * `useDesk` works out the section again.
 */
import clsx from 'clsx'
import { Link } from 'react-router'

import { type MenuEntry, groupEntries } from '@/navigation/rules'
import { Icon } from '@/ui/controls/Icon'
import { menuEntry, reveal } from '@/ui/frame/SideMenu'

import type { Desk } from './useDesk'

/** A desk's sections, beside the open one on wide screens. */
export const DeskMenu = ({ desk, label, isRail }: { desk: Desk; label: string; isRail: boolean }) => (
  <nav aria-label={label} className="min-h-0 grow [scrollbar-width:thin] divide-y overflow-y-auto">
    {groupEntries(desk.menu, desk.categories).map(({ group, entries }) => (
      <div key={group?.id ?? ''} className="py-1.5">
        {group && !isRail && (
          <p className="flex items-center gap-1.5 px-2 py-1.5 text-xs font-semibold text-muted">
            <Icon icon={group.icon} size={14} /> {group.label}
          </p>
        )}
        <ul aria-label={group?.label}>
          {entries.map((entry) => (
            <li key={entry.id}>
              <Entry desk={desk} entry={entry} isRail={isRail} />
            </li>
          ))}
        </ul>
      </div>
    ))}
  </nav>
)

type EntryProps = { desk: Desk; entry: MenuEntry; /** Only its icon. */ isRail: boolean }

function Entry({ desk, entry, isRail }: EntryProps) {
  const { id, label, icon, badge, badgeColor, disabled } = entry
  const isCurrent = id === desk.section
  // The open section's counter takes `bg-surface`, whatever colour its entry asks for. The others
  // use `badgeColor`, or the neutral pair without one.
  const counter = isCurrent ? 'bg-surface' : (badgeColor ?? 'bg-neutral-soft text-neutral-ink')
  const content = (
    <>
      <Icon icon={icon} size={18} className={clsx('shrink-0', !isCurrent && 'text-muted')} />
      <span className={isRail ? 'sr-only' : 'min-w-0 grow truncate'} title={label}>
        {label}
      </span>
      {badge !== undefined && (
        <span
          className={clsx(
            isRail ? 'absolute top-1 right-1 size-2.5 overflow-hidden text-transparent' : 'shrink-0 px-1.5',
            'rounded-full text-xs font-semibold',
            counter,
          )}
        >
          {badge}
        </span>
      )}
    </>
  )
  // On the rail the badge shrinks to a dot placed `absolute` in the corner. Without `relative`
  // here it would be placed against an ancestor farther out.
  const look = clsx(menuEntry, isRail && 'relative justify-center')
  // A disabled entry is text without an address. `useDesk` leaves it out of `titles` as well, so
  // naming it in the address opens the home section, unless `unlisted` has the same id.
  if (disabled) return <span className={clsx(look, 'text-faint hover:bg-transparent')}>{content}</span>
  return (
    <Link
      ref={isCurrent ? reveal : undefined}
      to={desk.addressOf(id)}
      replace={desk.inPlace || undefined}
      aria-current={isCurrent ? 'page' : undefined}
      title={isRail ? label : undefined}
      className={look}
    >
      {content}
    </Link>
  )
}
