export * from './committee'
export * from './papers'
export * from './scores'
