/*
 * Draws a grid of posts against the menu entries of one chosen group, where a ticked cell gives
 * the post that entry's capability code. The posts come from a query; new ticks don't touch it but
 * gather in the ticks object the parent hands in, and the rows show the queried codes with those
 * ticks laid over them. The save bar writes the gathered ticks or clears them. The share button in
 * a row distributes that post's permissions after a confirmation, and is refused while the post
 * has unsaved ticks.
 */
import { useQuery } from '@tanstack/react-query'
import { SearchX, Share2 } from 'lucide-react'
import { useCallback, useMemo, useState } from 'react'
import toast from 'react-hot-toast'

import { strukturApi } from '@/academic/organisation/api'
import { errorText } from '@/core/request'
import { toastWarning } from '@/core/toasts'
import { IconButton } from '@/ui/controls/AppButton'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Select } from '@/ui/controls/Select'
import { useConfirm } from '@/ui/dialog/Confirm'
import { Notice, Reading } from '@/ui/feedback/Feedback'
import { Card, Toolbar } from '@/ui/frame/Page'

import { flattenMenus, isNamed, type MenuItem } from './rules'
import { SaveBar } from './SaveBar'
import { strukturGrantsKey, strukturGrantsQuery, useSchoolOf, type StrukturGrants } from './strukturGrants'
import { unsavedFirst, withTicks, type useTicks } from './ticks'
import { TickTable } from './TickTable'
import { useSaveGrants } from './useSaveGrants'
import { useDistribute } from './writes'

type Props = { menus: MenuItem[]; tenantId?: string; ticks: ReturnType<typeof useTicks> }

/** Which post sees which menu entry: a tick grants the right that the entry is mapped to. */
export default function StrukturMenuMatrix({ menus, tenantId, ticks }: Props) {
  const [search, setSearch] = useState('')
  // Only the first render reads this from menus; later changes to menus leave the choice as it is.
  // Without any menus it matches nothing and the grid has no columns.
  const [group, setGroup] = useState(menus[0]?.id ?? '')
  const units = useQuery(strukturGrantsQuery(tenantId))
  const schoolOf = useSchoolOf(tenantId)
  const saving = useSaveGrants({
    ticks,
    queryKey: strukturGrantsKey,
    read: (id) => strukturApi.getUnitPermissions(id),
    write: (id, permissions) => strukturApi.updateUnitPermissions(id, permissions),
    name: 'struktur',
  })
  // An entry that has children but no capability is a mere heading and is left out. A leaf without
  // a capability stays, so that its column shows there is nothing to grant. A heading with one
  // mapped and one unmapped leaf thus gives two columns, the second filled with dashes.
  const columns = useMemo(
    () =>
      flattenMenus(menus.filter(({ id }) => id === group))
        .filter(({ menu }) => menu.capability || !menu.children.length)
        .map(({ menu }) => ({
          id: menu.id,
          title: menu.name,
          code: menu.capability,
          hint: menu.capability ?? 'Menu ini tidak memiliki izin jabatan',
        })),
    [menus, group],
  )
  const { data, refetch } = units
  const { set, rows: changed } = ticks
  // Hands over the saved codes beside the new ones. They are looked up in data and not in the
  // drawn rows, because the rows already have the unsaved ticks mixed in.
  const change = useCallback(
    (id: string, codes: string[]) => set(id, data?.find((unit) => unit.id === id)?.permissions ?? [], codes),
    [set, data],
  )
  const distribute = useDistribution(changed)
  // Drops the promise, and takes no argument, so a click event can't end up as refetch options.
  const retry = useCallback(() => void refetch(), [refetch])
  // Kept stable between renders because the table's rows are memoized and would otherwise all be
  // drawn again.
  const action = useCallback(
    (id: string) => {
      const unit = data?.find((one) => one.id === id)
      return (
        unit && (
          <IconButton
            small
            label={`Distribusikan izin ${unit.nama}`}
            icon={Share2}
            onClick={() => void distribute(unit)}
          />
        )
      )
    },
    [data, distribute],
  )
  // Stays undefined until the posts are read, which shows the reading state; an empty list means
  // that the search matched no post. Permissions that are unknown stay undefined instead of
  // becoming an empty list, since the table locks a row without codes.
  const rows = data?.filter(isNamed(search)).map((unit) => {
    const { id, nama, permissions } = unit
    const rowTicks = changed.get(id)
    return {
      id,
      name: nama,
      note: unit.kode,
      school: schoolOf(unit),
      codes: permissions && withTicks(permissions, rowTicks),
      ticks: rowTicks,
    }
  })
  return (
    <>
      <Card>
        <Toolbar action={null}>
          <div className="w-56 max-lg:w-full">
            <Select
              aria-label="Kelompok menu"
              options={menus.map(({ id, name }) => ({ value: id, label: name }))}
              value={group}
              onChange={setGroup}
            />
          </div>
          <DebouncedSearchInput
            placeholder="Cari jabatan..."
            aria-label="Cari jabatan"
            delay={200}
            value={search}
            onChange={setSearch}
          />
        </Toolbar>
        {!rows && <Reading query={units} name="Struktur organisasi" />}
        {rows?.length === 0 && <Notice icon={SearchX} title="Jabatan tidak ditemukan" />}
        {rows && rows.length > 0 && (
          <TickTable
            heading="Struktur Organisasi"
            columns={columns}
            rows={rows}
            onChange={change}
            action={action}
            onRetry={retry}
          />
        )}
      </Card>
      <SaveBar count={ticks.count} isSaving={saving.isSaving} onSave={saving.save} onDiscard={ticks.clear} />
    </>
  )
}

function useDistribution(changed: ReadonlyMap<string, unknown>) {
  const confirm = useConfirm()
  const { mutateAsync } = useDistribute()
  return useCallback(
    async (unit: StrukturGrants) => {
      // Stops before the question is asked, as the ticks on screen are not yet part of the saved
      // permissions.
      if (changed.has(unit.id)) return toastWarning(unsavedFirst)
      const agreed = await confirm({
        title: `Distribusikan izin ${unit.nama}`,
        description:
          'Apakah Anda yakin ingin mendistribusikan permission struktur ini ke SEMUA sekolah? Aksi ini akan menimpa permission struktur dengan kode yang sama di tenant lain.',
        confirmText: 'Distribusikan',
        style: 'warning',
        // Stays in front until the answer is there: one distribution at a time.
        withProgress: true,
        progressLabel: 'Mendistribusikan izin...',
      })
      if (!agreed) return undefined
      // A failure ends in a toast here and is not thrown on, so the line below runs either way and
      // the dialog doesn't stay in its progress state.
      await mutateAsync(unit).catch((error: unknown) =>
        toast.error(errorText(error, 'Gagal mendistribusikan permission')),
      )
      return confirm.setLoading(false)
    },
    [changed, confirm, mutateAsync],
  )
}
