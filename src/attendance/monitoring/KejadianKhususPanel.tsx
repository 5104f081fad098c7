/*
 * Lists the recorded special events and lets staff add or delete them. The two buttons at the top
 * open the same form with a different starting kind, and a delete goes through a confirmation
 * before its mutation runs. The list comes from one query, while the date handed in as a prop
 * serves only as the form's starting date and does not narrow the list.
 */
import { useQuery } from '@tanstack/react-query'
import { Trash2 } from 'lucide-react'
import { memo, useState } from 'react'
import { z } from 'zod'

import { formatHariTanggal } from '@/core/dates'
import { useToday } from '@/core/useToday'
import { KelasSelect } from '@/pickers/selects'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { Badge } from '@/ui/feedback/Badge'
import { Reading } from '@/ui/feedback/Feedback'
import { SelectField } from '@/ui/form/Choice'
import { DateField, Field, TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

import { kejadianKhususQuery } from './queries'
import { kejadianLabels, type KejadianKhusus } from './rules'
import { useCreateKejadian, useDeleteKejadian } from './writes'

/** The school's unusual days. One of distance learning moves that day's lessons online. */
export default memo(function KejadianKhususPanel(props: { tanggal?: string }) {
  // Called unconditionally because hooks may not depend on the prop; its value is used only when
  // `tanggal` is undefined.
  const today = useToday()
  const { tanggal = today } = props
  const events = useQuery(kejadianKhususQuery())
  // Holds the kind the form starts with and doubles as the open flag: undefined means closed.
  // Since the form is mounted only while this is set, each opening starts with fresh fields.
  const [adding, add] = useState<KejadianKhusus['jenis']>()
  // The confirmation text is built from the row being deleted, so removing a PJJ event also warns
  // that lessons that day go back to face-to-face.
  const remove = useRowAction<KejadianKhusus>(useDeleteKejadian(), ({ keterangan, jenis }) => ({
    title: 'Hapus kejadian khusus?',
    description: `"${keterangan}" dihapus.${jenis === 'PJJ' ? ' KBM hari itu kembali tatap muka.' : ''}`,
    confirmText: 'Hapus',
    style: 'danger',
  }))
  return (
    <div className="grid gap-3">
      <div className="flex flex-wrap items-center gap-2">
        <p className="min-w-56 flex-1 text-sm text-muted">
          Selama mode PJJ aktif, setiap sesi yang dibuka pada hari itu mendapat ruang daring.
        </p>
        <AppButton variant="outline" onClick={() => add('LAINNYA')}>
          Catat Kejadian
        </AppButton>
        <AppButton onClick={() => add('PJJ')}>Aktifkan PJJ</AppButton>
      </div>
      {!events.data && <Reading query={events} name="Kejadian khusus" />}
      {events.data?.length === 0 && <p className="py-8 text-center text-muted">Belum ada kejadian khusus.</p>}
      <ul className="divide-y border-t empty:hidden">
        {events.data?.map((event) => (
          <li key={event.id} className="flex items-center gap-3 py-2.5">
            <div className="min-w-0 grow">
              <p className="font-medium wrap-anywhere">{event.keterangan}</p>
              <p className="text-sm text-muted">
                {formatHariTanggal(event.tanggal)} ·{' '}
                {event.Kelas?.nama_kelas ?? (event.kelas_id ? 'Satu kelas' : 'Seluruh sekolah')}{' '}
                <Badge variant={event.jenis === 'PJJ' ? 'info' : 'default'}>
                  {kejadianLabels[event.jenis] ?? event.jenis}
                </Badge>
              </p>
            </div>
            <IconButton
              label={`Hapus ${event.keterangan}`}
              icon={Trash2}
              variant="remove"
              onClick={() => remove.run(event)}
            />
          </li>
        ))}
      </ul>
      {adding && <EventForm tanggal={tanggal} jenis={adding} onClose={() => add(undefined)} />}
    </div>
  )
})

/**
 * `trim` runs before `min`, so a description of nothing but spaces is refused. `kelas_id` may stay
 * empty, which stands for the whole school.
 */
const schema = z.object({
  tanggal: z.string().min(1, 'Tanggal wajib diisi'),
  jenis: z.enum(['PJJ', 'DARURAT', 'KEGIATAN', 'LAINNYA']),
  kelas_id: z.string(),
  keterangan: z.string().trim().min(1, 'Keterangan wajib diisi'),
})

/**
 * The choices follow the key order of `kejadianLabels`. A kind added there must also be added to
 * the enum in `schema`, or the form would offer a value that it then refuses.
 */
const kinds = Object.entries(kejadianLabels).map(([value, label]) => ({ value, label }))

/**
 * Taking `onClose` out first leaves just `tanggal` and `jenis` in `start`, so the callback does
 * not end up among the form's values.
 */
function EventForm({ onClose, ...start }: Pick<KejadianKhusus, 'tanggal' | 'jenis'> & { onClose: () => void }) {
  const save = useCreateKejadian()
  const form = useRecordForm({
    schema,
    blank: { ...start, kelas_id: '', keterangan: '' },
    // An empty class becomes null, the value that the list shows as "Seluruh sekolah". The form
    // closes on success only, so a failed save leaves the typed values in place.
    save: (event) => save.mutate({ ...event, kelas_id: event.kelas_id || null }, { onSuccess: onClose }),
  })
  return (
    <FormModal
      title="Catat Kejadian Khusus"
      size="lg"
      form={form}
      save={save}
      submitText="Simpan"
      failed="Gagal mencatat kejadian khusus"
      onClose={onClose}
    >
      <DateField form={form} name="tanggal" label="Tanggal" required />
      <SelectField form={form} name="jenis" label="Jenis Kejadian" options={kinds} />
      <Field form={form} name="kelas_id" label="Kelas" wide>
        {(control) => <KelasSelect {...control} clearable placeholder="Seluruh sekolah" />}
      </Field>
      <TextField form={form} name="keterangan" label="Keterangan" required wide />
    </FormModal>
  )
}
