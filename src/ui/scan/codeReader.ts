import { prepareZXingModule, readBarcodes } from 'zxing-wasm/reader'
import reader from 'zxing-wasm/reader/zxing_reader.wasm?url'

// Served by ourselves: by default it would be fetched from a foreign host.
prepareZXingModule({ overrides: { locateFile: () => reader } })

/** Enough to read a card held before the camera, and quick on cheap phones. */
const FRAME = 640
/** In a photo the card may be small. */
const PHOTO = 2000

const canvas = document.createElement('canvas')
const pen = canvas.getContext('2d', { willReadFrequently: true })!

async function readCode(picture: CanvasImageSource, width: number, height: number, longest: number) {
  const scale = Math.min(1, longest / Math.max(width, height))
  canvas.width = Math.round(width * scale)
  canvas.height = Math.round(height * scale)
  pen.drawImage(picture, 0, 0, canvas.width, canvas.height)
  const codes = await readBarcodes(pen.getImageData(0, 0, canvas.width, canvas.height), {
    formats: ['QRCode', 'Code128', 'Code39', 'EAN13'],
  })
  return codes.map(({ text }) => text.trim()).find(Boolean)
}

/** The code that stands before the camera now, if any. */
export const readFrame = async (video: HTMLVideoElement) =>
  video.videoWidth ? readCode(video, video.videoWidth, video.videoHeight, FRAME) : undefined

export async function readPhoto(file: Blob) {
  const photo = await createImageBitmap(file)
  try {
    return await readCode(photo, photo.width, photo.height, PHOTO)
  } finally {
    photo.close()
  }
}
