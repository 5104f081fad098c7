/*
 * Draws the bar above a page from the session, the role flags, the ecosystem and the active school
 * period. One header serves two layouts: on phones the page's own content is followed by the menu
 * and account button, elsewhere the menu comes first and period, chat, notifications and the
 * person stand at the right. While another bar is counted in useTopbars, this one is hidden below
 * the lg width but stays mounted.
 */
import clsx from 'clsx'
import { GraduationCap, Menu } from 'lucide-react'
import { Suspense, type ReactNode } from 'react'

import { useSemesterOptions, useTahunPelajaranOptions } from '@/academic/periods/queries'
import { ChatButton } from '@/communication/messenger/embeds'
import { isPlatformSuperAdmin } from '@/core/auth'
import { useIsPhoneFrame } from '@/core/breakpoints'
import { useRoleFlags } from '@/core/rights'
import { useAuthStore } from '@/core/session'
import { NotificationBell, TopbarUserMenu } from '@/shell/embeds'
import { IconButton } from '@/ui/controls/AppButton'
import { StoredPhoto } from '@/ui/people/StoredPhoto'
import { useEcosystem } from '@/ui/theme/EcosystemProvider'

import { dutiesOf, Face, openAccount } from './Account'
import { useTopbars } from './state'
import { AccountButton, barLook } from './UniversalEcosystemTopbar'

type Props = {
  /** Left out where there is no menu to open. */
  onMenuClick: false | (() => void)
  /**
   * Only told to assistive technology, as the menu button's expanded state.
   */
  isSidebarOpen: boolean
  /** What belongs to the page: its way back and its title. */
  children: ReactNode
}

/** Above every page: the school, where one is, and who one is. */
export function AppTopbar({ onMenuClick, isSidebarOpen, children }: Props) {
  const { ecosystem } = useEcosystem()
  const isPhone = useIsPhoneFrame()
  const { isAdmin } = useRoleFlags()
  // Workspace screens bring a bar of their own for phones.
  const isReplaced = useTopbars(({ count }) => count > 0)
  // Built once and placed in either layout. Where onMenuClick is false the whole expression is
  // false, and React renders nothing for it.
  const menu = onMenuClick && (
    <IconButton
      label="Menu"
      icon={Menu}
      aria-expanded={isSidebarOpen}
      className="text-inherit max-lg:hover:bg-black/10"
      onClick={onMenuClick}
    />
  )
  return (
    <header
      className={clsx(
        'sticky top-(--news) z-30 lg:border-t-3 lg:border-b lg:border-t-work lg:border-b-line lg:bg-surface lg:text-ink print:hidden',
        isReplaced ? 'max-lg:hidden' : barLook(ecosystem),
      )}
    >
      <div className="flex min-h-12 items-center gap-1 px-2 lg:h-13 lg:gap-3 lg:px-4">
        {!isPhone && menu}
        <School />
        {children}
        {isPhone ? (
          <>
            {menu}
            <AccountButton />
          </>
        ) : (
          <>
            <span className="grow" />
            <Period />
            <Suspense>
              {isAdmin && <TopbarUserMenu className="-mx-2 font-medium max-xl:hidden" />}
              <ChatButton />
              <NotificationBell className="-mr-2" />
            </Suspense>
            <Me />
          </>
        )}
      </div>
    </header>
  )
}

function School() {
  const tenant = useAuthStore(({ user }) => user?.tenant)
  // The fallback steps in when there is no tenant or its name is null; an empty name would be
  // kept. The title carries the whole name, since the visible one may be truncated.
  const name = tenant?.name ?? 'Kelvora'
  return (
    <div className="flex min-w-0 items-center gap-2.5 border-r pr-3 text-sm font-semibold max-lg:hidden">
      <StoredPhoto
        foto={tenant?.logo_url}
        alt=""
        className="size-8 shrink-0 rounded-md bg-white object-contain"
        fallback={<GraduationCap className="size-7 shrink-0 text-work-ink" aria-hidden />}
      />
      <span className="truncate max-xl:hidden" title={name}>
        {name}
      </span>
    </div>
  )
}

/** The school year and semester at work. */
function Period() {
  // The check sits in a component of its own because hooks cannot be called conditionally: for a
  // platform super admin ActivePeriod is not mounted, so its period hooks do not run.
  const belongsToSchool = useAuthStore(({ user }) => !isPlatformSuperAdmin(user?.role.name, user?.tenant_id))
  return belongsToSchool && <ActivePeriod />
}

function ActivePeriod() {
  const { activeYear } = useTahunPelajaranOptions()
  const { activeSemester } = useSemesterOptions()
  // A new year may still have no semester at work; pickers then offer another one.
  const isAtWork = activeSemester?.is_active && activeSemester.tahun_pelajaran_id === activeYear?.id
  // Missing parts drop out before joining: a year '2025/2026' with semester 'Ganjil' gives
  // '2025/2026 Ganjil', and without a semester at work just the year. With neither, the text is
  // empty and nothing shows.
  const text = [activeYear?.tahun, isAtWork && activeSemester.nama_semester].filter(Boolean).join(' ')
  return text && <span className="shrink-0 text-base text-muted max-xl:hidden">{text}</span>
}

/**
 * The role flags bring the user along, so name and duties come from one source. Duties can outgrow
 * the narrow column and are truncated, which is why the full list is repeated in the title. A
 * click opens the account sheet.
 */
function Me() {
  const flags = useRoleFlags()
  const { user } = flags
  const duties = dutiesOf(user?.role.name, flags)
  const name = user?.full_name ?? user?.name ?? ''
  return (
    <button
      type="button"
      title="Profil & Pengaturan Akun"
      className="-mr-2 flex h-11 shrink-0 items-center gap-2 rounded-md px-2 text-left hover:bg-hover"
      onClick={openAccount}
    >
      <Face className="size-8" />
      <span className="max-w-56">
        <span className="block truncate text-sm/4 font-medium">{name}</span>
        <span className="block truncate text-xs text-muted" title={duties}>
          {duties}
        </span>
      </span>
    </button>
  )
}
