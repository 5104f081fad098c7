/*
 * Makes a chosen picture smaller before upload, but never blocks the upload for it.
 * `compressDenahImage` races the redrawing against a time limit; an error, a timeout or a result
 * that is no smaller all end with the original file. `redraw` decodes the picture, scales it onto
 * a canvas and encodes it as WebP, or as JPEG where the browser cannot write WebP.
 */
import { logger } from '@/core/logger'
import { fitInto } from '@/ui/people/compressImage'

export const MiB = 1024 * 1024
const PATIENCE = 15_000

/**
 * Either sign is enough: a file with an empty type passes by a name such as `plan.PNG`.
 */
export const isAcceptedPicture = ({ type, name }: File) =>
  /^image\/(png|jpe?g|webp|svg\+xml)$/.test(type) || /\.(png|jpe?g|webp|svg)$/i.test(name)

export const needsShrinking = ({ size, type, name }: File) =>
  size > 1.5 * MiB && type !== 'image/svg+xml' && !/\.svg$/i.test(name)

/** The file to upload: a smaller one where that can be made in time, else the one that was chosen. */
export async function compressDenahImage(file: File, longestSide = 2560, quality = 0.85) {
  let timer = 0
  const late = new Promise<void>((resolve) => {
    timer = window.setTimeout(
      () => resolve(logger.warn(`Kompresi gambar melebihi batas ${PATIENCE}ms, menggunakan berkas asli.`)),
      PATIENCE,
    )
  })
  // Being async, it turns anything thrown here into a rejection, which the `catch` below handles.
  const shrinking = async () => (needsShrinking(file) ? redraw(file, longestSide, quality) : undefined)
  const drawn = await Promise.race([
    shrinking().catch((error: unknown) => logger.warn('Kompresi gambar denah gagal, menggunakan berkas asli:', error)),
    late,
  ])
  // Otherwise the warning would still be logged after a redraw that came in time.
  clearTimeout(timer)
  const name = `${file.name.replace(/\.[^.]+$/, '')}.${drawn?.type === 'image/webp' ? 'webp' : 'jpg'}`
  const best = drawn && drawn.size < file.size ? new File([drawn], name, { type: drawn.type }) : file
  return {
    file: best,
    originalSize: file.size,
    compressedSize: best.size,
    ratio: Math.round((1 - best.size / (file.size || 1)) * 100),
  }
}

async function redraw(file: File, longestSide: number, quality: number) {
  const picture = await decode(file)
  const canvas = document.createElement('canvas')
  try {
    if (!picture.width || !picture.height) return null
    // Sizing a canvas resets its context, so this precedes every pen setting. Width and height are
    // read back from the canvas, as the whole numbers it really has.
    const { width, height } = Object.assign(canvas, fitInto(picture.width, picture.height, longestSide, longestSide))
    const pen = canvas.getContext('2d')!
    const encode = (type: string) => new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, type, quality))
    pen.imageSmoothingQuality = 'high'
    pen.drawImage(picture, 0, 0, width, height)
    const webp = await encode('image/webp')
    // A browser that cannot encode WebP hands back a PNG instead, hence the look at the type.
    if (webp?.type === 'image/webp') return webp
    // JPEG knows no transparency: what was clear would turn black.
    Object.assign(pen, { globalCompositeOperation: 'destination-over', fillStyle: 'white' }).fillRect(
      0,
      0,
      width,
      height,
    )
    return await encode('image/jpeg')
  } finally {
    // Only an `ImageBitmap` has `close`; the image element from the fallback in `decode` has not.
    if ('close' in picture) picture.close()
    canvas.width = canvas.height = 0
  }
}

async function decode(file: File) {
  try {
    // Without `await` a rejection would leave the function past this `catch`, and the fallback
    // would never run.
    return await createImageBitmap(file)
  } catch {
    const image = Object.assign(new Image(), { src: URL.createObjectURL(file) })
    await image
      .decode()
      .catch(() => Promise.reject(new Error('Gagal memuat gambar untuk kompresi')))
      .finally(() => URL.revokeObjectURL(image.src))
    if (!image.width || !image.height) throw new Error('Dimensi gambar tidak valid')
    return image
  }
}
