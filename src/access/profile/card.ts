/*
 * Names and saves the identity card on screen, as a picture or as a one-page document.
 */
import { saveFile } from '@/core/files'

export type CardSide = 'front' | 'back'

/**
 * Runs of spaces become one underscore: "Ani B" and front give "Kartu_Identitas_Ani_B_Depan".
 * downloadCard adds the extension.
 */
export const cardFileName = (name: string, side: CardSide) =>
  `Kartu_Identitas_${name.replace(/\s+/g, '_')}_${side === 'front' ? 'Depan' : 'Belakang'}`

type Download = { format: 'png' | 'pdf'; fileName: string; isVertical: boolean }

/** Saves the card that is on screen as a picture, or as a page of the card's own size. */
export async function downloadCard(card: HTMLElement, { format, fileName, isVertical }: Download) {
  if (format === 'png') {
    // Loaded on demand, side by side, so the capture code costs nothing until a picture is saved.
    const [{ snapdom }, { fetchImageAsDataUrl }] = await Promise.all([
      import('@zumer/snapdom'),
      import('@/print/capture/images'),
    ])
    const picture = await snapdom(card, {
      backgroundColor: 'transparent',
      // An image without a source, or one that yields nothing, ends as an empty text.
      fallbackURL: async ({ src }) => (src && (await fetchImageAsDataUrl(src))) || '',
      placeholders: false,
    })
    return saveFile(await picture.toBlob({ type: 'png', scale: 3, dpr: 1 }), `${fileName}.png`)
  }
  const { captureSheets } = await import('@/print/capture/captureSheets')
  // The same two sides, swapped for an upright card.
  const paper = isVertical ? { width: 54, height: 85.6 } : { width: 85.6, height: 54 }
  const { blob } = await captureSheets(card, { sheets: [card], paper, scale: 3, quality: 0.95, tall: 'shrink' })
  return saveFile(blob, `${fileName}.pdf`)
}
