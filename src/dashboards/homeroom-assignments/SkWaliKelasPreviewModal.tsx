/*
 * Merges one teacher's data into the school's template and shows the result on a DecreeDesk for
 * printing. The same merged values feed the pages and the notice about missing values, so the two
 * cannot disagree. When the desk reports an issue, the pages it hands over are sent to the
 * archive.
 */
import type { TahunPelajaran } from '@/academic/periods/rules'
import { logger } from '@/core/logger'
import { toastWarning } from '@/core/toasts'
import { Modal } from '@/ui/dialog/Modal'
import { Spinner } from '@/ui/feedback/Feedback'

import { skArsipApi } from './api'
import { DecreeDesk } from './DecreeDesk'
import { MissingValues } from './MissingValues'
import { archiveEntryOf, decreePages, mergeValuesOf, withLetterhead, type SkData, type SkPage } from './rules'
import { useDecreeSchool } from './useDecreeSchool'

type Props = { skData: SkData; year?: TahunPelajaran; onTemplate: () => void; onClose: () => void }

/** One teacher's decree. Every print of it goes into the archive. */
export default function SkWaliKelasPreviewModal({ skData, year, onTemplate, onClose }: Props) {
  const { school, template, letterhead, isLoading, failures } = useDecreeSchool(year)
  const name = skData.namaGuru || 'Resmi'
  const title = `Pratinjau SK Wali Kelas - ${name}`
  // Nothing is merged before the school data has settled, so the desk is not mounted with a
  // half-known template.
  if (isLoading) {
    return (
      <Modal title={title} onClose={onClose}>
        <Spinner />
      </Modal>
    )
  }

  const values = mergeValuesOf(skData, school)
  const pages = withLetterhead(decreePages(template.pages, values, 'loud'), letterhead)
  // Stores the pages the desk hands back, not the ones computed above. It is not awaited: the
  // print goes ahead whatever the archive answers, and a refusal is logged and shown as a warning
  // for 15 seconds.
  const archive = (issued: SkPage[]) =>
    void skArsipApi.saveArsip(archiveEntryOf(skData, school, issued)).catch((error: unknown) => {
      logger.error('Gagal mengarsipkan SK Wali Kelas:', error)
      toastWarning('SK dicetak, tetapi 1 SK gagal diarsipkan.', { duration: 15_000 })
    })
  return (
    <DecreeDesk
      title={title}
      documentTitle={`SK Wali Kelas - ${name}`}
      printButtonText="🖨️ Cetak SK Wali Kelas (PDF)"
      pages={pages}
      config={template.config}
      notice={
        <>
          {failures}
          <MissingValues template={template.pages} decrees={[values]} onTemplate={onTemplate} />
        </>
      }
      onIssue={archive}
      onClose={onClose}
    />
  )
}
