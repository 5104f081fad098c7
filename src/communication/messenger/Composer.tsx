import { Mic, Paperclip, SendHorizontal, Trash2, X } from 'lucide-react'
import { useRef } from 'react'

import { formatDuration } from '@/communication/media/rules'
import { IconButton } from '@/ui/controls/AppButton'
import { Textarea } from '@/ui/controls/AppInput'
import { FileInput } from '@/ui/controls/FileButton'

import { VOICE_CAPTION, VOICE_NOTE, type Attachment, type NewMessage } from './rules'
import { useDrafts } from './state'
import { useVoiceRecorder } from './useVoiceRecorder'
import { useSendMessage, useUploadAttachment } from './writes'

/** A field that cuts what is pasted would lose its end without a word. */
const LONGEST = 4000

const blank: NewMessage = { content: '', attachments: [] }

/** Lists and the floating window show text only, so a message always has some. */
const captionOf = ({ type, name }: Attachment) => (type === VOICE_NOTE ? VOICE_CAPTION : `📎 ${name}`)

export function Composer({ threadId, isCompact }: { threadId: string; isCompact?: boolean }) {
  const { content, attachments } = useDrafts((drafts) => drafts[threadId] ?? blank)
  const send = useSendMessage(threadId)
  const upload = useUploadAttachment()
  const files = useRef<HTMLInputElement>(null)

  const edit = (change: (draft: NewMessage) => Partial<NewMessage>) =>
    useDrafts.setState(({ [threadId]: draft = blank }) => ({ [threadId]: { ...draft, ...change(draft) } }))
  const attach = (added: Attachment) => edit((draft) => ({ attachments: [...draft.attachments, added] }))

  /** What could not be sent returns to the composer, before whatever was typed since. */
  function deliver(message: NewMessage) {
    send.mutateAsync({ ...message, content: message.content || captionOf(message.attachments[0]!) }).catch(() =>
      edit((draft) => ({
        content: [message.content, draft.content].filter(Boolean).join('\n'),
        attachments: [...message.attachments, ...draft.attachments],
      })),
    )
  }

  const recorder = useVoiceRecorder((note) => deliver({ content: '', attachments: [note] }))
  const isTooLong = content.length > LONGEST
  const canSend = (!!content.trim() || attachments.length > 0) && !upload.isPending && !isTooLong

  function submit() {
    if (!canSend) return
    edit(() => blank)
    deliver({ content: content.trim(), attachments })
  }

  if (recorder.seconds !== undefined) {
    return (
      <div className="flex items-center gap-2 border-t p-2">
        <IconButton label="Batalkan rekaman" icon={Trash2} onClick={recorder.cancel} />
        <span className="size-2.5 animate-pulse rounded-full bg-danger" />
        <p className="grow">Merekam... {formatDuration(recorder.seconds)}</p>
        <IconButton variant="primary" label="Kirim pesan suara" icon={SendHorizontal} onClick={recorder.stop} />
      </div>
    )
  }
  return (
    <div className="border-t p-2">
      {attachments.map((attachment) => (
        <p key={attachment.url} className="mb-2 flex items-center rounded-md bg-sunken pl-2 text-sm">
          <span className="grow truncate">{captionOf(attachment)}</span>
          <IconButton
            small
            label={`Hapus lampiran ${attachment.name}`}
            icon={X}
            onClick={() => edit(() => ({ attachments: attachments.filter((one) => one !== attachment) }))}
          />
        </p>
      ))}
      {isTooLong && (
        <p role="alert" className="mb-1 text-sm text-danger-ink">
          Pesan terlalu panjang: {content.length} dari {LONGEST} huruf.
        </p>
      )}
      <div className="flex items-end gap-1">
        {!isCompact && (
          <>
            <IconButton
              label="Lampirkan berkas"
              icon={Paperclip}
              disabled={upload.isPending}
              onClick={() => files.current?.click()}
            />
            <FileInput
              ref={files}
              fileLabel="Berkas lampiran"
              accept=".pdf,.jpg,.jpeg,.png,.webp"
              onPick={(file) => void upload.mutateAsync(file).then(attach, () => {})}
            />
          </>
        )}
        <Textarea
          rows={1}
          aria-label="Tulis pesan"
          placeholder={upload.isPending ? 'Mengunggah lampiran...' : send.isPending ? 'Mengirim...' : 'Ketik pesan...'}
          className="field-sizing-content max-h-32 min-h-control resize-none py-1.5 max-lg:py-2.5"
          value={content}
          onChange={({ target }) => edit(() => ({ content: target.value }))}
          onKeyDown={(event) => {
            // A phone's Enter begins a new line: it has no Shift.
            if (
              event.key !== 'Enter' ||
              event.shiftKey ||
              event.nativeEvent.isComposing ||
              matchMedia('(pointer: coarse)').matches
            )
              return
            event.preventDefault()
            submit()
          }}
        />
        {!isCompact && <IconButton label="Rekam pesan suara" icon={Mic} onClick={() => void recorder.start()} />}
        <IconButton variant="primary" label="Kirim" icon={SendHorizontal} disabled={!canSend} onClick={submit} />
      </div>
    </div>
  )
}
