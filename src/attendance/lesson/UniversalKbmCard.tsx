/*
 * Draws one lesson of a list, either as a compact line or opened with its details. Both forms take
 * their buttons from the same ordered list of actions, which is worked out from the lesson's state
 * and from the handlers the parent passes. The line shows at most one action, the most pressing;
 * the opened card offers them all, though a narrow screen may hide the later ones. Badges, hours
 * and counts are derived from the lesson on each render, and only the remaining time reads the
 * clock and, for a class that waits, the day's activities.
 */
import { useQuery } from '@tanstack/react-query'
import clsx from 'clsx'
import {
  BellRing,
  BookOpen,
  Camera,
  Check,
  ChevronDown,
  ChevronUp,
  CircleStop,
  Image,
  NotebookPen,
  ScanLine,
  Trash2,
  UserPen,
  type LucideIcon,
} from 'lucide-react'
import { memo, type ReactNode } from 'react'

import { getKbmSessionStatusBadge, getTeacherKbmStatusBadge } from '@/attendance/monitoring/badges'
import { useIsPhoneFrame } from '@/core/breakpoints'
import { formatPukul } from '@/core/dates'
import { getTenantToday } from '@/core/time'
import { jadwalQueries } from '@/schedule/queries'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { Badge } from '@/ui/feedback/Badge'

import { computeTeacherEntryDeadline, minutesOf } from './entryDeadline'
import { AttendanceViaChip, OpenedByChip } from './LessonChips'
import { MeetingButton } from './MeetingButton'
import { canBeOpened, isAwaited, photoOf, taughtBy, type KbmSessionView } from './rules'
import { useSchoolMinutes } from './useSchoolMinutes'

type OnItem = (item: KbmSessionView) => void

type KbmCardProps = {
  /**
   * A virtual item comes from the timetable and has no session behind it, so scanning, finishing,
   * deleting and entering the workspace are not offered for it.
   */
  item: KbmSessionView
  /** `GURU`: the lesson's own teacher. `PETUGAS`: keeps the class's attendance. `MONITORING`: only watches. */
  mode?: 'GURU' | 'PETUGAS' | 'MONITORING'
  isExpanded?: boolean
  /**
   * Its presence also changes the layout: the line gets an arrow and unfolds on a tap instead of
   * entering the workspace, and the opened card gets a button to fold it again.
   */
  onToggleExpand?: () => void
  /** Stands in the open card. */
  expandedContent?: ReactNode
  /**
   * Defaults to true. When false it empties the whole action list, the material included, but it
   * does not touch onDelete or onViewPhoto, which are left out by not passing them.
   */
  canManage?: boolean
  /**
   * Defaults to true and narrows only the finishing of a session, on top of canManage.
   */
  canFinish?: boolean
  hideKelas?: boolean
  /**
   * Used for lessons with a real session. The opened card also arranges its buttons differently as
   * soon as this handler exists.
   */
  onOpenWorkspace?: OnItem
  onOpenScanModal?: () => void
  onOpenPhotoModal?: OnItem
  onOpenBahanAjar?: OnItem
  onViewPhoto?: OnItem
  onOpenJournalModal?: () => void
  onFinish?: OnItem
  onDelete?: OnItem
  onSendWaReminder?: OnItem
  onChangeStatus?: OnItem
}

/** One lesson, with what can be done in its state: a line of a list, or opened with its class. */
const UniversalKbmCard = memo(function KbmCard(props: KbmCardProps) {
  // memo compares props shallowly, so a parent that creates new handlers or new expandedContent on
  // each render has every card drawn again.
  return props.isExpanded ? <OpenLesson {...props} /> : <LessonRow {...props} />
})
UniversalKbmCard.displayName = 'UniversalKbmCard'
export default UniversalKbmCard

/**
 * The short text is more than a caption: isUrgent, the phone rule in LessonRow and the button's
 * style compare it literally, so a rewording has to be made there too. The label serves as the
 * React key in the opened card and must be unique within one list.
 */
