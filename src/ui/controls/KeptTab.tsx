import { Activity, Suspense, useState, type ReactNode } from 'react'

import { Spinner } from '@/ui/feedback/Feedback'

/** What a `TabSwitcher` shows. Once it was open it stays mounted, and keeps what was typed there. */
export function KeptTab({ isOpen, children }: { isOpen: boolean; children: ReactNode }) {
  const [wasOpened, keep] = useState(isOpen)
  if (isOpen && !wasOpened) keep(true)
  return (
    wasOpened && (
      <Activity mode={isOpen ? 'visible' : 'hidden'}>
        <Suspense fallback={<Spinner />}>{children}</Suspense>
      </Activity>
    )
  )
}
