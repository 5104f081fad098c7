import { useAuthStore } from '@/core/session'
import { recall, remember } from '@/core/storage'

import { memoryOf, type AscImportMemory, type AscMappings } from './mappings'

const KEY = 'kelvora_asc_import_mappings_v1'
const school = () => useAuthStore.getState().user?.tenant_id

/** The choices of the last import on this device, if it was this school's. */
export function loadAscImportMemory(): AscImportMemory {
  const kept = recall(KEY) as (AscImportMemory & { tenant_id?: string }) | null
  return kept && kept.tenant_id === school() ? kept : {}
}

/** Without mappings, it forgets. */
export function saveAscImportMemory(mappings?: AscMappings) {
  remember(KEY, mappings && { tenant_id: school(), ...memoryOf(mappings) })
}
