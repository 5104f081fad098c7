import { logger } from './logger'
import { rememberMeStorage } from './storage'

/** Who runs the school's computer-based exams: the committee, or each teacher. */
export type CbtModeConfig = {
  mode: 'ORKESTRASI' | 'MANDIRI'
  /** The exam event it was taken from. */
  eventId?: string
  eventName: string
  targetTingkat: number[]
  lockTeacherScheduling: boolean
  activeSince: string
  updatedBy?: string
}

/** One record for each school on this device. */
export const cbtModeStorageKey = (tenantId?: string | null) => `cbt_operation_mode_${tenantId || 'global'}`

export const defaultCbtModeConfig = (): CbtModeConfig => ({
  mode: 'ORKESTRASI',
  eventName: 'Penilaian Akhir Semester (PAS) Ganjil',
  targetTingkat: [10, 11, 12],
  lockTeacherScheduling: true,
  activeSince: new Date().toISOString(),
})

/** Every open screen learns of it by the window's event `cbt-mode-changed`, other tabs by the change of storage. */
export function saveCbtModeConfig(config: CbtModeConfig, tenantId?: string | null) {
  try {
    localStorage.setItem(cbtModeStorageKey(tenantId), JSON.stringify(config))
    dispatchEvent(new CustomEvent('cbt-mode-changed', { detail: config }))
  } catch (error) {
    logger.error('Failed to save cbt mode config', error)
  }
}

/** Each device asks at a pace of its own, so that the classes of an exam do not ask together. */
export const cbtModeSyncIntervalMs = 45_000 + Math.floor(Math.random() * 15_000)

/** A card's PIN is known to the committee and lies on the desk: whoever signed in with one is offered the exams only. */
export const noteCardLogin = (userId = '') => rememberMeStorage.setItem('kelvora_exam_card_login', userId)

export const isCardSession = (userId?: string) =>
  !!userId && rememberMeStorage.getItem('kelvora_exam_card_login') === userId
