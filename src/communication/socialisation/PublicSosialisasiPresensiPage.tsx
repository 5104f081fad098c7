/*
 * Reads tenant, token and an optional meeting id from the address and shows the attendance page
 * that fits. With a rapatId the other page takes over; without one the session is read by its
 * token and its participants are offered for choice. Confirming sends the chosen id or typed
 * number together with tenant and token, and success replaces the form with a notice.
 */
import { useQuery } from '@tanstack/react-query'
import { CircleCheck, Link2Off } from 'lucide-react'
import toast from 'react-hot-toast'
import { useSearchParams } from 'react-router'

import { declinedText } from '@/core/request'
import { Notice, Reading } from '@/ui/feedback/Feedback'

import { AttendanceFrame, NameChoice } from './NameChoice'
import { PublicRapatPresensi } from './PublicRapatPresensi'
import { sosialisasiQueries } from './queries'
import { eventNameOf, meetingDay, timeRangeOf, type SosialisasiSession } from './rules'
import { useSelfAttend } from './writes'

/** Where a meeting's QR code leads: a teacher finds the own name and confirms, without signing in. */
export default function PublicSosialisasiPresensiPage() {
  const [query] = useSearchParams()
  // A missing parameter becomes an empty string, which Socialisation takes for an invalid link.
  const link = { tenantId: query.get('tenantId') ?? '', token: query.get('token') ?? '' }
  const rapatId = query.get('rapatId')
  // The key makes a different meeting start afresh, so no search text, choice or recorded
  // attendance carries over from the one before.
  return rapatId ? <PublicRapatPresensi key={rapatId} {...link} rapatId={rapatId} /> : <Socialisation {...link} />
}

function Socialisation({ tenantId, token }: { tenantId: string; token: string }) {
  const meeting = useQuery(sosialisasiQueries.byToken(tenantId, token))
  const session = meeting.data
  // Null means that the answer came and held no session, undefined that there is no answer yet.
  // Only the former is an invalid link; the latter shows the reading state.
  const isUnknown = !tenantId || !token || session === null
  return (
    <AttendanceFrame
      title={session && eventNameOf(session)}
      facts={session && [meetingDay(session), timeRangeOf(session), session.tempat]}
    >
      {isUnknown && (
        <Notice
          icon={Link2Off}
          title="Tautan presensi tidak valid"
          text="Pindai ulang kode QR pada lembar presensi rapat."
        />
      )}
      {!isUnknown && !session && <Reading query={meeting} name="Sesi rapat" />}
      {session && <Confirmation key={token} session={session} tenantId={tenantId} qrToken={token} />}
    </AttendanceFrame>
  )
}

type Props = { session: SosialisasiSession; tenantId: string; qrToken: string }

function Confirmation({ session, tenantId, qrToken }: Props) {
  const attend = useSelfAttend()
  const people = session.peserta.map(({ guru_id: id, nama_guru: nama }) => ({ id, nama }))
  if (attend.data) {
    // What was sent may be an id or a typed number. Only an id finds somebody here, as a second
    // source for the name.
    const picked = people.find(({ id }) => id === attend.variables.guruIdOrNip)
    return <Notice icon={CircleCheck} title="Kehadiran tercatat" text={attend.data.guru.nama_guru ?? picked?.nama} />
  }
  const onError = (error: unknown) =>
    toast.error(declinedText(error, 'Gagal mencatat kehadiran', 'Gagal mengonfirmasi presensi'))
  const confirm = (guruIdOrNip: string) => attend.mutate({ tenantId, qrToken, guruIdOrNip }, { onError })
  // A number may be typed only where the session lists nobody; otherwise a name must be picked.
  // The same function serves both, since guruIdOrNip takes either.
  const onNumber = people.length ? undefined : confirm
  return <NameChoice people={people} isPending={attend.isPending} onName={confirm} onNumber={onNumber} />
}
