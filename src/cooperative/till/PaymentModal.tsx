import { BasicModal } from '@/ui/dialog/BasicModal'

import { Buyer } from './Buyer'
import { CheckoutForm } from './CheckoutForm'
import { SaleDone } from './SaleDone'
import type { Till } from './usePosState'

export default function PaymentModal({ till }: { till: Till }) {
  const sale = till.lastSaleRecord
  return (
    <BasicModal title="Pembayaran" size="sm" onClose={() => !till.processing && till.nextCustomer()}>
      {sale ? (
        <SaleDone sale={sale} onNext={till.nextCustomer} />
      ) : (
        <fieldset disabled={till.processing} className="grid min-w-0 gap-3 *:min-w-0">
          <div className="rounded-md bg-sunken">
            <Buyer member={till.selectedMember} />
          </div>
          <CheckoutForm till={till} submitText="Proses Pembayaran" />
        </fieldset>
      )}
    </BasicModal>
  )
}
