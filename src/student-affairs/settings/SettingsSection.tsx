/*
 * Shows the catalogues of violations and achievements as tabs, each a searchable table whose
 * entries can be added, changed and deleted. `Entries` takes its words, categories, query and
 * writes from the catalogue object it is given, so one component serves both. It also holds the
 * open dialog and hands the chosen entry to `EntryForm`, which saves through the same catalogue.
 * Another screen may render `Entries` alone with a schema of its own.
 */
import { Pencil, Scale, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { z } from 'zod'

import { useWrite } from '@/core/cache'
import { inList } from '@/core/records'
import { mentions } from '@/core/search'
import { pointsFrom } from '@/student-affairs/points'
import { useRecordRights } from '@/student-affairs/queries'
import { AppButton } from '@/ui/controls/AppButton'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { AddButton } from '@/ui/data/AddButton'
import { NoRows } from '@/ui/data/NoRows'
import { RowActions } from '@/ui/data/RowActions'
import { Table } from '@/ui/data/Table'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { Badge } from '@/ui/feedback/Badge'
import { Notice } from '@/ui/feedback/Feedback'
import { SelectField } from '@/ui/form/Choice'
import { NumberField, TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'
import { Card } from '@/ui/frame/Page'

import { catalogues, type Catalogue, type Entry } from './catalogues'

/**
 * The noun serves as the tab's id and later as the key into `catalogues`, so each noun must equal
 * the key it stands under.
 */
const tabs = Object.values(catalogues).map(({ noun, title }) => ({ id: noun, label: title }))

/** What counts as a violation or an achievement, and for how many points. */
export default function SettingsSection() {
  // The tab is also the `key` of `Entries`, so switching mounts a fresh one. Without that, the
  // search text and an open dialog would carry over to the other catalogue, and `useEntries` would
  // change to a different hook within a living component.
  const [tab, setTab] = useState<keyof typeof catalogues>('pelanggaran')
  return (
    <div className="grid grid-cols-1 gap-2 lg:gap-3">
      <TabSwitcher
        aria-label="Katalog"
        className="max-lg:mx-gutter max-lg:mt-2"
        options={tabs}
        activeTab={tab}
        onChange={setTab}
      />
      <Entries key={tab} catalogue={catalogues[tab]} />
    </div>
  )
}

type Props = { catalogue: Catalogue; schema?: ReturnType<typeof schemaOf> }

/**
 * Without a `schema` the form falls back to `schemaOf`, which asks for at least one point.
 */
export function Entries({ catalogue, schema }: Props) {
  const { noun, title, kind, categories, useEntries } = catalogue
  // Without `manage` the add button, the row actions and the offer to fill an empty catalogue are
  // left out; the table itself stays readable.
  const { manage } = useRecordRights()
  const entries = useEntries()
  const [search, setSearch] = useState('')
  // Undefined means closed, 'new' opens a blank form, and an entry opens the form to change it.
  const [dialog, open] = useState<Entry | 'new'>()
  const seed = useWrite(catalogue.seed, [kind], {
    done: 'Jenis bawaan ditambahkan',
    failed: 'Gagal menambahkan jenis bawaan',
  })
  // Naming `kind` ties the write to this catalogue's records, as for seeding and saving.
  const deletion = useWrite(({ id }: Entry) => catalogue.remove(id), [kind], {
    done: `Jenis ${noun} berhasil dihapus`,
    failed: `Gagal menghapus jenis ${noun}`,
  })
  const remove = useRowAction(deletion, ({ nama }: Entry) => ({
    title: `Hapus ${title}`,
    description: `"${nama}" tidak akan ditawarkan lagi. Catatan siswa yang sudah ada tetap tersimpan.`,
    confirmText: 'Hapus Jenis',
  })).run
  // A code outside the list is shown as it stands, and an empty one as a dash: RINGAN reads
  // "Ringan", while a school's own code appears unchanged.
  const category = (code: string) => (
    <Badge>{categories.find(({ value }) => value === code)?.label ?? (code || '-')}</Badge>
  )
  return (
    <Card>
      <Table
        data={entries}
        name={title}
        matches={({ nama }) => mentions(search, nama)}
        columns={[
          { key: 'nama', label: 'Nama', sortable: true, className: 'whitespace-normal' },
          { key: 'kategori', label: 'Kategori', sortable: true, render: category },
          { key: 'poin', label: 'Poin', sortable: true, align: 'right' },
        ]}
        card={({ nama, kategori, poin }) => (
          <>
            <p className="font-semibold">{nama}</p>
            <p className="text-sm text-muted">
              {category(kategori)} {poin} Poin
            </p>
          </>
        )}
        actions={
          manage &&
          ((entry) => (
            <RowActions
              name={entry.nama}
              actions={[
                { label: 'Ubah', icon: Pencil, onClick: () => open(entry) },
                { label: 'Hapus', icon: Trash2, onClick: () => remove(entry), isDanger: true },
              ]}
            />
          ))
        }
        toolbarLeft={<DebouncedSearchInput placeholder={`Cari jenis ${noun}...`} value={search} onChange={setSearch} />}
        toolbarRight={manage && <AddButton name={title} onClick={() => open('new')} />}
        emptyMessage={
          search ? (
            <NoRows name={`jenis ${noun}`} icon={Scale} onClear={() => setSearch('')} />
          ) : (
            <Notice icon={Scale} title={`Belum ada jenis ${noun}`}>
              {manage && (
                <AppButton variant="outline" isLoading={seed.isPending} onClick={() => seed.mutate(undefined)}>
                  Isi dengan daftar bawaan
                </AppButton>
              )}
            </Notice>
          )
        }
      />
      {dialog && (
        <EntryForm
          schema={schema}
          catalogue={catalogue}
          entry={dialog === 'new' ? undefined : dialog}
          onClose={() => open(undefined)}
        />
      )}
    </Card>
  )
}

/**
 * Built per noun so that the messages name the right catalogue. A name is trimmed before it is
 * measured, so three spaces do not pass as three characters.
 */
function schemaOf(noun: string) {
  const tooFew = `Poin ${noun} minimal 1`
  return z.object({
    nama: z.string().trim().min(3, `Nama ${noun} minimal 3 karakter`),
    kategori: z.string().min(1, `Kategori ${noun} wajib dipilih`),
    poin: pointsFrom(1, tooFew),
  })
}

/**
 * Without an `entry` it creates one; with an entry it changes that one. The number field accepts 0
 * in either catalogue, so it is the schema that decides whether 0 may be saved.
 */
function EntryForm({ catalogue, schema, entry, onClose }: Props & { entry?: Entry; onClose: () => void }) {
  const { noun, title, kind, categories } = catalogue
  const save = useWrite((values: Omit<Entry, 'id'>) => catalogue.save(entry?.id, values), [kind], {
    done: `Jenis ${noun} berhasil disimpan`,
  })
  // Points start as null rather than 0, so a new form shows no figure that could be mistaken for a
  // choice.
  const form = useRecordForm({
    schema: schema ?? schemaOf(noun),
    blank: { nama: '', kategori: '', poin: null as number | null },
    record: entry,
    readAgain: inList(catalogue.read),
    // The dialog closes only on success; after a failure it stays open with what was typed.
    save: (values) => save.mutate(values, { onSuccess: onClose }),
  })
  // A school may have categories of its own.
  const isOwn = !!entry?.kategori && !categories.some(({ value }) => value === entry.kategori)
  // The entry's own category joins the choices for this form only. Without it the select would
  // have no option for the stored value, and changing just the points would not be possible
  // without a matching choice on show.
  const options = isOwn ? [...categories, { value: entry.kategori, label: entry.kategori }] : categories
  return (
    <FormModal title={`${entry ? 'Ubah' : 'Tambah'} ${title}`} size="lg" form={form} save={save} onClose={onClose}>
      <TextField form={form} name="nama" label="Nama" required wide />
      <SelectField
        form={form}
        name="kategori"
        label="Kategori"
        required
        options={options}
        placeholder="Pilih kategori"
      />
      <NumberField form={form} name="poin" label="Poin" required min={0} inputMode="numeric" />
    </FormModal>
  )
}
