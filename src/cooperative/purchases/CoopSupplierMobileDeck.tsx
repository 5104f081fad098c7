import type { UseQueryResult } from '@tanstack/react-query'
import type { ReactNode } from 'react'

import { ProductPicture } from '@/cooperative/products/ProductPicture'
import { initialsOf } from '@/cooperative/products/rules'
import { formatRupiah } from '@/core/format'
import { ActiveState } from '@/ui/controls/ActiveState'
import { ListState, readList } from '@/ui/data/rows'
import { openOnTap } from '@/ui/data/tap'
import { Spinner } from '@/ui/feedback/Feedback'

import type { CoopSupplier } from './rules'

export const NO_SUPPLIERS = 'Tidak ada data supplier yang ditemukan.'

type Props = {
  suppliers: UseQueryResult<CoopSupplier[]>
  onDetail: (supplier: CoopSupplier) => void
  buttonsOf: (supplier: CoopSupplier) => ReactNode
}

export const CoopSupplierMobileDeck = ({ suppliers, onDetail, buttonsOf }: Props) => (
  <ListState
    name="Supplier"
    list={readList(suppliers)}
    loading={<Spinner text="Memuat data supplier..." />}
    emptyMessage={NO_SUPPLIERS}
  >
    <ul className="divide-y">
      {suppliers.data?.map((supplier) => (
        <li key={supplier.id} {...openOnTap(() => onDetail(supplier))} className="space-y-1 px-3 py-2.5">
          <Contacts {...supplier} />
          <div className="flex items-center">
            <p className="grow">
              <span className="block text-xs text-muted">Total Pengadaan</span>
              <b className="font-semibold">{formatRupiah(supplier.totalValue)}</b>{' '}
              <span className="text-sm text-muted">({supplier.totalPurchases} faktur)</span>
            </p>
            {buttonsOf(supplier)}
          </div>
        </li>
      ))}
    </ul>
  </ListState>
)

const Contacts = ({ name, contact, isActive, phone, email, address }: CoopSupplier) => (
  <>
    <div className="flex items-center gap-2">
      <ProductPicture product={{ name, imageUrl: '' }} letters={initialsOf(name, 'SP').toUpperCase()} />
      <div className="min-w-0 grow">
        <p className="truncate font-semibold" title={name}>
          {name}
        </p>
        <p className="truncate text-sm text-muted">{contact ? `PIC: ${contact}` : 'Supplier Mitra'}</p>
      </div>
      {!isActive && <ActiveState isActive={false} />}
    </div>
    <p className="flex flex-wrap gap-x-4 text-work-ink">
      {phone && (
        <a href={`tel:${phone.replace(/[^\d+]/g, '')}`} title="Hubungi Supplier">
          {phone}
        </a>
      )}
      {email && (
        <a href={`mailto:${email}`} title="Kirim Email" className="truncate">
          {email}
        </a>
      )}
    </p>
    {address && <p className="truncate text-sm text-muted">{address}</p>}
  </>
)
