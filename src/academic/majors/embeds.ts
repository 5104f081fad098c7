import { lazy } from 'react'

/** The school's majors and programmes; also a section of the administrator's workspace. */
export const JurusanPage = lazy(() => import('./JurusanPage'))
