/*
 * Builds the PDF of a report card's cover and of the student's biodata, for one student or for a
 * whole class. Either way the student is merged from the student record and the student part of a
 * report card, and then drawn with a context that is read once per document. A single print goes
 * through `printStudent`, which opens the document itself, while a class print hands `printClass`
 * a callback to draw one student after another. The context must be ready before anything is
 * drawn, because reading it also registers the font.
 */
import { cache } from '@/core/cache'
import { orNone, orNull } from '@/core/request'
import { toastWarning } from '@/core/toasts'
import { raporApi } from '@/grades/api'
import { getJenjangLines } from '@/grades/rules'
import { registerRaporFont } from '@/print/pdf/raporFont'
import { openPdf, type PdfDocument } from '@/print/pdf/writer'
import { siswaApi } from '@/students/api'
import { normalizeStudentIdentity, type Source } from '@/students/identity/rules'
import { siswaQueries } from '@/students/queries'
import { newestFirst } from '@/students/record/rules'

import { renderOfficialBiodataPage, renderRaporCoverPage } from './biodataPages'
import { printClass } from './classRun'
import { finish } from './drawing'
import { MISSING, orDash, pdfName, type ClassJob, type JobPeriod } from './rules'
import { embed, isPeriod, periodIds, readLogos, readSchool } from './school'

/**
 * The period may be missing: `readStudent` then looks for the newest report card instead.
 */
type Job = Partial<JobPeriod> & { siswaId: string }

/** What a document reads once, however many students it holds. */
export async function readDocumentContext(doc: PdfDocument, period: Partial<JobPeriod>) {
  // The font is registered in this very document, so a context must not be reused for another one.
  // The logos wait for the school because they are read from it.
  const [school, fontFamily] = await Promise.all([readSchool(period), registerRaporFont(doc)])
  return { school, fontFamily, ...(await readLogos(school)) }
}

type RaporDocumentContext = Awaited<ReturnType<typeof readDocumentContext>>

/** Later sources win, field by field, where they know something. */
export const mergeStudent = (...sources: (object | null | undefined)[]): Source =>
  Object.fromEntries(
    sources.flatMap((source) => Object.entries(source ?? {}).filter(([, value]) => value && value !== MISSING)),
  )

/** What is not for this user is left open. Of a student who could not be read, nearly all would be. */
export const readRecord = (siswaId: string) => siswaApi.detail(siswaId).catch(orNull)

/** Only a report card tells in which class somebody began. */
function warnOfClass() {
  const text = 'Riwayat kelas gagal dimuat. Periksa isian "Di kelas" pada biodata sebelum mencetaknya.'
  toastWarning(text, { id: 'biodata-kelas' })
  // With null the callers go on as if there were no report card, so a failure here costs a warning
  // and not the print.
  return null
}

/** Who is new has no report card yet. */
const readDetail = (siswa_id: string, period: Partial<JobPeriod>) =>
  isPeriod(period)
    ? raporApi
        .getRaporDetail({ siswa_id, ...periodIds(period) })
        .catch(orNull)
        .catch(warnOfClass)
    : null

/** Any report card will do for that. */
async function readLatestDetail(siswaId: string) {
  const read = cache.fetchQuery(siswaQueries.history(siswaId)).catch(orNone)
  // An empty history leaves `last` undefined. `readDetail` then gets two undefined ids, and its
  // `isPeriod` check stands between them and the request.
  const [last] = newestFirst((await read.catch(warnOfClass)) ?? [])
  return readDetail(siswaId, { tahunPelajaranId: last?.tahun_pelajaran_id, semesterId: last?.semester_id })
}

/** Either source will do. Without both, the pages would be nobody's. */
async function readStudent({ siswaId, ...period }: Job) {
  // The promise is kept because it is awaited twice: once with its failure softened, and once bare
  // to bring the original error back without a second request.
  const record = siswaApi.detail(siswaId)
  const [known, detail] = await Promise.all([
    record.catch(orNull),
    isPeriod(period) ? readDetail(siswaId, period) : readLatestDetail(siswaId),
  ])
  // The report card comes last and wins where it has a value: a record with nis '12' and a report
  // card with nis '' give '12'.
  return mergeStudent(known ?? (detail ? null : await record), detail?.siswa)
}

function drawCover(doc: PdfDocument, student: Source, { school, emblem, logo, fontFamily }: RaporDocumentContext) {
  const { nama, nis, nisn, tingkat } = normalizeStudentIdentity(student)
  renderRaporCoverPage(doc, {
    ...getJenjangLines(school.profile, school.tenant, { tingkat }),
    namaSiswa: nama,
    nis,
    nisn,
    topLogoBase64: emblem,
    midLogoBase64: logo,
    fontFamily,
  })
}

/** The cover on the current page, the biodata on a new one. */
export async function drawCoverAndBiodata(doc: PdfDocument, student: Source, context: RaporDocumentContext) {
  const photo = await embed(normalizeStudentIdentity(student).fotoUrl)
  // The cover sets the document's font and the biodata page goes on in it, so the cover has to be
  // drawn first.
  drawCover(doc, student, context)
  doc.addPage()
  renderOfficialBiodataPage(doc, student, context.school, photo)
}

async function printStudent(job: Job, title: string, draw: typeof drawCover | typeof drawCoverAndBiodata) {
  const doc = await openPdf()
  const [student, context] = await Promise.all([readStudent(job), readDocumentContext(doc, job)])
  await draw(doc, student, context)
  return finish(doc, pdfName(title, orDash(normalizeStudentIdentity(student).nama).toUpperCase()))
}

export const buildRaporCoverPdf = (job: Job) => printStudent(job, 'Cover_Rapor', drawCover)

export const buildBiodataSiswaPdf = (job: Job) => printStudent(job, 'Biodata_Siswa', drawCoverAndBiodata)

export const buildBiodataCoverClassPdf = (job: ClassJob) =>
  printClass(job, {
    filename: pdfName('Biodata_Cover_Sekelas', job.kelasNama || 'Sekelas'),
    complaint: 'Gagal memuat biodata untuk',
    failed: 'Gagal memproses pembuatan PDF batch biodata.',
    prepare: async (doc) => {
      const context = await readDocumentContext(doc, job)
      // Runs once per student, with the context from the single read above. An error thrown here
      // makes `printClass` remove the student's pages and go on with the next.
      return async (entry) => {
        const [record, detail] = await Promise.all([readRecord(entry.id), readDetail(entry.id, job)])
        // The list's own entry comes last, so its values win over both reads, and it still
        // supplies the student if both gave null.
        await drawCoverAndBiodata(doc, mergeStudent(record, detail?.siswa, entry), context)
      }
    },
  })
