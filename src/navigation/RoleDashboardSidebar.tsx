/*
 * Draws a workspace's menu as a sliding dialog with a header, grouped entries and a logout button.
 * Each menu registers its scope in the shared sidebar store, and the dialog opens when the
 * caller's flag, the scope on screen, the scope asked for and the phone layout agree. Choosing an
 * entry or logging out closes both the caller's state and the shared store, since either may have
 * opened the menu.
 */
import clsx from 'clsx'
import { ChevronRight, LogOut, X } from 'lucide-react'
import { lazy, useEffect, useState, type ReactNode } from 'react'
import toast from 'react-hot-toast'
import { useNavigate } from 'react-router'

import { useIsPhoneFrame } from '@/core/breakpoints'
import { useAuthStore } from '@/core/session'
import { ecosystemForDashboardId, normalizeSidebarScope, type EcosystemId } from '@/core/workspaces'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { Icon, type IconInput } from '@/ui/controls/Icon'
import { DialogShell } from '@/ui/dialog/DialogShell'
import { OnDemand } from '@/ui/form/OnDemand'
import { StoredPhoto } from '@/ui/people/StoredPhoto'
import { mergeClassNames } from '@/ui/theme/classNames'

import { type MenuEntry, type WorkspaceMenuCategory, groupEntries } from './rules'
import { useIsScopeOnScreen, useMobileSidebarStore, useOnLeaving } from './state'

/**
 * lazy() expects a default export and this module offers a named one, so the import is reshaped.
 * It is fetched once the logout question is first drawn.
 */
const ConfirmModal = lazy(async () => ({ default: (await import('@/ui/dialog/ConfirmModal')).ConfirmModal }))

type RoleSidebarProps = {
  isOpen: boolean
  onClose: () => void
  title: string
  subtitle?: string
  roleBadge?: string
  /**
   * Combined with roleBadge by normalizeSidebarScope; the result is the key for registering and
   * also picks the menu's colours.
   */
  scope?: string
  /** False keeps it shut whatever else holds. */
  isActive?: boolean
  roleIcon?: IconInput
  logoUrl?: string
  tabs: MenuEntry[]
  activeTab?: string
  onSelectTab: (id: string) => void
  categories?: WorkspaceMenuCategory[]
  /** Below the header. */
  headerExtra?: ReactNode
  /** Above the way out. */
  footerExtra?: ReactNode
  /**
   * 'left' puts the menu on the left, and any other string puts it on the right.
   */
  side?: string
  className?: string
  /** The frame's own, for workspaces that bring none. */
  isFallback?: boolean
}

/** A workspace's menu on phones. Of several on one page, only that of the workspace on screen opens. */
export default function RoleDashboardSidebar(props: RoleSidebarProps) {
  const { isOpen, onClose, isActive = true, side = 'left', isFallback = false, title } = props
  const scope = normalizeSidebarScope(props.roleBadge, props.scope)
  // The frame's own menu uses an empty key. That skips the registration below and satisfies
  // `isAskedFor`, so it does not compete with a workspace's menu. It still takes its colours from
  // `scope`.
  const registered = isFallback ? '' : scope
  const { activeScope, registerScope, unregisterScope } = useMobileSidebarStore()
  const isOnScreen = useIsScopeOnScreen(registered)
  // With 'siswa' registered and 'guru' active, this menu stays shut. An empty active scope means
  // that no particular menu was asked for and rules none out.
  const isAskedFor = !registered || !activeScope || activeScope === registered
  const isPhone = useIsPhoneFrame()

  // The cleanup carries the key it registered with. When the scope changes, React therefore
  // removes the old key before adding the new one, and unmounting leaves no stale entry.
  useEffect(() => {
    if (!registered) return
    registerScope(registered)
    return () => unregisterScope(registered)
  }, [registered, registerScope, unregisterScope])

  // The test keeps onClose from being called for a menu that is already shut.
  useOnLeaving(() => isOpen && onClose())

  // Each condition can hold the dialog shut without touching the caller's `isOpen`. Widening the
  // window past the phone layout hides an open menu in this way.
  return (
    <DialogShell
      isOpen={isOpen && isActive && isOnScreen && isAskedFor && isPhone}
      onClose={onClose}
      placement={side === 'left' ? 'left' : 'right'}
      zIndex={100}
      label={title || 'Menu Subtab Dashboard'}
      className={mergeClassNames('w-[78vw] max-w-70', props.className)}
    >
      <div data-ecosystem={scope || 'portal'} className="flex min-h-0 grow flex-col">
        <Header {...props} />
        {props.headerExtra}
        <Entries {...props} />
        <footer className="border-t px-3 pt-2 pb-[max(1rem,env(safe-area-inset-bottom))]">
          {props.footerExtra}
          <Logout onDone={onClose} />
        </footer>
      </div>
    </DialogShell>
  )
}

