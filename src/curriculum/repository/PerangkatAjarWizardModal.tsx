/*
 * Drafts an ATP, PROTA or PROMES from the shared drafting form and hands the result to the editor
 * as PENDING; it cannot be closed while generating.
 */
import { AppButton } from '@/ui/controls/AppButton'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'

import { DraftFields, type DraftProps } from './DraftFields'

const kinds = [
  { value: 'ATP', label: 'Alur Tujuan Pembelajaran (ATP)' },
  { value: 'PROTA', label: 'Program Tahunan (PROTA)' },
  { value: 'PROMES', label: 'Program Semester (PROMES)' },
]

export default function PerangkatAjarWizardModal(props: DraftProps) {
  const { form, generate, isGenerating } = props.drafting
  // The form is shared with the AI dialog and may hold a kind that is not offered here, say
  // MODUL_AJAR; ATP then takes its place.
  const jenis = kinds.some(({ value }) => value === form.jenis) ? form.jenis : 'ATP'
  async function draft() {
    const made = await generate(jenis)
    if (made) props.onEdit({ ...made, status: 'PENDING' })
  }
  return (
    <Modal title="Wizard ATP / Prota / Promes" size="3xl" onClose={props.onClose} disableClose={isGenerating}>
      <DraftFields {...props} kinds={kinds} jenis={jenis} takesSeveral />
      <ModalFooter>
        <AppButton isLoading={isGenerating} onClick={() => void draft()}>
          Susun dan Buka di Editor
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}
