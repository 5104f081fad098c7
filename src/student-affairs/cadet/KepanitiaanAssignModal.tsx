/*
 * Assigns a teacher to a committee role, or changes the role and title of an existing assignment.
 * Teacher, role, title and search text are local state, filled from the props once when the dialog
 * mounts, so the caller has to unmount it between uses. Choosing a role may also rewrite the
 * title, and submitting sends the three together through one mutation. The dialog closes when that
 * succeeds; after a failure it stays open with the input intact.
 */
import { useState, type FormEvent } from 'react'
import toast from 'react-hot-toast'

import { useGuruOptions } from '@/teachers/queries'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Select } from '@/ui/controls/Select'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { AppAlert, AppAlertTitle } from '@/ui/feedback/AppAlert'
import { FailedRead } from '@/ui/feedback/FailedRead'

import {
  KEPANITIAAN_ROLES,
  offeredTeachers,
  roleOf,
  titleAfterChoosing,
  type KepanitiaanAssignment,
  type KepanitiaanRole,
} from './committee'
import { useAssignCommittee } from './writes'

/**
 * With neither optional prop the dialog starts a new assignment, and roleOf decides which role is
 * marked first.
 */
type Props = {
  /** The assignment to change. Its teacher stays. */
  initialData?: KepanitiaanAssignment
  /** The free seat that a new assignment is for. */
  initialRole?: KepanitiaanRole
  /**
   * Called after a successful save, and by closing or cancelling while no save is running.
   */
  onClose: () => void
}

export default function KepanitiaanAssignModal({ initialData, initialRole, onClose }: Props) {
  // A new assignment is given to roleOf as a bare flag, so both cases take their first role from
  // the same lookup.
  const first = roleOf(initialData ?? { assignment_flag: initialRole })
  const teachers = useGuruOptions({ jenisPtk: 'ALL' })
  // The id is replaced on purpose: an assignment's own id is not the teacher's, and both the
  // options and the save go by the teacher. Without the override the select would look for a value
  // that isn't a teacher id.
  const [teacher, setTeacher] = useState<{ id: string; nama_guru: string; nip?: string | null } | undefined>(
    initialData && { ...initialData, id: initialData.guru_id },
  )
  const [role, setRole] = useState(first.code)
  // When changing an assignment, only a title that was really stored is shown, and none gives an
  // empty field. A new one starts with the title of its role.
  const [title, setTitle] = useState(initialData ? (initialData.custom_title ?? '') : first.title)
  const [search, setSearch] = useState('')
  const save = useAssignCommittee()
  // The search narrows offered, and the count in the select's first line is taken from it. With
  // three matches and a chosen teacher who isn't among them, the list has four names while the
  // line says three. The addition also lets an edited assignment show its teacher when the read
  // list doesn't contain them.
  const offered = offeredTeachers(teachers.rawList, search)
  // Whoever is chosen stays in the list, whatever is searched for afterwards.
  const listed = !teacher || offered.some(({ id }) => id === teacher.id) ? offered : [teacher, ...offered]

  // The form is noValidate, so the browser doesn't enforce the required fields and the check for a
  // teacher is made here. It also narrows the type for the lines that follow.
  function submit(event: FormEvent) {
    // Without this the browser would submit the form itself and reload the page.
    event.preventDefault()
    if (!teacher) return void toast.error('Pilih salah satu guru pembina.')
    // A title of spaces only counts as none, and '  Pelatih ' is saved as 'Pelatih'.
    const custom_title = title.trim() || undefined
    // The leader flag is derived from the role, so the two can't disagree. The payload has no
    // assignment id: a change names its post by teacher and role alone, which is why the teacher
    // can't be switched while editing.
    save.mutate(
      { guru_id: teacher.id, role_type: role, custom_title, is_leader: role === 'KETUA' },
      { onSuccess: onClose },
    )
  }

  // Closing is ignored while the save is pending, and the cancel button is disabled for the same
  // time, so the dialog stays until the result is known.
  return (
    <Modal
      title={initialData ? 'Ubah Penugasan Panitia' : 'Ploting Panitia Ketarunaan Baru'}
      description="Alokasikan peran guru dalam struktur kepanitiaan korps ketarunaan"
      size="2xl"
      onClose={() => save.isPending || onClose()}
    >
      <form noValidate onSubmit={submit}>
        <div className="grid grid-cols-1 gap-4">
          <AppAlert variant="info" size="sm">
            <AppAlertTitle>Otomatis Terhubung ke RBAC & Navigasi:</AppAlertTitle>
            Guru yang diploting otomatis memperoleh hak akses dan tombol menu &quot;Dashboard Ketarunaan&quot; di portal
            beranda guru mereka.
          </AppAlert>
          {!initialData && (
            <AppInput
              aria-label="Cari guru"
              placeholder="Cari nama guru atau NIP..."
              value={search}
              onChange={(event) => setSearch(event.target.value)}
            />
          )}
          <FailedRead name="Daftar guru" query={{ ...teachers, isFetching: teachers.isLoading }} />
          <FieldFrame
            label="Pilih Guru / Pembina"
            required
            htmlFor="committee-teacher"
            hint={teacher && `Terpilih: ${teacher.nama_guru}`}
          >
            <Select
              id="committee-teacher"
              required
              disabled={teachers.isLoading || !!initialData}
              options={[
                { value: '', label: `-- Klik untuk memilih guru dari daftar (${offered.length} ditampilkan) --` },
                ...listed.map(({ id, nama_guru, nip }) => ({
                  value: id,
                  label: nip ? `${nama_guru} (NIP: ${nip})` : nama_guru,
                })),
              ]}
              value={teacher?.id ?? ''}
              onChange={(id) => setTeacher(listed.find((one) => one.id === id))}
            />
          </FieldFrame>
          <fieldset className="grid grid-cols-1 gap-2 sm:grid-cols-2">
            <legend className="mb-1 text-sm font-medium">Peran / Seksi dalam Kepanitiaan *</legend>
            {KEPANITIAAN_ROLES.map(({ code, icon, label, description }) => (
              <button
                key={code}
                type="button"
                aria-pressed={code === role}
                className="rounded-md border px-3 py-2 text-left hover:bg-hover aria-pressed:border-work aria-pressed:bg-work-soft"
                onClick={() => {
                  // Both updates fall into one render. The title passed on below is the one
                  // currently in the field, so titleAfterChoosing can weigh what was typed against
                  // the new role.
                  setRole(code)
                  setTitle(titleAfterChoosing(code, title))
                }}
              >
                <span aria-hidden>{icon}</span> <span className="text-sm font-medium">{label}</span>
                <span className="block text-xs text-muted">{description}</span>
              </button>
            ))}
          </fieldset>
          <FieldFrame
            label="Nama Jabatan / Penugasan di Dokumen / SK"
            htmlFor="committee-title"
            hint="Nama ini akan dicetak pada Sertifikat Taruna, Berita Acara, dan tabel presensi pendamping."
          >
            <AppInput
              id="committee-title"
              placeholder="Contoh: Koordinator Pelatih PBB & Lapangan"
              value={title}
              onChange={(event) => setTitle(event.target.value)}
            />
          </FieldFrame>
        </div>
        <ModalFooter>
          <AppButton variant="outline" disabled={save.isPending} onClick={onClose}>
            Batal
          </AppButton>
          <AppButton type="submit" disabled={!teacher} isLoading={save.isPending}>
            {save.isPending ? 'Menyimpan...' : 'Simpan Penugasan Panitia'}
          </AppButton>
        </ModalFooter>
      </form>
    </Modal>
  )
}
