import { useRoleFlags } from '@/core/rights'

/** Student affairs and the counsellors keep the points; the school's leaders look at them. */
export function useRecordRights() {
  const { isAdmin, isKesiswaan, isBpbk, isKepsek, can } = useRoleFlags()
  const manage = isAdmin || isKesiswaan || isBpbk || can('kesiswaan.manage') || can('bpbk.manage')
  return { manage, view: manage || isKepsek || can('kesiswaan.view') || can('bpbk.view') }
}