type Action = { label: string; short: string; icon: LucideIcon; run: () => void }

/** What is to be done next comes first. Whoever may not do a thing is given no call for it. */
function actionsOf(props: KbmCardProps): Action[] {
  // Both rights count as given when the parent says nothing. An action still needs its handler, so
  // leaving that out is the other way to withhold it.
  const { item, canManage = true, canFinish = true } = props
  const isOpened = !item.is_virtual
  const isRunning = isOpened && !item.isFinished
  const isSelfie = item.is_guru_kegiatan_selfie_card
  // An upcoming event takes a selfie only once it is marked ready to open. One that is no longer
  // upcoming takes it until it is finished.
  const takesSelfie = !item.isFinished && (item.isReadyToOpen || !item.isUpcoming)
  // A selfie card also needs a teacher who is still awaited, so the button goes away once he is
  // recorded. Other lessons leave the decision to canBeOpened.
  const mayOpen = isSelfie ? isAwaited(item.status.teacherStatus) && takesSelfie : canBeOpened(item)
  // Gives a list of one action or of none, so that the spreads below join without gaps. The lesson
  // is bound here, and the buttons can call run without arguments; handlers that take no lesson
  // ignore it.
  const on = (run: OnItem | undefined, isOffered: unknown, label: string, short: string, icon: LucideIcon) =>
    run && isOffered && canManage ? [{ label, short, icon, run: () => run(item) }] : []
  // The order is the priority. LessonRow takes the first urgent entry, and the opened card gives
  // the first one the primary style. With a scan, journal, material and finish handler, a running
  // lesson that cannot be opened again yields Pindai, Jurnal, Materi, Selesai.
  return [
    ...on(
      props.onOpenPhotoModal,
      mayOpen,
      isSelfie ? 'Ambil Selfie' : props.onToggleExpand ? 'Buka Sesi Kelas' : 'Buka Sesi KBM',
      isSelfie ? 'Selfie' : 'Buka',
      Camera,
    ),
    ...on(props.onOpenScanModal, isRunning && !isSelfie, 'Pindai Siswa', 'Pindai', ScanLine),
    ...on(
      props.onOpenJournalModal,
      isOpened && !isSelfie,
      item.ProgresMateri ? 'Ubah Jurnal' : 'Isi Jurnal',
      'Jurnal',
      NotebookPen,
    ),
    ...on(props.onOpenBahanAjar, !isSelfie, 'Bahan Ajar', 'Materi', BookOpen),
    ...on(props.onFinish, isRunning && canFinish, 'Selesaikan Sesi', 'Selesai', CircleStop),
    ...on(props.onSendWaReminder, isAwaited(item.status.teacherStatus), 'Ingatkan via WA', 'Ingatkan', BellRing),
    ...on(props.onChangeStatus, true, 'Ubah Status Guru', 'Status', UserPen),
  ]
}

/** Only what cannot wait has a button in the list. */
const isUrgent = ({ item }: KbmCardProps, { short }: Action) =>
  ['Buka', 'Selfie', 'Pindai', 'Ingatkan'].includes(short) ||
  (short === 'Jurnal' && item.isFinished && !item.ProgresMateri)

/**
 * Without a mode the row is a watched one, which puts the class before the subject and, on a
 * phone, uses smaller buttons without icons.
 */
