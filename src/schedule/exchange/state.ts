import { logger } from '@/core/logger'
import { useAuthStore } from '@/core/session'

import { memoryOf, type AscImportMemory, type AscMappings } from './mappings'

const KEY = 'kelvora_asc_import_mappings_v1'
const school = () => useAuthStore.getState().user?.tenant_id

/** The choices of the last import on this device, if it was this school's. */
export function loadAscImportMemory(): AscImportMemory {
  try {
    const kept = JSON.parse(localStorage.getItem(KEY) ?? '{}') as AscImportMemory & { tenant_id?: string }
    return kept.tenant_id === school() ? kept : {}
  } catch (error) {
    logger.warn('[aSc Import Wizard] Failed to load saved aSc import mappings', error)
    return {}
  }
}

/** Without mappings, it forgets. */
export function saveAscImportMemory(mappings?: AscMappings) {
  try {
    if (mappings) localStorage.setItem(KEY, JSON.stringify({ tenant_id: school(), ...memoryOf(mappings) }))
    else localStorage.removeItem(KEY)
  } catch (error) {
    logger.warn('[aSc Import Wizard] Failed to save aSc import mappings', error)
  }
}
