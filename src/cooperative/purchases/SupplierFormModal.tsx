import { useState, type FormEvent } from 'react'
import toast from 'react-hot-toast'
import { z } from 'zod'

import { AppButton } from '@/ui/controls/AppButton'
import { AppInput, Textarea } from '@/ui/controls/AppInput'
import { BasicModal } from '@/ui/dialog/BasicModal'
import { ModalFooter } from '@/ui/dialog/Modal'

import { EMPTY_SUPPLIER_FORM, type CoopSupplier, type SupplierFormValues } from './rules'

const supplierFormSchema = z.object({
  name: z.string().min(2, 'Nama supplier minimal 2 karakter'),
  contact: z.string(),
  phone: z.string(),
  email: z.string().refine((email) => !email || z.email().safeParse(email).success, 'Format email tidak valid'),
  address: z.string(),
  notes: z.string(),
})

type Props = {
  editingSupplier?: CoopSupplier
  isSubmitting: boolean
  onSubmit: (values: SupplierFormValues) => void
  onClose: () => void
}

export default function SupplierFormModal({ editingSupplier, isSubmitting, onSubmit, onClose }: Props) {
  const [values, setValues] = useState<SupplierFormValues>(editingSupplier ?? EMPTY_SUPPLIER_FORM)
  const bound = (field: keyof SupplierFormValues) => ({
    id: `sup-${field}`,
    value: values[field],
    onChange: ({ target }: { target: { value: string } }) => setValues({ ...values, [field]: target.value }),
  })

  function submit(event: FormEvent) {
    event.preventDefault()
    const { data, error } = supplierFormSchema.safeParse(values)
    if (error) toast.error(error.issues[0]?.message || 'Data form tidak valid')
    else onSubmit(data)
  }

  return (
    <BasicModal title={editingSupplier ? 'Edit Data Supplier' : 'Tambah Supplier Baru'} onClose={onClose}>
      <form noValidate onSubmit={submit}>
        <div className="grid gap-3">
          <AppInput
            {...bound('name')}
            required
            data-autofocus
            label="Nama Supplier / Badan Usaha"
            aria-label="Nama supplier"
            placeholder="PT Sumber Makmur / Toko Berkah"
          />
          <AppInput
            {...bound('contact')}
            label="Kontak Person (Sales / PIC)"
            aria-label="Kontak person"
            placeholder="Bpk. Hendra"
          />
          <div className="grid gap-3 sm:grid-cols-2">
            <AppInput
              {...bound('phone')}
              inputMode="tel"
              label="No. Telepon / WhatsApp"
              aria-label="Nomor telepon"
              placeholder="08xxxxxxxxxx"
            />
            <AppInput
              {...bound('email')}
              type="email"
              label="Email"
              aria-label="Email supplier"
              placeholder="sales@contoh.test"
            />
          </div>
          <Textarea
            {...bound('address')}
            rows={2}
            label="Alamat Lengkap"
            aria-label="Alamat lengkap supplier"
            placeholder="Alamat kantor atau gudang..."
          />
        </div>
        <ModalFooter>
          <AppButton variant="outline" onClick={onClose}>
            Batal
          </AppButton>
          <AppButton type="submit" isLoading={isSubmitting}>
            {isSubmitting ? 'Menyimpan...' : editingSupplier ? 'Simpan Perubahan' : 'Tambahkan'}
          </AppButton>
        </ModalFooter>
      </form>
    </BasicModal>
  )
}
