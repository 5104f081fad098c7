/*
 * Lets someone write to the teachers of chosen lesson hours on one day, see who they are, and
 * untick some. The hours decide which teachers are read; the ticks are then laid over that answer,
 * and what remains is both the count on the button and the list that is sent. If some messages
 * fail, the dialog stays open with just those teachers ticked, and it closes once a sending has no
 * failures.
 */
import { useQuery } from '@tanstack/react-query'
import { Phone, Send, Users } from 'lucide-react'
import { useState } from 'react'
import toast from 'react-hot-toast'

import { formatTenantDateTime } from '@/core/dates'
import { errorText } from '@/core/request'
import { getTenantToday } from '@/core/time'
import { AppButton } from '@/ui/controls/AppButton'
import { Textarea } from '@/ui/controls/AppInput'
import { Checkbox } from '@/ui/controls/Checkbox'
import { toggled } from '@/ui/controls/Chip'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { useDiscardGuard } from '@/ui/dialog/useDiscardGuard'
import { AppAlert, AppAlertTitle } from '@/ui/feedback/AppAlert'
import { Badge } from '@/ui/feedback/Badge'
import { Notice, Reading } from '@/ui/feedback/Feedback'

import { whatsappQueries } from './queries'
import { LESSON_HOURS, type KbmTeacherPreview } from './rules'
import { useBroadcastKbmTeachers } from './writes'

type Props = {
  onClose: () => void
  /** The school's today otherwise. */
  tanggal?: string
  initialSlots?: number[]
  /** Who is chosen at first; otherwise everybody who can be reached. */
  initialGuruIds?: string[]
}

/**
 * The template contains this text and submit looks for it, so an announcement whose middle was not
 * filled in is held back.
 */
const GAP = '[Tulis pengumuman dadakan di sini]'
/**
 * Names in plain braces, such as {nama}, stay as they are in the text and are filled in later for
 * each teacher. Only the ${...} parts are settled here, among them the words for today, which
 * appear if the date is today's.
 */
const announcementOf = (tanggal: string) => `Yth. Bapak/Ibu {nama},

Mohon perhatian terkait jadwal mengajar Anda ${tanggal === getTenantToday() ? 'hari ini ' : ''}({tanggal}) pada *{jam_mengajar}* di kelas *{kelas}* ({mapel}).

${GAP}

Terima kasih.
- Panitia / Kurikulum {sekolah}`

