/*
 * Draws a school's letterhead from its recorded lines or the default ones, and prepares logos for
 * it. A single y runs down the page: every line is placed at it and moves it on, and the final
 * value is returned for the document to continue from. `shrinkLogoForPdf` works apart from the
 * drawing and hands back a data URL that can be passed in as a logo.
 */
import {
  letterheadDefaults,
  letterheadLine,
  resolveLetterhead,
  type LetterheadSchool,
  type LetterheadSources,
} from '@/print/letterhead/rules'

import { image, text, type PdfDocument } from './writer'

const defaults = { ...letterheadDefaults, nama_cabang_dinas: 'KANTOR CABANG DINAS PENDIDIKAN WILAYAH IV' }

export type PdfTenant = NonNullable<LetterheadSources['tenant']>

/** Draws the school's letterhead at the top of the current page and returns the y below it. */
export function drawPdfKopSurat(
  doc: PdfDocument,
  pageWidth: number,
  sekolah: LetterheadSchool | null | undefined,
  tenantInfo: PdfTenant | null | undefined,
  logoDaerahBase64: string | null | undefined,
  logoSekolahBase64: string | null | undefined,
  includeSchoolLogo: boolean,
): number {
  const box = { y: 10, width: 16, height: 16 }
  // Holds `true` for a logo that was really drawn; a missing or unreadable one must not reserve
  // room further down.
  const logos = [
    image(doc, logoDaerahBase64, { ...box, x: 15 }, 'Failed to add logo daerah'),
    includeSchoolLogo && image(doc, logoSekolahBase64, { ...box, x: pageWidth - 31 }, 'Failed to add logo sekolah'),
  ]
  const info = resolveLetterhead({ tenant: tenantInfo, sekolah }, defaults)
  // Long lines go on below instead of running into the logos.
  const centred = { align: 'center', width: pageWidth - 66 } as const
  let y = 13
  // Lets the first line stay at 13, as nothing is above it.
  let above = -Infinity

  const stored = info.print_header_lines?.length
    ? info.print_header_lines
    : [info.nama_dinas_atas, info.nama_dinas_bawah, info.nama_cabang_dinas, info.name]
  // The place counted from the end decides the look of an entry without its own: the last is the
  // school's name at 11, the one before it has 8.5, both bold, and those above have 7.5.
  stored.forEach((entry, place) => {
    const line = letterheadLine(entry)
    const toLast = stored.length - 1 - place
    // Recorded sizes are scaled down, so 14 is printed at 9.8.
    const size = line.fontSize ? line.fontSize * 0.7 : toLast === 0 ? 11 : toLast === 1 ? 8.5 : 7.5
    const step = size * 0.35 + 1.2
    // Its capitals would run into a small line above.
    y = Math.max(y, above + size * 0.26 + 0.6)
    // An entry that wraps gives back the y of its last line, so the next one is measured from
    // there.
    above = y = text(doc, line.text.toUpperCase(), pageWidth / 2, y, {
      ...centred,
      size,
      bold: line.bold ?? toLast < 2,
      step,
    })
    y += step
  })
  if (info.address) {
    const address = [info.address, info.phone && `Telp: ${info.phone}`].filter(Boolean).join(' | ')
    y = text(doc, address, pageWidth / 2, y, { ...centred, size: 7.5, step: 3.2 }) + 3.2
  }
  const contact = [info.website && `Website: ${info.website}`, info.email && `Email: ${info.email}`].filter(Boolean)
  if (contact.length) y = text(doc, contact.join(' | '), pageWidth / 2, y, { ...centred, size: 6.5, step: 3 }) + 3

  // A short letterhead still ends below its logos.
  if (logos.includes(true)) y = Math.max(y, 27.5)
  doc
    .setDrawColor(0)
    .setLineWidth(0.6)
    .line(15, y, pageWidth - 15, y)
  doc.setLineWidth(0.18).line(15, y + 0.6, pageWidth - 15, y + 0.6)
  return y + 2.5
}

/** Makes a logo small enough to stand on every page. What can't be read as a picture comes back as it was. */
export async function shrinkLogoForPdf<Logo>(logo: Logo, limit = 150): Promise<Logo | string> {
  if (typeof logo !== 'string' || !logo.startsWith('data:')) return logo
  try {
    const picture = new Image()
    picture.src = logo
    await picture.decode()
    const { naturalWidth, naturalHeight } = picture
    // Never enlarges: 600 by 300 becomes 150 by 75, while 100 by 50 stays.
    const scale = Math.min(1, limit / Math.max(naturalWidth, naturalHeight))
    const canvas = document.createElement('canvas')
    canvas.width = Math.round(naturalWidth * scale)
    canvas.height = Math.round(naturalHeight * scale)
    const surface = canvas.getContext('2d')
    // A very narrow picture can round to nothing: 1000 by 2 would be 0 pixels high.
    if (!surface || !canvas.width || !canvas.height) return logo
    // JPEG knows no transparency, and clear parts would turn black without this ground.
    surface.fillStyle = 'white'
    surface.fillRect(0, 0, canvas.width, canvas.height)
    surface.drawImage(picture, 0, 0, canvas.width, canvas.height)
    return canvas.toDataURL('image/jpeg', 0.8)
  } catch {
    return logo
  }
}
