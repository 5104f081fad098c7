/*
 * Draws the sticky top bar with logo, links and account buttons. The configuration supplies name
 * and logo, the single-school answer and the current path decide whether there is a menu, and the
 * scroll position sets height and shadow. Two helpers build the links and buttons for both the
 * wide row and the small-screen panel.
 */
import clsx from 'clsx'
import { ChevronRight, Menu, X } from 'lucide-react'
import { useState, useSyncExternalStore } from 'react'
import { Link, NavLink, useLocation, useNavigate } from 'react-router'

import { resolveMediaUrl } from '@/core/request'
import { AppButton, IconButton } from '@/ui/controls/AppButton'

import { usePublicConfig, useSingleSchool } from './queries'

const menu = { '/home': 'Home', '/learn-more': 'Fitur', '/about': 'Tentang' }

/**
 * Subscription for useSyncExternalStore. It sits at module level to keep one identity; a function
 * made inside the component would have React unsubscribe and subscribe again on each render.
 */
function onScroll(tell: () => void) {
  addEventListener('scroll', tell, { passive: true })
  return () => removeEventListener('scroll', tell)
}

export default function Navbar() {
  const navigate = useNavigate()
  const { pathname } = useLocation()
  const config = usePublicConfig().data
  const isSingleSchool = useSingleSchool().data
  // The snapshot is a boolean, so scrolling causes a render only when the threshold is crossed: 20
  // gives false, 21 gives true.
  const isScrolled = useSyncExternalStore(onScroll, () => scrollY > 20)
  const [isOpen, setOpen] = useState(false)
  const [isLogoBroken, setLogoBroken] = useState(false)
  const name = config?.app_name || 'Kelvora'
  // After a load error, or without a logo address, the initials take the image's place: 'Sekolah'
  // gives 'SE'.
  const logo = !isLogoBroken && resolveMediaUrl(config?.logo_url)
  // While the single-school answer is pending its data is undefined, so the menu shows until the
  // answer says otherwise.
  const hasMenu = !isSingleSchool && !['/login', '/register-tenant'].includes(pathname)

  const buttons = (login: 'ghost' | 'outline') => (
    <>
      <AppButton variant={login} onClick={() => void navigate('/login')}>
        Login
      </AppButton>
      <AppButton variant="primary" onClick={() => void navigate('/register-tenant')}>
        Mulai Gratis
      </AppButton>
    </>
  )
  // end limits the highlight to an exact address. NavLink sets aria-current on the active link,
  // which the aria-[current] class colours. The click closes the panel because isOpen does not
  // depend on the route.
  const links = (className: string) =>
    Object.entries(menu).map(([to, label]) => (
      <NavLink
        key={to}
        to={to}
        end
        className={`font-medium text-muted aria-[current]:text-work-ink ${className}`}
        onClick={() => setOpen(false)}
      >
        {label} <ChevronRight className="size-4 opacity-50 md:hidden" aria-hidden />
      </NavLink>
    ))

  // On Tailwind's default scale 3.5rem of height and 1.5rem of margin make 5rem, the same as h-20.
  // The closed panel stays in the DOM so that it can fade, and inert keeps it out of the tab order
  // and away from screen readers.
  return (
    // The margin makes up for the height, so that the page does not jump across the threshold.
    <header
      className={clsx('sticky top-0 z-20 transition-all', isScrolled ? 'mb-6 h-14 bg-surface shadow-pop' : 'h-20')}
    >
      <div className="mx-auto flex h-full max-w-6xl items-center justify-between gap-2 px-gutter">
        <Link
          to={isSingleSchool ? '/login' : '/home'}
          className="flex min-w-0 items-center gap-2 text-xl font-semibold"
        >
          {logo ? (
            <img src={logo} alt={name} className="size-9 object-contain" onError={() => setLogoBroken(true)} />
          ) : (
            <span
              aria-hidden
              className="grid size-9 shrink-0 place-items-center rounded-md bg-work text-base text-on-work"
            >
              {name.slice(0, 2).toUpperCase()}
            </span>
          )}
          <span className="truncate">
            {name}
            <span className="text-work-ink">.</span>
          </span>
        </Link>
        {hasMenu && (
          <>
            <nav className="flex items-center gap-2 max-md:hidden">
              {links('px-3')}
              {buttons('ghost')}
            </nav>
            <span className="md:hidden">
              <IconButton
                label="Menu"
                icon={isOpen ? X : Menu}
                aria-expanded={isOpen}
                onClick={() => setOpen(!isOpen)}
              />
            </span>
            <nav
              inert={!isOpen}
              className={clsx(
                'absolute inset-x-0 top-full grid grid-cols-2 gap-2 bg-raised p-gutter shadow-pop transition-all duration-200 md:hidden',
                !isOpen && 'invisible -translate-y-5 opacity-0',
              )}
            >
              {links('col-span-2 flex h-control items-center justify-between')}
              {buttons('outline')}
            </nav>
          </>
        )}
      </div>
    </header>
  )
}
