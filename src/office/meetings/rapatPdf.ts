/*
 * Builds the two PDF downloads from one exporter that differs only in file name and messages.
 */
import toast from 'react-hot-toast'

import { logger } from '@/core/logger'

import { rapatFileName, type Rapat } from './rules'

type Paper = { id: string; fileStart: string; loading: string; done: string }

const exporter =
  ({ id, fileStart, loading, done }: Paper) =>
  async (sheets: HTMLElement | null, rapat: Rapat) => {
    if (!sheets) return
    // The later toasts reuse this id, so success or failure replaces the loading message instead
    // of stacking beside it.
    toast.loading(loading, { id })
    try {
      // Loaded on the first export only, and inside the try, so that a failed download of the
      // module also ends in the error toast.
      const { exportPrintSheetsToPdf } = await import('@/print/capture/exportPrintSheetsToPdf')
      await exportPrintSheetsToPdf(sheets, rapatFileName(fileStart, rapat))
      toast.success(done, { id })
    } catch (error) {
      logger.error('Gagal cetak PDF:', error)
      toast.error('Gagal membuat PDF. Silakan gunakan tombol Cetak Browser.', { id })
    }
  }

export const exportRapatQrSheetPdf = exporter({
  id: 'pdf-rapat-qr',
  fileStart: 'LEMBAR_PRESENSI_QR_',
  loading: 'Menyiapkan berkas PDF resmi...',
  done: 'Berkas PDF lembar presensi berhasil diunduh!',
})

export const exportRapatMinutesPdf = exporter({
  id: 'pdf-bap',
  fileStart: 'BERITA_ACARA_RAPAT_',
  loading: 'Menyiapkan Berita Acara & Daftar Hadir PDF...',
  done: 'Berkas Berita Acara PDF berhasil diunduh!',
})
