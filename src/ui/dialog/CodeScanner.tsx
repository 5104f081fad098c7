import { CameraOff } from 'lucide-react'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import toast from 'react-hot-toast'

import { logger } from '@/core/logger'
import { AppButton } from '@/ui/controls/AppButton'
import { LoadingIndicator } from '@/ui/feedback/LoadingIndicator'

import { Modal } from './Modal'

type Props = {
  /** Who scans, as the log names it. */
  source: string
  /** Is told one code; the caller then closes the dialog. */
  onCode: (code: string) => void
  onClose: () => void
}

/** Reads a QR code or bar code with the camera. */
export default function CodeScanner({ source, onCode, onClose }: Props) {
  const [attempt, retry] = useState(0)
  return (
    <Modal title="Pindai Kode" size="sm" zIndex={120} onClose={onClose}>
      <Camera key={attempt} source={source} onCode={onCode} onRetry={() => retry(attempt + 1)} />
    </Modal>
  )
}

type CameraProps = Omit<Props, 'onClose'> & { onRetry: () => void }

function Camera({ source, onCode, onRetry }: CameraProps) {
  const video = useRef<HTMLVideoElement>(null)
  const [state, setState] = useState<'starting' | 'scanning' | 'error'>('starting')
  const report = useEffectEvent(onCode)
  const fail = useEffectEvent((error: unknown) => {
    logger.error(`[${source}] Failed to start QR scanner`, error)
    toast.error('Gagal mengakses kamera')
    setState('error')
  })

  useEffect(() => {
    const ending = new AbortController()
    const found = (code: string) => {
      ending.abort() // one code is enough
      report(code)
    }
    import('./codeReader')
      .then(({ readCodes }) => readCodes(video.current!, found, ending.signal))
      .catch((error: unknown) => ending.signal.aborted || fail(error))
    return () => ending.abort()
  }, [])

  if (state === 'error') {
    return (
      <div role="alert" className="grid justify-items-center gap-3 py-6 text-center text-base">
        <CameraOff className="size-8 text-danger-ink" aria-hidden />
        Kamera tidak dapat dibuka. Izinkan kamera di pengaturan peramban, lalu coba lagi.
        <AppButton variant="outline" onClick={onRetry}>
          Coba lagi
        </AppButton>
      </div>
    )
  }
  return (
    <div className="grid gap-3 text-center text-base text-muted">
      <div className="relative grid aspect-square place-items-center overflow-hidden rounded-lg bg-black">
        {state === 'starting' && <LoadingIndicator color="white" aria-label="Membuka kamera..." />}
        <video
          ref={video}
          muted
          playsInline
          className="absolute inset-0 size-full object-cover"
          onPlaying={() => setState('scanning')}
        />
        <span className="absolute inset-[18%] rounded-lg border-2 border-white/80" aria-hidden />
      </div>
      Arahkan kamera ke kode pada kartu.
    </div>
  )
}
