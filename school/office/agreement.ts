/*
 * Draws a memorandum of understanding as a PDF and returns its bytes. The text is written from top
 * to bottom along one position, y, which each paragraph moves down and each new page sets back, so
 * the order of the calls is the order on paper. The signatures come last.
 */
import { createRequire } from 'node:module'

import type { MouFields } from '../../src/office/archive/rules.ts'
import type { Optional } from '../engine/rows.ts'
import { longDate, type signerOf } from './signer.ts'

const DOTS = '.'.repeat(40)

/** A memorandum of understanding between the school and a second party. What is not given is left to be written in. */
export function drawAgreement(
  mou: Optional<MouFields> & { tanggal: string; description: string },
  school: ReturnType<typeof signerOf>,
) {
  // The file is stored within the action's transaction, which cannot wait for an import.
  const { jsPDF } = createRequire(import.meta.url)('jspdf') as typeof import('jspdf')
  const doc = new jsPDF()
  let y = 25
  function turnPageBelow(limit: number) {
    if (y <= limit) return
    doc.addPage()
    y = 25
  }
  function write(words: string, { isBold = false, isCentred = false, gap = 4 } = {}) {
    // The font is set before the text is split, because the width of a line is measured in the
    // current font. Only text that is both bold and centred gets the larger size.
    doc.setFont('times', isBold ? 'bold' : 'normal').setFontSize(isBold && isCentred ? 14 : 11)
    for (const line of doc.splitTextToSize(words, 160) as string[]) {
      // Asked for each line, so a long description runs on over as many pages as it needs.
      turnPageBelow(275)
      doc.text(line, isCentred ? 105 : 25, y, { align: isCentred ? 'center' : 'left' })
      y += 5.5
    }
    y += gap
  }

  const partner = mou.pihak_kedua_nama || DOTS
  write('NOTA KESEPAHAMAN (MoU)', { isBold: true, isCentred: true, gap: 1 })
  if (mou.title) write(mou.title, { isCentred: true, gap: 0 })
  write(`Nomor: ${mou.nomor || DOTS}`, { isCentred: true, gap: 8 })
  write(`Pada tanggal ${longDate(mou.tanggal)}, yang bertanda tangan di bawah ini:`)
  write(`1. ${school.nama_kepala_sekolah}, Kepala ${school.nama_sekolah}, selanjutnya disebut PIHAK PERTAMA;`)
  write(`2. ${partner}, beralamat di ${mou.pihak_kedua_alamat || DOTS}, selanjutnya disebut PIHAK KEDUA;`)
  write('sepakat mengadakan kerja sama dengan ketentuan sebagai berikut.')
  write('Pasal 1: Ruang Lingkup', { isBold: true, gap: 0 })
  write(mou.description)
  write('Pasal 2: Pelaksanaan', { isBold: true, gap: 0 })
  write('Pelaksanaan nota kesepahaman ini diatur lebih lanjut dalam perjanjian kerja sama yang disepakati kedua pihak.')

  // Keeps the signatures together on one page: the names stand 38 below y, so from 235 they reach
  // 273, still within the limit of 275 for text.
  turnPageBelow(235)
  const parties = [
    [60, 'PIHAK PERTAMA', school.nama_kepala_sekolah],
    [150, 'PIHAK KEDUA', partner],
  ] as const
  for (const [x, role, name] of parties) {
    doc.text(role, x, y + 10, { align: 'center' }).text(name, x, y + 38, { align: 'center', maxWidth: 75 })
  }
  return Buffer.from(doc.output('arraybuffer'))
}
