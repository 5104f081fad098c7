import { ArrowLeft } from 'lucide-react'
import { isValidElement, lazy, Suspense, type ReactNode } from 'react'
import { useLocation, useNavigate } from 'react-router'

import { isPlatformSuperAdmin } from '@/core/auth'
import { useAuthStore } from '@/core/session'
import { IconButton } from '@/ui/controls/AppButton'

import { isHomePath } from './backTarget'
import { InBar } from './Page'

const StandardsOfPage = lazy(() => import('@/ui/frame/standards/StandardsOfPage'))

type Props = {
  toolbar?: ReactNode
  /** The page's key among the quality standards. */
  moduleKey?: string
  /** Where "back" leads a visitor who came by a link from outside. */
  up: string
  onBack?: () => void
}

/** On phones the way back, on desks the page's standards: both in the bar. Below it, the page's tools. */
export function PageHeader({ toolbar, moduleKey, up, onBack }: Props) {
  const { pathname } = useLocation()
  const navigate = useNavigate()
  const hasTools = isValidElement(toolbar) || typeof toolbar === 'string' || typeof toolbar === 'number'

  function goBack() {
    if (onBack) return onBack()
    // The router numbers the pages that were visited in this application.
    if (history.state?.idx > 0) void navigate(-1)
    else void navigate(up)
  }
  return (
    <>
      {(onBack || !isHomePath(pathname)) && (
        <InBar place="back">
          <IconButton
            label="Kembali"
            title="Kembali ke halaman sebelumnya"
            icon={ArrowLeft}
            className="text-inherit hover:bg-black/10 hover:text-inherit lg:hidden"
            onClick={goBack}
          />
        </InBar>
      )}
      <PageStandards moduleKey={moduleKey} />
      {hasTools && (
        <div className="flex flex-wrap items-center justify-end gap-2 *:max-w-full max-lg:px-gutter max-lg:pt-2">
          {toolbar}
        </div>
      )}
    </>
  )
}

/** Which quality standards the page on screen keeps: for the platform's super-administrator, where there is room. */
export function PageStandards({ moduleKey }: { moduleKey?: string }) {
  const { pathname } = useLocation()
  const isPlatform = useAuthStore(({ user }) => isPlatformSuperAdmin(user?.role.name, user?.tenant_id))
  return (
    isPlatform && (
      <InBar place="notes">
        <Suspense>
          <StandardsOfPage moduleKey={moduleKey} pathname={pathname} />
        </Suspense>
      </InBar>
    )
  )
}
