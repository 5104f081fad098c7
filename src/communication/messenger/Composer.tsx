/*
 * Lets the user write, attach files or record a voice note for one thread. Text, attachments and
 * waiting messages live in a draft store under the thread id rather than in the component, so they
 * outlast a change of conversation. Submitting turns the draft into messages, empties it and hands
 * the messages to a queue, from which `useSendQueue` sends. A recording skips the draft and enters
 * the same queue.
 */
import { Mic, Paperclip, SendHorizontal, Trash2, X } from 'lucide-react'
import { useRef } from 'react'

import { formatDuration, lengthProblem } from '@/communication/media/rules'
import { IconButton } from '@/ui/controls/AppButton'
import { Textarea } from '@/ui/controls/AppInput'
import { FileInput } from '@/ui/controls/FileButton'

import { draftOf, editDraft, messagesIn, useDrafts, type Draft } from './drafts'
import { captionOf, type NewMessage } from './rules'
import { useVoiceRecorder } from './useVoiceRecorder'
import { useSendQueue, useUploadAttachment } from './writes'

export function Composer({ threadId, isCompact }: { threadId: string; isCompact?: boolean }) {
  const draft = useDrafts(() => draftOf(threadId))
  const { content, attachments, isUploading } = draft
  const sending = useSendQueue(threadId)
  const upload = useUploadAttachment()
  const files = useRef<HTMLInputElement>(null)
  // The change is a function of the current draft, so code that runs after a wait doesn't write
  // back values from an old render.
  const edit = (change: (draft: Draft) => Partial<Draft>) => editDraft(threadId, change)

  /** It waits here for a user who opens another conversation meanwhile. */
  async function attach(file: File) {
    // While this is set, `canSend` is false, so a message can't leave without the file that is
    // still on its way.
    edit(() => ({ isUploading: true }))
    // A failure becomes undefined instead of throwing. Otherwise the next line would not run, and
    // the draft would stay blocked by `isUploading`.
    const added = await upload.mutateAsync(file).catch(() => undefined) // its toast has told why
    // Takes the attachments from the draft as it is now, since the user may have removed one
    // during the upload. `threadId` is still the one from when the file was picked.
    edit((draft) => ({ isUploading: false, attachments: [...draft.attachments, ...(added ? [added] : [])] }))
  }

  function deliver(messages: NewMessage[]) {
    // Read before the new messages are added, because the check below needs to know whether
    // anything was waiting already.
    const { queue = [] } = draftOf(threadId)
    edit(() => ({ queue: [...queue, ...messages] }))
    // Sending starts only when the queue was empty. If one message is waiting and two more are
    // added, the queue grows to three and no second run begins beside the first, which could break
    // the order.
    if (!queue.length) sending.mutate()
  }

  // A voice note becomes a message of its own with empty text, so whatever is typed in the draft
  // stays there.
  const recorder = useVoiceRecorder((note) => deliver([{ content: '', attachments: [note] }]))
  const messages = messagesIn(draft)
  // One draft can yield several messages. The first that has a length problem blocks them all, and
  // its text is shown above the input.
  const problem = messages.map((message) => lengthProblem(message.content)).find(Boolean)
  const canSend = messages.length > 0 && !isUploading && !problem

  function submit() {
    if (!canSend) return
    // Clearing the draft loses nothing, as `messages` was worked out during the render. `returned`
    // is emptied too, so that its contents don't stay in the draft after this submit.
    edit(() => ({ content: '', attachments: [], returned: [] }))
    deliver(messages)
  }

  // Compared with undefined because 0 seconds is already a recording. The recording bar replaces
  // the whole composer, and the draft is kept in the store meanwhile.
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
      {problem && (
        <p role="alert" className="mb-1 text-sm text-danger-ink">
          {problem}
        </p>
      )}
      <div className="flex items-end gap-1">
        {!isCompact && (
          <>
            <IconButton
              label="Lampirkan berkas"
              icon={Paperclip}
              disabled={isUploading}
              onClick={() => files.current?.click()}
            />
            <FileInput
              ref={files}
              fileLabel="Berkas lampiran"
              accept=".pdf,.jpg,.jpeg,.png,.webp"
              onPick={(file) => void attach(file)}
            />
          </>
        )}
        <Textarea
          rows={1}
          aria-label="Tulis pesan"
          placeholder={isUploading ? 'Mengunggah lampiran...' : sending.isPending ? 'Mengirim...' : 'Ketik pesan...'}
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
            // Without this, the Enter that sends would also put a line break into the field. Enter
            // that confirms an input method's suggestion has returned above, so it doesn't send
            // half a word.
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
