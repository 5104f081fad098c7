/*
 * Shows how somebody is employed, as plain rows in view mode and as inputs otherwise. Both take
 * their values from the same form, so the rows show what the form holds and not a separate read of
 * the record.
 */
import { useWatch } from 'react-hook-form'

import { PENDIDIKAN_OPTIONS, type ReferenceOption } from '@/academic/reference/rules'
import { formatTanggalIndonesia } from '@/core/dates'
import { DEFAULT_MAX_JP } from '@/teachers/rules'
import { DetailRow } from '@/ui/cards/SectionCard'
import { CodeField } from '@/ui/form/CodeField'
import { NumberField } from '@/ui/form/Field'
import { FormSection } from '@/ui/form/FormModal'
import { RecordedChoice } from '@/ui/form/RecordedChoice'

import { byOffice, JobFields, type OfficeProps } from './GuruFields'
import { JENIS_PTK_OPTIONS, STATUS_AKUN_OPTIONS, STATUS_KEPEGAWAIAN_OPTIONS } from './rules'

/** How somebody is employed, and how much he may teach. */
export const EmploymentSection = (props: OfficeProps) => (
  <FormSection title="Status Kepegawaian">
    {props.form.mode === 'view' ? <Facts {...props} /> : <Fields {...props} />}
  </FormSection>
)

/**
 * What byOffice returns is spread last, so it wins over a prop of the same name written above it.
 */
const Fields = ({ form, guru, isOwn }: OfficeProps) => (
  <>
    <JobFields form={form} guru={guru} isOwn={isOwn} />
    <RecordedChoice
      form={form}
      name="status"
      label="Status Akun"
      placeholder="Pilih Status..."
      options={STATUS_AKUN_OPTIONS}
      {...byOffice(isOwn)}
    />
    <CodeField
      form={form}
      name="rfid_tag"
      label="Digital Tag (RFID)"
      placeholder="Entry No RFID..."
      {...byOffice(isOwn)}
    />
    <NumberField
      form={form}
      name="max_jp"
      label="Kapasitas JP Mengajar"
      placeholder="Default 24 JP..."
      min={0}
      {...byOffice(isOwn)}
    />
  </>
)

/** The name of a code; one that the list does not know is shown as it is. */
const labelOf = (options: ReferenceOption[], code: string) => options.find(({ value }) => value === code)?.label ?? code

/**
 * Watched values may be undefined, hence the empty string given to labelOf, which returns a code
 * it cannot find unchanged. A max_jp of 30 reads "30 JP"; an empty one shows DEFAULT_MAX_JP with
 * "(Default)".
 */
function Facts({ form }: OfficeProps) {
  const guru = useWatch({ control: form.control })
  // The rows appear in the order written here. The labels also serve as React keys, and as keys of
  // one object they have to differ.
  const facts = {
    'Hubungan Kerja': labelOf(STATUS_KEPEGAWAIAN_OPTIONS, guru.status_kepegawaian ?? ''),
    'Pangkat / Golongan': guru.pangkat_golongan,
    'TMT Guru': formatTanggalIndonesia(guru.tmt_guru),
    Pendidikan: labelOf(PENDIDIKAN_OPTIONS, guru.pendidikan_terakhir ?? ''),
    'Jenis PTK': labelOf(JENIS_PTK_OPTIONS, guru.jenis_ptk ?? ''),
    'Status Akun': labelOf(STATUS_AKUN_OPTIONS, guru.status ?? ''),
    'RFID Tag': guru.rfid_tag,
    'Kapasitas JP Mengajar': guru.max_jp ? `${guru.max_jp} JP` : `${DEFAULT_MAX_JP} JP (Default)`,
  }
  return Object.entries(facts).map(([label, value]) => <DetailRow key={label} label={label} value={value} />)
}
