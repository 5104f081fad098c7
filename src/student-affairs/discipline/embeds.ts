export { KesiswaanDashboard } from '@/student-affairs/violations/embeds'
export { BpbkDashboard } from '@/student-affairs/counselling/embeds'
