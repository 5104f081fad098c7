/*
 * Makes another fiscal period the active one, sending only its id and naming the data that changes
 * with it.
 */
import { invalidateCoopShu } from '@/cooperative/governance/rules'
import { useWrite } from '@/core/cache'

import { shuApi } from './api'
import type { ShuPeriod } from './rules'

export const useSetActivePeriod = () =>
  useWrite(({ id }: ShuPeriod) => shuApi.setActive(id), invalidateCoopShu, {
    done: 'Tahun Buku aktif berhasil diperbarui!',
    failed: 'Gagal mengubah Tahun Buku aktif',
  })
