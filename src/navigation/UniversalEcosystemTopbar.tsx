/*
 * Draws a workspace's top bar: back, title, network state, division choice, the caller's actions,
 * refresh and account. The ecosystem decides between a coloured bar with a caption and a plain
 * one, and barLook is exported so that other bars can match. The division and account buttons only
 * open something held elsewhere, so the bar keeps no open state itself. Back and refresh depend on
 * what the caller passes.
 */
import clsx from 'clsx'
import { ArrowLeft, ChevronDown, RefreshCw, Star } from 'lucide-react'
import { memo, Suspense, type ReactNode } from 'react'
import { useNavigate } from 'react-router'

import { UnreadChats } from '@/communication/messenger/embeds'
import { useIsMobile } from '@/core/breakpoints'
import { useRoleFlags } from '@/core/rights'
import { getEcosystemLabel, type EcosystemId } from '@/core/workspaces'
import { NetworkStatusPanel } from '@/shell/embeds'
import { Icon, type IconInput } from '@/ui/controls/Icon'
import { Title } from '@/ui/frame/Page'
import { mergeClassNames } from '@/ui/theme/classNames'
import { getEcosystemHeaderClass, getEcosystemTheme } from '@/ui/theme/ecosystem'

import { Face, openAccount } from './Account'
import { dashboardSwitcherStore, useStandIn, useTopbars } from './state'

type Props = {
  ecosystem: EcosystemId
  title: string
  icon?: IconInput
  /**
   * Wins over `backTo` when both are given, and then no navigation happens here.
   */
  onBack?: () => void
  backTo?: string
  hideBack?: boolean
  /**
   * Without it there is no refresh button. While `isRefreshing` is true the button is disabled and
   * its icon spins, so a second press cannot start another refresh.
   */
  onRefresh?: () => void
  isRefreshing?: boolean
  /** Stands before the refresh button. */
  actions?: ReactNode
  /** The buttons leave little room for the title. */
  isCrowded?: boolean
  className?: string
}

/** The bar above a workspace's screen on phones and tablets. While it is there, the frame leaves its own out. */
const UniversalEcosystemTopbar = memo(function Topbar(props: Props) {
  // memo compares props by identity, so a caller that builds `actions` or a callback inline
  // renders the bar again each time.
  const { ecosystem, title, icon, hideBack, onRefresh, isRefreshing = false, actions, isCrowded, className } = props
  const isColoured = isBarColoured(ecosystem)
  const isNarrow = useIsMobile()
  // Besides adding a button, this makes the title get the tighter `room`, just as `isCrowded`
  // does.
  const mayChangeDivision = useDivisionChoice()
  useStandIn(useTopbars)
  return (
    <header
      data-ecosystem={ecosystem}
      className={mergeClassNames('sticky top-(--news) z-30 lg:hidden', barLook(ecosystem), className)}
    >
      <div className="flex min-h-12 items-center gap-1 px-2">
        {!hideBack && <Back {...props} />}
        {icon && (
          <span className="ml-1 hidden size-8 shrink-0 place-items-center rounded-md bg-black/10 sm:grid">
            <Icon icon={icon} size={18} />
          </span>
        )}
        <BarTitle
          caption={isColoured ? getEcosystemLabel(ecosystem) : undefined}
          room={isCrowded || mayChangeDivision ? 12 : undefined}
        >
          {title}
        </BarTitle>
        {/* Phones keep the room for the title, and show it in the account sheet. */}
        {!isNarrow && (
          <Suspense>
            <NetworkStatusPanel compact />
          </Suspense>
        )}
        {mayChangeDivision && <DivisionButton />}
        {actions}
        {onRefresh && (
          <BarButton label="Segarkan Data" disabled={isRefreshing} onClick={onRefresh}>
            <RefreshCw className={clsx('size-5', isRefreshing && 'animate-spin')} aria-hidden />
          </BarButton>
        )}
        <AccountButton />
      </div>
    </header>
  )
})
// The inner function is called Topbar, so this gives developer tools the exported name.
UniversalEcosystemTopbar.displayName = 'UniversalEcosystemTopbar'
export default UniversalEcosystemTopbar

