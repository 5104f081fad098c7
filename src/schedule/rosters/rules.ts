export * from './ceremonies'
export * from './duty'
