/*
 * Shows one visit for reading only. visitFacts returns groups of labelled values, and each group
 * becomes a section with one row per label, followed by the photo.
 */
import { DetailRow } from '@/ui/cards/SectionCard'
import { Modal } from '@/ui/dialog/Modal'
import { FormSection } from '@/ui/form/FormModal'
import { StoredPhoto } from '@/ui/people/StoredPhoto'

import type { SupervisiRecord } from './rules'
import { visitFacts } from './visitFacts'

/**
 * Titles and labels are object keys and so unique in their group, which lets them serve as React
 * keys. A score of 0 becomes the text "0", while null and undefined both arrive as undefined.
 */
export default function SupervisiDetail({ visit, onClose }: { visit: SupervisiRecord; onClose: () => void }) {
  return (
    <Modal title="Detail Observasi" size="2xl" onClose={onClose}>
      <div className="grid gap-4 whitespace-pre-line">
        {Object.entries(visitFacts(visit)).map(([title, facts]) => (
          <FormSection key={title} title={title}>
            {Object.entries(facts).map(([label, value]) => (
              <DetailRow key={label} label={label} value={value?.toString()} />
            ))}
          </FormSection>
        ))}
        <StoredPhoto foto={visit.foto_kegiatan} alt="Dokumentasi KBM" fallback={null} className="max-h-64 rounded-md" />
      </div>
    </Modal>
  )
}
