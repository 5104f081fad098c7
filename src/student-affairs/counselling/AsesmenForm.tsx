/*
 * Records or edits one student's assessment result in a modal form. Choosing a standard instrument
 * fills in its name and notes and unfolds a tally sheet, whose score and figures are then written
 * into the same form fields that can be typed in by hand. The name in the form is the one link to
 * the instrument: it is looked up afresh on each render, so typing a listed name exactly unfolds
 * the sheet as well. The report file and the student's name are kept beside the form, and join its
 * values on saving.
 */
import { useState } from 'react'
import { useWatch } from 'react-hook-form'
import { z } from 'zod'

import { getTenantToday } from '@/core/time'
import { StudentField } from '@/pickers/StudentField'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { SimpleFormField } from '@/ui/controls/FieldFrame'
import { Select } from '@/ui/controls/Select'
import { DateField, TextareaField, TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

import { bpbkApi } from './api'
import { ReportFile } from './ReportFile'
import type { Asesmen } from './rules'
import { instruments, resultOf, type AssessmentInstrument } from './rules'
import { useSaveAssessment } from './writes'

/**
 * Student, date and name are required; score and notes may stay empty. The name is trimmed before
 * its length is checked, so blanks alone are refused, and an empty date fails because Date.parse
 * gives NaN for it.
 */
const schema = z.object({
  siswa_id: z.string().min(1, 'Harap pilih siswa terlebih dahulu'),
  tanggal: z.string().refine((day) => !Number.isNaN(Date.parse(day)), 'Format tanggal tidak valid'),
  nama_asesmen: z.string().trim().min(1, 'Nama / tipe asesmen wajib diisi'),
  hasil_skor: z.string().trim(),
  keterangan: z.string().trim(),
})

const catalogue = instruments.map(({ code, singkatan, kategori }) => ({
  value: code,
  label: `${singkatan} (${kategori})`,
}))

/**
 * With a record the form edits it and the student is locked; without one it adds a new result.
 */
export default function AsesmenForm({ record, onClose }: { record?: Asesmen; onClose: () => void }) {
  const save = useSaveAssessment(record?.id)
  // Held for the title of the uploaded file alone, as the form itself keeps just the student's id.
  const [name, setName] = useState(record?.Siswa?.nama_siswa)
  const [file, setFile] = useState<File>()
  const form = useRecordForm({
    schema,
    blank: { siswa_id: '', tanggal: getTenantToday(), nama_asesmen: '', hasil_skor: '', keterangan: '' },
    record,
    readAgain: bpbkApi.find('assessments', record?.siswa_id),
    // The stored moment becomes a day for the date field, and save turns the day back into a
    // moment: 2025-03-04 is read as midnight UTC and goes out as 2025-03-04T00:00:00.000Z.
    shown: ({ tanggal }) => ({ tanggal: getTenantToday(new Date(tanggal)) }),
    // An empty score is sent as null if the record had one, and as undefined if there was nothing
    // to clear; a score of '12' goes as it is. The notes follow the same rule. The dialog closes
    // on success alone, so a failed save keeps what was typed.
    save: ({ tanggal, hasil_skor, keterangan, ...result }) =>
      save.mutate(
        {
          ...result,
          tanggal: new Date(tanggal).toISOString(),
          // Left out, an emptied text would stay as it was.
          hasil_skor: hasil_skor || (record?.hasil_skor ? null : undefined),
          keterangan: keterangan || (record?.keterangan ? null : undefined),
          file,
          fileTitle: `Hasil Asesmen: ${result.nama_asesmen} - ${name || 'Siswa'}`,
        },
        { onSuccess: onClose },
      ),
  })
  // Values set from code count as edits and are validated at once, just as if they had been typed.
  const set = (field: 'nama_asesmen' | 'hasil_skor' | 'keterangan', text: string) =>
    form.setValue(field, text, { shouldDirty: true, shouldValidate: true })
  const named = useWatch({ control: form.control, name: 'nama_asesmen' })
  const instrument = instruments.find(({ nama }) => nama === named)

  // The notes are replaced if they are empty or still the standard text of some instrument; a
  // counsellor's own words stay, without the line of figures. The code must come from the
  // catalogue, since the lookup is not checked for a miss. During this call instrument is still
  // the one from before the choice, so a score typed under a free name is kept.
  function choose(code: string) {
    const { nama, keterangan } = instruments.find((one) => one.code === code)!
    set('nama_asesmen', nama)
    if (instrument) set('hasil_skor', '') // it was the other instrument's, as its figures are
    const written = withoutFigures()
    set('keterangan', !written || instruments.some((one) => one.keterangan === written) ? keterangan : written)
  }
  // Cuts the first line that starts with 'Rincian: ', together with the line break before it:
  // 'Tenang\nRincian: A 3' becomes 'Tenang'. The m flag lets ^ and $ match at each line.
  const withoutFigures = () =>
    form
      .getValues('keterangan')
      .replace(/\n?^Rincian: .*$/m, '')
      .trim()
  // Old figures are cut before the new ones are added at the end, so that using the sheet twice
  // does not pile them up. With no other notes, the trim removes the leading line break.
  function take({ score, figures }: ReturnType<typeof resultOf>) {
    set('hasil_skor', score)
    set('keterangan', `${withoutFigures()}\n${figures}`.trim())
  }
  return (
    <FormModal
      title={record ? 'Edit Hasil Asesmen' : 'Catat Hasil Asesmen'}
      size="xl"
      form={form}
      save={save}
      failed="Gagal menyimpan hasil asesmen"
      onClose={onClose}
    >
      <StudentField
        form={form}
        name="siswa_id"
        student={record?.Siswa}
        disabled={!!record}
        onChange={(student) => setName(student?.nama_siswa)}
      />
      <DateField form={form} name="tanggal" label="Tanggal Tes" required />
      <SimpleFormField label="Instrumen Baku">
        <Select
          options={catalogue}
          placeholder="Pilih, atau ketik namanya"
          value={instrument?.code}
          onChange={choose}
        />
      </SimpleFormField>
      <TextField form={form} name="nama_asesmen" label="Nama / Tipe Asesmen" required wide />
      {instrument && <Tally key={instrument.code} instrument={instrument} onResult={take} />}
      <TextField form={form} name="hasil_skor" label="Skor / Kategori Hasil" wide />
      <TextareaField form={form} name="keterangan" label="Analisis & Rekomendasi" rows={4} />
      <ReportFile title="Berkas hasil" file={file} hasStored={!!record?.dokumen_id} onChange={setFile} />
    </FormModal>
  )
}

type TallyProps = { instrument: AssessmentInstrument; onResult: (result: ReturnType<typeof resultOf>) => void }

/** Sums up the sheet that the student has filled in. */
function Tally({ instrument, onResult }: TallyProps) {
  // Counts live here and are not read back from a saved record. The form keys this sheet by
  // instrument code, so another instrument starts with an empty one.
  const [tally, setTally] = useState<Record<string, number>>({})
  const result = resultOf(instrument, tally)
  // Input is reduced to its digits: '1a2' counts as 12, and an emptied box as 0, which is shown as
  // blank. Nothing reaches the form until the button is pressed, and that stays disabled while
  // there is no score.
  return (
    <fieldset
      aria-label={instrument.singkatan}
      className="col-span-full grid grid-cols-2 gap-2 rounded-md bg-sunken p-3 sm:grid-cols-3"
    >
      <p className="col-span-full text-sm text-muted">{instrument.guide}</p>
      {instrument.aspects.map((aspect) => (
        <AppInput
          key={aspect}
          label={aspect}
          inputMode="numeric"
          maxLength={3}
          placeholder="0"
          value={tally[aspect] || ''}
          onChange={({ target }) => setTally({ ...tally, [aspect]: Number(target.value.replace(/\D/g, '')) })}
        />
      ))}
      <AppButton
        variant="outline"
        className="col-span-full justify-self-end"
        disabled={!result.score}
        onClick={() => onResult(result)}
      >
        Gunakan Hasil
      </AppButton>
    </fieldset>
  )
}
