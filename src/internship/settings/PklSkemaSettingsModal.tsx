/*
 * Shows how a year's final score is weighted, or lets the office change it. With `readOnly` the
 * shares are only listed; otherwise `WeightsForm` edits the mode and its weights. On saving, empty
 * weights become 0, `weightsComplaint` judges the whole scheme, and only a scheme without
 * complaint goes to `useSaveScheme`.
 */
import { useWatch } from 'react-hook-form'
import toast from 'react-hot-toast'
import { z } from 'zod'

import { weightsComplaint, type AssessmentMode } from '@/internship/grading/rules'
import { Facts } from '@/ui/cards/Facts'
import { ChoiceCards } from '@/ui/controls/ChoiceCards'
import { Modal } from '@/ui/dialog/Modal'
import { NumberField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

import { ASSESSMENT_MODES, modeName, sharesOf } from './choices'
import { readYear } from './queries'
import type { HubinSettings } from './rules'
import { useSaveScheme } from './writes'

type Props = { year: HubinSettings; readOnly?: boolean; onClose: () => void }

const titleOf = ({ tahun_ajaran }: HubinSettings) => `Skema Penilaian PKL ${tahun_ajaran}`

export default function PklSkemaSettingsModal({ year, readOnly, onClose }: Props) {
  // The form is a component of its own, so its hooks are not run for a reader.
  if (!readOnly) return <WeightsForm year={year} onClose={onClose} />
  return (
    <Modal title={titleOf(year)} description={modeName(year)} onClose={onClose}>
      <Facts facts={sharesOf(year)} />
    </Modal>
  )
}

/**
 * Null is a field left empty. Neither a range nor the total is checked here, since the total
 * depends on the mode; `save` asks `weightsComplaint` for that.
 */
const weight = z.number().nullable()
/**
 * `z.custom` without a check gives the mode its type and accepts what it gets. The value comes
 * from the year's record or from the cards.
 */
const schema = z.object({
  assessmentMode: z.custom<AssessmentMode>(),
  weightDudi: weight,
  weightLaporan: weight,
  weightSidang: weight,
})

function WeightsForm({ year, onClose }: Props) {
  const save = useSaveScheme()
  const form = useRecordForm({
    schema,
    blank: { assessmentMode: 'DUDI_ONLY', weightDudi: null, weightLaporan: null, weightSidang: null },
    record: year,
    readAgain: () => readYear(year),
    save: ({ assessmentMode, weightDudi, weightLaporan, weightSidang }) => {
      // The report's field is hidden in `DUDI_SIDANG`, but the form still holds its old value.
      // Setting it to 0 keeps, for example, a 20 left from `COMPOSITE` from being stored beside 60
      // and 40.
      const scheme = {
        assessmentMode,
        weightDudi: weightDudi ?? 0,
        weightLaporan: assessmentMode === 'DUDI_SIDANG' ? 0 : (weightLaporan ?? 0),
        weightSidang: weightSidang ?? 0,
      }
      const complaint = weightsComplaint(scheme)
      // A complaint leaves the dialog open with what was typed, and nothing is sent. The dialog
      // closes only once the save has succeeded.
      if (complaint) toast.error(complaint)
      else save.mutate({ tahun_pelajaran_id: year.tahun_pelajaran_id, ...scheme }, { onSuccess: onClose })
    },
  })
  // Watching the mode draws the form again when a card is chosen, so that the weight fields of
  // that mode appear.
  const mode = useWatch({ control: form.control, name: 'assessmentMode' })
  const percent = { form, min: 0, max: 100, inputMode: 'numeric' } as const
  return (
    <FormModal
      title={titleOf(year)}
      size="xl"
      form={form}
      save={{ isPending: save.isPending, error: null }}
      onClose={onClose}
    >
      <ChoiceCards
        legend="Mode penilaian"
        name="assessmentMode"
        className="col-span-full"
        choices={ASSESSMENT_MODES.map((one) => ({ ...one, text: one.description }))}
        value={mode}
        onChange={(value) => form.setValue('assessmentMode', value, { shouldDirty: true })}
      />
      {mode !== 'DUDI_ONLY' && <NumberField {...percent} name="weightDudi" label="Bobot DUDI (%)" />}
      {mode === 'COMPOSITE' && <NumberField {...percent} name="weightLaporan" label="Bobot Laporan (%)" />}
      {mode !== 'DUDI_ONLY' && <NumberField {...percent} name="weightSidang" label="Bobot Sidang (%)" />}
    </FormModal>
  )
}
