export * from './groups'
export * from './reminders'
