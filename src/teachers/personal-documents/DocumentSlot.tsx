/*
 * Shows one kind of paper, either as a filled row or as a card that asks for an upload. The parent
 * passes the documents of this kind and the row actions; the card adds its own upload, with
 * progress, and hands those actions on to each `DocumentRow`. A picked file passes the checks in
 * `upload`, gets a composed title and goes to the mutation. Nothing is kept here besides the
 * mutation's state, so a new paper appears when the parent passes new `docs`.
 */
import { CircleCheck } from 'lucide-react'
import toast from 'react-hot-toast'

import { Progress } from '@/ui/feedback/Progress'

import { DocumentRow, type DocumentActions } from './DocumentRow'
import { FilePicker } from './FilePicker'
import {
  baseName,
  documentLabel,
  fileProblem,
  isOwnerId,
  type DocumentOwner,
  type MemberDocument,
  type MemberDocumentKind,
} from './rules'
import { tellStorageFailure, useUploadDocument } from './writes'

/**
 * Without `isMany` the slot counts as filled by its first document; with it the documents are
 * listed and the picker stays.
 */
export type Slot = { kind: MemberDocumentKind; /** Takes several files. */ isMany?: boolean }

type Props = DocumentActions & {
  slot: Slot
  docs: MemberDocument[]
  owner: DocumentOwner
  ownerName?: string
  ownerNumber?: string
}

/** The place of one kind of paper in a person's file. */
export function DocumentSlot({ slot: { kind, isMany }, docs, owner, ownerName, ownerNumber, ...actions }: Props) {
  const label = documentLabel(kind)
  const person = owner.kind === 'SISWA' ? 'Siswa' : 'Guru'
  const { mutate, isPending, percent } = useUploadDocument(
    owner,
    `Berkas ${label} berhasil diupload`,
    tellStorageFailure,
  )

  // The owner's id is checked before the file, because no file can be sent without it. Either
  // refusal ends in a toast and no request.
  function upload(file: File) {
    if (!isOwnerId(owner.id)) return toast.error(`ID ${person} belum siap. Silakan muat ulang halaman.`)
    const problem = fileProblem(file)
    if (problem) return toast.error(problem)
    // Empty parts drop out. With label `X`, `baseName` giving `scan`, no number and the name
    // `Ani`, a slot for many files yields `X - scan - Ani` and a single slot `X - Ani`. The file
    // part is cut to 30 characters.
    const parts = [label, isMany && baseName(file).slice(0, 30), ownerNumber, ownerName || person]
    mutate({ judul: parts.filter(Boolean).join(' - '), kategori: kind, file })
  }

  // The right to remove stands for the right to upload too: without `onRemove` there is no picker.
  const picker = actions.onRemove && (
    <FilePicker text={isMany ? 'Upload Baru' : 'Upload'} subject={label} isLoading={isPending} onPick={upload} />
  )
  const progress = isPending && (
    <div className="grid gap-1 text-sm text-muted">
      <Progress value={percent} aria-label={`Unggahan ${label}`} className="h-1" />
      {isMany ? 'Mengupload berkas baru:' : 'Mengupload:'} {percent}%
    </div>
  )

  const [doc] = docs
  // Only the first document is shown, and no picker with it. The upload button comes back once
  // `docs` is empty.
  if (doc && !isMany) return <DocumentRow doc={doc} title={label} icon={CircleCheck} {...actions} />
  return (
    <div className={`grid gap-2 rounded-lg border px-3 py-2 ${docs.length ? '' : 'border-dashed border-line-strong'}`}>
      <div className="flex min-h-control items-center justify-between gap-2">
        <div className="min-w-0">
          <p className="font-medium">{label}</p>
          <p className="text-sm text-muted">
            {docs.length > 0 ? `${docs.length} berkas` : isMany ? '✕ Belum ada berkas diunggah' : '✕ Belum diunggah'}
          </p>
        </div>
        {picker}
      </div>
      {progress}
      {docs.length > 0 && (
        <div className="-mx-3 -mb-2 divide-y border-t">
          {docs.map((one) => (
            <DocumentRow
              key={one.id}
              doc={one}
              // Its kind stands above already.
              title={one.judul.replace(`${label} - `, '')}
              className="rounded-none border-0"
              {...actions}
            />
          ))}
        </div>
      )}
    </div>
  )
}
