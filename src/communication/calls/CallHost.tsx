/*
 * Keeps the telephone listening while mounted and draws the call windows from its state. Each
 * window has its own Suspense, so loading one does not hide the other when a second caller rings
 * during a call.
 */
import { lazy, Suspense, useEffect } from 'react'

import { calls, useDirectCall } from './state'

const IncomingCallModal = lazy(() => import('./IncomingCallModal'))
const ActiveCallOverlay = lazy(() => import('./ActiveCallOverlay'))

/** Answers the telephone on every screen, and shows the call wherever it was begun. */
export default function CallHost() {
  const call = useDirectCall()
  // The effect hands back what standBy returns, which React runs on unmount.
  useEffect(() => calls.standBy(), [])
  return (
    <>
      <Suspense>{call.targetUser && <ActiveCallOverlay call={call} targetUser={call.targetUser} />}</Suspense>
      <Suspense>
        {call.incomingCall && (
          <IncomingCallModal
            incomingCall={call.incomingCall}
            onAccept={() => void call.acceptCall()}
            onReject={call.rejectCall}
          />
        )}
      </Suspense>
    </>
  )
}
