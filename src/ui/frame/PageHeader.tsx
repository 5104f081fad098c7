import clsx from 'clsx'
import { ChevronLeft } from 'lucide-react'
import { isValidElement, lazy, Suspense, type ReactNode } from 'react'
import { useLocation, useNavigate } from 'react-router'

import { useRoleFlags } from '@/navigation/roles/state'
import { AppButton } from '@/ui/controls/AppButton'

import { isHomePath } from './backTarget'

const StandardsOfPage = lazy(() => import('@/ui/frame/standards/StandardsOfPage'))

type Props = {
  toolbar?: ReactNode
  /** The page's key among the quality standards. */
  moduleKey?: string
  /** Where "back" leads a visitor who came by a link from outside. */
  up: string
  onBack?: () => void
}

/** Above a page's content: on phones the way back, on desks the standards that administrators see, and the tools. */
export function PageHeader({ toolbar, moduleKey, up, onBack }: Props) {
  const { pathname } = useLocation()
  const navigate = useNavigate()
  const { isAdmin } = useRoleFlags()
  const hasTools = isValidElement(toolbar) || typeof toolbar === 'string' || typeof toolbar === 'number'
  const hasBack = !isHomePath(pathname)
  if (!hasTools && !hasBack && !isAdmin) return null

  function goBack() {
    if (onBack) return onBack()
    // The router numbers the pages that were visited in this application.
    if (history.state?.idx > 0) void navigate(-1)
    else void navigate(up)
  }
  return (
    <div
      className={clsx(
        'flex flex-wrap items-center gap-2 max-lg:px-gutter max-lg:pt-2',
        !hasTools && (isAdmin ? 'lg:min-h-control-sm' : 'lg:hidden'),
        !hasTools && !hasBack && 'max-lg:hidden',
      )}
    >
      {hasBack && (
        <AppButton variant="ghost" className="-ml-2 lg:hidden" title="Kembali ke halaman sebelumnya" onClick={goBack}>
          <ChevronLeft aria-hidden /> Kembali
        </AppButton>
      )}
      <PageStandards moduleKey={moduleKey} />
      {hasTools && <div className="ml-auto flex flex-wrap items-center justify-end gap-2">{toolbar}</div>}
    </div>
  )
}

/** Which quality standards the page on screen keeps: for administrators, where there is room. */
export function PageStandards({ moduleKey }: { moduleKey?: string }) {
  const { pathname } = useLocation()
  const { isAdmin } = useRoleFlags()
  return (
    isAdmin && (
      <div className="max-lg:hidden">
        <Suspense>
          <StandardsOfPage moduleKey={moduleKey} pathname={pathname} />
        </Suspense>
      </div>
    )
  )
}
