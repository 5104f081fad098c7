import { lazy } from 'react'

// They only show the page that they are given: sorting, paging and reminding are their host's.
export const StudentComplianceList = lazy(() => import('./StudentComplianceList'))
export const TeacherComplianceList = lazy(() => import('./TeacherComplianceList'))
