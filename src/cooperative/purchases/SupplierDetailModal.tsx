/*
 * Shows one supplier read-only in a dialog: the contact details that are filled in, then the
 * number of invoices and the total bought. It fetches nothing and relies on the supplier handed
 * in.
 */
import { formatRupiah } from '@/core/format'
import { Facts } from '@/ui/cards/Facts'
import { AppButton } from '@/ui/controls/AppButton'
import { BasicModal } from '@/ui/dialog/BasicModal'
import { ModalFooter } from '@/ui/dialog/Modal'

import type { CoopSupplier } from './rules'

export default function SupplierDetailModal({ supplier, onClose }: { supplier: CoopSupplier; onClose: () => void }) {
  // The keys are the labels on screen and their order is the order shown. Empty values are
  // filtered out below, so a supplier with just a phone number gets a single contact row.
  const contacts = {
    'Kontak Person': supplier.contact,
    'Telepon / WhatsApp': supplier.phone,
    'Email Resmi': supplier.email,
    'Alamat Kantor / Gudang': supplier.address,
  }
  return (
    <BasicModal title={supplier.name} onClose={onClose}>
      <div className="grid gap-2">
        <Facts facts={Object.fromEntries(Object.entries(contacts).filter(([, value]) => value))} />
        <Facts
          facts={{
            'Jumlah Faktur': String(supplier.totalPurchases),
            'Total Pembelian': formatRupiah(supplier.totalValue),
          }}
        />
      </div>
      <ModalFooter>
        <AppButton variant="outline" onClick={onClose}>
          Tutup
        </AppButton>
      </ModalFooter>
    </BasicModal>
  )
}
