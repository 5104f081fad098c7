import { prepareZXingModule, readBarcodes } from 'zxing-wasm/reader'
import reader from 'zxing-wasm/reader/zxing_reader.wasm?url'

// Served by ourselves: by default it would be fetched from a foreign host.
prepareZXingModule({ overrides: { locateFile: () => reader } })

/** Enough to read a card held before the camera, and quick on cheap phones. */
const WIDTH = 640
const PAUSE_MS = 150

/** Opens the camera and reports every code that it sees, until the signal ends it. */
export async function readCodes(video: HTMLVideoElement, onCode: (code: string) => void, signal: AbortSignal) {
  const stream = await navigator.mediaDevices.getUserMedia({ video: { facingMode: 'environment' } })
  const stop = () => stream.getTracks().forEach((track) => track.stop())
  signal.addEventListener('abort', stop)
  if (signal.aborted) return stop() // closed while the user was being asked
  video.srcObject = stream
  await video.play()

  const frame = document.createElement('canvas').getContext('2d', { willReadFrequently: true })!
  while (!signal.aborted) {
    frame.canvas.width = WIDTH
    frame.canvas.height = Math.round((WIDTH * video.videoHeight) / video.videoWidth) || WIDTH
    frame.drawImage(video, 0, 0, frame.canvas.width, frame.canvas.height)
    const codes = await readBarcodes(frame.getImageData(0, 0, frame.canvas.width, frame.canvas.height), {
      formats: ['QRCode', 'Code128', 'Code39', 'EAN13'],
    })
    const code = codes.map(({ text }) => text.trim()).find(Boolean)
    if (code && !signal.aborted) onCode(code)
    await new Promise((next) => setTimeout(next, PAUSE_MS))
  }
}
