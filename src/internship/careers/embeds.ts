export { BkkDashboard } from '@/internship/careers/centre/embeds'
export { UkkSertifikatModal } from '@/internship/careers/certificates/embeds'
export { UkkWorkspace } from '@/internship/careers/exam/embeds'
