import { Failure } from '@/core/request'

/** The size at which a picture fits, never larger than it is. */
export function fitInto(width: number, height: number, maxWidth: number, maxHeight: number) {
  if (width > height && width > maxWidth) return { width: maxWidth, height: Math.round((height * maxWidth) / width) }
  if (height >= width && height > maxHeight)
    return { width: Math.round((width * maxHeight) / height), height: maxHeight }
  return { width, height }
}

/** Redraws a photo as a JPEG that is quick to send and to show. */
export async function compressImage(file: Blob, maxWidth = 800, maxHeight = 800, quality = 0.85): Promise<Blob> {
  const picture = await createImageBitmap(file).catch(() => {
    throw new Failure('File gambar tidak valid')
  })
  const size = fitInto(picture.width, picture.height, maxWidth, maxHeight)
  const canvas = Object.assign(document.createElement('canvas'), size)
  const pen = canvas.getContext('2d')
  if (!pen) throw new Error('Canvas context unavailable')
  // JPEG knows no transparency: what was clear would turn black.
  pen.fillStyle = 'white'
  pen.fillRect(0, 0, size.width, size.height)
  pen.drawImage(picture, 0, 0, size.width, size.height)
  picture.close()
  const image = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/jpeg', quality))
  if (!image) throw new Error('Canvas toBlob failed')
  return image
}

/** A phone's own photo is too heavy for a weak network, and may be for the server. Any other file stays as it is. */
export async function lightenPhoto(file: File) {
  if (file.type !== 'image/jpeg' || file.size < 1_000_000) return file
  return new File([await compressImage(file, 1600, 1600).catch(() => file)], file.name, { type: file.type })
}
