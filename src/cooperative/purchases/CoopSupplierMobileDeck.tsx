/*
 * Lists suppliers as unfolding cards for a narrow screen. The query's state goes through
 * `readList` to `ListState`, which has the loading and empty texts, while the cards are mapped
 * from the same query's data. The caller supplies the buttons of each card, so the deck holds no
 * state and performs no writes.
 */
import type { UseQueryResult } from '@tanstack/react-query'
import type { ReactNode } from 'react'

import { formatRupiah } from '@/core/format'
import { ActiveState } from '@/ui/controls/ActiveState'
import { ListState, readList } from '@/ui/data/rows'
import { UnfoldingCard } from '@/ui/data/UnfoldingCard'
import { Spinner } from '@/ui/feedback/Feedback'

import type { CoopSupplier } from './rules'

export const NO_SUPPLIERS = 'Tidak ada data supplier yang ditemukan.'

type Props = {
  suppliers: UseQueryResult<CoopSupplier[]>
  buttonsOf: (supplier: CoopSupplier) => ReactNode
}

/**
 * The cards are built before `ListState` gets them, so `data` may still be undefined and is read
 * with `?.`. The line under the name joins whichever of contact and phone is filled: with only a
 * phone it is that phone without a bullet, with neither it is 'Supplier Mitra'. Just inactive
 * suppliers get a badge.
 */
export const CoopSupplierMobileDeck = ({ suppliers, buttonsOf }: Props) => (
  <ListState
    name="Supplier"
    list={readList(suppliers)}
    loading={<Spinner text="Memuat data supplier..." />}
    emptyMessage={NO_SUPPLIERS}
  >
    <ul className="divide-y">
      {suppliers.data?.map((supplier) => (
        <li key={supplier.id} className="px-gutter py-2">
          <UnfoldingCard
            title={supplier.name}
            badge={!supplier.isActive && <ActiveState isActive={false} />}
            line={[supplier.contact, supplier.phone].filter(Boolean).join(' • ') || 'Supplier Mitra'}
          >
            <Contacts {...supplier} />
            <div className="flex items-center">
              <p className="grow">
                <span className="block text-xs text-muted">Total Pengadaan</span>
                <b className="font-semibold">{formatRupiah(supplier.totalValue)}</b>{' '}
                <span className="text-muted">({supplier.totalPurchases} faktur)</span>
              </p>
              {buttonsOf(supplier)}
            </div>
          </UnfoldingCard>
        </li>
      ))}
    </ul>
  </ListState>
)

/**
 * The dialled number keeps digits and plus signs only, so '+62 812-34' is shown as typed but
 * linked as '+6281234'. With neither phone nor email the first paragraph has no content, and
 * `empty:hidden` removes it.
 */
const Contacts = ({ phone, email, address }: CoopSupplier) => (
  <>
    <p className="flex flex-wrap gap-x-4 text-base text-work-ink empty:hidden">
      {phone && (
        <a href={`tel:${phone.replace(/[^\d+]/g, '')}`} title="Hubungi Supplier" className="target">
          {phone}
        </a>
      )}
      {email && (
        <a href={`mailto:${email}`} title="Kirim Email" className="target truncate">
          {email}
        </a>
      )}
    </p>
    {address && <p className="text-muted">{address}</p>}
  </>
)
