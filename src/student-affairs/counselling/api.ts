/*
 * Makes the requests for counselling records and their reports. requestsOf builds the same set of
 * calls for each kind from its path, and bpbkApi gives them the names used elsewhere. Lists all
 * pass through listOf, which marks deleted rows and works out the filter for open records itself.
 * Referrals take one step more, in which their student is looked up through the case.
 */
import { allPages, getPage } from '@/core/lists'
import { chosen, getRecord, inList, pageOf, type ListFilter, type Payload } from '@/core/records'
import { apiRequest, orNone, type List } from '@/core/request'
import { OPEN, type StudentRecordFilter } from '@/student-affairs/rules'

import {
  openOnes,
  type Asesmen,
  type BkAuditLog,
  type BpbkStats,
  type EwsRiskStudent,
  type HomeVisit,
  type KasusBK,
  type Kept,
  type Konseling,
  type Pemanggilan,
  type RiskTrend,
  type Rujukan,
} from './rules'

type BpbkFilter = StudentRecordFilter & {
  status?: string
  kategori?: string
  prioritas?: string
  tipe?: string
  /** The recycle bin in place of the records in use. */
  show_deleted?: boolean
}
export type BkAuditFilter = ListFilter & { entity?: string; action?: string }

/** What may be sent of a counselling record. */
export type BpbkBody<Row> = Payload<Omit<Row, 'Siswa' | 'Petugas' | 'KasusBK' | 'isDeleted' | 'closed_at'>>

/**
 * Most filters go to the server as they are. OPEN is not sent as a status: all pages are read,
 * narrowed here, and only then cut into the page asked for. Cutting first would give short pages
 * and a wrong total.
 */
async function listOf<Row extends Kept>(path: string, filter: BpbkFilter): Promise<List<Row>> {
  // The mark comes from the question and not from the answer: rows asked for with show_deleted are
  // deleted, others are not. BpbkBody leaves it out again, so it isn't sent back.
  const clean = (row: Row): Row => ({ ...row, isDeleted: !!filter.show_deleted })
  // Cases may stand in a field of that name.
  const read = (narrowing: BpbkFilter) => getPage(path, { params: chosen(narrowing), place: 'cases', clean })
  if (filter.status !== OPEN) return read(filter)
  // Page and limit describe the result and not the reads, so they are taken out of the filter.
  // Without them the first ten rows are meant.
  const { status: _, page = 1, limit = 10, ...others } = filter
  const rows = await allPages((paging) => read({ ...others, ...paging }))
  // In the recycle bin openOnes is skipped, so deleted records are listed whatever their state.
  return pageOf<Row>({ page, limit })(others.show_deleted ? rows : openOnes(rows))
}

/** The six kinds of record are kept alike. Deleting puts one into the recycle bin. */
function requestsOf<Row extends Kept>(path: string) {
  // Encoding keeps an id within one part of the path: "a/b" becomes "a%2Fb" and can't lead to
  // another address. The calls for restoring, closing and sending append to this.
  const one = (id: string) => `${path}/${encodeURIComponent(id)}`
  return {
    one,
    list: (filter: BpbkFilter = {}) => listOf<Row>(path, filter),
    create: (data: BpbkBody<Row>) => apiRequest<Row>('post', path, { data }),
    update: (id: string, data: BpbkBody<Row>) => apiRequest<Row>('put', one(id), { data }),
    remove: (id: string) => apiRequest('delete', one(id)),
    restore: (id: string) => apiRequest('post', `${one(id)}/restore`, { event: true }),
  }
}

const cases = requestsOf<KasusBK>('/bpbk/cases')
const sessions = requestsOf<Konseling>('/bpbk/konseling')
const summons = requestsOf<Pemanggilan>('/bpbk/pemanggilan')
const visits = requestsOf<HomeVisit>('/bpbk/home-visit')
const assessments = requestsOf<Asesmen>('/bpbk/asesmen')
const referrals = requestsOf<Rujukan>('/bpbk/rujukan')

