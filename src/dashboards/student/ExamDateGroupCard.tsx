/*
 * Draws one date's exams as a section that folds, with a card for each session. A card shows time,
 * room and proctors, and then either the button into the exam or the reason for waiting, depending
 * on isExamWorkable. Dialogs are not drawn here: a click travels up as a kind, gains its exam on
 * the way, and reaches the caller through onOpen. Follow-up sessions of an exam appear as rows
 * inside its card.
 */
import clsx from 'clsx'
import { CalendarDays, ChevronDown, Clock, MapPin } from 'lucide-react'
import { useState } from 'react'

import { useServerNow } from '@/core/useNow'
import { examRoomAddress } from '@/exams/taking/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { Badge } from '@/ui/feedback/Badge'

import {
  examTitleOf,
  followUpOf,
  formatExamTimeRange,
  getExamSessionLabel,
  getExamStatusBadge,
  getWeekdayTheme,
  isExamDone,
  isExamWorkable,
  isWithinTime,
  type ExamDateGroup,
  type StudentExamSession,
} from './exams'
import { ProctorList, ProctorPhotoTile } from './Proctors'

/**
 * Kind and exam travel together, so the caller can keep the open dialog as one value and cannot
 * have a kind without its exam.
 */
export type ExamDialog = { kind: 'plan' | 'detail'; exam: StudentExamSession }

type Props = {
  group: ExamDateGroup
  /**
   * The caller works out the room, and the card prints the text as it comes, so a fallback for an
   * exam without a room belongs in that function.
   */
  roomOf: (exam: StudentExamSession) => string
  onOpen: (dialog: ExamDialog) => void
}

/**
 * Has the same three parts as a weekday's theme: the left edge, the ground of the header and the
 * ink of its icon and count.
 */
const todayTheme = { edge: 'border-l-amber-solid', head: 'bg-amber-soft', ink: 'text-amber-ink' }

export function ExamDateGroupCard({ group, roomOf, onOpen }: Props) {
  const { dateFormatted, dayName, isToday, sessions } = group
  // Each date folds on its own and starts open. Folding removes the list from the page, so the
  // cards lose their state and their clocks stop until it is opened again.
  const [isOpen, setOpen] = useState(true)
  // Today outranks the weekday: a Monday that is today gets amber and not Monday's colours. Its
  // header also stays tinted when folded, whereas another day's header is tinted only while open.
  const { edge, head, ink } = isToday ? todayTheme : getWeekdayTheme(dayName)
  return (
    <section className={clsx('overflow-hidden rounded-lg border border-l-4 bg-surface', edge)}>
      <button
        type="button"
        aria-expanded={isOpen}
        className={clsx('flex min-h-row w-full items-center gap-2 px-3 py-1.5 text-left', (isOpen || isToday) && head)}
        onClick={() => setOpen(!isOpen)}
      >
        <CalendarDays aria-hidden className={clsx('size-4 shrink-0', ink)} />
        <span className="flex grow flex-wrap items-center gap-x-2 text-base font-semibold">
          {dateFormatted}{' '}
          {isToday && (
            <Badge variant="amber" className="border border-current">
              HARI INI
            </Badge>
          )}
        </span>
        <span className={clsx('shrink-0 text-sm font-medium', ink)}>{sessions.length} Sesi Ujian</span>
        <ChevronDown aria-hidden className={clsx('size-4 shrink-0 transition-transform', isOpen && 'rotate-180')} />
      </button>
      {isOpen && (
        <ul className="divide-y">
          {sessions.map((exam) => (
            <ExamCard key={exam.id} exam={exam} room={roomOf(exam)} onOpen={(kind) => onOpen({ kind, exam })} />
          ))}
        </ul>
      )}
    </section>
  )
}

/**
 * A card reports only the kind, since its exam is already known to the list above, which joins the
 * two. Taking the type from ExamDialog keeps both in step when a kind is added.
 */
type CardProps = { exam: StudentExamSession; room: string; onOpen: (kind: ExamDialog['kind']) => void }

