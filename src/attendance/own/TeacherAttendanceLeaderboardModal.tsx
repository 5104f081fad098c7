/*
 * Ranks teachers by points, either in a dialog with the whole list or cut to the first rows inside
 * another card. The dialog only wraps Standings, which runs the query itself, gathers what the
 * session knows of the user and draws the rows, so a parent passes no data. Each row's small line
 * comes from lessonsText, which condenses the entry's counts.
 */
import { useQuery } from '@tanstack/react-query'
import clsx from 'clsx'

import { teacherLeaderboardQuery } from '@/attendance/queries'
import { isOwnEntry, rankText, type TeacherLeaderboardEntry } from '@/attendance/rules'
import { useAuthStore } from '@/core/session'
import { Modal } from '@/ui/dialog/Modal'
import { Reading } from '@/ui/feedback/Feedback'
import { PersonPhoto } from '@/ui/people/PersonPhoto'

/** The month's standings of all teachers. */
export default function TeacherAttendanceLeaderboardModal(props: { onClose: () => void }) {
  return (
    <Modal {...props} title="Klasemen & Poin Kinerja" size="lg">
      <Standings />
    </Modal>
  )
}

export function Standings({ limit }: { limit?: number }) {
  const standings = useQuery(teacherLeaderboardQuery())
  const user = useAuthStore((session) => session.user)
  // The session may hold the teacher's id and name in the nested profile or directly on the user,
  // so both places are tried. The profile wins for the id, full_name for the name, and any of the
  // three may still be undefined.
  const me = {
    guruId: user?.guru_profile?.id ?? user?.guru_id,
    userId: user?.id,
    name: user?.full_name ?? user?.guru_profile?.nama_guru,
  }
  // Missing data must be caught before the length is read. An empty list is a valid answer and
  // gets its own sentence.
  if (!standings.data) return <Reading query={standings} name="Klasemen" />
  if (!standings.data.length) return <p className="py-8 text-center text-muted">Belum ada poin bulan ini.</p>
  // Nothing is sorted here: a rank is the entry's position in the answer. Without a limit,
  // slice(0, undefined) keeps the whole list.
  return (
    <ol className="divide-y">
      {standings.data.slice(0, limit).map((entry, i) => {
        const isMe = isOwnEntry(entry, me)
        return (
          <li
            key={entry.id}
            className={clsx('-mx-5 flex min-h-row items-center gap-3 px-5 py-2', isMe && 'bg-work-soft')}
          >
            <span className="w-8 shrink-0 text-center font-semibold text-muted">{rankText(i + 1)}</span>
            <PersonPhoto name={entry.nama} foto={entry.foto} size="sm" />
            <span className="min-w-0 grow">
              <span className="block font-medium wrap-anywhere">
                {entry.nama} {isMe && '(Saya)'}
              </span>
              <span className="block text-sm text-muted">{lessonsText(entry)}</span>
            </span>
            <span className="shrink-0 font-semibold">{entry.points.toLocaleString('id-ID')} Pts</span>
          </li>
        )
      })}
    </ol>
  )
}

/**
 * With kbm_total 10, kbm_count 8 and kbm_rate 80 the line begins "📖 KBM: 8/10 (80%)". Without a
 * total, the status decides between the words for no lesson and the bare count.
 */
function lessonsText({ kbm_total = 0, kbm_count = 0, kbm_rate = 0, ...entry }: TeacherLeaderboardEntry) {
  const { status_keaktifan, jurnal_count = 0, gerbang_count = 0 } = entry
  const lessons =
    kbm_total > 0
      ? `📖 KBM: ${kbm_count}/${kbm_total} (${kbm_rate}%)`
      : status_keaktifan === 'BELUM_ADA_SESI'
        ? 'Belum ada sesi KBM'
        : `📖 KBM: ${kbm_count}x`
  // Counts of zero leave false in the list, and the filter drops it so that no separator stands
  // without text.
  return [
    lessons,
    jurnal_count > 0 && `📝 Jurnal: ${jurnal_count}`,
    gerbang_count > 0 && `🚪 Gerbang: ${gerbang_count}x`,
  ]
    .filter(Boolean)
    .join(' • ')
}
