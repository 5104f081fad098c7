/*
 * Grants reading when one test passes: teacher profile, either role flag, or permission.
 */
import type { Reader } from '@/core/viewer'

export const readsTeachingDocuments: Reader = ({ user, isKepsek, isKurikulum, can }) =>
  !!user?.guru_profile || isKepsek || isKurikulum || can('curriculum.view')
