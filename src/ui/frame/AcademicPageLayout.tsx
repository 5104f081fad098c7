import clsx from 'clsx'
import type { ReactNode } from 'react'
import { useLocation } from 'react-router'

import { useRoleFlags } from '@/core/rights'

import { backTarget } from './backTarget'
import { InfraErrorBoundary } from './InfraErrorBoundary'
import { PageHeader } from './PageHeader'
import { GuardedPage, PageFigures, type PageFigure } from './PageParts'
import { useTvMode, type InstructionData } from './pageState'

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
  /** The page's key among the quality standards; its queries are read again after a failure. */
  hardeningModuleKey?: string
  onBack?: () => void
  children?: ReactNode
}

/** The frame of a module's page: who may see it, the way back, its figures and its content. */
export function AcademicPageLayout(props: Props) {
  const { title = 'Akademik', instruction, isLoading, canView = true } = props
  const { permissionMessage = 'Anda tidak memiliki izin untuk mengakses halaman ini.' } = props
  const { isAdmin } = useRoleFlags()
  const guard = { title, instruction, isLoading, canView: isAdmin || canView, permissionMessage }
  return (
    <GuardedPage {...guard}>
      <Content {...props} title={title} />
    </GuardedPage>
  )
}

function Content(props: Props) {
  const { title, topSlot, stats = [], isLoadingStats = false, toolbar, hardeningModuleKey: key, onBack } = props
  const { isTvMode } = useTvMode()
  const { isKepsek } = useRoleFlags()
  const up = backTarget(useLocation().pathname, isKepsek)
  return (
    <div className={clsx('flex flex-col gap-2 lg:gap-3', isTvMode && 'min-h-dvh p-6')}>
      {!isTvMode && topSlot}
      {!isTvMode && <PageHeader toolbar={toolbar} moduleKey={key} up={up} onBack={onBack} />}
      <PageFigures stats={stats} isLoading={isLoadingStats} />
      <InfraErrorBoundary
        fallbackTitle={`Gagal memuat halaman ${title}`}
        queryKeyToInvalidate={key ? [key] : undefined}
      >
        {props.children}
      </InfraErrorBoundary>
    </div>
  )
}
