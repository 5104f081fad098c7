/*
 * Produces decrees for many assignments at once, as one print window or as a ZIP of HTML files.
 * Both ways go through `buildSkDocument`, which fills the template for one teacher and returns the
 * page markup with its archive entry. Printing runs synchronously and archives nothing. Packing
 * works through the teachers one after another, reports progress and sends each decree to the
 * archive before the next one starts.
 */
import { escapeHtml } from '@/core/html'
import { homeroomDecree } from '@/core/installation'
import { logger } from '@/core/logger'
import { noPaper } from '@/core/phone'
import { documentStyle } from '@/curriculum/editor/rules'
import type { WaliKelasAssignment } from '@/dashboards/homeroom/rules'

import { skArsipApi } from './api'
import {
  archiveEntryOf,
  decreeFileName,
  decreePages,
  mergeValuesOf,
  schoolYearOf,
  skDataOf,
  withLetterhead,
  type DecreeSchool,
  type SkPage,
} from './rules'

/**
 * What is the same for each decree of a run; only the assignment changes.
 */
type Issuer = { school: DecreeSchool; pages: SkPage[]; letterhead: string }

/** All decrees of one run carry the same number and date: those of July, also where one is issued in January. */
function dataOf(assignment: WaliKelasAssignment, school: DecreeSchool) {
  const known = skDataOf(assignment)
  // The first four characters of the school year replace each `{tahun}`: with "2026/2027" the
  // setting "421/{tahun}" becomes "421/2026".
  const withYear = (setting: string) => setting.replaceAll('{tahun}', schoolYearOf(school).slice(0, 4))
  return {
    ...known,
    namaGuru: known.namaGuru || 'Guru',
    namaKelas: known.namaKelas || 'Kelas',
    nomorSk: withYear(homeroomDecree.number),
    tanggalSk: withYear(homeroomDecree.date),
  }
}

/**
 * Takes the same route as `buildSkDocument`, so a check on these values sees what the decree would
 * be filled with.
 */
export const bulkValuesOf = (assignment: WaliKelasAssignment, school: DecreeSchool) =>
  mergeValuesOf(dataOf(assignment, school), school)

export function buildSkDocument(assignment: WaliKelasAssignment, { school, pages, letterhead }: Issuer) {
  const data = dataOf(assignment, school)
  // These pages go to the archive without the letterhead, which is added to `pagesHtml` alone.
  const pagesList = decreePages(pages, mergeValuesOf(data, school))
  return {
    guruName: data.namaGuru,
    kelasName: data.namaKelas,
    tahunPelajaran: schoolYearOf(school),
    pagesList,
    pagesHtml: withLetterhead(pagesList, letterhead)
      .map(({ html }) => `<div class="sk-page">${html}</div>`)
      .join(''),
    archiveEntry: archiveEntryOf(data, school, pagesList),
  }
}

/**
 * A complete document that opens the print dialog once it has loaded. The title is escaped, but
 * `pagesHtml` is inserted as markup and has to be finished HTML. Each page breaks after itself
 * except the last, which would otherwise add an empty sheet.
 */
const selfPrinting = (title: string, pagesHtml: string) => `<!doctype html>
<html lang="id"><head><meta charset="utf-8"><title>${escapeHtml(title)}</title><style>
@page { size: 210mm 297mm; margin: 0; }${documentStyle}
body { line-height: 14.9pt; }
.sk-page { width: 210mm; min-height: 297mm; margin: 0 auto; padding: 20mm 25mm; background: #fff; break-after: page; box-decoration-break: clone; }
.sk-page:last-of-type { break-after: auto; }
@media screen { body { background: #f1f5f9; } .sk-page { margin: 16px auto; box-shadow: 0 2px 12px #0002; } }
</style></head><body>${pagesHtml}<script>window.onload = () => window.print()</script></body></html>`

/** To be called within the click: browsers block a window that is opened later. */
export function printSkMassal(chosen: WaliKelasAssignment[], issuer: Issuer) {
  // Built before the window opens, so an error in a decree leaves no blank window behind.
  const pagesHtml = chosen.map((assignment) => buildSkDocument(assignment, issuer).pagesHtml).join('')
  const paper = window.open('', '_blank')
  if (!paper) return window.alert(noPaper('Pop-up diblokir. Izinkan pop-up untuk mencetak.'))
  paper.document.write(selfPrinting(`SK Wali Kelas Massal - ${schoolYearOf(issuer.school)}`, pagesHtml))
  // Closing ends the written document, which lets its load event fire and start the printing.
  paper.document.close()
}

/**
 * `current` runs from 0 to `total` and stays at `total` while the files are compressed.
 */
export type ZipProgress = { current: number; total: number; statusText: string }

/** One file a teacher. Each is archived on the way, and packed also where that fails. */
export async function packDecrees(
  chosen: WaliKelasAssignment[],
  issuer: Issuer,
  report: (progress: ZipProgress) => void,
) {
  const total = chosen.length
  report({ current: 0, total, statusText: 'Mempersiapkan dokumen SK...' })
  // Loaded on demand, so the compression code is fetched only when someone packs.
  const { strToU8, zipSync } = await import('fflate')
  const files: Record<string, Uint8Array> = {}
  let unarchived = 0
  for (const [n, assignment] of chosen.entries()) {
    const { guruName, kelasName, pagesHtml, archiveEntry } = buildSkDocument(assignment, issuer)
    report({ current: n + 1, total, statusText: `Mengolah SK (${n + 1}/${total}): ${guruName} - ${kelasName}` })
    // The names already in `files` are passed along, so a second teacher with the same name and
    // class gets "_2" and does not overwrite the first. The file is stored before the archive
    // request, so a failed request cannot keep it out of the package.
    files[decreeFileName(guruName, kelasName, Object.keys(files))] = new Uint8Array(
      strToU8(selfPrinting(`SK Wali Kelas - ${guruName}`, pagesHtml)),
    )
    try {
      await skArsipApi.saveArsip(archiveEntry)
    } catch (error) {
      logger.error('Gagal mengarsipkan SK Wali Kelas:', error)
      // Counted and not thrown, so the loop goes on and the caller learns how many decrees were
      // not archived.
      unarchived += 1
    }
  }
  report({ current: total, total, statusText: 'Mengompres file ZIP...' })
  const zip = new Blob([zipSync({ SK_Wali_Kelas: files }) as BlobPart], { type: 'application/zip' })
  return { zip, unarchived }
}
