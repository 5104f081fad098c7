/*
 * Joins the query for the posts, the search and the saving into one GrantEditor, and adds a dialog
 * for distributing permissions. Both the editor and the dialog work on the same cached posts, but
 * only the editor's list is narrowed by the search. Unsaved changes live in the ticks the parent
 * owns: the editor and the saving use them, and the dialog is told which posts have some.
 */
import { useQuery } from '@tanstack/react-query'
import { Share2 } from 'lucide-react'
import { useCallback, useState, type ReactNode } from 'react'

import { strukturApi } from '@/academic/organisation/api'
import { AppButton } from '@/ui/controls/AppButton'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'

import { DistributePermissions } from './DistributePermissions'
import { GrantEditor } from './GrantEditor'
import { isNamed } from './rules'
import { strukturGrantsKey, strukturGrantsQuery, useSchoolOf, type StrukturGrants } from './strukturGrants'
import type { useTicks } from './ticks'
import { useSaveGrants } from './useSaveGrants'

type Props = {
  ticks: ReturnType<typeof useTicks>
  /** The school whose posts are shown. */
  tenantId?: string
  /** Reaches every school: only for the platform's administrator. */
  canDistribute?: boolean
  /** Chooses the school. */
  filters?: ReactNode
}

/**
 * Keeps the first character and lowers the rest: 'READ' becomes 'Global Read'.
 */
const bareLabel = (kind: string) => `Global ${kind.charAt(0)}${kind.slice(1).toLowerCase()}`

/** What the holders of each post may do beyond their role. */
export function StrukturPermissionMatrix({ ticks, tenantId, canDistribute, filters }: Props) {
  const [search, setSearch] = useState('')
  const [isDistributing, setDistributing] = useState(false)
  // Used twice below with the same key, so both observers share one cache entry and differ only in
  // what they select from it.
  const query = strukturGrantsQuery(tenantId)
  const units = useQuery(query)
  const schoolOf = useSchoolOf(tenantId)
  // Memoized because the query runs select again when the function changes. A new search text
  // therefore filters the cached posts anew without a request of its own.
  const toHolders = useCallback(
    (all: StrukturGrants[]) =>
      all.filter(isNamed(search)).map((unit) => ({
        id: unit.id,
        name: unit.nama,
        note: unit.kode,
        school: schoolOf(unit),
        permissions: unit.permissions,
      })),
    [search, schoolOf],
  )
  const holders = useQuery({ ...query, select: toHolders })
  const saving = useSaveGrants({
    ticks,
    queryKey: strukturGrantsKey,
    read: (id) => strukturApi.getUnitPermissions(id),
    write: (id, permissions) => strukturApi.updateUnitPermissions(id, permissions),
    name: 'struktur',
  })
  // The dialog is mounted only while open, so it starts afresh each time. It gets the unfiltered
  // posts: a search in the editor doesn't hide any from it.
  return (
    <>
      <GrantEditor
        name="Struktur Organisasi"
        holders={holders}
        ticks={ticks}
        saving={saving}
        bareLabel={bareLabel}
        filters={
          <>
            <DebouncedSearchInput
              id="search-struktur"
              placeholder="Cari jabatan..."
              aria-label="Cari jabatan"
              value={search}
              delay={200}
              onChange={setSearch}
            />
            {filters}
          </>
        }
        actions={
          canDistribute && (
            <AppButton variant="outline" onClick={() => setDistributing(true)}>
              <Share2 aria-hidden /> Distribusi Permission
            </AppButton>
          )
        }
      />
      {isDistributing && (
        <DistributePermissions
          units={units.data ?? []}
          schoolOf={schoolOf}
          changed={ticks.rows}
          onClose={() => setDistributing(false)}
        />
      )}
    </>
  )
}
