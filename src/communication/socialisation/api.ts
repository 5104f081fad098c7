import { quietly, type Payload } from '@/core/records'
import { apiRequest, type Envelope, withRecordOrNone } from '@/core/request'
import { recall, remember } from '@/core/storage'

import { cleanAttendee, type AttendanceMethod, type SosialisasiSession } from './rules'

type Attendees = SosialisasiSession['peserta']
type Sent = (Omit<SosialisasiSession, 'peserta'> & { peserta?: Attendees }) | null | undefined

export type SessionChanges = { id: string } & Payload<
  Omit<SosialisasiSession, 'peserta' | 'qr_token' | 'tenant_id' | 'hasMinutesHere'>
>
export type AttendanceEntry = { sessionId: string; guruId: string; isHadir: boolean; metodeScan: AttendanceMethod }
export type SelfAttendance = { tenantId: string; qrToken: string; guruIdOrNip: string }

const path = '/academic/sosialisasi'

/** Not every server calls the participants so. Theirs is the only list in the record. */
const participantsOf = (data: object) =>
  Object.values(data).find((value) => Array.isArray(value)) as Attendees | undefined

/** Not every server keeps the minutes that are typed for a meeting, so this device does, too. */
const MINUTES = 'kelvora_notulen_sosialisasi'

function keptMinutes({ id, nama_acara }: Pick<SosialisasiSession, 'id' | 'nama_acara'>) {
  const kept = recall(MINUTES) as SessionChanges | null
  return kept?.id === id && kept.nama_acara === nama_acara ? kept.notulen : undefined
}

function session({ data }: Envelope<Sent>): SosialisasiSession | null {
  if (!data) return null
  const peserta = data.peserta ?? participantsOf(data) ?? []
  const kept = data.notulen === undefined ? keptMinutes(data) : undefined
  return {
    ...data,
    notulen: kept ?? data.notulen,
    hasMinutesHere: !!kept,
    peserta: peserta.map((one) => cleanAttendee(one, data)),
  }
}

export const sosialisasiApi = {
  getActiveSession: () => apiRequest<Sent>('get', `${path}/session`, quietly).then(withRecordOrNone).then(session),
  updateSession: async (data: SessionChanges) => {
    const answer = await apiRequest<Sent>('post', `${path}/session`, { repeatable: true, data })
    const { id, nama_acara, notulen } = data
    if (notulen !== undefined) remember(MINUTES, { id, nama_acara, notulen })
    return session(answer)
  },
  recordAttendance: async (data: AttendanceEntry) =>
    (await apiRequest('post', `${path}/attend`, { repeatable: true, data })).data,
  /** Begins a new meeting, with a new token and nobody present. */
  resetSession: async (namaAcara: string) => {
    const answer = await apiRequest<Sent>('post', `${path}/reset`, { event: true, data: { namaAcara } })
    remember(MINUTES, null) // the new meeting may bear the old one's id and name
    return session(answer)
  },

  // These two need no sign-in: the meeting's token stands in for it.
  verifyPublicSession: ({ tenantId, token }: { tenantId: string; token: string }) =>
    apiRequest<Sent>('get', '/public/sosialisasi/verify-session', {
      params: { tenantId, token, qrToken: token }, // as the link names it, and as the entry does: servers differ
    })
      .then(withRecordOrNone)
      .then(session),
  submitPublicSelfAttend: (data: SelfAttendance): Promise<Envelope<unknown> & { guru?: { nama_guru?: string } }> =>
    apiRequest('post', '/public/sosialisasi/self-attend', { data }),
}
