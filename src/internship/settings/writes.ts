import { cache, useWrite } from '@/core/cache'
import { useRights } from '@/core/rights'
import { hubinApi } from '@/internship/api'
import {
  computeNilaiAkhirPkl,
  isFilled,
  toGradeRow,
  TYPED_SCORES,
  type GradePeriod,
  type PklGradingScheme,
} from '@/internship/grading/rules'
import { hubinQueries } from '@/internship/queries'

export const useSaveSettings = (done: string) =>
  useWrite(hubinApi.updateSettings, ['hubin-settings'], { done, failed: 'Gagal menyimpan pengaturan' })

/** Certificates print the stored final scores: those of the year follow its weights. */
async function renewFinalScores({ tahun_pelajaran_id, ...scheme }: PklGradingScheme & GradePeriod) {
  const placements = await cache.fetchQuery({
    ...hubinQueries.rekap({ tahun_pelajaran_id, status: 'ALL' }),
    staleTime: 0,
  })
  const scores = placements
    .map((one) => toGradeRow(one))
    // Those who went on over the summer are scored as their own year has it.
    .filter((row) => (row.tahun_pelajaran_id ?? tahun_pelajaran_id) === tahun_pelajaran_id)
    // A final score may have come without its parts, as from an earlier system. That one stays.
    .filter((row) => TYPED_SCORES.some((field) => isFilled(row[field])))
    .map((row) => ({ row, final: computeNilaiAkhirPkl(row, scheme) }))
    .filter(({ row, final }) => final.nilai_akhir_pkl !== row.nilai_akhir_pkl)
    .map(({ row, final }) => ({ siswa_pkl_id: row.siswa_pkl_id, ...final }))
  if (scores.length) await hubinApi.upsertNilaiPklBatch({ scores, tahun_pelajaran_id })
}

export function useSaveScheme() {
  const may = useRights({ grade: 'hubin.pkl.manage' })
  return useWrite(
    async (scheme: PklGradingScheme & { tahun_pelajaran_id: string }) => {
      await hubinApi.updateSettings(scheme)
      if (may.grade) await renewFinalScores(scheme)
    },
    ['hubin-settings', 'penempatan-pkl'],
    { done: 'Skema penilaian berhasil disimpan', failed: 'Gagal menyimpan pengaturan' },
  )
}
