/*
 * Gives placements their example scores, examiners and one exemption claim, chosen by the number
 * in each placement's id. The industry half and the examination half are drawn apart and then
 * joined, so that the final score is computed from both under the settings of the placement's
 * year. Nothing is stored here: the caller gets a new placement back.
 */
import {
  computeNilaiAkhirPkl,
  computeSidangScore,
  PKL_SCORES,
  SIDANG_SCORES,
} from '../../src/internship/grading/scores.ts'
import type { Records } from '../engine/store.ts'
import { nameOf, scatter } from '../seed/names.ts'
import { pictureAt } from '../seed/pictures.ts'
import type { Placement } from './kinds.ts'

type Reader = Pick<Records, 'get' | 'find'>

let drawn: string | undefined
const signature = () => (drawn ??= pictureAt('ttd/contoh.png')?.toString('base64'))

/**
 * The draw from `n` is shared by all fields and sets the intern's level, the one from `n * 13 + i`
 * varies by field. With whole draws from 0 up, scores run from 72 to 72 + 15 + 9 = 96.
 */
const marks = (fields: string[], n: number) =>
  Object.fromEntries(fields.map((field, i) => [field, 72 + (scatter(n) % 16) + (scatter(n * 13 + i) % 10)]))

function industryOf({ mitra_id, status }: Placement, n: number): Record<string, string | number> {
  const partner = Number(mitra_id.replace(/\D/g, ''))
  const names = { penanggung_jawab_nama: nameOf(41_000 + partner - 1), instruktur_nama: nameOf(43_000 + partner) }
  // Of the finished, 32 % 9 = 5 gives all scores, 37 % 9 = 1 only the first three below, and 36 %
  // 9 = 0 none.
  if (status === 'AKTIF' ? [2, 3, 11].includes(n) : n > 0 && n % 9 > 1) return { ...marks(PKL_SCORES, n), ...names }
  return n === 4 || (status !== 'AKTIF' && n % 9 === 1) ? marks(PKL_SCORES.slice(0, 3), n) : {}
}

function examinationOf(school: Reader, { status }: Placement, n: number): Placement['nilai_json'] {
  // Of those at work, 13 to 24 get an examiner but no scores. Of the finished, 33 goes without, as
  // a multiple of 11.
  if (status === 'AKTIF' ? n < 13 || n > 24 : n === 0 || n % 11 === 0) return undefined
  const penguji_id = n >= 32 && n < 40 ? 'guru-pembimbing' : `guru-0${50 + (n % 5)}`
  const examiner = { penguji_id, penguji_nama: school.get('academic/guru', penguji_id)?.nama_guru }
  if (status === 'AKTIF' || n % 4 === 0) return examiner
  const aspects = n === 35 ? { sidang_portofolio: 85, sidang_materi: 80 } : marks(SIDANG_SCORES, n + 500)
  // Spread after the drawn aspects, so these two replace theirs before `nilai_sidang` is computed.
  const failed = n === 37 && { sidang_materi: 45, sidang_komunikasi: 55 }
  const scores = { ...aspects, ...failed }
  const picture = n % 3 === 0 && signature()
  return {
    ...examiner,
    ...scores,
    ...marks(['nilai_laporan'], n + 900),
    nilai_sidang: computeSidangScore(scores),
    ...(failed && { catatan_sidang: 'Perbaiki bab pembahasan.' }),
    ...(picture && { ttd_siswa: `data:image/png;base64,${picture}`, waktu_ttd_siswa: new Date().toISOString() }),
  }
}

/**
 * Of those at work `pkl-2`, `pkl-3` and `pkl-11` are graded, `pkl-4` in part, and `pkl-9` is claimed exempt. Most who have
 * finished are graded and examined, `pkl-32` and `pkl-34` to `pkl-39` by `pembimbing`: `pkl-35` in part, and `pkl-37` has failed.
 */
export function withSeededGrades(school: Reader, placement: Placement): Placement {
  const n = Number(placement.id.replace(/\D/g, ''))
  const industry = industryOf(placement, n)
  const nilai_json = examinationOf(school, placement, n)
  const scheme = school.get('hubin/settings', placement.tahun_pelajaran_id)
  const claim = {
    active: true,
    status: 'PENDING' as const,
    alasan: 'DIBATALKAN_DUDI',
    catatan: 'Perusahaan menghentikan program magang di bagian ini.',
    submitted_by_name: school.get('academic/guru', placement.pembimbing_id)?.nama_guru,
  }
  return {
    ...placement,
    ...industry,
    ...(nilai_json && { nilai_json }),
    ...computeNilaiAkhirPkl({ ...nilai_json, ...industry }, scheme),
    ...(n === 9 && { pkl_sanggah: claim }),
  }
}
