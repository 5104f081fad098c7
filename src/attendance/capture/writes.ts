/*
 * Holds the state behind a dialog that scans students into one lesson, and sends each scan.
 * `openScanModal` must choose a lesson first, because `submitScan` does nothing without its id. An
 * accepted scan clears the input and marks the affected queries stale, while the dialog stays open
 * for the next student.
 */
import { useRef, useState } from 'react'
import toast from 'react-hot-toast'

import { cache } from '@/core/cache'
import { errorText } from '@/core/request'

import { sesiApi } from './api'
import type { KbmSessionView, SesiAttendance } from './rules'

type Options = {
  onSuccess?: () => void
  /** For a tone: whoever scans looks at the students, not at the screen. */
  onResult?: (isAccepted: boolean) => void
}

/**
 * A lesson that exists only in the timetable has no session on the server to tap into, so it
 * yields undefined.
 */
const sesiOf = (item: KbmSessionView) => (item.is_virtual ? undefined : item.session.id)

/** Scans students into an open lesson, one after another. */
export function useKbmSessionScanModal({ onSuccess, onResult }: Options = {}) {
  // Whether the dialog is open, the lesson's id and the class label all derive from this one
  // value.
  const [targetItem, setTargetItem] = useState<KbmSessionView>()
  const [scannerInput, setScannerInput] = useState('')
  const [scanLoading, setScanLoading] = useState(false)
  const scannerInputRef = useRef<HTMLInputElement>(null)
  const sesiId = targetItem && sesiOf(targetItem)

  function openScanModal(item: KbmSessionView) {
    if (sesiOf(item)) setTargetItem(item)
    else toast.error('Sesi KBM belum dibuka.')
  }

  async function submitScan(code: string, isLate: boolean, student?: SesiAttendance) {
    const rfid = code.trim()
    // A blank code, no lesson or a scan still marked as loading ends the call silently, without a
    // tone or toast.
    if (!sesiId || !rfid || scanLoading) return
    setScanLoading(true)
    try {
      // A known student goes by his own id. Without one, the scanned code is sent in both
      // `siswa_id` and `rfid`.
      const siswa_id = student?.siswa_id || student?.Siswa?.id || rfid
      const { message } = await sesiApi.tapSiswaInSesi(sesiId, {
        siswa_id,
        status: isLate ? 'TERLAMBAT' : 'HADIR',
        rfid,
      })
      toast.success(message || 'Presensi siswa berhasil dicatat', { duration: 1500 })
      // Cleared only on success, so a refused code stays in the field.
      setScannerInput('')
      onResult?.(true)
      for (const queryKey of [
        ['presensi-terpadu-sesi', sesiId],
        ['sesi-detail-attendance', sesiId],
        ['tracking-harian-guru'],
      ]) {
        // Not awaited, so refetching does not hold up the next scan.
        void cache.invalidateQueries({ queryKey })
      }
      onSuccess?.()
    } catch (error) {
      onResult?.(false)
      toast.error(errorText(error, 'Gagal scan kehadiran'), { duration: 2500 })
    } finally {
      setScanLoading(false)
    }
  }

  return {
    isOpen: !!targetItem,
    sesiId,
    targetItem,
    scannerInput,
    setScannerInput,
    scanLoading,
    scannerInputRef,
    currentSession: targetItem?.session,
    kelasLabel: targetItem?.kelas_nama,
    openScanModal,
    closeScanModal: () => setTargetItem(undefined),
    submitScan,
  }
}
