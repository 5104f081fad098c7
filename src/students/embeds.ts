export {
  BiodataPrintModal,
  SiswaDetailView,
  SiswaDocsPanel,
  SiswaHistory,
  SiswaOnboardingModal,
} from '@/students/record/embeds'
export { SiswaPage, SiswaView } from '@/students/register/embeds'
export { BukuIndukView } from '@/students/master-book/embeds'
export { DapodikIntegrationPage, DapodikIntegrationView } from '@/students/national/embeds'
export { PpdbMappingPage, RegistrasiSiswaPage } from '@/students/placement/embeds'
export { MutasiKeluarModal, MutasiMasukModal, MutasiSiswaView } from '@/students/transfers/embeds'
export { AcademicPlenoPage, AcademicTransitionPage } from '@/students/promotion/embeds'
