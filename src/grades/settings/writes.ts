import { useWrite } from '@/core/cache'
import { kurikulumApi } from '@/curriculum/api'
import { raporApi } from '@/grades/api'

export const useSaveRaporSettings = () =>
  useWrite(raporApi.saveRaporSettings, ['rapor-settings'], { done: 'Pengaturan rapor berhasil disimpan.' })

export const useSaveSubjectOrder = () =>
  useWrite(kurikulumApi.updateStrukturOrdering, ['kurikulum-struktur'], {
    done: 'Urutan dan kelompok mapel rapor disimpan.',
    failed: 'Gagal menyimpan urutan mapel.',
  })
