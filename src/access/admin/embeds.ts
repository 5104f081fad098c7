/*
 * Each page's code is loaded only when it is first rendered.
 */
import { lazy } from 'react'

export const UsersPage = lazy(() => import('./UsersPage'))
export const RoleManagementPage = lazy(() => import('./RoleManagementPage'))
export const StaffActivityLogPage = lazy(() => import('./StaffActivityLogPage'))
