/*
 * Shows the cadet committee as a chart or a table, both from the same query sorted by role, and
 * opens the dialogs that change it. Adding, editing and filling a free seat all go through one
 * form state, which both opens the assignment dialog and carries its starting values. Removal
 * takes a separate path that asks for confirmation first. Without the right to manage, the table
 * gets no actions or add button and the chart no onAdd.
 */
import { useQuery } from '@tanstack/react-query'
import { Pencil, Trash2 } from 'lucide-react'
import { lazy, useState } from 'react'

import { useTahunPelajaranOptions } from '@/academic/periods/queries'
import { AddButton } from '@/ui/data/AddButton'
import { RowActions } from '@/ui/data/RowActions'
import { Table, type TableColumn } from '@/ui/data/Table'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { Reading } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'
import { Card } from '@/ui/frame/Page'

import { KEPANITIAAN_ROLES, roleOf, titleOf, type KepanitiaanAssignment, type KepanitiaanRole } from './committee'
import { CommitteeChart } from './CommitteeChart'
import { cadetQueries, useCadetRights } from './queries'
import { useReleaseFromCommittee } from './writes'

/**
 * Declared outside the component so that its identity stays the same between renders; the module
 * is fetched when the dialog is first rendered.
 */
const KepanitiaanAssignModal = lazy(() => import('./KepanitiaanAssignModal'))

/**
 * The search is by object identity, so roleOf has to return the very entry of KEPANITIAAN_ROLES. A
 * copy would give -1 and sort its member to the front.
 */
const placeOf = (member: KepanitiaanAssignment) => KEPANITIAAN_ROLES.indexOf(roleOf(member))
/**
 * toSorted works on a copy, which matters because the input is the query's cached list. The sort
 * is stable, so members with the same role keep the order in which they were read.
 */
const byRole = (members: KepanitiaanAssignment[]) => members.toSorted((a, b) => placeOf(a) - placeOf(b))

/**
 * tahunPelajaranId serves only to decide on the warning; it doesn't select a committee.
 */
type Props = { view: 'chart' | 'table'; tahunPelajaranId?: string }

export default function KetarunaanKepanitiaanTab({ view, tahunPelajaranId }: Props) {
  const { activeYear } = useTahunPelajaranOptions()
  // Because byRole is defined once at module level, the query can reuse the sorted result instead
  // of sorting again on each render.
  const committee = useQuery({ ...cadetQueries.committee(), select: byRole })
  const may = useCadetRights()
  // Undefined means closed, and an empty object means open with nothing filled in. The test below
  // relies on an empty object being truthy. Going back to undefined unmounts the dialog, so the
  // next opening starts from its own values.
  const [form, open] = useState<{ initialData?: KepanitiaanAssignment; initialRole?: KepanitiaanRole }>()
  // The texts are made from the member that run receives, so the question names the person and the
  // title about to be lost.
  const release = useRowAction(useReleaseFromCommittee(), (member: KepanitiaanAssignment) => ({
    title: 'Hapus penugasan panitia?',
    description: `${member.nama_guru} tidak lagi menjadi ${titleOf(member)}, dan kehilangan akses ke Dashboard Ketarunaan.`,
    confirmText: 'Hapus Penugasan',
  }))
  // The warning needs both years to be known and different, so it doesn't flash up while the
  // active year is still being read. In the chart view, Reading stands in until there is data; the
  // table is handed the query itself.
  return (
    <Card>
      {/* The school keeps one committee, and whoever is replaced loses the post at once. */}
      {!!tahunPelajaranId && !!activeYear && tahunPelajaranId !== activeYear.id && (
        <AppAlert variant="warning" size="sm">
          Ini panitia yang bertugas sekarang, bukan panitia tahun pelajaran yang dipilih. Perubahan langsung berlaku.
        </AppAlert>
      )}
      {view === 'table' ? (
        <Table
          data={committee}
          name="Panitia ketarunaan"
          columns={columns}
          card={(member) => (
            <div>
              <p className="font-medium">{member.nama_guru}</p>
              <p className="text-sm text-muted">{titleOf(member)}</p>
            </div>
          )}
          actions={
            may.manage &&
            ((member) => (
              <RowActions
                name={member.nama_guru}
                actions={[
                  { label: 'Ubah', icon: Pencil, onClick: () => open({ initialData: member }) },
                  { label: 'Hapus', icon: Trash2, isDanger: true, onClick: () => release.run(member) },
                ]}
              />
            ))
          }
          toolbarLeft={<h2 className="font-semibold">Panitia Ketarunaan</h2>}
          toolbarRight={may.manage && <AddButton name="Panitia" onClick={() => open({})} />}
          emptyMessage="Belum ada guru yang diploting."
        />
      ) : committee.data ? (
        <CommitteeChart
          members={committee.data}
          onAdd={may.manage ? (initialRole) => open({ initialRole }) : undefined}
        />
      ) : (
        <Reading query={committee} name="Panitia ketarunaan" />
      )}
      <OnDemand>{form && <KepanitiaanAssignModal {...form} onClose={() => open(undefined)} />}</OnDemand>
    </Card>
  )
}

/**
 * The keys starting with an underscore are not read as fields: their render functions ignore the
 * value and work from the whole member. A missing or empty nip shows as a dash.
 */
const columns: TableColumn<KepanitiaanAssignment>[] = [
  { key: 'nama_guru', label: 'Nama Guru', sortable: true },
  { key: 'nip', label: 'NIP', render: (nip) => nip || '-' },
  { key: '_role', label: 'Peran', render: (_, member) => roleOf(member).label },
  { key: '_title', label: 'Jabatan di Dokumen', render: (_, member) => titleOf(member) },
]
