export * from './colours'
export * from './records'
export * from './boxes'
