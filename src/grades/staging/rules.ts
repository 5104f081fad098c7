export * from './backfill'
export * from './records'
export * from './scan'
