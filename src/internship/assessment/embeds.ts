/** The pages of internship certificates and report cards, drawn on an open PDF. */
export const loadPklPages = () => import('./PklPages')

export { CetakBerkasHubinPage, SertifikatPklPrintModal } from '@/internship/documents/embeds'
export { NilaiPklView, PklPenilaianTab } from '@/internship/grading/embeds'
export { HubinDashboard } from '@/internship/desk/embeds'
export { PklDeskripsiTab } from '@/internship/objectives/embeds'
export { MitraFormModal, MitraIndustriPage } from '@/internship/partners/embeds'
