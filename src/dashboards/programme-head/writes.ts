import { useWrite } from '@/core/cache'
import { hubinApi } from '@/internship/api'
import { announceExaminers } from '@/internship/grading/writes'

/** Both null take the examiner off. A name alone is an examiner from outside. */
type Plotting = { ids: string[]; penguji_id: string | null; penguji_nama: string | null }

async function plot({ ids, ...examiner }: Plotting) {
  await hubinApi.upsertNilaiPklBatch(ids.map((siswa_pkl_id) => ({ siswa_pkl_id, ...examiner })))
  announceExaminers()
  return examiner.penguji_nama
}

export const usePlotExaminer = () =>
  useWrite(plot, ['penempatan-pkl'], {
    done: (name) => (name ? `${name} diploting sebagai penguji sidang` : 'Ploting penguji dibatalkan'),
    failed: 'Gagal menyimpan ploting penguji',
  })
