export * from './bpbkApi'
export * from './kesiswaanApi'
export * from './piketApi'
export * from './teacherDutyApi'
