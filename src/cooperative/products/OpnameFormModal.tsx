/*
 * Asks for a product's new stock and a reason, and hands both to the caller once they pass the
 * schema. The number is held as text while it is typed and parsed only on submit, so a half-typed
 * or empty field is no problem in between. Sending, closing after success and the loading state
 * are left to the caller.
 */
import { useState, type FormEvent } from 'react'
import toast from 'react-hot-toast'
import { z } from 'zod'

import { formatRupiah } from '@/core/format'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput, Textarea } from '@/ui/controls/AppInput'
import { ungrouped } from '@/ui/controls/typedNumbers'
import { BasicModal } from '@/ui/dialog/BasicModal'
import { ModalFooter } from '@/ui/dialog/Modal'

import type { CoopProduct } from './rules'
import { useUnitsOnly } from './useUnitsOnly'

/**
 * The order of the checks matters, as only the first failure is shown: -1.5 breaks two rules and
 * is reported as negative. The reason may be left empty.
 */
const schema = z.object({
  newStock: z
    .number('Jumlah stok harus berupa angka')
    .min(0, 'Stok tidak boleh bernilai negatif')
    .int('Jumlah stok harus bilangan bulat'),
  reason: z.string().max(255, 'Alasan maksimal 255 karakter'),
})

type Props = {
  product: CoopProduct
  /**
   * Affects the submit button alone; the fields and the cancel button stay usable.
   */
  isLoading: boolean
  /**
   * Receives the absolute stock, not the change: going from 10 to 8 passes 8.
   */
  onSubmit: (newStock: number, reason: string) => void
  onClose: () => void
}

/** Takes the stock once, as it opens: a sale meanwhile must not wipe what was counted. */
export function OpnameFormModal({ product, isLoading, onSubmit, onClose }: Props) {
  // The initial value is read on mount only. If the stock falls from 10 to 9 while the dialog is
  // open, the line "Stok Sistem Saat Ini" follows the prop, but this field still holds 10.
  const [typed, setTyped] = useState(String(product.stock))
  const [reason, setReason] = useState('')
  // Gets a function instead of the value, so that it can read the text at the time of a key press.
  const hearScanner = useUnitsOnly(() => typed, setTyped)

  function submit(event: FormEvent) {
    event.preventDefault()
    // An emptied field parses to NaN, which the schema refuses as not a number, so it can't be
    // saved as zero by mistake.
    const { data, error } = schema.safeParse({ newStock: Number.parseFloat(typed), reason })
    // One toast for the first issue, and nothing is submitted; the dialog stays open with what was
    // typed.
    if (error) toast.error(error.issues[0]?.message || 'Input stok tidak valid')
    else onSubmit(data.newStock, data.reason)
  }

  return (
    <BasicModal title={`Stock Opname: ${product.name}`} onClose={onClose}>
      <form noValidate onSubmit={submit}>
        <div className="grid gap-3">
          <dl className="grid grid-cols-[auto_1fr] gap-x-3 rounded-md bg-sunken p-3 [&_dd]:text-right [&_dd]:font-medium [&_dt]:text-muted">
            <dt>Nama Produk:</dt>
            <dd>{product.name}</dd>
            <dt>Kode Produk:</dt>
            <dd>{product.code}</dd>
            <dt>Stok Sistem Saat Ini:</dt>
            <dd>{product.stock} pcs</dd>
            <dt>Harga Modal:</dt>
            <dd>{formatRupiah(product.costPrice)}</dd>
          </dl>
          <AppInput
            id="opname-new-stock"
            type="number"
            step={1}
            required
            data-autofocus
            label="Jumlah Stok Fisik Baru (pcs)"
            aria-label="Jumlah Stok Fisik Baru"
            placeholder="0"
            value={typed}
            // The dialog opens with the old stock here: what was counted takes its place.
            isReplaced
            onKeyDown={hearScanner}
            onChange={({ target }) => setTyped(ungrouped(target.value))}
          />
          <Textarea
            id="opname-reason"
            label="Alasan Penyesuaian"
            placeholder="E.g. barang rusak, salah hitung stok..."
            value={reason}
            onChange={({ target }) => setReason(target.value)}
          />
        </div>
        <ModalFooter>
          <AppButton variant="outline" onClick={onClose}>
            Batal
          </AppButton>
          <AppButton type="submit" isLoading={isLoading}>
            Simpan Penyesuaian
          </AppButton>
        </ModalFooter>
      </form>
    </BasicModal>
  )
}
