/*
 * Edits the weights of the four pillars and the training mode in a modal. The schema checks the
 * values before `useSaveSkema` sends them, and the modal closes only once that save has succeeded.
 */
import { z } from 'zod'

import { readAnew } from '@/core/cache'
import { SelectField } from '@/ui/form/Choice'
import { NumberField } from '@/ui/form/Field'
import { FormModal, FormSection, useRecordForm } from '@/ui/form/FormModal'

import type { ClassPeriod } from './api'
import { cadetQueries } from './queries'
import { DEFAULT_SKEMA, PILLARS, trainingMode, type KetarunaanSkema } from './scores'
import { useSaveSkema } from './writes'

const modes = ['SEMI_TARUNA', 'FULL_TARUNA'] as const
const weight = z.number('Bobot wajib diisi').int('Bobot harus bilangan bulat').min(0, 'Bobot minimal 0')

/**
 * The weights must add up to exactly 100: four times 25 passes, while raising one of them to 30
 * makes 105 and is refused. The sum belongs to no single field, so its message hangs on the last
 * weight.
 */
const schema = z
  .object({
    bobot_samapta: weight,
    bobot_pbb: weight,
    bobot_disiplin: weight,
    bobot_mental: weight,
    mode_pelatihan: z.enum(modes),
  })
  .refine((skema) => PILLARS.reduce((sum, pillar) => sum + skema[`bobot_${pillar}`], 0) === 100, {
    path: ['bobot_mental'],
    message: 'Jumlah keempat bobot harus 100%',
  })

type Props = { ids: ClassPeriod; skema: KetarunaanSkema; onClose: () => void }

export default function SkemaForm({ ids, skema, onClose }: Props) {
  const save = useSaveSkema()
  const form = useRecordForm({
    schema,
    blank: DEFAULT_SKEMA,
    record: skema,
    // The scheme arrives together with the grades of a class, so it is that query which is read
    // anew. Without an answer there is no scheme to compare with.
    readAgain: async () => (await readAnew(cadetQueries.grades(ids)))?.skema,
    save: (values) => save.mutate(values, { onSuccess: onClose }),
  })
  return (
    <FormModal title="Skema Penilaian Ketarunaan" size="lg" form={form} save={save} onClose={onClose}>
      <FormSection title="Berlaku untuk semua rombel">
        {PILLARS.map((pillar) => (
          <NumberField
            key={pillar}
            form={form}
            name={`bobot_${pillar}`}
            label={`Bobot ${pillar.toUpperCase()} (%)`}
            required
          />
        ))}
        <SelectField
          form={form}
          name="mode_pelatihan"
          label="Mode Pelatihan"
          wide
          options={modes.map((value) => ({ value, label: trainingMode(value) }))}
        />
      </FormSection>
    </FormModal>
  )
}
