/*
 * Shows the homeroom assignments of the selected year as a table, or as cards, and opens every
 * dialog that works on them. A single dialog state decides which one is mounted, so opening one
 * replaces another. Search is applied to the loaded rows here, while showing inactive ones changes
 * the query itself. The table and the export share the search filter. Adding, editing and the
 * decree tools are offered only with canManage.
 */
import { Archive, Copy, Eye, EyeOff, FileCog, Files, School, UserRound } from 'lucide-react'
import { lazy, useState } from 'react'

import { useIsYearKnown, useTahunPelajaranOptions } from '@/academic/periods/queries'
import { useIsPhoneFrame } from '@/core/breakpoints'
import { formatTanggal } from '@/core/dates'
import { useLiveQuery } from '@/core/live'
import { mentions } from '@/core/search'
import { assignmentsQuery } from '@/dashboards/homeroom/queries'
import type { WaliKelasAssignment } from '@/dashboards/homeroom/rules'
import type { ExportColumn } from '@/print/xlsx/export.utils'
import { useExportTool } from '@/print/xlsx/useExportTool'
import { ActiveState } from '@/ui/controls/ActiveState'
import { LabelledSwitch } from '@/ui/controls/LabelledSwitch'
import { AddButton } from '@/ui/data/AddButton'
import { ListTools } from '@/ui/data/ListTools'
import { NoRows } from '@/ui/data/NoRows'
import { RowCard } from '@/ui/data/RowCard'
import { Table, type TableColumn } from '@/ui/data/Table'
import { Badge } from '@/ui/feedback/Badge'
import { OnDemand } from '@/ui/form/OnDemand'
import { Card } from '@/ui/frame/Page'

import { useAssignmentActions } from './assignmentActions'
import { skDataOf } from './rules'

/**
 * The dialogs are split off from the list and loaded when first rendered, so someone who only
 * reads the table does not fetch them.
 */
const CopyAssignments = lazy(() => import('./CopyAssignments'))
const SkWaliKelasArsipModal = lazy(() => import('./SkWaliKelasArsipModal'))
const SkWaliKelasMassalModal = lazy(() => import('./SkWaliKelasMassalModal'))
const SkWaliKelasPreviewModal = lazy(() => import('./SkWaliKelasPreviewModal'))
const SkWaliKelasTemplateModal = lazy(() => import('./SkWaliKelasTemplateModal'))
const WaliKelasForm = lazy(() => import('./WaliKelasForm'))

type Props = {
  selectedTpId?: string
  searchQuery?: string
  canManage: boolean
  /** Where the page lets another year be chosen. */
  onShowYear?: (id: string) => void
}

/**
 * The row matters to two kinds. A form without one adds an assignment, with one it edits it; a
 * decree without one renders nothing.
 */
type Dialog = { kind: 'form' | 'decree' | 'copy' | 'template' | 'bulk' | 'archive'; row?: WaliKelasAssignment }

export function WaliKelasList({ selectedTpId, searchQuery = '', canManage, onShowYear }: Props) {
  const [withInactive, showInactive] = useState(false)
  const [dialog, open] = useState<Dialog>()
  const isPhone = useIsPhoneFrame()
  // An empty year id is turned into undefined before it reaches the query, and reading is held
  // back until useIsYearKnown agrees. Because withInactive is part of the query's arguments,
  // switching it causes a read of its own instead of filtering the rows at hand.
  const assignments = useLiveQuery({
    ...assignmentsQuery({ tahun_pelajaran_id: selectedTpId || undefined, include_inactive: withInactive }),
    enabled: useIsYearKnown(selectedTpId),
  })
  // Undefined while the year options are not there or when no year is selected. The decree dialogs
  // then fall back on what useDecreeSchool knows.
  const year = useTahunPelajaranOptions().rawList.find(({ id }) => id === selectedTpId)
  const tahunPelajaran = year?.tahun
  const close = () => open(undefined)
  const edit = (row: WaliKelasAssignment) => open({ kind: 'form', row })
  const actionsOf = useAssignmentActions(selectedTpId, {
    onEdit: edit,
    onPrint: (row) => open({ kind: 'decree', row }),
  })

  // Used by both the table and the export, so a search for a class, a teacher or an NIP narrows
  // the file just as it narrows the screen.
  const matches = ({ Guru, Kelas }: WaliKelasAssignment) =>
    mentions(searchQuery, Kelas?.nama_kelas, Guru?.nama_guru, Guru?.nip)
  const exportTool = useExportTool({
    // Takes the rows already loaded and reads only if there are none. throwOnError makes a failed
    // read reject, where it would otherwise end as an empty sheet that looks like a year without
    // assignments.
    read: async () =>
      (assignments.data ?? (await assignments.refetch({ throwOnError: true })).data ?? []).filter(matches),
    columns: sheet,
    fileName: 'Penugasan_Wali_Kelas',
    title: `Penugasan Wali Kelas ${tahunPelajaran ?? ''}`.trim(),
  })
  // False without the right to manage, which hides the add button and is also what the empty state
  // receives.
  const onAdd = canManage && (() => open({ kind: 'form' }))
  return (
    <Card>
      <Table
        data={assignments}
        matches={matches}
        name="Penugasan wali kelas"
        columns={columns}
        card={(row) => <AssignmentCard row={row} onEdit={canManage && (() => edit(row))} />}
        actions={canManage && actionsOf}
        toolbarLeft={
          !isPhone && <LabelledSwitch label="Tampilkan yang nonaktif" checked={withInactive} onChange={showInactive} />
        }
        toolbarRight={
          <>
            <ListTools
              tools={[
                canManage && { label: 'SK Massal', icon: Files, onClick: () => open({ kind: 'bulk' }) },
                canManage && { label: 'Template SK', icon: FileCog, onClick: () => open({ kind: 'template' }) },
                canManage && { label: 'Arsip SK', icon: Archive, onClick: () => open({ kind: 'archive' }) },
                canManage && { label: 'Salin dari Tahun Lain', icon: Copy, onClick: () => open({ kind: 'copy' }) },
                exportTool,
                isPhone && {
                  label: withInactive ? 'Sembunyikan yang nonaktif' : 'Tampilkan yang nonaktif',
                  icon: withInactive ? EyeOff : Eye,
                  // On a phone the toolbar switch is not rendered and this entry takes its place.
                  // Both set the same state, so the choice survives a change of frame.
                  onClick: () => showInactive(!withInactive),
                },
              ]}
            />
            {onAdd && <AddButton name="Penugasan" onClick={onAdd} />}
          </>
        }
        emptyMessage={
          searchQuery.trim() ? (
            'Tidak ada kelas atau wali kelas yang cocok.'
          ) : (
            <NoRows name="penugasan wali kelas" icon={School} onAdd={onAdd} />
          )
        }
      />
      <OnDemand>
        {dialog?.kind === 'form' && (
          <WaliKelasForm
            preset={
              dialog.row && {
                id: dialog.row.id,
                is_active: dialog.row.is_active,
                guru_id: dialog.row.Guru?.id ?? '',
                kelas_id: dialog.row.kelas_id ?? '',
              }
            }
            tahunPelajaranId={selectedTpId}
            onSuccess={close}
            onCancel={close}
          />
        )}
        {dialog?.kind === 'copy' && <CopyAssignments targetId={selectedTpId} onCopied={onShowYear} onClose={close} />}
        {dialog?.kind === 'decree' && dialog.row && (
          <SkWaliKelasPreviewModal
            year={year}
            skData={{ ...skDataOf(dialog.row), tahunPelajaran }}
            onTemplate={() => open({ kind: 'template' })}
            onClose={close}
          />
        )}
        {dialog?.kind === 'template' && <SkWaliKelasTemplateModal onClose={close} />}
        {dialog?.kind === 'bulk' && (
          <SkWaliKelasMassalModal year={year} onTemplate={() => open({ kind: 'template' })} onClose={close} />
        )}
        {dialog?.kind === 'archive' && <SkWaliKelasArsipModal onClose={close} />}
      </OnDemand>
    </Card>
  )
}

