/*
 * Shows the pages of one workspace as links, in one of two layouts. The server's menu and the user
 * go through launcherWorkspace, launcherItems and launcherGroups, and both layouts draw the
 * resulting groups. With `except` the groups are flattened into a single row of links; without it
 * each group becomes a card of tiles, four to a line. Either layout is hidden on large screens
 * unless forceShowOnDesktop is set.
 */
import clsx from 'clsx'
import { useMemo } from 'react'
import { Link } from 'react-router'

import { useAuthStore } from '@/core/session'
import { resolveMenuIcon } from '@/navigation/icons/rules'
import { useWorkspaceNavMenu } from '@/navigation/server-menu/queries'
import { HubCard } from '@/ui/cards/Hub'
import { Icon } from '@/ui/controls/Icon'
import { mergeClassNames } from '@/ui/theme/classNames'

import { launcherGroups, launcherItems, launcherWorkspace } from './launcher'
import { tiles } from './rules'

/**
 * Tile colours by position. A card starts four colours after the one before it, and a line holds
 * four tiles, so neighbouring cards begin differently: the third tile of the second card takes (1
 * * 4 + 2) % 8 = 6, indigo, and the third card is back at emerald.
 */
const palette = [tiles.emerald, tiles.blue, tiles.amber, tiles.purple, tiles.teal, tiles.rose, tiles.indigo, tiles.cyan]

type Props = {
  workspaceId?: string
  /**
   * Counts only without `except`, since the row of other pages disappears whenever it has nothing
   * to show. While the menu loads an empty card grid stays, because emptiness is not certain yet.
   */
  hideIfEmpty?: boolean
  forceShowOnDesktop?: boolean
  /** Pages that are offered beside it already. The others then stand in one line. */
  except?: readonly string[]
  className?: string
}

/** A workspace's pages as tiles, above its dashboard on phones. */
export default function WorkspaceAppLauncherCard(props: Props) {
  const { workspaceId, hideIfEmpty = false, forceShowOnDesktop = false, except, className } = props
  const user = useAuthStore((session) => session.user)
  const { menu, isLoading } = useWorkspaceNavMenu()
  // `except` is compared by identity, so a caller that writes the array inline makes this run
  // again on each render. A constant list keeps the memo useful.
  const groups = useMemo(() => {
    const { id, label } = launcherWorkspace(workspaceId, user)
    // The paths must match exactly, including case and any query.
    const items = launcherItems(menu, user, id).filter(({ path }) => !except?.includes(path))
    return launcherGroups(items, label)
  }, [menu, user, workspaceId, except])
  // Nothing to show has three outcomes: null at once with `except`, null after loading with
  // hideIfEmpty, and otherwise an empty grid.
  if (!groups.length && (except || (hideIfEmpty && !isLoading))) return null
  if (except) {
    return (
      <nav
        aria-label="Halaman Lainnya"
        className={mergeClassNames(
          'card flex flex-wrap items-center gap-x-2 px-gutter py-1 lg:px-4',
          !forceShowOnDesktop && 'lg:hidden',
          className,
        )}
      >
        <span className="text-sm text-muted max-sm:w-full">Halaman Lainnya</span>
        {groups
          .flatMap(({ items }) => items)
          .map(({ id, title, path, icon }) => (
            <Link
              key={id || path}
              to={path}
              className="flex h-control items-center gap-2 rounded-md px-2 font-medium hover:bg-hover"
            >
              <Icon icon={resolveMenuIcon(icon)} size={18} /> {title}
            </Link>
          ))}
      </nav>
    )
  }
  return (
    <div
      className={mergeClassNames(
        'grid w-full gap-2 lg:gap-3',
        groups.length > 1 && 'lg:grid-cols-2',
        !forceShowOnDesktop && 'lg:hidden',
        className,
      )}
    >
      {groups.map(({ title, items }, card) => (
        <HubCard
          key={title}
          title={title}
          headerAction={<span className="text-sm text-muted">{items.length} Menu</span>}
          noPadding
        >
          <div className="grid grid-cols-4 p-1">
            {items.map(({ id, title: name, path, icon }, i) => (
              <Link
                key={id || path}
                to={path}
                className="flex min-w-0 flex-col items-center gap-1.5 rounded-md px-1 py-2.5 text-center hover:bg-hover"
              >
                <span
                  className={clsx(
                    'grid size-10 place-items-center rounded-lg',
                    palette[(card * 4 + i) % palette.length],
                  )}
                >
                  <Icon icon={resolveMenuIcon(icon)} size={20} />
                </span>
                <span className="line-clamp-2 max-w-full text-xs wrap-break-word">{name}</span>
              </Link>
            ))}
          </div>
        </HubCard>
      ))}
    </div>
  )
}
