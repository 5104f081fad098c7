export * from './distance'
export * from './journal'
export * from './signers/rules'
