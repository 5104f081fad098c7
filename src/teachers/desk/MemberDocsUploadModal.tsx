/*
 * Collects an owner, a category, a title and a file, and uploads them as one document. All entries
 * live in a single draft object, and the handlers replace it as a whole. Choosing owner and
 * category proposes a title, while picking a file fills the title only if it is still empty.
 * Saving checks the draft, sends it, and closes the modal only after success.
 */
import { useId, useState, type SyntheticEvent } from 'react'
import toast from 'react-hot-toast'

import { errorText } from '@/core/request'
import {
  ACCEPTED_FILES,
  baseName,
  fileProblem,
  memberDocCategoryOptions,
  type OwnerKind,
} from '@/teachers/personal-documents/rules'
import { useUploadDocument } from '@/teachers/personal-documents/writes'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { SimpleFormField } from '@/ui/controls/FieldFrame'
import { FileDrop } from '@/ui/controls/FileDrop'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { Progress } from '@/ui/feedback/Progress'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import { useOwners } from './owners'
import { proposedTitle } from './rules'

/**
 * The const assertion keeps the ids as literal types, so the tab's value can go into the draft's
 * kind without a cast. The form shows only those that are also in kinds.
 */
const owners = [
  { id: 'SISWA', label: 'Siswa' },
  { id: 'GURU', label: 'Guru' },
] as const

/**
 * Empty strings stand for "not chosen yet" and are what the missing check looks for. The field
 * problem holds the reason why the last picked file was refused.
 */
type Draft = { kind: OwnerKind; ownerId: string; kategori: string; judul: string; file?: File; problem?: string }

/** What is missing, in the order in which it is asked for. */
const missing = ({ judul, kategori, ownerId }: Draft) =>
  (!judul.trim() && 'Judul berkas wajib diisi') ||
  (!kategori && 'Kategori wajib dipilih') ||
  (!ownerId && 'Pemilik berkas wajib dipilih')

