/*
 * Lists, adds and deletes entries of either the asset categories or the locations, depending on
 * `type`. Both sources are brought to one `Entry` shape, so the form, the list and the delete
 * dialog are written once. Adding sends the trimmed input and then clears the form; deleting goes
 * through a confirmation. Nothing here edits the list itself: the new state comes back through the
 * query.
 */
import { useQuery } from '@tanstack/react-query'
import { Trash2 } from 'lucide-react'
import { useState, type FormEvent } from 'react'

import { categoriesQuery, ruanganQuery } from '@/facilities/queries'
import { ruanganLabel } from '@/facilities/rules'
import { useAddToList, useRemoveFromList, type MasterList } from '@/facilities/writes'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { Modal } from '@/ui/dialog/Modal'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { Reading } from '@/ui/feedback/Feedback'

type Props = { type: MasterList; onClose: () => void }
/**
 * What both lists have in common. `is_kelas` matters for rooms, where it rules out deletion.
 */
type Entry = { id: string; nama: string; deskripsi?: string | null; is_kelas?: boolean }

const texts = {
  category: { name: 'Kategori', example: 'Contoh: Elektronik', none: 'Belum ada kategori. Tambahkan di atas.' },
  location: { name: 'Lokasi', example: 'Contoh: Lab RPL', none: 'Belum ada lokasi. Tambahkan di atas.' },
}
/**
 * Doubles as the starting value and the cleared state of the form.
 */
const blank = { nama: '', deskripsi: '' }

/** Keeps one of the register's two master lists. */
export default function CategoryLocationManager({ type, onClose }: Props) {
  const { name, example, none } = texts[type]
  // Hooks may not be called conditionally, so both queries exist on each render and `enabled` lets
  // just the one for `type` fetch.
  const categories = useQuery({ ...categoriesQuery(), enabled: type === 'category' })
  const rooms = useQuery({
    ...ruanganQuery(),
    enabled: type === 'location',
    // A room may lack an id. It becomes '', which hides the delete button and makes the list use
    // the name as key. The name is replaced by the room's label, so the list and the delete dialog
    // show the same text.
    select: (rows) => rows.map((room) => ({ ...room, id: room.id ?? '', nama: ruanganLabel(room) })),
  })
  const list = type === 'category' ? categories : rooms
  const entries: Entry[] | undefined = list.data
  const [typed, setTyped] = useState(blank)
  const add = useAddToList(type)
  // The write is wrapped so that clicking the bin first asks, naming the entry, before anything is
  // deleted.
  const remove = useRowAction(useRemoveFromList(type), ({ nama }: Entry) => ({
    title: `Hapus ${name}`,
    description: `${name} ${nama} akan dihapus.`,
    confirmText: 'Hapus',
  }))
  // This trimmed name decides whether the button is enabled and is also what gets sent, so a name
  // of spaces cannot be added.
  const nama = typed.nama.trim()

  // `preventDefault` stops the browser from submitting the form and reloading the page. An empty
  // description is sent as undefined, not as ''. After success the form is cleared only if `now
  // === typed`, a comparison of objects: each keystroke makes a new one, so if the user has begun
  // the next entry during the save, that text stays. A failed save clears nothing.
  function submit(event: FormEvent) {
    event.preventDefault()
    if (nama)
      add.mutate(
        { nama, deskripsi: typed.deskripsi.trim() || undefined },
        { onSuccess: () => setTyped((now) => (now === typed ? blank : now)) },
      )
  }

  // Undefined entries and an empty list are different cases: the first shows the reading state and
  // no count, the second shows "(0)" and the hint. Rooms that are classes and entries without an
  // id get no delete button.
  return (
    <Modal title={`Kelola ${name} Aset`} size="lg" onClose={onClose}>
      <form className="grid gap-2 rounded-md bg-sunken p-3" onSubmit={submit}>
        <h3 className="font-semibold">Tambah {name} Baru</h3>
        <AppInput
          label="Nama"
          required
          placeholder={example}
          value={typed.nama}
          onChange={({ target }) => setTyped({ ...typed, nama: target.value })}
        />
        <AppInput
          label="Deskripsi"
          placeholder="Opsional..."
          value={typed.deskripsi}
          onChange={({ target }) => setTyped({ ...typed, deskripsi: target.value })}
        />
        <AppButton type="submit" className="justify-self-end" disabled={!nama} isLoading={add.isPending}>
          Tambah
        </AppButton>
      </form>
      <h3 className="mt-4 font-semibold">
        Daftar {name} {entries && `(${entries.length})`}
      </h3>
      {!entries && <Reading query={list} name="Data" />}
      {entries?.length === 0 && <p className="py-4 text-muted">{none}</p>}
      <ul className="divide-y">
        {entries?.map((entry) => (
          <li key={entry.id || entry.nama} className="group flex min-h-row items-center gap-2 py-1">
            <div className="min-w-0 grow">
              <p className="font-medium">{entry.nama}</p>
              {entry.deskripsi && <p className="text-sm text-muted">{entry.deskripsi}</p>}
            </div>
            {entry.id && !entry.is_kelas && (
              <IconButton
                small
                label={`Hapus ${entry.nama}`}
                icon={Trash2}
                className="opacity-0 group-hover:opacity-100 focus-visible:opacity-100 touch:opacity-100"
                onClick={() => remove.run(entry)}
              />
            )}
          </li>
        ))}
      </ul>
    </Modal>
  )
}
