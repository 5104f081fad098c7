/*
 * Registers the correspondence page under two paths, with and without a section, which share one
 * lazily imported screen and one list of capabilities.
 */
import type { ScreenRoute } from '@/core/screen'

const office = {
  screen: () => import('./CorrespondencePage'),
  capability: [
    'correspondence.inbox.view',
    'correspondence.inbox.manage',
    'correspondence.outbox.view',
    'correspondence.outbox.manage',
    'correspondence.outbox.sign',
  ],
} satisfies Omit<ScreenRoute, 'path'>

export const routes: ScreenRoute[] = [
  { path: '/correspondence', ...office },
  { path: '/correspondence/:section', ...office, example: '/correspondence/surat-masuk' },
]
