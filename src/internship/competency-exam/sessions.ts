export type Participant = { id: string; nis?: string | null; nama_siswa: string; kelas?: string | null }

export type UkkSession = Record<'id' | 'nama_sesi' | 'tanggal', string> &
  Partial<
    Record<'jam_mulai' | 'jam_selesai' | 'ruang' | 'asesor_internal' | 'asesor_eksternal' | 'mitra_nama', string | null>
  > & {
    siswa_ids?: string[] | null
    siswa_list?: Participant[] | null
  }

export const studentsOf = ({ siswa_ids, siswa_list }: UkkSession) =>
  (siswa_ids ?? siswa_list?.map(({ id }) => id) ?? []).filter(Boolean)

/**
 * A session as it is shown and printed. Whom nobody can name still counts as a participant. The session's own list names
 * the class of that year, that of the students today's.
 */
export function withParticipants(session: UkkSession, students: Participant[]) {
  const known = new Map([...students, ...(session.siswa_list ?? [])].map((student) => [student.id, student]))
  return { ...session, siswa_list: studentsOf(session).map((id) => known.get(id) ?? { id, nama_siswa: 'Siswa' }) }
}

export type PlottedSession = ReturnType<typeof withParticipants>

/** In place of the record with its id, else at the end. */
export const putInto = <Row extends { id: string }>(rows: Row[], row: Row) =>
  rows.some(({ id }) => id === row.id) ? rows.map((old) => (old.id === row.id ? row : old)) : [...rows, row]

/** Deals these students out over the sessions. Those of other classes stay where they are. */
export const splitEvenly = (sessions: UkkSession[], studentIds: string[]): UkkSession[] =>
  sessions.map((session, place) => ({
    ...session,
    siswa_ids: [
      ...studentsOf(session).filter((id) => !studentIds.includes(id)),
      ...studentIds.filter((_, index) => index % sessions.length === place),
    ],
  }))

/** What an editor changed of the session that it opened on, laid over the session as it is now. */
export function withChanges(now: UkkSession, opened: UkkSession, typed: Omit<UkkSession, 'id'>): UkkSession {
  const { siswa_ids, ...texts } = typed
  const changed = Object.entries(texts).filter(([field, text]) => text !== (opened[field as keyof UkkSession] ?? ''))
  const [before, ticked] = [studentsOf(opened), siswa_ids ?? []]
  const kept = studentsOf(now).filter((id) => ticked.includes(id) || !before.includes(id))
  const added = ticked.filter((id) => !before.includes(id) && !kept.includes(id))
  const { siswa_list: _shown, ...stored } = now
  return { ...stored, ...Object.fromEntries(changed), siswa_ids: [...kept, ...added] }
}
