import { roleWord, type RoleFlags } from '@/core/roles'
import { useAuthStore, type SessionUser } from '@/core/session'
import { StoredPhoto } from '@/ui/people/StoredPhoto'

import { accountSheetStore } from './state'

/** The photo stands under one of several names. */
function photoOf(user: SessionUser | null) {
  const { profile_photo_url: photo, avatar } = (user ?? {}) as { profile_photo_url?: string; avatar?: unknown }
  const ofTeacher = user?.guru_profile?.foto_url
  return [photo, avatar, user?.avatar_url, ofTeacher].find((one): one is string => !!one && typeof one === 'string')
}

/** The signed-in person, as a small round picture. */
export function Face({ className = 'size-7' }: { className?: string }) {
  const user = useAuthStore((session) => session.user)
  const initial = (user?.full_name || user?.name || 'G').trim().charAt(0).toUpperCase()
  return (
    <StoredPhoto
      foto={photoOf(user)}
      alt="Profil"
      className={`${className} shrink-0 rounded-full object-cover`}
      fallback={
        <span
          className={`${className} grid shrink-0 place-items-center rounded-full bg-work-soft text-sm font-semibold text-work-ink max-lg:in-[.on-bar]:bg-white max-lg:in-[.on-bar]:text-bar`}
        >
          {initial}
        </span>
      }
    />
  )
}

/** Opens who one is here, what is new, and the way out. */
export const openAccount = () => accountSheetStore.getState().open()

const posts: [flag: keyof RoleFlags, word: string][] = [
  ['isKepsek', 'Kepala Sekolah'],
  ['isWaliKelas', 'Wali Kelas'],
  ['isKaprog', 'Kaprog'],
  ['isKurikulum', 'Kurikulum'],
  ['isKesiswaan', 'Kesiswaan'],
  ['isHubin', 'Hubin'],
  ['isSarpras', 'Sarpras'],
  ['isBpbk', 'BK'],
  ['isTU', 'Tata Usaha'],
  ['isGerbang', 'Petugas Gerbang'],
  ['isPetugasKelas', 'Petugas Kelas'],
]

/** What somebody is at the school, in a few words: "Guru, Wali Kelas". */
export function dutiesOf(role = '', flags: RoleFlags) {
  const held = /^(ADMIN|SUPERADMIN|PLATFORM_.*)$/.test(role)
    ? []
    : posts.filter(([flag]) => flags[flag]).map(([, word]) => word)
  return [roleWord(role), ...held].join(', ')
}
