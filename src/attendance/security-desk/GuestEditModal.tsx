/*
 * Corrects one entry of the gate log, including that of a guest who has registered but not yet
 * come. The opened record fills the form, and on saving the values are set against the latest
 * state of the record by changedVisitOf, checked by visitFault and sent by updateGateGuest. The
 * dialog closes only after the write has succeeded.
 */
import { useWatch } from 'react-hook-form'
import toast from 'react-hot-toast'
import { z } from 'zod'

import { useWrite } from '@/core/cache'
import { inList } from '@/core/records'
import { getTenantToday } from '@/core/time'
import { SelectField } from '@/ui/form/Choice'
import { TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

import { getWholeGateLog, updateGateGuest } from './api'
import { GuestFields } from './GuestFields'
import {
  blankGuestForm,
  changedVisitOf,
  momentOf,
  officialFields,
  visitFault,
  type GateAccessLog,
  type GuestForm,
  type GuestVisit,
} from './rules'

type Props = { record: GateAccessLog; onClose: () => void; onSuccess?: () => void }
type Values = GuestForm & { kategori_buku: 'UMUM' | 'KHUSUS' }

const books = [
  { value: 'UMUM', label: 'Buku tamu umum' },
  { value: 'KHUSUS', label: 'Buku tamu khusus (kedinasan)' },
]

/** Corrects a visitor's record. */
export default function GuestEditModal({ record, onClose, onSuccess }: Props) {
  // Bound to the id of the opened record; the visit itself carries no id.
  const save = useWrite((visit: GuestVisit) => updateGateGuest(record.id, visit), ['buku-tamu'], {
    done: 'Data tamu berhasil diperbarui',
    failed: 'Gagal memperbarui data tamu',
  })
  // Its day decides which log is read again for this record; where there is no moment, that empty
  // value is passed on instead of a day.
  const moment = momentOf(record)
  // No direction yet means that the guest has not passed the gate, so arah starts empty, matching
  // the choice "Belum datang" in GuestFields.
  const isAwaited = record.arah === null
  const form = useRecordForm({
    schema: z.custom<Values>(),
    blank: {
      ...blankGuestForm,
      ...(isAwaited && { arah: '' }),
      nama_tamu: record.nama_snapshot ?? '',
      kategori_buku: 'UMUM',
    } as Values,
    record,
    readAgain: inList(() => getWholeGateLog(moment && getTenantToday(new Date(moment)))),
    // Where the form hands over no newer state, the record as it was opened is the base.
    save: (values, latest = record) => {
      const visit = changedVisitOf(values, latest)
      const fault = visitFault(visit, 'Nama tamu wajib diisi')
      if (fault) return void toast.error(fault)
      save.mutate(visit, {
        onSuccess: () => {
          onClose()
          onSuccess?.()
        },
      })
    },
  })
  // Watched, so that the official fields appear as soon as the book is switched. A record that
  // already has one of them filled shows them in the general book too, or the value would be there
  // unseen.
  const book = useWatch({ control: form.control, name: 'kategori_buku' })
  return (
    <FormModal title="Ubah Data Tamu" form={form} save={{ isPending: save.isPending, error: null }} onClose={onClose}>
      <TextField form={form} name="nama_tamu" label="Nama Lengkap" required />
      <SelectField form={form} name="kategori_buku" label="Buku" options={books} />
      <GuestFields
        form={form}
        isAwaited={isAwaited}
        isOfficial={book === 'KHUSUS' || officialFields.some((field) => record[field])}
      />
    </FormModal>
  )
}
