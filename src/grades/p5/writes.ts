/*
 * Hooks that change P5 projects, their facilitators and the ratings. Each hands a `raporApi` call
 * to `useWrite` together with a key and the messages to show. Facilitators go under the key of the
 * projects, because a project carries them in its `tim`.
 */
import { useWrite } from '@/core/cache'
import { raporApi } from '@/grades/api'

import type { P5Projek } from './rules'

export const useSaveP5Projek = () =>
  useWrite(raporApi.saveP5Projek, ['p5-projek'], { done: 'Projek P5 berhasil disimpan.' })

export const useDeleteP5Projek = () =>
  useWrite(({ id }: P5Projek) => raporApi.deleteP5Projek(id), ['p5-projek'], {
    done: 'Projek P5 dihapus.',
    failed: 'Gagal menghapus projek P5.',
  })

export const useSaveP5Fasilitator = () =>
  useWrite(raporApi.saveP5Fasilitator, ['p5-projek'], { done: 'Fasilitator dan rombel binaan disimpan.' })

export const useRemoveP5Fasilitator = () =>
  useWrite(raporApi.removeP5Fasilitator, ['p5-projek'], {
    done: 'Fasilitator dihapus dari tim.',
    failed: 'Gagal menghapus fasilitator.',
  })

export const useSaveP5Nilai = () =>
  useWrite(raporApi.saveP5NilaiBulk, ['p5-nilai'], {
    // A save can succeed in part: the entries of `skipped` are then named in the message, joined
    // by commas. A missing or empty list gives the plain message.
    done: ({ data }) =>
      data?.skipped?.length
        ? `Nilai P5 disimpan, kecuali ${data.skipped.join(', ')} (belum di kelas ini pada semester tersebut).`
        : 'Nilai P5 berhasil disimpan.',
    failed: 'Gagal menyimpan nilai P5.',
  })
