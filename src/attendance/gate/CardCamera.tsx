import { SwitchCamera } from 'lucide-react'
import { useRef } from 'react'

import { IconButton } from '@/ui/controls/AppButton'
import { CodeViewfinder } from '@/ui/scan/CodeViewfinder'
import { useCodeCamera } from '@/ui/scan/useCodeCamera'

/** A card counts again only after it has been out of sight for so long. */
const AWAY = 3000

/** Reads cards with the device's own camera. */
export default function CardCamera({ isBusy, onCode }: { isBusy: boolean; onCode: (code: string) => void }) {
  const seen = useRef({ code: '', at: 0 })
  const camera = useCodeCamera({
    onCode(code) {
      const isHeld = code === seen.current.code && Date.now() - seen.current.at < AWAY
      if (isBusy && !isHeld) return
      seen.current = { code, at: Date.now() }
      if (!isHeld) onCode(code.trim())
    },
  })
  return (
    <div className="relative">
      <CodeViewfinder camera={camera} />
      {camera.cameras.length > 1 && (
        <IconButton
          variant="secondary"
          label="Ganti kamera"
          icon={SwitchCamera}
          className="absolute top-2 right-2"
          onClick={camera.next}
        />
      )}
    </div>
  )
}
