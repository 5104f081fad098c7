/*
 * Checks people in to a meeting from one text field that serves a card reader, a typed number and
 * a name search alike. Submitting the form goes through `submit`, which decides by shape and
 * typing speed whether the text is a card; the buttons in the search list call `send` directly
 * with a person's id. Both ways end in the same mutation, and `send` turns its answer into a toast
 * and an alert. A change to how the field is cleared touches scanning and searching together.
 */
import { useQuery } from '@tanstack/react-query'
import { ScanLine } from 'lucide-react'
import { useRef, useState, type FormEvent } from 'react'
import toast from 'react-hot-toast'

import { formatJam } from '@/core/dates'
import { useDebounce } from '@/core/debounce'
import { errorText } from '@/core/request'
import { getTimezoneLabel } from '@/core/time'
import { toastWarning } from '@/core/toasts'
import { HubCard } from '@/ui/cards/Hub'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { AppAlert, AppAlertTitle } from '@/ui/feedback/AppAlert'
import { Badge } from '@/ui/feedback/Badge'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { useReaderField } from '@/ui/form/useReaderField'

import { ratQueries } from './queries'
import { attendeeName, isCheckInOpen, type RatCheckIn, type RatQuorumStats, type RatRosterEntry } from './rules'
import { useCheckIn } from './writes'

export type CheckInDesk = {
  meetingId: string
  meetingStatus?: string
  quorumStats?: RatQuorumStats
  onAttendanceRecorded: () => void
}

/**
 * The keys double as the possible statuses in `Outcome`, so a new status needs its colour here
 * first.
 */
const tones = { SUCCESS: 'success', ALREADY_ATTENDED: 'warning', ERROR: 'destructive' } as const

type Outcome = { status: keyof typeof tones } & Record<'name' | 'memberNo' | 'type' | 'message', string>

/** A card reader types faster than any hand: milliseconds a character. */
const READER_PACE = 40

