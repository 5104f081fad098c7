/*
 * Shows the cooperative's vouchers to its officers, as a deck on phones and as a table elsewhere,
 * both fed by one live query. With manage access it also offers a form for adding, mounted while
 * `isAdding` is set, and a delete button for a voucher. Without it both are `false`, and the list
 * can only be read.
 */
import { Trash2 } from 'lucide-react'
import { lazy, useState } from 'react'

import { useIsMobile } from '@/core/breakpoints'
import { formatRupiah } from '@/core/format'
import { useLiveQuery } from '@/core/live'
import { IconButton } from '@/ui/controls/AppButton'
import { AddButton } from '@/ui/data/AddButton'
import { Table, type TableColumn } from '@/ui/data/Table'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { OnDemand } from '@/ui/form/OnDemand'
import { Card, Toolbar } from '@/ui/frame/Page'

import { CoopVoucherMobileDeck, Validity } from './CoopVoucherMobileDeck'
import { voucherQueries } from './queries'
import type { CoopVoucher } from './rules'
import { useDeleteVoucher } from './writes'

/**
 * Its code is fetched when the form is first opened, so whoever just reads the list never loads
 * it.
 */
const VoucherFormModal = lazy(() => import('./VoucherFormModal'))

const columns: TableColumn<CoopVoucher>[] = [
  { key: 'code', label: 'Kode', sortable: true, className: 'font-mono' },
  { key: 'description', label: 'Keterangan', render: (text) => text || '-' },
  { key: 'discount', label: 'Potongan Belanja', sortable: true, align: 'right', render: formatRupiah },
  { key: 'usedCount', label: 'Dipakai', sortable: true, align: 'right', render: (count) => `${count} kali` },
  { key: 'validUntil', label: 'Masa Berlaku', sortable: true, render: (_, voucher) => <Validity voucher={voucher} /> },
]

export function VoucherList({ hasManageAccess }: { hasManageAccess: boolean }) {
  const vouchers = useLiveQuery(voucherQueries.list(), { shortestPause: 3000 })
  const [isAdding, setAdding] = useState(false)
  const isMobile = useIsMobile()
  // A `memberId` marks a voucher that points were exchanged for, so the text adds that they are
  // given back. Without one the first sentence stands alone.
  const remove = useRowAction<CoopVoucher>(useDeleteVoucher(), ({ code, memberId }) => ({
    title: 'Hapus Voucher',
    description: `Voucher ${code} tidak dapat dipakai lagi.${memberId ? ' Poinnya dikembalikan kepada anggota.' : ''}`,
    confirmText: 'Hapus',
    style: 'danger',
  }))
  const add = hasManageAccess && <AddButton name="Voucher" onClick={() => setAdding(true)} />
  // Either `false` or a function that makes the button for one voucher; table and deck take the
  // same value.
  const actions =
    hasManageAccess &&
    ((voucher: CoopVoucher) => (
      <IconButton
        icon={Trash2}
        label={`Hapus voucher ${voucher.code}`}
        title="Hapus Voucher"
        onClick={() => remove.run(voucher)}
      />
    ))
  // On a phone the count shares the toolbar with the add button, so without manage access neither
  // appears, and it stays out until the list has been read.
  return (
    <Card>
      {isMobile ? (
        <>
          {add && <Toolbar lead={vouchers.data && `${vouchers.data.length} data`} action={add} />}
          <CoopVoucherMobileDeck vouchers={vouchers} emptyMessage={NO_VOUCHERS} actions={actions} />
        </>
      ) : (
        <Table
          name="Voucher"
          data={vouchers}
          columns={columns}
          actions={actions}
          emptyMessage={NO_VOUCHERS}
          toolbarRight={add}
        />
      )}
      <OnDemand>{isAdding && <VoucherFormModal onClose={() => setAdding(false)} />}</OnDemand>
    </Card>
  )
}

/**
 * May stand below the component, which reads it while rendering, when the module has long been
 * evaluated.
 */
const NO_VOUCHERS = 'Belum ada voucher promo aktif.'
