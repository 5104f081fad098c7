/*
 * Turns a print request into one PDF blob. Logos are put into the request first, because the
 * letterheads read them from there. The document then goes one of three ways: a placeholder, a
 * timetable that manages its own pages, or a drawing function run once for each chosen class. Such
 * a run works on a copy of the request narrowed to its class and draws letterhead, body and
 * signatures. The runs share one document, so they must follow each other in order.
 */
import { resolveMediaUrl } from '@/core/request'
import { chosenClasses, isLetter } from '@/documents/rules'
import { fetchImageAsDataUrl } from '@/print/capture/images'
import { findPrincipal } from '@/print/signers/principal'

import { signingPlaceAndDate, type PdfClass } from './headings'
import { nextSchoolDay } from './letter'
import { drawPdfKopSurat, shrinkLogoForPdf } from './letterhead'
import { principalLines, type Principal } from './principal'
import { recapRowOf } from './recap'
import type { CetakBerkasRequest, DrawDocument, PdfAttendance, PrintedForm, PrintModule, PrintRun } from './request'
import { letPageDraw, openPdf, pageSize, signerForms, signers, text, type PdfDocument, type PdfSigner } from './writer'

type Options = {
  /** Called before each class; a whole school takes seconds. */
  onProgress?: (done: number, total: number) => void
  /** Ends a document that nobody waits for any more. */
  signal?: AbortSignal
  /** Tells what each class's letter is made of. */
  onLetter?: (classId: string, letter: PrintedForm) => void
}

/**
 * A family's code is loaded only when one of its documents is printed. The module kurikulum has no
 * entry because findFamily and the timetable branch choose its documents by print type.
 */
const families: Record<Exclude<PrintModule, 'kurikulum'>, () => Promise<DrawDocument>> = {
  attendance: async () => (await import('@/print/pdf/families/attendance')).renderAttendanceDocument,
  bpbk: async () => (await import('@/print/pdf/families/counselling')).renderBpbkDocument,
  kesiswaan: async () => (await import('@/print/pdf/families/studentAffairs')).renderKesiswaanDocument,
  sarpras: async () => (await import('@/print/pdf/families/inventory')).renderSarprasDocument,
  hubin: async () => (await import('@/print/pdf/families/internship')).renderHubinDocument,
}

const certificates = ['pkl_sertifikat', 'pkl_certificate']
/** These bring their own head and signatures. */
const whole = [...certificates, 'pkl_rapor']
/**
 * No closing block is added to these. The two recaps still get the letterhead, unlike the
 * certificates and the report card of hubin.
 */
const unsigned = [...whole, 'monthly_recap', 'monthly_matrix']
/**
 * The chosen class is ignored for these, so they are drawn once even when all classes are
 * selected.
 */
const forWholeSchool = [
  'calendar',
  'teacher_attendance',
  'roster',
  'roster_teacher',
  'sk_load',
  'jadwal_pembina_upacara',
]

const invitations = ['letter_summons', 'letter_bk_call']

/** Whom the parents and the principal sign beside. */
const middleSigners: Record<string, string> = {
  attendance_warning: 'Wali Kelas,',
  bk_minutes: 'Guru Pembimbing (BK),',
  bk_statement: 'Guru Pembimbing (BK),',
}

/** Makes the PDF of a print centre's request: one run of pages for each class, under the school's letterhead. */
export async function generateCetakBerkasPdf(request: CetakBerkasRequest, options: Options = {}): Promise<Blob> {
  // Writes the logos into the caller's own request object and has to finish before the first
  // letterhead is drawn.
  await prepareLogos(request)
  const doc = await openPdf(isLandscape(request) ? 'landscape' : 'portrait')
  // A principal that comes with the request, as in a letter printed again, goes before the one who
  // would be found now.
  const principal = request.principal ?? principalLines(request)
  const { module, printType } = request

  const { drawPlaceholder, placeholders } = await import('@/print/pdf/families/placeholder')
  if (printType in placeholders) {
    drawPlaceholder(doc, printType, drawLetterhead(doc, request), request, principal)
  } else if (module === 'kurikulum' && isRoster(printType)) {
    const { renderJadwalRoster } = await import('@/print/pdf/families/timetable')
    await renderJadwalRoster(doc, request, principal, (done, total) => breathe(options, done, total))
  } else {
    const draw = await findFamily(module, printType)
    const runs = runsOf(request)
    for (const [index, kelas] of runs.entries()) {
      await breathe(options, index, runs.length)
      // The document opens with its first page, so only the classes after the first add one.
      if (index > 0) doc.addPage()
      const run = runOf(request, kelas, principal)
      await drawRun(doc, run, principal, draw)
      if (isLetter(printType)) options.onLetter?.(run.selectedClassId, formOf(run, kelas))
    }
  }
  // Catches an abort that came while the last class was being drawn, after the final check in
  // breathe.
  options.signal?.throwIfAborted()
  return doc.output('blob')
}

