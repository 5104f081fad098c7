import type { ReactNode } from 'react'

import { AnalyticsCard, AnalyticsRow } from '@/ui/cards/AnalyticsCard'
import { AppAlert, AppAlertDescription, AppAlertTitle } from '@/ui/feedback/AppAlert'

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

export const AccessDenied = ({ message }: { message: string }) => (
  <AppAlert variant="destructive" className="max-lg:m-gutter">
    <AppAlertTitle>Akses Ditolak</AppAlertTitle>
    <AppAlertDescription>{message}</AppAlertDescription>
  </AppAlert>
)
