/*
 * Copies the curriculum structure of one school year to another through a form dialog. The same
 * `goesBack` test decides whether the agreement switch is shown and whether saving insists on it,
 * so the two cannot disagree about a pair of years.
 */
import { useWatch } from 'react-hook-form'
import toast from 'react-hot-toast'
import { z } from 'zod'

import { useTahunPelajaranOptions } from '@/academic/periods/queries'
import { SelectField, SwitchField } from '@/ui/form/Choice'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

import { isBackfill } from './plotting'
import { useCloneStruktur } from './writes'

/**
 * Empty years pass this schema, because the form starts with them; `save` is where they are
 * refused.
 */
const schema = z.object({ from: z.string(), to: z.string(), overwrite: z.boolean(), isAgreed: z.boolean() })

export default function CloneStrukturModal({ targetId = '', onClose }: { targetId?: string; onClose: () => void }) {
  const { options, rawList } = useTahunPelajaranOptions()
  const clone = useCloneStruktur()
  // Takes the source year first and the target second. An id that is empty or not in the list
  // reaches `isBackfill` as undefined.
  const goesBack = (...ids: string[]) => isBackfill(...ids.map((id) => rawList.find((year) => year.id === id)))
  const form = useRecordForm({
    schema,
    blank: { from: '', to: targetId, overwrite: false, isAgreed: false },
    // Each failed check returns before `mutate`, so nothing is copied. `isAgreed` counts only for
    // a copy to an older year and is not part of the request. The dialog closes on success alone,
    // leaving the choices in place after a failure.
    save: ({ from, to, overwrite, isAgreed }) => {
      if (!from || !to) return toast.error('Pilih Tahun Pelajaran Asal dan Tujuan')
      if (from === to) return toast.error('Tahun Pelajaran Asal dan Tujuan tidak boleh sama')
      if (goesBack(from, to) && !isAgreed) {
        return toast.error(
          'Centang persetujuan salin ke Tahun Pelajaran terlama (backfill data historis) terlebih dahulu',
        )
      }
      return clone.mutate(
        { from_tahun_pelajaran_id: from, to_tahun_pelajaran_id: to, overwrite },
        { onSuccess: onClose },
      )
    },
  })
  // Watching both fields renders the dialog again when either year changes, which makes the
  // agreement switch appear or vanish at once. The names stand in the order that `goesBack`
  // expects.
  const years = useWatch({ control: form.control, name: ['from', 'to'] })
  return (
    <FormModal title="Salin Struktur Kurikulum" size="lg" form={form} save={clone} submitText="Salin" onClose={onClose}>
      <SelectField
        form={form}
        name="from"
        label="Tahun Pelajaran Asal"
        required
        placeholder="Pilih tahun"
        options={options}
      />
      <SelectField
        form={form}
        name="to"
        label="Tahun Pelajaran Tujuan"
        required
        placeholder="Pilih tahun"
        options={options}
      />
      <SwitchField
        form={form}
        name="overwrite"
        label="Timpa pemetaan yang sudah ada"
        hint="Jika dimatikan, hanya pemetaan yang belum ada yang disalin."
      />
      {goesBack(...years) && (
        <SwitchField
          form={form}
          name="isAgreed"
          className="bg-warning-soft"
          label="Saya setuju menyalin ke tahun yang lebih lama"
          hint="Data historis tahun tujuan akan berubah."
        />
      )}
    </FormModal>
  )
}
