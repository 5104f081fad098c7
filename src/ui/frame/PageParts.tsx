/*
 * What page frames share: the row of figures above the content and the guard around it. The
 * figures become cards or, on phones, a single line to swipe. The guard hands over the page's
 * guide, then chooses between the loading indicator, the content and a refusal.
 */
import type { ReactNode } from 'react'

import { useIsMobile } from '@/core/breakpoints'
import { AnalyticsCard, AnalyticsRow } from '@/ui/cards/AnalyticsCard'
import { scrollable } from '@/ui/controls/scrollable'
import { AppAlert, AppAlertDescription, AppAlertTitle } from '@/ui/feedback/AppAlert'
import { LoadingIndicator } from '@/ui/feedback/LoadingIndicator'
import { Skeleton } from '@/ui/feedback/Skeleton'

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
  // Stands before the early returns because a hook has to run on every render.
  const isMobile = useIsMobile()
  if (!isLoading && !stats.length) return null
  // The line has no place for `subCards`, so a single figure that has them turns the whole row
  // into cards.
  if (isMobile && !stats.some(({ subCards }) => !!subCards)) return <FigureLine stats={stats} isLoading={isLoading} />
  // Here an empty list means that the figures are still loading: four blank cards hold their
  // place. Blank titles cannot serve as keys, hence the index below.
  const figures: PageFigure[] = stats.length ? stats : Array.from({ length: 4 }, () => ({ title: '', value: '' }))
  return (
    <AnalyticsRow>
      {figures.map((figure, i) => (
        <AnalyticsCard key={figure.title || i} mobileCompact isLoading={isLoading} {...figure} />
      ))}
    </AnalyticsRow>
  )
}

/** A phone has its room for the rows. What the line cannot hold is reached by swiping it. */
const FigureLine = ({ stats, isLoading }: { stats: PageFigure[]; isLoading: boolean }) => (
  <div
    {...scrollable('Ringkasan')}
    aria-busy={isLoading}
    className="-mb-2 flex min-h-7 gap-4 overflow-x-auto px-gutter text-sm whitespace-nowrap"
  >
    {stats.map(({ title, value, subtitle, onClick }) => {
      // A figure that does something is a real button, so the keyboard reaches it. The title is
      // the key, so titles within one list must differ.
      const Figure = onClick ? 'button' : 'div'
      return (
        <Figure key={title} title={subtitle} className="flex items-center gap-1.5" onClick={onClick}>
          <span className={onClick ? 'text-work-ink' : 'text-muted'}>{title}</span>
          <span className="font-semibold">{isLoading ? <Skeleton className="h-3 w-6" /> : value}</span>
        </Figure>
      )
    })}
  </div>
)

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
  // Runs whatever is shown below, even while loading or for a visitor who is refused.
  usePageGuide(instruction)
  // Loading is asked first, so no refusal flashes up before the rights are known. The children
  // mount in one branch alone: their effects do not start before that, and if `isLoading` turns
  // true again they are unmounted and lose their state.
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
