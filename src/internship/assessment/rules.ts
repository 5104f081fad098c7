// What other folders need most. Grading, partners and settings have further rules in their own folders.
export * from '@/internship/assessment/grading/rules'
export type { HubinActivity, HubinStats } from '@/internship/assessment/home/rules'
export * from './lifecycle'
export * from '@/internship/assessment/partners/rules'
export * from './placement'
export * from '@/internship/assessment/settings/rules'
