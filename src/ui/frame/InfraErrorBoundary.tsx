/*
 * Catches what fails while its children are drawn and puts a notice with a retry in their place.
 * The derived state switches to the notice first; the catch hook then logs the failure and stores
 * the component stack. A retry or a new `place` goes back to the initial state, which mounts the
 * children afresh. Code that could not be loaded takes another way on a retry: the page is
 * reloaded, and the state stays as it is.
 */
import type { QueryKey } from '@tanstack/react-query'
import { RefreshCw, TriangleAlert } from 'lucide-react'
import { Component, type ErrorInfo, type ReactNode } from 'react'
import toast from 'react-hot-toast'

import { cache } from '@/core/cache'
import { isMissingCode, reloadForMissingCode, reloadPage } from '@/core/reload'
import { AppButton } from '@/ui/controls/AppButton'
import { Notice } from '@/ui/feedback/Feedback'

type Props = {
  fallbackTitle?: string
  /** Read again on a retry. */
  queryKeyToInvalidate?: readonly unknown[]
  /** Another place is tried without being asked. */
  place?: string
  children: ReactNode
}

type State = { hasError: boolean; error?: Error; errorInfo?: string; showDetails: boolean }

/**
 * Also the state a reset goes back to. `setState` merges, so the undefined fields are written out:
 * a field left out here would keep the old error after a reset.
 */
const whole: State = { hasError: false, error: undefined, errorInfo: undefined, showDetails: false }

/** Keeps a broken tab or page from taking the rest of the screen with it. */
export class InfraErrorBoundary extends Component<Props, State> {
  override state = whole

  static getDerivedStateFromError = (error: Error): Partial<State> => ({ hasError: true, error })

  override componentDidCatch(error: Error, { componentStack }: ErrorInfo) {
    console.error('❌ [InfraErrorBoundary] Caught cascade error:', error, componentStack)
    // The details show this only when the error carries no stack of its own.
    this.setState({ errorInfo: componentStack ?? undefined })
    // What is caught here is no longer told to the window.
    reloadForMissingCode(error)
  }

  /**
   * React hands over the previous props here. The reset clears `hasError`, and the update it
   * causes no longer sees a different place, so this cannot go round in circles: if the new place
   * fails too, its notice stays.
   */
  override componentDidUpdate({ place }: Props) {
    // oxlint-disable-next-line react/no-did-update-set-state -- once for each place
    if (this.state.hasError && place !== this.props.place) this.setState(whole)
  }

  handleReset = async () => {
    // A browser may remember the failure as long as the page is open.
    if (isMissingCode(this.state.error)) {
      // When the reload does not go ahead, the notice stays and the user can try again.
      if (!(await reloadPage())) toast.error('Terjadi masalah koneksi. Silakan periksa koneksi internet Anda.')
      return
    }
    const { queryKeyToInvalidate: queryKey } = this.props
    if (queryKey) {
      console.info('🔄 [InfraErrorBoundary] Resetting query cache for keys:', queryKey)
      // Marks matching queries stale before the children mount again; otherwise they could be
      // drawn from the same cached data that broke them. Nobody waits for the new data, so the
      // children may first see the old.
      void cache.invalidateQueries({ queryKey: queryKey as QueryKey })
    }
    this.setState(whole)
  }

  toggleDetails = () => this.setState(({ showDetails }) => ({ showDetails: !showDetails }))

  override render() {
    const { fallbackTitle = 'Gagal Memuat Komponen Pemantauan', children } = this.props
    const { hasError, error, errorInfo, showDetails } = this.state
    if (!hasError) return children
    const text = isMissingCode(error)
      ? 'Halaman ini belum termuat. Periksa koneksi internet Anda, lalu coba lagi.'
      : 'Kami mendeteksi anomali pada struktur data tab ini. Tab lain tetap berjalan aktif berkat isolasi toleransi kesalahan klaster.'
    return (
      <div role="alert">
        <Notice icon={TriangleAlert} tone="danger" title={fallbackTitle} text={text}>
          <AppButton variant="outline" onClick={() => void this.handleReset()}>
            <RefreshCw aria-hidden /> Coba Muat Ulang Tab
          </AppButton>
          {error && (
            <AppButton variant="ghost" aria-expanded={showDetails} onClick={this.toggleDetails}>
              {showDetails ? 'Sembunyikan Teknis' : 'Lihat Rincian Teknis'}
            </AppButton>
          )}
        </Notice>
        {showDetails && (
          <pre className="mx-auto mb-4 max-h-80 max-w-2xl overflow-auto rounded-md bg-sunken p-3 text-left text-xs wrap-anywhere whitespace-pre-wrap">
            KESALAHAN SYSTEM: {error?.message || 'Terjadi kesalahan sistem internal.'}
            {'\n\n'}
            {error?.stack ?? errorInfo}
          </pre>
        )}
      </div>
    )
  }
}
