import { useRef } from 'react'

import { useOnLeaving } from '@/navigation/state'
import { Modal } from '@/ui/dialog/Modal'
import { useScansOutsideFields } from '@/ui/form/useScansOutsideFields'

import { Buyer } from './Buyer'
import { CheckoutForm } from './CheckoutForm'
import { SaleDone } from './SaleDone'
import type { Till } from './usePosState'

export default function PaymentModal({ till }: { till: Till }) {
  const sale = till.lastSaleRecord
  // Whoever comes back to the till begins with the next customer.
  useOnLeaving(() => {
    if (sale) till.nextCustomer()
  })
  // A chosen buyer or voucher takes its field away, and the focus with it.
  const form = useRef<HTMLFieldSetElement>(null)
  useScansOutsideFields((code, isSure) => till.takeScanned(code, () => {}, isSure), form)
  return (
    <Modal title="Pembayaran" size="sm" disableClose={till.processing} onClose={till.nextCustomer}>
      {sale ? (
        <SaleDone sale={sale} onNext={till.nextCustomer} />
      ) : (
        <fieldset ref={form} disabled={till.processing} className="grid min-w-0 gap-3 *:min-w-0">
          <div className="rounded-md bg-sunken">
            <Buyer till={till} />
          </div>
          <CheckoutForm till={till} submitText="Proses Pembayaran" />
        </fieldset>
      )}
    </Modal>
  )
}
