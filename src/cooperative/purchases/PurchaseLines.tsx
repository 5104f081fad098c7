/*
 * Shows the goods picked for a purchase as numbered rows and edits one row at a time in a dialog.
 * The lines belong to the parent; what is held here is the id of the row being edited and the
 * values typed so far. A press on a row sets that id, the editor opens on the matching line, and
 * applying it hands a whole new line to onChange and closes. Removal travels the same way, as a
 * line with quantity 0.
 */
import { Minus, Plus } from 'lucide-react'
import { useState, type FormEvent } from 'react'
import toast from 'react-hot-toast'

import { ProductPicture } from '@/cooperative/products/ProductPicture'
import { useUnitsOnly } from '@/cooperative/products/useUnitsOnly'
import { formatRupiah } from '@/core/format'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { MoneyInput } from '@/ui/controls/MoneyInput'
import { BasicModal } from '@/ui/dialog/BasicModal'
import { ModalFooter } from '@/ui/dialog/Modal'

import { lineOf, type CoopPurchaseLine } from './rules'

type Changing = { onChange: (line: CoopPurchaseLine) => void }

export function PurchaseLines({ lines, onChange }: Changing & { lines: CoopPurchaseLine[] }) {
  const [editedId, edit] = useState<string>()
  // The id is kept rather than the line, so the editor follows the current list: once the line has
  // left it, the lookup gives undefined and the editor is no longer rendered.
  const edited = lineOf(lines, editedId)
  if (!lines.length) return <p className="p-4 text-center text-muted">Belum ada barang yang dipilih.</p>
  return (
    <div className="divide-y">
      {lines.map(({ product, quantity, costPrice }, place) => (
        <button
          key={product.id}
          type="button"
          title={`Ubah jumlah dan harga ${product.name}`}
          className="flex w-full items-center gap-2 px-3 py-2 text-left hover:bg-hover"
          onClick={() => edit(product.id)}
        >
          <span className="text-sm text-muted">{place + 1}</span>
          <ProductPicture product={{ name: product.name, imageUrl: '' }} className="size-8 text-sm uppercase" />
          <span className="grid min-w-0 grow">
            <span className="truncate font-medium">{product.name}</span>
            <span className="text-sm text-muted">
              {quantity} x {formatRupiah(costPrice)} = {formatRupiah(quantity * costPrice)}
            </span>
          </span>
          <span className="min-w-9 rounded-sm border px-1.5 py-1 text-center font-semibold">{quantity}</span>
        </button>
      ))}
      {edited && <LineEditor line={edited} onChange={onChange} onClose={() => edit(undefined)} />}
    </div>
  )
}

function LineEditor({ line, onChange, onClose }: Changing & { line: CoopPurchaseLine; onClose: () => void }) {
  // Text rather than a number, so the field may be empty while somebody types. Both states are
  // read from the line at mount alone; later changes to the prop do not reach the fields.
  const [typed, setTyped] = useState(String(line.quantity))
  const [costPrice, setCostPrice] = useState<number | null>(line.costPrice)
  const hearScanner = useUnitsOnly(
    () => ({ typed, costPrice }),
    (before) => {
      setTyped(before.typed)
      setCostPrice(before.costPrice)
    },
  )
  // Number('') is 0, so from an empty field plus gives 1, and minus gives max(1, -1) = 1. The
  // buttons stop at 1: a quantity of 0 has to be typed or come from the remove button.
  const step = (by: number) => setTyped(String(Math.max(1, Number(typed) + by)))

  function take(quantity: number) {
    // The spread keeps the product. A null price can arrive here from the remove button alone,
    // since submit turns it down, and becomes 0.
    onChange({ ...line, quantity, costPrice: costPrice ?? 0 })
    onClose()
  }

  function submit(event: FormEvent) {
    event.preventDefault()
    // The test is on the text, so '0' passes and goes on as quantity 0, just as the remove button
    // sends it. A price of 0 passes too; null does not.
    if (!typed || costPrice === null) toast.error('Jumlah dan harga beli wajib diisi')
    else take(Number(typed))
  }

  return (
    <BasicModal size="sm" title={line.product.name} onClose={onClose}>
      <div role="presentation" onKeyDown={hearScanner}>
        <form noValidate onSubmit={submit}>
          <div className="mb-3 grid grid-cols-[1fr_auto_auto] items-end gap-2">
            <AppInput
              label={`Jumlah (${line.product.unit})`}
              inputMode="numeric"
              data-autofocus
              value={typed}
              isReplaced
              onChange={({ target }) => /^\d*$/.test(target.value) && setTyped(target.value)}
            />
            <IconButton variant="outline" icon={Minus} label="Kurangi jumlah" onClick={() => step(-1)} />
            <IconButton variant="outline" icon={Plus} label="Tambah jumlah" onClick={() => step(1)} />
          </div>
          <MoneyInput label="Harga Beli Satuan" value={costPrice} onChange={setCostPrice} />
          <ModalFooter>
            <AppButton variant="remove" onClick={() => take(0)}>
              Hapus Barang
            </AppButton>
            <AppButton type="submit">Terapkan</AppButton>
          </ModalFooter>
        </form>
      </div>
    </BasicModal>
  )
}
