import { TriangleAlert } from 'lucide-react'
import { Activity, Component, useEffect, useEffectEvent, useState, type ErrorInfo, type ReactNode } from 'react'

import { reloadForMissingCode } from '@/core/reload'
import { Failure } from '@/core/request'
import { AppCard } from '@/ui/cards/AppCard'
import { AppButton } from '@/ui/controls/AppButton'

import { useErrorBoundary, type ErrorDetails } from './useErrorBoundary'

type Props = {
  /** In place of the card. */
  fallback?: ReactNode
  onError?: (error: Error | undefined, info: ErrorDetails) => void
  children: ReactNode
}

/** A browser that may not play a sound, or a camera that cannot be adjusted, breaks no screen. */
const harmless = ['play()', 'AbortError', 'NotAllowedError', 'setPhotoOptions', 'applyConstraints', 'ImageCapture']

/**
 * For screens that must never go blank, such as the exam room: whatever fails there, a card offers to go on.
 * A request that fails in the background is no reason to take the screen away; who sent it has to tell the user.
 */
export function GlobalErrorBoundary({ fallback, onError, children }: Props) {
  const boundary = useErrorBoundary({ onError })
  const { hasError, error, handleError } = boundary
  const [undrawable, setUndrawable] = useState<Error>()

  const onWindowError = useEffectEvent((event: ErrorEvent) => {
    const failure = event.error as Error | undefined
    if (failure) handleError(failure, { componentStack: failure.stack ?? '' })
  })
  const onRejection = useEffectEvent(({ reason }: PromiseRejectionEvent) => {
    if (reason instanceof Failure || harmless.some((word) => String(reason).includes(word))) return
    const failure = reason instanceof Error ? reason : new Error(String(reason))
    handleError(failure, { componentStack: failure.stack ?? '' })
  })
  useEffect(() => {
    addEventListener('error', onWindowError)
    addEventListener('unhandledrejection', onRejection)
    return () => {
      removeEventListener('error', onWindowError)
      removeEventListener('unhandledrejection', onRejection)
    }
  }, [])

  function onRenderError(failure: Error, info: ErrorDetails) {
    setUndrawable(failure)
    handleError(failure, info)
  }
  return (
    <>
      {hasError && (fallback ?? <ErrorCard {...boundary} />)}
      {/* Out of sight, a screen keeps what was typed into it. One that could not be drawn begins anew. */}
      {!(hasError && error === undrawable) && (
        <Activity mode={hasError ? 'hidden' : 'visible'}>
          <RenderErrors onError={onRenderError}>{children}</RenderErrors>
        </Activity>
      )}
    </>
  )
}

type RenderProps = { onError: (error: Error, info: ErrorDetails) => void; children: ReactNode }

/** What fails while it is drawn would otherwise take the whole page with it, this boundary included. */
class RenderErrors extends Component<RenderProps> {
  override state = { hasError: false }
  static getDerivedStateFromError = () => ({ hasError: true })
  override componentDidCatch(error: Error, { componentStack }: ErrorInfo) {
    this.props.onError(error, { componentStack: componentStack ?? '' })
    reloadForMissingCode(error)
  }
  override render() {
    return this.state.hasError ? null : this.props.children
  }
}

function ErrorCard(boundary: ReturnType<typeof useErrorBoundary>) {
  const { error, errorId, retryCount, maxRetries, handleRetry, handleGoHome, getErrorMessage } = boundary
  return (
    <div role="alert" className="grid min-h-dvh place-items-center bg-canvas p-gutter">
      <AppCard className="w-full max-w-lg">
        <div className="grid justify-items-center gap-1 text-center">
          <span className="mb-2 grid size-11 place-items-center rounded-lg bg-danger-soft text-danger-ink">
            <TriangleAlert className="size-5.5" aria-hidden />
          </span>
          <h1 className="text-lg font-semibold">Oops! Terjadi Kesalahan</h1>
          <p className="text-base text-balance text-muted">
            {error ? getErrorMessage(error) : 'Terjadi kesalahan yang tidak diketahui.'}
          </p>
        </div>
        <details className="my-4 rounded-md bg-sunken px-3 text-sm">
          <summary className="cursor-pointer py-2.5">Detail Teknis (Klik untuk melihat log)</summary>
          <dl className="grid gap-2 pb-3 wrap-anywhere">
            <Detail name="Error ID:">{errorId}</Detail>
            <Detail name="Pesan:">{error?.message}</Detail>
            {error?.stack && (
              <Detail name="Stack Trace:">
                <pre className="max-h-48 overflow-auto text-xs">{error.stack}</pre>
              </Detail>
            )}
          </dl>
        </details>
        <div className="flex flex-wrap justify-center gap-2">
          <AppButton onClick={handleRetry}>{retryCount < maxRetries ? 'Coba Lagi' : 'Muat Ulang Halaman'}</AppButton>
          <AppButton variant="outline" onClick={handleGoHome}>
            Ke Beranda
          </AppButton>
        </div>
        <p className="mt-3 text-center text-sm text-faint">
          Percobaan: {retryCount}/{maxRetries}
        </p>
      </AppCard>
    </div>
  )
}

const Detail = ({ name, children }: { name: string; children: ReactNode }) => (
  <div>
    <dt className="font-medium">{name}</dt>
    <dd className="text-muted">{children}</dd>
  </div>
)
