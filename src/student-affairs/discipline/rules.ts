export * from './cases'
export * from './permits'
export * from './points'
export * from './teacherDuty'
