/*
 * Lists the suppliers with a search, as a table on wide screens and as cards on phones, and lets
 * those with the rights add, edit, deactivate and reactivate them. One dialog state says whether
 * the details or the form are open and for which supplier. Both layouts take their row buttons
 * from the same function, so rights and actions stay equal between them. Writes go through the
 * hooks in writes.ts, which are given the invalidation for the supplier lists.
 */
import { Ban, Eye, Pencil, RotateCcw } from 'lucide-react'
import { lazy, useState } from 'react'

import { useStoreRights } from '@/cooperative/products/state'
import { useIsMobile } from '@/core/breakpoints'
import { formatRupiah } from '@/core/format'
import { useLiveQuery } from '@/core/live'
import { mentions } from '@/core/search'
import { IconButton } from '@/ui/controls/AppButton'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { AddButton } from '@/ui/data/AddButton'
import { Table, type TableColumn } from '@/ui/data/Table'
import { closing } from '@/ui/dialog/closing'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { Badge } from '@/ui/feedback/Badge'
import { OnDemand } from '@/ui/form/OnDemand'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'
import { Card, Toolbar } from '@/ui/frame/Page'

import { CoopSupplierMobileDeck, NO_SUPPLIERS } from './CoopSupplierMobileDeck'
import { suppliersQuery } from './queries'
import type { CoopSupplier, SupplierFormValues } from './rules'
import { useAddSupplier, useDeactivateSupplier, useUpdateSupplier } from './writes'

/**
 * Loaded when first rendered, so the list itself does not wait for the dialogs' code. lazy needs a
 * default export, which both modules have.
 */
const SupplierDetailModal = lazy(() => import('./SupplierDetailModal'))
const SupplierFormModal = lazy(() => import('./SupplierFormModal'))

const columns: TableColumn<CoopSupplier>[] = [
  {
    key: 'name',
    label: 'Supplier',
    sortable: true,
    // The second argument is the whole row, which is how the name cell can add a badge for an
    // inactive supplier. Inactive ones stay in the list, so that they can be activated again.
    render: (name, { isActive }) => (
      <>
        {name} {!isActive && <Badge>Nonaktif</Badge>}
      </>
    ),
  },
  { key: 'contact', label: 'Kontak Person', render: (contact) => contact || '-' },
  { key: 'phone', label: 'Telepon', render: (phone) => phone || '-' },
  { key: 'totalPurchases', label: 'Faktur', sortable: true, align: 'right' },
  { key: 'totalValue', label: 'Total Pengadaan', sortable: true, align: 'right', render: formatRupiah },
]

export default function Suppliers({ hideLayout = false }: { hideLayout?: boolean }) {
  const { canManageProducts, canManageInventory } = useStoreRights()
  // Either right is enough for writing. Without both, the list, the search and the details remain,
  // while the add, edit and status buttons are left out.
  const mayWrite = canManageProducts || canManageInventory
  const [search, setSearch] = useState('')
  // The three fields are joined into one text, so a supplier can be found by name, contact or
  // phone.
  const matches = ({ name, contact, phone }: CoopSupplier) => mentions(search, `${name} ${contact} ${phone}`)
  // The filter sits in select and the query key holds no search text, so one cached list serves
  // every search. As a result suppliers.data holds the matches alone, and the count in the phone
  // toolbar is the number of matches.
  const suppliers = useLiveQuery({ ...suppliersQuery(), select: (all) => all.filter(matches) })
  // Undefined means that no dialog is open. A form without a supplier adds one; a form with a
  // supplier edits it.
  const [dialog, open] = useState<{ kind: 'detail' | 'form'; supplier?: CoopSupplier }>()
  const close = closing(open, dialog)
  const isMobile = useIsMobile()
  const add = useAddSupplier()
  const update = useUpdateSupplier()
  // The text is built from the row, so the question names the supplier that is about to be
  // deactivated. Reactivating goes straight to update, without such a question.
  const deactivate = useRowAction<CoopSupplier>(useDeactivateSupplier(), ({ name }) => ({
    title: 'Nonaktifkan Supplier',
    description: `${name} tidak lagi ditawarkan saat mencatat barang masuk. Riwayat pembeliannya tetap tersimpan.`,
    confirmText: 'Nonaktifkan',
    style: 'danger',
  }))

  const showDetail = (supplier: CoopSupplier) => open({ kind: 'detail', supplier })
  // Deactivate and activate exclude each other through isActive, so a writer sees three buttons on
  // each row and a reader just the details. Activating sends the whole row with isActive turned
  // on, because the update is a PUT.
  function buttonsOf(supplier: CoopSupplier) {
    const button = { small: !isMobile }
    const { name, isActive } = supplier
    return (
      <>
        <IconButton
          {...button}
          icon={Eye}
          label={`Detail supplier ${name}`}
          title="Lihat Detail Supplier"
          onClick={() => showDetail(supplier)}
        />
        {mayWrite && (
          <IconButton
            {...button}
            icon={Pencil}
            label={`Ubah supplier ${name}`}
            title="Edit Supplier"
            onClick={() => open({ kind: 'form', supplier })}
          />
        )}
        {mayWrite && isActive && (
          <IconButton
            {...button}
            icon={Ban}
            label={`Nonaktifkan supplier ${name}`}
            title="Nonaktifkan Supplier"
            onClick={() => deactivate.run(supplier)}
          />
        )}
        {mayWrite && !isActive && (
          <IconButton
            {...button}
            icon={RotateCcw}
            label={`Aktifkan supplier ${name}`}
            onClick={() => update.mutate({ ...supplier, isActive: true })}
          />
        )}
      </>
    )
  }

  function save(values: SupplierFormValues) {
    // The id comes from the dialog, as the form's values carry none. Closing waits for success, so
    // a failed save leaves the dialog open with what was typed.
    if (dialog?.supplier) update.mutate({ ...values, id: dialog.supplier.id }, { onSuccess: close })
    else add.mutate(values, { onSuccess: close })
  }

  // The form below is keyed by the supplier's id, so a change of supplier mounts a new form
  // instead of keeping the former one's values.
  const register = (
    <Card>
      <Toolbar
        lead={isMobile && mayWrite && suppliers.data && `${suppliers.data.length} data`}
        action={mayWrite && <AddButton name="Supplier" onClick={() => open({ kind: 'form' })} />}
      >
        <DebouncedSearchInput placeholder="Cari supplier..." value={search} onChange={setSearch} />
      </Toolbar>
      {isMobile ? (
        <CoopSupplierMobileDeck suppliers={suppliers} buttonsOf={buttonsOf} />
      ) : (
        <Table
          name="Supplier"
          data={suppliers}
          columns={columns}
          actions={buttonsOf}
          onRowClick={showDetail}
          emptyMessage={NO_SUPPLIERS}
        />
      )}
      <OnDemand>
        {dialog?.kind === 'detail' && dialog.supplier && (
          <SupplierDetailModal supplier={dialog.supplier} onClose={close} />
        )}
        {dialog?.kind === 'form' && (
          <SupplierFormModal
            key={dialog.supplier?.id}
            editingSupplier={dialog.supplier}
            isSubmitting={add.isPending || update.isPending}
            onSubmit={save}
            onClose={close}
          />
        )}
      </OnDemand>
    </Card>
  )
  // With hideLayout the bare card is returned, for a host that brings its own page frame.
  return hideLayout ? register : <AcademicPageLayout title="Pemasok Barang">{register}</AcademicPageLayout>
}
