import { useWrite } from '@/core/cache'

import { siswaApi } from './api'
import type { SiswaBody } from './rules'

type Change = { id: string; changes: SiswaBody }

/** Changes some fields of one student; the others stay. */
export const useChangeSiswa = (texts: Parameters<typeof useWrite>[2] = {}) =>
  useWrite(({ id, changes }: Change) => siswaApi.update(id, changes), ['siswa'], texts)
