export { BahanAjarReaderModal, ModulAjarStudioModal } from '@/curriculum/documents/modules/embeds'
export {
  PerangkatAjarReviewModal,
  PerangkatAjarRolloverModal,
  PerangkatAjarView,
} from '@/curriculum/documents/repository/embeds'
