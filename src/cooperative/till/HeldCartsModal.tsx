/*
 * Lists the baskets that were put aside and lets the cashier take one up again or drop it. The
 * list comes straight from the till store, so it redraws after each change made through
 * resumeHeldCart or dropHeldCart. The till passed in is needed for what lies outside the basket:
 * scanned codes and the payment entries.
 */
import { X } from 'lucide-react'
import { useRef } from 'react'
import toast from 'react-hot-toast'

import { formatRupiah } from '@/core/format'
import { formatJamZona } from '@/core/zoned'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { useConfirm } from '@/ui/dialog/Confirm'
import { Modal } from '@/ui/dialog/Modal'
import { useScansOutsideFields } from '@/ui/form/useScansOutsideFields'

import { cartTotal } from './rules'
import { dropHeldCart, resumeHeldCart, useTill, type HeldCart } from './state'
import type { Till } from './usePosState'

export function HeldCartsModal({ till, onClose }: { till: Till; onClose: () => void }) {
  // Reading the store here also brings in changes from another tab, which the store picks up from
  // its storage listener. The basket is used only to decide whether resume has to ask.
  const { basket, heldCarts } = useTill()
  const confirm = useConfirm()
  const list = useRef<HTMLUListElement>(null)
  // Whoever only had a look goes on with the goods.
  useScansOutsideFields((code, isSure) => {
    // There is no typed field to restore in this window, so the undo function is empty. The window
    // closes only for a code that was taken; with any other the list stays open.
    const isTaken = till.takeScanned(code, () => {}, isSure)
    if (isTaken) onClose()
    return isTaken
  }, list)

  // Only goods make it ask: with an empty cart the held basket moves in at once. Whoever declines
  // leaves both the counter and the queue as they were, since nothing is changed before the
  // answer.
  async function resume(held: HeldCart) {
    const question = 'Keranjang aktif Anda tidak kosong. Apakah Anda ingin menimpa keranjang aktif dengan antrean ini?'
    if (
      basket.cart.length &&
      !(await confirm({ title: 'Timpa Keranjang', description: question, confirmText: 'Timpa' }))
    )
      return
    // This replaces cart, buyer, voucher and voucher code together and takes the entry out of the
    // queue. The cash and PIN are not part of a basket, so the till has to reset them separately.
    resumeHeldCart(held)
    till.resetPayment()
    onClose()
    toast.success('Antrean dilanjutkan!')
  }

  // The store removes by id and leaves its highest number alone: after dropping number 4 of 3 and
  // 4, the next basket held here becomes 5.
  function drop({ id }: HeldCart) {
    dropHeldCart(id)
    toast.success('Antrean dihapus')
  }

  // The total of an entry is that of its goods alone: two at 15,000 and one at 8,000 show 38,000,
  // even if a voucher is named in the line above.
  return (
    <Modal
      title={
        <>
          <span aria-hidden>⏸️</span> Antrean Ditahan
        </>
      }
      size="lg"
      disableClose
      actions={<IconButton label="Tutup" icon={X} onClick={onClose} />}
      onClose={onClose}
    >
      {!heldCarts.length && <p className="py-6 text-center text-muted">Tidak ada antrean yang sedang ditahan.</p>}
      <ul ref={list} className="space-y-3">
        {heldCarts.map((held) => (
          <li key={held.id} className="rounded-md border">
            <div className="flex flex-wrap items-center gap-2 border-b p-3">
              <div className="grow">
                <p className="font-semibold">#{held.id}</p>
                <p className="text-sm text-muted">Ditahan pada: {formatJamZona(held.holdTime)}</p>
              </div>
              <AppButton variant="remove" size="sm" isOnce onClick={() => drop(held)}>
                Hapus
              </AppButton>
              <AppButton variant="outline" size="sm" onClick={() => void resume(held)}>
                Lanjutkan
              </AppButton>
            </div>
            <dl className="grid grid-cols-[auto_minmax(0,1fr)] gap-x-3 p-3 [&_dd]:truncate [&_dd]:text-right [&_dt]:text-muted">
              <dt>Pembeli:</dt>
              <dd>{held.selectedMember?.name ?? 'Tamu'}</dd>
              <dt>Item:</dt>
              <dd>{held.cart.map(({ name, qty }) => `${name} (x${qty})`).join(', ')}</dd>
              {held.appliedVoucher && (
                <>
                  <dt>Voucher:</dt>
                  <dd>{held.appliedVoucher.code}</dd>
                </>
              )}
              <dt>Total:</dt>
              <dd className="font-semibold">{formatRupiah(cartTotal(held.cart))}</dd>
            </dl>
          </li>
        ))}
      </ul>
    </Modal>
  )
}
