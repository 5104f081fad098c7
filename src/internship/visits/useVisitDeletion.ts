import { useDeleteVisit, type VisitKey } from '@/internship/operations/writes'
import { useRowAction } from '@/ui/dialog/useRowAction'

export const useVisitDeletion = () =>
  useRowAction<VisitKey>(useDeleteVisit(), () => ({
    title: 'Hapus catatan kunjungan?',
    description: 'Catatan yang dihapus tidak dapat dikembalikan.',
    confirmText: 'Hapus',
    style: 'danger',
  }))
