/*
 * Wraps the API calls of the settings in `useWrite`, together with their messages and the cached
 * data they make stale. Profile and delegation name a query key, while the category writes share
 * `invalidateCoopSavings`.
 */
import { invalidateCoopSavings } from '@/cooperative/rules'
import { savingCategoryApi } from '@/cooperative/savings/api'
import { useWrite } from '@/core/cache'

import { coopSettingsApi, delegationApi } from './api'

export const useSaveProfile = () =>
  useWrite(coopSettingsApi.update, ['coop-settings'], { done: 'Profil koperasi berhasil disimpan' })

export const useSaveDelegation = () =>
  useWrite(delegationApi.save, ['coop-delegation'], {
    done: 'Delegasi wewenang berhasil disimpan',
    failed: 'Gagal menyimpan delegasi wewenang',
  })

/**
 * The id given to the hook decides, not the fields: with one the category is updated, without one
 * it is created.
 */
export const useSaveCategory = (id?: string) =>
  useWrite(
    (fields: Parameters<typeof savingCategoryApi.create>[0]) =>
      id ? savingCategoryApi.update({ ...fields, id }) : savingCategoryApi.create(fields),
    invalidateCoopSavings,
    { done: 'Jenis simpanan berhasil disimpan' },
  )

/**
 * `SavingCategories` sends just `id` and `isActive`, so the other fields aren't part of this
 * write.
 */
export const useSwitchCategory = () =>
  useWrite(savingCategoryApi.update, invalidateCoopSavings, {
    done: 'Status jenis simpanan diperbarui',
    failed: 'Gagal mengubah status jenis simpanan',
  })

export const useDeleteCategory = () =>
  useWrite(({ id }: { id: string }) => savingCategoryApi.remove(id), invalidateCoopSavings, {
    done: 'Jenis simpanan dihapus',
    failed: 'Gagal menghapus jenis simpanan',
  })
