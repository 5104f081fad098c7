/*
 * Declares the two document screens, each imported only when its screen function is called. The
 * first lists the view capabilities of five categories, the second uses a readers rule.
 */
import type { ScreenRoute } from '@/core/screen'
import { readsDocumentLog } from '@/office/readers'

export const routes: ScreenRoute[] = [
  {
    path: '/documents',
    screen: () => import('./DocumentCenterPage'),
    capability: [
      'documents.view_administrative_documents',
      'documents.view_billing_documents',
      'documents.view_legal_documents',
      'documents.view_manual_documents',
      'documents.view_other_documents',
    ],
  },
  { path: '/documents/activities', screen: () => import('./DocumentActivityPage'), readers: readsDocumentLog },
]
