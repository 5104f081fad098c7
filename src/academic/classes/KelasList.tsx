/*
 * Lists the classes with search, filters and row actions, working on the whole set in the browser.
 * The filter state from `useListFilter` goes into `matching`, which gives the table a test for
 * each row; changing a filter therefore needs no new request from here. The handlers for editing,
 * deleting and switching come from the parent and pass through to the columns and row buttons.
 */
import type { UseQueryResult } from '@tanstack/react-query'
import { Eye, Pencil, School, Trash2 } from 'lucide-react'
import type { ReactNode } from 'react'

import { useJenjang } from '@/academic/state'
import { mentions } from '@/core/search'
import { JurusanSelect } from '@/pickers/selects'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { SimpleFormField } from '@/ui/controls/FieldFrame'
import { Select } from '@/ui/controls/Select'
import { MoreFilters } from '@/ui/data/MoreFilters'
import { NoRows } from '@/ui/data/NoRows'
import { RowActions } from '@/ui/data/RowActions'
import { Table } from '@/ui/data/Table'
import { useListFilter } from '@/ui/data/useListFilter'
import { Card } from '@/ui/frame/Page'

import { KelasCard, kelasColumns, type KelasActions } from './KelasCells'
import { waliKelas, type Kelas } from './rules'

type Props = KelasActions & {
  kelas: UseQueryResult<Kelas[]>
  isDeleting: boolean
  onView: (kelas: Kelas) => void
  /**
   * False when the user may not add a class; the empty list is told so as well.
   */
  onAdd: false | (() => void)
  /** Buttons above the list. */
  tools: ReactNode
}

/**
 * The value of each filter that lets everything through. The cast widens `state` from the literal
 * "ALL" to every key of `states`.
 */
const noFilter = { search: '', tingkat: 0, jurusanId: '', state: 'ALL' as keyof typeof states }

/** Every class at once, so that sorting and searching reach all of them. */
export function KelasList({ kelas, isDeleting, onView, onAdd, tools, ...actions }: Props) {
  // Read out for the row buttons; `actions` itself stays whole, because the columns need the
  // toggle handler and `togglingId` from it.
  const { canManage, onEdit, onDelete } = actions
  const { tingkatOptions, hasMajors } = useJenjang()
  const { filter, narrow, isNarrowed, clear } = useListFilter(noFilter)
  // The number on the filter button counts major, state and grade but not the search, which has
  // its own visible field; clearing there likewise leaves the search text alone. With grade 10 and
  // state ACTIVE it shows 2. The major's column and filter are both left out for a school without
  // majors.
  return (
    <Card>
      <Table
        data={kelas}
        matches={matching(filter)}
        name="Kelas"
        columns={kelasColumns(actions).filter(({ key }) => hasMajors || key !== 'Jurusan')}
        card={(row) => <KelasCard kelas={row} onView={() => onView(row)} />}
        actions={(row) => (
          <RowActions
            name={row.nama_kelas}
            buttons={3}
            actions={[
              { label: 'Lihat Detail Kelas', icon: Eye, onClick: () => onView(row), isOnCard: true },
              canManage && { label: 'Edit Data Kelas', icon: Pencil, onClick: () => onEdit(row) },
              canManage && {
                label: 'Hapus Data Kelas',
                icon: Trash2,
                // `isDeleting` is one flag for the list, so while a deletion runs the delete
                // action of every row shows as loading.
                onClick: () => onDelete(row),
                isLoading: isDeleting,
                isDanger: true,
              },
            ]}
          />
        )}
        toolbarLeft={
          <>
            <DebouncedSearchInput
              placeholder="Cari kelas atau wali kelas..."
              value={filter.search}
              onChange={(search) => narrow({ search })}
            />
            <MoreFilters
              count={Number(!!filter.jurusanId) + Number(filter.state !== 'ALL') + Number(filter.tingkat !== 0)}
              onClear={() => narrow({ jurusanId: '', state: 'ALL', tingkat: 0 })}
            >
              <SimpleFormField label="Tingkat">
                <Select
                  options={[{ value: 0, label: 'Semua tingkat' }, ...tingkatOptions]}
                  value={filter.tingkat}
                  onChange={(tingkat) => narrow({ tingkat })}
                />
              </SimpleFormField>
              {hasMajors && (
                <SimpleFormField label="Jurusan">
                  <JurusanSelect
                    clearable
                    placeholder="Semua jurusan"
                    value={filter.jurusanId}
                    onValueChange={(jurusanId) => narrow({ jurusanId })}
                  />
                </SimpleFormField>
              )}
              <SimpleFormField label="Keadaan">
                <Select options={stateOptions} value={filter.state} onChange={(state) => narrow({ state })} />
              </SimpleFormField>
            </MoreFilters>
          </>
        }
        toolbarRight={tools}
        emptyMessage={<NoRows name="kelas" icon={School} onClear={isNarrowed && clear} onAdd={onAdd} />}
      />
    </Card>
  )
}

/**
 * Holds the label and the test of each state together, so a new entry here also becomes a choice
 * in the filter and a valid value of its type.
 */
const states = {
  ALL: { label: 'Semua kelas', fits: () => true },
  ACTIVE: { label: 'Aktif', fits: ({ is_active }: Kelas) => is_active },
  INACTIVE: { label: 'Nonaktif', fits: ({ is_active }: Kelas) => !is_active },
  NO_TEACHER: { label: 'Tanpa wali kelas', fits: (kelas: Kelas) => !waliKelas(kelas) },
  EMPTY: { label: 'Tanpa siswa', fits: ({ jumlah_siswa }: Kelas) => !jumlah_siswa },
}
/**
 * Entries keep the order in which they are written above, so "Semua kelas" comes first. The cast
 * is needed because `Object.entries` gives its keys as plain strings.
 */
const stateOptions = Object.entries(states).map(([value, { label }]) => ({
  value: value as keyof typeof states,
  label,
}))

/**
 * Takes the filter first and returns the test for one class; all four conditions must hold. Grade
 * 0 and an empty major switch their condition off. With grade 10 and state EMPTY, a class of grade
 * 10 with 0 students passes, and one with 30 students or in grade 11 does not. The search text is
 * matched against the class name and its teacher together.
 */
const matching =
  ({ search, tingkat, jurusanId, state }: typeof noFilter) =>
  (kelas: Kelas) =>
    mentions(search, `${kelas.nama_kelas} ${waliKelas(kelas) ?? ''}`) &&
    (!tingkat || kelas.tingkat === tingkat) &&
    (!jurusanId || kelas.jurusan_id === jurusanId) &&
    states[state].fits(kelas)
