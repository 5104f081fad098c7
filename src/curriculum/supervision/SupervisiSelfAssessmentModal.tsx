/*
 * Lets a teacher state the learning target, readiness and a note ahead of a visit. Typed text and
 * preset lines end up in the same form fields, which the schema trims and checks before the
 * self-assessment write sends them. The dialog closes once that write succeeds, so after a failure
 * the entries are still there.
 */
import { z } from 'zod'

import { inList } from '@/core/records'
import { kurikulumApi } from '@/curriculum/api'
import { SelectField } from '@/ui/form/Choice'
import { TextareaField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

import { PresetButtons } from './PresetButtons'
import { SUPERVISI_READINESS_LEVELS, SUPERVISI_SELF_NOTE_PRESETS, SUPERVISI_TARGET_PRESETS, withLine } from './presets'
import type { SupervisiRecord } from './rules'
import { useSelfAssessment } from './writes'

/**
 * Trimming comes before the length checks, so spaces do not count towards the 10 characters. An
 * empty target breaks both minimums, and the message that it is required comes first. An empty
 * note is turned into undefined.
 */
const schema = z.object({
  target_pembelajaran: z
    .string()
    .trim()
    .min(1, 'Target pembelajaran wajib diisi.')
    .min(10, 'Target pembelajaran minimal 10 karakter.'),
  nilai_self: z.number(),
  catatan_self: z
    .string()
    .trim()
    .transform((note) => note || undefined),
})

type Props = {
  visit: SupervisiRecord
  onClose: () => void
}

export default function SupervisiSelfAssessmentModal({ visit, onClose }: Props) {
  const save = useSelfAssessment(visit.id)
  const form = useRecordForm({
    schema,
    blank: { target_pembelajaran: '', nilai_self: 85, catatan_self: '' },
    record: visit,
    readAgain: inList(kurikulumApi.getSupervisi),
    save: (values) => save.mutate(values, { onSuccess: onClose }),
  })
  // Takes the field first and the line later, so one function serves both rows of presets. The
  // text is read at the moment of the click, which keeps what was typed since the last render.
  const addTo = (name: 'target_pembelajaran' | 'catatan_self') => (line: string) =>
    form.setValue(name, withLine(form.getValues(name), line), { shouldDirty: true, shouldValidate: true })
  return (
    <FormModal
      title={`Evaluasi Diri: ${visit.mapel}, ${visit.kelas}`}
      form={form}
      save={{ ...save, error: null }}
      submitText="Simpan Evaluasi Diri"
      onClose={onClose}
    >
      <TextareaField form={form} name="target_pembelajaran" label="Target Pembelajaran" required rows={3} />
      <PresetButtons presets={SUPERVISI_TARGET_PRESETS} onPick={addTo('target_pembelajaran')} />
      <SelectField form={form} name="nilai_self" label="Tingkat Kesiapan" options={SUPERVISI_READINESS_LEVELS} />
      <TextareaField form={form} name="catatan_self" label="Catatan untuk Supervisor" rows={2} />
      <PresetButtons presets={SUPERVISI_SELF_NOTE_PRESETS} onPick={addTo('catatan_self')} />
    </FormModal>
  )
}
