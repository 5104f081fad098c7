/*
 * Draws certificates and report cards into real PDFs and checks the text that can be read back,
 * with its page and position. Records are passed through the same builders as in use, so the tests
 * cover the mapping of data as well as the drawing. Two of them guard against statements the
 * record does not make.
 */
import { readPdf } from '@tests/pdf'
import { expect, test } from 'vitest'

import { buildRaporPklData, buildSertifikatPklData, type PklClass } from '@/grades/pkl/rules'
import type { SertifikatPklAnswer } from '@/internship/placements/rules'
import { openPdf, type PdfDocument } from '@/print/pdf/writer'

import {
  drawPklCertificateBackPage,
  drawPklCertificatePage,
  drawRaporPklFirstPage,
  drawRaporPklSecondPage,
} from './PklPages'
import { certificateForDialog } from './records'

const principal = { nama: 'Drs. Asep', nip: '1968' }
const school = {
  profile: {},
  tenant: {},
  nama: 'SMK Cakrawala',
  alamat: '',
  kota: 'Garut',
  jenjang: '',
  settings: null,
  principal,
}

const read = (doc: PdfDocument) => readPdf(doc.output('blob'))

async function certificate(answer: SertifikatPklAnswer, options = {}) {
  const doc = await openPdf('landscape')
  const data = certificateForDialog({ Siswa: { nama_siswa: 'Eka' }, ...answer }, school, {})
  drawPklCertificatePage(doc, data)
  drawPklCertificateBackPage(doc.addPage('a4', 'landscape'), data, options)
  return read(doc)
}

// Zero with a '-' predicate counts as no result, yet a zero beside a 75 does not suppress one. In
// the last row the stored predicate wins over a score of 50 and is printed in capitals.
test.each([
  [{}, '-'],
  [{ hard_sop_k3lh: 0, predikat_pkl: '-' }, '-'],
  [{ hard_sop_k3lh: 0, soft_kejujuran: 75, predikat_pkl: '-' }, 'CUKUP BAIK'],
  [{ soft_kejujuran: 50, predikat_pkl: 'Amat Baik' }, 'AMAT BAIK'],
])('the certificate of %j has the result %s', async (grades, result) => {
  const texts = (await certificate(grades)).texts.map(({ text }) => text.trim())
  expect(texts[texts.indexOf('dengan hasil') + 1]).toBe(result)
})

test('a long address pushes the rest down, and all stays on two pages', async () => {
  // Measures where the line after the address lands. The long address has 228 characters and must
  // wrap; the distance is taken without its sign, so the direction of the y axis does not matter.
  const resultAt = async (alamat: string) => {
    const { pages, texts } = await certificate({ Mitra: { nama: 'PT Maju', alamat }, assessment_mode: 'COMPOSITE' })
    expect(pages).toBe(2)
    return texts.find(({ text }) => text === 'dan telah memenuhi')!.y
  }
  expect(Math.abs((await resultAt('Jalan Raya Panjang '.repeat(12))) - (await resultAt('Jl. A')))).toBeGreaterThan(3)
})

test("another signer does not get the head's NIP, and the back hides what it is told to", async () => {
  const answer = {
    referensi_sertifikat: { penandatangan_nama: 'Plt. Rina' },
    Mitra: { nama: 'PT Maju', pimpinan_nama: 'Pak Bos' },
    instruktur_nama: 'Adi',
  }
  // The front names the company in any case, so the check for hidden names looks at page 2 alone.
  const { all, texts } = await certificate(answer, { showDudiName: false, showPicName: false })
  expect(all).toContain('Plt. Rina')
  expect(all).not.toContain('1968')
  expect(texts.filter(({ page, text }) => page === 2 && /PT Maju|Pak Bos/.test(text))).toEqual([])
})

test("the company's leader does not sign as its contact person", () => {
  // Leader and contact person each have a position, so a mix-up would show as 'Staf HRD'.
  const Mitra = { pimpinan_nama: 'Pak Bos', pimpinan_jabatan: 'Direktur', pic_nama: 'Adi', pic_jabatan: 'Staf HRD' }
  expect(buildSertifikatPklData({}, { Mitra }, school, '', {}).mitra.penanggung_jawab_jabatan).toBe('Direktur')
})

test('a report card invents no score, remark, supervisor or year', async () => {
  const doc = await openPdf()
  // The NIP comes with its prefix already and must not get a second one. Having two digits, it
  // would also fail the check of page 1, which takes any two digits in a row for an invented score
  // or year.
  const of = { tahunPelajaranNama: '', semesterNama: '', waliKelas: { nama: 'Bu Sari', nip: 'NIP. 77' } } as PklClass
  const data = buildRaporPklData({ sakit_pkl: 3 }, undefined, of, school)
  drawRaporPklFirstPage(doc, data)
  drawRaporPklSecondPage(doc, data)
  const { pages, texts } = await read(doc)
  expect(pages).toBe(2)
  expect(texts.filter(({ page, text }) => page === 1 && /\d{2}|Rajin|sudah memiliki/.test(text))).toEqual([])
  expect(texts.map(({ text }) => text)).toEqual(
    expect.arrayContaining(['TAHUN AJARAN -', '3  hari', 'NIP. 77', 'NIP. -']),
  )
})
