/*
 * Reads the setup status, the members and the imported loans for the wizard. Members are reduced
 * to what the sub-ledger rules need, either from the shared list query or through a read that asks
 * the server again before an import.
 */
import { queryOptions } from '@tanstack/react-query'

import { loanQueries } from '@/cooperative/loans/queries'
import { memberQueries } from '@/cooperative/members/queries'
import { memberIdentityNo, memberName, memberPhone, payoutOf, type CoopMember } from '@/cooperative/members/rules'
import { cache } from '@/core/cache'

import { coopSetupApi } from './api'
import type { CoopSetupMemberOption } from './rules'

export const setupStatusQuery = () =>
  queryOptions({
    queryKey: ['coop-setup', 'status'],
    queryFn: coopSetupApi.getStatus,
    meta: { shows: ['coop-settings', 'coop-members'] },
  })

const asOptions = (members: CoopMember[]): CoopSetupMemberOption[] =>
  members.map((member) => ({
    id: member.id,
    memberNo: member.memberNo,
    identityNo: memberIdentityNo(member),
    name: memberName(member, 'Anggota'),
    phone: memberPhone(member),
    type: member.type || 'GENERAL',
    saved: savedBy(member),
  }))

/**
 * Uses the field names of a sub-ledger row, so emptiedBy can compare saved and typed amounts key
 * by key.
 */
function savedBy(member: CoopMember) {
  const { pokok, wajib, sukarela } = payoutOf(member)
  return { simpanan_pokok: pokok, simpanan_wajib: wajib, simpanan_sukarela: sukarela }
}

export const memberOptionsQuery = () => ({ ...memberQueries.list(), select: asOptions })

/**
 * A staleTime of 0 keeps a cached list from being used. fetchQuery does not apply select, so the
 * conversion is done here.
 */
export const readMemberOptions = async () =>
  asOptions(await cache.fetchQuery({ ...memberQueries.list(), staleTime: 0 }))

/** Loans that came with an earlier import: they were approved as they were made. */
export async function readImportedLoans() {
  // Loans decided at a later moment than they were made are left out, so they are not reported as
  // lost.
  const loans = await cache.fetchQuery({ ...loanQueries.list(), staleTime: 0 })
  return loans.filter(({ status, createdAt, decidedAt }) => status === 'APPROVED' && createdAt === decidedAt)
}
