import { Suspense, type ReactNode } from 'react'

import { LoadingIndicator } from '@/ui/feedback/LoadingIndicator'

/** Around a dialog whose code is loaded when it is first opened. */
export const OnDemand = ({ text = 'Memuat form...', children }: { text?: string; children: ReactNode }) => (
  <Suspense
    fallback={
      <div className="fixed inset-0 z-50 grid place-items-center bg-backdrop">
        <LoadingIndicator text={text} className="rounded-lg bg-raised px-8 py-6 shadow-dialog" />
      </div>
    }
  >
    {children}
  </Suspense>
)
