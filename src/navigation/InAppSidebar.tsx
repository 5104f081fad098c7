/*
 * Draws the menu of the module on screen as links, in three shapes: a full column, a narrow rail
 * of icons, or a drawer on phones. useModuleMenu gives the entries together with the state of
 * their query, and that state chooses between skeletons, an error with a retry, a note about an
 * empty menu, and the list. The fold state is read once in the main component and handed down as
 * isRail.
 */
import clsx from 'clsx'
import { House, X } from 'lucide-react'
import type { ReactNode } from 'react'
import { Link, useLocation } from 'react-router'

import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { Icon } from '@/ui/controls/Icon'
import { Skeleton } from '@/ui/feedback/Skeleton'
import { Tooltip } from '@/ui/feedback/Tooltip'
import { menuEntry, reveal, useFoldedMenu } from '@/ui/frame/SideMenu'

import { isCurrentEntry, type SidebarEntry } from './appSidebar'
import { useModuleMenu } from './useModuleMenu'

type Props = {
  isMobileDrawer?: boolean
  onClose?: () => void
}

/** The pages of the module on screen; for the platform's staff the whole console. */
export default function InAppSidebar({ isMobileDrawer = false, onClose }: Props) {
  const { pathname, search } = useLocation()
  // Entries are drawn whenever the query is not loading, so those that are still given after an
  // error stand below the message.
  const { isPlatform, module, menu, entries } = useModuleMenu()
  // A drawer shows its labels even if the menu beside the page was folded. The hook stands before
  // the && so that it runs on each render.
  const isRail = useFoldedMenu(({ isFolded }) => isFolded) && !isMobileDrawer
  // Past this line a module exists unless isPlatform is true, which module!.name below relies on.
  if (!module && !isPlatform) return null

  // Following a link closes a drawer but leaves a column where it is, so only the drawer passes
  // its handler on.
  const close = isMobileDrawer ? onClose : undefined
  return (
    <nav
      aria-label={isPlatform ? 'Platform Console' : `Menu ${module!.name}`}
      className={clsx('flex min-h-0 grow flex-col', isMobileDrawer && 'p-2')}
    >
      {close && <IconButton label="Tutup Menu" icon={X} className="self-end" onClick={close} />}
      {isPlatform ? (
        !isRail && <p className="px-2.5 py-2 text-xs font-bold text-muted uppercase">Platform Console</p>
      ) : (
        <Line isRail={isRail} to="/dashboard" label="Beranda Portal" icon={<House size={18} />} onClick={close} />
      )}
      <hr className="my-1.5" />
      <div className="min-h-0 grow overflow-y-auto overscroll-contain">
        {menu.isLoading && <Waiting />}
        {menu.isError && <Failed isRail={isRail} query={menu} />}
        {menu.isSuccess && !entries.length && (
          <p className="px-2.5 py-4 text-sm text-muted">Tidak ada menu yang terdaftar di aplikasi ini.</p>
        )}
        {!menu.isLoading &&
          entries.map((entry) =>
            entry.isDivider ? (
              <Divider key={entry.id} label={entry.label} isRail={isRail} />
            ) : (
              <Line
                key={entry.id}
                isRail={isRail}
                to={entry.path}
                label={entry.label}
                icon={<Icon icon={entry.icon} size={18} />}
                badge={entry.badge}
                isCurrent={isCurrentEntry(entry, entries, pathname, search)}
                onClick={close}
              />
            ),
          )}
      </div>
    </nav>
  )
}

type LineProps = {
  isRail: boolean
  to: string
  label: string
  icon: ReactNode
  /**
   * A badge of 0 is drawn; only undefined and null leave it out.
   */
  badge?: SidebarEntry['badge']
  isCurrent?: boolean
  onClick?: () => void
}

/**
 * In a rail the visible text is gone, so the label moves to aria-label for screen readers and to a
 * tooltip for the eye.
 */
function Line({ isRail, to, label, icon, badge, isCurrent, onClick }: LineProps) {
  const link = (
    <Link
      ref={isCurrent ? reveal : undefined}
      to={to}
      aria-label={isRail ? label : undefined}
      aria-current={isCurrent ? 'page' : undefined}
      className={clsx(menuEntry, isRail && 'justify-center')}
      onClick={onClick}
    >
      <span className={clsx('shrink-0', !isCurrent && 'text-muted')}>{icon}</span>
      {!isRail && (
        <>
          <span className="min-w-0 grow truncate" title={label}>
            {label}
          </span>
          {badge !== undefined && badge !== null && (
            <span className="shrink-0 rounded-full bg-danger px-1.5 text-xs font-semibold text-on-status">{badge}</span>
          )}
        </>
      )}
    </Link>
  )
  return isRail ? (
    <Tooltip content={label} placement="right" className="block">
      {link}
    </Tooltip>
  ) : (
    link
  )
}

function Divider({ label, isRail }: { label: string; isRail: boolean }) {
  // The label '---' stands for a plain rule without a heading. A rail draws each divider that way,
  // having no room for text.
  if (isRail || label === '---') return <hr className={clsx('my-1.5', isRail && 'mx-3')} />
  return <h3 className="px-2.5 pt-3 pb-1 text-xs font-bold text-muted">{label}</h3>
}

const Waiting = () => (
  <div role="status" aria-label="Memuat menu" className="grid gap-2 p-2">
    {Array.from({ length: 6 }, (_, i) => (
      <Skeleton key={i} className="h-6" />
    ))}
  </div>
)

type Menu = ReturnType<typeof useModuleMenu>['menu']

/**
 * By default refetch resolves even when the request fails, so its promise can be dropped; the
 * outcome arrives through the query's state.
 */
const Failed = ({ isRail, query }: { isRail: boolean; query: Menu }) => (
  <div role="alert" className="px-2.5 py-3 text-sm text-muted">
    {!isRail && <p className="pb-2">Menu gagal dimuat.</p>}
    <AppButton variant="outline" size="xs" isLoading={query.isFetching} onClick={() => void query.refetch()}>
      {isRail ? 'Ulangi' : 'Coba lagi'}
    </AppButton>
  </div>
)
