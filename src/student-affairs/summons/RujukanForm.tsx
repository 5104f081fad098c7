/*
 * Creates a referral or changes an existing one in a modal. The values pass the schema and go to
 * `useSaveReferral`, which updates when it was given an id and otherwise creates, opening a case
 * first if one is asked for. For a new referral the student is watched, since the cases on offer
 * are fetched for that student. With a `record`, student and case are merely displayed and no
 * cases are fetched.
 */
import { useQuery } from '@tanstack/react-query'
import { useWatch } from 'react-hook-form'
import { z } from 'zod'

import { getTenantToday } from '@/core/time'
import { StudentField } from '@/pickers/StudentField'
import { bpbkApi } from '@/student-affairs/counselling/api'
import { bpbkQueries } from '@/student-affairs/counselling/queries'
import { CASE_STATUS_LABELS, type Rujukan } from '@/student-affairs/counselling/rules'
import { DetailRow } from '@/ui/cards/SectionCard'
import { DateField, Field, TextareaField, TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import { useSaveReferral } from './writes'

type Props = {
  /** The referral to change. Its case stays. */
  record?: Rujukan
  /** What a new one begins with. */
  start?: Partial<Pick<Rujukan, 'siswa_id' | 'Siswa' | 'kasus_bk_id' | 'pihak_rujukan' | 'alasan_rujukan'>>
  /** Offers to open a case of this title with the referral: a homeroom teacher's student seldom has one yet. */
  newCaseTitle?: string
  onClose: () => void
}

/**
 * Takes the place of a case id in the select while the case does not exist yet. Saving must turn
 * it into a `newCase`, because it is no id that a referral can refer to.
 */
const NEW_CASE = 'new'

/**
 * Text is trimmed before its length is checked, so a reason made of spaces is refused.
 * `progres_terakhir` may stay empty.
 */
const schema = z.object({
  /** Only finds the cases. */
  siswa_id: z.string(),
  kasus_bk_id: z.string().min(1, 'Kasus wajib dipilih'),
  pihak_rujukan: z.string().trim().min(1, 'Pihak rujukan wajib diisi'),
  tanggal_rujukan: z.string().min(1, 'Tanggal rujukan wajib diisi'),
  alasan_rujukan: z.string().trim().min(1, 'Alasan rujukan wajib diisi'),
  progres_terakhir: z.string().trim(),
})

export default function RujukanForm({ record, start, newCaseTitle, onClose }: Props) {
  const save = useSaveReferral(record?.id)
  // A case in `start` wins over the offer of a new one. With just a `newCaseTitle` the case begins
  // as 'new', with neither as an empty string, which the schema refuses until a case is chosen.
  const form = useRecordForm({
    schema,
    blank: {
      siswa_id: start?.siswa_id ?? '',
      kasus_bk_id: start?.kasus_bk_id ?? (newCaseTitle ? NEW_CASE : ''),
      pihak_rujukan: start?.pihak_rujukan ?? '',
      tanggal_rujukan: getTenantToday(),
      alasan_rujukan: start?.alasan_rujukan ?? '',
      progres_terakhir: '',
    },
    record,
    readAgain: bpbkApi.find('referrals', record?.siswa_id),
    // The stored date can be a moment and not a bare day, so it is turned into the day at the
    // school. At UTC+7, 17:00 UTC on the 1st is already the 2nd.
    shown: ({ tanggal_rujukan }) => ({ tanggal_rujukan: getTenantToday(new Date(tanggal_rujukan)) }),
    save: ({ siswa_id, ...referral }) => {
      // Should the referral fail, the next try finds its case and opens no second one.
      const onOpened = (id: string) => form.setValue('kasus_bk_id', id)
      // The title can be asserted because this form sets 'new' just where `newCaseTitle` is
      // present. After `onOpened` the field holds a real id, so another try leaves `newCase`
      // undefined.
      const newCase = referral.kasus_bk_id === NEW_CASE ? { siswa_id, judul: newCaseTitle!, onOpened } : undefined
      save.mutate({ referral, newCase }, { onSuccess: onClose })
    },
  })
  const siswa_id = useWatch({ control: form.control, name: 'siswa_id' })
  // Waits for a student, and stays off while a record is edited. At most 50 cases are asked for.
  const cases = useQuery({ ...bpbkQueries.cases.whole({ siswa_id, limit: 50 }), enabled: !record && !!siswa_id })
  const options = [
    ...(newCaseTitle ? [{ value: NEW_CASE, label: `Kasus baru: ${newCaseTitle}` }] : []),
    ...(cases.data ?? []).map(({ id, judul, status }) => ({
      value: id,
      label: `${judul} (${CASE_STATUS_LABELS[status]})`,
    })),
  ]
  return (
    <FormModal title={record ? 'Ubah Rujukan' : 'Rujuk Kasus'} size="xl" form={form} save={save} onClose={onClose}>
      {record ? (
        <DetailRow
          className="col-span-full"
          label="Kasus"
          value={[record.Siswa?.nama_siswa, record.KasusBK?.judul].filter(Boolean).join(' • ')}
        />
      ) : (
        <>
          <StudentField
            form={form}
            name="siswa_id"
            student={start?.Siswa}
            disabled={!!newCaseTitle}
            onChange={() => form.setValue('kasus_bk_id', '')}
          />
          <Field
            form={form}
            name="kasus_bk_id"
            label="Kasus"
            required
            wide
            hint={
              cases.data &&
              !options.length &&
              'Siswa ini belum memiliki kasus. Guru BK perlu membuka kasusnya lebih dahulu.'
            }
          >
            {(control) => (
              <SearchableSelect
                {...control}
                placeholder={siswa_id ? 'Pilih kasus' : 'Pilih siswa terlebih dahulu'}
                emptyMessage="Tidak ada kasus."
                options={options}
                isLoading={cases.isLoading}
                isError={cases.isError}
                refetch={cases.refetch}
              />
            )}
          </Field>
        </>
      )}
      <TextField
        form={form}
        name="pihak_rujukan"
        label="Pihak Rujukan"
        required
        placeholder="Psikolog, puskesmas, dinas sosial..."
      />
      <DateField form={form} name="tanggal_rujukan" label="Tanggal Rujukan" required />
      <TextareaField form={form} name="alasan_rujukan" label="Alasan Rujukan" required />
      <TextareaField form={form} name="progres_terakhir" label="Progres Terakhir" rows={2} />
    </FormModal>
  )
}
