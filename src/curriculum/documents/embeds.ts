export { BahanAjarReaderModal, ModulAjarStudioModal } from '@/curriculum/modules/embeds'
export { PerangkatAjarReviewModal, PerangkatAjarRolloverModal, PerangkatAjarView } from '@/curriculum/repository/embeds'
