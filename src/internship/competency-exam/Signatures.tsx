/*
 * Binds each listed form field to a signature input through `Controller`, so the drawn value lives
 * in the form and not here.
 */
import { Controller, type FieldPath, type FieldValues, type UseFormReturn } from 'react-hook-form'

import { DigitalSignatureField } from '@/ui/dialog/DigitalSignatureField'

type Props<Values extends FieldValues> = {
  form: Pick<UseFormReturn<Values>, 'control'>
  /**
   * Pairs of field name and label, shown in this order. The name doubles as the key, so each field
   * may appear once.
   */
  signers: [name: FieldPath<Values>, label: string][]
}

/** Drawn signatures of a form, side by side. */
export const Signatures = <Values extends FieldValues>({ form, signers }: Props<Values>) => (
  <div className="col-span-full grid gap-3 md:grid-cols-3">
    {signers.map(([name, label]) => (
      <Controller
        key={name}
        control={form.control}
        name={name}
        render={({ field }) => <DigitalSignatureField label={label} value={field.value} onChange={field.onChange} />}
      />
    ))}
  </div>
)