export function RatAttendanceScanner({ meetingId, meetingStatus, quorumStats, onAttendanceRecorded }: CheckInDesk) {
  const checkIn = useCheckIn(meetingId)
  const [typed, setTyped] = useState('')
  const [result, setResult] = useState<Outcome & { timestamp: string; method: string }>()
  const input = useRef<HTMLInputElement>(null)
  useReaderField(input)
  const typedSince = useRef(0)
  const search = useDebounce(typed.trim(), 250)
  // `typed` is tested as well because `search` lags by 250 ms: emptying the field hides the list
  // at once instead of after the delay.
  const isSearching = search.length >= 2 && !!typed
  const people = useQuery({ ...ratQueries.people(meetingId, search), enabled: isSearching })
  const isOpen = isCheckInOpen(meetingStatus)

  async function send(person: RatCheckIn) {
    // The form's button stays enabled while check-in is closed, so this test is what stops a scan
    // or typed number from being sent.
    if (!isOpen) return void toastWarning('Presensi sidang belum dibuka oleh pimpinan atau telah selesai.')
    // A person picked from the list carries `memberId` instead, so the code falls through to '-';
    // it is shown where the answer brings no member number.
    const code = ('rfid' in person && person.rfid) || ('identifier' in person && person.identifier) || '-'
    const show = (outcome: Outcome) =>
      setResult({
        ...outcome,
        timestamp: formatJam(new Date()),
        method: 'rfid' in person ? 'RFID Scanner' : 'Ketik Manual',
      })
    try {
      const { alreadyAttended, member } = await checkIn.mutateAsync(person)
      const who = {
        name: attendeeName(member, 'Anggota Terdaftar'),
        memberNo: member?.memberNo || code,
        type: member?.type || 'ANGGOTA',
      }
      // A repeat comes back as a normal answer, not as an error, so it still clears the field and
      // calls `onAttendanceRecorded` below.
      if (alreadyAttended) {
        show({
          ...who,
          status: 'ALREADY_ATTENDED',
          message: 'Anggota sudah terpresensi sebelumnya. Kuorum tidak bertambah.',
        })
        toast(`Sudah Hadir: ${who.name} (${who.memberNo})`)
      } else {
        show({ ...who, status: 'SUCCESS', message: 'Kehadiran berhasil diverifikasi ke kuorum resmi sidang!' })
        toast.success(`Berhasil Hadir: ${who.name} (${who.memberNo})`)
      }
      onAttendanceRecorded()
      // The next card may be arriving already.
      setTyped((now) => (now === typed ? '' : now))
    } catch (error) {
      const message = errorText(error, 'Gagal mencatat presensi anggota.')
      show({ status: 'ERROR', name: 'Gagal / Tidak Ditemukan', memberNo: code, type: '-', message })
      toast.error(message)
      // The code stays to be mended, and the next card replaces it.
      if (input.current?.value === typed) input.current.select()
    } finally {
      // Runs after success and failure, so focus returns from a clicked button and the next card
      // lands in the field.
      setTimeout(() => input.current?.focus(), 50)
    }
  }

  function submit(event: FormEvent) {
    event.preventDefault()
    const code = typed.trim()
    if (!code) return
    // Eight or more hex digits count as a card only if they came fast enough: ten characters must
    // arrive in under 400 ms. The same ten typed over two seconds go out as an `identifier`.
    const isCard = /^[\da-f]{8,}$/i.test(code) && event.timeStamp - typedSince.current < code.length * READER_PACE
    // A card empties the field before the answer is in, so the next one starts from nothing. A
    // typed number waits in the field until it is accepted.
    if (isCard) setTyped('')
    void send(isCard ? { rfid: code } : { identifier: code })
  }

  // With a target of 50 and 42 present this is 8. At zero or below, or without figures, the
  // subtitle is left out while check-in is open.
  const missing = quorumStats ? quorumStats.quorumTarget - quorumStats.actualAttendance : 0
  return (
    <HubCard
      title="Meja Presensi"
      subtitle={isOpen ? missing > 0 && `Kurang ${missing} anggota lagi untuk kuorum` : 'Presensi sedang tidak dibuka'}
      bodyClassName="grid grid-cols-1 gap-2"
    >
      <form className="flex gap-2" onSubmit={submit}>
        <div className="min-w-0 grow">
          <AppInput
            ref={input}
            leftIcon={ScanLine}
            autoComplete="off"
            aria-label="Kartu, nomor anggota, atau nama"
            placeholder="Tempel kartu, atau ketik nomor anggota / nama"
            value={typed}
            onChange={({ target, timeStamp }) => {
              // The second test covers a selected entry being typed over, as after a failed one:
              // the field was not empty, yet one character is left. Without it the clock would
              // still run from the old entry and a card would look hand-typed.
              if (!typed || target.value.length === 1) typedSince.current = timeStamp
              setTyped(target.value)
            }}
          />
        </div>
        <AppButton type="submit" variant="outline">
          Catat
        </AppButton>
      </form>
      {isSearching && <FailedRead query={people} name="Pencarian" />}
      {isSearching && people.data && (
        <ul aria-label="Hasil pencarian" className="divide-y rounded-md border">
          {people.data.map((person) => (
            <Found
              key={person.id}
              person={person}
              disabled={!isOpen || checkIn.isPending}
              onAdmit={() => void send({ memberId: person.id, method: 'MANUAL_OPERATOR' })}
            />
          ))}
          {!people.data.length && <li className="p-3 text-muted">Tidak ada yang cocok.</li>}
        </ul>
      )}
      {result && (
        <AppAlert variant={tones[result.status]}>
          <AppAlertTitle>{result.name}</AppAlertTitle>
          <p>{result.message}</p>
          <p className="text-sm">
            {result.memberNo} • {result.type} • {result.timestamp} {getTimezoneLabel()} • {result.method}
          </p>
        </AppAlert>
      )}
    </HubCard>
  )
}

function Found({ person, disabled, onAdmit }: { person: RatRosterEntry; disabled: boolean; onAdmit: () => void }) {
  // Only an explicit false marks a non-member; a missing flag counts as member and keeps the
  // check-in button.
  const isMember = person.isMember !== false
  return (
    <li className="flex items-center gap-2 px-3 py-2">
      <div className="min-w-0 grow">
        <p className="font-medium">
          {person.name}{' '}
          <Badge variant={isMember ? 'neutral' : 'warning'}>{isMember ? person.type : 'Non-Anggota Koperasi'}</Badge>
        </p>
        <p className="text-sm text-muted">{[isMember && person.memberNo, person.detail].filter(Boolean).join(' • ')}</p>
      </div>
      {!isMember ? (
        <span
          className="text-right text-sm text-muted"
          title="Hanya anggota koperasi aktif yang memiliki hak kuorum dan suara RAT"
        >
          Belum Menjadi Anggota
        </span>
      ) : person.isAttended ? (
        <Badge variant="success">Sudah Hadir</Badge>
      ) : (
        <AppButton variant="outline" size="sm" disabled={disabled} onClick={onAdmit}>
          Presensikan
        </AppButton>
      )}
    </li>
  )
}
