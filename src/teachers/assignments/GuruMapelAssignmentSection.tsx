import { useController, useWatch } from 'react-hook-form'

import { useJenjang } from '@/academic/state'
import { GuruSelect, JurusanSelect, KelasSelect } from '@/pickers/selects'
import { AppButton } from '@/ui/controls/AppButton'
import { Field } from '@/ui/form/Field'
import type { RecordForm } from '@/ui/form/FormModal'

import type { Assignment } from './GuruMapelForm'
import { MapelSearchSelect } from './MapelSearchSelect'

type Props = { form: RecordForm<Assignment> }

/** Who teaches what, and where. */
export function GuruMapelAssignmentSection({ form }: Props) {
  const scope = useWatch({ control: form.control, name: 'scope' })
  return (
    <>
      <Field form={form} name="guru_id" label="Pilih Guru" required>
        {({ onChange, ...control }) => (
          <GuruSelect
            {...control}
            placeholder="-- Cari & Pilih Guru Pendidik --"
            searchPlaceholder="Ketik Nama atau NIP Guru..."
            onValueChange={onChange}
          />
        )}
      </Field>
      <Field form={form} name="mapel_id" label="Mata Pelajaran" required>
        {({ onChange, ...control }) => <MapelSearchSelect {...control} onValueChange={onChange} />}
      </Field>
      <ScopeChoice form={form} />
      {scope === 'JURUSAN' && (
        <Field form={form} name="jurusan_id" label="Target Jurusan" required wide>
          {({ onChange, ...control }) => (
            <JurusanSelect {...control} placeholder="-- Pilih Target Jurusan --" onValueChange={onChange} />
          )}
        </Field>
      )}
      {scope === 'KELAS' && (
        <Field form={form} name="kelas_id" label="Target Rombel / Kelas" required wide>
          {({ onChange, ...control }) => (
            <KelasSelect {...control} placeholder="-- Pilih Target Rombel / Kelas --" onValueChange={onChange} />
          )}
        </Field>
      )}
    </>
  )
}

function ScopeChoice({ form }: Props) {
  const { field } = useController({ control: form.control, name: 'scope' })
  return (
    <fieldset className="col-span-full">
      <legend className="mb-1 text-sm font-medium">Cakupan Plotting Mengajar</legend>
      <ScopeButtons value={field.value} onChange={field.onChange} />
    </fieldset>
  )
}

export type ScopeKind = Assignment['scope']

type ButtonsProps = { value: ScopeKind; onChange: (scope: ScopeKind) => void }

export function ScopeButtons({ value, onChange }: ButtonsProps) {
  const { hasMajors } = useJenjang()
  return (
    <div className="grid grid-cols-2 gap-2 *:first:max-sm:col-span-2 sm:grid-cols-3">
      {scopes
        .filter(({ id }) => hasMajors || id !== 'JURUSAN')
        .map(({ id, label }) => (
          <AppButton
            key={id}
            variant="outline"
            aria-pressed={value === id}
            className="aria-pressed:border-pick aria-pressed:bg-pick-soft aria-pressed:text-pick-ink"
            onClick={() => onChange(id)}
          >
            {label}
          </AppButton>
        ))}
    </div>
  )
}

const scopes = [
  { id: 'GLOBAL', label: 'Global (Semua Kelas)' },
  { id: 'JURUSAN', label: 'Khusus Jurusan' },
  { id: 'KELAS', label: 'Khusus Rombel' },
] as const
