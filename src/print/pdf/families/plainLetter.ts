/*
 * Writes a letter from the top down, each step handing on the y where the next one starts.
 */
import { writeParagraph, writeRows } from '@/print/pdf/letter'
import type { DrawDocument } from '@/print/pdf/request'
import { pdfText } from '@/print/pdf/writer'

/** A letter of the register that has no form of its own: its number, subject, addressee and content. */
export const drawPlainLetter: DrawDocument = (doc, { eventDetails, plainLetter }, y, width, height) => {
  const { subject = '', addressee = '', content = '' } = plainLetter ?? {}
  y = writeRows(
    doc,
    [
      ['Nomor', eventDetails?.nomorSurat],
      ['Hal', subject, true],
    ],
    y + 8,
    [15, 30, 33],
  )
  y = writeParagraph(doc, 'Kepada Yth.', y + 5)
  y = writeParagraph(doc, addressee || '-', y, { bold: true })
  y = writeParagraph(doc, 'Di Tempat', y)
  y = writeParagraph(doc, 'Dengan hormat,', y + 5) + 2
  const closing = 'Demikian surat ini kami sampaikan. Atas perhatian dan kerja samanya, kami ucapkan terima kasih.'
  // An empty content is dropped before joining, so the closing then follows the greeting without
  // blank lines.
  const body = pdfText([content, closing].filter(Boolean).join('\n\n'))
  // The text is written line by line so that a page can break anywhere in it: once y passes height
  // - 20, writing goes on at 20 on a new page.
  for (const line of doc.splitTextToSize(body, width - 30) as string[]) {
    if (y > height - 20) {
      doc.addPage()
      y = 20
    }
    y = writeParagraph(doc, line, y)
  }
  return y + 6
}
