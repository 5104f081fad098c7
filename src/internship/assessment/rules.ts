// What other folders need most. Grading, partners and settings have further rules in their own folders.
export * from '@/internship/grading/rules'
export type { HubinActivity, HubinStats } from '@/internship/desk/rules'
export * from './lifecycle'
export * from '@/internship/partners/rules'
export * from '@/internship/record/rules'
export * from '@/internship/settings/rules'
