import { lazy } from 'react'

/** The staff workspace's tab of its own user. */
export const StaffProfilGuruTab = lazy(() => import('./StaffProfilGuruTab'))

/** The posts that a teacher holds, as chips. */
export const TeacherPosts = lazy(() => import('./TeacherPosts'))
/** Takes a teacher's photo. */
export const StaffPhotoCameraModal = lazy(() => import('./StaffPhotoCameraModal'))
export const PhotoPicker = lazy(async () => ({ default: (await import('./PhotoPicker')).PhotoPicker }))
export const ChangePasswordModal = lazy(() => import('./ChangePasswordModal'))

/** The signed-in user's identity card, to look at and to keep. */
export const MyIdentityCard = lazy(() => import('./MyIdentityCard'))
