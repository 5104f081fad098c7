import type { QueryKey } from '@tanstack/react-query'
import { RefreshCw, TriangleAlert } from 'lucide-react'
import { Component, type ErrorInfo, type ReactNode } from 'react'

import { cache } from '@/core/cache'
import { AppButton } from '@/ui/controls/AppButton'
import { Notice } from '@/ui/feedback/Feedback'

type Props = {
  fallbackTitle?: string
  /** Read again on a retry. */
  queryKeyToInvalidate?: QueryKey
  /** Another place is tried without being asked. */
  place?: string
  children: ReactNode
}

// In the words of Chromium, Firefox and Safari. A browser may remember the failure as long as the page is open.
const codeIsMissing = /dynamically imported module|importing a module script/i

/** Keeps a broken tab or page from taking the rest of the screen with it. */
export class InfraErrorBoundary extends Component<Props, { error?: Error }> {
  override state: { error?: Error } = {}

  static getDerivedStateFromError = (error: Error) => ({ error })

  override componentDidCatch(error: Error, { componentStack }: ErrorInfo) {
    console.error('❌ [InfraErrorBoundary] Caught cascade error:', error, componentStack)
  }

  override componentDidUpdate({ place }: Props) {
    // oxlint-disable-next-line react/no-did-update-set-state -- once for each place
    if (this.state.error && place !== this.props.place) this.setState({ error: undefined })
  }

  handleReset = () => {
    if (navigator.onLine && codeIsMissing.test(this.state.error?.message ?? '')) return location.reload()
    const { queryKeyToInvalidate: queryKey } = this.props
    if (queryKey) void cache.invalidateQueries({ queryKey })
    this.setState({ error: undefined })
  }

  override render() {
    const { fallbackTitle = 'Gagal Memuat Komponen Pemantauan', children } = this.props
    const { error } = this.state
    if (!error) return children
    return (
      <div role="alert">
        <Notice
          icon={TriangleAlert}
          tone="danger"
          title={fallbackTitle}
          text="Bagian lain tetap dapat digunakan. Coba muat ulang bagian ini."
        >
          <AppButton variant="outline" onClick={this.handleReset}>
            <RefreshCw aria-hidden /> Coba Muat Ulang Tab
          </AppButton>
        </Notice>
      </div>
    )
  }
}
