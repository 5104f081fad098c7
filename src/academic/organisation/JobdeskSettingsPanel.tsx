/*
 * Edits a description and a list of tasks for each main role or additional position of a school.
 * The panel holds the kind, the school and every unsaved draft, while `Entries` reads the list,
 * picks one entry and saves it, and `Tasks` only reports changed lists upwards. An edit never
 * touches the read data: it puts a draft over it, which lasts until it is discarded or its save
 * succeeds. Platform staff must choose a school before anything is listed; others work without a
 * school id.
 */
import { useQuery } from '@tanstack/react-query'
import clsx from 'clsx'
import { ArrowDown, ArrowUp, ListChecks, Plus, School, Trash2 } from 'lucide-react'
import { useState, type Dispatch, type SetStateAction } from 'react'

import { tenantOptionsQuery } from '@/access/admin/queries'
import { useAuth } from '@/core/auth'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { Textarea } from '@/ui/controls/AppInput'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Select } from '@/ui/controls/Select'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { useUnsaved } from '@/ui/dialog/Unsaved'
import { Notice, Reading } from '@/ui/feedback/Feedback'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import { jobdeskQueries } from './queries'
import type { JobdeskEntry } from './rules'
import { useSaveJobdesk } from './writes'

/**
 * `as const` keeps the ids as literal types, from which `Mode` is derived. The code below tests
 * only for 'role', so a third id would be treated as a position.
 */
const modes = [
  { id: 'role', label: 'Peran Utama' },
  { id: 'position', label: 'Jabatan Tambahan' },
] as const

type Mode = (typeof modes)[number]['id']
/**
 * `description` is a plain string because it feeds a text field. A missing one is '' here and
 * turns into null only when it is saved.
 */
type Draft = { description: string; tasks: string[] }
/**
 * Keyed by kind, school and entry, as `keyOf` in `Entries` builds it. An undefined value means
 * that the draft was discarded or saved; the key itself stays behind.
 */
type Drafts = Record<string, Draft | undefined>

/** Where a school words what the holders of its roles and positions are to do. */
export default function JobdeskSettingsPanel() {
  const { isPlatformStaff } = useAuth()
  const [mode, setMode] = useState<Mode>('role')
  // An empty string means that no school is chosen. It is handed on as undefined.
  const [school, setSchool] = useState('')
  // What was typed waits while another entry, kind or school is looked at.
  const [drafts, setDrafts] = useState<Drafts>({})
  // Looks at the values, not the keys, since finished drafts leave their key with undefined: { a:
  // undefined } is nothing unsaved, { a: {…} } is. A text typed back to its stored wording still
  // counts, as its draft is still there.
  useUnsaved(Object.values(drafts).some(Boolean))
  // The list of schools is read for platform staff only, as nobody else is shown the picker.
  const tenants = useQuery({ ...tenantOptionsQuery(), enabled: isPlatformStaff })
  // The `key` on `Entries` mounts it afresh for another kind or school, so that the chosen entry
  // does not carry over to a list it is not part of. The drafts live up here and survive that.
  return (
    <section className="card">
      <div className="flex flex-wrap items-center gap-2 border-b px-gutter py-2.5 lg:px-2.5">
        <TabSwitcher aria-label="Jenis jobdesk" options={modes} value={mode} onChange={setMode} />
        {isPlatformStaff && (
          <SearchableSelect
            aria-label="Sekolah"
            className="max-w-full sm:w-72"
            placeholder="Pilih sekolah..."
            emptyMessage="Tidak ada yang cocok."
            options={(tenants.data ?? []).map(({ id, name }) => ({ value: id, label: name }))}
            isLoading={tenants.isLoading}
            isError={tenants.isError}
            refetch={tenants.refetch}
            value={school}
            onValueChange={setSchool}
          />
        )}
      </div>
      {isPlatformStaff && !school ? (
        <Notice icon={School} title="Pilih sekolah" text="Jobdesk ditulis untuk setiap sekolah." />
      ) : (
        <Entries
          key={`${mode} ${school}`}
          mode={mode}
          tenantId={school || undefined}
          drafts={drafts}
          setDrafts={setDrafts}
        />
      )}
    </section>
  )
}

/**
 * The drafts come from the panel because this component is thrown away with each change of kind or
 * school.
 */
type EntriesProps = { mode: Mode; tenantId?: string; drafts: Drafts; setDrafts: Dispatch<SetStateAction<Drafts>> }

