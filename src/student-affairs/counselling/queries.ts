/*
 * Builds the React Query options for counselling data, and the rights that decide what a
 * counsellor may do with it. The keys given here start with 'bpbk', the same prefix that the
 * writes pass to `useWrite`. A new query should keep that prefix to stay in the group.
 */
import { keepPreviousData, queryOptions } from '@tanstack/react-query'

import { useRights } from '@/core/rights'
import { listQueries } from '@/student-affairs/queries'

import { bpbkApi, type BkAuditFilter } from './api'
/**
 * Asked in two calls because the `isBpbk` post is passed for view and manage only; restore is
 * asked for by its capability alone.
 */
export const useCounsellorRights = () => ({
  ...useRights({ view: 'bpbk.view', manage: 'bpbk.manage' }, 'isBpbk'),
  ...useRights({ restore: 'bk.recyclebin.restore' }),
})

const withPoints = { shows: ['violation', 'achievement'] } as const

export const bpbkQueries = {
  cases: listQueries(['bpbk', 'cases'], bpbkApi.getKasusBK),
  konseling: listQueries(['bpbk', 'konseling'], bpbkApi.getKonseling),
  pemanggilan: listQueries(['bpbk', 'pemanggilan'], bpbkApi.getPemanggilan),
  homeVisit: listQueries(['bpbk', 'home-visit'], bpbkApi.getHomeVisits),
  asesmen: listQueries(['bpbk', 'asesmen'], bpbkApi.getAsesmen),
  rujukan: listQueries(['bpbk', 'rujukan'], bpbkApi.getRujukan),
  // The filter is part of the key, so each distinct filter has its own cache entry. The previous
  // rows stay up while a new filter loads.
  auditLogs: (filter: BkAuditFilter) =>
    queryOptions({
      queryKey: ['bpbk', 'audit-logs', filter],
      queryFn: () => bpbkApi.getBkAuditLogs(filter),
      placeholderData: keepPreviousData,
    }),
  stats: () => queryOptions({ queryKey: ['bpbk', 'stats'], queryFn: bpbkApi.getDashboardStats, meta: withPoints }),
  reports: () => queryOptions({ queryKey: ['bpbk', 'reports'], queryFn: bpbkApi.getReports, meta: withPoints }),
  earlyWarning: () => queryOptions({ queryKey: ['bpbk', 'ews'], queryFn: bpbkApi.getEarlyWarning, meta: withPoints }),
  studentRiskTrend: (siswaId: string) =>
    queryOptions({
      queryKey: ['bpbk', 'student-risk-trend', siswaId],
      queryFn: () => bpbkApi.getStudentRiskTrend(siswaId),
      meta: withPoints,
    }),
}
