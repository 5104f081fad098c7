/*
 * Declares the module `portal` with `manage`, which the portal's editing addresses require as
 * `portal.manage`.
 */
import type { Capabilities } from '../engine/capabilities.ts'

export const capabilities: Capabilities = {
  modules: { portal: ['Web sekolah', 'manage'] },
}
