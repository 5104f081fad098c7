import { useWrite } from '@/core/cache'
import { Failure } from '@/core/request'
import { kurikulumApi } from '@/curriculum/api'
import { raporApi } from '@/grades/api'

import { needsOwnRow, orderingItems, type PlacedSubject } from './rules'

export const useSaveRaporSettings = () =>
  useWrite(raporApi.saveRaporSettings, ['rapor-settings'], { done: 'Pengaturan rapor berhasil disimpan.' })

type Arrangement = {
  subjects: PlacedSubject[]
  level: 'SMK' | 'SMA'
  /** Whose report cards alone are changed. */
  major?: string
}

async function saveSubjectOrder({ subjects, level, major }: Arrangement) {
  const own = subjects.filter((subject) => major && needsOwnRow(subject, level)).map(({ row }) => row)
  for (const { tahun_pelajaran_id, tingkat, mapel_id, jp_per_minggu, kelompok } of own) {
    const hours = { jp_per_minggu: jp_per_minggu || 2, kelompok }
    await kurikulumApi.upsertStruktur({ tahun_pelajaran_id, tingkat, mapel_id, jurusan_id: major, ...hours })
  }
  const [{ tahun_pelajaran_id, tingkat } = {}] = own
  const rows = own.length ? await kurikulumApi.getStruktur({ tahun_pelajaran_id, tingkat, limit: 500 }) : []
  const rowOf = (id: string) => {
    const shared = own.find((one) => one.id === id)
    return shared ? rows.find((row) => row.mapel_id === shared.mapel_id && row.jurusan_id === major)?.id : id
  }
  const items = orderingItems(subjects, level).flatMap((item) => {
    const id = rowOf(item.id)
    if (!id) throw new Failure('Mapel jurusan ini belum dapat diatur tersendiri. Coba lagi.')
    // On the other majors' report cards it keeps its place among the subjects that are numbered now.
    const shared = !item.kelompok && own.find((one) => one.id === item.id)
    const place = shared ? [{ id: shared.id, urutan: item.urutan, is_active: shared.is_active !== false }] : []
    return [{ ...item, id }, ...place]
  })
  return kurikulumApi.updateStrukturOrdering(items)
}

export const useSaveSubjectOrder = () =>
  useWrite(saveSubjectOrder, ['kurikulum-struktur'], {
    done: 'Urutan dan kelompok mapel rapor disimpan.',
    failed: 'Gagal menyimpan urutan mapel.',
  })
