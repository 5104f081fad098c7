/*
 * Builds the buttons, semester pickers and preview menu for one student and returns them keyed by
 * document, which leaves only their arrangement to the caller. The offer brings the handlers, the
 * loading flags and the print mode; the row brings the student's id, semesters and eligibility. A
 * control that does not apply comes back as false, null or undefined, which React renders as
 * nothing.
 */
import { Award, BookUser, Briefcase, Eye, FileText, Sprout, TriangleAlert } from 'lucide-react'

import { toastWarning } from '@/core/toasts'
import type { ModeCetakRapor, RaporDokumen } from '@/grades/rules'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { ActionMenu } from '@/ui/data/ActionMenu'

import type { RaporCetakStudent } from './rules'
import { SemesterDocumentPicker } from './SemesterDocumentPicker'
import type { PdfLoading } from './useRaporCetakHandlers'

export type Preview = 'biodata' | 'semester' | 'p5' | 'pkl' | 'sertifikat'

/**
 * Handlers come in three shapes: some need only the student's id, some the whole row, and some
 * also the period that was picked. The `unknown` result admits async handlers, whose promises are
 * not awaited here.
 */
type ForId = (studentId: string) => unknown
type ForRow = (row: RaporCetakStudent) => unknown
type ForSemester = (studentId: string, tahunPelajaranId: string, semesterId: string) => unknown

export type DocumentEvents = Record<'onPrintBiodata' | 'onPrintP5' | 'onPrintSkl', ForId> &
  Record<'onPrintRaporSemester' | 'onPrintRaporSumatif', ForSemester> &
  Record<'onPrintRaporPkl' | 'onPrintSertifikatPkl' | 'onPrintSertifikatUkk', ForRow> & {
    /**
     * Without this handler the transcript button is left out, however eligible the student is.
     */
    onOpenTranskrip?: ForRow
    onOpenSummaryModal?: ForRow
    onPreview: (preview: Preview, row: RaporCetakStudent) => unknown
  }

export type DocumentOffer = DocumentEvents & {
  isJenjangSmk?: boolean
  pdfLoading?: PdfLoading
  modeCetakRapor?: ModeCetakRapor
}

/**
 * `needs` names the eligibility on which an entry depends. Entries without it are in the menu for
 * every student.
 */
const previews = [
  { id: 'biodata', label: 'Biodata', icon: BookUser },
  { id: 'semester', label: 'Rapor Semester', icon: FileText },
  { id: 'p5', label: 'Rapor P5', icon: Sprout },
  { id: 'pkl', label: 'Rapor PKL', icon: Briefcase, needs: 'rapor_pkl' },
  { id: 'sertifikat', label: 'Sertifikat PKL', icon: Award, needs: 'sertifikat_pkl' },
] satisfies { id: Preview; needs?: RaporDokumen; [more: string]: unknown }[]

const button = (label: string, title: string, onClick: () => unknown, isLoading = false) => (
  <AppButton variant="outline" size="xs" title={title} isLoading={isLoading} onClick={onClick}>
    {label}
  </AppButton>
)

/** One control for each document that a student is offered. Cards and table rows arrange the same ones. */
export function documentControls(row: RaporCetakStudent, offer: DocumentOffer) {
  // With none of these given, the PKL and UKK papers are considered, no button shows as loading,
  // and the sumatif picker is left out.
  const {
    isJenjangSmk = true,
    pdfLoading = {},
    modeCetakRapor = 'CP_ONLY',
    onOpenTranskrip,
    onOpenSummaryModal,
  } = offer
  const { id, nama_siswa, dokumen_eligibility: eligibility } = row
  // Only an explicit `false` withholds a document. A row made from the class list has null as its
  // eligibility and is therefore offered everything.
  const isEligible = (document: RaporDokumen) => eligibility?.[document]?.eligible !== false

  // Prints the semester that was picked from the student's own history, which need not be the
  // period open on the desk.
  const picker = (type: 'RAPOR_SEMESTER' | 'RAPOR_SUMATIF', print: ForSemester, isLoading = false) => (
    <SemesterDocumentPicker
      studentName={nama_siswa}
      documentType={type}
      semesterList={row.riwayat_semester}
      isLoading={isLoading}
      onSelectSemester={({ tahunPelajaranId, semesterId }) => print(id, tahunPelajaranId, semesterId)}
    />
  )

  // Has three outcomes: nothing outside an SMK, a print button for an eligible student, and
  // otherwise a button that explains the refusal.
  function internship(document: RaporDokumen, label: string, name: string, print: ForRow, key: string) {
    if (!isJenjangSmk) return null
    if (isEligible(document)) return button(label, `Cetak ${name}`, () => print(row), pdfLoading[key])
    // An empty reason falls back to the general text, too, because of `||`.
    const explain = () => toastWarning(`${name}: ${eligibility?.[document]?.reason || 'Belum memenuhi syarat'}`)
    return (
      <AppButton variant="ghost" size="xs" className="font-normal" title="Belum Memenuhi Syarat" onClick={explain}>
        <TriangleAlert aria-hidden /> {label}
      </AppButton>
    )
  }

  // Unlike the PKL buttons, the menu drops what the student is not eligible for and gives no
  // reason.
  const shown = previews
    .filter(({ needs }) => !needs || (isJenjangSmk && isEligible(needs)))
    .map(({ id: preview, label, icon }) => ({ label, icon, onClick: () => void offer.onPreview(preview, row) }))

  // The loading keys must match those that the print handlers set: for the id 7 they are
  // `rapor_7`, `p5_7`, `pkl_7` and `cert_7`. With another key a button would never show that it is
  // loading.
  return {
    biodata: button('Biodata', 'Cetak Cover & Biodata Siswa', () => offer.onPrintBiodata(id)),
    rapor: picker('RAPOR_SEMESTER', offer.onPrintRaporSemester, pdfLoading[`rapor_${id}`]),
    sumatif: modeCetakRapor !== 'CP_ONLY' && picker('RAPOR_SUMATIF', offer.onPrintRaporSumatif),
    p5: button('P5', 'Cetak Rapor P5', () => offer.onPrintP5(id), pdfLoading[`p5_${id}`]),
    pkl: internship('rapor_pkl', 'PKL', 'Rapor PKL', offer.onPrintRaporPkl, `pkl_${id}`),
    sertifikat: internship('sertifikat_pkl', 'Sertifikat', 'Sertifikat PKL', offer.onPrintSertifikatPkl, `cert_${id}`),
    ukk:
      isJenjangSmk &&
      isEligible('sertifikat_ukk') &&
      button('UKK', 'Cetak Sertifikat UKK', () => offer.onPrintSertifikatUkk(row)),
    skl: isEligible('skl') && button('SKL', 'Cetak SKL', () => offer.onPrintSkl(id)),
    transkrip:
      onOpenTranskrip &&
      isEligible('transkrip') &&
      button('Transkrip', 'Lihat Transkrip Nilai', () => onOpenTranskrip(row)),
    catatan:
      onOpenSummaryModal &&
      button('Catatan', 'Buka Catatan Walas, Ekstrakurikuler & Absensi', () => onOpenSummaryModal(row)),
    preview: (
      <ActionMenu label="Pratinjau" actions={shown}>
        {(opener) => <IconButton {...opener} small icon={Eye} label={`Pratinjau dokumen ${nama_siswa}`} />}
      </ActionMenu>
    ),
  }
}
