/*
 * Adds an exam session or edits an existing one, together with the students ticked for it. The
 * sessions are read afresh on opening, and the one being edited is followed by its id in that
 * reading. Saving hands the mutation a function from the list of sessions to a new list, rather
 * than a finished list, so that the typed changes are applied to the sessions as they stand at
 * that moment. The window closes once the save has succeeded.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useController } from 'react-hook-form'
import toast from 'react-hot-toast'
import { z } from 'zod'

import { nameAttempt } from '@/core/attempts'
import { inList } from '@/core/records'
import { Checkbox } from '@/ui/controls/Checkbox'
import { Badge } from '@/ui/feedback/Badge'
import { DateField, TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

import { ukkApi } from './api'
import { ukkQueries } from './queries'
import {
  putInto,
  studentsOf,
  withChanges,
  withParticipants,
  type Exam,
  type Participant,
  type UkkSession,
} from './rules'
import { CompanyField, TeacherField } from './SuggestedField'
import { useChangeSessions } from './writes'

/**
 * Without `session` the form adds a new one. `students` are those who can be plotted now; people
 * who have left are added to the list further down.
 */
type Props = { exam: Exam; session?: UkkSession; students: Participant[]; onClose: () => void }

const text = z.string().trim()
/**
 * The form holds the ticks as objects and the schema turns them into plain ids on saving: `[{ id:
 * 'a' }]` becomes `['a']`. Empty texts pass the schema; the required name and date are checked in
 * `save`, after trimming, so a name made of spaces is refused too.
 */
const schema = z.object({
  nama_sesi: text,
  tanggal: text,
  jam_mulai: text,
  jam_selesai: text,
  ruang: text,
  asesor_internal: text,
  asesor_eksternal: text,
  mitra_nama: text,
  // As rows, so that what two people tick is put together.
  siswa_ids: z.array(z.object({ id: z.string() })).transform((ticked) => ticked.map(({ id }) => id)),
})

/**
 * Typed as the schema's input, not its output, so `siswa_ids` here is a list of objects.
 */
const blank: z.input<typeof schema> = {
  nama_sesi: '',
  tanggal: '',
  jam_mulai: '07:30',
  jam_selesai: '11:30',
  ruang: '',
  asesor_internal: '',
  asesor_eksternal: '',
  mitra_nama: '',
  siswa_ids: [],
}

export default function UkkSessionForm({ exam, session: opened, students, onClose }: Props) {
  // A colleague may plot on another device.
  const { data: sessions = [] } = useQuery({ ...ukkQueries.sessions(exam), staleTime: 0 })
  // Until the sessions have been read, or if this one has been deleted meanwhile, the session as
  // it was opened is used.
  const session = opened && (sessions.find(({ id }) => id === opened.id) ?? opened)
  const change = useChangeSessions(exam)
  // Made once for each opened form, so a save repeated after a failure carries the same id instead
  // of naming another session.
  const [newId] = useState(() => `sesi_${Date.now()}`)
  const form = useRecordForm({
    schema,
    blank: { ...blank, nama_sesi: `Sesi ${sessions.length + 1}` },
    record: session,
    readAgain: inList(() => ukkApi.getUkkJadwal(exam.jurusanId, exam.year)),
    // Stored sessions keep plain ids, so they are turned into the objects that the form's field
    // expects, the reverse of the schema's transform.
    shown: (session) => ({ siswa_ids: studentsOf(session).map((id) => ({ id })) }),
    save: (typed, latest) => {
      if (!typed.nama_sesi || !typed.tanggal) return toast.error('Nama sesi dan tanggal wajib diisi')
      const attempt = nameAttempt({ path: 'ukk-jadwal', data: { id: session?.id ?? newId, ...typed }, context: [exam] })
      // When adding, `session?.id` is undefined and matches nothing, so the attempt's data goes in
      // whole. The same happens if the edited session is no longer in the list: it is put back
      // under its old id. When it is found and `latest` is given, the typed values are worked into
      // the session as it is now.
      const apply = (all: UkkSession[]) => {
        const now = all.find(({ id }) => id === session?.id)
        return putInto(all, latest && now ? withChanges(now, latest, typed) : attempt.data)
      }
      // The attempt is ended on success alone; after a failure it stays open and so does the
      // window, with everything typed.
      change.mutate(apply, {
        onSuccess: () => {
          attempt.end()
          onClose()
        },
      })
    },
  })
  const { value: ticked, onChange } = useController({ control: form.control, name: 'siswa_ids' }).field
  // Taken from the stored session and not from the current ticks, so ticking a student does not
  // change who counts as plotted elsewhere.
  const own = session ? studentsOf(session) : []
  // Who has left since is still listed in his session, to be taken out of it.
  const listed = session ? withParticipants(session, opened.siswa_list ?? []).siswa_list : []
  // Those named in the session but missing from `students`. They are appended to the checkbox
  // list; without them their ids would stay in the session with no box to untick.
  const gone = listed.filter(({ id }) => !students.some((student) => student.id === id))
  // Ids plotted in other sessions, less those stored in this one: if this session holds a and b
  // and another holds b and c, only c is left. The badge is a hint; such a student can still be
  // ticked.
  const elsewhere = new Set(sessions.flatMap(studentsOf).filter((id) => !own.includes(id)))
  return (
    <FormModal
      title={session ? 'Edit Sesi & Ploting' : 'Tambah Sesi'}
      size="3xl"
      form={form}
      save={change}
      onClose={onClose}
    >
      <TextField form={form} name="nama_sesi" label="Nama Sesi" required />
      <DateField form={form} name="tanggal" label="Tanggal" required />
      <TextField form={form} name="jam_mulai" type="time" label="Jam Mulai" />
      <TextField form={form} name="jam_selesai" type="time" label="Jam Selesai" />
      <TextField form={form} name="ruang" label="Ruang / Laboratorium" />
      <TeacherField form={form} name="asesor_internal" label="Penguji Internal" />
      <TextField form={form} name="asesor_eksternal" label="Penguji Eksternal (DU/DI)" />
      <CompanyField form={form} name="mitra_nama" label="Perusahaan Penguji Eksternal" />
      <fieldset className="col-span-full min-w-0">
        <legend className="mb-1.5 text-sm font-medium">Peserta ({ticked.length} dipilih)</legend>
        <ul className="max-h-64 divide-y overflow-y-auto rounded-md border">
          {[...students, ...gone].map(({ id, nama_siswa, nis, kelas }) => (
            <li key={id} className="flex flex-wrap items-center gap-x-2 px-3 py-1.5">
              <Checkbox
                label={nama_siswa}
                checked={ticked.some((one) => one.id === id)}
                onCheckedChange={(isOn) => onChange(isOn ? [...ticked, { id }] : ticked.filter((one) => one.id !== id))}
              />
              {elsewhere.has(id) && <Badge variant="warning">Sesi Lain</Badge>}
              <span className="ml-auto text-sm text-muted">
                {nis || '-'} • {kelas || '-'}
              </span>
            </li>
          ))}
        </ul>
      </fieldset>
    </FormModal>
  )
}