/** A referral belongs to a case, which tells whose it is. */
async function getRujukan(filter: BpbkFilter = {}) {
  const list = await referrals.list(filter)
  // Also true for an empty list, so the cases are read only when at least one referral lacks its
  // student.
  if (list.rows.every(({ Siswa }) => Siswa)) return list
  // Reads every page of cases, since the referrals on one page may belong to any of them. A
  // failure goes to orNone, so that the referrals need not be lost with it.
  const all = await allPages(cases.list).catch(orNone)
  const rows = list.rows.map((row) => {
    const kasus = all.find(({ id }) => id === row.kasus_bk_id)
    // The case decides: its student replaces whatever the row had, in siswa_id as well as in
    // Siswa. A referral whose case is not found stays as it came.
    return kasus ? { ...row, KasusBK: kasus, siswa_id: kasus.siswa_id, Siswa: kasus.Siswa } : row
  })
  return { ...list, rows }
}

/**
 * Row type for each name in kinds. The cast in find relies on this, and the compiler won't notice
 * a wrong pairing, so change the two together.
 */
type Kinds = {
  sessions: Konseling
  summons: Pemanggilan
  visits: HomeVisit
  assessments: Asesmen
  referrals: Rujukan
}

const reports = '/bpbk/reports'

/**
 * Its keys are the names that find accepts.
 */
const kinds = { sessions, summons, visits, assessments, referrals }

export const bpbkApi = {
  /** Reads one record once more. Except a case, none has an address of its own: it is found among its student's. */
  find: <Name extends keyof typeof kinds>(name: Name, siswa_id?: string) =>
    inList(() => allPages((paging) => kinds[name].list({ siswa_id, ...paging }) as Promise<List<Kinds[Name]>>)),

  getKasusBK: cases.list,
  getKasusBKById: (id: string) => getRecord<KasusBK>(cases.one(id)),
  createKasusBK: cases.create,
  updateKasusBK: cases.update,
  deleteKasusBK: cases.remove,
  restoreKasusBK: cases.restore,
  closeKasusBK: (id: string, catatan_selesai?: string) =>
    apiRequest('post', `${cases.one(id)}/close`, { repeatable: true, data: { catatan_selesai } }),
  reopenKasusBK: (id: string) => apiRequest('post', `${cases.one(id)}/reopen`, { repeatable: true }),

  getKonseling: sessions.list,
  createKonseling: sessions.create,
  updateKonseling: sessions.update,
  deleteKonseling: sessions.remove,
  restoreKonseling: sessions.restore,

  getPemanggilan: summons.list,
  createPemanggilan: summons.create,
  updatePemanggilan: summons.update,
  deletePemanggilan: summons.remove,
  restorePemanggilan: summons.restore,
  sendWhatsAppParent: (id: string) => apiRequest('post', `${summons.one(id)}/send-whatsapp-parent`, { event: true }),

  getHomeVisits: visits.list,
  createHomeVisit: visits.create,
  updateHomeVisit: visits.update,
  deleteHomeVisit: visits.remove,
  restoreHomeVisit: visits.restore,

  getAsesmen: assessments.list,
  createAsesmen: assessments.create,
  updateAsesmen: assessments.update,
  deleteAsesmen: assessments.remove,
  restoreAsesmen: assessments.restore,

  getRujukan,
  createRujukan: referrals.create,
  updateRujukan: referrals.update,
  deleteRujukan: referrals.remove,
  restoreRujukan: referrals.restore,

  getBkAuditLogs: (filter: BkAuditFilter = {}) => getPage<BkAuditLog>('/bpbk/audit-logs', { params: chosen(filter) }),
  getDashboardStats: () => getRecord<BpbkStats>('/bpbk/dashboard-stats'),
  /** Not every school has such a list. */
  getEarlyWarning: async () => (await apiRequest<{ ews?: EwsRiskStudent[] } | null>('get', reports)).data?.ews ?? null,
  // The same address as the early warning list, but with the answer handed on whole.
  getReports: async () => (await apiRequest<Record<string, unknown>>('get', reports)).data,
  getWaliKelasReports: async () => (await apiRequest<Record<string, unknown>>('get', `${reports}/walikelas`)).data,
  // Missing parts become empty lists, so callers can take the last snapshot without checking
  // first. An answer of null gives no snapshots and no events, which the report shows as a student
  // not yet assessed.
  getStudentRiskTrend: async (siswaId: string): Promise<RiskTrend> => {
    const path = `${reports}/student-risk-trend/${encodeURIComponent(siswaId)}`
    const { data } = await apiRequest<Partial<RiskTrend> | null>('get', path)
    return { snapshots: data?.snapshots ?? [], events: data?.events ?? [] }
  },
}
