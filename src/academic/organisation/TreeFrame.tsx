/*
 * Puts a tree of the chart on screen in the form that suits its width, and covers the moments when
 * it cannot be shown. `Tree` passes its root and the card options on to the list or the wide
 * chart, inside an error boundary of its own, so that one failing tree leaves its neighbours
 * standing. `TreeSkeleton` stands in while data is read.
 */
import { RefreshCw, Unplug } from 'lucide-react'
import { Component, type ReactNode } from 'react'

import { useIsMobile } from '@/core/breakpoints'
import { logger } from '@/core/logger'
import { AppButton } from '@/ui/controls/AppButton'
import { Notice } from '@/ui/feedback/Feedback'
import { Skeleton } from '@/ui/feedback/Skeleton'

import type { ChartActions } from './NodeCard'
import type { StrukturNode } from './rules'
import { StrukturTreeDesktop, StrukturTreeMobile } from './StrukturTree'

type Props = { root: StrukturNode; actions?: ChartActions; editingId?: string }

/** One tree of the chart, as the screen has room for it. */
export function Tree({ root, ...chart }: Props) {
  // Two different components, so crossing the breakpoint mounts the tree anew and drops any state
  // held inside it.
  const View = useIsMobile() ? StrukturTreeMobile : StrukturTreeDesktop
  return (
    <TreeErrorBoundary>
      <View data={root} {...chart} />
    </TreeErrorBoundary>
  )
}

/** Keeps a broken branch from taking the rest of the chart with it. */
export class TreeErrorBoundary extends Component<{ fallback?: ReactNode; children: ReactNode }, { hasError: boolean }> {
  override state = { hasError: false }

  /**
   * React calls this after a child has thrown while rendering; the returned state makes the next
   * `render` show the replacement.
   */
  static getDerivedStateFromError = () => ({ hasError: true })

  override componentDidCatch(error: Error) {
    logger.error('[TreeErrorBoundary] caught error:', error)
  }

  override render() {
    // The retry button clears the flag and renders the same children again; if they still throw,
    // the notice returns. A `fallback` given by the parent replaces the notice together with that
    // button.
    if (!this.state.hasError) return this.props.children
    return (
      this.props.fallback ?? (
        <div role="alert">
          <Notice
            icon={Unplug}
            tone="danger"
            title="Gagal Memuat Cabang"
            text="Terjadi kesalahan saat merender bagian struktur ini."
          >
            <AppButton variant="outline" onClick={() => this.setState({ hasError: false })}>
              <RefreshCw aria-hidden /> Muat Ulang Bagian
            </AppButton>
          </Notice>
        </div>
      )
    )
  }
}

const times = (count: number, block: (i: number) => ReactNode) => Array.from({ length: count }, (_, i) => block(i))

/** Holds the chart's place while it is read. */
export const TreeSkeleton = () => (
  <div role="status" aria-label="Memuat struktur" className="flex flex-wrap justify-center gap-6 overflow-hidden py-4">
    {times(3, (block) => (
      <div key={block} className="grid justify-items-center gap-2">
        <Skeleton className="h-17.5 w-55 rounded-lg" />
        {times(2, (post) => (
          <Skeleton key={post} className="h-16 w-55 rounded-none" />
        ))}
        {times(4, (member) => (
          <Skeleton key={member} className="h-13 w-50 rounded-lg" />
        ))}
      </div>
    ))}
  </div>
)
