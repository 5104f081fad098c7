/*
 * Draws a grid of menu entries against roles, where a tick means that the role sees the entry. The
 * stored state comes from each entry's menuRoles, while unsaved ticks live in the ticks object
 * handed in by the caller and are laid over it only when the table is drawn. A save turns the
 * ticks of an entry into a full set of rights, sends one update per entry as a batch, waits for
 * the menus to be marked as changed and only then settles the ticks. The same card filters the
 * entries and opens the form that adds or edits one.
 */
import { useQuery } from '@tanstack/react-query'
import { Pencil, SearchX } from 'lucide-react'
import { lazy, use, useCallback, useMemo, useState } from 'react'

import { runBatch } from '@/core/bulk'
import { dataChanged } from '@/core/cache'
import { Pages } from '@/core/rights'
import { mentions } from '@/core/search'
import { resolveMenuIcon } from '@/navigation/icons/rules'
import { IconButton } from '@/ui/controls/AppButton'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { AddButton } from '@/ui/data/AddButton'
import { Notice } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'
import { Card, Toolbar } from '@/ui/frame/Page'

import { menuApi } from './api'
import { entryNeeds } from './entryNeeds'
import { permissionsQuery } from './queries'
import { flattenMenus, type MenuItem, type Role } from './rules'
import { SaveBar } from './SaveBar'
import { tellSaved, withTicks, type RowTicks, type useTicks } from './ticks'
import { TickTable } from './TickTable'

const MenuForm = lazy(() => import('./MenuForm'))

type Props = { menus: MenuItem[]; roles: Role[]; ticks: ReturnType<typeof useTicks> }

/**
 * Gives role ids, the same codes the columns use. With can_view true for role a and false for role
 * b the result is ['a'].
 */
const viewers = ({ menuRoles }: MenuItem) => menuRoles.filter(({ can_view }) => can_view).map(({ role_id }) => role_id)

/** The rights of the changed roles. All but the right to see the entry stay as they are. */
const rightsOf = ({ menuRoles }: MenuItem, ticks: RowTicks) =>
  [...ticks].map(([role_id, can_view]) => {
    // A role without a record on this entry gets false for the other three rights, so a first tick
    // sends can_view true and nothing more.
    const known = menuRoles.find((right) => right.role_id === role_id)
    const { can_create = false, can_update = false, can_delete = false } = known ?? {}
    return { role_id, can_view, can_create, can_update, can_delete }
  })

/** Which role sees which menu entry, in every school. */
export default function MenuPermissionMatrix({ menus, roles, ticks }: Props) {
  const [search, setSearch] = useState('')
  // Undefined keeps the form closed, an empty object opens it for a new entry, and one with a menu
  // opens it for editing.
  const [form, setForm] = useState<{ menu?: MenuItem }>()
  const [isSaving, setSaving] = useState(false)
  // A Map keeps the order of insertion, so the rows follow flattenMenus while change, edit and
  // save can look an entry up by its id.
  const all = useMemo(() => new Map(flattenMenus(menus).map((line) => [line.menu.id, line])), [menus])
  const columns = useMemo(
    () => roles.map(({ id, name, description }) => ({ id, title: name, code: id, hint: description ?? name })),
    [roles],
  )
  const pages = use(Pages)
  const { data: catalog } = useQuery(permissionsQuery())
  // Worked out over all entries, not just those found by the search, and with an empty catalog
  // until the permissions have been read.
  const needs = useMemo(
    () =>
      entryNeeds(
        [...all.values()].map(({ menu }) => menu),
        pages,
        roles,
        catalog ?? [],
      ),
    [all, pages, roles, catalog],
  )
  const rows = useMemo(() => {
    return [...all.values()]
      .filter(({ menu }) => mentions(search, `${menu.name} ${menu.path}`))
      .map(({ menu, depth }) => ({
        id: menu.id,
        name: menu.is_active ? menu.name : `${menu.name} (nonaktif)`,
        note: menu.path,
        // In capitals a name would be taken for that of an icon, and the whole set loaded to look for it.
        icon: resolveMenuIcon(menu.icon || menu.name.toLowerCase()),
        depth,
        stored: viewers(menu),
        needs: needs.get(menu.id),
      }))
  }, [all, needs, search])
  // Taken out of ticks so that change depends on this function alone and stays the same when only
  // the object around it is new.
  const { set } = ticks
  const change = useCallback(
    (id: string, codes: string[]) => {
      // The stored viewers go along with the new codes, read from the entry and not from the row,
      // whose codes already include unsaved ticks.
      const line = all.get(id)
      if (line) set(id, viewers(line.menu), codes)
    },
    [all, set],
  )
  const edit = useCallback(
    (id: string) => (
      <IconButton
        small
        label={`Ubah menu ${all.get(id)?.menu.name}`}
        icon={Pencil}
        onClick={() => setForm({ menu: all.get(id)?.menu })}
      />
    ),
    [all],
  )

  async function save() {
    const changed = [...ticks.rows]
    // An entry that has left the menu list has no rights to build a request from. Its ticks are
    // not sent, but they are still settled with the rest. The filter is also what the non-null
    // assertion in the batch relies on.
    const known = changed.filter(([id]) => all.has(id))
    if (!changed.length || isSaving) return
    setSaving(true)
    const sent = await runBatch(known, ([id, rowTicks]) =>
      menuApi.updateMenuPermission(id, rightsOf(all.get(id)!.menu, rowTicks)),
    )
    // What failed is lost as well: the grid then shows what the server holds.
    await dataChanged('menus')
    // Hands over the snapshot taken when the save began, since the grid can still be ticked while
    // the requests run.
    ticks.settle(changed)
    tellSaved(sent, `Berhasil menyimpan perubahan pada ${sent.done.length} menu`)
    setSaving(false)
  }

  return (
    <>
      <Card>
        <Toolbar action={<AddButton name="Menu" onClick={() => setForm({})} />}>
          <DebouncedSearchInput
            placeholder="Cari menu..."
            aria-label="Cari menu"
            delay={200}
            value={search}
            onChange={setSearch}
          />
        </Toolbar>
        {rows.length ? (
          <TickTable
            heading="Menu"
            columns={columns}
            rows={rows.map(({ stored, ...row }) => {
              // The stored codes are kept out of the table's row, which gets them with the unsaved
              // ticks applied, and the ticks themselves beside them.
              const rowTicks = ticks.rows.get(row.id)
              return { ...row, codes: withTicks(stored, rowTicks), ticks: rowTicks }
            })}
            onChange={change}
            action={edit}
          />
        ) : (
          <Notice icon={SearchX} title={search ? 'Menu tidak ditemukan' : 'Belum ada menu'} />
        )}
      </Card>
      <SaveBar count={ticks.count} isSaving={isSaving} onSave={() => void save()} onDiscard={ticks.clear} />
      <OnDemand>{form && <MenuForm {...form} menus={menus} onClose={() => setForm(undefined)} />}</OnDemand>
    </>
  )
}
