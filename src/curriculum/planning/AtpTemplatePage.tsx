/*
 * Lets a teacher look through the ready-made flows and import one as his own without opening the
 * builder. Choosing a template opens a dialog: first one that waits for the teacher's existing
 * flows, then the form asking for the subject. The import is sent only if that subject has no flow
 * in the template's phase.
 */
import { useState } from 'react'
import toast from 'react-hot-toast'
import { useNavigate } from 'react-router'
import { z } from 'zod'

import { useIsReader } from '@/core/rights'
import { readsTeachingDocuments } from '@/curriculum/readers'
import { SectionCard } from '@/ui/cards/SectionCard'
import { Modal } from '@/ui/dialog/Modal'
import { Reading } from '@/ui/feedback/Feedback'
import { SelectField } from '@/ui/form/Choice'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

import { AtpTemplates } from './AtpTemplates'
import type { AtpTemplate } from './rules'
import { usePlanning, type Planning } from './usePlanning'
import { useImportAtpTemplate } from './writes'

const schema = z.object({ mapel_id: z.string().min(1, 'Pilih mata pelajaran terlebih dahulu') })

export default function AtpTemplatePage() {
  const planning = usePlanning({})
  // The chosen template also decides whether a dialog is open; `close` clears it.
  const [template, choose] = useState<AtpTemplate>()
  const close = () => choose(undefined)
  // Unread flows are no missing ones: an import could replace them.
  const awaited = planning.guruId ? planning.awaited : undefined
  return (
    <AcademicPageLayout title="Template ATP" canView={useIsReader(readsTeachingDocuments)}>
      <SectionCard fullWidth title="Database Template ATP Siap Pakai">
        <AtpTemplates onSelect={choose} />
      </SectionCard>
      {template && awaited && (
        <Modal title={`Impor ${template.nama_template}`} size="md" onClose={close}>
          <Reading query={awaited} name="ATP" />
        </Modal>
      )}
      {template && !awaited && <ImportForm template={template} planning={planning} onClose={close} />}
    </AcademicPageLayout>
  )
}

function ImportForm({
  template,
  planning,
  onClose,
}: {
  template: AtpTemplate
  planning: Planning
  onClose: () => void
}) {
  const navigate = useNavigate()
  const save = useImportAtpTemplate(template.id)
  // Of two subjects of one name, which grades or majors keep apart, the teacher chooses.
  const [subject, namesake] = planning.subjects.filter(({ name }) => name === template.nama_mapel_ref)
  // A subject is filled in beforehand only if exactly one has the template's subject name. With
  // none or two the field starts empty, and the schema demands a choice.
  const form = useRecordForm({
    schema,
    blank: { mapel_id: (!namesake && subject?.value) || '' },
    save: ({ mapel_id }) => {
      // Asks for the subject chosen in the form, with the phase of the template. An existing flow
      // ends the attempt with a message, as replacing it is left to the builder.
      if (planning.flowIn(template.fase, mapel_id))
        return toast.error(
          'ATP untuk mata pelajaran dan fase ini sudah ada. Muat template ini lewat "Susun ATP" untuk menggantinya.',
        )
      // Leaves for the list of flows only after success; otherwise the dialog stays open.
      return save.mutate({ mapel_id, guru_id: planning.guruId }, { onSuccess: () => void navigate('/kurikulum/atp') })
    },
  })
  return (
    <FormModal
      title={`Impor ${template.nama_template}`}
      size="md"
      form={form}
      save={save}
      submitText="Impor"
      onClose={onClose}
    >
      <SelectField
        form={form}
        name="mapel_id"
        label="Mata Pelajaran"
        required
        wide
        placeholder="Pilih mata pelajaran yang Anda ampu"
        options={planning.subjects}
      />
    </FormModal>
  )
}
