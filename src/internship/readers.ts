import type { Reader } from '@/core/viewer'

/** Whoever has interns looks up where they work, also without a right that says so. */
export const readsPartners: Reader = ({ isPembimbingPkl, canAny }) =>
  isPembimbingPkl ||
  canAny(['hubin.partners.manage', 'hubin.mou.view.list', 'hubin.guidance.manage', 'hubin.pkl.view.list'])
