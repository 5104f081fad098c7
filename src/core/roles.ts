/*
 * Turns a user record into the flat set of flags and ids that screens ask for, and a role's name
 * into words for display. A flag may rest on several signs at once: position codes, fields of the
 * user or of the teacher's profile, the role's name, or rights asked through `can`. The signs are
 * joined with "or" in most places, so a record that lacks one of them can still set the flag by
 * another.
 */
import type { Capability } from './auth'
import { collectPositionCodes, hasPostsByRight } from './positions'
import type { SessionUser } from './session'

/**
 * A count that arrives as text, or is missing, is not positive: 3 passes, "3" and 0 do not.
 */
const isPositive = (count: unknown) => typeof count === 'number' && count > 0

/** Who somebody is at the school, as screens ask for it. `can` tells what the user's rights allow. */
export function roleFlagsOf(user: SessionUser | null, can: (code: Capability) => boolean) {
  // Codes are compared whole further down, so TU_SARPRAS sets the flags for TU but not
  // `isSarpras`.
  const codes = collectPositionCodes(user)
  const has = (...wanted: string[]) => wanted.some((code) => codes.includes(code))
  // Without a user the answer is false, whatever `can` would say.
  const canAny = (...wanted: Capability[]) => !!user && wanted.some(can)
  // The right to open a dashboard makes somebody its post holder only if `hasPostsByRight` agrees.
  // Without that condition, an administrator whose rights cover every dashboard would become
  // principal and homeroom teacher at once.
  const sees = (dashboard: Capability) => !!user && hasPostsByRight(user) && can(dashboard)
  const guru = user?.guru_profile
  const role = user?.role.name ?? ''

  const isTUKepala = has('TU_KEPALA')
  const isKaprog = has('KAPROG')
  // Any of three signs is enough: the position code, a class in the teacher's profile, or the
  // dashboard right.
  const isWaliKelas = has('WALIKELAS') || !!guru?.wali_kelas_di || sees('dashboard.view.walikelas')
  const isKepsek = has('KEPALA_SEKOLAH') || sees('dashboard.view.kepsek')
  // The role's name must match in upper case; a student's profile or id counts under any role,
  // while a null id does not.
  const isSiswa = ['SISWA', 'STUDENT'].includes(role) || !!user?.isStudent || !!user?.siswa_profile || !!user?.siswa_id
  // The class on the user goes before the one in the teacher's profile: with "now" and "before"
  // given, `walikelasKelasIds` becomes ["now"]. Only when both are missing do the user's
  // `kelas_ids` take their place.
  const homeroom = user?.walikelas_kelas?.id ?? guru?.wali_kelas_di?.id
  return {
    isPetugasKelas: has('PETUGAS_KELAS') || sees('dashboard.view.petugas'),
    isGerbang: has('GERBANG') || sees('dashboard.view.gerbang'),
    isToolman: has('TOOLMAN'),
    isPiketGuru: has('PIKET') || !!guru?.is_piket_guru || (guru?.active_piket_count ?? 0) > 0 || !!user?.is_piket_guru,
    isTUKepala,
    isTuHead: isTUKepala,
    isTUPersuratan: has('TU_PERSURATAN'),
    isTUKeuangan: has('TU_KEUANGAN'),
    isTUKepegawaian: has('TU_KEPEGAWAIAN'),
    isTUSarpras: has('TU_SARPRAS'),
    isTU: has('TU_KEPALA', 'TU_PERSURATAN', 'TU_KEUANGAN', 'TU_KEPEGAWAIAN', 'TU_SARPRAS'),
    isExternalMember: role === 'ANGGOTA_KOPERASI_EXTERNAL',
    isKoperasiHead: has('KETUA_KOPERASI'),
    isKoperasiFinance: has('BENDAHARA_KOPERASI'),
    isKoperasiSecretary: has('SEKRETARIS_KOPERASI'),
    isKoperasiStore: has('MANAJER_TOKO_KOPERASI'),
    isKoperasiAuditor: has('PENGAWAS_KOPERASI'),
    isKoperasi:
      codes.some((code) => code.includes('KOPERASI')) ||
      canAny('cooperative.dashboard.view', 'cooperative.members.view', 'cooperative.pos.access'),
    isWaliKelas,
    isHomeroomTeacher: isWaliKelas,
    isBpbk: has('BPBK'),
    isPembinaEskul: has('PEMBINA_ESKUL'),
    // Among the codes, the posts of the cadets' coaches have become that of any coach.
    isKetarunaan: has('KETARUNAAN') || !!user?.position_codes?.some((code) => /PEMBINA_TARUNA$/i.test(code)),
    isPembinaDhuha: has('KOORDINATOR_DHUHA', 'ROHIS'),
    isKaprog,
    isKabeng: has('KABENG'),
    isPembimbingPkl: has('PEMBIMBING_PKL') || isPositive(guru?.active_pkl_count) || isPositive(user?.active_pkl_count),
    isKurikulum: has('KURIKULUM'),
    isKesiswaan: has('KESISWAAN'),
    // Not by the e-mail address: people choose that themselves.
    isHubin: !isKaprog && (has('HUBIN') || canAny('hubin.partners.manage', 'hubin.mou.manage')),
    isBkk: has('BKK'),
    isSarpras: has('SARPRAS'),
    isKepsek,
    isKepalaSekolah: isKepsek,
    isSiswa,
    isStudent: isSiswa,
    isFasilitatorP5: !!guru?.is_fasilitator_p5 || !!user?.is_fasilitator_p5,
    walikelasKelas: user?.walikelas_kelas ?? guru?.wali_kelas_di ?? undefined,
    walikelasKelasIds: homeroom ? [homeroom] : (user?.kelas_ids ?? []),
    kaprogJurusan: user?.kaprog_jurusan ?? undefined,
    // One head may lead two majors.
    kaprogUnitIds: [...new Set([user?.kaprog_jurusan?.id ?? [], user?.unit_ids ?? []].flat())],
    activeGuruId: guru?.id ?? user?.guru_id ?? user?.Guru?.id,
    fasilitatorP5Count: Number(guru?.active_p5_count) || 0,
  }
}

/**
 * Follows the returned object, so a flag added or renamed there changes this type, and with it the
 * names that `useRights` accepts as posts.
 */
export type RoleFlags = ReturnType<typeof roleFlagsOf>

/**
 * Keys are matched exactly; a name that is not among them is shown unchanged by `roleWord`.
 */
const roleWords: Record<string, string> = {
  ADMIN: 'Administrator',
  SUPERADMIN: 'Super-administrator',
  PLATFORM_SUPPORT: 'Dukungan Platform',
  PLATFORM_FINANCE: 'Keuangan Platform',
  PLATFORM_INFRASTRUCTURE: 'Infrastruktur Platform',
  GURU: 'Guru',
  TENDIK: 'Tenaga Kependidikan',
  SISWA: 'Siswa',
  ORANG_TUA: 'Orang Tua',
  ANGGOTA_KOPERASI_EXTERNAL: 'Anggota Koperasi',
}

/** What an account's role is called. A school's own roles are called as they stand. */
export const roleWord = (role: string) => roleWords[role] ?? role