const isRoster = (printType: string) => printType === 'roster' || printType === 'roster_teacher'

const isLandscape = ({ module, printType, filterData }: CetakBerkasRequest) =>
  (module === 'kurikulum' && isRoster(printType)) ||
  (module === 'hubin' && certificates.includes(printType)) ||
  printType === 'monthly_matrix' ||
  filterData.viewMode === 'MATRIX'

let lastBreath = 0

/**
 * Lets the page answer between two classes, some ten times a second: a pause after each would add half to the time on a
 * busy device. A timer would take a second each time once the tab is hidden.
 */
async function breathe({ onProgress, signal }: Options, done: number, total: number) {
  // The abort check and the report stand before the time test, so they happen on each call, also
  // when no pause follows.
  signal?.throwIfAborted()
  onProgress?.(done, total)
  // The time of the last pause is shared by all documents and is set after the wait, so the wait
  // itself does not count towards the 80 milliseconds.
  if (performance.now() - lastBreath < 80) return
  await letPageDraw()
  lastBreath = performance.now()
}

async function prepareLogos(request: CetakBerkasRequest) {
  const { sekolah, tenantInfo } = request
  // A logo that cannot be resolved to data leaves a warning and null, and the document is made
  // without it.
  const fetched = async (address: string | null | undefined, complaint: string) => {
    const logo = address ? await fetchImageAsDataUrl(resolveMediaUrl(address)) : null
    if (address && !logo) console.warn(complaint)
    return logo
  }
  // Logo data that is already in the request is not fetched again.
  const daerah =
    request.logoDaerahBase64 || (await fetched(tenantInfo?.logo_daerah_url, 'Failed to resolve logo daerah base64'))
  const school =
    request.logoSekolahBase64 ||
    (await fetched(tenantInfo?.logo_url || sekolah?.logo || sekolah?.logo_url, 'Failed to resolve logo sekolah base64'))
  const [logoDaerahBase64, logoSekolahBase64] = await Promise.all(
    [daerah, school].map((logo) => shrinkLogoForPdf(logo)),
  )
  Object.assign(request, { logoDaerahBase64, logoSekolahBase64 })
}

const drawLetterhead = (doc: PdfDocument, request: Omit<CetakBerkasRequest, 'filterData'>) =>
  drawPdfKopSurat(
    doc,
    pageSize(doc).width,
    request.sekolah,
    request.tenantInfo,
    request.logoDaerahBase64,
    request.logoSekolahBase64,
    request.includeSchoolLogo ?? false,
  )

async function findFamily(module: PrintModule, printType: string): Promise<DrawDocument | undefined> {
  // Asked before the module, because a plain letter can belong to any of them.
  if (printType === 'letter_plain') return (await import('@/print/pdf/families/plainLetter')).drawPlainLetter
  if (module !== 'kurikulum') return families[module]()
  // Other kurikulum documents have no drawing function; drawRun then puts the closing directly
  // under the letterhead.
  return printType === 'calendar' ? (await import('@/print/pdf/families/timetable')).renderAcademicCalendar : undefined
}

/** One entry for each run of pages; a document without a class still gets one. */
function runsOf({ printType, selectedClassId, filterData }: CetakBerkasRequest): (PdfClass | undefined)[] {
  const chosen = forWholeSchool.includes(printType) ? [] : chosenClasses(filterData.classes ?? [], selectedClassId)
  return chosen.length ? chosen : [undefined]
}

function runOf(request: CetakBerkasRequest, kelas: PdfClass | undefined, principal: Principal): PrintRun {
  const selectedClassId = kelas ? String(kelas.id) : request.selectedClassId
  const data = request.filterData
  // The class's own entry in a map goes before the general list. An empty array counts as an
  // entry: a class without violations shows none, rather than falling back to everybody's.
  const filterData = {
    ...data,
    rekapList: data.rekapMap?.[selectedClassId] ?? data.rekapList,
    students: data.studentsMap?.[selectedClassId] ?? data.students ?? [],
    violations: data.violationsMap?.[selectedClassId] ?? data.violations ?? [],
    achievements: data.achievementsMap?.[selectedClassId] ?? data.achievements ?? [],
    assets: data.assetsMap?.[selectedClassId] ?? data.assets ?? [],
    penempatanList: data.penempatanMap?.[selectedClassId] ?? data.penempatanList ?? [],
    _principalName: principal.name,
    _principalNip: principal.number,
  }
  const nomorSurat = request.letterNumbers?.[selectedClassId]
  // The register keeps the day: printed again, the letter still invites to it.
  const isInvitation = invitations.includes(request.printType) && !request.letterDate
  // Later spreads win: a number reserved for this class replaces the typed one, and without a
  // reserved number the typed one survives. An invitation without a meeting day gets the next
  // school day.
  const eventDetails = {
    ...request.eventDetails,
    ...(nomorSurat && { nomorSurat }),
    ...(isInvitation && {
      tanggalPertemuan:
        request.eventDetails?.tanggalPertemuan || nextSchoolDay(request.tenantInfo?.hari_sekolah, data.closedDays),
    }),
  }
  return { ...request, selectedClassId, eventDetails, filterData }
}

