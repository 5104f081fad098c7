/*
 * Reads a meeting's feed, cached per meeting. With staleTime 0 the data counts as stale as soon as
 * it arrives.
 */
import { queryOptions } from '@tanstack/react-query'

import { getKegiatanTerminalFeed } from '@/student-affairs/programmes/api'

export type TerminalMeeting = { jenis_kegiatan: string; sesi_id?: string; jadwal_kegiatan_id?: string }

export const terminalFeedQuery = (meeting: TerminalMeeting) =>
  queryOptions({ queryKey: ['kegiatan-feed', meeting], queryFn: () => getKegiatanTerminalFeed(meeting), staleTime: 0 })