function LessonRow(props: KbmCardProps) {
  const { item, mode = 'MONITORING', onOpenWorkspace, onToggleExpand } = props
  const isPhone = useIsPhoneFrame()
  const isWatched = mode !== 'GURU'
  // On a phone whoever looks after many classes unfolds the one whose journal he wants.
  const isOffered = ({ short }: Action) => !(isPhone && isWatched && onToggleExpand && short === 'Jurnal')
  // At most one action is left, the first that is both urgent and offered. A finished lesson with
  // no journal gets Jurnal, even if its teacher is still awaited, because that entry stands before
  // Ingatkan.
  const next = actionsOf(props).find((action) => isUrgent(props, action) && isOffered(action))
  // Unfolding wins over entering the workspace. With neither, or with a workspace but only a
  // virtual lesson, open stays undefined and the line does not react to a tap.
  const open = onToggleExpand ?? (onOpenWorkspace && !item.is_virtual ? () => onOpenWorkspace(item) : undefined)
  // A line without a target is a plain div, so it takes no keyboard focus. The action buttons
  // stand beside this element and not inside it, because HTML allows no button within a button.
  // Since this component draws only the folded form, aria-expanded is false or absent.
  const Body = open ? 'button' : 'div'
  // Passing hasAction lets the badge give way to the button, which already tells the state. On a
  // phone the badge appears only on one's own lessons; a wide screen shows it in either mode.
  const state = <StateBadge item={item} hasAction={!!next} />
  // Placed inside the tappable part on a phone, but after the buttons on a wide screen, where it
  // is only a sign.
  const arrow = onToggleExpand && <ChevronDown className="size-4 shrink-0 text-faint" aria-hidden />
  // A long name of one's own lesson has the line to itself, and the button comes below.
  const isStacked = isPhone && !isWatched
  return (
    <article className={clsx('flex min-h-row items-center gap-2 pr-gutter lg:pr-4', isStacked && 'flex-wrap')}>
      <Body
        {...(open && { type: 'button', onClick: open, 'aria-expanded': onToggleExpand && false })}
        className={clsx(
          'flex min-w-0 grow items-center self-stretch py-2 pl-gutter text-left lg:gap-6 lg:py-2.5 lg:pl-4',
          isStacked ? 'gap-4' : 'gap-3',
          open && 'hover:bg-hover',
        )}
      >
        <Hours item={item} />
        {!isWatched ? (
          <span className="min-w-0 grow">
            <span
              className={clsx('block text-base font-medium wrap-anywhere lg:truncate', item.isFinished && 'text-muted')}
            >
              {item.kegiatan}
            </span>
            <span className="flex flex-wrap items-center gap-x-2 text-sm text-muted">
              {placeText(props)} {isPhone && state}
            </span>
          </span>
        ) : isPhone ? (
          <WatchedCard {...props} />
        ) : (
          <WatchedLesson {...props} />
        )}
        {isPhone ? arrow : state}
      </Body>
      <span className={clsx('flex items-center gap-2 empty:hidden', isStacked && 'ml-auto py-1')}>
        {next && (
          <AppButton
            variant={next.short === 'Buka' ? 'primary' : 'outline'}
            size={isPhone && isWatched ? 'sm' : 'default'}
            onClick={next.run}
          >
            {!(isPhone && isWatched) && <next.icon aria-hidden />} {next.short === 'Jurnal' ? next.label : next.short}
          </AppButton>
        )}
        <MeetingButton item={item} isCompact />
        {!isPhone && props.onDelete && !item.is_virtual && (
          <IconButton
            label={`Hapus sesi ${item.kegiatan}`}
            icon={Trash2}
            // A column of red bins would speak louder than the lessons.
            className="hover:bg-danger-soft hover:text-danger-ink"
            onClick={() => props.onDelete!(item)}
          />
        )}
      </span>
      {!isPhone && arrow}
    </article>
  )
}

/**
 * A virtual lesson or an empty class draws nothing, so no 0/0 appears. The same condition guards
 * the count in placeText.
 */
const Attendance = ({ item: { is_virtual, summary } }: Pick<KbmCardProps, 'item'>) =>
  !is_virtual &&
  summary.total > 0 && (
    <span className="shrink-0 text-sm text-muted">
      {summary.hadir}/{summary.total}
    </span>
  )

