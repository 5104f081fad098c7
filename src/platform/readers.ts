import type { Reader } from '@/core/viewer'

/** Whoever works at a school asks for help, also in a role that the school has made itself. */
export const asksForHelp: Reader = ({ user, isSiswa }) =>
  !isSiswa && !/^(ORANG_TUA|ANGGOTA_KOPERASI_EXTERNAL)$/.test(user?.role.name ?? '')