function Entries({ mode, tenantId, drafts, setDrafts }: EntriesProps) {
  // One hook call with either set of options, so the order of hooks is the same for both kinds.
  const entries = useQuery(mode === 'role' ? jobdeskQueries.roles(tenantId) : jobdeskQueries.positions(tenantId))
  // Holds an id and not the entry itself, so that a refetch shows the entry's new data.
  const [chosen, choose] = useState('')
  const save = useSaveJobdesk(mode === 'role', tenantId)

  if (!entries.data) return <Reading query={entries} name="Data jobdesk" />
  // Nothing chosen yet, or an id that has left the list, falls back to the first entry. Only an
  // empty list gives undefined, which the next line answers.
  const entry = entries.data.find(({ id }) => id === chosen) ?? entries.data[0]
  if (!entry) return <Notice icon={ListChecks} title="Belum ada peran atau jabatan" />

  // An entry without a jobdesk starts as an empty description and no tasks, so the form needs no
  // case of its own for it.
  const stored = { description: entry.jobdesk?.description ?? '', tasks: entry.jobdesk?.tasks ?? [] }
  // The kind is part of the key, so a role and a position with the same id keep separate drafts.
  // With kind 'role', no school id and entry id 7 it is 'role undefined 7'.
  const keyOf = ({ id }: JobdeskEntry) => `${mode} ${tenantId} ${id}`
  const key = keyOf(entry)
  // Until the first edit the form shows the stored text, and submitting then sends that text
  // again.
  const draft = drafts[key] ?? stored
  // Called without an argument it discards the draft, and the stored text shows again. The updater
  // form works on the newest map, so drafts of other entries are not lost.
  const keep = (next?: Draft) => setDrafts((all) => ({ ...all, [key]: next }))
  return (
    <div className="grid lg:grid-cols-[17rem_1fr]">
      <div className="border-b p-3 lg:hidden">
        <Select
          aria-label="Peran atau jabatan"
          options={entries.data.map((one) => ({ value: one.id, label: one.name }))}
          value={entry.id}
          onChange={choose}
        />
      </div>
      <ul className="max-h-[70dvh] overflow-y-auto border-r p-2 max-lg:hidden">
        {entries.data.map((one) => (
          <li key={one.id}>
            <button
              type="button"
              aria-current={one === entry}
              className="flex min-h-row w-full items-center gap-2 rounded-md px-3 py-1.5 text-left text-base hover:bg-hover aria-current:bg-pick-soft aria-current:font-semibold"
              onClick={() => choose(one.id)}
            >
              <span className="grow">{one.name}</span>
              <span className={clsx('text-sm', drafts[keyOf(one)] ? 'text-warning-ink' : 'text-muted')}>
                {drafts[keyOf(one)] ? 'Belum disimpan' : one.jobdesk?.tasks.length || ''}
              </span>
            </button>
          </li>
        ))}
      </ul>
      <form
        className="grid content-start gap-4 p-4"
        onSubmit={(event) => {
          // Without this the browser would submit the form itself and reload the page.
          event.preventDefault()
          // A description of blanks only trims to '' and is sent as null. `forget` compares by
          // identity: each edit makes a new draft object, so the draft is dropped only if it is
          // still the one that was sent. If the save fails, the empty handler leaves the draft in
          // place for another try. The promise is used because callbacks given to `mutate` would
          // not run once this component is unmounted.
          const description = draft.description.trim() || null
          // What is typed meanwhile has yet to be saved.
          const forget = () => setDrafts((all) => (all[key] === draft ? { ...all, [key]: undefined } : all))
          // Another kind or school may be looked at by then.
          void save.mutateAsync({ id: entry.id, description, tasks: draft.tasks }).then(forget, () => {})
        }}
      >
        <h2 className="text-lg font-semibold max-lg:hidden">{entry.name}</h2>
        <FieldFrame label="Deskripsi">
          <Textarea
            rows={3}
            placeholder="Untuk apa peran ini ada?"
            value={draft.description}
            onChange={(event) => keep({ ...draft, description: event.target.value })}
          />
        </FieldFrame>
        <Tasks tasks={draft.tasks} onChange={(tasks) => keep({ ...draft, tasks })} />
        <footer className="flex justify-end gap-2 max-sm:*:grow">
          {drafts[key] && (
            <AppButton variant="outline" disabled={save.isPending} onClick={() => keep()}>
              Batalkan Perubahan
            </AppButton>
          )}
          <AppButton type="submit" isLoading={save.isPending}>
            Simpan Jobdesk
          </AppButton>
        </footer>
      </form>
    </div>
  )
}

/**
 * Keeps no state: each change hands a whole new list to the parent, which puts it in the draft.
 * The given array must not be changed in place, as it may be the one in the query cache.
 */
function Tasks({ tasks, onChange }: { tasks: string[]; onChange: (tasks: string[]) => void }) {
  // Trades two places: with a, b, c, `swap(1, 0)` gives b, a, c. Both indexes must lie within the
  // list, which the buttons ensure by being disabled at the first and the last task.
  const swap = (from: number, to: number) =>
    onChange(tasks.map((task, i) => (i === from ? tasks[to]! : i === to ? tasks[from]! : task)))
  // Rows are told apart by position alone. Editing and removing therefore go by index, so that of
  // two tasks with equal text only the one that was pressed changes.
  return (
    <fieldset className="grid gap-2">
      <legend className="mb-1 text-sm font-medium">Daftar Tugas</legend>
      {tasks.length === 0 && <p className="text-base text-muted">Belum ada tugas.</p>}
      {tasks.map((task, i) => (
        // oxlint-disable-next-line react/no-array-index-key -- tasks have nothing else to tell them apart
        <div key={i} className="flex items-center gap-1">
          <span className="w-6 shrink-0 text-right text-sm text-muted">{i + 1}.</span>
          <Textarea
            aria-label={`Tugas ${i + 1}`}
            rows={1}
            className="field-sizing-content min-h-control min-w-0 grow"
            value={task}
            onChange={({ target }) => onChange(tasks.map((one, place) => (place === i ? target.value : one)))}
          />
          <IconButton
            small
            label={`Naikkan tugas ${i + 1}`}
            icon={ArrowUp}
            disabled={i === 0}
            onClick={() => swap(i, i - 1)}
          />
          <IconButton
            small
            className="max-sm:hidden" // the next one can be moved up
            label={`Turunkan tugas ${i + 1}`}
            icon={ArrowDown}
            disabled={i === tasks.length - 1}
            onClick={() => swap(i, i + 1)}
          />
          <IconButton
            small
            variant="remove"
            label={`Hapus tugas ${i + 1}`}
            icon={Trash2}
            isOnce
            onClick={() => onChange(tasks.filter((_, place) => place !== i))}
          />
        </div>
      ))}
      <AppButton variant="outline" className="justify-self-start" onClick={() => onChange([...tasks, ''])}>
        <Plus aria-hidden /> Tambah Tugas
      </AppButton>
    </fieldset>
  )
}
