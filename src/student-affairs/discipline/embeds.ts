export { KesiswaanDashboard } from '@/student-affairs/discipline/affairs/embeds'
export { BpbkDashboard } from '@/student-affairs/discipline/counselling/embeds'
