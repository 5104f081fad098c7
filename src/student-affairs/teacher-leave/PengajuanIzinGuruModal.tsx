/*
 * Collects a leave request, checks it, and shows the lessons it would touch while it is being
 * typed. The watched values are turned into a period, the period feeds the impact query, and the
 * classes found there become the task fields. The schema derives its dates and times with the same
 * leavePeriodOf, so the check and the preview judge one period. On saving, leaveBodyOf shapes the
 * typed values into the request, and the dialog closes once the server has accepted it.
 */
import { useQuery } from '@tanstack/react-query'
import { useWatch } from 'react-hook-form'
import toast from 'react-hot-toast'
import { z } from 'zod'

import { isSafeLink } from '@/core/links'
import { useRoleFlags } from '@/core/rights'
import { getTenantToday } from '@/core/time'
import { GuruSelect } from '@/pickers/selects'
import { AppInput } from '@/ui/controls/AppInput'
import { SelectField, SwitchField } from '@/ui/form/Choice'
import { DateField, Field, TextareaField, TextField } from '@/ui/form/Field'
import { FormModal, FormSection, useRecordForm } from '@/ui/form/FormModal'

import { LeaveImpact, OwnRequests } from './LeaveParts'
import { guruIzinQueries } from './queries'
import { leaveBodyOf, leavePeriodOf, type LeaveValues } from './rules'
import { fallbackFor, useSubmitLeave } from './writes'

type Props = {
  onClose: () => void
  /** The duty desk files it for a colleague. */
  forOthers?: boolean
}

const incomplete = 'Mohon lengkapi tanggal dan alasan permohonan.'

/**
 * A bare z.custom accepts whatever it gets, so every check lives in the refinement. Values come
 * out as typed: the trimming here serves the tests and does not alter what is passed on.
 */
const schemaOf = (choosesTeacher: boolean) =>
  z.custom<LeaveValues>().superRefine((values, context) => {
    const { tanggal_mulai, tanggal_selesai, jam_mulai, jam_selesai } = leavePeriodOf(values)
    const link = values.attachment_url.trim()
    // Each entry is either falsy or the message to show. With several days from 2026-03-02, an end
    // of 2026-03-01 gives the order message and a blank end gives the incomplete one. Times
    // compare as zero-padded text, so 07:00 to 12:00 passes while two equal times fail.
    const problems = {
      guru_id: choosesTeacher && !values.guru_id && 'Guru wajib dipilih.',
      tanggal_mulai: !tanggal_mulai && incomplete,
      tanggal_selesai:
        values.tipe_durasi === 'MULTI_HARI' &&
        (tanggal_selesai ? tanggal_selesai < tanggal_mulai && 'Tanggal selesai mendahului tanggal mulai.' : incomplete),
      jam_selesai:
        values.tipe_durasi === 'SEBAGIAN_SESI' &&
        !(jam_mulai && jam_selesai && jam_mulai < jam_selesai) &&
        'Jam selesai harus setelah jam mulai.',
      alasan: !values.alasan.trim() && incomplete,
      attachment_url: link && !isSafeLink(link) && 'Tautan harus diawali http:// atau https://.',
    }
    // The keys above double as form field names, since the path decides under which field a
    // message appears. A misspelt key would block sending without a visible reason at its field.
    for (const [field, message] of Object.entries(problems)) {
      if (message) context.addIssue({ code: 'custom', path: [field], message })
    }
  })

const kinds = [
  { value: 'SAKIT', label: 'Sakit' },
  { value: 'DINAS_LUAR', label: 'Dinas Luar' },
  { value: 'IZIN_PRIBADI', label: 'Izin Pribadi' },
  { value: 'CUTI', label: 'Cuti' },
]

const durations = [
  { value: 'SEHARI', label: 'Satu hari penuh' },
  { value: 'SEBAGIAN_SESI', label: 'Sebagian sesi' },
  { value: 'MULTI_HARI', label: 'Beberapa hari' },
]

/**
 * Kinds missing here take the general label given where the link field is drawn.
 */
const letters: Record<string, string> = { SAKIT: 'Tautan Surat Dokter', DINAS_LUAR: 'Tautan Surat Tugas' }

