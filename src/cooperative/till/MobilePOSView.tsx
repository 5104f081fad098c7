/*
 * Moves a cashier with a small screen between two steps and the finished sale. Which step is open
 * is kept here, everything else comes from the till. A finished sale goes before both steps: as
 * long as lastSaleRecord is set, only its result is drawn.
 */
import { useState, type ReactNode } from 'react'

import { sumBy } from '@/cooperative/rules'
import { formatRupiah } from '@/core/format'
import { AppButton } from '@/ui/controls/AppButton'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { useScansOutsideFields } from '@/ui/form/useScansOutsideFields'
import { Card } from '@/ui/frame/Page'

import { Buyer } from './Buyer'
import { CartLines, HoldButtons } from './CartPanel'
import { CheckoutForm } from './CheckoutForm'
import { SaleDone } from './SaleDone'
import type { Till } from './usePosState'

type Step = 'products' | 'cart'

/** The whole till on a narrow screen: the products, then the cart with its payment. */
export function MobilePOSView({ till, children: products }: { till: Till; children: ReactNode }) {
  const [step, setStep] = useState<Step>('products')
  // Both steps scroll with the same page. Without the jump to the top, the cart would open as far
  // down as the product list had been scrolled.
  const go = (next: Step) => {
    setStep(next)
    scrollTo(0, 0)
  }
  // Codes are taken here in the cart step only. In the other two views it answers false, as the
  // product panel and SaleDone have their own ways to deal with a scan. The hook has to stay above
  // the early return below.
  useScansOutsideFields(
    (code, isSure) => step === 'cart' && !till.lastSaleRecord && till.takeScanned(code, () => {}, isSure),
  )
  // Counts pieces, not lines: three of one article and two of another give 5. At 0 both the bar
  // with the total and the payment form are gone.
  const units = sumBy(till.cart, ({ qty }) => qty)
  if (till.lastSaleRecord) {
    // The payment was made in the cart step, so without the second call the next customer would
    // begin at an empty cart.
    const next = () => {
      till.nextCustomer()
      go('products')
    }
    return (
      <Card>
        <div className="p-3">
          <SaleDone sale={till.lastSaleRecord} onNext={next} />
        </div>
      </Card>
    )
  }
  // The products are only hidden, which keeps their search text and category while the cart is
  // open; the cart is mounted anew each time. The disabled fieldset locks every button and input
  // in it while a payment is running.
  return (
    <fieldset disabled={till.processing} className="grid min-w-0 gap-2 *:min-w-0">
      <TabSwitcher
        className="mx-gutter"
        activeTab={step}
        onChange={go}
        options={[
          { id: 'products', label: 'Produk' },
          { id: 'cart', label: 'Keranjang', badge: units },
        ]}
      />
      <div hidden={step !== 'products'}>
        <Card>{products}</Card>
        {units > 0 && (
          <div className="foot-bar flex flex-wrap items-center justify-between gap-2 border-t bg-raised px-3 py-2">
            <b className="font-semibold tabular-nums">{formatRupiah(till.totalAmount)}</b>
            <AppButton onClick={() => go('cart')}>Lihat Keranjang ({units})</AppButton>
          </div>
        )}
      </div>
      {step === 'cart' && (
        <Card>
          <div className="divide-y">
            <Buyer till={till} onRegister={() => till.open('register')} />
            <CartLines till={till} />
            <div className="grid gap-4 p-3">
              <HoldButtons till={till} />
              {units > 0 && <CheckoutForm till={till} submitText="Bayar Sekarang" />}
            </div>
          </div>
        </Card>
      )}
    </fieldset>
  )
}
