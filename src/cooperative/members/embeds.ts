import { lazy } from 'react'

export const Members = lazy(() => import('./Members'))

/** A member's profile by id, to be read only. */
export const MemberDetailModalProxy = lazy(() => import('./MemberDetailModalProxy'))

export const MemberSavingsPassbookModal = lazy(() => import('./MemberSavingsPassbookModal'))

export const MemberBulkAddModal = lazy(() => import('./MemberBulkAddModal'))

/** Enrols a student or somebody of the staff at the till, and hands the new member to `onRegistered`. */
export const QuickRegisterModal = lazy(() => import('./QuickRegisterModal'))
