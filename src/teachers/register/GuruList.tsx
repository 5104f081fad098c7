/*
 * Shows the register as a searchable, sortable, paged table, with actions for one row, for the
 * ticked rows and for the whole list. Filter, page and sorting feed one query, whose rows feed
 * both the table and the ticks. What needs a dialog goes through the single tool state, which
 * GuruTools renders, so opening one tool replaces another. What the user may do arrives as props,
 * and actions not allowed are left out instead of being disabled.
 */
import { Eye, KeyRound, LogIn, Trash2, Users, Wrench } from 'lucide-react'
import { useState } from 'react'

import { useAcademicFilter } from '@/pickers/period/useAcademicFilter'
import { useExportTool } from '@/print/xlsx/useExportTool'
import { guruApi } from '@/teachers/api'
import { guruQueries } from '@/teachers/queries'
import type { Guru } from '@/teachers/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { AddButton } from '@/ui/data/AddButton'
import { importTool, ListTools } from '@/ui/data/ListTools'
import { NoRows } from '@/ui/data/NoRows'
import { RowActions } from '@/ui/data/RowActions'
import { Table } from '@/ui/data/Table'
import { useColumns } from '@/ui/data/useColumns'
import { useListFilter } from '@/ui/data/useListFilter'
import { useSortedPages } from '@/ui/data/useSortedPages'
import { useTickedRows } from '@/ui/data/useTickedRows'
import { Card } from '@/ui/frame/Page'

import { useBulkDeletion, useGuruDeletion, useTakeover } from './guruActions'
import { GuruCard } from './GuruCard'
import { guruColumns } from './GuruColumns'
import { GuruFilters, noFilters } from './GuruFilters'
import { GuruTools, type Tool } from './GuruTools'
import { exportColumns } from './sheets'

type Props = {
  /**
   * Called from a row, from its card and from the tools, so the parent alone decides how a person
   * is opened.
   */
  onView: (guru: Guru) => void
  /**
   * False means not allowed: the button disappears, and the empty table is told the same.
   */
  onAdd: false | (() => void)
  onImport: false | (() => void)
  /** Whether values may be corrected, and people deleted. */
  canChange: boolean
}

export function GuruList({ onView, onAdd, onImport, canChange }: Props) {
  // noFilters brings the starting values of the filters in GuruFilters, and the search text is
  // added here, so one clear covers both.
  const { filter, narrow, clear, isNarrowed, paging } = useListFilter({ search: '', ...noFilters })
  // The school year is kept outside the filter, so choosing another one has to send the list back
  // to page 1 by hand. Otherwise page 3 of one year could be asked of a year that has a single
  // page.
  const year = useAcademicFilter({ enableTp: true, onFilterChange: () => narrow({ page: 1 }) })
  // app is this screen's own three-way choice and is taken out, because the query expects
  // is_app_installed instead.
  const { app, ...rest } = filter
  // ALL becomes undefined, INSTALLED becomes true, and the remaining choice becomes false. Reading
  // waits until the school years are loaded, so that no list is fetched for a year not yet known.
  const { list: people, sorting } = useSortedPages(
    guruQueries,
    {
      ...rest,
      tahun_pelajaran_id: year.values.tahunPelajaranId,
      is_app_installed: app === 'ALL' ? undefined : app === 'INSTALLED',
    },
    { enabled: !year.toolbarProps.isLoadingTp },
  )
  // ticked feeds deletion and the tools, while ticks goes to the table only for those who may
  // change rows.
  const { ticked, keep, ticks } = useTickedRows(people.data?.rows)
  // Undefined means no tool is open. Some tools are plain names such as 'password', others carry
  // their data, such as the people in failed.
  const [tool, openTool] = useState<Tool>()
  const { layout, columnsTool } = useColumns((hasAll) =>
    guruColumns({ canEdit: canChange, hasAll, onNudge: (nudged) => openTool({ nudged }) }),
  )
  const deletion = useGuruDeletion()
  const deleteAll = useBulkDeletion()
  const { takeOver, pendingId } = useTakeover()
  // Reads afresh and without the filter, so the sheet does not depend on what the table shows. At
  // most 1000 records are asked for, so a larger register would need a higher limit.
  const exportTool = useExportTool({
    read: () => guruApi.getAll({ limit: 1000 }),
    columns: exportColumns,
    fileName: 'Laporan_Guru',
    title: 'DAFTAR TENAGA PENDIDIK & KEPENDIDIKAN',
    done: 'Data guru berhasil diekspor.',
  })

  // Of three ticked people with one refusal, failed holds that one: it alone stays ticked, and the
  // tool opens to say why.
  async function deleteSelected() {
    const failed = await deleteAll(ticked)
    // Only a missing result stops here and leaves the ticks alone. An empty array is truthy and
    // goes on, so after a full success keep([]) unticks everybody.
    if (!failed) return
    keep(failed.map(({ id }) => id))
    if (failed.length) openTool({ failed })
  }

  return (
    <Card>
      <Table
        data={people}
        name="Guru"
        {...layout}
        card={(guru) => <GuruCard guru={guru} onOpen={() => onView(guru)} />}
        actions={(guru) => (
          <RowActions
            name={guru.nama_guru}
            buttons={3}
            actions={[
              {
                label: 'Lihat & Kelola Guru',
                hint: 'Lihat & Kelola Profil Guru',
                icon: Eye,
                onClick: () => onView(guru),
                isOnCard: true,
              },
              !!takeOver && {
                label: 'Login sebagai',
                icon: LogIn,
                // Only the row whose session is being taken over shows as busy, unlike deletion,
                // where one pending id marks the button in every row.
                onClick: () => takeOver(guru),
                isLoading: pendingId === guru.id,
              },
              canChange && {
                label: 'Hapus Data Guru',
                icon: Trash2,
                onClick: () => deletion.run(guru),
                isLoading: !!deletion.pendingId,
                isDanger: true,
                isOnCard: true, // phones delete the ticked ones
              },
            ]}
          />
        )}
        {...(canChange && ticks)}
        bulkActions={
          <>
            <AppButton variant="ghost" size="sm" onClick={() => openTool('password')}>
              <KeyRound aria-hidden /> Reset Password
            </AppButton>
            <AppButton variant="remove" size="sm" onClick={() => void deleteSelected()}>
              <Trash2 aria-hidden /> Hapus
            </AppButton>
          </>
        }
        toolbarLeft={
          <>
            <DebouncedSearchInput
              className="lg:w-72"
              placeholder="Cari nama, NIP, atau NUPTK..."
              value={filter.search}
              onChange={(search) => narrow({ search })}
            />
            <GuruFilters filter={filter} narrow={narrow} year={year.toolbarProps} />
          </>
        }
        toolbarRight={
          <>
            <ListTools
              tools={[
                onImport && importTool(onImport),
                exportTool,
                columnsTool,
                canChange && {
                  label: 'Alat Data Guru',
                  caption: 'Alat',
                  icon: Wrench,
                  onClick: () => openTool('pick'),
                },
              ]}
            />
            {onAdd && <AddButton name="Guru" onClick={onAdd} />}
          </>
        }
        emptyMessage={<NoRows name="guru" icon={Users} onClear={isNarrowed && clear} onAdd={onAdd} />}
        {...paging}
        {...sorting}
      />
      <GuruTools tool={tool} selected={ticked} onOpen={openTool} onView={onView} />
    </Card>
  )
}
