/*
 * Reads the meeting behind a link, offers its participants for choice and records the one who
 * confirms. Meeting and attendance are separate requests, so the form can also appear without
 * meeting data, then with an empty list and only the number field. Once attendance is recorded, a
 * notice takes the place of the form.
 */
import { useQuery } from '@tanstack/react-query'
import { CircleCheck } from 'lucide-react'

import { Failure } from '@/core/request'
import { rapatQueries } from '@/office/meetings/queries'
import { rapatDay, rapatTime, type RapatLink } from '@/office/meetings/rules'
import { useRapatSelfAttend } from '@/office/meetings/writes'
import { Notice, Reading } from '@/ui/feedback/Feedback'

import { AttendanceFrame, NameChoice } from './NameChoice'

/** The attendance page for a link that names one of the school's own meetings. */
export function PublicRapatPresensi(link: RapatLink) {
  const meeting = useQuery(rapatQueries.byLink(link))
  const attend = useRapatSelfAttend()
  // Any failure other than a 404 leaves this empty and isUntold false, so the reading state is
  // shown in place of the form.
  const rapat = meeting.data
  // Who is there can be recorded also where nothing is told of the meeting.
  const isUntold = meeting.error instanceof Failure && meeting.error.status === 404
  // Gives the notice a name when the answer carries none. After a typed number there is no
  // pesertaId to look up, and the notice relies on the answer alone.
  const picked = rapat?.peserta.find(({ id }) => id === attend.variables?.pesertaId)
  return (
    <AttendanceFrame
      title={rapat?.judul_rapat}
      facts={rapat && [rapatDay(rapat.tanggal_rapat), rapatTime(rapat), rapat.tempat]}
    >
      {!rapat && !isUntold && <Reading query={meeting} name="Sesi rapat" />}
      {attend.data && (
        <Notice icon={CircleCheck} title="Kehadiran tercatat" text={attend.data.data?.nama ?? picked?.nama} />
      )}
      {(rapat || isUntold) && !attend.data && (
        <NameChoice
          people={rapat?.peserta ?? []}
          isPending={attend.isPending}
          onName={(pesertaId) => attend.mutate({ ...link, pesertaId })}
          onNumber={(nomorIdentitas) => attend.mutate({ ...link, nomorIdentitas })}
        />
      )}
    </AttendanceFrame>
  )
}
