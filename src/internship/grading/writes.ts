/*
 * Gives grading a hook that saves a batch of scores and a function that posts a message to other
 * tabs; neither calls the other.
 */
import { useWrite } from '@/core/cache'
import { hubinApi } from '@/internship/api'

import type { PklScoreBatch } from './rules'

export const useSaveGrades = (texts: Parameters<typeof useWrite>[2] = {}) =>
  useWrite((batch: PklScoreBatch) => hubinApi.upsertNilaiPklBatch(batch), ['penempatan-pkl'], texts)

/** Tells the examiners' lists in the browser's other tabs. */
export function announceExaminers() {
  // Without BroadcastChannel the call quietly does nothing.
  if (!('BroadcastChannel' in globalThis)) return
  const channel = new BroadcastChannel('kelvora_pkl_ploting')
  channel.postMessage({ type: 'PKL_PLOTING_UPDATED' })
  channel.close()
}
