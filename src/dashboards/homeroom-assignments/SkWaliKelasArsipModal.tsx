/*
 * Lists the archived decrees with a search, and lets each be opened for reprinting or deleted.
 * Opening a row fetches its full entry through a mutation, whose result doubles as the state of
 * the reprint dialog: data opens it, and a reset closes it. The reprint adds today's letterhead to
 * the stored pages.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { Printer, Trash2 } from 'lucide-react'
import { useState } from 'react'

import { formatTanggalJam } from '@/core/dates'
import { errorText } from '@/core/request'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Table, type TableColumn } from '@/ui/data/Table'
import { Modal } from '@/ui/dialog/Modal'
import { Badge } from '@/ui/feedback/Badge'
import { OnDemand } from '@/ui/form/OnDemand'

import { skArsipApi } from './api'
import { DecreeDesk } from './DecreeDesk'
import { skArsipQuery } from './queries'
import { pagesIn, withLetterhead, type SkArsip } from './rules'
import { useDecreeSchool } from './useDecreeSchool'
import { useDeleteArsip } from './writes'

type Props = { onClose: () => void }

/** The decrees that were issued. Printing one again adds no entry. */
export default function SkWaliKelasArsipModal({ onClose }: Props) {
  const [search, setSearch] = useState('')
  // The search text is part of the query, so the total in the badge counts the matches, not the
  // whole archive.
  const archive = useQuery(skArsipQuery(search))
  const deletion = useDeleteArsip()
  // A mutation rather than a query because it runs on a click and can be reset. If the answer is
  // null or undefined, the row from the list is opened instead.
  const opening = useMutation({
    mutationFn: async (row: SkArsip) => (await skArsipApi.getArsipById(row.id)) ?? row,
    onError: (error) => window.alert(`Gagal memuat arsip: ${errorText(error, 'Error')}`),
  })

  // Asks first, naming the teacher, and stops there if the user declines. A failed deletion is
  // reported in an alert.
  function remove({ id, nama_guru }: SkArsip) {
    if (!window.confirm(`Hapus arsip SK untuk ${nama_guru}?`)) return
    deletion.mutate(id, { onError: (error) => window.alert(`Gagal menghapus arsip: ${errorText(error, 'Error')}`) })
  }
  // Used by both the table's column and the card for small screens. The spinner appears only on
  // the row being opened, as `variables` holds the row last passed to `mutate`, whereas a running
  // deletion disables the delete button of every row.
  const buttons = (row: SkArsip) => (
    <div className="flex items-center gap-1 sm:justify-end">
      <AppButton
        variant="outline"
        size="sm"
        isLoading={opening.isPending && opening.variables === row}
        onClick={() => opening.mutate(row)}
      >
        <Printer aria-hidden /> Preview / Cetak
      </AppButton>
      <IconButton
        small
        variant="remove"
        label="Hapus Arsip"
        icon={Trash2}
        disabled={deletion.isPending}
        onClick={() => remove(row)}
      />
    </div>
  )
  // During the first load the table is given an empty list instead of the query, so it shows the
  // loading text passed as `emptyMessage`. Afterwards it receives the query itself.
  return (
    <>
      <Modal title="📁 Arsip SK Wali Kelas yang Pernah Dicetak" size="5xl" contentClassName="px-0" onClose={onClose}>
        <Table
          data={archive.isLoading ? [] : archive}
          name="Arsip SK"
          columns={[...columns, { key: 'actions', label: 'Aksi', align: 'right', render: (_, row) => buttons(row) }]}
          card={(row) => (
            <div className="grid gap-1">
              <Holder row={row} />
              <p className="text-sm text-muted">
                {[row.nomor_sk, row.tahun_pelajaran, formatTanggalJam(row.created_at)].filter(Boolean).join(' • ')}
              </p>
              {buttons(row)}
            </div>
          )}
          toolbarLeft={
            <>
              <DebouncedSearchInput
                placeholder="Cari nama guru, kelas, atau nomor SK..."
                value={search}
                onChange={setSearch}
              />
              {archive.data && <Badge>Total {archive.data.length} Arsip</Badge>}
            </>
          }
          emptyMessage={archive.isLoading ? 'Memuat arsip SK...' : 'Belum ada arsip SK Wali Kelas yang dicetak.'}
        />
      </Modal>
      <OnDemand>{opening.data && <Reprint entry={opening.data} onClose={opening.reset} />}</OnDemand>
    </>
  )
}

/**
 * Passes no `onIssue` to the desk, which is why a reprint leaves the archive as it was.
 */
function Reprint({ entry, onClose }: { entry: SkArsip; onClose: () => void }) {
  const { letterhead, isLoading } = useDecreeSchool()
  // May come out empty, in which case a single page saying there is no content takes its place,
  // without a letterhead.
  const pages = pagesIn(entry.halaman_html)
  // Waits for the letterhead, so a decree cannot be printed before it is known.
  if (isLoading) return null
  return (
    <DecreeDesk
      title={`Arsip SK Wali Kelas - ${entry.nama_guru} (${entry.nama_kelas})`}
      documentTitle={`SK Wali Kelas - ${entry.nama_guru}`}
      printButtonText="Cetak Ulang (PDF)"
      // Those of a package are archived without their letterhead.
      pages={
        pages.length
          ? withLetterhead(pages, letterhead)
          : [{ label: 'SK Wali Kelas', html: '<p>Tidak ada konten halaman</p>' }]
      }
      onClose={onClose}
    />
  )
}

/**
 * Shared by the first column and the card, so both name the teacher and the class alike.
 */
const Holder = ({ row }: { row: SkArsip }) => (
  <div>
    <p className="font-medium">{row.nama_guru}</p>
    <p className="text-sm font-normal text-muted">Kelas: {row.nama_kelas}</p>
  </div>
)

/**
 * Outside the component because these columns depend on nothing but the row. The actions column is
 * appended during rendering, since its buttons need the mutations.
 */
const columns: TableColumn<SkArsip>[] = [
  { key: 'nama_guru', label: 'Guru & Kelas', render: (_, row) => <Holder row={row} /> },
  { key: 'nomor_sk', label: 'Nomor SK', render: (number) => number || '-' },
  { key: 'tahun_pelajaran', label: 'Tahun Pelajaran' },
  { key: 'created_at', label: 'Tanggal Cetak', render: (at) => formatTanggalJam(at) },
]
