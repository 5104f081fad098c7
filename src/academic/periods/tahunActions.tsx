/*
 * Supplies the dialogs that ask before a school year is activated or deleted. Each hook joins a
 * write to a function that words the question from the chosen row, and hands out only the function
 * that starts it.
 */
import { useRowAction } from '@/ui/dialog/useRowAction'

import type { TahunPelajaran } from './rules'
import { useActivateTahunPelajaran, useDeleteTahunPelajaran } from './writes'

/** There is always an active year: it ends when another one begins, so it is offered no switch. */
export const useTahunActivation = () =>
  useRowAction(useActivateTahunPelajaran(), ({ tahun }: TahunPelajaran) => ({
    title: 'Konfirmasi Aktivasi Tahun Pelajaran',
    description: (
      <>
        <p>Apakah Anda yakin ingin mengaktifkan tahun pelajaran &quot;{tahun}&quot;?</p>
        <p>Tindakan ini akan:</p>
        <p>• Menonaktifkan tahun pelajaran aktif sebelumnya</p>
        <p>• Mengubah konteks seluruh data akademik (absensi, nilai, laporan)</p>
      </>
    ),
    confirmText: 'Aktifkan',
    style: 'success',
    progressLabel: 'Mengaktifkan tahun pelajaran...',
  })).run

/**
 * Unlike the deletion of a semester, this one reads no counts first and blocks nothing itself; a
 * refusal can come only from the request.
 */
export const useTahunDeletion = () =>
  useRowAction(useDeleteTahunPelajaran(), ({ tahun }: TahunPelajaran) => ({
    title: 'Hapus Tahun Pelajaran',
    description: `Tahun pelajaran ${tahun} akan dihapus. Tindakan ini tidak dapat dibatalkan.`,
    confirmText: 'Hapus Tahun Pelajaran',
    progressLabel: 'Menghapus tahun pelajaran...',
  })).run
