/*
 * Edits or shows the journal of one lesson in a form dialog. The journal comes from the caller or,
 * failing that, from a fresh read of the lesson; a draft and the lesson's learning goals can then
 * fill in the topic and description. On saving, the form's values are laid over the stored
 * journal, so that what the form does not show survives. Choosing an online mode reveals the task
 * fields, and the schema then demands at least one of them.
 */
import { useQuery } from '@tanstack/react-query'
import { useEffect, type ComponentProps } from 'react'
import { useWatch } from 'react-hook-form'
import toast from 'react-hot-toast'
import { z } from 'zod'

import { useRoleFlags } from '@/core/rights'
import { atpQueries } from '@/curriculum/planning/queries'
import { perangkatAjarQuery } from '@/curriculum/repository/queries'
import { AppButton } from '@/ui/controls/AppButton'
import { Modal } from '@/ui/dialog/Modal'
import { SelectField } from '@/ui/form/Choice'
import { Field, NumberField, TextareaField, TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import { sesiApi } from './api'
import { sesiQuery } from './queries'
import { isOnline, meetingRoomOf, type ProgresMateri } from './rules'
import { useSaveJurnal } from './writes'

type JurnalProps = {
  onClose: () => void
  sesiId?: string
  /** What is written already. */
  initialData?: ProgresMateri | null
  /** What comes from the lesson's material, as if it were typed. */
  draft?: Pick<ProgresMateri, 'judul_materi' | 'deskripsi'>
  onSaved?: () => void
  /** For whoever looks at another's journal. */
  isReadOnly?: boolean
}

/** A lesson's journal: what was taught, how far the class got, and what online students have to do. */
export default function JurnalKbmModal(props: JurnalProps) {
  // The check sits outside Journal so that its queries and form have an id from their first
  // render.
  if (props.sesiId) return <Journal {...props} sesiId={props.sesiId} />
  return (
    <Modal title="Jurnal KBM" onClose={props.onClose}>
      ID Sesi KBM tidak ditemukan. Silakan buka sesi mengajar terlebih dahulu.
    </Modal>
  )
}

/**
 * The percentage may be null, which stands for an empty field. The last rule spans four fields,
 * and spaces alone do not satisfy it; its message is attached to instruksi_tugas, so it appears at
 * a field that online modes show.
 */
const schema = z
  .object({
    judul_materi: z.string().trim().min(1, 'Judul materi wajib diisi'),
    deskripsi: z.string(),
    pencapaian_persen: z.number().min(0, 'Minimal 0%').max(100, 'Maksimal 100%').nullable(),
    kendala: z.string(),
    mode_pelaksanaan: z.string(),
    instruksi_tugas: z.string(),
    perangkat_ajar_id: z.string().nullable(),
    file_tugas_url: z.string(),
    /** One link a line. */
    referensi: z.string(),
  })
  .refine(
    ({ mode_pelaksanaan, instruksi_tugas, perangkat_ajar_id, file_tugas_url, referensi }) =>
      !isOnline(mode_pelaksanaan) ||
      [instruksi_tugas, perangkat_ajar_id, file_tugas_url, referensi].some((text) => text?.trim()),
    {
      path: ['instruksi_tugas'],
      message:
        'Untuk KBM Daring/PJJ, wajib menyematkan minimal Modul, Uraian Tugas, atau Referensi belajar bagi siswa.',
    },
  )

const blank = {
  judul_materi: '',
  deskripsi: '',
  pencapaian_persen: 100,
  kendala: '',
  mode_pelaksanaan: 'TATAP_MUKA',
  instruksi_tugas: '',
  perangkat_ajar_id: null,
  file_tugas_url: '',
  referensi: '',
}

const referencesOf = (stored?: { referensi_json?: unknown }) =>
  Array.isArray(stored?.referensi_json) ? (stored.referensi_json as unknown[]) : []
/**
 * Tests only the type: any string counts as a link, whatever it says.
 */
const isLink = (reference: unknown) => typeof reference === 'string'

const modes = [
  { value: 'TATAP_MUKA', label: 'Tatap Muka' },
  { value: 'DARING_LIVE', label: 'Daring: Kelas Langsung' },
  { value: 'DARING_TUGAS', label: 'Daring: Tugas Mandiri' },
]

function Journal({ sesiId, initialData, draft, isReadOnly, onSaved, onClose }: JurnalProps & { sesiId: string }) {
  // Whoever has only the lesson's id must not write over a journal that he has not seen.
  const read = useQuery({ ...sesiQuery(sesiId), enabled: !initialData })
  // A cached lesson is held back until a fetch has ended since this dialog mounted. Otherwise the
  // form could start from an old copy of the journal, and saving would put that copy back.
  const sesi = read.isFetchedAfterMount ? read : ({ ...read, data: undefined } as typeof read)
  // Undefined means that nothing has been written yet, or that the lesson is still being read;
  // isKnown below tells the two apart.
  const stored = initialData ?? sesi.data?.ProgresMateri ?? undefined
  const save = useSaveJurnal(sesiId)
  const form = useRecordForm({
    schema,
    // How far the class got is proposed for a new journal only.
    blank: { ...blank, pencapaian_persen: stored ? null : blank.pencapaian_persen } as z.infer<typeof schema>,
    mode: isReadOnly ? 'view' : 'edit',
    record: stored,
    // Asks the API directly instead of taking the lesson from the query result, and falls back to
    // the journal at hand if the lesson has none.
    readAgain: async () => (await sesiApi.getSesi(sesiId)).ProgresMateri ?? stored,
    // Only string references can be edited as lines; entries of another type are left out here and
    // put back when saving.
    shown: (stored) => ({ referensi: referencesOf(stored).filter(isLink).join('\n') }),
    save: ({ referensi, ...jurnal }, stored) => {
      // Blank lines vanish, because flatMap flattens an empty array to nothing: the lines a,
      // blank, b give two links.
      const links = referensi.split('\n').flatMap((line) => line.trim() || [])
      // A live lesson keeps the room it already has, so saving again does not move the class
      // elsewhere. The other modes clear it.
      const meeting_room_id =
        jurnal.mode_pelaksanaan === 'DARING_LIVE' ? stored?.meeting_room_id || meetingRoomOf(sesiId) : null
      // The order matters: stored fields come first so that the form's values win. References that
      // are not strings end up behind the links, so a stored link, object, link is sent as link,
      // link, object.
      const body = {
        ...stored,
        ...jurnal,
        meeting_room_id,
        referensi_json: [...links, ...referencesOf(stored).filter((one) => !isLink(one))],
      }
      save.mutate(body, {
        onSuccess: () => {
          toast.success(
            isOnline(jurnal.mode_pelaksanaan)
              ? 'Ruang KBM Daring & Laporan Mengajar berhasil dipublikasikan! ✨'
              : 'Jurnal KBM berhasil disimpan! ✨',
          )
          onSaved?.()
          onClose()
        },
      })
    },
  })
  const { setValue } = form
  const isKnown = !!(initialData ?? sesi.data)
  // Waits for the lesson itself, since only that tells of a remote day. A journal that exists
  // keeps the mode it was stored with.
  const isRemoteDay = !stored && !!sesi.data?.is_pjj_daring && !isReadOnly
  useEffect(() => {
    if (isRemoteDay) setValue('mode_pelaksanaan', 'DARING_LIVE')
  }, [isRemoteDay, setValue])
  // The draft replaces the topic and description even where a stored journal has them, but an
  // empty part of it changes nothing. The effect compares draft by identity, so the caller must
  // pass the same object between renders; a new one each time would overwrite what is being typed.
  useEffect(() => {
    if (!isKnown) return
    if (draft?.judul_materi) setValue('judul_materi', draft.judul_materi, { shouldDirty: true })
    if (draft?.deskripsi) setValue('deskripsi', draft.deskripsi, { shouldDirty: true })
  }, [isKnown, draft, setValue])
  const goals = useQuery({ ...atpQueries.forSession(sesiId), enabled: !isReadOnly }).data?.tujuan_pembelajaran ?? []
  const isRemote = isOnline(useWatch({ control: form.control, name: 'mode_pelaksanaan' }))
  return (
    <FormModal
      title="Jurnal KBM"
      form={form}
      record={initialData ? undefined : sesi}
      save={save}
      submitText={isRemote ? 'Publikasikan' : 'Simpan Jurnal'}
      failed="Gagal menyimpan Jurnal KBM"
      onClose={onClose}
    >
      {!isReadOnly && goals.length > 0 && (
        <div
          role="group"
          aria-label="Tujuan pembelajaran dari ATP"
          className="col-span-full flex gap-1.5 overflow-x-auto pb-1"
        >
          {goals.map(({ id, kode_tp, judul_materi, deskripsi_tp }) => (
            <AppButton
              key={id}
              variant="outline"
              size="sm"
              onClick={() => {
                // Validated at once, so that an error about a missing topic goes away with the
                // choice.
                form.setValue('judul_materi', judul_materi, { shouldDirty: true, shouldValidate: true })
                // What the teacher has typed stays.
                const typed = form.getValues('deskripsi')
                // Text equal to some goal's description counts as coming from an earlier click and
                // may be replaced. Picking one goal and then another swaps the description; after
                // a single word is added to it, only the topic changes.
                if (!typed || goals.some((goal) => goal.deskripsi_tp === typed))
                  form.setValue('deskripsi', deskripsi_tp, { shouldDirty: true })
              }}
            >
              {kode_tp} {judul_materi}
            </AppButton>
          ))}
        </div>
      )}
      <TextField form={form} name="judul_materi" label="Judul Materi" required wide />
      <TextareaField form={form} name="deskripsi" label="Uraian Materi & Capaian" wide />
      <SelectField form={form} name="mode_pelaksanaan" label="Pelaksanaan" options={modes} />
      <NumberField form={form} name="pencapaian_persen" label="Ketercapaian Materi (%)" />
      <TextareaField
        form={form}
        name="kendala"
        label="Catatan Kelas"
        hint="Kendala, atau siswa yang perlu perhatian"
        wide
      />
      {isRemote && (
        <>
          <Field form={form} name="perangkat_ajar_id" label="Modul Ajar" show={(id) => (id ? 'Disematkan' : '-')} wide>
            {({ onChange, ...control }) => (
              <ModuleChoice {...control} sesiId={sesiId} onChange={(id) => onChange(id || null)} />
            )}
          </Field>
          <TextareaField form={form} name="instruksi_tugas" label="Uraian Tugas" wide />
          <TextField form={form} name="file_tugas_url" label="Tautan Berkas Tugas" wide />
          <TextareaField form={form} name="referensi" label="Referensi Belajar" hint="Satu tautan setiap baris" wide />
        </>
      )}
    </FormModal>
  )
}

/** The documents of the lesson's teacher, those of its subject first. */
function ModuleChoice({ sesiId, ...select }: { sesiId: string } & ComponentProps<typeof SearchableSelect<string>>) {
  // Reads the lesson for itself, because Journal does not fetch it when the caller supplied the
  // journal.
  const sesi = useQuery(sesiQuery(sesiId))
  const { activeGuruId } = useRoleFlags()
  // Stays undefined until the lesson is there, which keeps the documents query from running
  // without a teacher.
  const guru_id = sesi.data && (sesi.data.guru_pelaksana_id || sesi.data.guru_id || activeGuruId)
  const documents = useQuery({ ...perangkatAjarQuery({ guru_id }), enabled: !!guru_id })
  // Gives 1 or 0, so that subtracting in the sort below puts matching documents first. The sort is
  // stable and works on a copy, leaving the cached list as it was.
  const isOwnSubject = ({ mapel_id }: { mapel_id?: string | null }) => Number(mapel_id === sesi.data?.mapel_id)
  const options = (documents.data ?? [])
    .toSorted((a, b) => isOwnSubject(b) - isOwnSubject(a))
    .map(({ id, judul }) => ({ value: id, label: judul || 'Tanpa judul' }))
  // Retrying starts with the lesson if that failed, as the documents cannot be asked for without
  // it.
  return (
    <SearchableSelect
      {...select}
      clearable
      options={options}
      placeholder="Pilih modul untuk siswa"
      emptyMessage="Belum ada modul ajar."
      isLoading={sesi.isLoading || documents.isLoading}
      isError={sesi.isError || documents.isError}
      refetch={sesi.isError ? sesi.refetch : documents.refetch}
    />
  )
}
