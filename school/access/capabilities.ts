/*
 * Declares the rights over users, roles and one's own account, and grants five roles nothing here
 * but signing out of it.
 */
import type { Capabilities } from '../engine/capabilities.ts'

export const capabilities: Capabilities = {
  modules: {
    'core.users': ['Pengguna', 'view.list create update delete'],
    'core.users.roles': ['Peran pengguna', 'update'],
    'core.auth': ['Akun sendiri', 'logout'],
  },
  roles: {
    GURU: 'core.auth.logout',
    TENDIK: 'core.auth.logout',
    SISWA: 'core.auth.logout',
    ORANG_TUA: 'core.auth.logout',
    ANGGOTA_KOPERASI_EXTERNAL: 'core.auth.logout',
  },
}
