import { useEffect } from 'react'
import toast from 'react-hot-toast'

import { logger } from '@/core/logger'
import { CodeViewfinder } from '@/ui/scan/CodeViewfinder'
import { useCodeCamera } from '@/ui/scan/useCodeCamera'

import { Modal } from './Modal'

type Props = {
  /** Who scans, as the log names it. */
  source: string
  /** Is told one code; the caller then closes the dialog. */
  onCode: (code: string) => void
  onClose: () => void
}

/** Reads one QR code or bar code with the camera. */
export default function CodeScanner({ source, onCode, onClose }: Props) {
  const camera = useCodeCamera({ onCode })
  const { status, error } = camera
  useEffect(() => {
    if (status !== 'failed') return
    logger.error(`[${source}] Failed to start QR scanner`, error)
    toast.error('Gagal mengakses kamera')
  }, [source, status, error])
  return (
    <Modal title="Pindai Kode" size="sm" zIndex={120} onClose={onClose}>
      <CodeViewfinder camera={camera} />
      <p className="mt-3 text-center text-base text-muted">Arahkan kamera ke kode pada kartu.</p>
    </Modal>
  )
}
