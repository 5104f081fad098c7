/*
 * Names the rights to view and update system settings and the school profile, and lets GURU and
 * TENDIK view the profile.
 */
import type { Capabilities } from '../engine/capabilities.ts'

export const capabilities: Capabilities = {
  modules: {
    'core.system.config': ['Pengaturan sistem', 'view update'],
    'core.sekolah': ['Profil sekolah', 'view.profile update.profile'],
  },
  roles: {
    GURU: 'core.sekolah.view.profile',
    TENDIK: 'core.sekolah.view.profile',
  },
}
