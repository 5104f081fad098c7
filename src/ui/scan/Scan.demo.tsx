/*
 * Tries out the code camera by hand: one button switches it on and off, the last code read is
 * shown, and a second button appears once several cameras are known.
 */
import { useState } from 'react'

import { AppButton } from '@/ui/controls/AppButton'

import { CodeViewfinder } from './CodeViewfinder'
import { useCodeCamera } from './useCodeCamera'

export default function Scan() {
  const [isOn, turn] = useState(false)
  const [code, setCode] = useState('')
  // Called even while off, as hooks must be; `isOn` alone starts and stops the camera.
  const camera = useCodeCamera({ isOn, onCode: setCode })
  return (
    <div className="grid max-w-sm card gap-3 p-4">
      {isOn && <CodeViewfinder camera={camera} />}
      <p className="text-base break-all">{code || 'Belum ada kode'}</p>
      <AppButton variant="outline" onClick={() => turn(!isOn)}>
        {isOn ? 'Matikan Kamera' : 'Pindai Kode'}
      </AppButton>
      {camera.cameras.length > 1 && (
        <AppButton variant="outline" onClick={camera.next}>
          Ganti Kamera
        </AppButton>
      )}
    </div>
  )
}
