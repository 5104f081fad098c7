import { isNativeApp } from '@/core/phone'
import { getServerOrigin } from '@/core/server'

import { selfAttendanceLink, type SosialisasiSession } from './rules'

/** The phone app's own address is none that another phone could open. */
export const attendanceLinkOf = (session: SosialisasiSession) =>
  selfAttendanceLink(session, isNativeApp() ? getServerOrigin() : location.origin)
