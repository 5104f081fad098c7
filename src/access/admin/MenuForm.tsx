/*
 * Creates a menu entry or edits the one it is given, in a dialog. The record form starts from the
 * entry or from the blank values, checks them against the schema and hands them to the save
 * mutation, which closes the dialog only on success. The menu tree and the permission catalogue
 * supply the choices for parent and capability. Both selects store null for no choice, as the
 * schema expects.
 */
import { useQuery } from '@tanstack/react-query'
import { useWatch } from 'react-hook-form'
import { z } from 'zod'

import { useDebounce } from '@/core/debounce'
import { inList } from '@/core/records'
import { resolveMenuIcon } from '@/navigation/icons/rules'
import { Icon } from '@/ui/controls/Icon'
import { SwitchField } from '@/ui/form/Choice'
import { Field, NumberField, TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import { menuApi } from './api'
import { permissionsQuery } from './queries'
import { flattenMenus, type MenuFields, type MenuItem } from './rules'
import { useSaveMenu } from './writes'

/**
 * `menus` is the nested tree, from which the possible parents are taken. Without `menu` the form
 * creates an entry; with it, its id goes to the save hook and its branch is excluded from the
 * parents.
 */
type Props = { menus: MenuItem[]; menu?: MenuItem; onClose: () => void }

/**
 * Text is trimmed before its length is checked, so a name of spaces alone is refused. Path and
 * icon may be empty, and null in parent_id or capability means that none is chosen.
 */
const schema = z.object({
  name: z.string().trim().min(1, 'Nama menu wajib diisi'),
  path: z.string().trim(),
  icon: z.string().trim(),
  parent_id: z.string().nullable(),
  order: z.number('Urutan wajib diisi'),
  is_active: z.boolean(),
  requires_petugas_active: z.boolean(),
  capability: z.string().nullable(),
})

/**
 * A new entry starts active, at the top level and with order 0, which puts it ahead of entries
 * with higher numbers.
 */
const blank: MenuFields = {
  name: '',
  path: '',
  icon: '',
  parent_id: null,
  order: 0,
  is_active: true,
  requires_petugas_active: false,
  capability: null,
}

export default function MenuForm({ menus, menu, onClose }: Props) {
  const save = useSaveMenu(menu?.id)
  const permissions = useQuery(permissionsQuery())
  // To read the record again, the management tree is fetched and flattened first, because the
  // entry may sit at any depth and a search of the top level alone would miss nested ones.
  const form = useRecordForm({
    schema,
    blank,
    record: menu,
    readAgain: inList(async () => flattenMenus(await menuApi.getMenuTree('management')).map((line) => line.menu)),
    save: (values) => save.mutate(values, { onSuccess: onClose }),
  })
  // Delays only the preview. Typing "BookOpen" with less than 400 ms between keys resolves the
  // icon once, for the full name, instead of for each partial one. The form itself holds the
  // latest text at once, so saving does not wait for this.
  const icon = useDebounce(useWatch({ control: form.control, name: 'icon' }), 400)
  // An entry cannot lie below itself.
  const below = new Set(menu && flattenMenus([menu]).map((line) => line.menu.id))
  // With A holding B, B holding C, and D beside A, editing B leaves A and D to choose from.
  // Choosing C would close a loop and cut the branch off from the tree. For a new entry the
  // excluded set is empty, so the whole tree is on offer. Flattening keeps the depth, which the
  // option labels turn into leading dashes.
  const parents = flattenMenus(menus).filter((line) => !below.has(line.menu.id))

  return (
    <FormModal
      title={menu ? 'Edit Menu' : 'Tambah Menu'}
      form={form}
      save={save}
      failed="Gagal menyimpan menu"
      submitText={menu ? undefined : 'Simpan Menu'}
      onClose={onClose}
    >
      <TextField form={form} name="name" label="Nama Menu" required />
      <TextField form={form} name="path" label="Alamat Halaman" placeholder="/academic/kelas" />
      <Field form={form} name="parent_id" label="Menu Induk">
        {({ value, onChange, ...control }) => (
          <SearchableSelect
            {...control}
            placeholder="Menu utama"
            emptyMessage="Menu tidak ditemukan."
            clearable
            value={value as string | null}
            options={parents.map((line) => ({
              value: line.menu.id,
              label: `${'— '.repeat(line.depth)}${line.menu.name}`,
            }))}
            onValueChange={(id) => onChange(id || null)}
          />
        )}
      </Field>
      <NumberField form={form} name="order" label="Urutan" required hint="Angka terkecil tampil paling atas" />
      <TextField
        form={form}
        name="icon"
        label="Ikon"
        placeholder="BookOpen"
        hint={
          <span className="inline-flex items-center gap-1.5">
            Tampil sebagai <Icon icon={resolveMenuIcon(icon)} size={16} />
          </span>
        }
      />
      <Field
        form={form}
        name="capability"
        label="Izin Jabatan"
        hint="Pemegang jabatan dengan izin ini melihat menu, apa pun role-nya"
      >
        {({ value, onChange, ...control }) => (
          <SearchableSelect
            {...control}
            placeholder="Tanpa izin jabatan"
            emptyMessage="Izin tidak ditemukan."
            clearable
            value={value as string | null}
            options={permissions.data?.map(({ id, description }) => ({ value: id, label: description || id }))}
            isLoading={permissions.isPending}
            isError={permissions.isError}
            refetch={permissions.refetch}
            onValueChange={(id) => onChange(id || null)}
          />
        )}
      </Field>
      <SwitchField form={form} name="is_active" label="Menu aktif" />
      <SwitchField form={form} name="requires_petugas_active" label="Hanya untuk petugas yang sedang bertugas" />
    </FormModal>
  )
}
