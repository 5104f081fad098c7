/*
 * Shows the sale in progress: the buyer, the cart lines with their quantities, the total and the
 * buttons to hold or pay. The panel keeps no copy of the cart; changes go through `updateQty`, and
 * the new lines come back in `till`. Only the quantity field has a state of its own, for the
 * moment in which it is empty. Dialogs are opened by name through `till.open`.
 */
import { Trash2, Minus, Pause, Plus } from 'lucide-react'
import { useState } from 'react'

import { ProductPicture } from '@/cooperative/products/ProductPicture'
import { unitsForSale } from '@/cooperative/products/rules'
import { formatRupiah } from '@/core/format'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { Badge } from '@/ui/feedback/Badge'
import { useScansWithin } from '@/ui/form/useScansWithin'

import { Buyer } from './Buyer'
import { backToSearch, KeyHint, useTillKey } from './keys'
import type { PosCartItem } from './rules'
import { updateQty, type Till } from './usePosState'

export function CartPanel({ till }: { till: Till }) {
  // Shared by the key and the button, so both open the same dialog.
  const pay = () => till.open('payment')
  // With an empty cart the key gets `false` in place of a handler, in step with the disabled
  // button.
  useTillKey('F8', till.cart.length > 0 && pay)
  return (
    <section aria-label="Keranjang" className="flex min-w-0 flex-1 flex-col divide-y">
      <Buyer till={till} onRegister={() => till.open('register')} />
      <div className="min-h-0 grow overflow-y-auto">
        <CartLines till={till} />
      </div>
      <div className="grid gap-2 p-3">
        <p className="flex items-baseline justify-between">
          Total <b className="text-xl font-semibold tabular-nums">{formatRupiah(till.totalAmount)}</b>
        </p>
        <HoldButtons till={till} />
        <AppButton aria-keyshortcuts="F8" disabled={!till.cart.length} onClick={pay}>
          Bayar Sekarang <KeyHint>F8</KeyHint>
        </AppButton>
      </div>
    </section>
  )
}

/**
 * An empty cart cannot be held, but the queue can be opened from one, as a cashier does between
 * two customers.
 */
export const HoldButtons = ({ till }: { till: Till }) => (
  <div className="grid grid-cols-2 gap-2">
    <AppButton variant="outline" disabled={!till.cart.length} onClick={till.handleHoldCart}>
      <Pause aria-hidden /> Tahan
    </AppButton>
    <AppButton variant="outline" onClick={() => till.open('held')}>
      Antrean ({till.heldCarts.length})
    </AppButton>
  </div>
)

/**
 * A quantity above what can be sold is not cut down here, only marked with a badge. Minus on a
 * quantity of 1 passes 0, the same value that the delete button uses to remove the line.
 */
export function CartLines({ till: { cart, takeScanned } }: { till: Till }) {
  if (!cart.length) return <p className="p-6 text-center text-muted">Keranjang masih kosong.</p>
  return (
    <ol className="divide-y">
      {cart.map((line, place) => (
        <li key={line.id} className="flex flex-wrap items-center gap-x-2 px-3 py-2">
          <span className="text-sm text-muted lg:hidden">{place + 1}</span>
          <ProductPicture product={line} className="rounded-full lg:hidden" />
          <div className="min-w-0 flex-1 max-sm:basis-2/3">
            <p className="truncate font-medium" title={line.name}>
              {line.name}
            </p>
            <p className="text-sm text-muted tabular-nums">
              {line.qty} x {formatRupiah(line.price)} = {formatRupiah(line.qty * line.price)}
            </p>
            {line.qty > unitsForSale(line) && <Badge variant="danger">Stok tersisa {line.stock}</Badge>}
          </div>
          <div className="ml-auto flex items-center gap-0.5">
            <IconButton
              small
              icon={Minus}
              label={`Kurangi ${line.name}`}
              onClick={() => updateQty(line, line.qty - 1)}
            />
            <Quantity line={line} takeScanned={takeScanned} />
            <IconButton small icon={Plus} label={`Tambah ${line.name}`} onClick={() => updateQty(line, line.qty + 1)} />
            <IconButton small icon={Trash2} label="Hapus Item" isOnce onClick={() => updateQty(line, 0)} />
          </div>
        </li>
      ))}
    </ol>
  )
}

/** Emptying it on the way to another number leaves the line in the cart. */
function Quantity({ line, takeScanned }: { line: PosCartItem } & Pick<Till, 'takeScanned'>) {
  // True while the field is blank though the line still has its quantity. Passing 0 on at that
  // moment would remove the line, and this field with it, before the new number is typed.
  const [isEmptied, setEmptied] = useState(false)
  // Scanned digits arrive in this field like typed ones, so the hook is told the line's quantity
  // and hands one over along with the code.
  const hearScanner = useScansWithin(
    () => line.qty,
    (code, qty, isSure) => {
      // Writing that quantity to the line is left to `takeScanned`, which gets it as a callback.
      const isTaken = takeScanned(code, () => updateQty(line, qty), isSure)
      // The cashier leaves this field only if the code was taken; the hook learns the outcome from
      // the returned value.
      if (isTaken) backToSearch()
      return isTaken
    },
  )
  return (
    <AppInput
      aria-label={`Jumlah ${line.name}`}
      inputMode="numeric"
      maxLength={5}
      className="h-control-sm w-12 px-1 text-center"
      value={isEmptied ? '' : line.qty}
      // Whoever types 5 over the 1 does not mean 15.
      isReplaced
      onChange={({ target }) => {
        // Everything but digits is dropped, so "1a2" counts as 12 and "-3" as 3. A blank field
        // gives 0, and so does "0": both show an empty field and leave the cart alone. Leaving the
        // field then brings the line's quantity back.
        const qty = Number(target.value.replace(/\D/g, ''))
        setEmptied(!qty)
        if (qty) updateQty(line, qty)
      }}
      onKeyDown={hearScanner}
      onBlur={() => setEmptied(false)}
    />
  )
}
