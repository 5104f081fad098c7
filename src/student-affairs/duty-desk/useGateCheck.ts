import { useState } from 'react'
import toast from 'react-hot-toast'

import { useAudioFeedback } from '@/ui/feedback/useAudioFeedback'

import { isPermitReturned, type ExitPermit, nameOf, permitByCode, type GateVerificationResult } from './rules'

const idle: GateVerificationResult = { status: 'IDLE' }
// A queue at the gate must not pile up toasts.
const once = { id: 'gate-check' }

/** Judges what a student shows at the gate, and says so aloud. */
export function useGateCheck(dailyPermits: ExitPermit[]) {
  const [result, setResult] = useState(idle)
  const { playBeep } = useAudioFeedback()

  function refuse(message: string, reason: string) {
    setResult({ status: 'INVALID', message })
    toast.error(`Verifikasi Gagal: ${reason}`, once)
    void playBeep('refusal')
  }

  function handleSecuritySelect(permit: ExitPermit) {
    const nama = nameOf(permit)
    if (isPermitReturned(permit)) {
      return refuse(`IZIN SUDAH EXPIRED: Siswa ${nama} sudah kembali sebelumnya!`, 'Izin kedaluwarsa')
    }
    setResult({ status: 'VALID', permit, message: `IZIN VALID: ${nama} diperbolehkan keluar` })
    toast.success('Verifikasi Berhasil: Izin Valid', once)
    void playBeep('success')
  }

  function handleSecurityEnter(code: string) {
    if (!code.trim()) return
    const permit = permitByCode(dailyPermits, code)
    if (permit) handleSecuritySelect(permit)
    else refuse(`TIDAK ADA IZIN AKTIF HARI INI untuk NIS / Kartu / QR: "${code}"`, 'Tidak ada izin aktif')
  }

  // A permit that has been cancelled or closed since its check must not stay green.
  const permit = dailyPermits.find((one) => one.id === result.permit?.id && !isPermitReturned(one))
  return {
    verificationResult: result.permit ? (permit ? { ...result, permit } : idle) : result,
    reset: () => setResult(idle),
    handleSecuritySelect,
    handleSecurityEnter,
  }
}
