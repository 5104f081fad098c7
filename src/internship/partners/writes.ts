/*
 * Offers the write hooks for partners and their agreements. Each hands its API call to `useWrite`
 * with the `mitra` key. Renewing is the one with several steps, ordered so that a second try picks
 * up where the first stopped.
 */
import { cache, useWrite } from '@/core/cache'
import { isSame } from '@/core/edits'
import { hubinApi } from '@/internship/api'

import { mitraQueries } from './queries'
import { isOutlivedBy, toAgreementBody, type Agreement, type Mitra, type MitraBody } from './rules'

type Saving = { id?: string; record: MitraBody }

export const useSaveMitra = (done = 'Data mitra berhasil disimpan') =>
  useWrite(
    ({ id, record }: Saving) => (id ? hubinApi.updateMitra(id, record) : hubinApi.createMitra(record)),
    ['mitra'],
    { done, failed: 'Gagal menyimpan data mitra' },
  )

/** The agreement that ends last becomes the partner's own, and the one before it stays in the history. */
export const useRenewAgreement = (mitra: Mitra) =>
  useWrite(
    async (agreement: Agreement) => {
      const body = toAgreementBody(agreement)
      // Zero stale time avoids a cached history, which could lead to a double entry.
      const history = await cache.fetchQuery({ ...mitraQueries.agreements(mitra.id), staleTime: 0 })
      // After a try that failed halfway it stands there already.
      if (!history.some((one) => isSame(toAgreementBody(one), body))) await hubinApi.createMoUHistory(mitra.id, body)
      if (!isOutlivedBy(mitra, agreement)) return
      // The old agreement is filed before the update overwrites it; the other way round, a failure
      // in between would lose it. A number already in the history is not filed twice.
      if (mitra.mou_nomor && !history.some(({ mou_nomor }) => mou_nomor === mitra.mou_nomor))
        await hubinApi.createMoUHistory(mitra.id, toAgreementBody(mitra))
      await hubinApi.updateMitra(mitra.id, body)
    },
    ['mitra'],
    { done: 'MoU berhasil dicatat' },
  )

export const useDeleteAgreement = () =>
  useWrite(({ id }: { id: string }) => hubinApi.deleteMoUHistory(id), ['mitra'], {
    done: 'Riwayat MoU dihapus',
    failed: 'Gagal menghapus riwayat MoU',
  })

const deletion = { done: 'Mitra berhasil dihapus', failed: 'Gagal menghapus mitra' }

export const useDeleteMitra = () => useWrite(({ id }: { id: string }) => hubinApi.deleteMitra(id), ['mitra'], deletion)

/**
 * The hook's argument is whatever `bulkDeleteMitra` takes.
 */
export const useDeleteManyMitra = () => useWrite(hubinApi.bulkDeleteMitra, ['mitra'], deletion)