/** A teacher asks for leave, and sees which lessons it touches. */
export default function PengajuanIzinGuruModal({ onClose, forOthers }: Props) {
  const { activeGuruId } = useRoleFlags()
  // Someone without a teacher record of his own has to name one, even when the dialog was not
  // opened for others. This one flag decides the required check, the teacher field and whether the
  // own requests are listed.
  const choosesTeacher = forOthers || !activeGuruId
  const submit = useSubmitLeave()
  // Both dates start as today, so a teacher filing for himself sees his lessons at once. The times
  // are filled in although their fields stay hidden until part of a day is chosen.
  const blank: LeaveValues = {
    guru_id: '',
    tipe_izin: 'SAKIT',
    tipe_durasi: 'SEHARI',
    tanggal_mulai: getTenantToday(),
    tanggal_selesai: getTenantToday(),
    jam_mulai: '07:00',
    jam_selesai: '12:00',
    alasan: '',
    instruksi_tugas: '',
    is_per_kelas: false,
    tugas_per_kelas: {},
    attachment_url: '',
  }
  const form = useRecordForm({
    schema: schemaOf(choosesTeacher),
    blank,
    save: (typed) =>
      submit.mutate(leaveBodyOf(typed), {
        // Closing waits for success, so a failed request leaves the form open with everything that
        // was typed.
        onSuccess: () => {
          toast.success('Pengajuan izin/dinas berhasil dikirim dan menunggu persetujuan!', { icon: '🚀' })
          onClose()
        },
      }),
  })
  // Watching the whole form redraws it on each change, which keeps the preview, the date fields
  // and the link label in step with the typing.
  const values = useWatch({ control: form.control }) as LeaveValues
  const period = leavePeriodOf(values)
  // An end that is blank or before the start makes this false, as does a teacher still to be
  // chosen. The same flag hides the lesson list, so no half-typed period is presented as having no
  // lessons.
  const isKnown =
    !!period.tanggal_mulai && period.tanggal_mulai <= period.tanggal_selesai && (!choosesTeacher || !!period.guru_id)
  const impact = useQuery(guruIzinQueries.impact(isKnown ? period : undefined))
  // A class met in several lessons needs one task field: X AKL 1 twice and X AKL 2 once give two
  // names. Before the answer arrives the set is built from undefined and is simply empty.
  const classes = [...new Set(impact.data?.flatMap(({ sessions }) => sessions.map(({ nama_kelas }) => nama_kelas)))]
  // The map is written back whole on each keystroke. Setting a single entry through a field path
  // would split a class name at its dots.
  const tasks = values.tugas_per_kelas

  return (
    <FormModal
      title="Pengajuan Izin / Dinas Guru"
      form={form}
      save={submit}
      submitText="Kirim Pengajuan"
      failed={fallbackFor(submit.error, 'Gagal mengirim pengajuan.')}
      onClose={onClose}
    >
      {choosesTeacher && (
        <Field form={form} name="guru_id" label="Guru" required wide>
          {(control) => <GuruSelect {...control} jenisPtk="ALL" onValueChange={control.onChange} />}
        </Field>
      )}
      <SelectField form={form} name="tipe_izin" label="Jenis Izin" options={kinds} />
      <SelectField form={form} name="tipe_durasi" label="Durasi" options={durations} />
      {values.tipe_durasi === 'MULTI_HARI' ? (
        <>
          <DateField form={form} name="tanggal_mulai" label="Tanggal Mulai" required />
          <DateField form={form} name="tanggal_selesai" label="Tanggal Selesai" required />
        </>
      ) : (
        <DateField form={form} name="tanggal_mulai" label="Tanggal" required />
      )}
      {values.tipe_durasi === 'SEBAGIAN_SESI' && (
        <div className="grid grid-cols-2 gap-2">
          <TextField form={form} name="jam_mulai" label="Jam Mulai" type="time" required />
          <TextField form={form} name="jam_selesai" label="Jam Selesai" type="time" required />
        </div>
      )}
      <TextareaField form={form} name="alasan" label="Alasan" required rows={2} />
      <TextField
        form={form}
        name="attachment_url"
        label={letters[values.tipe_izin] ?? 'Tautan Surat Keterangan'}
        type="url"
        placeholder="https://"
        wide
      />
      <FormSection title="Kelas yang Ditinggalkan">
        {isKnown && <LeaveImpact impact={impact} />}
        <TextareaField form={form} name="instruksi_tugas" label="Instruksi Tugas" rows={2} />
        {classes.length > 0 && <SwitchField form={form} name="is_per_kelas" label="Tugas berbeda untuk tiap kelas" />}
        {values.is_per_kelas &&
          // A task stays in sight when its class drops out of the period, since it would still be sent.
          [...new Set([...classes, ...Object.keys(tasks)])].map((kelas) => (
            <AppInput
              key={kelas}
              label={`Tugas ${kelas}`}
              value={tasks[kelas] ?? ''}
              onChange={({ target }) =>
                form.setValue('tugas_per_kelas', { ...tasks, [kelas]: target.value }, { shouldDirty: true })
              }
            />
          ))}
      </FormSection>
      {!choosesTeacher && <OwnRequests />}
    </FormModal>
  )
}
