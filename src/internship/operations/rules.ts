export * from './distance'
export * from './journal'
export * from '@/internship/operations/signers/rules'
