import { lazy } from 'react'

/** The campus plan in a dialog, with one exam room marked. */
export const CbtDenahModal = lazy(() => import('./CbtDenahModal'))
export const SarprasDenahTab = lazy(() => import('./SarprasDenahTab'))
/** Shows the plans that it is given and asks the server nothing: for open pages. Clean them with `cleanPlan`. */
export const DenahViewer = lazy(() => import('./DenahViewer'))
