// Who keeps the staff's records: those who may, and these posts without being told so.

export const officeRights = {
  view: 'academic.teachers.view.list',
  create: 'academic.teachers.create',
  update: 'academic.teachers.update',
} as const

export const officeStaff = ['isKurikulum', 'isTUKepala', 'isTUKepegawaian'] as const
/** The principal reads everything, and changes nothing. */
export const recordReaders = [...officeStaff, 'isKepsek'] as const

export const listRights = { update: 'academic.teachers.update', delete: 'academic.teachers.delete' } as const
