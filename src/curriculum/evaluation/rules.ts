/**
 * Defines the five weighted pillars of the evaluation, the shapes of its rows and filter, and how
 * a name becomes initials and a colour. The weights add up to 100.
 */
export const PILLARS = [
  { field: 'presensi', name: 'Presensi', weight: 20 },
  { field: 'kbmJam', name: 'KBM Jam', weight: 25 },
  { field: 'jurnalKbm', name: 'Jurnal KBM', weight: 20 },
  { field: 'perangkatAjar', name: 'Perangkat', weight: 15 },
  { field: 'supervisi', name: 'Supervisi', weight: 20 },
] as const

/**
 * Derived from `PILLARS`, so a new pillar there is at once demanded in `pillarScores`.
 */
export type Pillar = (typeof PILLARS)[number]['field']

export type EvaluasiKinerjaRow = {
  id: string
  nama: string
  nip?: string | null
  jabatan?: string | null
  mapel?: string | null
  predikat?: string | null
  compositeScore: number
  pillarScores: Record<Pillar, number>
  rekomendasi?: string | null
}

export type EvaluasiKinerjaDetail = EvaluasiKinerjaRow & {
  /** What each score was worked out from, in words. */
  rincian?: Partial<Record<Pillar, string>>
}

export type EvaluasiFilter = Partial<
  Record<'tahun_pelajaran_id' | 'semester_id' | 'search' | 'predikat' | 'status_kepegawaian' | 'guru_id', string>
>

export const initialsOfName = (name: string) =>
  name
    .split(' ')
    .slice(0, 2)
    .map((word) => word.charAt(0))
    .join('')
    .toUpperCase()

const avatarTones = ['indigo', 'blue', 'emerald', 'amber', 'purple', 'rose'] as const

/**
 * The hash is 31 times the sum plus the letter code, so a name keeps its colour. "A" gives 65, and
 * 65 % 6 = 5 picks 'rose'. The shift can turn the sum negative, hence `Math.abs`.
 */
export function nameAvatarTone(name: string) {
  const hash = name.split('').reduce((sum, letter) => letter.charCodeAt(0) + (sum << 5) - sum, 0)
  return avatarTones[Math.abs(hash) % avatarTones.length]!
}
