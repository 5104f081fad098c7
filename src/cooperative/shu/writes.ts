/*
 * Wraps each SHU write in a hook that ties the call to the caches it makes outdated and to its
 * messages. Most touch the SHU data; approving and distributing name the accounting and savings
 * caches instead, as their effects reach there.
 */
import { invalidateCoopAccounting, invalidateCoopSavings, invalidateCoopShu } from '@/cooperative/rules'
import { useWrite } from '@/core/cache'

import { shuApi } from './api'
import type { ShuConfig, ShuPeriod } from './rules'

export const useSetActivePeriod = () =>
  useWrite(({ id }: ShuPeriod) => shuApi.setActive(id), invalidateCoopShu, {
    done: 'Tahun Buku aktif berhasil diperbarui!',
    failed: 'Gagal mengubah Tahun Buku aktif',
  })

/**
 * Lets a caller pass a whole period, of which only the id is used.
 */
type Id = { id: string }

export const useSaveShuConfig = () =>
  useWrite(shuApi.saveConfig, invalidateCoopShu, {
    done: 'Aturan persentase distribusi SHU berhasil disimpan!',
    failed: 'Gagal menyimpan konfigurasi',
  })

/**
 * The year is fixed when the hook is called, and the rules are given with each save. Saving does
 * not calculate the shares anew, hence the message asking for it.
 */
export const useSavePeriodRules = (id: string) =>
  useWrite((rules: ShuConfig) => shuApi.saveRules(id, rules), invalidateCoopShu, {
    done: 'Aturan periode disimpan. Hitung SHU kembali.',
    failed: 'Gagal menyimpan konfigurasi',
  })

export const useCreatePeriod = () =>
  useWrite(shuApi.createPeriod, invalidateCoopShu, { done: 'Periode SHU berhasil dibuat!' })

export const useDeletePeriod = () =>
  useWrite(({ id }: Id) => shuApi.deletePeriod(id), invalidateCoopShu, {
    done: 'Periode SHU dihapus',
    failed: 'Gagal menghapus periode SHU',
  })

/**
 * Takes the bare id, as `useCalculateShu` does, while deleting, approving and distributing take an
 * object.
 */
export const useSyncPeriod = () =>
  useWrite(shuApi.syncTotals, invalidateCoopShu, {
    done: 'Pendapatan dan beban diperbarui dari Laba Rugi',
    failed: 'Gagal mengambil data Laba-Rugi',
  })

export const useCalculateShu = () =>
  useWrite(shuApi.calculate, invalidateCoopShu, {
    done: 'SHU anggota selesai dihitung',
    failed: 'Gagal menghitung SHU',
  })

/**
 * Approval closes the books of the year, so the accounting caches are the ones to renew.
 */
export const useApproveShu = () =>
  useWrite(({ id }: Id) => shuApi.approve(id), invalidateCoopAccounting, {
    done: 'SHU disahkan dan tahun buku ditutup',
    failed: 'Gagal mengesahkan SHU',
  })

/**
 * The shares are paid into the members' voluntary savings, so balances read earlier are outdated.
 */
export const useDistributeShu = () =>
  useWrite(({ id }: Id) => shuApi.distribute(id), invalidateCoopSavings, {
    done: 'SHU dibagikan ke simpanan sukarela anggota',
    failed: 'Gagal membagikan SHU',
  })
