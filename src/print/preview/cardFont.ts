import plex from '@fontsource-variable/ibm-plex-sans/files/ibm-plex-sans-latin-wght-normal.woff2?url'

/** Of both sides of a card. */
export const CARD_FONT = "'Outfit', 'Inter', 'Plex', sans-serif"

/**
 * To print, Chromium forgets the fonts of style sheets and does not wait until it has them again. A font that a script
 * has added stays.
 */
export async function keepCardFont() {
  if (!('FontFace' in globalThis)) return
  kept ??= new FontFace('Plex', `url(${plex})`, { weight: '100 700' }).load()
  document.fonts.add(await kept)
}
let kept: Promise<FontFace> | undefined
