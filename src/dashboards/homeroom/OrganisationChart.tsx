/*
 * Shows the class's posts under the homeroom teacher and lets one post at a time be edited in a
 * dialog. Officer posts are saved through a mutation, while the others go to the `onChange`
 * callback, whose result is stored on the device according to the text on screen. The editor keeps
 * its own draft of student ids and hands it back only on saving.
 */
import { Pencil, Printer } from 'lucide-react'
import { useState } from 'react'
import toast from 'react-hot-toast'

import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { Badge } from '@/ui/feedback/Badge'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import { isOfficerPost, type Classmate, type ClassPost } from './rules'
import type { ChangePlan } from './useClassPlan'
import { useNameOfficers } from './writes'

type Props = {
  kelasId: string
  teacher: { nama: string; nip: string }
  posts: ClassPost[]
  students: Classmate[]
  /**
   * `false` makes the chart read-only: the edit buttons disappear, while printing stays available.
   */
  onChange: ChangePlan | false
  onPrint: () => void
}

export function OrganisationChart({ kelasId, teacher, posts, students, onChange, onPrint }: Props) {
  const [edited, edit] = useState<ClassPost>()
  const sync = useNameOfficers(kelasId)
  const close = () => edit(undefined)

  // An officer post is sent to the server, and the editor closes once the request settles, whether
  // it succeeded or failed. For another post only its own key is passed to `onChange`; the success
  // toast depends on a truthy result, but the editor closes either way.
  function save({ id, roleTitle }: ClassPost, chosen: string[]) {
    if (isOfficerPost(id)) return sync.mutate({ post: id, roleTitle, chosen }, { onSettled: close })
    if (onChange && onChange({ posts: { [id]: chosen } })) toast.success(`Jabatan ${roleTitle} berhasil diperbarui!`)
    close()
  }

  // A student has one officer record: as secretary, the leader would cease to lead.
  const leader = edited?.id === 'sekretaris' && posts.find(({ id }) => id === 'km')?.assignedStudentIds[0]
  // A post without student ids can still carry a name to display; it is then muted and keyed by
  // that text. For the secretary's editor the current leader is removed from the choices. For
  // other posts `leader` is false, so the filter removes nobody.
  return (
    <div className="grid gap-3 max-lg:px-gutter">
      <div className="flex flex-wrap items-center justify-between gap-2">
        <p className="grow basis-64 text-sm text-muted">
          Ketua murid dan sekretaris menjadi petugas presensi kelas. Jabatan lain tersimpan di perangkat ini.
        </p>
        <AppButton variant="outline" onClick={onPrint}>
          <Printer aria-hidden /> Cetak Bagan
        </AppButton>
      </div>
      <div className="rounded-lg border border-work-line bg-work-soft p-3 text-center">
        <p className="text-sm text-work-ink">Wali Kelas</p>
        <p className="font-semibold">{teacher.nama}</p>
        {teacher.nip && <p className="text-sm text-muted">NIP. {teacher.nip}</p>}
      </div>
      <ul className="grid gap-3 sm:grid-cols-2">
        {posts.map((post) => (
          <li key={post.id} className="flex items-start gap-2 rounded-lg border bg-surface p-3">
            <div className="min-w-0 grow">
              <h3 className="flex flex-wrap items-center gap-2 text-sm text-muted">
                {post.roleTitle} {isOfficerPost(post.id) && <Badge variant="primary">Petugas Kelas</Badge>}
              </h3>
              {post.assignedStudentNames.map((name, n) => (
                <p
                  key={post.assignedStudentIds[n] ?? name}
                  className={post.assignedStudentIds.length ? 'font-semibold' : 'text-muted'}
                >
                  {name}
                </p>
              ))}
            </div>
            {onChange && <IconButton small label={`Ubah ${post.roleTitle}`} icon={Pencil} onClick={() => edit(post)} />}
          </li>
        ))}
      </ul>
      {edited && (
        <PostEditor
          post={edited}
          students={students.filter(({ id }) => id !== leader)}
          isSaving={sync.isPending}
          onSave={(chosen) => save(edited, chosen)}
          onClose={close}
        />
      )}
    </div>
  )
}

type EditorProps = {
  post: ClassPost
  students: Classmate[]
  isSaving: boolean
  onSave: (chosen: string[]) => void
  onClose: () => void
}

/**
 * Mounted only while a post is being edited, so each opening after a close starts from the stored
 * assignment and a cancelled draft is gone.
 */
function PostEditor({ post, students, isSaving, onSave, onClose }: EditorProps) {
  // Pads the draft with empty strings to one slot per place. With `maxPersons` 2 and one assigned
  // id `a`, it starts as `['a', '']`; saving drops the blanks and hands over `['a']`.
  const [chosen, choose] = useState(Array.from({ length: post.maxPersons }, (_, n) => post.assignedStudentIds[n] ?? ''))
  const labels = post.maxPersons > 1 ? ['Siswa Pertama', 'Siswa Kedua'] : ['Siswa']
  // A student picked in one field is missing from the other, so nobody can fill both places. The
  // field's own choice stays among its options so that its label can be shown. `with` returns a
  // copy, which leaves the array held in state untouched.
  return (
    <Modal title={`Atur ${post.roleTitle}`} size="md" disableClose={isSaving} onClose={onClose}>
      <div className="grid gap-3">
        {labels.map((label, n) => (
          <FieldFrame key={label} label={label}>
            <SearchableSelect
              placeholder="(Belum Ditentukan)"
              emptyMessage="Tidak ditemukan."
              clearable
              disabled={isSaving}
              options={students
                .filter(({ id }) => id === chosen[n] || !chosen.includes(id))
                .map(({ id, nama_siswa, nis }) => ({ value: id, label: nis ? `${nama_siswa} (${nis})` : nama_siswa }))}
              value={chosen[n]}
              onValueChange={(id) => choose(chosen.with(n, id))}
            />
          </FieldFrame>
        ))}
      </div>
      <ModalFooter>
        <AppButton variant="outline" disabled={isSaving} onClick={onClose}>
          Batal
        </AppButton>
        <AppButton isLoading={isSaving} onClick={() => onSave(chosen.filter(Boolean))}>
          Simpan Jabatan
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}
