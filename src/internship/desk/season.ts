/*
 * Works out from the office's figures which season the internships are in, and the texts that go
 * with it. internCounts first turns missing or null figures into plain numbers; getPklSeasonPhase
 * then tests the seasons in a fixed order and returns the first that holds.
 */
import type { HubinStats } from './rules'

export const HUBIN_PKL_PHASE = {
  IN_SEASON_ACTIVE: 'IN_SEASON_ACTIVE',
  ROLLING_MIXED: 'ROLLING_MIXED',
  POST_SEASON_EVALUATION: 'POST_SEASON_EVALUATION',
  OFF_SEASON_PREPARATION: 'OFF_SEASON_PREPARATION',
} as const

export type PklSeasonPhase = {
  phase: keyof typeof HUBIN_PKL_PHASE
  title: string
  subtitle: string
  badgeText: string
  badgeVariant: 'purple' | 'emerald' | 'amber' | 'blue'
}

/** Where the interns stand. `done` are the finished ones and those whose period has ended. */
export function internCounts(stats: HubinStats = {}) {
  const active = Number(stats.pklAktif ?? 0)
  const overdue = Number(stats.pklOverdue ?? 0)
  const total = Number(stats.totalSiswaPkl ?? 0)
  // Takes the first source that isn't null or undefined, so a reported 0 stands. Without either
  // figure it is what remains of the total: 20 interns with 12 active leave 8. The floor of 0
  // covers a total that is missing or smaller than the active count.
  const finished = Number(stats.pklSelesai ?? stats.penilaianStats?.selesaiPraktikCount ?? Math.max(0, total - active))
  const ungraded = Number(stats.penilaianStats?.belumDinilai ?? 0)
  return { total, active, overdue, finished, done: finished + overdue, ungraded }
}

/**
 * The mixed season must be tested before the active one, since both have active interns. Of the
 * server's own phase only ROLLING_MIXED is heeded, and it wins even when all counts are 0.
 */
export function getPklSeasonPhase(stats: HubinStats = {}): PklSeasonPhase {
  const { active, overdue, finished, done, ungraded } = internCounts(stats)
  if (stats.fasePkl === HUBIN_PKL_PHASE.ROLLING_MIXED || (active > 0 && done > 0)) {
    // The subtitle names finished and overdue interns apart, while the badge adds them up: 5
    // finished and 3 overdue show as 8 in the badge.
    const waiting = overdue > 0 ? ` (${overdue} siap ditarik)` : ''
    return {
      phase: HUBIN_PKL_PHASE.ROLLING_MIXED,
      title: 'Pelaksanaan Campuran (Multi-Cohort / Rolling Phase)',
      subtitle: `${active} siswa sedang aktif di DUDI • ${finished} siswa telah selesai praktik${waiting}`,
      badgeText: `Fase: Pelaksanaan Campuran (${active} Aktif • ${done} Selesai)`,
      badgeVariant: 'purple',
    }
  }
  if (active > 0) {
    return {
      phase: HUBIN_PKL_PHASE.IN_SEASON_ACTIVE,
      title: 'Pelaksanaan Aktif di DUDI (In-Season)',
      subtitle: `${active} siswa sedang melaksanakan praktik kerja lapangan`,
      badgeText: `Fase: Pelaksanaan Aktif (${active} Siswa di DUDI)`,
      badgeVariant: 'emerald',
    }
  }
  // Reached only with no active interns, so open grades are all that keeps the period from being
  // over.
  if (ungraded > 0) {
    return {
      phase: HUBIN_PKL_PHASE.POST_SEASON_EVALUATION,
      title: 'Evaluasi Pasca-PKL & Penyelesaian Nilai',
      subtitle: `Semua siswa telah ditarik. Menunggu kelengkapan ${ungraded} nilai rapor & sertifikat`,
      badgeText: 'Fase: Evaluasi Akhir & Penyelesaian Nilai',
      badgeVariant: 'amber',
    }
  }
  return {
    phase: HUBIN_PKL_PHASE.OFF_SEASON_PREPARATION,
    title: 'Persiapan & Plotting Mitra Baru (Off-Season)',
    subtitle: 'Administrasi periode aktif tuntas. Siap untuk pemetaan DUDI dan plotting periode baru',
    badgeText: 'Fase: Persiapan & Plotting DUDI',
    badgeVariant: 'blue',
  }
}
