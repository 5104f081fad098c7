/*
 * Saves the settings of a school year and the arrangement of report card subjects. An arrangement
 * for one major first creates the rows that major lacks, then reads the whole grade again, and
 * then sends the numbers of all its rows together.
 */
import { useWrite } from '@/core/cache'
import { Failure } from '@/core/request'
import { kurikulumApi } from '@/curriculum/api'
import { strukturOptionsOf } from '@/curriculum/structure/rules'
import { raporApi } from '@/grades/api'

import { needsOwnRow, numberAll, orderingItems, type PlacedSubject } from './rules'

export const useSaveRaporSettings = () =>
  useWrite(raporApi.saveRaporSettings, ['rapor-settings'], { done: 'Pengaturan rapor berhasil disimpan.' })

type Arrangement = {
  subjects: PlacedSubject[]
  level: 'SMK' | 'SMA'
  /** Whose report cards alone are changed. */
  major?: string
}

async function saveSubjectOrder({ subjects, level, major }: Arrangement) {
  // Without a major this is empty, and the shared rows themselves are changed.
  const own = subjects.filter((subject) => major && needsOwnRow(subject, level)).map(({ row }) => row)
  for (const { tahun_pelajaran_id, tingkat, mapel_id, jp_per_minggu, kelompok } of own) {
    const hours = { jp_per_minggu: jp_per_minggu || 2, kelompok }
    await kurikulumApi.upsertStruktur({ tahun_pelajaran_id, tingkat, mapel_id, jurusan_id: major, ...hours })
  }
  // The list must not be empty: its first row names the year and grade for all.
  const { tahun_pelajaran_id, tingkat } = subjects[0]!.row
  const filter = { tahun_pelajaran_id, tingkat, limit: 500 }
  const { rawList: rows } = strukturOptionsOf(await kurikulumApi.getStruktur(filter), filter)
  const arranged = subjects.map((subject) => {
    // The shared row is swapped for the major's new one, so the update leaves the other majors'
    // group and visibility alone.
    if (!own.includes(subject.row)) return subject
    const row = rows.find(({ mapel_id, jurusan_id }) => mapel_id === subject.row.mapel_id && jurusan_id === major)
    if (!row) throw new Failure('Mapel jurusan ini belum dapat diatur tersendiri. Coba lagi.')
    return { ...subject, row }
  })
  return kurikulumApi.updateStrukturOrdering(orderingItems(numberAll(arranged, rows, level), level))
}

export const useSaveSubjectOrder = () =>
  useWrite(saveSubjectOrder, ['kurikulum-struktur'], {
    done: 'Urutan dan kelompok mapel rapor disimpan.',
    failed: 'Gagal menyimpan urutan mapel.',
  })
