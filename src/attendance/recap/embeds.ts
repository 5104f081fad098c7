import { lazy } from 'react'

/** A class's month, with its own filters, export and print. */
export const RekapBulananKelasContent = lazy(() => import('./RekapBulananKelasContent'))
/** The month of all classes of a major. */
export const RekapKolektifView = lazy(() => import('./RekapKolektifView'))
/** Who was present in a teacher's subjects, and who may sit the exams. */
export const StaffRekapMapelTab = lazy(() => import('./StaffRekapMapelTab'))
