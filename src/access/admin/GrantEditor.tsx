/*
 * Edits the rights of a list of holders by laying unsaved ticks over the stored rights. The stored
 * lists come from the caller's query and the ticks from the caller's useTicks, and neither is
 * copied into state here. The merged rows go to the grid, which reports a row's new list back
 * through `update`, and from there it reaches the ticks. The permission catalogue, narrowed by the
 * search, decides which groups the grid shows.
 */
import { useQuery, type UseQueryResult } from '@tanstack/react-query'
import { SearchX } from 'lucide-react'
import { useCallback, useMemo, useState, type ReactNode } from 'react'

import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Notice, Reading } from '@/ui/feedback/Feedback'
import { Card, Toolbar } from '@/ui/frame/Page'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import { anchorOf, PermissionGrid, type GrantRow } from './PermissionGrid'
import { groupPermissionCatalog, searchPermissions, type PermissionActionClass } from './permissions'
import { permissionsQuery } from './queries'
import { SaveBar } from './SaveBar'
import { withTicks, type useTicks } from './ticks'

/** Somebody who can be given rights: a role or a post. */
export type Holder = Omit<GrantRow, 'ticks'>

type Props = {
  /** What the rows are, as the grid's head and a failure name them. */
  name: string
  /**
   * The whole query is needed, not just its data: its state is shown while data is missing, and
   * its refetch serves the retry button.
   */
  holders: UseQueryResult<Holder[]>
  /**
   * Owned by the caller, so unsaved changes survive when this editor is unmounted.
   */
  ticks: ReturnType<typeof useTicks>
  saving: { save: () => void; isSaving: boolean }
  /** What a right is called whose code says no more than its class. */
  bareLabel?: (kind: PermissionActionClass) => string
  /** A row's own button. */
  action?: (id: string) => ReactNode
  /** Narrows the rows. */
  filters?: ReactNode
  actions?: ReactNode
}

/** Who may do what, module by module, with the way to a right and what is not saved yet. */
export function GrantEditor({ name, holders, ticks, saving, bareLabel, action, filters, actions }: Props) {
  const catalog = useQuery(permissionsQuery())
  const [search, setSearch] = useState('')
  // The search narrows the groups but not the rows, so a right that is filtered out of view stays
  // in its holder's list. The jump list is built from the same groups and offers only modules that
  // still have a match.
  const groups = useMemo(
    () => groupPermissionCatalog(searchPermissions(catalog.data ?? [], search)),
    [catalog.data, search],
  )
  const stored = holders.data
  // A holder whose permissions are missing stays without them, so that ticks are not laid over
  // rights that were never read; an empty list is truthy and does get its ticks. The memo does not
  // depend on the search, so typing there leaves the rows array the same.
  const rows = useMemo(
    () =>
      stored?.map((holder) => {
        const rowTicks = ticks.rows.get(holder.id)
        return {
          ...holder,
          permissions: holder.permissions && withTicks(holder.permissions, rowTicks),
          ticks: rowTicks,
        }
      }),
    [stored, ticks.rows],
  )
  // Taken out of `ticks` so that the callback below depends on the function alone, not on the
  // object around it.
  const { set } = ticks
  // Passes the stored list as the base, not the displayed one, which already contains the ticks.
  // If 'a' is stored and the grid reports ['a', 'b'], the call is set(id, ['a'], ['a', 'b']).
  // Using the displayed list would lose the difference from what is saved. A holder that is not
  // found counts as having no rights.
  const update = useCallback(
    (id: string, permissions: string[]) =>
      set(id, stored?.find((holder) => holder.id === id)?.permissions ?? [], permissions),
    [set, stored],
  )
  // The query's result object changes with its state while refetch stays the same, so depending on
  // refetch alone keeps `retry` stable.
  const { refetch } = holders
  const retry = useCallback(() => void refetch(), [refetch])
  // Holders come first, so if both queries lack data only the holders are reported. Data from an
  // earlier read still counts when a later read fails.
  const missing = [holders, catalog].find((query) => !query.data)
  return (
    <div className="grid grid-cols-1 gap-2 lg:gap-3">
      <Card>
        <Toolbar action={actions}>
          <DebouncedSearchInput
            placeholder="Cari izin..."
            aria-label="Cari izin"
            value={search}
            delay={200}
            onChange={setSearch}
          />
          <SearchableSelect
            className="lg:w-64"
            placeholder="Lompat ke modul..."
            emptyMessage="Modul tidak ditemukan."
            value=""
            options={groups.map((group) => ({ value: group.name, label: group.name }))}
            onValueChange={(title) => document.getElementById(anchorOf(title))?.scrollIntoView()}
          />
          {filters}
        </Toolbar>
        {missing && <Reading query={missing} name={missing === holders ? name : 'Daftar izin'} />}
        {!missing && !groups.length && (
          <Notice
            icon={SearchX}
            title="Izin tidak ditemukan"
            text={`Tidak ada izin yang cocok dengan kata kunci "${search}". Coba gunakan kata kunci lain.`}
          />
        )}
        {rows?.length === 0 && <Notice icon={SearchX} title={`${name} tidak ditemukan`} />}
      </Card>
      {rows && rows.length > 0 && (
        <PermissionGrid
          heading={name}
          rows={rows}
          groups={groups}
          bareLabel={bareLabel}
          action={action}
          isSaving={saving.isSaving}
          hasUnsavedChanges={ticks.count > 0}
          onUpdatePermissions={update}
          onSave={saving.save}
          onRetry={retry}
        />
      )}
      <SaveBar count={ticks.count} isSaving={saving.isSaving} onSave={saving.save} onDiscard={ticks.clear} />
    </div>
  )
}
