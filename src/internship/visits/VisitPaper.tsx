/*
 * Shows one portrait A4 sheet in the print modal and lets its signatures be changed on screen
 * before it is printed or saved. Control runs one way: the signers found for the department and
 * year, the names the caller passes and the user's edits are merged into one object at each
 * render. Both the side drawer and the `children` function read that object, so a change made in
 * the drawer shows on the sheet at once. The edits live in this component's state alone and are
 * lost when it unmounts. Saving as PDF works from the rendered sheet on the page, not from the
 * data.
 */
import { PenLine } from 'lucide-react'
import { useRef, useState, type ReactNode } from 'react'
import toast from 'react-hot-toast'

import { formatTenantDateTime } from '@/core/dates'
import { personOf, type PklSignerSet } from '@/internship/signers/rules'
import { usePklMatriksSigners } from '@/internship/signers/useSigners'
import { PrintHeader } from '@/print/letterhead/PrintHeader'
import { usePrintHeaderData } from '@/print/letterhead/usePrintHeaderData'
import { signingCity } from '@/print/pdf/headings'
import { PrintDocumentSheet } from '@/print/preview/PrintDocumentSheet'
import { useDocumentRead } from '@/print/preview/readiness'
import { UniversalDocumentModal } from '@/print/preview/UniversalDocument'
import { AppButton } from '@/ui/controls/AppButton'

import { KunjunganPrintSignersDrawer, type VisitSignerOverrides } from './KunjunganPrintSignersDrawer'

type Props = {
  title: string
  subtitle: ReactNode
  selector: ReactNode
  /** The intern's class, by which the signers are found. */
  department: string
  /** The school year whose people sign, by its id or name. */
  year?: string | null
  names: Pick<VisitSignerOverrides, 'activeMitraNama' | 'activePembimbingNama'>
  /**
   * Shown as a toast once the edits have been dropped.
   */
  resetText: string
  /**
   * `fileName` also serves as the modal's document title; the whole object is passed on to
   * `offerPdf`.
   */
  pdf: { fileName: string; loading: string; done: string }
  onClose: () => void
  /**
   * Called anew at each render, so the sheet must take its signatures from the first argument;
   * values taken from `signers` do not carry the edits.
   */
  children: (signatures: VisitSignerOverrides, signers: PklSignerSet) => ReactNode
}

/** One page about visits on the print desk, whose signatures can be changed before it is printed. */
export function VisitPaper({
  title,
  subtitle,
  selector,
  department,
  year,
  names,
  resetText,
  pdf,
  onClose,
  children,
}: Props) {
  const signers = usePklMatriksSigners({ name: department }, year)
  const { rawSekolah, rawTenant } = usePrintHeaderData()
  // Holds just the fields that were changed, so that the others go on following `signers` when its
  // data arrives or changes.
  const [edits, setEdits] = useState<Partial<VisitSignerOverrides>>({})
  const [showsSigners, showSigners] = useState(false)
  const paper = useRef<HTMLDivElement>(null)
  useDocumentRead('Penanda tangan', signers)

  const deputy = personOf(signers.wakasekHubin)
  // The order of the spreads decides who wins: a field in `edits` replaces the derived one, even
  // when it was edited to an empty string. Moving `...edits` up would make the drawer's changes to
  // the derived fields vanish.
  const signatures: VisitSignerOverrides = {
    ...names,
    activeHubinNama: deputy.nama,
    activeHubinNip: deputy.nip,
    activeKota: signingCity(rawSekolah, rawTenant),
    activeTanggal: formatTenantDateTime(signers.signingDay),
    ...edits,
  }

  async function savePdf() {
    // Searches upwards from the sheet's content, so the element with this id has to enclose it.
    // Where none does, the browser's own print dialog takes over.
    const canvas = paper.current?.closest<HTMLElement>('#print-desk-canvas-area')
    if (!canvas) return window.print()
    // Imported on demand, so the capture code is loaded when a PDF is first asked for and not with
    // the page.
    const { offerPdf } = await import('@/print/capture/offerPdf')
    await offerPdf(canvas, { ...pdf, quality: 0.9, failed: () => 'Gagal membuat dokumen PDF' })
  }

  return (
    <UniversalDocumentModal
      size="5xl"
      title={title}
      documentTitle={pdf.fileName}
      subtitle={
        <>
          {subtitle} <span className="max-sm:hidden">• Standar A4 Portrait (210 × 297 mm)</span>
        </>
      }
      allowLogoToggles
      onDownloadPdf={savePdf}
      subHeader={selector}
      extraActions={
        <AppButton
          variant={showsSigners ? 'ecosystemSubtle' : 'outline'}
          aria-label="Penandatangan"
          aria-expanded={showsSigners}
          title="Kustomisasi Penandatangan"
          onClick={() => showSigners(!showsSigners)}
        >
          <PenLine aria-hidden /> <span className="max-sm:hidden">Penandatangan</span>
        </AppButton>
      }
      aside={
        showsSigners && (
          <KunjunganPrintSignersDrawer
            values={signatures}
            onChange={(change) => setEdits({ ...edits, ...change })}
            onReset={() => {
              // An empty object brings back the names passed in and the derived signers together;
              // there is no reset of a single field.
              setEdits({})
              toast.success(resetText)
            }}
            onClose={() => showSigners(false)}
          />
        )
      }
      onClose={onClose}
    >
      <PrintDocumentSheet orientation="portrait">
        <PrintHeader variant="portrait" />
        <div ref={paper}>{children(signatures, signers)}</div>
      </PrintDocumentSheet>
    </UniversalDocumentModal>
  )
}