/** On a phone: the class in full, and in one line what is amiss, who teaches, and what. A tap shows the rest. */
function WatchedCard({ item, hideKelas }: KbmCardProps) {
  // Without a place, because it is hidden or both names are empty, the activity becomes the
  // heading. The second line then leaves the activity out, so it is not shown twice.
  const place = !hideKelas && [item.kelas_nama, item.unit_nama].filter(Boolean).join(' · ')
  return (
    <span className="min-w-0 grow">
      <span className="flex items-baseline gap-2">
        <span
          className={clsx('line-clamp-2 min-w-0 text-base font-medium wrap-anywhere', item.isFinished && 'text-muted')}
        >
          {place || item.kegiatan}
        </span>
        <Attendance item={item} />
      </span>
      <span className="flex items-center gap-1.5 text-sm text-muted">
        <TeacherBadge item={item} />
        <span className="truncate">{[taughtBy(item), place && item.kegiatan].filter(Boolean).join(' · ')}</span>
      </span>
    </span>
  )
}

/** The class first, in one line, or two where there is little room: a school has fifty lessons a day. */
function WatchedLesson({ item, hideKelas }: KbmCardProps) {
  // Empty parts vanish together with their separator: class X AKL 2, activity Matematika and no
  // unit give X AKL 2 · Matematika. The whole text is also the tooltip, since the line is cut off
  // where room is short.
  const name = [!hideKelas && item.kelas_nama, item.kegiatan, item.unit_nama].filter(Boolean).join(' · ')
  return (
    <span className="@container min-w-0 grow">
      <span className="block items-center gap-x-6 @xl:grid @xl:grid-cols-[3fr_2fr]">
        <span className="flex min-w-0 items-baseline gap-2">
          <span
            title={name}
            className={clsx('min-w-0 grow truncate text-base font-medium', item.isFinished && 'text-muted')}
          >
            {name}
          </span>
          <Attendance item={item} />
        </span>
        <span className="mt-0.5 flex items-center gap-1.5 text-sm" title={teacherText(item)}>
          <span className="truncate">{taughtBy(item)}</span> <TeacherBadge item={item} />
        </span>
      </span>
    </span>
  )
}

/**
 * Names both teachers when there is a substitute. The compact line keeps this for its tooltip,
 * while TeacherLine writes it out.
 */
const teacherText = ({ guru_nama, guru_pengganti_nama: substitute }: KbmSessionView) =>
  substitute ? `${guru_nama} digantikan ${substitute}` : guru_nama

/**
 * Below the lg width only the beginning is shown, so that the lesson's name keeps its room.
 */
const Hours = ({ item }: { item: KbmSessionView }) => (
  <span className={clsx('shrink-0 text-base font-semibold', item.isFinished && 'text-muted')}>
    {formatPukul(item.jam_mulai)}
    <span className="max-lg:hidden">–{formatPukul(item.jam_selesai)}</span>
  </span>
)

/** `XII TKRO 2 · 35/36 hadir` */
function placeText({ item, hideKelas }: KbmCardProps) {
  const { hadir, total } = item.summary
  // Without this check a lesson not yet opened, or a class without students, would read 0/0 hadir.
  const isCounted = !item.is_virtual && total > 0
  return [!hideKelas && item.kelas_nama, item.unit_nama, isCounted && `${hadir}/${total} hadir`]
    .filter(Boolean)
    .join(' · ')
}

const TeacherLine = ({ item }: { item: KbmSessionView }) => (
  <span className="mt-0.5 flex flex-wrap items-center gap-1.5 text-sm">
    {teacherText(item)}
    <TeacherBadge item={item} />
  </span>
)

/** Only for a teacher who is not where the timetable says. */
function TeacherBadge({ item: { isUpcoming, status } }: { item: KbmSessionView }) {
  // An upcoming lesson is skipped too: that its teacher has not come yet says nothing before it
  // begins.
  if (isUpcoming || status.teacherStatus === 'HADIR') return null
  const { badgeClass, titleCaseLabel } = getTeacherKbmStatusBadge(status.teacherStatus)
  return <Badge className={clsx('shrink-0', badgeClass)}>{titleCaseLabel}</Badge>
}

