/*
 * Keeps a device's record of who runs the school's exams and lets React components follow it. The
 * record is JSON text in localStorage under a key per scope; reading turns it into a checked
 * configuration or the default. Saving writes it, reads it back and holds the text in memory if
 * storage did not take it. Events tell subscribers to read again.
 */
import { useCallback, useMemo, useSyncExternalStore } from 'react'

import { cbtModeStorageKey, defaultCbtModeConfig, saveCbtModeConfig, type CbtModeConfig } from '@/core/examMode'
import { logger } from '@/core/logger'

import type { CbtEvent } from './rules'

/**
 * An empty or malformed list of grades means all three, 10 to 12.
 */
const gradesOr = (grades: unknown): number[] => (Array.isArray(grades) && grades.length ? grades : [10, 11, 12])

function storedText(scope?: string | null) {
  try {
    return localStorage.getItem(cbtModeStorageKey(scope))
  } catch {
    return null
  }
}

/**
 * Missing text, broken JSON and an unknown mode all end in the default; only broken JSON is
 * logged.
 */
function parse(text: string | null): CbtModeConfig {
  try {
    const stored: CbtModeConfig | null = JSON.parse(text ?? 'null')
    if (stored && ['ORKESTRASI', 'MANDIRI'].includes(stored.mode)) {
      return { ...stored, targetTingkat: gradesOr(stored.targetTingkat) }
    }
  } catch (error) {
    logger.error('Failed to parse cbt mode config', error)
  }
  return defaultCbtModeConfig()
}

/** Who runs this school's exams, as this device last knew it. */
export const loadCbtModeConfig = (scope?: string | null) => parse(storedText(scope))

/** What an event decides of the record. */
export function modeOfEvent(event: Pick<CbtEvent, 'id' | 'nama_event'> & Partial<CbtEvent>) {
  // Anything but an explicit MANDIRI counts as ORKESTRASI, and teacher scheduling is then locked
  // unless the event says otherwise.
  const mode = event.tipe_pelaksanaan === 'MANDIRI' ? 'MANDIRI' : 'ORKESTRASI'
  return {
    mode,
    eventId: event.id,
    eventName: event.nama_event,
    targetTingkat: gradesOr(event.target_tingkat),
    lockTeacherScheduling: event.lock_teacher_scheduling ?? mode !== 'MANDIRI',
  } satisfies Partial<CbtModeConfig>
}

/** Records that a full storage refused. They hold until the page is closed. */
const unsaved = new Map<string, string>()
/**
 * The browser sends 'storage' to other tabs only, so the tab that saves needs the custom event.
 */
const changes = ['cbt-mode-changed', 'storage']

function subscribe(changed: () => void) {
  for (const event of changes) addEventListener(event, changed)
  return () => {
    for (const event of changes) removeEventListener(event, changed)
  }
}

/** The device's record, followed across screens and tabs. */
export function useStoredMode(scope?: string | null) {
  const key = cbtModeStorageKey(scope)
  // The snapshot is the raw text, since strings compare by value; a freshly parsed object would
  // differ at each read and make React render without end.
  const text = useSyncExternalStore(subscribe, () => unsaved.get(key) ?? storedText(scope))
  const save = useCallback(
    (config: CbtModeConfig) => {
      // An older held record would otherwise hide the one now being saved.
      unsaved.delete(key)
      saveCbtModeConfig(config, scope)
      // Reading back shows whether the storage took the record.
      if (storedText(scope) === JSON.stringify(config)) return
      unsaved.set(key, JSON.stringify(config))
      // Sent after the map is filled, so that subscribers read the held text.
      dispatchEvent(new CustomEvent('cbt-mode-changed', { detail: config }))
    },
    [key, scope],
  )
  return [useMemo(() => parse(text), [text]), save] as const
}
