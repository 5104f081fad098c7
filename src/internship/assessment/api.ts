import { careersApi } from './careersApi'
import { gradesApi } from './gradesApi'
import { officeApi } from './officeApi'
import { partnersApi } from './partnersApi'
import { placementsApi } from './placementsApi'

export { cleanMitra } from './partnersApi'
export type * from './partnersApi'
export type * from './placementsApi'

/** Every request of industry relations. Reads give the cleaned records, writes the server's envelope. */
export const hubinApi = { ...partnersApi, ...placementsApi, ...gradesApi, ...officeApi, ...careersApi }
