import { cache, useWrite } from '@/core/cache'
import { isRefusal } from '@/core/request'
import { useRights } from '@/core/rights'
import { hubinApi } from '@/internship/api'
import {
  computeNilaiAkhirPkl,
  isFilled,
  scoreText,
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
  const all = await cache.fetchQuery({ ...hubinQueries.rekap({ tahun_pelajaran_id, status: 'ALL' }), staleTime: 0 })
  // Those who went on over the summer are scored as their own year has it.
  const ofYear = all.filter((one) => [undefined, null, tahun_pelajaran_id].includes(one.tahun_pelajaran_id))
  const scores = ofYear
    .map((one) => toGradeRow(one))
    .flatMap(({ siswa_pkl_id, ...row }) => {
      const final = computeNilaiAkhirPkl(row, scheme)
      const isSame = scoreText(final.nilai_akhir_pkl) === scoreText(row.nilai_akhir_pkl)
      // A final score may have come without its parts, as from an earlier system. That one stays.
      const hasParts = TYPED_SCORES.some((field) => isFilled(row[field]))
      return isSame || !hasParts ? [] : [{ siswa_pkl_id, ...final }]
    })
  if (scores.length) await hubinApi.upsertNilaiPklBatch({ scores, tahun_pelajaran_id })
}

export function useSaveScheme() {
  const may = useRights({ grade: 'hubin.pkl.manage' })
  return useWrite(
    async (scheme: PklGradingScheme & { tahun_pelajaran_id: string }) => {
      await hubinApi.updateSettings(scheme)
      // The office may hold its post without this right, and others keep the settings alone.
      await renewFinalScores(scheme).catch((error: unknown) => {
        if (may.grade || !isRefusal(error)) throw error
      })
    },
    ['hubin-settings', 'penempatan-pkl'],
    { done: 'Skema penilaian berhasil disimpan', failed: 'Gagal menyimpan pengaturan' },
  )
}
