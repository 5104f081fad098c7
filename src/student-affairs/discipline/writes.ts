import { useWrite } from '@/core/cache'

import { piketApi } from './api'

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
