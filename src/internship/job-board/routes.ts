/*
 * Ties three paths to their screens and to the capabilities listed for each. The imports sit
 * inside functions, so a screen's code loads only once its function is called.
 */
import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [
  {
    path: '/hubin/bkk',
    screen: () => import('./BkkPage'),
    capability: [
      'hubin.self.bkk',
      'hubin.bkk.manage',
      'hubin.lamaran.manage',
      'hubin.partners.manage',
      'hubin.pkl.view.list',
    ],
  },
  {
    path: '/hubin/tracer',
    screen: () => import('./TracerStudyPage'),
    capability: ['hubin.self.tracer', 'hubin.tracer.view', 'hubin.partners.manage'],
  },
  { path: '/hubin/tefa', screen: () => import('./TefaSection'), capability: ['hubin.tefa.manage'] },
]
