/*
 * Shows the form that appoints someone to a post, in a popover at its card or in a dialog.
 * `LiveNodeEditor` picks the frame, and `Fields` inside it offers teachers or students, works out
 * who holds the post now and builds the assignment. Nothing is written here: saving and removing
 * are handed to the caller, who also reports through `isSaving` that a write is under way.
 */
import { Trash2 } from 'lucide-react'
import { useId, useState, type FormEvent } from 'react'

import { useIsMobile } from '@/core/breakpoints'
import { useOtherHomeroom } from '@/dashboards/homeroom/queries'
import { useSiswaOptions } from '@/students/queries'
import { useGuruOptions } from '@/teachers/queries'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Floating } from '@/ui/controls/Floating'
import { Modal } from '@/ui/dialog/Modal'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import type { StrukturNode } from './rules'
import type { Assignment } from './writes'

type Props = {
  node: StrukturNode
  /** The card that it hangs on. Phones, and posts without a card, get a dialog. */
  anchor: HTMLElement | null
  tahunPelajaranId?: string
  isSaving: boolean
  onSave: (assignment: Assignment) => void
  onRemove: () => void
  onClose: () => void
}

/** Says who holds a post. */
export function LiveNodeEditor({ anchor: element, ...props }: Props) {
  const { node, onClose } = props
  // `Floating` takes an object with `current`, like a ref. State keeps the same object through all
  // renders, so the popover stays at the card it was opened on, even if the prop changes later.
  const [anchor] = useState({ current: element })
  const isMobile = useIsMobile()
  const titleId = useId()
  if (isMobile || !element) {
    return (
      <Modal title={node.label} onClose={onClose}>
        <Fields {...props} />
      </Modal>
    )
  }
  return (
    <Floating anchor={anchor} onClose={onClose} role="dialog" aria-labelledby={titleId} className="w-96 p-4">
      <h2 id={titleId} className="mb-3 text-lg leading-snug font-semibold">
        {node.label}
      </h2>
      <Fields {...props} />
    </Floating>
  )
}

function Fields({ node, tahunPelajaranId, isSaving, onSave, onRemove, onClose }: Omit<Props, 'anchor'>) {
  const { data } = node
  // The role code alone decides whether the post is filled from the students or the teachers.
  const isStudent = data.roleCode === 'PETUGAS_KELAS'
  // Hooks cannot be called conditionally, so both lists are asked for and `enabled` lets only the
  // fitting one load.
  const teachers = useGuruOptions({ jenisPtk: 'ALL', enabled: !isStudent })
  // Without a class, spreading the falsy value adds nothing and `kelasId` is left out altogether.
  const students = useSiswaOptions({ ...(data.kelas_id && { kelasId: data.kelas_id }), enabled: isStudent })
  const people = isStudent ? students : teachers

  // The structure knows its people by name alone. Of two with one name it may be either.
  const named = people.options.filter(({ raw }) => nameOf(raw) === data.memberName)
  // Exactly one match counts. No match, as before the options have loaded, or two people of the
  // same name leave it undefined and the field empty, so that nobody is preselected by mistake.
  const holder = named.length === 1 ? named[0]!.value : undefined
  // Stays undefined until something is picked. Starting it from `holder` would fix the value of
  // the first render, when the options may not be there yet.
  const [chosen, choose] = useState<string>()
  // A pick wins over the holder. As `??` passes over undefined but not over '', a field that was
  // cleared stays empty and does not spring back to the holder.
  const value = chosen ?? holder ?? ''
  const [title, setTitle] = useState(data.customTitle ?? '')
  const [isMissing, setMissing] = useState(false)
  // Set for a homeroom post only. What the lookup finds is shown as a warning and does not keep
  // the form from being saved.
  const kelasId = data.roleCode === 'WALIKELAS' ? data.kelas_id : undefined
  const other = useOtherHomeroom({ guruId: value, kelasId, tahunPelajaranId })
  // Only divisions show titles of their own.
  const hasTitle = data.isLeader !== undefined

  // Stops with a message if nobody is chosen, and otherwise hands everything to the caller. The
  // form is not closed here.
  function save(event: FormEvent) {
    event.preventDefault()
    // Set on each submit. The message also needs an empty value, so it disappears as soon as
    // someone is picked.
    setMissing(!value)
    if (!value) return
    // True if a filled post goes to someone else: holder 5 and value 8 give true, 5 and 5 false,
    // and a vacant post false. If the holder could not be told by name, any choice on a filled
    // post counts as replacing.
    const isReplacing = !!data.realMemberId && value !== holder
    // Where it is not shown, a title such as "Plt." is the former holder's own.
    const custom_title = ((hasTitle || value === holder) && title.trim()) || null
    onSave({ node, value, custom_title, isReplacing })
  }
  // `noValidate` keeps the browser's own checks from blocking the submit, so that `save` runs and
  // shows its message at the field.
  return (
    <form noValidate className="grid gap-3.5" onSubmit={save}>
      <FieldFrame
        label={isStudent ? 'Siswa' : 'Guru atau Staf'}
        required
        error={isMissing && !value && 'Pilih siapa yang ditugaskan.'}
      >
        <SearchableSelect
          // oxlint-disable-next-line jsx-a11y/no-autofocus -- the form was just opened
          autoFocus
          placeholder="Ketik nama..."
          emptyMessage="Tidak ada yang cocok."
          options={people.options}
          isLoading={people.isLoading}
          isError={people.isError}
          refetch={people.refetch}
          value={value}
          onValueChange={choose}
        />
      </FieldFrame>
      {hasTitle && (
        <FieldFrame label="Sebutan Jabatan" hint="Kosongkan untuk memakai sebutan bawaan.">
          <AppInput value={title} placeholder={node.label} onChange={(event) => setTitle(event.target.value)} />
        </FieldFrame>
      )}
      {other && (
        <AppAlert variant="warning">
          Guru ini sudah menjadi wali kelas {other}. Meja wali kelas hanya membuka satu kelas, sehingga kelas kedua
          tidak memilikinya.
        </AppAlert>
      )}
      <footer className="flex flex-wrap gap-2">
        {data.realMemberId && (
          <AppButton variant="remove" className="-ml-2" disabled={isSaving} onClick={onRemove}>
            <Trash2 aria-hidden /> Hapus
          </AppButton>
        )}
        <AppButton variant="outline" className="ml-auto" disabled={isSaving} onClick={onClose}>
          Batal
        </AppButton>
        <AppButton type="submit" isLoading={isSaving}>
          Tugaskan
        </AppButton>
      </footer>
    </form>
  )
}

/**
 * Teachers and students carry their name under different keys. A person with neither gives
 * undefined.
 */
const nameOf = (person: object) =>
  'nama_guru' in person ? person.nama_guru : 'nama_siswa' in person ? person.nama_siswa : undefined
