/*
 * Words the dialog for deleting a region and decides from its child count whether deletion is on
 * offer. With 3 children the dialog is marked as blocked and asks to delete those 3 first; with 0
 * it explains what deletion leaves untouched.
 */
import { useRowAction } from '@/ui/dialog/useRowAction'

import { levelOf, type Wilayah } from './rules'
import { useDeleteWilayah } from './writes'

/** Only a region without others inside it. */
export const useWilayahDeletion = () =>
  useRowAction(useDeleteWilayah(), ({ nama, tingkat, _count }: Wilayah) => {
    const name = `${levelOf(tingkat).label} ${nama}`
    return _count.Children
      ? {
          title: 'Wilayah Masih Berisi',
          description: `${name} masih memiliki ${_count.Children} sub-wilayah. Hapus sub-wilayahnya lebih dahulu.`,
          confirmText: 'Mengerti',
          style: 'warning',
          isBlocked: true,
        }
      : {
          title: 'Hapus Wilayah',
          description: `${name} tidak lagi ditawarkan di isian alamat. Alamat yang sudah tersimpan tidak berubah.`,
          confirmText: 'Hapus Wilayah',
          progressLabel: 'Menghapus wilayah...',
        }
  })
