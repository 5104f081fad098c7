/*
 * Holds the state behind an error screen. handleError logs a failure and stores it, which makes
 * hasError true; handleRetry clears it again until the retries are used up, and then reloads the
 * page. The count never goes down, so the limit covers all failures while the component stays
 * mounted.
 */
import { useState } from 'react'

import { logger } from '@/core/logger'
import { isMissingCode } from '@/core/reload'

export type ErrorDetails = { componentStack: string }
type Caught = { error?: Error; errorInfo: ErrorDetails; errorId: string }

type Options = { onError?: (error: Error | undefined, info: ErrorDetails) => void; maxRetries?: number }

/** How often a screen has failed and been tried again, and what went wrong last. */
export function useErrorBoundary({ onError, maxRetries = 3 }: Options = {}) {
  const [retryCount, setRetryCount] = useState(0)
  // hasError depends on this record and not on the error inside it, which may be undefined.
  const [caught, setCaught] = useState<Caught>()

  function handleError(error: Error | undefined, errorInfo: ErrorDetails) {
    const errorId = `error_${Date.now()}_${Math.random().toString(36).slice(2, 11)}`
    const report = { message: error?.message, stack: error?.stack, ...errorInfo, errorId }
    logger.error('🚨 Error Boundary caught an error:', report)
    setCaught({ error, errorInfo, errorId })
    onError?.(error, errorInfo)
    logger.info('📊 Error reported to tracking service:', report)
  }

  function handleRetry() {
    // With three retries allowed, presses at counts 0, 1 and 2 clear the failure; the press at 3
    // reloads.
    if (retryCount >= maxRetries) return location.reload()
    setRetryCount(retryCount + 1)
    setCaught(undefined)
  }

  const handleGoHome = () => location.assign('/')
  return {
    hasError: !!caught,
    ...caught,
    retryCount,
    maxRetries,
    handleError,
    handleRetry,
    handleGoHome,
    getErrorMessage,
  }
}

/** Browsers say "Failed to fetch" also of missing code, so that comes first. */
export function getErrorMessage(error: Error) {
  if (isMissingCode(error)) return 'Aplikasi telah diperbarui. Silakan muat ulang halaman.'
  if (error.message.includes('Network')) return 'Terjadi masalah koneksi. Silakan periksa koneksi internet Anda.'
  if (error.message.includes('fetch')) return 'Gagal memuat data. Silakan coba lagi.'
  return 'Terjadi kesalahan yang tidak terduga. Silakan coba lagi.'
}