function ExamCard({ exam, room, onOpen }: CardProps) {
  // Either value brings up the badge: its own text wins, and the flag alone gives the word
  // 'Kolaborasi'.
  const { kolaborasi_badge, is_kolaborasi, children } = exam
  return (
    <li className="flex flex-wrap items-end gap-3 p-3">
      <div className="flex min-w-0 grow basis-80 items-start gap-3">
        <ProctorPhotoTile exam={exam} />
        <div className="grid min-w-0 gap-1">
          <p className="flex flex-wrap items-center gap-x-2 gap-y-1 text-sm text-muted">
            <Badge variant="primary">{getExamSessionLabel(exam)}</Badge>
            <span className="flex items-center gap-1">
              <Clock aria-hidden className="size-3.5" /> {formatExamTimeRange(exam.tanggal_mulai, exam.tanggal_selesai)}
            </span>
            <button
              type="button"
              title="Buka Denah Ruang Ujian"
              className="target flex items-center gap-1 text-left underline"
              onClick={() => onOpen('plan')}
            >
              <MapPin aria-hidden className="size-3.5 shrink-0" /> Ruang {room}
            </button>
          </p>
          <h3 className="font-semibold">
            {examTitleOf(exam)}{' '}
            {(kolaborasi_badge || is_kolaborasi) && <Badge variant="purple">{kolaborasi_badge || 'Kolaborasi'}</Badge>}{' '}
            <span className="text-sm font-normal whitespace-nowrap text-muted">• {exam.durasi_menit} mnt</span>
          </h3>
          <ProctorList exam={exam} />
        </div>
      </div>
      <div className="flex flex-wrap items-center justify-end gap-2 max-sm:w-full">
        {isExamWorkable(exam) ? <WorkButton exam={exam} /> : <Waiting exam={exam} onOpen={onOpen} />}
      </div>
      {children.map((child, n) => (
        <RemedialSessionRow key={child.id} {...followUpOf(child, n, children.length)} />
      ))}
    </li>
  )
}

/**
 * A pause is tested before the student's own progress, so an exam that is both PAUSED and
 * IN_PROGRESS shows a disabled 'Menunggu' and not 'Lanjutkan'. With no pause, IN_PROGRESS gives
 * 'Lanjutkan' and another state gives 'Kerjakan Ujian'.
 */
function WorkButton({ exam }: { exam: StudentExamSession }) {
  const isPaused = exam.status_jadwal === 'PAUSED'
  return (
    // The room is loaded anew, as a page of its own: a swipe back out of the exam is then asked about by the browser.
    <AppButton className="max-sm:grow" disabled={isPaused} onClick={() => location.assign(examRoomAddress(exam))}>
      {isPaused ? 'Menunggu' : exam.status_peserta === 'IN_PROGRESS' ? 'Lanjutkan' : 'Kerjakan Ujian'}
    </AppButton>
  )
}

function Waiting({ exam, onOpen }: Omit<CardProps, 'room'>) {
  // With a clock of its own, the row can change from 'Hari H' to 'Masuk Jam' when the time comes,
  // without a render from above.
  const now = useServerNow(30_000)
  // Used only once the exam is done; before that, the clock chooses between the two fixed badges.
  const { label, colour } = getExamStatusBadge(exam)
  return (
    <>
      <span className="grow">
        {/* Who has handed in waits for no proctor. */}
        {isExamDone(exam) ? (
          <Badge variant={colour}>{label}</Badge>
        ) : isWithinTime(exam, now) ? (
          <Badge variant="warning" className="animate-pulse">
            Masuk Jam • Menunggu Pengawas
          </Badge>
        ) : (
          <Badge>Hari H</Badge>
        )}
      </span>
      <AppButton variant="outline" size="sm" title="Denah Lokasi Ruangan" onClick={() => onOpen('plan')}>
        Denah Ruang
      </AppButton>
      <AppButton variant="outline" size="sm" title="Detail Sesi Ujian" onClick={() => onOpen('detail')}>
        Detail
      </AppButton>
    </>
  )
}

/**
 * The props are whatever followUpOf returns, as the card spreads that result into the row. A field
 * renamed there shows up here as a type error.
 */
const RemedialSessionRow = ({ title, tag, colour, line }: ReturnType<typeof followUpOf>) => (
  <div className="flex w-full items-center gap-3 rounded-md bg-sunken px-3 py-2">
    <div className="min-w-0 grow">
      <p className="text-base font-medium">
        {title} <Badge variant={colour}>{tag}</Badge>
      </p>
      <p className="text-sm text-muted">{line}</p>
    </div>
    <Badge>Tersimpan</Badge>
  </div>
)
