import { lazy } from 'react'

/** A meeting with sound and picture, above everything else. Who gives the same `roomId` meets in the same room. */
export const VirtualMeetingModal = lazy(() => import('./VirtualMeetingModal'))
