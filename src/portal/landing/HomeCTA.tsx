/*
 * Invites the visitor to act with two buttons. It holds no state and knows no routes: each click
 * goes to a callback passed in by the parent, so the destinations are decided there.
 */
import { AppButton } from '@/ui/controls/AppButton'

import { WIDTH } from './parts'

export default function HomeCTA({ onLearnMore, onContactSales }: Record<'onLearnMore' | 'onContactSales', () => void>) {
  return (
    <section className={WIDTH}>
      <div className="grid justify-items-center gap-4 rounded-xl bg-work-soft px-6 py-12 text-center">
        <h2 className="text-2xl font-semibold">Siap mencobanya di sekolah Anda?</h2>
        <div className="flex flex-wrap justify-center gap-2">
          <AppButton variant="primary" onClick={onContactSales}>
            Hubungi Tim Sales
          </AppButton>
          <AppButton variant="outline" onClick={onLearnMore}>
            Lihat Semua Fitur
          </AppButton>
        </div>
      </div>
    </section>
  )
}