/** The badge says nothing new when the title already says it. */
function isBadgeShown(badge?: string, title = '') {
  // Both texts are trimmed and lowercased first, and a missing one becomes an empty string, so the
  // comparison ignores case and outer spaces.
  const [word, name] = [badge, title].map((text) => text?.trim().toLowerCase() ?? '')
  // A badge is hidden when it equals the title, or when it has more than five letters and occurs
  // inside it. 'Keuangan' is dropped beside 'Dashboard Keuangan', but 'Guru' stays beside 'Menu
  // Guru', because four letters are too few for the second test.
  return !!word && word !== name && !(word.length > 5 && name!.includes(word))
}

/**
 * The logo comes first, with the role's icon as its fallback and a plain dot when there is no icon
 * either. The top padding grows with the device's safe area.
 */
const Header = ({ title, subtitle, roleBadge, logoUrl, roleIcon, onClose }: RoleSidebarProps) => (
  <header className="flex items-center gap-3 bg-bar px-4 pt-[max(0.75rem,env(safe-area-inset-top))] pb-3 on-bar">
    <StoredPhoto
      foto={logoUrl}
      alt=""
      className="size-9 shrink-0 rounded-md bg-white object-contain p-0.5"
      fallback={
        roleIcon ? (
          <Icon icon={roleIcon} size={24} className="shrink-0" />
        ) : (
          <span className="size-2 shrink-0 rounded-full bg-white" />
        )
      }
    />
    <div className="min-w-0 grow">
      <div className="flex flex-wrap items-center gap-x-2 gap-y-0.5">
        <h2 className="text-lg/[1.2] font-semibold wrap-anywhere">{title}</h2>
        {isBadgeShown(roleBadge, title) && (
          <span className="shrink-0 rounded-sm bg-white/20 px-1.5 text-2xs font-bold uppercase">{roleBadge}</span>
        )}
      </div>
      {subtitle && <p className="text-sm/[1.3]">{subtitle}</p>}
    </div>
    <IconButton label="Tutup Menu" icon={X} className="-mr-2 text-inherit hover:bg-white/15" onClick={onClose} />
  </header>
)

function Entries({ tabs, categories, activeTab, onSelectTab, onClose }: RoleSidebarProps) {
  const close = useMobileSidebarStore((store) => store.close)
  // The selection is reported before closing. onClose settles the caller's state and close() the
  // shared store; leaving one out could keep the menu marked as open there.
  function choose(id: string) {
    onSelectTab(id)
    onClose()
    close()
  }
  /** Two entries may be called alike where there is less room. */
  const isAmbiguous = ({ id, shortLabel }: MenuEntry) =>
    tabs.some((other) => other.id !== id && (other.shortLabel || other.label) === shortLabel)
  // Short labels are compared across all tabs, not just within a group. If two tabs are both
  // shortened to 'Nilai', each loses the short form and shows its full label. Entries without a
  // group get a section with no heading.
  return (
    <nav aria-label="Menu" className="min-h-0 grow overflow-y-auto overscroll-contain p-2">
      {!tabs.length && <p className="p-4 text-center text-muted">Tidak ada menu</p>}
      {groupEntries(tabs, categories).map(({ group, entries }) => (
        <section key={group?.id ?? ''} aria-label={group?.label} className="pb-2">
          {group && (
            <h3 className="px-2 pt-2 pb-1 text-xs font-bold text-muted uppercase">{group.shortLabel || group.label}</h3>
          )}
          {entries.map((entry) => (
            <Entry
              key={entry.id}
              entry={isAmbiguous(entry) ? { ...entry, shortLabel: undefined } : entry}
              isCurrent={entry.id === activeTab}
              onChoose={choose}
            />
          ))}
        </section>
      ))}
    </nav>
  )
}

