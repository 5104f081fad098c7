import type { ScreenRoute } from '@/core/screen'

// Until the counselling workspace has pages of its own around these sections.
export const routes: ScreenRoute[] = ['/bpbk/pemanggilan', '/bpbk/rujukan'].map((path) => ({
  path,
  screen: () => import('./SectionPage'),
  capability: ['bpbk.view', 'view_bpbk'],
  placeholder: true,
}))
