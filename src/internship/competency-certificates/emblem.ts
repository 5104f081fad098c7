import { logger } from '@/core/logger'

export const EMBLEM = '/assets/tutwuri.svg'

let drawn: string | undefined

/** The national education emblem as a PNG, or nothing. After a failure the next document tries again. */
export async function loadTutWuriEmblem() {
  if (drawn) return drawn
  try {
    const picture = Object.assign(new Image(), { crossOrigin: 'anonymous', src: EMBLEM })
    await picture.decode()
    const canvas = Object.assign(document.createElement('canvas'), { width: 400, height: 400 })
    canvas.getContext('2d')!.drawImage(picture, 0, 0, 400, 400)
    drawn = canvas.toDataURL('image/png')
  } catch (error) {
    logger.warn('The emblem could not be drawn:', error)
  }
  return drawn
}
