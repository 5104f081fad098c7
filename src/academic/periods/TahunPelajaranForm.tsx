/*
 * Creates, edits or shows one school year, and can make it the active one in the same step. The
 * form checks the text of the year, then the save function compares the switch with the year that
 * is active now. Where another year would be replaced it asks first, and it hands the mutation the
 * fields of the record apart from the wish to activate. The parent gets the id once all of that
 * has succeeded.
 */
import { useQuery } from '@tanstack/react-query'
import { useWatch } from 'react-hook-form'
import { z } from 'zod'

import { useConfirm } from '@/ui/dialog/Confirm'
import { AppAlert, AppAlertTitle } from '@/ui/feedback/AppAlert'
import { SwitchField } from '@/ui/form/Choice'
import { TextField } from '@/ui/form/Field'
import { FormModal, FormSection, useRecordForm, type FormMode } from '@/ui/form/FormModal'

import { tahunPelajaranApi } from './api'
import { tahunPelajaranQueries } from './queries'
import { useSaveTahunPelajaran } from './writes'

type Props = {
  mode?: FormMode
  /** The year to change or show. */
  tahunPelajaranId?: string
  /** What a new year begins with. */
  initialTahun?: string
  onSuccess: (id: string) => void
  onCancel: () => void
}

/**
 * Skips the slash at index 4 and compares the two numbers: '2025/2026' gives 2026 and 2025 + 1,
 * which match, while '2030/2032' gives 2032 against 2031 and is refused.
 */
const isNextYear = (tahun: string) => Number(tahun.slice(5)) === Number(tahun.slice(0, 4)) + 1

const schema = z.object({
  tahun: z
    .string()
    .min(1, 'Tahun pelajaran wajib diisi')
    .regex(/^\d{4}\/\d{4}$/, 'Format tahun harus YYYY/YYYY (contoh: 2023/2024)')
    .refine(isNextYear, 'Tahun akhir harus tepat satu tahun setelah tahun awal'),
  is_active: z.boolean(),
})

const titles = {
  create: 'Tambah Tahun Pelajaran Baru',
  edit: 'Edit Tahun Pelajaran',
  view: 'Detail Tahun Pelajaran',
}

/** A dialog of its own. The year becomes the one at work only by an activation, after it has been saved. */
export default function TahunPelajaranForm(props: Props) {
  const { mode = 'create', tahunPelajaranId: id, initialTahun = '', onSuccess, onCancel } = props
  const year = useQuery(tahunPelajaranQueries.detail(id))
  // Used twice: for the warning under the switch, and at saving to decide whether a confirmation
  // is needed.
  const { data: active } = useQuery(tahunPelajaranQueries.active())
  const confirm = useConfirm()
  const save = useSaveTahunPelajaran(id)
  const form = useRecordForm({
    schema,
    blank: { tahun: initialTahun, is_active: false },
    mode,
    record: year.data,
    readAgain: tahunPelajaranApi.detail,
    save: async ({ tahun, is_active }) => {
      // The year that would lose its place. It is undefined when the switch is off, when no year
      // is active, or when the year being edited is itself the active one; in these cases nobody
      // is asked.
      const replaced = is_active && active?.id !== id ? active : undefined
      // Declining returns before anything is sent, so the form stays open with what was typed.
      if (replaced && !(await confirm(askToReplace(tahun, replaced.tahun)))) return
      const isKept = mode === 'edit' && !replaced && is_active
      // Saving the active year with the switch still on needs no activation. A new year has no id,
      // so it differs from any active year and is activated if the switch is on.
      const activate = is_active && (!active || active.id !== id)
      save.mutate({ tahun, is_active: isKept, activate }, { onSuccess })
    },
  })
  // Watches the one field, so that the warning about the running year comes and goes with the
  // switch, before anything is saved.
  const isSwitchedOn = useWatch({ control: form.control, name: 'is_active' })

  return (
    <FormModal
      title={titles[mode]}
      size="lg"
      form={form}
      record={year}
      name="Data tahun pelajaran"
      save={save}
      submitText={mode === 'create' ? 'Buat Periode Baru' : undefined}
      cancelText="Batalkan"
      onClose={onCancel}
    >
      <FormSection title="Informasi Tahun Pelajaran">
        <TextField
          form={form}
          name="tahun"
          label="Tahun Pelajaran"
          required
          wide={mode !== 'view'}
          hint="Format: 2025/2026"
          placeholder="Entry Tahun Pelajaran..."
        />
        <SwitchField
          form={form}
          name="is_active"
          label={mode === 'view' ? 'Status' : 'Aktifkan Sekarang'}
          hint="Jadikan periode utama sistem."
          show={(isActive: boolean) => (isActive ? 'AKTIF' : 'NONAKTIF')}
        />
        {mode !== 'view' && isSwitchedOn && active && active.id !== id && (
          <AppAlert variant="warning" className="col-span-full">
            <AppAlertTitle>Peringatan</AppAlertTitle>
            Periode berjalan: {active.tahun}.
          </AppAlert>
        )}
      </FormSection>
    </FormModal>
  )
}

const askToReplace = (tahun: string, before: string) =>
  ({
    title: 'Konfirmasi Aktivasi',
    description: `Anda akan mengaktifkan Tahun Pelajaran ${tahun}. Tindakan ini akan menonaktifkan tahun pelajaran aktif sebelumnya (${before || '-'}). Lanjutkan?`,
    confirmText: 'Ya, Aktifkan',
    style: 'warning',
  }) as const
