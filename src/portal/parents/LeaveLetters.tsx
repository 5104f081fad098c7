/*
 * Lets a parent send a leave letter for today, with a photo or PDF if wanted, and lists the
 * letters sent from here. The draft goes to useReportAbsence; on success noteSent adds an entry to
 * the list and empties the draft, and on failure the draft stays. The list is held in this
 * component's state alone, so it is gone once the component unmounts.
 */
import { Paperclip, X } from 'lucide-react'
import { useState, type FormEvent } from 'react'
import toast from 'react-hot-toast'

import { errorText } from '@/core/request'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { Textarea } from '@/ui/controls/AppInput'
import { Chip } from '@/ui/controls/Chip'
import { FileButton } from '@/ui/controls/FileButton'
import { Badge } from '@/ui/feedback/Badge'
import { lightenPhoto } from '@/ui/people/compressImage'

import { dayAt, timeAt } from './clock'
import { Panel } from './ParentPage'
import type { AbsenceReport, ParentChild } from './rules'
import { useReportAbsence } from './writes'

/**
 * The day is kept beside the readable timestamp so that entries can be compared with the child's
 * current day; the timestamp is for display only.
 */
type LeaveLetterEntry = { id: string; day: string; jenis: 'Sakit' | 'Izin'; timestamp: string; alasan: string }

/**
 * Turns the status that is sent into the word that is shown, both on the chips and in the list of
 * sent letters.
 */
const kinds = { SAKIT: 'Sakit', IZIN: 'Izin' } as const

export function LeaveLetters({ child }: { child: ParentChild }) {
  const [letter, setLetter] = useState<AbsenceReport>({ status: 'SAKIT', keterangan: '' })
  const [sent, setSent] = useState<LeaveLetterEntry[]>([])
  const sending = useReportAbsence(child.siswa_id)
  // On a phone that goes on where it was left, yesterday's letter must not pass for today's.
  const sentToday = sent.filter(({ day }) => day === dayAt(child))
  // Builds on the letter of the current render, which suits a single user event. Work that ends
  // later, as in attach, has to use the updater form of setLetter instead.
  const change = (changes: Partial<AbsenceReport>) => setLetter({ ...letter, ...changes })

  /** It may be sent before it is lighter. */
  function attach(attachment: File) {
    // The original file goes into the draft at once and is swapped for the lighter one when that
    // is ready. The swap happens only if the same file is still attached: if A was replaced by B,
    // or removed, or already sent, A's late result is dropped. Spreading the newest state keeps a
    // reason typed in the meantime.
    change({ attachment })
    void lightenPhoto(attachment).then((light) =>
      setLetter((now) => (now.attachment === attachment ? { ...now, attachment: light } : now)),
    )
  }

  function noteSent() {
    toast.success('Surat perizinan berhasil terkirim ke sistem & Wali Kelas!')
    // One moment serves for the time, the day and the id, so that they agree even around midnight.
    const now = Date.now()
    const timestamp = `${timeAt(child, now)} (Hari ini)`
    const entry = { id: `l-${now}`, day: dayAt(child, now), jenis: kinds[letter.status], timestamp }
    setSent([{ ...entry, alasan: letter.keterangan }, ...sent])
    // Keeps the chosen kind for a further letter but clears the reason and, by leaving it out, the
    // attachment.
    setLetter({ status: letter.status, keterangan: '' })
  }

  // The failure handler is the second argument of then, not a catch after it, so an error thrown
  // within noteSent is not reported as a failed sending.
  function send(event: FormEvent) {
    event.preventDefault()
    if (!letter.keterangan.trim()) return void toast.error('Mohon isi alasan / keterangan perizinan.')
    // A promise also tells whoever has gone to another page.
    sending
      .mutateAsync(letter)
      .then(noteSent, (error: unknown) => toast.error(errorText(error, 'Gagal mengirim perizinan.')))
  }

  // The disabled fieldset locks the controls inside it while a letter is under way, so the reason
  // and kind that noteSent records are those that were sent.
  return (
    <form className="grid grid-cols-1 gap-3" onSubmit={send}>
      <Panel>
        <fieldset disabled={sending.isPending} className="grid min-w-0 grid-cols-1 gap-3">
          <p className="text-sm text-muted">Untuk {child.nama_siswa}, berlaku hari ini setelah disetujui wali kelas.</p>
          <div role="group" aria-label="Jenis surat" className="flex gap-2">
            {(['SAKIT', 'IZIN'] as const).map((status) => (
              <Chip key={status} isOn={letter.status === status} onClick={() => change({ status })}>
                {kinds[status]}
              </Chip>
            ))}
          </div>
          <Textarea
            label="Alasan / Keterangan"
            value={letter.keterangan}
            onChange={({ target }) => change({ keterangan: target.value })}
          />
          {letter.attachment ? (
            <p className="flex items-center justify-between gap-2 text-sm">
              <span className="truncate">{letter.attachment.name}</span>
              <IconButton label="Hapus lampiran" icon={X} onClick={() => change({ attachment: undefined })} />
            </p>
          ) : (
            <FileButton
              icon={Paperclip}
              fileLabel="Lampiran surat"
              accept="image/jpeg,image/png,image/webp,.pdf"
              onPick={attach}
            >
              Lampirkan Foto atau PDF
            </FileButton>
          )}
          <AppButton type="submit" variant="primary" isLoading={sending.isPending}>
            Kirim Surat
          </AppButton>
        </fieldset>
      </Panel>
      {sentToday.length > 0 && (
        <Panel title="Surat Terkirim">
          {sentToday.map(({ id, jenis, timestamp, alasan }) => (
            <article key={id} className="grid gap-1 border-t pt-3">
              <p className="flex items-center justify-between text-xs text-muted">
                <Badge variant={jenis === 'Sakit' ? 'amber' : 'blue'}>{jenis}</Badge> {timestamp}
              </p>
              <p className="wrap-anywhere">{alasan}</p>
              <p className="text-sm font-medium text-amber-ink">Terdaftar, menunggu persetujuan</p>
            </article>
          ))}
        </Panel>
      )}
    </form>
  )
}
