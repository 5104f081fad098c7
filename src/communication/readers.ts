import type { Viewer } from '@/core/viewer'

/** The messenger is for a school's staff and students. */
export const hasMessenger = ({ user }: Pick<Viewer, 'user'>) =>
  !!user && !/^(SUPERADMIN|PLATFORM_|ORANG_TUA|ANGGOTA_KOPERASI_EXTERNAL)/.test(user.role.name)
