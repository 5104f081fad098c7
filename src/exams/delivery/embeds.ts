export { CbtBankSoalView } from '@/exams/delivery/banks/embeds'
export { CbtBeritaAcaraModal, CbtDaftarHadirModal } from '@/exams/delivery/integrity/embeds'
export {
  CbtJadwalView,
  CbtProctorMonitoringView,
  MyProctorCall,
  MyProctorDuties,
} from '@/exams/delivery/sessions/embeds'
