import { downloadFileBlob, resolveMediaUrl } from '@/core/request'
import { protectedPath } from '@/core/storedFiles'

const LIMIT = 400

const load = (source: string) =>
  new Promise<HTMLImageElement>((resolve, reject) => {
    const picture = Object.assign(new Image(), { crossOrigin: 'anonymous', onerror: reject })
    picture.onload = () => resolve(picture)
    picture.src = source
  })

/** A student's photo is given only to those who are signed in. */
async function loadStored(address: string) {
  const path = protectedPath(address)
  if (!path) return load(address)
  const url = URL.createObjectURL(await downloadFileBlob(path))
  return load(url).finally(() => URL.revokeObjectURL(url))
}

/**
 * A logo or photo, small enough for a whole class of certificates, and cut to the `aspect` of a frame that it is to fill.
 * Where it cannot be scaled, it stays as it is.
 */
export async function scalePdfImage(source?: string | null, aspect?: number) {
  if (!source) return null
  try {
    const picture = await loadStored(resolveMediaUrl(source))
    const whole = { width: picture.naturalWidth || 1, height: picture.naturalHeight || 1 }
    const width = aspect ? Math.min(whole.width, whole.height * aspect) : whole.width
    const height = aspect ? width / aspect : whole.height
    const scale = Math.min(1, LIMIT / Math.max(width, height))
    const size = { width: Math.round(width * scale), height: Math.round(height * scale) }
    const canvas = Object.assign(document.createElement('canvas'), size)
    const pen = canvas.getContext('2d')
    if (!pen) return source
    const isTransparent = /^data:image\/(png|svg)|\.png$/i.test(source)
    if (!isTransparent) {
      pen.fillStyle = 'white'
      pen.fillRect(0, 0, size.width, size.height)
    }
    pen.drawImage(picture, ((width - whole.width) * scale) / 2, 0, whole.width * scale, whole.height * scale)
    return canvas.toDataURL(isTransparent ? 'image/png' : 'image/jpeg', 0.82)
  } catch {
    return source
  }
}
