/*
 * Decides who may read each academic register: `isKurikulum` is enough, and otherwise a view
 * capability is needed.
 */
import type { Reader } from '@/core/viewer'

export const readsYears: Reader = ({ isKurikulum, can }) => isKurikulum || can('academic.years.view.list')

export const readsSemesters: Reader = ({ isKurikulum, can }) => isKurikulum || can('academic.semesters.view.list')

export const readsMajors: Reader = ({ isKurikulum, can }) => isKurikulum || can('academic.structures.view.list')

export const readsSubjects: Reader = ({ isKurikulum, can }) => isKurikulum || can('academic.subjects.view.list')

/**
 * Either capability will do, for the tree or the list, and `isKepsek` needs neither.
 */
export const readsPosts: Reader = ({ isKurikulum, isKepsek, canAny }) =>
  isKurikulum || isKepsek || canAny(['academic.structures.view.tree', 'academic.structures.view.list'])
