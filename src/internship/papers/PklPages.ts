// Internship certificates and report cards as PDF. They state what their records say, and fetch nothing but pictures.
import { pdfName, type OnProgress, type RaporPdf } from '@/grades/papers/rules'
import { letPageDraw, openPdf, type PdfDocument } from '@/print/pdf/writer'

import { drawPklCertificateBackPage, drawPklCertificatePage, type CertificateImages } from './certificatePages'
import type { CertificateBackOptions, PklCertificateData, PklReportCardData } from './records'
import { drawRaporPklFirstPage, drawRaporPklSecondPage } from './reportCardPages'
import { scalePdfImage } from './scalePdfImage'

export { drawPklCertificateBackPage, drawPklCertificatePage, drawRaporPklFirstPage, drawRaporPklSecondPage }

/**
 * The photo is left out because it differs per student and is scaled inside the loop, while the
 * logos serve the whole document.
 */
type Options = CertificateBackOptions & Omit<CertificateImages, 'fotoSiswaBase64'>

/** As it stands on the certificate. */
export const certificatePhoto = ({ siswa }: PklCertificateData) => scalePdfImage(siswa.foto, 28 / 38)

const nameOf = ({ siswa }: PklCertificateData | PklReportCardData) => siswa.nama_siswa || 'Siswa'

/**
 * The object URL holds the PDF in memory until it is revoked, which is left to whoever receives
 * the result.
 */
const finish = (doc: PdfDocument, ...name: string[]): RaporPdf => ({
  blobUrl: URL.createObjectURL(doc.output('blob')),
  filename: pdfName(...name),
})

/**
 * Puts two landscape pages per student into one document, front before back. Logos are scaled
 * once, before the loop.
 */
async function certificates(list: PklCertificateData[], options: Options, onProgress?: OnProgress) {
  const [doc, logoDaerahBase64, logoSekolahBase64] = await Promise.all([
    openPdf('landscape'),
    scalePdfImage(options.logoDaerahBase64),
    scalePdfImage(options.logoSekolahBase64),
  ])
  for (const [place, data] of list.entries()) {
    onProgress?.(place + 1, list.length, nameOf(data))
    // Waiting here also gives the browser a chance to paint the progress just reported.
    const [fotoSiswaBase64] = await Promise.all([certificatePhoto(data), letPageDraw()])
    // The opened document already has its first page, so the first student adds none for the
    // front. Three students make six pages.
    if (place > 0) doc.addPage('a4', 'landscape')
    drawPklCertificatePage(doc, data, { logoDaerahBase64, logoSekolahBase64, fotoSiswaBase64 })
    doc.addPage('a4', 'landscape')
    drawPklCertificateBackPage(doc, data, options)
  }
  return doc
}

export const buildPklCertificatePdf = async (data: PklCertificateData, options: Options = {}) =>
  finish(await certificates([data], options), 'SERTIFIKAT_PKL', nameOf(data))

export const buildPklCertificateClassPdf = async (
  list: PklCertificateData[],
  kelas = 'Kelas',
  onProgress?: OnProgress,
  options: Options = {},
) => finish(await certificates(list, options, onProgress), 'SERTIFIKAT_PKL_GABUNGAN', kelas)

/**
 * Works like `certificates`, but the drawing functions see to the pages themselves: the first is
 * told whether a student came before, so that no blank page leads the document.
 */
async function reportCards(list: PklReportCardData[], onProgress?: OnProgress) {
  const doc = await openPdf()
  for (const [place, data] of list.entries()) {
    onProgress?.(place + 1, list.length, nameOf(data))
    await letPageDraw()
    drawRaporPklFirstPage(doc, data, place > 0)
    drawRaporPklSecondPage(doc, data)
  }
  return doc
}

export const buildRaporPklPdf = async (data: PklReportCardData) =>
  finish(await reportCards([data]), 'RAPOR_PKL', nameOf(data))

/**
 * An empty list does not fail here; it gives a document in which no report card was drawn.
 */
export const buildRaporPklClassPdf = async (list: PklReportCardData[] = [], kelas = 'Kelas', onProgress?: OnProgress) =>
  finish(await reportCards(list, onProgress), 'RAPOR_PKL_GABUNGAN', kelas)
