/*
 * Lists who is present at a meeting and who is not, with filter chips, a text search and, for
 * managers while check-in is open, a button on each absent line. The lines come from the roster
 * query, or from the `attendances` prop while that query has nothing to show. Counts are taken
 * from the full list, while the visible rows pass through the chosen filter and then the search.
 * Managers also get the scanner above, which receives the same meeting props but checks people in
 * through its own use of the mutation.
 */
import { useQuery } from '@tanstack/react-query'
import clsx from 'clsx'
import { CircleCheck, Clock, Search } from 'lucide-react'
import { useState } from 'react'
import toast from 'react-hot-toast'

import { errorText } from '@/core/request'
import { mentions } from '@/core/search'
import { HubCard } from '@/ui/cards/Hub'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { Chip } from '@/ui/controls/Chip'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { Reading } from '@/ui/feedback/Feedback'

import { ratQueries } from './queries'
import { RatAttendanceScanner, type CheckInDesk } from './RatAttendanceScanner'
import { isCheckInOpen, type RatAttendance, type RatRosterEntry } from './rules'
import { useCheckIn } from './writes'

/**
 * One table drives the chips, their counts, the row filter and the text for an empty list, so a
 * new filter needs only an entry here.
 */
const filters = {
  ALL: { label: 'Semua', keeps: () => true, empty: 'Belum ada data anggota koperasi.' },
  ATTENDED: {
    label: 'Sudah Hadir',
    keeps: (line: RatRosterEntry) => line.isAttended,
    empty: 'Belum ada anggota yang hadir.',
  },
  UNATTENDED: {
    label: 'Belum Hadir',
    keeps: (line: RatRosterEntry) => !line.isAttended,
    empty: 'Luar biasa! Seluruh anggota telah hadir.',
  },
}

/**
 * Turns an attendance record into a roster line. A record means the person is present, so
 * `isAttended` is fixed, and `id` is the member's id because `admit` sends it as `memberId`.
 */
const asLine = ({ memberId, Member, checkInTime, method }: RatAttendance): RatRosterEntry => ({
  id: memberId,
  memberNo: Member?.memberNo || '-',
  name: Member?.name || 'Anggota Koperasi',
  type: 'MEMBER',
  isAttended: true,
  attendedAt: checkInTime,
  method,
})

type Props = CheckInDesk & { attendances?: RatAttendance[]; canManage: boolean }

export function RatAttendanceSection({ attendances = [], canManage, ...desk }: Props) {
  const roster = useQuery(ratQueries.roster(desk.meetingId))
  const checkIn = useCheckIn(desk.meetingId)
  // The state holds the table entry itself, which lets a chip compare by identity. The cast widens
  // the type so that entries whose `keeps` takes a line fit beside `ALL`, whose `keeps` takes
  // none.
  const [filter, setFilter] = useState(filters.ALL as (typeof filters)['ATTENDED'])
  const [search, setSearch] = useState('')
  const [busyId, setBusy] = useState<string>()
  // An empty roster falls back to the prop just like one that has not arrived.
  const lines = roster.data?.length ? roster.data : attendances.map(asLine)
  // An empty answer still counts as known, so the card shows the filter's empty text rather than a
  // loading state.
  const isKnown = !!roster.data || lines.length > 0
  const attended = lines.filter(filters.ATTENDED.keeps).length
  const shown = lines.filter(filter.keeps).filter(({ memberNo, name }) => mentions(search, memberNo, name))

  async function admit({ id, memberNo, name }: RatRosterEntry) {
    setBusy(id)
    try {
      await checkIn.mutateAsync({ memberId: id, method: 'MANUAL' })
      toast.success(`Presensi ${memberNo} ${name} berhasil dicatat.`)
      desk.onAttendanceRecorded()
    } catch (error) {
      toast.error(errorText(error, 'Gagal mencatat presensi.'))
    } finally {
      // Clears the mark only if it is still this line's. If A is sent and then B before A has
      // answered, `busyId` is already B, and A's end must not release B's button.
      setBusy((last) => (last === id ? undefined : last))
    }
  }

  return (
    <>
      {canManage && <RatAttendanceScanner {...desk} />}
      <HubCard
        title="Daftar Hadir"
        subtitle={isKnown && `Total: ${lines.length} | Hadir: ${attended} | Belum: ${lines.length - attended}`}
      >
        {isKnown ? (
          <div className="grid grid-cols-1 gap-2">
            <FailedRead query={roster} name="Daftar hadir" />
            <div className="flex flex-wrap items-center gap-2">
              {Object.values(filters).map((one) => (
                <Chip key={one.label} isOn={one === filter} onClick={() => setFilter(one)}>
                  {one.label} ({lines.filter(one.keeps).length})
                </Chip>
              ))}
              <div className="grow basis-56">
                <AppInput
                  type="search"
                  leftIcon={Search}
                  aria-label="Cari nama atau nomor anggota"
                  placeholder="Cari nomor atau nama anggota..."
                  value={search}
                  onChange={({ target }) => setSearch(target.value)}
                />
              </div>
            </div>
            <ul
              aria-label="Daftar hadir"
              className="relative grid max-h-112 grid-cols-1 gap-1.5 overflow-y-auto sm:grid-cols-2 xl:grid-cols-3"
            >
              {shown.map((line) => (
                <Line
                  key={line.id}
                  line={line}
                  isBusy={busyId === line.id}
                  onAdmit={canManage && isCheckInOpen(desk.meetingStatus) && (() => void admit(line))}
                />
              ))}
            </ul>
            {!shown.length && (
              <p className="py-6 text-center text-muted">
                {search.trim() ? 'Tidak ada anggota yang cocok dengan pencarian.' : filter.empty}
              </p>
            )}
          </div>
        ) : (
          <Reading query={roster} name="Daftar hadir" />
        )}
      </HubCard>
    </>
  )
}

/**
 * `false` for `onAdmit` means the viewer may not check anyone in or check-in is closed; an absent
 * line then shows a clock instead of a button.
 */
type LineProps = { line: RatRosterEntry; isBusy: boolean; onAdmit: false | (() => void) }

function Line({ line: { memberNo, name, isAttended, method }, isBusy, onAdmit }: LineProps) {
  const present = `Hadir (${method || 'RESMI'})`
  return (
    <li
      className={clsx(
        'flex min-h-row items-center gap-2 rounded-md border px-2',
        isAttended && 'border-success-line bg-success-soft',
      )}
    >
      <span className="shrink-0 text-xs text-muted tabular-nums">{memberNo}</span>
      <span title={name} className="min-w-0 grow truncate">
        {name}
      </span>
      {isAttended ? (
        <span role="img" title={present} aria-label={present}>
          <CircleCheck className="size-4 text-success-ink" />
        </span>
      ) : onAdmit ? (
        <AppButton variant="outline" size="sm" title={`Presensikan ${name} manual`} disabled={isBusy} onClick={onAdmit}>
          {isBusy ? '...' : 'Hadirkan'}
        </AppButton>
      ) : (
        <Clock role="img" aria-label="Belum hadir" className="size-4 shrink-0 text-faint" />
      )}
    </li>
  )
}
