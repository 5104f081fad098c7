import type { Reader } from '@/core/viewer'

export const readsTeachingDocuments: Reader = ({ user, isKepsek, can }) =>
  !!user?.guru_profile || isKepsek || can('curriculum.view')
