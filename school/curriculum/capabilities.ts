/*
 * Names two curriculum permissions and gives the KURIKULUM post the pattern `curriculum*`.
 */
import type { Capabilities } from '../engine/capabilities.ts'

export const capabilities: Capabilities = {
  modules: {
    'curriculum.view': ['Kurikulum: melihat', ''],
    'curriculum.manage': ['Kurikulum: mengelola', ''],
  },
  posts: {
    KURIKULUM: 'curriculum*',
  },
}
