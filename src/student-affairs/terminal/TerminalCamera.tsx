/*
 * Reads QR codes from the live camera or from a picked photo and passes them to onCode. Codes from
 * the camera go through a repeat filter first, those from a photo go straight on. The state that
 * useCodeCamera returns decides the status line, the viewfinder and whether a switch button is
 * offered.
 */
import { Camera, CameraOff, ImageUp, SwitchCamera } from 'lucide-react'
import { useState } from 'react'
import toast from 'react-hot-toast'

import { AppButton } from '@/ui/controls/AppButton'
import { FileButton } from '@/ui/controls/FileButton'
import { CodeViewfinder } from '@/ui/scan/CodeViewfinder'
import { readCodeInPhoto, useCodeCamera } from '@/ui/scan/useCodeCamera'

import { cameraProblem, repeatFilter } from './rules'

/** QR codes before the camera, or in a photo where the camera cannot be used. */
export function TerminalCamera({ onCode }: { onCode: (code: string) => void }) {
  const [isOn, turn] = useState(false)
  const [isReadingPhoto, setReadingPhoto] = useState(false)
  // Passed uncalled, as an initialiser: React runs repeatFilter once and keeps the function it
  // returns. A filter made anew on each render would forget the last code and let a held one
  // through again.
  const [isNew] = useState(repeatFilter)
  const camera = useCodeCamera({ isOn, onCode: (code) => isNew(code) && onCode(code) })

  async function scanTerminalPhoto(photo: File) {
    setReadingPhoto(true)
    try {
      const code = await readCodeInPhoto(photo)
      // This bypasses isNew, so a photo of the code that the camera has just told is still sent.
      if (code) onCode(code)
      else toast.error('QR Code tidak terbaca dari foto. Pastikan pencahayaan cukup.')
    } catch {
      toast.error('Gagal mendeteksi QR Code dari foto. Arahkan kamera lebih tegak lurus.')
    } finally {
      setReadingPhoto(false)
    }
  }

  // A failed camera gets an empty line here, because its problem is shown by the viewfinder
  // instead.
  const cameraLine = {
    starting: 'Meminta izin & mendeteksi sensor kamera...',
    scanning: `Kamera Aktif: ${camera.cameras.length ? camera.label || 'Kamera Utama' : 'Sensor Belakang'}`,
    failed: '',
  }[camera.status]
  // Reading a photo takes precedence over the camera's state. With the camera off and no photo
  // being read this is false, and no status paragraph is drawn.
  const line = isReadingPhoto ? 'Memindai QR dari foto kamera sistem...' : isOn && cameraLine
  return (
    <div className="grid gap-2">
      <div className="flex flex-wrap gap-2">
        <AppButton variant="outline" onClick={() => turn(!isOn)}>
          {isOn ? <CameraOff aria-hidden /> : <Camera aria-hidden />} {isOn ? 'Matikan Kamera' : 'Kamera QR'}
        </AppButton>
        {isOn && camera.cameras.length > 1 && (
          <AppButton variant="outline" onClick={camera.next}>
            <SwitchCamera aria-hidden /> Ganti Kamera
          </AppButton>
        )}
        <FileButton
          variant="outline"
          icon={ImageUp}
          fileLabel="Foto kode QR"
          accept="image/*"
          capture="environment"
          isLoading={isReadingPhoto}
          onPick={(photo) => void scanTerminalPhoto(photo)}
        >
          Foto QR
        </FileButton>
      </div>
      {isOn && (
        <div id="unified-camera-qr-reader">
          <CodeViewfinder camera={camera} problem={cameraProblem(camera.error)} />
        </div>
      )}
      {line && (
        <p role="status" className="text-sm text-muted">
          {line}
        </p>
      )}
    </div>
  )
}
