export { CbtBankSoalView } from '@/exams/banks/embeds'
export { CbtBeritaAcaraModal, CbtDaftarHadirModal } from '@/exams/integrity/embeds'
export { CbtJadwalView, CbtProctorMonitoringView, MyProctorCall, MyProctorDuties } from '@/exams/sessions/embeds'
