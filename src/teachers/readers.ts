/*
 * Decides from a viewer's roles and permissions who may read staff, teaching assignments and
 * papers. The rules for papers rest on permissions alone.
 */
import type { Reader } from '@/core/viewer'

/** The principal reads everything, and changes nothing. */
export const readsStaff: Reader = ({ isKurikulum, isTUKepala, isTUKepegawaian, isKepsek, can }) =>
  isKurikulum || isTUKepala || isTUKepegawaian || isKepsek || can('academic.teachers.view.list')

export const readsAssignments: Reader = ({ isKurikulum, canAny }) =>
  isKurikulum || canAny(['academic.teaching.view', 'academic.teaching.manage'])

export const readsStudentPapers: Reader = ({ canAny }) => canAny(['academic.students.manage', 'documents.upload'])

export const readsStaffPapers: Reader = ({ canAny }) => canAny(['academic.teachers.manage', 'documents.upload'])

/**
 * documents.upload alone satisfies both halves, while a manage permission satisfies only its own.
 */
export const readsPapers: Reader = (viewer) => readsStudentPapers(viewer) || readsStaffPapers(viewer)
