/*
 * Turns a card held to the camera, or a photo of one, into a sign-in result for the parent. Both
 * sources pass their text through `take`, and a usable result lands in `found`. That state
 * switches the camera off and starts a short timer, after which `hand` reports the result and
 * closes the modal. Clearing `found` earlier, as happens when the modal is closed, cancels the
 * hand-over.
 */
import { SwitchCamera, Upload } from 'lucide-react'
import { useEffect, useEffectEvent, useRef, useState } from 'react'

import { AppButton } from '@/ui/controls/AppButton'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { useAudioFeedback } from '@/ui/feedback/useAudioFeedback'
import { CodeViewfinder } from '@/ui/scan/CodeViewfinder'
import { readCodeInPhoto, useCodeCamera } from '@/ui/scan/useCodeCamera'

import { extractAuthFromQrText, type QrAuthResult } from './loginCard'

type Props = {
  isOpen: boolean
  onClose: () => void
  /**
   * Called before `onClose`, and only with a non-empty identifier, because `take` drops results
   * without one.
   */
  onScanSuccess: (identifier: string, result: QrAuthResult) => void
}

/** Long enough to hear that the card was read. */
const REST_MS = 80

/** Reads a student, staff or exam card, from the camera or a photo. Whoever opened it signs in. */
export default function LoginQrScannerModal({ isOpen, onClose, onScanSuccess }: Props) {
  const { playBeep } = useAudioFeedback()
  const [found, setFound] = useState<QrAuthResult>()
  const [isReading, setReading] = useState(false)
  const [hint, setHint] = useState('Arahkan QR Code atau Barcode ke kamera...')
  const [refusal, setRefusal] = useState('')
  const picker = useRef<HTMLInputElement>(null)

  // Beeps and returns the result only if the text yields an identifier. Otherwise the camera path
  // stores `undefined` and goes on scanning, while the photo path shows a refusal.
  function take(code: string) {
    const result = extractAuthFromQrText(code)
    if (result.identifier) void playBeep('scan')
    return result.identifier ? result : undefined
  }
  // `isOn` drops as soon as `found` is set, so the camera isn't asked for another code during the
  // rest before the hand-over.
  const camera = useCodeCamera({ isOn: isOpen && !found, onCode: (code) => setFound(take(code)) })

  // `found` is emptied first, so that a modal which stays mounted doesn't hold the old card when
  // it is opened again.
  function hand(result: QrAuthResult) {
    setFound(undefined)
    onScanSuccess(result.identifier, result)
    onClose()
  }
  // The effect event sees the latest `onScanSuccess` and `onClose` without listing them as
  // dependencies. As dependencies, new callbacks from a parent render would restart the timer.
  const handOver = useEffectEvent(hand)
  useEffect(() => {
    if (!found) return
    const rest = setTimeout(() => handOver(found), REST_MS)
    return () => clearTimeout(rest)
  }, [found])
  // Closed in the last moment: nobody is signed in any more.
  if (found && !isOpen) setFound(undefined)

  // If the modal is closed while the photo is being read, a late result may still be set, but the
  // next render clears it before the timer effect can run.
  async function readPhoto(photo: File) {
    setReading(true)
    setRefusal('')
    try {
      const result = take((await readCodeInPhoto(photo)) ?? '')
      if (result) setFound(result)
      else setRefusal('Gagal mendeteksi QR Code atau Barcode pada foto ini. Pastikan foto terlihat jelas.')
    } catch (error) {
      console.error('File QR Decode Error:', error)
      setRefusal('Gagal membaca QR Code dari foto ini. Pastikan foto kartu terfokus dan tidak kabur.')
    } finally {
      setReading(false)
      setHint('Arahkan QR Code atau Barcode ke dalam kotak...')
    }
  }

  const upload = () => picker.current?.click()
  // Browsers use this error name when camera permission is denied. In that case no `problem` text
  // is passed on, so the advice below covers the other failures.
  const isForbidden = camera.error?.name === 'NotAllowedError'
  return (
    <Modal
      isOpen={isOpen}
      onClose={onClose}
      title="Scan Kartu NISN / NIP"
      description="Pindai QR / Barcode atau unggah foto kartu"
    >
      <CodeViewfinder
        camera={camera}
        busy={isReading ? 'Membaca QR dari gambar foto...' : undefined}
        problem={isForbidden ? undefined : 'Gagal membuka kamera. Anda bisa menggunakan tombol Upload Foto Kartu.'}
      >
        <AppButton onClick={upload}>
          <Upload aria-hidden /> Upload Foto Kartu
        </AppButton>
      </CodeViewfinder>
      {refusal ? (
        <AppAlert variant="destructive" className="mt-3">
          {refusal}
        </AppAlert>
      ) : (
        camera.status !== 'failed' && (
          <p role="status" className="mt-3 text-center text-base text-muted">
            {isReading ? 'Membaca QR Code dari file foto...' : hint}
          </p>
        )
      )}
      <input
        ref={picker}
        type="file"
        accept="image/*"
        hidden
        onChange={({ target }) => {
          // The file has to be taken out before the value is reset, because resetting empties the
          // input's file list. A cancelled choice gives no file and is ignored.
          const photo = target.files?.[0]
          target.value = '' // so that the same photo can be chosen again
          if (photo) void readPhoto(photo)
        }}
      />
      <ModalFooter>
        <AppButton variant="outline" title="Unggah foto kartu dari galeri" onClick={upload}>
          <Upload aria-hidden /> Upload Foto
        </AppButton>
        {camera.cameras.length > 1 && (
          <AppButton variant="outline" title="Ganti Kamera" onClick={camera.next}>
            <SwitchCamera aria-hidden /> Ganti Kamera
          </AppButton>
        )}
        <AppButton variant="outline" onClick={onClose}>
          Batal
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}
