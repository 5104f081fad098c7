import { hubinApi } from '@/internship/api'

import type { HubinSettings } from './rules'

/** A year's settings as they are stored by now; of a year without any, what was shown. */
export const readYear = async (year: HubinSettings) =>
  (await hubinApi.getSettingsSummary()).find((one) => one.tahun_pelajaran_id === year.tahun_pelajaran_id) ?? year