/** What the time already says needs no badge. */
function StateBadge({ item, hasAction }: { item: KbmSessionView; hasAction: boolean }) {
  const { key, titleCaseLabel, badgePropsVariant } = getKbmSessionStatusBadge(item)
  // A button already tells what the state asks for, so the badge is dropped beside one. OVERDUE is
  // the exception: a late lesson with a Buka button still carries its badge.
  if (key === 'UPCOMING' || (hasAction && key !== 'OVERDUE')) return null
  // Running and finished lessons are drawn as quiet text with a dot or a tick. The remaining
  // states, OVERDUE among them, fall through to a coloured badge.
  if (key === 'LIVE')
    return (
      <span className="flex shrink-0 items-center gap-1.5 text-sm text-muted">
        <span className="size-1.5 rounded-full bg-success" aria-hidden /> {titleCaseLabel}
      </span>
    )
  if (key === 'FINISHED')
    return (
      <span className="flex shrink-0 items-center gap-1 text-sm text-muted">
        <Check className="size-3.5" aria-hidden /> {titleCaseLabel}
      </span>
    )
  return (
    <Badge variant={badgePropsVariant} className="shrink-0">
      {titleCaseLabel}
    </Badge>
  )
}

/**
 * expandedContent has more than one place. For an opened session with a workspace handler it
 * becomes one large button, so it must not hold buttons or links of its own. In a card that can be
 * folded it takes the full width below.
 */
function OpenLesson(props: KbmCardProps) {
  const { item, mode = 'MONITORING', expandedContent, onOpenWorkspace, onViewPhoto, onToggleExpand } = props
  // The complete list is drawn here, but with a workspace handler the narrow layout hides
  // everything from the third button on. An action that must be reachable there has to stand among
  // the first two, and the delete button counts as one of them.
  const actions = actionsOf(props)
  const canEnter = onOpenWorkspace && !item.is_virtual
  return (
    <article className="flex flex-wrap items-center gap-x-6 gap-y-4 px-gutter py-4 lg:px-4">
      <div className="grid min-w-0 grow gap-3 max-lg:w-full lg:basis-0">
        <div>
          <p className="flex flex-wrap items-center gap-x-2 gap-y-1 text-muted">
            <LiveBadge item={item} />
            {formatPukul(item.jam_mulai, item.jam_selesai)}
            <Remaining item={item} />
            {onToggleExpand && (
              <IconButton
                small
                label={`Tutup rincian ${item.kegiatan}`}
                icon={ChevronUp}
                className="ml-auto"
                onClick={onToggleExpand}
              />
            )}
          </p>
          <h3 className="mt-1.5 text-xl font-semibold wrap-anywhere">{item.kegiatan}</h3>
          <p className="text-muted">{[item.kelas_nama, item.unit_nama].filter(Boolean).join(' · ')}</p>
          {mode !== 'GURU' && <TeacherLine item={item} />}
          <div className="mt-2 flex flex-wrap gap-1.5 empty:hidden">
            <OpenedByChip item={item} isOwn={mode === 'GURU'} />
            <AttendanceViaChip item={item} />
            {item.is_pjj_daring && <Badge variant="info">Daring</Badge>}
            <MeetingButton item={item} />
            {onViewPhoto && photoOf(item) && (
              <AppButton variant="ghost" size="xs" className="-my-1" onClick={() => onViewPhoto(item)}>
                <Image aria-hidden /> Lihat Foto
              </AppButton>
            )}
          </div>
        </div>
        {canEnter && expandedContent ? (
          <button
            type="button"
            aria-label="Buka presensi kelas ini"
            className="-m-1.5 rounded-md p-1.5 text-left hover:bg-hover"
            onClick={() => onOpenWorkspace(item)}
          >
            {expandedContent}
          </button>
        ) : (
          !onToggleExpand && expandedContent
        )}
      </div>
      <div
        className={clsx(
          'grid shrink-0 gap-2 empty:hidden max-lg:w-full',
          // On a phone the teacher's desk has the further ones.
          onOpenWorkspace
            ? 'max-lg:auto-cols-fr max-lg:grid-flow-col lg:w-38 max-lg:[&>:nth-child(n+3)]:hidden'
            : 'grid-cols-2 max-lg:*:last:odd:col-span-2 max-sm:*:px-2 lg:grid-cols-1',
        )}
      >
        {actions.map(({ label, icon: Icon, run }, i) => (
          <AppButton
            key={label}
            variant={i === 0 && !item.isFinished && !item.isUpcoming ? 'primary' : 'outline'}
            onClick={run}
          >
            <Icon aria-hidden /> {label}
          </AppButton>
        ))}
        {props.onDelete && !item.is_virtual && (
          <AppButton variant="remove" onClick={() => props.onDelete!(item)}>
            <Trash2 aria-hidden /> Hapus Sesi
          </AppButton>
        )}
      </div>
      {onToggleExpand && expandedContent && <div className="w-full min-w-0">{expandedContent}</div>}
    </article>
  )
}

