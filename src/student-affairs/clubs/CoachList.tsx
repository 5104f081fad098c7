/*
 * Lists which teacher coaches which club, and lets those with keepsAll add or remove an
 * assignment. The assignments are read here, while the clubs come from the page and serve only as
 * choices in the dialog for adding. Removing goes through useRowAction, which is given the write
 * and the words of its question.
 */
import { useQuery } from '@tanstack/react-query'
import { Trash2, UserCog } from 'lucide-react'
import { lazy, useState } from 'react'

import type { JenisKegiatan } from '@/student-affairs/activity-types/rules'
import { AddButton } from '@/ui/data/AddButton'
import { NoRows } from '@/ui/data/NoRows'
import { RowActions } from '@/ui/data/RowActions'
import { Table, type TableColumn } from '@/ui/data/Table'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { OnDemand } from '@/ui/form/OnDemand'

import { clubQueries, useClubRights } from './queries'
import type { PembinaEskul } from './rules'
import { activeClubs } from './rules'
import { useRemoveCoach } from './writes'

/**
 * Fetched when first drawn, so a reader who never adds a coach does not load the form.
 */
const PembinaEskulModal = lazy(() => import('./PembinaEskulModal'))

export function CoachList({ clubs }: { clubs: JenisKegiatan[] }) {
  const coaches = useQuery(clubQueries.coaches())
  const { keepsAll } = useClubRights()
  const [isAdding, setAdding] = useState(false)
  // Either a function or false. The one value governs both the button in the toolbar and the one
  // in the empty table, so the two cannot disagree about the right to add.
  const onAdd = keepsAll && (() => setAdding(true))
  // The club's name may be missing from an assignment, and the question then speaks of
  // 'ekstrakurikuler ini'.
  const remove = useRowAction(useRemoveCoach(), ({ nama_guru, eskul_nama }: PembinaEskul) => ({
    title: 'Hapus penugasan pembina?',
    description: `${nama_guru} tidak lagi membina ${eskul_nama ?? 'ekstrakurikuler ini'}.`,
    confirmText: 'Hapus Penugasan',
  }))
  // The table takes the whole query rather than its data. Only active clubs go to the dialog,
  // though the table may still list coaches of others.
  return (
    <>
      <Table
        data={coaches}
        name="Pembina ekstrakurikuler"
        columns={columns}
        card={({ nama_guru, eskul_nama }) => (
          <div>
            <p className="font-medium">{nama_guru}</p>
            <p className="text-sm text-muted">{eskul_nama}</p>
          </div>
        )}
        actions={
          keepsAll &&
          ((coach) => (
            <RowActions
              name={coach.nama_guru}
              actions={[{ label: 'Hapus', icon: Trash2, isDanger: true, onClick: () => remove.run(coach) }]}
            />
          ))
        }
        toolbarRight={onAdd && <AddButton name="Pembina" onClick={onAdd} />}
        emptyMessage={<NoRows name="pembina" icon={UserCog} onAdd={onAdd} />}
      />
      <OnDemand>
        {isAdding && <PembinaEskulModal eskulList={activeClubs(clubs)} onClose={() => setAdding(false)} />}
      </OnDemand>
    </>
  )
}

/**
 * Standing below the component is no trouble, as it is read when the component renders, by which
 * time the module has run. A nip that is null or empty shows as '-'.
 */
const columns: TableColumn<PembinaEskul>[] = [
  { key: 'nama_guru', label: 'Nama Guru', sortable: true },
  { key: 'nip', label: 'NIP', render: (nip) => nip || '-' },
  { key: 'eskul_nama', label: 'Ekstrakurikuler', sortable: true },
]
