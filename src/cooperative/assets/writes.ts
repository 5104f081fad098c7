/*
 * Write hooks for the cooperative's assets. Each hands `useWrite` one call of `coopAssetApi`,
 * `invalidateCoopAccounting` as the follow-up and the texts to report, so asset changes and booked
 * depreciation count as changes to the accounts.
 */
import { invalidateCoopAccounting } from '@/cooperative/rules'
import { useWrite } from '@/core/cache'
import type { Payload } from '@/core/records'

import { coopAssetApi } from './api'
import type { CoopAsset } from './rules'

/**
 * `id` is fixed when the hook is called, while the asset itself comes with the mutation; without
 * an `id`, `save` receives undefined.
 */
export const useSaveAsset = (id?: string) =>
  useWrite((asset: Payload<CoopAsset>) => coopAssetApi.save(id, asset), invalidateCoopAccounting, {
    done: 'Aset berhasil disimpan',
  })

export const useDeleteAsset = () =>
  useWrite(({ id }: Pick<CoopAsset, 'id'>) => coopAssetApi.remove(id), invalidateCoopAccounting, {
    done: 'Aset berhasil dihapus',
    failed: 'Gagal menghapus aset',
  })

export const useDepreciate = () =>
  useWrite(coopAssetApi.depreciate, invalidateCoopAccounting, {
    done: 'Penyusutan berhasil dibukukan',
    failed: 'Gagal membukukan penyusutan',
  })