/** An urgent word to the teachers who teach in some lesson hours of a day. */
export default function KbmWaBroadcastModal({
  tanggal = getTenantToday(),
  initialSlots = [1, 2],
  initialGuruIds,
  onClose,
}: Props) {
  const [slots, setSlots] = useState(initialSlots)
  // Undefined means everybody who can be reached, and an empty list means nobody. The two must not
  // be mixed up: the first also takes in teachers who appear when the hours change.
  const [ticked, setTicked] = useState(initialGuruIds)
  // Kept from the first render. Built anew after midnight, it would lose its words for today, and
  // an untouched text would then count as edited.
  const [announcement] = useState(() => announcementOf(tanggal))
  const [message, setMessage] = useState(announcement)
  const preview = useQuery(whatsappQueries.kbmTeachers({ tanggal, slots }))
  const send = useBroadcastKbmTeachers()
  // Once an answer has come, the text is no longer a loss, even if some teachers were missed.
  const guard = useDiscardGuard(message !== announcement && !send.data, send.isPending)
  // The choice is worked out at each render and not stored. With a and b ticked, hours in which a
  // and c teach give a alone; b counts again when the earlier hours return.
  const reachable = (preview.data ?? []).filter(({ hasValidPhone }) => hasValidPhone).map(({ guru_id }) => guru_id)
  // Whoever does not teach in the hours chosen now gets nothing, however they were ticked before.
  const chosen = reachable.filter((id) => ticked?.includes(id) ?? true)

  function submit() {
    // The text must be more than blanks and must no longer hold the placeholder; otherwise nothing
    // is sent.
    if (!message.trim() || message.includes(GAP)) return void toast.error('Tulis isi pengumuman terlebih dahulu.')
    send.mutate(
      { tanggal, slots, guru_ids: chosen, message: message.trim() },
      {
        onSuccess: ({ sent, failed }) => {
          // Failures come back by name, so their ids are looked up in the list on screen. Of 12
          // teachers with 2 failures, those 2 stay ticked and the button offers to send to 2.
          if (failed.length) {
            // A second press reaches only those who lack it.
            const missed = preview.data?.filter(({ nama_guru }) => failed.some((one) => one.nama_guru === nama_guru))
            // The fallback is an empty list because undefined would tick everybody again,
            // including those who already have the message.
            return setTicked(missed?.map(({ guru_id }) => guru_id) ?? [])
          }
          toast.success(`Pengumuman terkirim ke ${sent} guru.`)
          onClose()
        },
      },
    )
  }

  // Hours are sorted as numbers, since a plain sort would put 10 before 2. The box above the list
  // is ticked if all who can be reached are chosen, half ticked for some and empty for none.
  // Toggling a teacher starts from chosen and not from ticked: while ticked is undefined there is
  // no list yet to take one person out of.
  return (
    <Modal
      title="Pengumuman WA Guru"
      description={formatTenantDateTime(tanggal, { weekday: 'long' })}
      size="3xl"
      disableClose={send.isPending}
      onClose={() => guard(onClose)}
    >
      <fieldset disabled={send.isPending} className="grid min-w-0 grid-cols-1 gap-4">
        <div role="group" aria-label="Jam pelajaran">
          <p className="mb-1 text-sm font-medium">Jam pelajaran (JP)</p>
          <div className="grid grid-cols-6 gap-1.5 sm:grid-cols-12">
            {LESSON_HOURS.map((slot) => (
              <AppButton
                key={slot}
                variant={slots.includes(slot) ? 'default' : 'outline'}
                className="px-0"
                aria-label={`JP ${slot}`}
                aria-pressed={slots.includes(slot)}
                onClick={() => setSlots(toggled(slots, slot).sort((a, b) => a - b))}
              >
                {slot}
              </AppButton>
            ))}
          </div>
        </div>
        <div className="rounded-md border">
          {!slots.length && <Notice icon={Users} title="Pilih jam pelajaran terlebih dahulu" />}
          {slots.length > 0 && !preview.data && <Reading query={preview} name="Daftar guru" />}
          {preview.data?.length === 0 && <Notice icon={Users} title="Tidak ada guru yang mengajar pada jam ini" />}
          {!!preview.data?.length && (
            <>
              <div className="border-b bg-sunken px-3">
                <Checkbox
                  label={`${chosen.length} dari ${preview.data.length} guru dipilih`}
                  checked={chosen.length > 0 && (chosen.length === reachable.length || 'indeterminate')}
                  onCheckedChange={(isAll) => setTicked(isAll ? undefined : [])}
                />
              </div>
              <div className="max-h-56 divide-y overflow-y-auto">
                {preview.data.map((teacher) => (
                  <TeacherRow
                    key={teacher.guru_id}
                    teacher={teacher}
                    isChosen={chosen.includes(teacher.guru_id)}
                    onToggle={() => setTicked(toggled(chosen, teacher.guru_id))}
                  />
                ))}
              </div>
            </>
          )}
        </div>
        <FieldFrame
          label="Isi pengumuman"
          hint="Diisi otomatis untuk tiap guru: {nama}, {tanggal}, {jam_mengajar}, {kelas}, {mapel}, {sekolah}"
        >
          <Textarea rows={8} value={message} onChange={({ target }) => setMessage(target.value)} />
        </FieldFrame>
      </fieldset>
      <ModalFooter>
        {send.error && (
          <AppAlert variant="destructive" size="sm" className="basis-full!">
            {errorText(send.error, 'Gagal mengirim pengumuman.')}
          </AppAlert>
        )}
        {!!send.data?.failed.length && (
          <AppAlert variant="warning" size="sm" className="max-h-28 basis-full! overflow-y-auto">
            <AppAlertTitle>
              Terkirim ke {send.data.sent} guru, gagal ke {send.data.failed.length}:
            </AppAlertTitle>
            {send.data.failed.map(({ nama_guru, reason }) => `${nama_guru} (${reason})`).join('; ')}
          </AppAlert>
        )}
        <AppButton variant="outline" disabled={send.isPending} onClick={onClose}>
          Batal
        </AppButton>
        <AppButton isLoading={send.isPending} disabled={!chosen.length} onClick={submit}>
          {!send.isPending && <Send aria-hidden />} Kirim ke {chosen.length} Guru
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}

type RowProps = { teacher: KbmTeacherPreview; isChosen: boolean; onToggle: () => void }

/**
 * A teacher without a usable number stays in the list with the reason shown, but the box is locked
 * and, as chosen holds reachable teachers only, remains empty. The aria-label keeps the name of
 * the box to the teacher's name; the label around it would add subjects, classes and phone.
 */
const TeacherRow = ({ teacher, isChosen, onToggle }: RowProps) => (
  <label className="flex cursor-pointer items-center gap-3 px-3 py-1.5 text-sm hover:bg-hover has-checked:bg-pick-soft has-disabled:cursor-default">
    <input
      type="checkbox"
      aria-label={teacher.nama_guru}
      className="size-4 shrink-0 accent-pick"
      checked={isChosen}
      disabled={!teacher.hasValidPhone}
      onChange={onToggle}
    />
    <span className="grid min-w-0 grow items-center gap-x-3 sm:grid-cols-[minmax(0,3fr)_minmax(0,2fr)_8rem]">
      <span>
        <span className="text-base font-medium">{teacher.nama_guru}</span>{' '}
        {teacher.hasInval && <Badge variant="warning">Inval</Badge>}
        <span className="block text-muted">{teacher.mapelList.join(', ')}</span>
      </span>
      <span>
        {teacher.jamRangeLabel}
        <span className="block text-muted">{teacher.kelasList.join(', ')}</span>
      </span>
      {teacher.hasValidPhone ? (
        <span className="flex items-center gap-1 text-muted tabular-nums">
          <Phone className="size-3.5 shrink-0" aria-hidden /> {teacher.no_hp}
        </span>
      ) : (
        <span className="text-danger-ink">No. HP kosong</span>
      )}
    </span>
  </label>
)
