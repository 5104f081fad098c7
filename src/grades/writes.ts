import { useWrite } from '@/core/cache'

import { raporApi } from './api'

/** The form that saves it words the outcome. */
export const useSaveRaporSummary = () => useWrite(raporApi.upsertRaporSummary, ['rapor-summary'])
