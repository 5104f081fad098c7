/*
 * Shows the first five teachers of the leaderboard as small cards and opens the full ranking in a
 * dialog on request. The order is the one the query delivers; nothing is sorted here, so place and
 * medal follow from the position in the array.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'

import { TeacherAttendanceLeaderboardModal } from '@/attendance/own/embeds'
import { teacherLeaderboardQuery } from '@/attendance/queries'
import type { TeacherLeaderboardEntry } from '@/attendance/rules'
import { HubCard } from '@/ui/cards/Hub'
import { Badge } from '@/ui/feedback/Badge'
import { Reading } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'
import { PersonPhoto } from '@/ui/people/PersonPhoto'

export function TeacherStandings() {
  const standings = useQuery(teacherLeaderboardQuery())
  const [showsAll, showAll] = useState(false)
  // Stays undefined until data exists, which separates loading from an empty ranking: undefined
  // gives the loading text, an empty array the notice that no teacher is ranked. Data kept from an
  // earlier read wins over a later error, so a failed refresh leaves the list standing.
  const best = standings.data?.slice(0, 5)
  // Indexes 0 to 2 take a medal; index 3 finds none in the array and falls back to `#4`.
  return (
    <HubCard
      title="Klasemen Kedisiplinan & Kinerja PTK (Guru)"
      actionLabel="Klasemen Lengkap"
      onAction={() => showAll(true)}
    >
      {standings.isError && !best ? (
        <Reading query={standings} name="Klasemen guru" />
      ) : best?.length ? (
        <ol className="grid grid-cols-1 gap-2 sm:grid-cols-2 xl:grid-cols-5">
          {best.map((entry, place) => (
            <Standing key={entry.id} entry={entry} mark={['🥇', '🥈', '🥉'][place] ?? `#${place + 1}`} />
          ))}
        </ol>
      ) : (
        <p className="p-4 text-center text-muted">
          {best ? 'Belum ada guru dalam klasemen.' : 'Memuat data peringkat kedisiplinan guru...'}
        </p>
      )}
      <OnDemand>{showsAll && <TeacherAttendanceLeaderboardModal onClose={() => showAll(false)} />}</OnDemand>
    </HubCard>
  )
}

function Standing({ entry, mark }: { entry: TeacherLeaderboardEntry; mark: string }) {
  // The defaults replace undefined but not null.
  const { nama, foto, nip, points, kbm_count = 0, kbm_total, kbm_rate = 0, hadir_count, jurnal_count, score } = entry
  const pointless = entry.status_keaktifan === 'BELUM_ADA_SESI' ? 'Belum Ada Sesi' : '0 Pts'
  // Stands in when `kbm_total` is missing or 0. With a count of 18, a total of 20 and a rate of 90
  // the card reads `Hadir: 18/20 (90%)` instead.
  const days = hadir_count ? `Hadir: ${hadir_count}x` : 'Belum Ada Sesi'
  // Fallback for a card without a journal count; a score of 0 is shown as `-`, like a missing one.
  const index = score ? `${score}% Indeks` : '-'
  return (
    <li className="grid min-w-0 grid-cols-1 gap-2 rounded-md bg-sunken p-3">
      <div className="flex items-center justify-between font-semibold">
        {mark}
        <Badge variant={points > 0 ? 'warning' : 'neutral'}>
          {points > 0 ? `${points.toLocaleString('id-ID')} Pts` : pointless}
        </Badge>
      </div>
      <PersonPhoto
        showName
        size="sm"
        name={nama}
        foto={foto}
        subtitle={nip && nip !== '-' ? `NIP: ${nip}` : 'Pendidik'}
      />
      <p className="flex justify-between gap-2 text-xs text-muted">
        <span>{kbm_total ? `Hadir: ${kbm_count}/${kbm_total} (${kbm_rate}%)` : days}</span>
        <span>{jurnal_count ? `Jurnal: ${jurnal_count}` : index}</span>
      </p>
    </li>
  )
}