/** Only what this letter says: a class's recap is nobody else's business. */
function formOf({ module, printType, eventDetails, counselorName, ...run }: PrintRun, kelas?: PdfClass): PrintedForm {
  const { selectedStudent: student, rekapList, penempatanList } = run.filterData
  // The recap is either a plain list of rows or an object that holds them under students.
  const recap = (Array.isArray(rekapList) ? rekapList : rekapList?.students) as PdfAttendance[] | undefined
  // Without a selected pupil no row is looked up, and the form then carries no recap at all.
  const row = student && recapRowOf(recap ?? [], student)
  // The principal and the class are added only when known, so a later printing can still fill them
  // in.
  return {
    module,
    printType,
    // The register gives the number.
    eventDetails: { ...eventDetails, nomorSurat: undefined },
    counselorName,
    ...(findPrincipal(run).name && { principal: principalLines(run) }),
    ...(kelas && { kelas: { id: String(kelas.id), nama_kelas: kelas.nama_kelas ?? '' } }),
    filterData: {
      ...(row && { rekapList: [row] }),
      ...(printType === 'pkl_intro' && {
        penempatanList: penempatanList?.map(({ Siswa, Mitra, tanggal_mulai, tanggal_selesai }) => ({
          Siswa: { nis: Siswa?.nis, nama_siswa: Siswa?.nama_siswa, Kelas: { nama_kelas: Siswa?.Kelas?.nama_kelas } },
          Mitra: { nama: Mitra?.nama },
          tanggal_mulai,
          tanggal_selesai,
        })),
      }),
    },
  }
}

async function drawRun(doc: PdfDocument, run: PrintRun, principal: Principal, draw?: DrawDocument) {
  const { module, printType } = run
  const { width, height } = pageSize(doc)
  // Documents with their own head start at the very top; the others start where the letterhead
  // ends.
  const top = module === 'hubin' && whole.includes(printType) ? 0 : drawLetterhead(doc, run)
  const end = draw ? await draw(doc, run, top, width, height) : top
  if (unsigned.includes(printType)) return

  // The block needs 25, or 32 with the three signers of a warning, above a margin of 10. On a page
  // 297 high an ordinary block fits if the body ends at 262 or higher up, since 262 + 25 = 287; at
  // 263 it moves to a new page.
  const room = printType === 'attendance_warning' ? 32 : 25
  const isFull = end + room > height - 10
  if (isFull) doc.addPage()
  // On a new page the block starts at 15 + 6 = 21; otherwise it stands 6 below the body.
  drawClosing(doc, (isFull ? 15 : end) + 6, run, principal)
}

function drawClosing(doc: PdfDocument, y: number, run: PrintRun, principal: Principal) {
  const { width, height } = pageSize(doc)
  if (run.verifiedAt) text(doc, `Keaslian surat ini dapat diperiksa di ${run.verifiedAt}`, 15, height - 8, { size: 7 })
  // Only the print types listed in middleSigners have a middle signer. The others are signed by
  // the principal alone, who then stands 65 from the right edge instead of 50.
  const middle = middleSigners[run.printType]
  const head: PdfSigner = {
    x: width - (middle ? 50 : 65),
    above: signingPlaceAndDate(run, run.letterDate),
    role: 'Kepala Sekolah,',
    ...principal,
    isStamped: run.isSigned,
  }
  if (!middle) return signers(doc, y, signerForms.short, [head])

  const { nama_wali, nama_ayah, nama_ibu } = run.filterData.selectedStudent ?? {}
  // A missing name becomes a line in brackets to write on. For the parents the guardian goes
  // first, then the father, then the mother.
  const inBrackets = (name: string | null | undefined) => `( ${name || '___________________'} )`
  signers(doc, y, signerForms.parties, [
    {
      x: 35,
      role: 'Orang Tua / Wali Siswa,',
      name: inBrackets(nama_wali || nama_ayah || nama_ibu),
      isPlain: true,
      signature: run.parentSignatureBase64,
      complaint: 'Failed to add parent signature to PDF:',
    },
    {
      x: width / 2,
      role: middle,
      name: inBrackets(run.counselorName),
      isPlain: true,
      signature: run.studentSignatureBase64,
      complaint: 'Failed to add student signature to PDF:',
    },
    head,
  ])
}
