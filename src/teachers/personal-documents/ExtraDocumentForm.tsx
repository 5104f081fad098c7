/*
 * A small form that uploads one paper under a title of the user's choice, filed as `LAINNYA`.
 * Picking a file stores it and may suggest a title; saving checks the owner, the file and the
 * title in turn and then starts the upload. The parent mounts it while adding and closes it
 * through `onClose`, so its fields start empty each time.
 */
import { useState } from 'react'
import toast from 'react-hot-toast'

import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'

import { FileField } from './FilePicker'
import { baseName, fileProblem, isOwnerId, type DocumentOwner } from './rules'
import { tellStorageFailure, useUploadDocument } from './writes'

type Props = { owner: DocumentOwner; placeholder: string; onClose: () => void }

/** It opens at the end of a list that scrolls. */
const reveal = (form: HTMLFormElement | null) => form?.scrollIntoView({ block: 'nearest' })

/** Adds a paper that has no place of its own, under a free title. */
export function ExtraDocumentForm({ owner, placeholder, onClose }: Props) {
  const [file, setFile] = useState<File>()
  const [judul, setJudul] = useState('')
  const { mutate, isPending } = useUploadDocument(owner, 'Berkas lainnya berhasil diupload', tellStorageFailure)
  // Undefined until a file is picked, so the field shows no error at first. A problem also
  // disables the save button, which is why `save` does not test for it.
  const problem = file && fileProblem(file)

  function pick(chosen: File) {
    setFile(chosen)
    // Only an empty title is filled in. After picking `a` and then `b`, the title is still the one
    // taken from `a`, just as a typed title would be.
    if (!judul) setJudul(baseName(chosen))
  }

  function save(event: React.SyntheticEvent) {
    // Without this the browser would submit the form itself and reload the page.
    event.preventDefault()
    const person = owner.kind === 'SISWA' ? 'Siswa' : 'Guru'
    if (!isOwnerId(owner.id)) return toast.error(`ID ${person} belum siap. Silakan muat ulang halaman.`)
    if (!file) return
    if (!judul.trim()) return toast.error('Judul berkas wajib diisi')
    // Closing waits for success, so a failed upload leaves the file and title in place. The title
    // goes out as typed; trimming serves only the check above.
    mutate({ judul, kategori: 'LAINNYA', file }, { onSuccess: onClose })
  }

  return (
    <form ref={reveal} className="grid gap-3 rounded-lg bg-sunken p-3" onSubmit={save}>
      <AppInput
        label="Judul Berkas"
        placeholder={placeholder}
        value={judul}
        onChange={(event) => setJudul(event.target.value)}
      />
      <FileField label="File (PDF/JPG/PNG/WEBP)" file={file} error={problem} onPick={pick} />
      <div className="flex justify-end gap-2">
        <AppButton variant="outline" size="sm" disabled={isPending} onClick={onClose}>
          Batal
        </AppButton>
        <AppButton type="submit" size="sm" disabled={!file || !!problem} isLoading={isPending}>
          {isPending ? 'Mengupload...' : 'Simpan'}
        </AppButton>
      </div>
    </form>
  )
}
