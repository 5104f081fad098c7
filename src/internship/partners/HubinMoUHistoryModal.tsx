/*
 * Lists the agreements a partner has had, and lets the user print, delete or renew them. The list
 * comes from one query; each row can have a document generated from its own number and term, or be
 * removed after a confirmation. Renewal opens a second dialog above the first, with a form of its
 * own, and closes only itself once saved. Both dialogs take the same partner, whose name and
 * address also go into the generated document.
 */
import { useQuery } from '@tanstack/react-query'
import { FileOutput, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { z } from 'zod'

import { useWrite } from '@/core/cache'
import { formatTanggal } from '@/core/dates'
import { dayOf } from '@/core/records'
import { hubinApi } from '@/internship/api'
import { AppButton } from '@/ui/controls/AppButton'
import { RowActions } from '@/ui/data/RowActions'
import { Table } from '@/ui/data/Table'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

import { AgreementFields, agreementShape, blankAgreement, endsAfterStart } from './agreementFields'
import { MouBadge, MouLink } from './columns'
import { mitraQueries } from './queries'
import type { Mitra, MouEntry } from './rules'
import { useDeleteAgreement, useRenewAgreement } from './writes'

type Props = { mitra: Mitra; onClose: () => void }

/**
 * The table column, the card and the text of the generated document all take the term from here,
 * so they word it alike.
 */
const termOf = (entry: MouEntry) =>
  `${formatTanggal(entry.mou_tanggal_mulai)} s.d. ${formatTanggal(entry.mou_tanggal_berakhir)}`

/** A partner's agreements over the years, and their renewal. */
export default function HubinMoUHistoryModal({ mitra, onClose }: Props) {
  const history = useQuery(mitraQueries.agreements(mitra.id))
  // The renewal form is mounted only while this is true, so every opening starts from a blank form
  // with a fresh mutation.
  const [isRenewing, renew] = useState(false)
  // The confirmation tells the user that the agreement on the partner's profile stays as it is;
  // deleting here concerns the history entry alone.
  const remove = useRowAction<MouEntry>(useDeleteAgreement(), ({ mou_nomor }) => ({
    title: 'Hapus riwayat MoU',
    description: `MoU ${mou_nomor} akan dihapus dari riwayat. Data MoU pada profil mitra tidak berubah.`,
    confirmText: 'Hapus',
    style: 'danger',
  }))
  // One mutation serves all rows, so while a document is being made the button of every row shows
  // as loading. An empty start day is passed as undefined, not as an empty string.
  const generate = useWrite(
    (entry: MouEntry) =>
      hubinApi.generateMoUPdf({
        title: `MoU ${mitra.nama}`,
        nomor: entry.mou_nomor,
        tanggal: dayOf(entry.mou_tanggal_mulai) || undefined,
        pihak_kedua_nama: mitra.nama,
        pihak_kedua_alamat: mitra.alamat,
        description: `Kerja sama Praktik Kerja Lapangan, berlaku ${termOf(entry)}.`,
      }),
    [],
    { done: 'Dokumen MoU dibuat dan disimpan di pusat dokumen', failed: 'Gagal membuat dokumen MoU' },
  )
  // Shared by the status column and the card, so that both views show the same badge and link.
  const state = (entry: MouEntry) => (
    <span className="flex items-center gap-2">
      <MouBadge {...entry} /> <MouLink url={entry.mou_url} />
    </span>
  )
  return (
    <Modal title="Riwayat & Perpanjangan Dokumen MoU" description={mitra.nama} size="3xl" onClose={onClose}>
      <Table
        name="Riwayat MoU"
        data={history}
        emptyMessage="Belum ada riwayat MoU"
        columns={[
          { key: 'mou_nomor', label: 'Nomor MoU' },
          { key: '_masa', label: 'Masa Berlaku', render: (_, entry) => termOf(entry) },
          { key: 'mou_status', label: 'Status', render: (_, entry) => state(entry) },
        ]}
        card={(entry) => (
          <>
            <p className="font-medium">{entry.mou_nomor}</p>
            <p className="text-sm text-muted">{termOf(entry)}</p>
            {state(entry)}
          </>
        )}
        actions={(entry) => (
          <RowActions
            name={entry.mou_nomor}
            actions={[
              {
                label: 'Buat Dokumen',
                icon: FileOutput,
                isLoading: generate.isPending,
                onClick: () => generate.mutate(entry),
              },
              { label: 'Hapus', icon: Trash2, isDanger: true, onClick: () => remove.run(entry) },
            ]}
          />
        )}
      />
      <ModalFooter>
        <AppButton onClick={() => renew(true)}>Tambah / Perpanjang MoU</AppButton>
      </ModalFooter>
      {isRenewing && <Renewal mitra={mitra} onClose={() => renew(false)} />}
    </Modal>
  )
}

/**
 * The two overriding keys must follow the spread, since later keys win: they make the number and
 * the end date compulsory, which the spread shape alone does not ask for here. The comparison of
 * the two dates is attached to the object because it needs both fields.
 */
const schema = z
  .object({
    ...agreementShape,
    mou_nomor: agreementShape.mou_nomor.min(1, 'Nomor MoU wajib diisi'),
    mou_tanggal_berakhir: z.string().min(1, 'Tanggal berakhir wajib diisi'),
  })
  .refine(...endsAfterStart)

function Renewal({ mitra, onClose }: Props) {
  const save = useRenewAgreement(mitra)
  const form = useRecordForm({
    schema,
    blank: blankAgreement,
    // The dialog closes on success only. After a failure it stays open with what was typed, and
    // the error reaches FormModal through save, so the user can simply try again.
    save: (typed) => save.mutate(typed, { onSuccess: onClose }),
  })
  return (
    <FormModal title="Tambah / Perpanjang MoU" size="xl" form={form} save={save} onClose={onClose}>
      <p className="col-span-full text-muted">MoU yang berakhir paling akhir menjadi MoU {mitra.nama} yang berlaku.</p>
      <AgreementFields form={form} isRequired />
    </FormModal>
  )
}