function LiveBadge({ item }: { item: KbmSessionView }) {
  const { key, titleCaseLabel, badgePropsVariant } = getKbmSessionStatusBadge(item)
  // In the opened card an upcoming lesson does get a badge, with a fixed label in place of the
  // state's own. StateBadge leaves it out in the list.
  if (key === 'UPCOMING') return <Badge>Berikutnya</Badge>
  return (
    <Badge variant={badgePropsVariant}>
      {key === 'LIVE' && <span className="size-1.5 rounded-full bg-current" aria-hidden />} {titleCaseLabel}
    </Badge>
  )
}

/**
 * 45 gives 45 menit, 60 gives 1 jam because the zero remainder is filtered out, and 95 gives 1 jam
 * 35 menit. Meant for positive whole minutes; the callers compare the times before they subtract.
 */
const duration = (minutes: number) =>
  minutes < 60
    ? `${minutes} menit`
    : [`${Math.floor(minutes / 60)} jam`, minutes % 60 && `${minutes % 60} menit`].filter(Boolean).join(' ')

/** How much is left of a lesson, how long until it begins, or for how long its class has been waiting. */
function Remaining({ item }: { item: KbmSessionView }) {
  const now = useSchoolMinutes()
  // A time that cannot be read comes back as undefined. The line is then left out altogether, as
  // no difference could be worked out.
  const [start, end] = [minutesOf(item.jam_mulai), minutesOf(item.jam_selesai)]
  // Waiting means that the lesson has begun by the clock, has no session yet and its teacher is
  // still awaited. The start is tested for undefined because it is compared with now.
  const isWaiting = item.is_virtual && isAwaited(item.status.teacherStatus) && start !== undefined && now >= start
  // The activities matter only for how late a teacher is, so they are requested for waiting
  // lessons alone and not for every opened card.
  const { data: activities } = useQuery({ ...jadwalQueries.kegiatan(), enabled: isWaiting })
  // The hours carry no date, so a lesson of another day would otherwise count down against today's
  // clock. An item without waktu_mulai is taken as today's.
  const isToday = !item.waktu_mulai || getTenantToday(new Date(item.waktu_mulai)) === getTenantToday()
  // This return stands after the hooks, because React needs the same hooks in the same order on
  // each render.
  if (start === undefined || end === undefined || item.isFinished || !isToday) return null
  // With a start at 420 minutes and an end at 510, a clock at 400 gives 20 menit lagi and one at
  // 450 gives sisa 1 jam. From 510 on, nothing is shown unless the class is still waiting.
  if (now < start) return <span>{duration(start - now)} lagi</span>
  if (!isWaiting) return now < end && <span>sisa {duration(end - now)}</span>
  // The empty list only satisfies the call while the activities are loading. The check below
  // discards that result, so no lateness appears before it is known whether an activity held the
  // teacher up.
  const expected = computeTeacherEntryDeadline(item, activities ?? [], now)
  if (!activities || expected?.status !== 'TERLAMBAT') return null
  return <span className="font-medium text-danger-ink">terlambat {duration(expected.menit)}</span>
}
