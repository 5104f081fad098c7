/*
 * Builds the semester report as a PDF for one student, for a class, or for a class with cover and
 * biodata before each report. A student's detail and the school's facts are read, joined into a
 * card by semesterCardOf, and drawn by renderRaporSemesterPages. The class builders hand
 * printClass a prepare step that reads the shared facts once and returns the function that draws
 * each student into the same document.
 */
import { kelasQueries } from '@/academic/classes/queries'
import { cache } from '@/core/cache'
import { orNone, orNull } from '@/core/request'
import { unlessMissing } from '@/grades/answers'
import { raporApi } from '@/grades/api'
import { raporQueries } from '@/grades/queries'
import { openPdf } from '@/print/pdf/writer'

import { drawCoverAndBiodata, mergeStudent, readDocumentContext, readRecord } from './biodata'
import { printClass } from './classRun'
import { finish } from './drawing'
import { pdfName, semesterCardOf, type ClassJob, type JobPeriod, type StudentJob } from './rules'
import { periodIds, readSchool } from './school'
import { renderRaporSemesterPages } from './semesterDrawing'

/** The decision and the co-curricular note stand in the class's ledger: a report need not repeat them. */
async function readDetail(siswa_id: string, job: JobPeriod) {
  const period = periodIds(job)
  const detail = await raporApi.getRaporDetail({ siswa_id, ...period })
  // One of the two is enough to skip the ledger: the other is then taken to be empty.
  if (detail.keputusan_transisi || detail.catatan_kokurikuler) return detail
  const classes = await cache.fetchQuery(kelasQueries.whole()).catch(orNone)
  // The detail is matched by the name of the class, while the ledger is asked for by its id.
  const kelas = classes.find(({ nama_kelas }) => nama_kelas === detail.siswa.kelas)
  const ledger = kelas && (await cache.fetchQuery(raporQueries.leger({ kelas_id: kelas.id, ...period })).catch(orNull))
  // Without a class, a ledger or a row for this student, the detail's own values remain. A missing
  // ledger therefore does not stop the report.
  const { keputusan_transisi, catatan_kokurikuler } =
    ledger?.students.find((row) => row.siswa_id === siswa_id) ?? detail
  return { ...detail, keputusan_transisi, catatan_kokurikuler }
}

export async function readSemesterCard(job: StudentJob) {
  const [detail, school] = await Promise.all([readDetail(job.siswaId, job), readSchool(job)])
  return semesterCardOf(detail, school, job)
}

export async function buildRaporSemesterPdf(job: StudentJob) {
  const [card, doc] = await Promise.all([readSemesterCard(job), openPdf()])
  renderRaporSemesterPages(doc, card)
  return finish(doc, pdfName('RAPOR', card.nama || 'Siswa', card.semester || 'Semester'))
}

export const buildRaporSemesterClassPdf = (job: ClassJob) =>
  printClass(job, {
    filename: pdfName('Rapor_Sekelas', job.kelasNama || 'Sekelas', job.semesterNama || 'Semester'),
    complaint: 'Gagal memuat rapor untuk',
    failed: 'Gagal memproses pembuatan PDF batch sekelas.',
    prepare: async (doc) => {
      // Read once for the whole class; only the detail is fetched anew for each student.
      const school = await readSchool(job)
      return async ({ id }) => renderRaporSemesterPages(doc, semesterCardOf(await readDetail(id, job), school, job))
    },
  })

/** Cover, biodata and report of each student. */
export const buildRaporBundleClassPdf = (job: ClassJob) =>
  printClass(job, {
    filename: pdfName('Bundel_Rapor_Sekelas', job.kelasNama || 'Sekelas', job.semesterNama || 'Semester'),
    complaint: 'Gagal memuat bundel rapor untuk',
    failed: 'Gagal memproses pembuatan PDF bundel sekelas.',
    prepare: async (doc) => {
      const context = await readDocumentContext(doc, job)
      return async (entry) => {
        // A report that is missing leaves detail empty instead of failing the student: cover and
        // biodata are still drawn, from the record and the class entry alone.
        const [record, detail] = await Promise.all([
          readRecord(entry.id),
          readDetail(entry.id, job).catch(unlessMissing),
        ])
        await drawCoverAndBiodata(doc, mergeStudent(record, detail?.siswa, entry), context)
        if (!detail) return
        // The report draws from the current page on, which still holds the biodata.
        doc.addPage()
        renderRaporSemesterPages(doc, semesterCardOf(detail, context.school, job))
      }
    },
  })
