import { useWrite } from '@/core/cache'

import { bpbkApi, piketApi } from './api'

/** Closes a permit: the student is back. */
export const useMarkReturned = () =>
  useWrite(
    async ({ id, name }: { id: string; name: string }) => {
      await piketApi.markReturned(id)
      return name
    },
    ['piket'],
    {
      done: (name) => `Siswa ${name} dinyatakan telah kembali ke sekolah`,
      failed: 'Gagal memproses kepulangan siswa',
    },
  )

/** Takes a counselling record out of the recycle bin. */
export const useRestore = (kind: 'KasusBK' | 'Konseling' | 'HomeVisit' | 'Asesmen' | 'Pemanggilan' | 'Rujukan') =>
  useWrite(bpbkApi[`restore${kind}`], ['bpbk'], { done: 'Data berhasil dipulihkan', failed: 'Gagal memulihkan data' })
