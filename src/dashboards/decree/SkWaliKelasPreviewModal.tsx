/*
 * Previews one homeroom teacher's decree in a read-only editor and archives what is printed. The
 * school's data and template are read first, the decree's values are merged into the template, and
 * the letterhead is put on last.
 */
import { logger } from '@/core/logger'
import { toastWarning } from '@/core/toasts'
import { WordEditorModal } from '@/curriculum/editor/embeds'
import { Modal } from '@/ui/dialog/Modal'
import { Spinner } from '@/ui/feedback/Feedback'

import { skArsipApi } from './api'
import { archiveEntryOf, decreePages, mergeValuesOf, withLetterhead, type SkData, type SkPage } from './rules'
import { useDecreeSchool } from './useDecreeSchool'

type Props = { onClose: () => void; skData: SkData }

/** One teacher's decree. Every print of it goes into the archive. */
export default function SkWaliKelasPreviewModal({ skData, onClose }: Props) {
  const { school, template, letterhead, isLoading, hasFailed, failures } = useDecreeSchool()
  const name = skData.namaGuru || 'Resmi'
  const title = `Pratinjau SK Wali Kelas - ${name}`
  // Returns before any page is built, so the editor does not start on an unfinished template.
  if (isLoading) {
    return (
      <Modal title={title} onClose={onClose}>
        <Spinner />
      </Modal>
    )
  }

  const pages = withLetterhead(decreePages(template.pages, mergeValuesOf(skData, school), 'loud'), letterhead)
  // Stores the pages handed over at printing, not the `pages` built above. The failure is caught
  // here, so the promise given to the editor still resolves and a failed archive entry becomes a
  // warning that stays for 15 seconds.
  const archive = (printed: SkPage[]) =>
    skArsipApi.saveArsip(archiveEntryOf(skData, school, printed)).catch((error: unknown) => {
      logger.error('Gagal mengarsipkan SK Wali Kelas:', error)
      toastWarning('SK dicetak, tetapi 1 SK gagal diarsipkan.', { duration: 15_000 })
    })
  return (
    <WordEditorModal
      // The editor reads its pages once.
      key={JSON.stringify(pages)}
      isOpen
      readOnly
      allowExtraPages
      title={title}
      printTitle={`SK Wali Kelas - ${name}`}
      printButtonLabel="🖨️ Cetak SK Wali Kelas (PDF)"
      initialPages={pages}
      initialConfig={template.config}
      extraToolbarItems={hasFailed && failures}
      onBeforePrint={archive}
      onClose={onClose}
    />
  )
}
