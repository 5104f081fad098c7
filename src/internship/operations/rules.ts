export * from './distance'
export * from './journal'
