/*
 * Edits the minutes of one exam session, whether they are stored already or are being started. The
 * form waits for a new read of both sessions and minutes, settles once on a starting record, and
 * keeps that record while it is open. Choosing a session later copies that session's data over the
 * typed fields. Saving lays the typed fields over the record and closes the dialog when the write
 * succeeds. Photos are kept in the form as data URLs until then.
 */
import { useQuery } from '@tanstack/react-query'
import { Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useController, useWatch } from 'react-hook-form'
import toast from 'react-hot-toast'
import { z } from 'zod'

import { readAsDataUrl } from '@/core/files'
import { errorText } from '@/core/request'
import { getTenantToday } from '@/core/time'
import { IconButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { FileButton } from '@/ui/controls/FileButton'
import { LabelledSelect } from '@/ui/controls/LabelledSelect'
import { DateField, NumberField, TextareaField, TextField } from '@/ui/form/Field'
import { FormModal, FormSection, useRecordForm, type RecordForm } from '@/ui/form/FormModal'
import { compressImage } from '@/ui/people/compressImage'

import { photoAddress, PRINTED_PHOTOS } from './minutesText'
import { ukkQueries } from './queries'
import {
  blankMinutes,
  minutesOf,
  newMinutes,
  photoOf,
  takenFrom,
  type Exam,
  type MinutesPhoto,
  type UkkMinutes,
  type UkkSession,
} from './rules'
import { Signatures } from './Signatures'
import { CompanyField, TeacherField } from './SuggestedField'
import { useSaveMinutes } from './writes'

/** Stored ones, or new ones of a session; those of none only borrow the first session's data. */
export type MinutesOf = { record?: UkkMinutes; session?: UkkSession }
type Props = { exam: Exam; of: MinutesOf; panitia: string; onClose: () => void }

/**
 * Trims before later checks run, so a session name of three blanks becomes empty and fails the
 * minimum length of 1.
 */
const text = z.string().trim()
const optional = z.string().nullable()
const count = z.int('Isi dengan bilangan bulat').min(0, 'Min 0')
/**
 * The last rule compares two fields, so it sits on the object and its message is pointed at
 * jumlah_hadir: 30 present of 30 passes, 31 of 30 does not.
 */
const schema = z
  .object({
    jadwal_id: optional,
    nama_sesi: text.min(1, 'Nama sesi wajib diisi'),
    tanggal: text.min(1, 'Tanggal wajib diisi'),
    jam_mulai: text,
    jam_selesai: text,
    ruang: text,
    jumlah_peserta: count,
    jumlah_hadir: count,
    catatan_pelaksanaan: text,
    kendala: text,
    penguji_internal: text,
    penguji_eksternal: text,
    mitra_nama: text,
    panitia: text,
    foto_dokumentasi: z.array(z.custom<MinutesPhoto>()),
    ttd_penguji_internal: optional,
    ttd_penguji_eksternal: optional,
    ttd_panitia: optional,
  })
  .refine((typed) => typed.jumlah_hadir <= typed.jumlah_peserta, {
    path: ['jumlah_hadir'],
    message: 'Melebihi jumlah peserta terdaftar',
  })

/**
 * The input side of the schema: values as the fields hold them, before trimming.
 */
type Typed = z.input<typeof schema>

/**
 * The form holds null where nothing is linked or signed; the save below turns a null jadwal_id
 * back into undefined.
 */
const blank: Typed = {
  ...blankMinutes,
  jadwal_id: null,
  ttd_penguji_internal: null,
  ttd_penguji_eksternal: null,
  ttd_panitia: null,
}

export default function UkkMinutesForm({ exam, of, panitia, onClose }: Props) {
  // Since the page was opened, somebody may stand in for an examiner, or have begun these minutes.
  // Always read: after a clock was put back, nothing would be stale, and the form would wait for ever.
  const readSessions = useQuery({ ...ukkQueries.sessions(exam), refetchOnMount: 'always' })
  const readMinutes = useQuery({ ...ukkQueries.minutes(exam), refetchOnMount: 'always' })
  const sessions = readSessions.data ?? []
  // Set once and then left alone, so a later refetch cannot swap the record under somebody who is
  // typing.
  const [record, begin] = useState<UkkMinutes>()
  // Sets state during render, which React permits because the guard turns false as soon as a
  // record exists. A failed read also counts as fetched, hence the fallbacks to an empty list and
  // to the objects passed in.
  if (!record && readSessions.isFetchedAfterMount && readMinutes.isFetchedAfterMount) {
    const all = readMinutes.data ?? []
    // Prefers the session as just read; the one passed in serves if it is no longer in the list.
    const session = of.session && (sessions.find(({ id }) => id === of.session!.id) ?? of.session)
    // Given a record, takes its newest copy by id. Given a session, looks for minutes that already
    // belong to it, so they are continued and not begun twice. Given neither, this is undefined
    // and new minutes follow.
    const stored = of.record
      ? (all.find(({ id }) => id === of.record!.id) ?? of.record)
      : session && minutesOf(session, all)
    const start = { count: all.length, today: getTenantToday(), panitia }
    // With no session given and A and B in the list, A is passed along but isLinked is false. With
    // an empty list, the session is undefined.
    begin(stored ?? newMinutes({ session: session ?? sessions[0], isLinked: !!session, ...start }))
  }
  const save = useSaveMinutes(exam)
  const form = useRecordForm({
    schema,
    blank,
    mode: 'edit',
    record,
    readAgain: undefined, // the write itself puts it into the list as it is by then,
    // Does nothing without a copy. The spread order matters: the copy comes first, so fields that
    // the form doesn't know, such as the id, survive, and typed values win over the rest.
    save: ({ jadwal_id, ...typed }, copy) =>
      copy &&
      save.mutate({ copy, typed: { ...copy, ...typed, jadwal_id: jadwal_id ?? undefined } }, { onSuccess: onClose }),
  })
  // Watched so that the session choice and the absentee hint follow the typing. The hint stops at
  // zero: 30 registered and 28 present gives 2, while 28 and 30 gives 0 and not -2.
  const [linked, registered, present] = useWatch({
    control: form.control,
    name: ['jadwal_id', 'jumlah_peserta', 'jumlah_hadir'],
  })

  // The empty choice finds no session, so it only clears the link and leaves the other fields as
  // typed. A real session overwrites each field that takenFrom returns.
  function sync(id: string) {
    const session = sessions.find((one) => one.id === id)
    for (const [name, value] of Object.entries({
      jadwal_id: session?.id ?? null,
      ...(session && takenFrom(session)),
    })) {
      // setValue does not mark a field as changed unless asked, so without shouldDirty the form
      // would not count these as edits. The cast is needed because Object.entries loses the key
      // types.
      form.setValue(name as keyof Typed, value, { shouldDirty: true })
    }
    if (session) toast.success(`Data Berita Acara diselaraskan dengan ${session.nama_sesi}`)
  }

  // Until a starting record is chosen, FormModal gets the minutes query with its data removed.
  // Otherwise data left in the cache would make the read look finished while there is no record to
  // show.
  return (
    <FormModal
      title="Berita Acara Pelaksanaan UKK"
      size="4xl"
      submitText="Simpan"
      name="Berita acara"
      form={form}
      record={record ? readMinutes : ({ ...readMinutes, data: undefined } as typeof readMinutes)}
      save={save}
      onClose={onClose}
    >
      <LabelledSelect
        label="Selaraskan dengan Sesi"
        value={linked ?? ''}
        onChange={sync}
        options={[
          { value: '', label: 'Tanpa sesi' },
          ...sessions.map(({ id, nama_sesi }) => ({ value: id, label: nama_sesi })),
        ]}
      />
      <TextField form={form} name="nama_sesi" label="Nama Sesi" required />
      <DateField form={form} name="tanggal" label="Tanggal" required />
      <TextField form={form} name="ruang" label="Ruang / Laboratorium" />
      <TextField form={form} name="jam_mulai" type="time" label="Jam Mulai" />
      <TextField form={form} name="jam_selesai" type="time" label="Jam Selesai" />
      <NumberField form={form} name="jumlah_peserta" label="Peserta Terdaftar" inputMode="numeric" />
      <NumberField
        form={form}
        name="jumlah_hadir"
        label="Peserta Hadir"
        inputMode="numeric"
        hint={`Tidak hadir: ${Math.max(0, registered - present)} orang`}
      />
      <TeacherField form={form} name="penguji_internal" label="Penguji Internal" />
      <TeacherField form={form} name="panitia" label="Ketua Panitia" />
      <TextField form={form} name="penguji_eksternal" label="Penguji Eksternal (DU/DI)" />
      <CompanyField form={form} name="mitra_nama" label="Perusahaan Penguji Eksternal" />
      <TextareaField form={form} name="catatan_pelaksanaan" label="Catatan Pelaksanaan" />
      <TextareaField form={form} name="kendala" label="Kendala & Solusi" />
      <FormSection title="Tanda Tangan">
        <Signatures
          form={form}
          signers={[
            ['ttd_penguji_internal', 'Tanda Tangan Penguji Internal'],
            ['ttd_penguji_eksternal', 'Tanda Tangan Penguji Eksternal'],
            ['ttd_panitia', 'Tanda Tangan Ketua Panitia'],
          ]}
        />
      </FormSection>
      <Photos form={form} />
    </FormModal>
  )
}

function Photos({ form }: { form: RecordForm<Typed> }) {
  const { value: photos, onChange } = useController({ control: form.control, name: 'foto_dokumentasi' }).field
  const [isReading, setReading] = useState(false)
  // Takes the files one after another, which keeps the order in which they were picked. The try
  // block sits inside the loop, so a file that cannot be read is reported by name and the next
  // ones still go in.
  async function add(files: File[]) {
    setReading(true)
    for (const file of files) {
      try {
        // The picture goes through compressImage first, so the data URL kept in the record is
        // built from that result and not from the picked file.
        const url = await readAsDataUrl(await compressImage(file, 1000, 1000, 0.75))
        // Reads the present list from the form. The photos variable belongs to the render in which
        // adding began: with three files, appending to it would leave just the third, and captions
        // typed meanwhile would be lost.
        onChange([...form.getValues('foto_dokumentasi'), { url, caption: '' }])
      } catch (error) {
        toast.error(`${file.name}: ${errorText(error, 'File gambar tidak valid')}`)
      }
    }
    setReading(false)
  }
  // Entries pass through photoOf for display, and editing a caption writes that one entry back as
  // url and caption. Both with and toSpliced return new arrays, so the form's current value is not
  // mutated.
  return (
    <FormSection title="Foto Dokumentasi">
      {photos.map(photoOf).map(({ url, caption }, place) => (
        <div key={place} className="grid grid-cols-[1fr_auto] gap-2">
          <img
            src={photoAddress(url) || undefined}
            alt={`Preview ${place + 1}`}
            className="col-span-full h-36 w-full rounded-md bg-sunken object-contain"
          />
          <AppInput
            aria-label={`Caption foto ${place + 1}`}
            placeholder={`Caption foto ${place + 1} (cth: Pengujian Praktik Siswa)`}
            value={caption}
            onChange={({ target }) => onChange(photos.with(place, { url, caption: target.value }))}
          />
          <IconButton
            label={`Hapus foto ${place + 1}`}
            title="Hapus foto"
            icon={Trash2}
            isOnce
            onClick={() => onChange(photos.toSpliced(place, 1))}
          />
        </div>
      ))}
      <div className="col-span-full flex flex-wrap items-center gap-2 text-sm text-muted">
        <FileButton
          fileLabel="Berkas foto"
          accept="image/*"
          multiple
          isLoading={isReading}
          onPick={(...files) => void add(files)}
        >
          Tambah Foto
        </FileButton>
        {PRINTED_PHOTOS} foto pertama ikut dicetak.
      </div>
    </FormSection>
  )
}
