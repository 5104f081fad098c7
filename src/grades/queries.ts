/*
 * Builds the query options for reading grades, report settings and P5 projects. `whenChosen` fixes
 * a kind, a name and an API call, and gives back a function that turns ids into a key, a fetch and
 * a `shows` list of further kinds. An empty string among the ids also holds the fetch back through
 * `skipToken`.
 */
import { queryOptions, skipToken } from '@tanstack/react-query'

import type { Kind } from '@/core/cache'

import { raporApi } from './api'

/** A read that waits until each of its ids is chosen. It never shows what was read for other ids. */
export const whenChosen =
  <Ids extends object, Answer>(kind: Kind, name: string, read: (ids: Ids) => Promise<Answer>, shows: Kind[] = []) =>
  (ids: { [Id in keyof Ids]: Ids[Id] | undefined }) =>
    queryOptions({
      queryKey: [kind, name, ids],
      queryFn: Object.values(ids).every(Boolean) ? () => read(ids as Ids) : skipToken,
      meta: { shows },
    })

const taught: Kind[] = ['siswa', 'kelas', 'mapel', 'guru', 'guru-mapel', 'kurikulum-struktur']
/**
 * Extends `taught`, so a kind added there reaches the printed reads as well.
 */
const printed: Kind[] = [...taught, 'rapor-summary', 'rapor-settings', 'nilai-eskul', 'struktur', 'jurusan']

/**
 * Entries hand the ids object straight to the API; `transkrip` unwraps it, because its call takes
 * the bare student id.
 */
export const raporQueries = {
  sheet: whenChosen('nilai', 'sheet', raporApi.getNilai, ['siswa']),
  teacherProgress: whenChosen('nilai', 'teacher-progress', raporApi.getTeacherProgress, taught),
  classProgress: whenChosen('nilai', 'class-progress', raporApi.getClassSubjectProgress, taught),
  monitoring: whenChosen('nilai', 'monitoring', raporApi.getMonitoringProgressGuru, taught),

  detail: whenChosen('nilai', 'detail', raporApi.getRaporDetail, printed),
  leger: whenChosen('nilai', 'leger', raporApi.getLeger, [...printed, 'penempatan-pkl']),
  transkrip: whenChosen(
    'nilai',
    'transkrip',
    (of: { siswa_id: string }) => raporApi.getTranskrip(of.siswa_id),
    printed,
  ),

  settings: whenChosen('rapor-settings', 'semester', raporApi.getRaporSettings, ['semester', 'sekolah', 'struktur']),
  // Has no ids to wait for. Its key shares the first part with `settings`, so matching on
  // 'rapor-settings' reaches both.
  settingsSummary: () =>
    queryOptions({
      queryKey: ['rapor-settings', 'summary'],
      queryFn: raporApi.getSettingsSummary,
      meta: { shows: ['tahun-pelajaran', 'sekolah', 'struktur'] },
    }),

  p5Projek: whenChosen('p5-projek', 'list', raporApi.getP5Projek, ['guru', 'kelas']),
  p5Nilai: whenChosen('p5-nilai', 'list', raporApi.getP5Nilai, ['p5-projek']),
}
