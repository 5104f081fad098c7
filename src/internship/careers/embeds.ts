export { BkkDashboard } from '@/internship/job-board/embeds'
export { UkkSertifikatModal } from '@/internship/competency-certificates/embeds'
export { UkkWorkspace } from '@/internship/competency-exam/embeds'
