import type { ReactNode } from 'react'

import { AnalyticsCard, AnalyticsRow } from '@/ui/cards/AnalyticsCard'
import { AppAlert, AppAlertDescription, AppAlertTitle } from '@/ui/feedback/AppAlert'
import { LoadingIndicator } from '@/ui/feedback/LoadingIndicator'

import { Page } from './Page'
import { usePageGuide, type InstructionData } from './pageState'

export type PageFigure = {
  title: string
  value: ReactNode
  icon?: ReactNode
  gradient?: string
  subtitle?: string
  onClick?: () => void
  subCards?: ReactNode
  variant?: 'premium' | 'compact-premium'
}

/** The figures above a page's content. */
export function PageFigures({ stats, isLoading }: { stats: PageFigure[]; isLoading: boolean }) {
  if (!isLoading && !stats.length) return null
  const figures: PageFigure[] = stats.length ? stats : Array.from({ length: 4 }, () => ({ title: '', value: '' }))
  return (
    <AnalyticsRow>
      {figures.map((figure, i) => (
        <AnalyticsCard key={figure.title || i} mobileCompact isLoading={isLoading} {...figure} />
      ))}
    </AnalyticsRow>
  )
}

type GuardProps = {
  title?: string
  instruction?: InstructionData
  isLoading?: boolean
  canView: boolean
  permissionMessage: string
  children: ReactNode
}

/** Shows a page once it is ready, to those who may see it, and offers its guide meanwhile. */
export function GuardedPage({ title, instruction, isLoading, canView, permissionMessage, children }: GuardProps) {
  usePageGuide(instruction)
  return (
    <Page title={title}>
      {isLoading ? (
        <LoadingIndicator size="lg" className="min-h-100" />
      ) : canView ? (
        children
      ) : (
        <AccessDenied message={permissionMessage} />
      )}
    </Page>
  )
}

const AccessDenied = ({ message }: { message: string }) => (
  <AppAlert variant="destructive" className="max-lg:m-gutter">
    <AppAlertTitle>Akses Ditolak</AppAlertTitle>
    <AppAlertDescription>{message}</AppAlertDescription>
  </AppAlert>
)
