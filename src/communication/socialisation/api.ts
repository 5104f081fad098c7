import { quietly, type Payload } from '@/core/records'
import { apiRequest, type Envelope, withRecordOrNone } from '@/core/request'

import { cleanAttendee, type AttendanceMethod, type SosialisasiSession } from './rules'

type Attendees = SosialisasiSession['peserta']
type Sent = (Omit<SosialisasiSession, 'peserta'> & { peserta?: Attendees }) | null | undefined

export type SessionChanges = { id: string } & Payload<Omit<SosialisasiSession, 'peserta' | 'qr_token' | 'tenant_id'>>
export type AttendanceEntry = { sessionId: string; guruId: string; isHadir: boolean; metodeScan: AttendanceMethod }
export type SelfAttendance = { tenantId: string; qrToken: string; guruIdOrNip: string }

const path = '/academic/sosialisasi'

/** Not every server calls the participants so. Theirs is the only list in the record. */
const participantsOf = (data: object) =>
  Object.values(data).find((value) => Array.isArray(value)) as Attendees | undefined

function session({ data }: Envelope<Sent>): SosialisasiSession | null {
  const peserta = data && (data.peserta ?? participantsOf(data) ?? [])
  return data && peserta ? { ...data, peserta: peserta.map((one) => cleanAttendee(one, data)) } : null
}

export const sosialisasiApi = {
  getActiveSession: () => apiRequest<Sent>('get', `${path}/session`, quietly).then(withRecordOrNone).then(session),
  updateSession: (data: SessionChanges) =>
    apiRequest<Sent>('post', `${path}/session`, { repeatable: true, data }).then(session),
  recordAttendance: async (data: AttendanceEntry) =>
    (await apiRequest('post', `${path}/attend`, { repeatable: true, data })).data,
  /** Begins a new meeting, with a new token and nobody present. */
  resetSession: (namaAcara: string) =>
    apiRequest<Sent>('post', `${path}/reset`, { event: true, data: { namaAcara } }).then(session),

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
