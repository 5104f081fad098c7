/*
 * Lets a supervisor score one visit, with remarks, a status and a photo. The form starts from the
 * visit, the preset buttons write into the same fields that can be typed in, and the schema checks
 * the values before they go to the score write. A photo takes two steps: picking a file uploads it
 * at once, but the visit gets its address with the next save of the form. A successful save closes
 * the dialog.
 */
import { Camera } from 'lucide-react'
import { useWatch } from 'react-hook-form'
import toast from 'react-hot-toast'
import { z } from 'zod'

import { inList } from '@/core/records'
import { kurikulumApi } from '@/curriculum/api'
import { FileButton } from '@/ui/controls/FileButton'
import { SelectField } from '@/ui/form/Choice'
import { NumberField, TextareaField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'
import { StoredPhoto } from '@/ui/people/StoredPhoto'

import { PresetButtons } from './PresetButtons'
import { STATUS_OPTIONS, SUPERVISI_FEEDBACK_PRESETS, SUPERVISI_SCORE_PRESETS, withLine } from './presets'
import type { SupervisiRecord } from './rules'
import { useScoreSupervisi, useUploadPhoto } from './writes'

/**
 * In bytes: 5 × 1024 × 1024 = 5,242,880. A file of exactly this size still passes, since the check
 * refuses larger ones.
 */
const LARGEST_PHOTO = 5 * 1024 * 1024
const range = 'Nilai observasi harus berupa angka antara 0 hingga 100.'

/**
 * A score that was left empty is null, which the first half lets through so that the second half
 * can refuse it with the Indonesian range message. 0 and 100 are both valid. An empty photo
 * address becomes undefined, so no empty string is sent as a photo.
 */
const schema = z.object({
  nilai: z.number().nullable().pipe(z.number(range).min(0, range).max(100, range)),
  catatan: z.string().trim(),
  status: z.string(),
  foto_kegiatan: z.string().transform((url) => url || undefined),
})
const blank: z.input<typeof schema> = { nilai: null, catatan: '', status: 'COMPLETED', foto_kegiatan: '' }
/**
 * A value set from code counts as an edit and is checked at once, as if it had been typed. Without
 * these flags a preset or a new photo would leave the form looking untouched.
 */
const typed = { shouldDirty: true, shouldValidate: true }

type Props = {
  visit: SupervisiRecord
  onClose: () => void
}

export default function SupervisiPenilaianModal({ visit, onClose }: Props) {
  const save = useScoreSupervisi(visit.id)
  const upload = useUploadPhoto()
  const form = useRecordForm({
    schema,
    blank,
    record: visit,
    readAgain: inList(kurikulumApi.getSupervisi),
    shown: () => ({ status: 'COMPLETED' }),
    save: (score) => save.mutate(score, { onSuccess: onClose }),
  })
  // Subscribes to the field, so the preview and the button text follow a new photo as soon as it
  // is set.
  const photo = useWatch({ control: form.control, name: 'foto_kegiatan' })

  function pick(file: File) {
    // The size is checked before the upload starts, so a file that is too large costs no request
    // and leaves the earlier photo in the form.
    if (file.size > LARGEST_PHOTO) return void toast.error('Ukuran foto maksimal 5 MB')
    upload.mutate(file, {
      onSuccess: (url) => {
        // With no address there is nothing to store, and the photo already in the form stays.
        if (!url) return
        form.setValue('foto_kegiatan', url, typed)
        toast.success('Foto dokumentasi KBM berhasil diunggah')
      },
    })
  }

  return (
    <FormModal
      title={`Penilaian Supervisi: ${visit.Guru?.nama_guru ?? 'Guru'}`}
      form={form}
      save={{ isPending: save.isPending || upload.isPending, error: null }}
      submitText="Simpan Penilaian"
      onClose={onClose}
    >
      {visit.target_pembelajaran && (
        <p className="col-span-full rounded-md bg-sunken p-3 text-base whitespace-pre-line">
          <b className="block font-semibold">Target guru (kesiapan {visit.nilai_self})</b>
          {[visit.target_pembelajaran, visit.catatan_self].filter(Boolean).join('\n')}
        </p>
      )}
      <NumberField form={form} name="nilai" label="Nilai Observasi (0-100)" required min={0} max={100} />
      <SelectField form={form} name="status" label="Status Supervisi" options={STATUS_OPTIONS} />
      <PresetButtons presets={SUPERVISI_SCORE_PRESETS} onPick={(score) => form.setValue('nilai', score, typed)} />
      <TextareaField form={form} name="catatan" label="Catatan & Umpan Balik" rows={3} />
      <PresetButtons
        presets={SUPERVISI_FEEDBACK_PRESETS}
        onPick={(line) => form.setValue('catatan', withLine(form.getValues('catatan'), line), typed)}
      />
      <div className="col-span-full flex items-center gap-3">
        <StoredPhoto foto={photo} alt="Dokumentasi KBM" fallback={null} className="h-20 rounded-md" />
        <FileButton
          variant="outline"
          icon={Camera}
          fileLabel="Foto dokumentasi KBM"
          accept="image/*"
          isLoading={upload.isPending}
          onPick={pick}
        >
          {photo ? 'Ganti Foto' : 'Unggah Foto KBM'}
        </FileButton>
      </div>
    </FormModal>
  )
}
