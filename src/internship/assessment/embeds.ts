/** The pages of internship certificates and report cards, drawn on an open PDF. */
export const loadPklPages = () => import('./PklPages')

export { CetakBerkasHubinPage, SertifikatPklPrintModal } from '@/internship/assessment/documents/embeds'
export { NilaiPklView, PklPenilaianTab } from '@/internship/assessment/grading/embeds'
export { HubinDashboard } from '@/internship/assessment/home/embeds'
export { PklDeskripsiTab } from '@/internship/assessment/objectives/embeds'
export { MitraFormModal, MitraIndustriPage } from '@/internship/assessment/partners/embeds'
