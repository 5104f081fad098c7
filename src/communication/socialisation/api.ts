import { quietly, type Payload } from '@/core/records'
import { apiRequest, type Envelope } from '@/core/request'
import { recall, remember } from '@/core/storage'

import { cleanAttendee, type AttendanceMethod, type SosialisasiSession } from './rules'

type SessionChanges = { id: string } & Payload<Omit<SosialisasiSession, 'peserta' | 'qr_token' | 'tenant_id'>>
type AttendanceEntry = { sessionId: string; guruId: string; isHadir: boolean; metodeScan: AttendanceMethod }
export type SelfAttendance = { tenantId: string; qrToken: string; guruIdOrNip: string }

const path = '/academic/sosialisasi'

type Minutes = Pick<SessionChanges, 'id' | 'nama_acara' | 'notulen'>

/** The minutes that were typed here last, in case that they are not in the record. */
const MINUTES = 'kelvora_notulen_sosialisasi'

function keptMinutes({ id, nama_acara }: Minutes) {
  const kept = recall(MINUTES) as Minutes | null
  return kept?.id === id && kept.nama_acara === nama_acara ? kept.notulen : undefined
}

/** The participants are the only list in the record. */
function session({ data }: Envelope<Omit<SosialisasiSession, 'peserta'> | null>): SosialisasiSession | null {
  if (!data) return null
  const people = (Object.values(data).find(Array.isArray) ?? []) as SosialisasiSession['peserta']
  return { notulen: keptMinutes(data), ...data, peserta: people.map((one) => cleanAttendee(one, data)) }
}

export const sosialisasiApi = {
  getActiveSession: () => apiRequest<SosialisasiSession | null>('get', `${path}/session`, quietly).then(session),
  updateSession: async (data: SessionChanges) => {
    await apiRequest('post', `${path}/session`, { repeatable: true, data })
    const { id, nama_acara, notulen } = data
    if (notulen !== undefined) remember(MINUTES, { id, nama_acara, notulen } satisfies Minutes)
  },
  recordAttendance: async (data: AttendanceEntry) =>
    (await apiRequest('post', `${path}/attend`, { repeatable: true, data })).data,
  /** Begins a new meeting, with a new token and nobody present. */
  resetSession: async (namaAcara: string) => {
    await apiRequest('post', `${path}/reset`, { event: true, data: { namaAcara } })
    remember(MINUTES, null) // the new meeting may bear the old one's id and name
  },

  // These two need no sign-in: the meeting's token stands in for it.
  verifyPublicSession: ({ tenantId, token }: { tenantId: string; token: string }) =>
    apiRequest<SosialisasiSession | null>('get', '/public/sosialisasi/verify-session', {
      params: { tenantId, token, qrToken: token }, // as the link names it, and as the entry does
    }).then(session),
  submitPublicSelfAttend: (data: SelfAttendance): Promise<Envelope<unknown> & { guru?: { nama_guru?: string } }> =>
    apiRequest('post', '/public/sosialisasi/self-attend', { data }),
}
