/*
 * Pairs the delete mutation with the wording of its confirmation, for a row known by its VisitKey.
 */
import { useRowAction } from '@/ui/dialog/useRowAction'

import { useDeleteVisit, type VisitKey } from './writes'

export const useVisitDeletion = () =>
  useRowAction<VisitKey>(useDeleteVisit(), () => ({
    title: 'Hapus catatan kunjungan?',
    description: 'Catatan yang dihapus tidak dapat dikembalikan.',
    confirmText: 'Hapus',
    style: 'danger',
  }))