/** The workspace whose colours an entry wears: that of a position, not of the menu. */
function positionOf({ id, category, roleEcosystem }: MenuEntry): EcosystemId | undefined {
  // An explicit ecosystem wins. Next, an id that already starts with 'dash-' is looked up as it
  // stands, and a 'jabatan' entry gets that prefix first, so 'bendahara' is looked up as
  // 'dash-bendahara'. Other entries have no position and look plain.
  if (roleEcosystem) return roleEcosystem
  if (id.startsWith('dash-')) return ecosystemForDashboardId(id)
  return category === 'jabatan' ? ecosystemForDashboardId(`dash-${id}`) : undefined
}

type EntryProps = { entry: MenuEntry; isCurrent: boolean; onChoose: (id: string) => void }

function Entry({ entry, isCurrent, onChoose }: EntryProps) {
  const { id, label, shortLabel, icon, badge, badgeColor, disabled } = entry
  // The current entry gives up its position colours, dot and arrow. Without a data-ecosystem of
  // its own it takes the colours of the surrounding menu.
  const position = isCurrent ? undefined : positionOf(entry)
  // A colour given with the entry wins over both defaults. The badge is tested against undefined
  // further down, so a count of 0 is still drawn.
  const counter = badgeColor ?? (position ? 'bg-work-soft text-work-ink' : 'bg-warning-soft text-warning-ink')
  return (
    <button
      type="button"
      disabled={disabled}
      data-ecosystem={position}
      aria-current={isCurrent ? 'page' : undefined}
      className="flex h-control w-full items-center gap-2.5 rounded-md px-2 text-left text-base hover:bg-hover disabled:opacity-40 aria-[current=page]:bg-work-soft aria-[current=page]:font-semibold aria-[current=page]:text-work-ink"
      onClick={() => onChoose(id)}
    >
      <span
        className={clsx(
          'relative grid size-8 shrink-0 place-items-center rounded-md',
          position ? 'bg-work-soft text-work-ink' : !isCurrent && 'text-muted',
        )}
      >
        <Icon icon={icon} size={18} />
        {position && (
          <span className="absolute -top-0.5 -right-0.5 size-2 animate-pulse rounded-full bg-work-mark" aria-hidden />
        )}
      </span>
      <span className={clsx('min-w-0 grow truncate', position && 'font-semibold text-work-ink')} title={label}>
        {shortLabel || label}
      </span>
      {badge !== undefined && (
        <span className={clsx('shrink-0 rounded-full px-2 text-xs font-semibold', counter)}>{badge}</span>
      )}
      {position && <ChevronRight className="size-4 shrink-0 text-muted" aria-hidden />}
    </button>
  )
}

function Logout({ onDone }: { onDone: () => void }) {
  // The dialog is mounted only while this is true, which also puts off loading its code until the
  // button is pressed.
  const [isAsking, ask] = useState(false)
  const logout = useAuthStore((session) => session.logout)
  const close = useMobileSidebarStore((store) => store.close)
  const navigate = useNavigate()
  // Ends the session, then closes the menu in both places and removes the question before going to
  // the login page, so none of them is left standing over it.
  function leave() {
    logout()
    onDone()
    close()
    ask(false)
    void navigate('/login')
    toast.success('Berhasil keluar dari akun!')
  }
  return (
    <>
      <AppButton variant="remove" className="w-full justify-start px-2" onClick={() => ask(true)}>
        <LogOut aria-hidden /> Keluar dari Akun (Logout)
      </AppButton>
      {isAsking && (
        <OnDemand>
          <ConfirmModal
            isOpen
            title="Konfirmasi Keluar Sesi"
            message="Apakah Anda yakin ingin keluar dari akun Kelvora? Anda harus masuk kembali untuk mengakses fitur sistem."
            confirmText="Ya, Keluar"
            variant="danger"
            onConfirm={leave}
            onClose={() => ask(false)}
          />
        </OnDemand>
      )}
    </>
  )
}