/**
 * With onEdit false the card is plain text without a button; with a function the whole card opens
 * the form.
 */
function AssignmentCard({ row, onEdit }: { row: WaliKelasAssignment; onEdit: false | (() => void) }) {
  // Tries the class name, then the name of the organisation unit, then the word "Kelas". Empty
  // names are passed over too.
  const kelas = row.Kelas?.nama_kelas || row.StrukturOrganisasi?.nama || 'Kelas'
  const badge = !row.is_active && <Badge>Nonaktif</Badge>
  const teacher = row.Guru?.nama_guru || 'Belum Ditugaskan'
  return onEdit ? (
    <RowCard title={kelas} label={`Edit ${kelas}`} badge={badge} onOpen={onEdit}>
      {teacher}
    </RowCard>
  ) : (
    <div>
      <p className="font-semibold">
        {kelas} {badge}
      </p>
      <p className="text-sm text-muted">{teacher}</p>
    </div>
  )
}

const numeric = (date?: string | null) => formatTanggal(date, { day: 'numeric', month: 'numeric' })
/**
 * Shared by the table column and the exported sheet, so both show a period in the same form.
 */
const periodOf = ({ start_date, end_date }: WaliKelasAssignment) => `${numeric(start_date)} - ${numeric(end_date)}`

/**
 * The prop is renamed to a capital Icon because JSX would take a lowercase tag for an HTML
 * element.
 */
const Named = ({ icon: Icon, name }: { icon: typeof School; name?: string | null }) => (
  <span className="flex items-center gap-2">
    <Icon aria-hidden className="size-4 shrink-0 text-faint" /> {name || '-'}
  </span>
)

/**
 * Kept outside the component, so the table gets the same array on every render.
 */
const columns: TableColumn<WaliKelasAssignment>[] = [
  {
    key: 'Kelas',
    label: 'Kelas',
    sortable: true,
    // The cell value is the whole Kelas object, so sorting needs the name picked out of it; the
    // Guru column does the same.
    sortValue: ({ Kelas }) => Kelas?.nama_kelas,
    render: (kelas) => <Named icon={School} name={kelas?.nama_kelas} />,
  },
  {
    key: 'Guru',
    label: 'Guru',
    sortable: true,
    sortValue: ({ Guru }) => Guru?.nama_guru,
    render: (guru) => <Named icon={UserRound} name={guru?.nama_guru} />,
  },
  { key: '_periode', label: 'Periode', render: (_, row) => periodOf(row) },
  {
    key: 'is_active',
    label: 'Status',
    render: (isActive) => <ActiveState isActive={isActive} />,
  },
]

/**
 * The sheet has an NIP column that the table lacks. Status is written as a word, since the
 * on-screen ActiveState component has no place in a cell.
 */
const sheet: ExportColumn<WaliKelasAssignment>[] = [
  { header: 'Kelas', accessor: ({ Kelas }) => Kelas?.nama_kelas, width: 16 },
  { header: 'Wali Kelas', accessor: ({ Guru }) => Guru?.nama_guru ?? '', width: 36 },
  { header: 'NIP', accessor: ({ Guru }) => Guru?.nip ?? '', width: 22 },
  { header: 'Periode', accessor: periodOf, width: 24 },
  { header: 'Status', accessor: ({ is_active }) => (is_active ? 'Aktif' : 'Nonaktif'), width: 12 },
]
