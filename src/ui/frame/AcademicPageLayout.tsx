import clsx from 'clsx'
import { ChevronLeft } from 'lucide-react'
import { isValidElement, type ReactNode } from 'react'
import { useLocation, useNavigate } from 'react-router'

import { useRoleFlags } from '@/navigation/roles/state'
import { AppButton } from '@/ui/controls/AppButton'
import { LoadingIndicator } from '@/ui/feedback/LoadingIndicator'

import { backTarget, isHomePath } from './backTarget'
import { InfraErrorBoundary } from './InfraErrorBoundary'
import { Page } from './Page'
import { AccessDenied, PageFigures, type PageFigure } from './PageParts'
import { usePageGuide, useTvMode, type InstructionData } from './pageState'

type Props = {
  title?: string
  /** Above everything, such as the tabs of a module. */
  topSlot?: ReactNode
  stats?: PageFigure[]
  isLoadingStats?: boolean
  instruction?: InstructionData
  toolbar?: ReactNode
  isLoading?: boolean
  /** Administrators may see every page. */
  canView?: boolean
  permissionMessage?: string
  onBack?: () => void
  children?: ReactNode
}

/** The frame of a module's page: who may see it, the way back, its figures and its content. */
export function AcademicPageLayout(props: Props) {
  const { title = 'Akademik', isLoading, canView = true } = props
  const { permissionMessage = 'Anda tidak memiliki izin untuk mengakses halaman ini.' } = props
  const { isAdmin } = useRoleFlags()
  usePageGuide(props.instruction)
  const denied = !isAdmin && !canView
  return (
    <Page title={title}>
      {isLoading && <LoadingIndicator size="lg" className="min-h-100" />}
      {!isLoading && denied && <AccessDenied message={permissionMessage} />}
      {!isLoading && !denied && <Content {...props} title={title} />}
    </Page>
  )
}

function Content({ title, topSlot, stats = [], isLoadingStats = false, toolbar, onBack, children }: Props) {
  const { isTvMode } = useTvMode()
  return (
    <div className={clsx('flex flex-col gap-2 lg:gap-3', isTvMode && 'min-h-dvh p-6')}>
      {!isTvMode && topSlot}
      {!isTvMode && <HeaderRow toolbar={toolbar} onBack={onBack} />}
      <PageFigures stats={stats} isLoading={isLoadingStats} />
      <InfraErrorBoundary fallbackTitle={`Gagal memuat halaman ${title}`}>{children}</InfraErrorBoundary>
    </div>
  )
}

function HeaderRow({ toolbar, onBack }: Pick<Props, 'toolbar' | 'onBack'>) {
  const { pathname } = useLocation()
  const navigate = useNavigate()
  const { isKepsek } = useRoleFlags()
  const tools = isValidElement(toolbar) || typeof toolbar === 'string' || typeof toolbar === 'number'
  const hasBack = !isHomePath(pathname)
  if (!tools && !hasBack) return null

  function goBack() {
    if (onBack) return onBack()
    // The router numbers the pages that were visited in this application.
    if (history.state?.idx > 0) void navigate(-1)
    else void navigate(backTarget(pathname, isKepsek))
  }
  return (
    <div className={clsx('flex flex-wrap items-center gap-2 max-lg:px-gutter max-lg:pt-2', !tools && 'lg:hidden')}>
      {hasBack && (
        <AppButton variant="ghost" className="-ml-2 lg:hidden" title="Kembali ke halaman sebelumnya" onClick={goBack}>
          <ChevronLeft aria-hidden /> Kembali
        </AppButton>
      )}
      {tools && <div className="ml-auto flex flex-wrap items-center justify-end gap-2">{toolbar}</div>}
    </div>
  )
}