/**
 * Decides the caption as well as the colours: a plain bar has a border and no ecosystem label.
 */
const isBarColoured = (ecosystem: EcosystemId) => getEcosystemTheme(ecosystem).isLayer2 || ecosystem === 'portal'

/** Colours and the device's own strip above, for every bar at the top of a phone. */
export const barLook = (ecosystem: EcosystemId) =>
  clsx(
    'pt-[env(safe-area-inset-top)]',
    isBarColoured(ecosystem) ? getEcosystemHeaderClass(ecosystem) : 'border-b bg-surface text-ink',
  )

/**
 * When something inside carries data-long, the caption disappears and the heading may wrap, which
 * gives a long title the caption's height.
 */
const BarTitle = ({ caption, room, children }: { caption?: string; room?: number; children: string }) => (
  <div className="group min-w-0 grow px-2">
    {caption && (
      <p className="truncate text-2xs/[1.1] font-medium tracking-wide uppercase group-has-data-long:hidden">
        {caption}
      </p>
    )}
    <h1 className="truncate text-lg/[1.2] font-semibold has-data-long:whitespace-normal">
      <Title room={room}>{children}</Title>
    </h1>
  </div>
)

type BarButtonProps = { label?: string; title?: string; disabled?: boolean; onClick: () => void; children: ReactNode }

/**
 * The tooltip repeats the label unless a title is given. Without a label there is no aria-label,
 * and the name comes from the content; the account button relies on this, since an aria-label
 * would replace its inner text.
 */
const BarButton = ({ label, title = label, children, ...rest }: BarButtonProps) => (
  <button
    type="button"
    aria-label={label}
    title={title}
    className="grid h-11 min-w-11 shrink-0 place-items-center rounded-md hover:bg-black/10 disabled:opacity-70"
    {...rest}
  >
    {children}
  </button>
)

/** Behind it a phone has what the desktop's bar shows, so it also counts the unread chats. */
export const AccountButton = () => (
  <BarButton title="Profil & Pengaturan Akun" onClick={openAccount}>
    <span className="sr-only">Profil & Pengaturan Akun</span>
    <span className="relative">
      <Face />
      <Suspense>
        <UnreadChats className="absolute -top-1.5 -right-2" />
      </Suspense>
    </span>
  </BarButton>
)

function Back({ onBack, backTo }: Props) {
  const navigate = useNavigate()
  // Tries the caller's handler, then its path, then the history. With an index of 2 it goes one
  // step back; with 0, as on a page opened directly, or with no index, there is nothing of this
  // application to return to and it goes to the dashboard.
  function goBack() {
    if (onBack) return onBack()
    if (backTo) return void navigate(backTo)
    // The router numbers the pages that were visited in this application.
    if (history.state?.idx > 0) void navigate(-1)
    else void navigate('/dashboard?tab=ringkasan')
  }
  return (
    <BarButton label="Kembali" onClick={goBack}>
      <ArrowLeft className="size-5" aria-hidden />
    </BarButton>
  )
}

/** Administrators change to any division. */
function useDivisionChoice() {
  const { isAdmin, user } = useRoleFlags()
  // Either test is enough: a user named 'SUPERADMIN' passes even if isAdmin is false. With no user
  // the name becomes an empty string, which is not in the list.
  return isAdmin || ['ADMIN', 'SUPERADMIN'].includes(user?.role.name ?? '')
}

/**
 * Reads the store when pressed rather than subscribing, so the bar does not render again when the
 * sheet opens or closes. On very narrow screens the word is hidden, and the label still names the
 * button.
 */
function DivisionButton() {
  return (
    <BarButton
      label="Pilih Dashboard Divisi"
      title="Pilih Dashboard Divisi Sekolah"
      onClick={() => dashboardSwitcherStore.getState().open()}
    >
      <span className="flex items-center gap-1 px-1 text-sm font-medium">
        <Star className="size-4" aria-hidden />
        <span className="max-[24rem]:hidden">Divisi</span>
        <ChevronDown className="size-3.5" aria-hidden />
      </span>
    </BarButton>
  )
}
