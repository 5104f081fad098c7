/*
 * Shows one form for creating an account in the cooperative's chart of accounts or editing an
 * existing one. `useRecordForm` holds the values and checks them against the schema; `save` then
 * turns them into a payload, leaving out what may not change, and hands it to the caller's
 * `onSubmit`. The dialog closes when that promise resolves and stays open with the error when it
 * rejects. The chosen type decides which parents are offered, and a chosen parent locks the type.
 */
import { useState } from 'react'
import { useWatch } from 'react-hook-form'
import { z } from 'zod'

import { inList } from '@/core/records'
import { Checkbox } from '@/ui/controls/Checkbox'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { SelectField } from '@/ui/form/Choice'
import { TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

import { coopAccountApi } from './api'
import { ACCOUNT_TYPE_OPTIONS, type AccountPayload, type CoopAccount } from './rules'

/**
 * An empty `parentId` is valid and means a top-level account. Code and name are trimmed before
 * their length is checked, so spaces alone are refused.
 */
const schema = z.object({
  type: z.enum(ACCOUNT_TYPE_OPTIONS.map(({ value }) => value)),
  parentId: z.string(),
  code: z.string().trim().min(1, 'Kode akun wajib diisi'),
  name: z.string().trim().min(1, 'Nama akun wajib diisi'),
  isHeader: z.boolean(),
})

type Props = {
  onClose: () => void
  onSubmit: (payload: AccountPayload) => Promise<unknown>
  /**
   * `null` means that a new account is being made.
   */
  editingAccount: CoopAccount | null
  /**
   * Only fills in a new account: it preselects the parent and takes over that parent's type.
   */
  defaultParentId: string | null
  allAccounts: CoopAccount[]
  isSubmitting?: boolean
}

export function AccountFormModal({
  onClose,
  onSubmit,
  editingAccount: account,
  defaultParentId,
  allAccounts,
  isSubmitting = false,
}: Props) {
  // The failure of the last attempt, cleared when the next one starts.
  const [error, setError] = useState<Error | null>(null)
  // Without a matching parent, a new account starts as `ASSET`.
  const parent = allAccounts.find(({ id }) => id === defaultParentId)
  const form = useRecordForm({
    schema,
    blank: { type: parent?.type ?? 'ASSET', parentId: defaultParentId ?? '', code: '', name: '', isHeader: false },
    record: account ?? undefined,
    readAgain: inList(() => coopAccountApi.getAccounts({ tree: false })),
    // What is locked is left out of the payload and not sent unchanged. A new account sends all
    // five values, an edited one omits `type`, and an edited system account omits `code` as well,
    // leaving name, header flag and parent. The empty choice of parent becomes `null`.
    save: ({ type, code, parentId, ...rest }) => {
      setError(null)
      const payload = {
        ...(!account?.isSystem && { code }),
        ...rest,
        ...(!account && { type }),
        parentId: parentId || null,
      }
      // Both handlers sit in one `then`, so `setError` receives only a rejection of `onSubmit` and
      // the typed values stay in the open form.
      onSubmit(payload).then(onClose, setError)
    },
  })
  // Watched so that the hint, the parent list, the lock on the type and the checkbox follow the
  // form's values as they change.
  const [type, parentId, isHeader] = useWatch({ control: form.control, name: ['type', 'parentId', 'isHeader'] })
  // A parent has to share the account's type, and an account cannot be its own parent. Since the
  // type is locked while a parent is chosen, it cannot drift away from that parent; clearing the
  // parent frees it again for a new account.
  const parents = allAccounts
    .filter((other) => other.type === type && other.id !== account?.id)
    .map((other) => ({ value: other.id, label: `${other.code} - ${other.name}${other.isHeader ? ' (Induk)' : ''}` }))

  return (
    <FormModal
      title={account ? `Edit Akun: ${account.code} - ${account.name}` : 'Tambah Akun Baru (COA)'}
      size="lg"
      form={form}
      save={{ isPending: isSubmitting, error }}
      failed="Gagal menyimpan akun"
      submitText={isSubmitting ? 'Menyimpan...' : account ? 'Simpan Perubahan' : 'Buat Akun'}
      onClose={onClose}
    >
      <SelectField
        form={form}
        name="type"
        label="Klasifikasi Golongan Akun"
        required
        wide
        options={ACCOUNT_TYPE_OPTIONS}
        hint={ACCOUNT_TYPE_OPTIONS.find(({ value }) => value === type)?.description}
        disabled={!!account || !!parentId}
      />
      <SelectField
        form={form}
        name="parentId"
        label="Akun Induk / Header (Opsional)"
        wide
        options={[{ value: '', label: '-- Tanpa Induk (Akun Tingkat Teratas) --' }, ...parents]}
        hint="Pilih akun induk jika akun ini merupakan sub-rekening (anak)."
      />
      <TextField
        form={form}
        name="code"
        label="Kode Akun"
        required
        wide
        placeholder="Misal: 1011-01"
        disabled={account?.isSystem}
      />
      <TextField
        form={form}
        name="name"
        label="Nama Akun"
        required
        wide
        placeholder="Misal: Bank Mandiri Rek Operasional Koperasi"
      />
      <div className="col-span-full grid gap-1">
        <Checkbox
          label="Jadikan Akun Induk (Header / Summary Account)"
          checked={isHeader}
          onChange={(isOn) => form.setValue('isHeader', isOn, { shouldDirty: true })}
        />
        <p className="text-sm text-muted">
          Akun Induk hanya berfungsi sebagai penampung sub-akun dan <b>tidak dapat dipilih langsung</b> saat posting
          jurnal atau kasir POS. Saldo otomatis dijumlahkan dari anak-anaknya.
        </p>
      </div>
      {account?.isSystem && (
        <AppAlert variant="info" size="sm" className="col-span-full">
          Ini adalah <b>Akun Bawaan Sistem</b>. Kode dan Golongan dikunci untuk menjaga integritas transaksi otomasi
          koperasi, namun Anda tetap dapat mengubah nama akun ini.
        </AppAlert>
      )}
    </FormModal>
  )
}
