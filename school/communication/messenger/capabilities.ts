/*
 * Declares the capability to send broadcasts and grants it to four posts.
 */
import type { Capabilities } from '../../engine/capabilities.ts'

/**
 * The module's key and its action `send`, joined by a dot.
 */
const broadcast = 'communication.broadcast.send'

export const capabilities: Capabilities = {
  modules: { 'communication.broadcast': ['Siaran Sekolah', 'send'] },
  posts: { KEPALA_SEKOLAH: broadcast, KURIKULUM: broadcast, KESISWAAN: broadcast, TU_KEPALA: broadcast },
}
