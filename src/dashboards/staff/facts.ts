import { useMemo } from 'react'

import { useRoleFlags } from '@/core/rights'
import type { Viewer } from '@/core/viewer'
import { isStaffRole } from '@/dashboards/overview/rules'
import { useDashboardSwitcherOptions } from '@/navigation/dashboards/queries'

/** What the workspace wants to know about its user. */
export type StaffFacts = Viewer & {
  waliKelasNama: string
  isPureGerbangStaff: boolean
  hasGerbangDuty: boolean
  isTuStaff: boolean
  officeTabLabel: string
  /** The account is a teacher's. */
  isTeacherAccount: boolean
  /** Has lessons of his own. */
  teaches: boolean
  managesMeetings: boolean
  /** A role that the school has made itself, and no post: nobody knows what such a day holds. */
  hasOwnRole: boolean
  positionLabel: string
}

export function useStaffFacts(): StaffFacts {
  const flags = useRoleFlags()
  const { waliKelasNama, isPureGerbangStaff, hasGerbangDuty, isTuStaff, teaches, tuTabMeta } =
    useDashboardSwitcherOptions()
  const officeTabLabel = tuTabMeta.label
  return useMemo(() => {
    const { user, can, isAdmin } = flags
    const guru = user?.guru_profile
    return {
      ...flags,
      waliKelasNama,
      isPureGerbangStaff,
      hasGerbangDuty,
      isTuStaff,
      officeTabLabel,
      isTeacherAccount: (teaches || !isTuStaff) && (user?.role.name === 'GURU' || !!guru),
      teaches: teaches && !!flags.activeGuruId,
      managesMeetings: isAdmin || can('curriculum.manage'),
      hasOwnRole: !!user && !guru && !isAdmin && !user.position_codes?.length && !isStaffRole(user.role.name),
      positionLabel: guru?.jabatan || user?.jabatan || '',
    }
  }, [flags, waliKelasNama, isPureGerbangStaff, hasGerbangDuty, isTuStaff, teaches, officeTabLabel])
}
