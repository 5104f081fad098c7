/*
 * Finds out which internship defences the signed-in person examines and which dashboards they may
 * change between. useDashboardSwitcherOptions relies on useMyPengujiSidang, because having
 * students to examine is itself a reason for a dashboard. The rest comes from role flags and
 * capabilities through the functions in rules. Until the students are loaded nobody counts as an
 * examiner, so that dashboard can appear a moment after the others.
 */
import { useQuery } from '@tanstack/react-query'
import { useEffect, useMemo } from 'react'
import { useSearchParams } from 'react-router'

import { dataChanged } from '@/core/cache'
import { orNone } from '@/core/request'
import { useRoleFlags } from '@/core/rights'
import { useAuthStore, type SessionUser } from '@/core/session'

import { activeDashboardOf, dashboardFactsOf, dashboardsFor, hasDashboard } from './rules'

/** Whoever assigns examiners announces it here to the other tabs. */
const examinerChannel = 'kelvora_pkl_ploting'

/**
 * All four must be above zero before a student counts as examined.
 */
const scores = ['sidang_portofolio', 'sidang_materi', 'sidang_komunikasi', 'sidang_sikap'] as const

/**
 * Gives the id by which grades name their examiner, taken from the teacher's record first and from
 * the account itself last. It is undefined for students, for people without a matching right and
 * when nobody is signed in, which switches off both the query and the listeners below.
 */
function examinerIdOf(user: SessionUser | null) {
  if (!user || user.role.name === 'SISWA') return undefined
  const { capabilities = [], role } = user
  const mayExamine =
    ['ADMIN', 'SUPER_ADMIN', 'DEVELOPER'].includes(role.name) ||
    ['hubin.pkl.view.list', 'hubin.guidance.manage', '*'].some((code) => capabilities.includes(code))
  // Whom the school names an examiner, it gives the right to grade. Nobody else's home asks.
  return mayExamine ? (user.guru_profile?.id ?? user.guru_id ?? user.ptk_id ?? user.id) : undefined
}

/** The students whose internship defence the signed-in teacher examines. */
export function useMyPengujiSidang() {
  // The selector returns a plain id, so other changes to the user do not render this again.
  const effectiveGuruId = useAuthStore(({ user }) => examinerIdOf(user))
  const { data, isLoading, isError, isFetching, refetch } = useQuery({
    queryKey: ['penempatan-pkl', 'penguji', effectiveGuruId],
    // Loaded apart: every user has the frame, and few of them examine.
    queryFn: async () =>
      (await import('@/internship/api')).hubinApi.getRekapPklSiswa({ status: 'ELIGIBLE' }).catch(orNone),
    enabled: !!effectiveGuruId,
    retry: false,
    staleTime: 5000,
    // Asks again every 15 seconds, but only while the last answer held rows. With no data or an
    // empty list this is false and polling stops.
    refetchInterval: ({ state }) => !!state.data?.length && 15_000,
  })
  // Listens in two ways, as BroadcastChannel may be missing: a storage event reaches the other
  // tabs of the same origin, too. Both lead to the same refresh, and both are removed when the id
  // changes or the component goes.
  useEffect(() => {
    if (!effectiveGuruId) return
    const refresh = () => void dataChanged('penempatan-pkl')
    const onStorage = ({ key }: StorageEvent) => key === examinerChannel && refresh()
    const channel = 'BroadcastChannel' in globalThis ? new BroadcastChannel(examinerChannel) : undefined
    if (channel) channel.onmessage = ({ data: message }) => message?.type === 'PKL_PLOTING_UPDATED' && refresh()
    addEventListener('storage', onStorage)
    return () => {
      channel?.close()
      removeEventListener('storage', onStorage)
    }
  }, [effectiveGuruId])

  // The answer covers all eligible students, so the examiner's own are picked out here. Without an
  // id the query does not run and the list is empty, so rows that lack an examiner cannot match
  // undefined.
  const mySidangData = (data ?? []).filter(({ nilai_json: grades }) => grades?.penguji_id === effectiveGuruId)
  // Written as "not above zero" so that a missing score, which becomes NaN, counts as open just
  // like 0. Scores of 80, 75 and 90 with the fourth missing leave the student open.
  const isOpen = ({ nilai_json: grades }: (typeof mySidangData)[number]) =>
    scores.some((score) => !(Number(grades?.[score]) > 0))
  return {
    isPengujiSidang: mySidangData.length > 0,
    pengujiSidangUnexaminedCount: mySidangData.filter(isOpen).length,
    mySidangData,
    isLoading,
    isError,
    isFetching,
    refetch,
    effectiveGuruId,
  }
}

/** The dashboards between which the signed-in person may change. */
export function useDashboardSwitcherOptions() {
  const flags = useRoleFlags()
  const { isPengujiSidang } = useMyPengujiSidang()
  const tab = useSearchParams()[0].get('tab')
  // Facts and options are rebuilt only when the flags, the examiner's status or the tab change.
  return useMemo(() => {
    const { user, isAdmin, can } = flags
    const facts = dashboardFactsOf(user, flags, isAdmin, can)
    const userDashboards = dashboardsFor({ ...facts, isPengujiSidang }, can)
    return {
      ...facts,
      isAdmin: facts.isAdminRole,
      userDashboards,
      teacherDashboards: userDashboards,
      activeDashboard: activeDashboardOf(userDashboards, tab),
      hasDashboard: (key: string) => hasDashboard(userDashboards, key),
      roleCount: userDashboards.length,
    }
  }, [flags, isPengujiSidang, tab])
}
