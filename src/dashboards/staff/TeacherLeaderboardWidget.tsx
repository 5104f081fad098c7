/*
 * Shows the viewer's own place in a ranking and the three leaders. The place is taken from the
 * position in the list, which must therefore arrive sorted; nothing here sorts it. Loading, a
 * failed first read and data each have their own part, and data already held stays visible when a
 * later read fails. The button to the whole ranking is there in each of these states.
 */
import type { UseQueryResult } from '@tanstack/react-query'
import clsx from 'clsx'

import { isOwnEntry, rankText, type TeacherLeaderboardEntry } from '@/attendance/rules'
import { HubCard } from '@/ui/cards/Hub'
import { Reading } from '@/ui/feedback/Feedback'
import { Skeleton } from '@/ui/feedback/Skeleton'
import { PersonPhoto } from '@/ui/people/PersonPhoto'

type Props = {
  /** All teachers, the best first. */
  standings: UseQueryResult<TeacherLeaderboardEntry[]>
  /**
   * The id of the account, the id of the teacher and the name are all optional. Together they go
   * to isOwnEntry, which decides whether an entry is the viewer's.
   */
  currentUserId?: string
  currentGuruId?: string
  currentUserName?: string
  /**
   * Called by the button at the bottom and by the rows of the leaders alike; a row does not pass
   * on whose it is.
   */
  onOpenLeaderboard: () => void
  className?: string
}

/**
 * Labels by status. A status that is not listed, like a missing entry, is shown as 'Belum Hadir'
 * by Mine.
 */
const statuses: Record<string, string> = { AKTIF: 'Pendidik Aktif', BELUM_ADA_SESI: 'Belum Ada Sesi KBM' }
/**
 * A missing count reads as 0. Thousands are grouped the Indonesian way, so 1250 becomes "1.250
 * Pts".
 */
const points = (count = 0) => `${count.toLocaleString('id-ID')} Pts`

/** Where the signed-in teacher stands this month, and who leads. */
export function TeacherLeaderboardWidget({ standings, onOpenLeaderboard, className, ...viewer }: Props) {
  const all = standings.data ?? []
  const me = { guruId: viewer.currentGuruId, userId: viewer.currentUserId, name: viewer.currentUserName }
  // An index from 0, or -1 when the viewer is not in the list. In that case all[-1] is undefined,
  // so Mine gets no entry, and no row is marked, as no index equals -1. An index of 4 is passed on
  // as place 5.
  const place = all.findIndex((entry) => isOwnEntry(entry, me))
  return (
    <HubCard
      title={
        <div>
          <h3 className="text-lg font-semibold">
            Klasemen & Poin Kinerja <span className="text-sm font-normal text-muted">Bulan Ini</span>
          </h3>
          <p className="text-sm text-muted">Apresiasi kedisiplinan mengajar & pengisian jurnal</p>
        </div>
      }
      noPadding
      className={className}
    >
      {standings.isLoading && <Skeleton className="m-4 h-36" />}
      {standings.isError && !standings.data && <Reading query={standings} name="Klasemen" />}
      {standings.data && (
        <>
          <Mine entry={all[place]} place={place + 1} total={all.length} />
          {all.length > 0 && (
            <section className="border-t">
              <h4 className="flex items-baseline justify-between gap-2 px-gutter pt-3 pb-1 text-sm text-muted lg:px-4">
                3 Peringkat Teratas Bulan Ini <span className="text-xs">skor realtime</span>
              </h4>
              {all.slice(0, 3).map((entry, i) => (
                <button
                  key={entry.id}
                  type="button"
                  className={clsx(
                    'flex min-h-row w-full items-center gap-2.5 px-gutter py-1.5 text-left hover:bg-hover lg:px-4',
                    i === place && 'bg-work-soft',
                  )}
                  onClick={onOpenLeaderboard}
                >
                  {rankText(i + 1)}
                  <PersonPhoto name={entry.nama} foto={entry.foto} size="sm" />
                  <span className="min-w-0 grow">
                    {entry.nama} {i === place && '(Saya)'}
                    <span className="block text-sm text-muted">{points(entry.points)}</span>
                  </span>
                </button>
              ))}
            </section>
          )}
        </>
      )}
      <button
        type="button"
        className="h-control w-full border-t text-sm font-semibold text-muted hover:bg-hover"
        onClick={onOpenLeaderboard}
      >
        Buka Klasemen
      </button>
    </HubCard>
  )
}

/**
 * Without an entry the place is 0, and it is not shown: a cup and a waiting text stand in its
 * stead, and the figures below are left out. With one, place 2 of 40 reads "★ #2 dari 40
 * Pendidik", while place 5 leaves out the star and reads "dari 40 Pendidik" beside its rank.
 */
function Mine({ entry, place, total }: { entry?: TeacherLeaderboardEntry; place: number; total: number }) {
  const status = statuses[entry?.status_keaktifan ?? ''] ?? 'Belum Hadir'
  return (
    <div className="m-gutter grid gap-2 rounded-md bg-sunken p-3 lg:m-4">
      <p className="text-sm text-muted">Peringkat Saya:</p>
      <p className="flex flex-wrap items-baseline gap-x-2">
        <span className="text-2xl font-semibold">{entry ? rankText(place) : '🏆'}</span>
        {entry ? `${place <= 3 ? `★ #${place} ` : ''}dari ${total} Pendidik` : 'Menghitung Skor...'}
      </p>
      <p className="text-sm text-muted">
        <b className="font-semibold text-ink">{points(entry?.points)}</b> · {status}
      </p>
      {entry && (
        <dl className="grid grid-cols-2 gap-2 text-sm [&_dd]:font-semibold [&_dt]:text-muted">
          <div>
            <dt>Sesi Hadir</dt>
            <dd>
              {entry.hadir_count ?? 0} / {entry.kbm_total ?? 0}
            </dd>
          </div>
          <div>
            <dt>Jurnal KBM</dt>
            <dd>{entry.jurnal_rate ?? 0}% Terisi</dd>
          </div>
        </dl>
      )}
    </div>
  )
}
