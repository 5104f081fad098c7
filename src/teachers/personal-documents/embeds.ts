/*
 * Loads the document views on first render; whoever shows one needs a Suspense boundary above it.
 */
import { lazy } from 'react'

export const GuruDocsPanel = lazy(() => import('./GuruDocsPanel'))
export const SelfMemberDocsSection = lazy(() => import('./SelfMemberDocsSection'))
export const MemberDocsPanel = lazy(() => import('./MemberDocsPanel'))
export const MemberDocsViewer = lazy(() => import('./MemberDocsViewer'))
