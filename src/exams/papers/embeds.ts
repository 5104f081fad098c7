import { lazy } from 'react'

/** The signs for the rooms' doors. */
export const CbtLabelRuangModal = lazy(() => import('./CbtLabelRuangModal'))

/** The cards with which one class signs in. */
export const CbtKartuLoginModal = lazy(() => import('./CbtKartuLoginModal'))

/** Who watches over which room on which day. */
export const CbtMatrixPengawasPrintModal = lazy(() => import('./CbtMatrixPengawasPrintModal'))
