import { readAsDataUrl } from '@/core/files'
import { logger } from '@/core/logger'
import { downloadFileBlob } from '@/core/request'
import { protectedPath } from '@/core/storedFiles'

/** Below this a picture goes into documents as it is. */
const SMALL = 100_000

/**
 * Turns a logo's or photo's address into a data URL that sheets and PDFs can hold: a picture on another host would be
 * missing from them, a large one would weigh them down. Null when it can't be had; never rejects.
 */
export async function toEmbeddableImageDataUrl(address: string | null | undefined): Promise<string | null> {
  const source = address?.trim()
  if (!source) return null
  if (/^data:image\/(png|jpeg|webp)/.test(source)) return slim(source)
  const stored = protectedPath(source)
  if (stored) return embedStored(stored)
  const picture = await downscaled(source)
  if (picture || source.startsWith('data:image/svg+xml')) return picture
  const fetched = await fetchImageAsDataUrl(source)
  return fetched && slim(fetched)
}

/** A person's photo is given only to those who are signed in. */
async function embedStored(path: string) {
  try {
    const url = URL.createObjectURL(await downloadFileBlob(path))
    return await downscaled(url).finally(() => URL.revokeObjectURL(url))
  } catch (error) {
    logger.warn('Failed to load a stored picture', error)
    return null
  }
}

const slim = async (dataUrl: string) => (dataUrl.length < SMALL ? dataUrl : ((await downscaled(dataUrl)) ?? dataUrl))

const downscaled = (source: string) => loadImage(source).then(downscaleImage, () => null)

/** Gets a picture from wherever it is: other hosts are asked by the school's server. Null when it can't be had. */
export async function fetchImageAsDataUrl(address: string): Promise<string | null> {
  try {
    const file = await fetchImage(address)
    const url = URL.createObjectURL(file)
    try {
      const picture = await loadImage(url)
      return draw(picture, sizeOf(picture), 'white') ?? (await readAsDataUrl(file))
    } finally {
      URL.revokeObjectURL(url)
    }
  } catch (error) {
    logger.warn('Failed to load image via proxy or direct fetch', error)
    return null
  }
}

async function fetchImage(address: string) {
  const { origin, pathname, search } = new URL(address, location.origin)
  const isOurs = origin === location.origin && /^(\/|https?:)/i.test(address)
  if (!isOurs) return downloadFileBlob('/cooperative/settings/logo-proxy', { params: { url: address } })
  // With the origin before it, a path that begins with two slashes names no other host.
  const answer = await fetch(origin + pathname + search)
  if (!answer.ok) throw new Error(`${pathname}: ${answer.status}`)
  return answer.blob()
}

function loadImage(source: string) {
  return new Promise<HTMLImageElement>((resolve, reject) => {
    const picture = new Image()
    picture.crossOrigin = 'anonymous'
    picture.referrerPolicy = 'no-referrer'
    picture.onload = () => resolve(picture)
    picture.onerror = () => reject(new Error('Unreadable picture'))
    picture.src = source
  })
}

type Size = { width: number; height: number }

/** Drawings without a size of their own get a square. */
const sizeOf = ({ naturalWidth, naturalHeight, width, height }: HTMLImageElement): Size => ({
  width: naturalWidth || width || 200,
  height: naturalHeight || height || 200,
})

/** Redraws a picture as PNG, no side longer than the limit. */
export function downscaleImage(picture: HTMLImageElement, limit = 500): string | null {
  const { width, height } = sizeOf(picture)
  const scale = Math.min(1, limit / Math.max(width, height))
  const side = (length: number) => Math.max(1, Math.round(length * scale))
  try {
    return draw(picture, { width: side(width), height: side(height) })
  } catch (error) {
    logger.warn('Image downscaling failed:', error)
    return null
  }
}

function draw(picture: HTMLImageElement, size: Size, background?: string) {
  const canvas = Object.assign(document.createElement('canvas'), size)
  const pen = canvas.getContext('2d')
  if (!pen) return null
  if (background) {
    pen.fillStyle = background
    pen.fillRect(0, 0, size.width, size.height)
  }
  pen.imageSmoothingQuality = 'high'
  pen.drawImage(picture, 0, 0, size.width, size.height)
  return canvas.toDataURL('image/png')
}
