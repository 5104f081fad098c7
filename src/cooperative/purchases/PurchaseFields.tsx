/*
 * Edits the details of a purchase: supplier, invoice number, payment, shipping fee and notes. The
 * values belong to the parent, and each field reports just the part it changes through `onChange`.
 * A supplier is either picked from the registered ones or typed as a name, and one choice undoes
 * the other. A new supplier can be registered on the spot and is then chosen at once.
 */
import type { UseQueryResult } from '@tanstack/react-query'
import { Plus } from 'lucide-react'
import { lazy, useState, type KeyboardEvent } from 'react'

import { IconButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { LabelledSelect } from '@/ui/controls/LabelledSelect'
import { MoneyInput } from '@/ui/controls/MoneyInput'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { OnDemand } from '@/ui/form/OnDemand'

import type { CoopSupplier, Purchase } from './rules'
import { useAddSupplier } from './writes'

/**
 * Loaded when first rendered, so its code is not fetched until someone adds a supplier.
 */
const SupplierFormModal = lazy(() => import('./SupplierFormModal'))

const methods = [
  { value: 'CASH', label: 'Tunai' },
  { value: 'CREDIT', label: 'Tempo (kredit)' },
]

type Props = {
  purchase: Purchase
  suppliers: UseQueryResult<CoopSupplier[]>
  onChange: (fields: Partial<Purchase>) => void
  /**
   * Hears the keys of all the fields in the grid, as they bubble up to it. The supplier dialog is
   * rendered outside that grid, so typing there does not reach it.
   */
  onKeyDown: (event: KeyboardEvent) => void
}

export function PurchaseFields({ purchase, suppliers, onChange, onKeyDown }: Props) {
  const [isAdding, setAdding] = useState(false)
  const add = useAddSupplier()
  // Inactive suppliers are not offered, except the one already chosen, which a loaded draft may
  // hold: without its option the select could not show the current value. Until the list arrives
  // there are none.
  const offered = suppliers.data?.filter(({ id, isActive }) => isActive || id === purchase.supplierId) ?? []
  // Sets id and name together so that they describe the same supplier; 'Tidak dipilih' finds no
  // supplier and empties both. Typing a name clears the id in turn, so an altered name does not go
  // out under a registered supplier's id.
  const choose = (supplier?: CoopSupplier) =>
    onChange({ supplierId: supplier?.id ?? '', supplier: supplier?.name ?? '' })
  // Runs on success only, with the supplier that the server returned. After a failure the dialog
  // stays open with `isAdding` still true.
  const onAdded = (supplier: CoopSupplier) => {
    setAdding(false)
    choose(supplier)
  }
  return (
    <div className="border-t p-3">
      <FailedRead query={suppliers} name="Daftar supplier" />
      <div role="presentation" className="grid items-end gap-3 sm:grid-cols-2" onKeyDown={onKeyDown}>
        <div className="grid grid-cols-[minmax(0,1fr)_auto] items-end gap-2">
          <LabelledSelect
            label="Supplier Terdaftar"
            value={purchase.supplierId}
            onChange={(id) => choose(offered.find((one) => one.id === id))}
            options={[
              { value: '', label: 'Tidak dipilih' },
              ...offered.map(({ id, name }) => ({ value: id, label: name })),
            ]}
          />
          <IconButton variant="outline" icon={Plus} label="Tambah supplier baru" onClick={() => setAdding(true)} />
        </div>
        <AppInput
          label="Nama Supplier"
          placeholder="Supplier Umum"
          value={purchase.supplier}
          onChange={({ target }) => onChange({ supplier: target.value, supplierId: '' })}
        />
        <AppInput
          label="No. Faktur"
          value={purchase.invoiceNumber}
          onChange={({ target }) => onChange({ invoiceNumber: target.value })}
        />
        <LabelledSelect
          label="Pembayaran"
          options={methods}
          value={purchase.paymentMethod}
          onChange={(paymentMethod) => onChange({ paymentMethod })}
        />
        <MoneyInput
          label="Ongkos Kirim"
          value={purchase.shippingFee}
          onChange={(shippingFee) => onChange({ shippingFee })}
        />
        <AppInput label="Catatan" value={purchase.notes} onChange={({ target }) => onChange({ notes: target.value })} />
      </div>
      <OnDemand>
        {isAdding && (
          <SupplierFormModal
            isSubmitting={add.isPending}
            onSubmit={(values) => add.mutate(values, { onSuccess: onAdded })}
            onClose={() => setAdding(false)}
          />
        )}
      </OnDemand>
    </div>
  )
}
