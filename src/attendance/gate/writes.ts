import { noteLateArrival } from '@/attendance/writes'
import { logger } from '@/core/logger'

import { postGateTap } from './api'
import { lateStudentOf, type GateTap } from './rules'

/** The queue at the gate waits no longer for the student office. */
const LONGEST_WAIT = 3000

/** Records a passage through the gate. Whatever becomes of a late arrival's violation, the tap stands. */
export async function tapGerbangCard(tap: GateTap) {
  const answer = await postGateTap(tap).catch((error: unknown) => {
    logger.error('Error submitting tap:', error)
    throw error
  })
  const late = lateStudentOf(tap, answer)
  if (late) {
    const noted = noteLateArrival(late).catch((error: unknown) =>
      logger.warn('[GATE_AUTO_LINK] Failed to auto-create violation record:', error),
    )
    await Promise.race([noted, new Promise((resolve) => setTimeout(resolve, LONGEST_WAIT))])
  }
  return answer
}
