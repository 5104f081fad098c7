/*
 * Draws two small badges for a lesson, one telling who opened it and one telling by which way the
 * teacher's presence was recorded. Each component works from the lesson alone, keeps no state, and
 * gives null when there is nothing worth telling.
 */
import { Badge } from '@/ui/feedback/Badge'

import type { KbmSessionView } from './rules'

type Props = { item: KbmSessionView }

/** Who opened a lesson. That a teacher opened his own goes without saying. */
export function OpenedByChip({ item, isOwn }: Props & { isOwn: boolean }) {
  const { opened_by, opened_by_petugas, opened_by_name: name } = item
  // Asked first, so that an opening by a class officer shows even when the lesson is the viewer's
  // own.
  if (opened_by_petugas) {
    return (
      <Badge variant="amber" title={`Sesi KBM ini dibuka oleh Petugas Kelas${name ? `: ${name}` : ''}`}>
        Dibuka Petugas Kelas{name && ` (${name})`}
      </Badge>
    )
  }
  if (opened_by !== 'GURU' || isOwn) return null
  return (
    <Badge variant="green" title={`Sesi KBM ini dibuka oleh Guru Pengampu${name ? `: ${name}` : ''}`}>
      Dibuka Guru
    </Badge>
  )
}

/** How a teacher's presence came about, when not in the lesson itself. */
export function AttendanceViaChip({ item: { AbsenGuru, session } }: Props) {
  // The first note that is not empty wins, with the one on the teacher's attendance ahead of the
  // two on the session.
  const note = AbsenGuru?.[0]?.catatan || session.guru_catatan || session.catatan || ''
  const words = note.toLowerCase()
  // A note on a selfie outranks the synced flag. With neither, the empty array leaves text
  // undefined and no badge is drawn.
  const [text, variant] = words.includes('selfie kegiatan')
    ? (['Selfie Kegiatan', 'purple'] as const)
    : session.is_synced_ketarunaan || words.includes('ketarunaan')
      ? (['Terminal Ketarunaan', 'amber'] as const)
      : []
  if (!text) return null
  return (
    <Badge variant={variant} title={`Kehadiran tercatat via ${text}. ${note}`}>
      Via {text}
    </Badge>
  )
}
