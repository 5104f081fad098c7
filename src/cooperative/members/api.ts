/*
 * Holds the requests about members and brings the answers into the shape used by the screens.
 * Reads that return whole members pass through `cleanMember`, so lists, a single profile, the own
 * membership and the till's search yield the same complete object. Candidates, defaults and the
 * results of writes are passed on as the server gives them. Nothing is kept here between calls.
 */
import { getOwnMembership } from '@/cooperative/api'
import { cleanAccount } from '@/cooperative/savings/api'
import { amountOf } from '@/cooperative/savings/rules'
import { getList, getPage } from '@/core/lists'
import { getRecord } from '@/core/records'
import { apiRequest } from '@/core/request'

import {
  memberIdentityNo,
  memberName,
  memberPhone,
  type CoopMember,
  type MemberDefaults,
  type MemberFormData,
  type MemberImportResult,
  type MemberImportRow,
  type NonMemberCandidate,
  type PersonType,
} from './rules'

const path = '/cooperative/members'

type RawMember = Partial<CoopMember> & { id: string }

/**
 * Only `id` is required; the rest may be missing. The spread comes first so that the cleaned
 * fields below replace the raw ones. Missing texts become '' and missing savings an empty list,
 * which lets callers search, add up and compare without checking for null. A missing status
 * therefore becomes '', which is not the same as 'PENDING'.
 */
export const cleanMember = (raw: RawMember): CoopMember => ({
  ...raw,
  memberNo: raw.memberNo ?? '',
  type: raw.type ?? '',
  name: memberName(raw),
  identityNo: memberIdentityNo(raw),
  phone: memberPhone(raw),
  email: raw.email ?? '',
  address: raw.address ?? '',
  status: raw.status ?? '',
  createdAt: raw.createdAt ?? '',
  savings: (raw.savings ?? []).map(cleanAccount),
  sukarelaBalance: amountOf(raw.sukarelaBalance),
})

export type CandidateFilter = { type: 'STUDENT' | 'TEACHER'; search?: string; kelasId?: string }

/** Without a PIN the server gives the default one. */
type NewMember = Partial<MemberFormData> & { isExternal: boolean; personType?: PersonType; personId?: string }

export const memberApi = {
  /** With what each has saved: the reports of all members add it up. */
  list: () => getList(path, { clean: cleanMember }),
  get: async (id: string) => cleanMember(await getRecord<RawMember>(`${path}/${id}`)),
  /** `null` for somebody who is no member. */
  me: async () => {
    const member = await getOwnMembership<RawMember>()
    return member && cleanMember(member)
  },
  /** Active members by name or number, each with the voluntary balance. */
  search: (search: string) => getList('/cooperative/toko/members', { params: { search }, clean: cleanMember }),
  candidates: (params: CandidateFilter) => getList<NonMemberCandidate>(`${path}/candidates`, { params }),
  /** Enough to choose from while somebody types a name. */
  firstCandidates: async (params: CandidateFilter) =>
    (await getPage<NonMemberCandidate>(`${path}/candidates`, { params: { ...params, limit: 15 } })).rows,
  defaults: () => getRecord<MemberDefaults>(`${path}/defaults`),
  nextNumber: async () => (await getRecord<{ memberNo: string }>(`${path}/next-number`)).memberNo,

  // `proposedNo` is taken out of the body and handed to `apiRequest` separately as the proposed
  // `memberNo`. The number that is to be used stays in `data`, so a caller can send one that
  // differs from the proposal. The answer is reduced to the new member's id.
  create: async ({ proposedNo, ...data }: NewMember & { proposedNo?: string }) =>
    (await apiRequest<{ id: string }>('post', path, { data, proposed: { memberNo: proposedNo } })).data,
  createMany: (data: { personType: PersonType; personIds: string[] }) => apiRequest('post', `${path}/bulk`, { data }),
  // The rows are wrapped in an object for the request, and the caller gets the server's result,
  // not the members themselves.
  import: async (rows: MemberImportRow[]) =>
    (await apiRequest<MemberImportResult>('post', `${path}/import`, { data: { rows } })).data,
  changePin: ({ id, pin }: { id: string; pin: string }) => apiRequest('put', `${path}/${id}/pin`, { data: { pin } }),
  terminate: (id: string) => apiRequest('post', `${path}/${id}/terminate`, { event: true }),
  verify: ({ id }: { id: string }) => apiRequest('post', `${path}/${id}/verify`, { event: true }),
}
