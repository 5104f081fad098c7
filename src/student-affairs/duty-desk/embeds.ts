import { lazy } from 'react'

/** The duty desk within the staff workspace. */
export const StaffPiketOperasionalTab = lazy(() => import('./StaffPiketOperasionalTab'))
