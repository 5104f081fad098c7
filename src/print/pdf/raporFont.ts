import type { PdfDocument } from './writer'

const files = { normal: 'Cambria.ttf', bold: 'Cambria-Bold.ttf' }

let loading: Promise<{ normal: string; bold: string }> | undefined

/** Makes the report cards' serif font known to a document and returns the family to set. */
export async function registerRaporFont(doc: PdfDocument): Promise<'Cambria' | 'Times'> {
  try {
    loading ??= Promise.all([readFont('/fonts/cambria.ttf'), readFont('/fonts/cambria-bold.ttf')]).then(
      ([normal, bold]) => ({ normal, bold }),
    )
    const fonts = await loading
    for (const style of ['normal', 'bold'] as const) {
      if (doc.existsFileInVFS(files[style])) continue
      doc.addFileToVFS(files[style], fonts[style])
      doc.addFont(files[style], 'Cambria', style)
    }
    return 'Cambria'
  } catch (error) {
    // The next document tries again.
    loading = undefined
    console.warn('Fallback font rapor:', error)
    return 'Times'
  }
}

async function readFont(address: string) {
  const answer = await fetch(new URL(address, location.origin))
  const bytes = new Uint8Array(await answer.arrayBuffer())
  // Servers like to answer with the application's page instead of "not found".
  if (!answer.ok || bytes[0] !== 0 || bytes[1] !== 1) throw new Error(`No font at ${address}`)
  const pieces: string[] = []
  for (let at = 0; at < bytes.length; at += 8192) pieces.push(String.fromCharCode(...bytes.subarray(at, at + 8192)))
  return btoa(pieces.join(''))
}
