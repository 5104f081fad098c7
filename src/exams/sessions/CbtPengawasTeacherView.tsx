/*
 * Switches between two screens: a teacher's duties folded by day and room, and the proctor's desk
 * of one session. The chosen session id decides which is shown; it starts from the initialJadwalId
 * prop, is set by a duty's button and is cleared on the way back. The duties come from the parent
 * through myPengawasData, so fresh data depends on onRefresh. Fold and Duty keep no state: what is
 * folded, planned or chosen lives in the main component.
 */
import clsx from 'clsx'
import { CalendarOff, ChevronDown, RefreshCw } from 'lucide-react'
import { useState, type ReactNode } from 'react'

import { useServerNow } from '@/core/useNow'
import type { JadwalUjian } from '@/exams/rules'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { toggled } from '@/ui/controls/Chip'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { Badge } from '@/ui/feedback/Badge'
import { Notice } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'

import CbtProctorMonitoringView from './CbtProctorMonitoringView'
import { FloorPlan } from './FloorPlan'
import { LiveDot } from './ParticipantCells'
import { getSessionRoomLabels, groupProctorSchedule, isSessionDue, timeSpanOf } from './rules'

type Props = {
  guruId?: string
  eventName?: string
  /** Opens on this session's desk. */
  initialJadwalId?: string
  myPengawasData?: JadwalUjian[]
  isLoading?: boolean
  onRefresh?: () => void
}

/**
 * Looked up by the part of dateFormatted before the comma, so "Senin, ..." finds Senin. The keys
 * must match that spelling; an unknown day takes Senin's colour.
 */
const weekdayAccents: Record<string, string> = {
  Senin: 'border-l-blue-solid',
  Selasa: 'border-l-violet-solid',
  Rabu: 'border-l-teal-solid',
  Kamis: 'border-l-orange-solid',
  Jumat: 'border-l-green-solid',
  Sabtu: 'border-l-sky-solid',
  Minggu: 'border-l-rose-solid',
}

/** Where and when a teacher watches over exams, and the way to each session's desk. */
export default function CbtPengawasTeacherView({
  guruId,
  eventName,
  initialJadwalId,
  myPengawasData = [],
  isLoading,
  onRefresh,
}: Props) {
  // Remembers which prop value the choice was made under. If the prop is A and the teacher goes
  // back, id is cleared but given stays A, so the desk does not reopen. When the prop turns to B,
  // the next line resets both during render, before the old desk is drawn again.
  const [choice, setChoice] = useState({ given: initialJadwalId, id: initialJadwalId })
  if (choice.given !== initialJadwalId) setChoice({ given: initialJadwalId, id: initialJadwalId })
  const choose = (id?: string) => setChoice({ ...choice, id })
  // Holds the keys of folded sections rather than open ones, so days that arrive with a later read
  // start out open.
  const [closed, close] = useState<string[]>([])
  const [planned, showPlan] = useState<JadwalUjian>()
  // The hooks must stay above the early return below, since React needs them in the same order on
  // each render.
  const now = useServerNow(30_000)

  if (choice.id) {
    // The desk may have changed a session's status, so the list is refreshed on return.
    const back = () => {
      choose()
      onRefresh?.()
    }
    // The desk copies initialJadwalId into its own state on mount. The key remounts it for another
    // id, which would otherwise be ignored.
    return (
      <CbtProctorMonitoringView
        key={choice.id}
        initialJadwalId={choice.id}
        guruId={guruId}
        myPengawasData={myPengawasData}
        onBack={back}
      />
    )
  }

  const days = groupProctorSchedule(myPengawasData)
  // Kept as a list of the very objects in myPengawasData: each duty below is tested with includes,
  // which compares by identity, so the grouping must not copy sessions.
  const due = myPengawasData.filter((jadwal) => isSessionDue(jadwal, now))
  // Looks at the days alone. With one room folded and the days open, the button still offers to
  // close everything.
  const isAllOpen = days.every(({ dateKey }) => !closed.includes(dateKey))
  // The day is part of a room's key because the same room can recur on another day. Closing
  // everything folds the rooms too, so a day reopened by hand shows its rooms still folded;
  // opening everything simply empties the list.
  const allKeys = days.flatMap(({ dateKey, rooms }) => [
    dateKey,
    ...rooms.map(({ roomCode }) => `${dateKey}__${roomCode}`),
  ])
  // Gives a Fold its state and its toggle for one key; days and rooms share the same closed list.
  const fold = (key: string) => ({ isOpen: !closed.includes(key), onToggle: () => close(toggled(closed, key)) })
  return (
    <section>
      {due.length > 0 && (
        <AppAlert variant="warning" icon={null} className="m-3">
          <b className="block">⚡ {due.length} Sesi Sudah Masuk Jam — Belum Diaktifkan!</b>
          Siswa sudah menunggu di ruang ujian. Segera masuk Meja Pengawas dan tekan <b>Aktifkan Sesi</b> agar ujian
          dapat dimulai.
        </AppAlert>
      )}
      <header className="flex flex-wrap items-center gap-2 px-gutter py-3 lg:px-4">
        <div className="grow basis-56 text-sm text-muted">
          <h2 className="text-lg font-semibold text-ink">Jadwal Pengawasan CBT</h2>
          {eventName && <p>📋 {eventName}</p>}
          <p>
            Anda bertugas mengawas selama {days.length} Hari (Total {myPengawasData.length} Sesi)
          </p>
        </div>
        {onRefresh && (
          <IconButton
            icon={RefreshCw}
            label="Segarkan Data"
            className={clsx(isLoading && '*:animate-spin')}
            onClick={onRefresh}
          />
        )}
        {days.length > 0 && (
          <AppButton variant="outline" size="sm" onClick={() => close(isAllOpen ? allKeys : [])}>
            {isAllOpen ? 'Tutup Semua' : 'Buka Semua'}
          </AppButton>
        )}
      </header>
      {!days.length && (
        <Notice
          icon={CalendarOff}
          title="Belum Ada Jadwal Pengawasan CBT"
          text="Anda belum diplotkan pada jadwal pengawasan ujian CBT. Jadwal akan muncul otomatis setelah panitia menerbitkan ploting ruang dan pengawas."
        />
      )}
      {days.map(({ dateKey, dateFormatted, isToday, totalSessions, rooms }) => (
        <div
          key={dateKey}
          className={clsx('border-t border-l-4', weekdayAccents[dateFormatted.split(',')[0]!] ?? weekdayAccents.Senin)}
        >
          <Fold
            {...fold(dateKey)}
            className={isToday ? 'bg-work-soft' : 'bg-sunken'}
            head={
              <>
                <b>{dateFormatted}</b> {isToday && <Badge variant="success">HARI INI</Badge>}{' '}
                <Badge>{totalSessions} Sesi</Badge>
              </>
            }
          >
            {rooms.map(({ roomCode, sessions }) => (
              <Fold
                key={roomCode}
                {...fold(`${dateKey}__${roomCode}`)}
                className="text-sm"
                head={
                  <>
                    <Badge variant="primary">Ruang {roomCode}</Badge> • {sessions.length} Sesi Terjadwal
                  </>
                }
              >
                {sessions.map((jadwal) => (
                  <Duty
                    key={jadwal.id}
                    jadwal={jadwal}
                    isDue={due.includes(jadwal)}
                    onPlan={() => showPlan(jadwal)}
                    onEnter={() => choose(jadwal.id)}
                  />
                ))}
              </Fold>
            ))}
          </Fold>
        </div>
      ))}
      <OnDemand>{planned && <FloorPlan jadwal={planned} onClose={() => showPlan(undefined)} />}</OnDemand>
    </section>
  )
}

