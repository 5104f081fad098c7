import { recall, remember } from '@/core/storage'

const keyOf = (userId: string) => `cbt_siswa_dispatch_${userId}`

/** The calls to an exam that a student has answered on this device. */
export function answeredCalls(userId: string) {
  const stored = recall(keyOf(userId))
  return Array.isArray(stored) ? (stored as string[]) : []
}

export const answerCalls = (userId: string, calls: string[]) => void remember(keyOf(userId), calls)
