import type { ScreenRoute } from '@/core/screen'

// It is membership, not a right, that admits to the meeting.
export const routes: ScreenRoute[] = [{ path: '/cooperative/rat', screen: () => import('./RatMeetingPage') }]