type FoldProps = { isOpen: boolean; onToggle: () => void; head: ReactNode; className: string; children: ReactNode }

/**
 * Children are left out of the tree while folded, not just hidden, so any state inside them would
 * be lost on folding.
 */
const Fold = ({ isOpen, onToggle, head, className, children }: FoldProps) => (
  <>
    <button
      type="button"
      aria-expanded={isOpen}
      onClick={onToggle}
      className={`flex min-h-11 w-full flex-wrap items-center gap-x-2 px-3 py-1 text-left ${className}`}
    >
      {head}
      <ChevronDown size={16} className={clsx('ml-auto', isOpen && 'rotate-180')} aria-hidden />
    </button>
    {isOpen && children}
  </>
)

const enterHint = 'Masuk Meja Pengawas untuk mengaktifkan sesi dan memantau ujian.'
/**
 * Button label and tooltip by status. DUE is not a status but an extra key that Duty puts first
 * when the session's time has come, so each value that status can take needs an entry here as
 * well.
 */
const entries = {
  ACTIVE: ['Pantau Sesi (Live)', 'Sesi sedang berlangsung. Pantau live kehadiran siswa & token.'],
  COMPLETED: ['Berita Acara', 'Sesi telah selesai. Tinjau berita acara dan rekap hasil.'],
  DUE: ['Aktifkan Sekarang!', enterHint],
  DRAFT: ['Masuk Meja Pengawas', enterHint],
  PAUSED: ['Masuk Meja Pengawas', enterHint],
}

type DutyProps = { jadwal: JadwalUjian; isDue: boolean; onPlan: () => void; onEnter: () => void }

function Duty({ jadwal, isDue, onPlan, onEnter }: DutyProps) {
  const { rombel, mapel } = getSessionRoomLabels(jadwal)
  const [label, hint] = entries[isDue ? 'DUE' : jadwal.status]
  // The session's short name comes from the settings, else from the first "Sesi" with a number in
  // its full name: "Matematika - Sesi 2 - R1" gives "Sesi 2". Without either it reads "Sesi 1".
  return (
    <div className={clsx('flex flex-wrap items-center gap-2 border-t p-3', isDue && 'bg-warning-soft')}>
      <div className="grow basis-56">
        <b>{jadwal.setting_keamanan.nama_sesi_waktu || /Sesi\s*\d+/i.exec(jadwal.nama_sesi)?.[0] || 'Sesi 1'}</b>{' '}
        {isDue && (
          <Badge variant="danger" className="animate-pulse">
            Sudah Waktunya!
          </Badge>
        )}{' '}
        {timeSpanOf(jadwal)}
        <p className="text-sm text-muted">
          {rombel && `Kelas ${rombel} • `}
          {mapel}
        </p>
      </div>
      <AppButton variant="ghost" size="sm" title="Lihat Denah Ruang Ujian" onClick={onPlan}>
        <span>
          Denah<span className="max-sm:hidden"> Ruang</span>
        </span>
      </AppButton>
      <AppButton
        variant={isDue ? 'primary' : 'outline'}
        size="sm"
        title={hint}
        className={clsx(isDue && 'animate-pulse')}
        onClick={onEnter}
      >
        {jadwal.status === 'ACTIVE' && <LiveDot />}
        {label}
      </AppButton>
    </div>
  )
}
