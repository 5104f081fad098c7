import { officeApi } from '@/internship/desk/api'
import { gradesApi } from '@/internship/grading/api'
import { careersApi } from '@/internship/job-board/api'
import { partnersApi } from '@/internship/partners/api'

import { placementsApi } from './placementsApi'

export * from './placementsApi'

/** Every request of industry relations. Reads give the cleaned records, writes the server's envelope. */
export const hubinApi = { ...partnersApi, ...placementsApi, ...gradesApi, ...officeApi, ...careersApi }
