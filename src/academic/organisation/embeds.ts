import { lazy } from 'react'

/** Where the school's posts are filled; also a section of the administrator's workspace. */
export const StrukturOrganisasiPage = lazy(() => import('./StrukturOrganisasiPage'))

/** One division and its people: the tab `struktur_organisasi` of the workspaces. */
export const DivisiStrukturOrganisasiView = lazy(() => import('./DivisiStrukturOrganisasiView'))

/** Where the school words what each role and position is to do. */
export const JobdeskSettingsPanel = lazy(() => import('./JobdeskSettingsPanel'))

/** What the signed-in user is to do. */
export const MyJobdeskWidget = lazy(() => import('./MyJobdeskWidget'))
