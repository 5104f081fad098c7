import type { SessionUser } from '@/core/session'

export type OpsTab = 'gerbang' | 'sesi'

/** Students, and homeroom teachers who ask for their class's activities, work on their own dashboards. */
export function ownDeskOf(user: SessionUser | null, query: URLSearchParams) {
  if (!user) return undefined
  const subtab = query.get('subtab')
  const isStudent =
    user.role.name === 'SISWA' || ['siswa_profile', 'Siswa', 'siswa'].some((key) => Reflect.get(user, key))
  if (isStudent) return `/dashboard?tab=presensi-kelas&subtab=${encodeURIComponent(subtab || 'kbm')}`
  const leadsClass =
    user.guru_profile?.wali_kelas_di || user.walikelas_kelas?.id || user.position_codes?.includes('WALIKELAS')
  const asksActivities = query.get('tab')?.toLowerCase() === 'sesi' && subtab?.toLowerCase() === 'kegiatan'
  return user.role.name === 'GURU' && leadsClass && asksActivities ? '/dashboard?tab=binaan&subtab=kegiatan' : undefined
}

/** The tabs that somebody is offered, the one to open first. The address chooses among them and grants nothing. */
export function opsTabsOf(asked: string | null, may: Record<OpsTab, boolean>) {
  const order: OpsTab[] = /^(sesi|manual)$/i.test(asked ?? '') ? ['sesi', 'gerbang'] : ['gerbang', 'sesi']
  return order.filter((tab) => may[tab])
}

type Option = { value: string; label: string }

/** The class that somebody looks after, which the sessions open with. */
export function defaultClassOf(user: SessionUser | null, managed: string[], options: Option[]) {
  const guru = user?.guru_profile
  // The homeroom class stands there as a record, by its id or by its name.
  const homeroom = guru?.wali_kelas_di?.id ?? guru?.wali_kelas_di ?? guru?.kelas_id
  const own = [homeroom, user?.siswa_profile?.kelas_id].find((id) => typeof id === 'string') ?? ''
  const option = options.find(({ value, label }) => value === own || label.toLowerCase() === own.toLowerCase())
  return managed[0] ?? option?.value ?? own
}