/** Adds a document to anybody's file. */
export default function MemberDocsUploadModal({ kinds, onClose }: { kinds: OwnerKind[]; onClose: () => void }) {
  // Opens on the first kind the caller allows. SISWA is merely the fallback for an empty list.
  const [draft, setDraft] = useState<Draft>({ kind: kinds[0] ?? 'SISWA', ownerId: '', kategori: '', judul: '' })
  const { kind, ownerId, kategori, judul, file, problem } = draft
  const isSiswa = kind === 'SISWA'
  // Follows the chosen kind. The owner select is keyed by kind too, so it is mounted afresh and
  // carries nothing over from the other list.
  const people = useOwners(kind)
  // The owner is bound here at each render, not passed to mutate, so the upload goes to whoever
  // the draft names at that moment. A failure only raises a toast: the modal stays open with the
  // draft intact for another try.
  const { mutate, isPending, percent } = useUploadDocument({ kind, id: ownerId }, 'Berkas berhasil diupload', (error) =>
    toast.error(errorText(error, 'Gagal mengupload berkas')),
  )
  const ids = { title: useId(), owner: useId(), kategori: useId() }

  /** Kind and owner together name the document. */
  function choose(change: Partial<Pick<Draft, 'ownerId' | 'kategori'>>) {
    // The change is merged first, because the draft in state still holds the old values until the
    // next render.
    const next = { ...draft, ...change }
    const owner = people.rawList.find(({ id }) => id === next.ownerId)
    // The title is replaced only once both halves are known, and then even a title typed by hand
    // gives way. With only a category chosen, the title stays untouched.
    setDraft(next.kategori && owner ? { ...next, judul: proposedTitle(next.kategori, owner) } : next)
  }

  function take(chosen: File) {
    const wrong = fileProblem(chosen)
    // A refused file does not displace one accepted earlier, but the problem it leaves behind
    // keeps the submit button disabled until a good file is picked.
    if (wrong) return setDraft({ ...draft, problem: wrong })
    // An existing title wins over the file name. With an empty title, the name from baseName is
    // used until owner and category propose a better one.
    setDraft({ ...draft, file: chosen, problem: undefined, judul: judul || baseName(chosen) })
  }

  function save(event: SyntheticEvent) {
    // Without this the browser would submit the form itself and reload the page.
    event.preventDefault()
    if (!file) return toast.error('Pilih file terlebih dahulu')
    // Only the first gap is reported. With both title and owner empty, the toast asks for the
    // title, and the owner comes up at the next attempt.
    const gap = missing(draft)
    if (gap) return toast.error(gap)
    // Passing onClose as onSuccess ties closing to a finished upload.
    mutate({ judul, kategori, file }, { onSuccess: onClose })
  }

  // The modal cannot be dismissed while an upload is pending. Changing the kind of owner clears
  // ownerId, since ids are looked up per kind, but keeps the file and category. The submit button
  // waits only for an acceptable file; other gaps are reported by save.
  return (
    <Modal title="Upload Berkas Warga Sekolah" size="lg" disableClose={isPending} onClose={onClose}>
      <form className="grid gap-3.5" onSubmit={save}>
        <SimpleFormField label="Jenis Pemilik Berkas">
          <TabSwitcher
            aria-label="Jenis Pemilik Berkas"
            options={owners.filter(({ id }) => kinds.includes(id))}
            value={kind}
            onChange={(next) => setDraft({ ...draft, kind: next, ownerId: '' })}
          />
        </SimpleFormField>
        <SimpleFormField label={isSiswa ? 'Nama Siswa' : 'Nama Guru'} htmlFor={ids.owner}>
          <SearchableSelect
            emptyMessage="Tidak ada yang cocok."
            key={kind}
            id={ids.owner}
            {...people}
            value={ownerId}
            placeholder={isSiswa ? 'Cari siswa...' : 'Cari guru...'}
            searchPlaceholder="Ketik nama..."
            onValueChange={(id) => choose({ ownerId: id })}
          />
        </SimpleFormField>
        <SimpleFormField label="Kategori Berkas" htmlFor={ids.kategori}>
          <SearchableSelect
            emptyMessage="Tidak ada yang cocok."
            id={ids.kategori}
            options={memberDocCategoryOptions}
            value={kategori}
            placeholder="Pilih jenis berkas..."
            searchPlaceholder="Ketik nama..."
            onValueChange={(code) => choose({ kategori: code })}
          />
        </SimpleFormField>
        <AppInput
          label="Judul Berkas"
          placeholder="cth. KK - Siti Aminah - 2026"
          value={judul}
          onChange={({ target }) => setDraft({ ...draft, judul: target.value })}
        />
        <SimpleFormField label="File (PDF / JPG / PNG / WEBP · maks. 10 MB)" error={problem}>
          <FileDrop
            file={file}
            title={
              <>
                Seret & lepas file di sini, atau <span className="font-semibold text-pick-ink">klik untuk browse</span>
              </>
            }
            hint="PDF, JPG, PNG, WEBP · Maks. 10 MB"
            fileHint={file?.type === 'application/pdf' ? 'PDF' : 'Gambar'}
            fileLabel="Berkas untuk diupload"
            accept={ACCEPTED_FILES}
            onPick={take}
            onRemove={() => setDraft({ ...draft, file: undefined })}
          />
        </SimpleFormField>
        {isPending && (
          <div className="grid gap-1 text-sm text-muted">
            <Progress value={percent} aria-label="Unggahan berkas" className="h-1" />
            Mengupload... {percent}%
          </div>
        )}
        <ModalFooter className="mt-0">
          <AppButton variant="outline" disabled={isPending} onClick={onClose}>
            Batal
          </AppButton>
          <AppButton type="submit" disabled={!file || !!problem} isLoading={isPending}>
            {isPending ? 'Mengupload...' : 'Upload Berkas'}
          </AppButton>
        </ModalFooter>
      </form>
    </Modal>
  )
}
