/*
 * Holds the server calls for meetings. Reads of a full meeting go through cleanRapat, so callers
 * get its defaults for absent fields, while creating, changing and deleting hand back the answer
 * as it came. The two public calls identify the meeting by tenant, token and id in place of a
 * session.
 */
import { getPage } from '@/core/lists'
import { chosen, getRecord, type Raw } from '@/core/records'
import { apiRequest, type Envelope, withRecord } from '@/core/request'

import {
  cleanRapat,
  type AttendanceEntry,
  type PublicRapat,
  type Rapat,
  type RapatFilter,
  type RapatLink,
  type RapatPayload,
  type SelfAttendance,
} from './rules'

const path = '/academic/rapat'
/**
 * Encoding keeps an id within one path segment: "a/b" becomes "a%2Fb".
 */
const one = (id: string) => `${path}/${encodeURIComponent(id)}`
const meeting = ({ data }: Envelope<Raw<Rapat>>) => cleanRapat(data)

export const rapatApi = {
  listRapat: (filter: RapatFilter) => getPage(path, { params: chosen(filter), clean: cleanRapat }),
  getRapatDetail: (id: string) => apiRequest<Raw<Rapat>>('get', one(id)).then(withRecord).then(meeting),
  createRapat: (data: RapatPayload) => apiRequest('post', path, { data }),
  updateRapat: (id: string, data: Partial<RapatPayload>) => apiRequest('put', one(id), { data }),
  deleteRapat: (id: string) => apiRequest('delete', one(id)),
  recordAttendance: async (id: string, data: AttendanceEntry) =>
    (await apiRequest('post', `${one(id)}/attend`, { event: true, data })).data,
  async getActiveMeeting() {
    // No meeting running is a normal answer here. It is returned as null because a React Query
    // function may not resolve to undefined.
    const { data } = await apiRequest<Raw<Rapat> | null>('get', `${path}/active`)
    return data ? cleanRapat(data) : null
  },
  getBeritaAcaraData: (id: string) =>
    apiRequest<Raw<Rapat>>('get', `${one(id)}/berita-acara`)
      .then(withRecord)
      .then(meeting),

  // These two need no sign-in: the meeting's token stands in for it.
  verifySession: (params: RapatLink) => getRecord<PublicRapat>('/public/rapat/verify-session', { params }),
  selfAttend: (data: SelfAttendance) =>
    apiRequest<{ nama?: string } | null>('post', '/public/rapat/self-attend', { data }),
}
