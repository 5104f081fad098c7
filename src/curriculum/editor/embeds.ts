import { lazy } from 'react'

export const WordEditorModal = lazy(() => import('./WordEditorModal'))
/** Brings `buildSharedKopHtml`, the letterhead for a page of that editor. */
export const loadLetterheadBlocks = () => import('./letterheads')
