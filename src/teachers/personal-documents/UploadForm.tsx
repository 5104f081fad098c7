/*
 * A form that uploads one document of a chosen kind. Kind, title and file are local state; `save`
 * checks the owner, the file and the title in that order and then starts the mutation, whose
 * percentage drives the bar. A missing or unsuitable file is reported at its field, the other
 * refusals by toast.
 */
import { useState } from 'react'
import toast from 'react-hot-toast'

import { errorText } from '@/core/request'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Select } from '@/ui/controls/Select'
import { ModalBody } from '@/ui/dialog/Modal'
import { Progress } from '@/ui/feedback/Progress'

import { FileField } from './FilePicker'
import { fileProblem, isOwnerId, memberDocCategoryOptions, type DocumentOwner } from './rules'
import { useUploadDocument } from './writes'

/** Adds a document of any kind. What was typed and chosen stays when the upload fails. */
export function UploadForm({ owner, onClose }: { owner: DocumentOwner; onClose: () => void }) {
  // Starts with a kind already chosen, so `save` needs no check for a missing one.
  const [kategori, setKategori] = useState('KK')
  const [judul, setJudul] = useState('')
  const [file, setFile] = useState<File>()
  // Turns true at the first refused attempt, so the form does not complain about a missing file
  // before the user has tried to save.
  const [wasRefused, refuse] = useState(false)
  const { mutate, isPending, percent } = useUploadDocument(owner, 'Berkas berhasil diunggah!', (error) =>
    toast.error(errorText(error, 'Gagal mengunggah berkas.')),
  )
  // A picked file is judged at once. Without one, the value is false before the first attempt and
  // the request to pick a file after it. Picking a file replaces that message, so `wasRefused`
  // need not be reset.
  const problem = file ? fileProblem(file) : wasRefused && 'Pilih file berkas yang akan diunggah.'

  function save(event: React.SyntheticEvent) {
    event.preventDefault()
    if (!isOwnerId(owner.id)) return toast.error('ID Profil belum siap. Silakan muat ulang halaman.')
    // With no file this brings up the message at the field. With an unsuitable one the message is
    // there already, and this only stops the upload.
    if (!file || problem) return refuse(true)
    if (!judul.trim()) return toast.error('Judul berkas tidak boleh kosong.')
    // Closing hangs on success alone; after a failure the form stays mounted and keeps its state.
    // The title is sent as typed, spaces included.
    mutate({ judul, kategori, file }, { onSuccess: onClose })
  }

  return (
    <form className="grid gap-3 bg-sunken p-4" onSubmit={save}>
      <ModalBody>
        <FieldFrame label="Jenis Berkas">
          <Select options={memberDocCategoryOptions} value={kategori} onChange={setKategori} />
        </FieldFrame>
        <AppInput label="Judul Berkas" value={judul} onChange={(event) => setJudul(event.target.value)} />
        <div className="col-span-full">
          <FileField
            label="File (PDF, JPG, PNG, atau WEBP, maks. 10 MB)"
            file={file}
            error={problem}
            onPick={setFile}
          />
        </div>
      </ModalBody>
      {isPending && <Progress value={percent} aria-label="Unggahan berkas" className="h-1" />}
      <div className="flex justify-end gap-2">
        <AppButton variant="outline" disabled={isPending} onClick={onClose}>
          Batal
        </AppButton>
        <AppButton type="submit" isLoading={isPending}>
          Unggah Berkas
        </AppButton>
      </div>
    </form>
  )
}
