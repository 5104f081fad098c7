/*
 * Derives the duty desk's rights from the current user's role flags.
 */
import { useRoleFlags } from '@/core/rights'
import { deskRightsOf } from '@/student-affairs/readers'

export const useDeskRights = () => deskRightsOf(useRoleFlags())
