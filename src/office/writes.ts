/*
 * Gives the screens their ways to change incoming and outgoing letters. Each hook hands `useWrite`
 * a call to the API, the name of the register that it changes, and the messages to show. Signing
 * alone does more: it reads the letter again and compares it before the decision is sent.
 */
import { readAnew, useWrite } from '@/core/cache'
import type { Payload } from '@/core/records'
import { Failure } from '@/core/request'

import { correspondenceApi as api } from './api'
import { suratKeluarQueries } from './queries'
import {
  saysTheSame,
  type Disposisi,
  type Signature,
  type SuratKeluarInput,
  type SuratKeluarRecord,
  type SuratMasuk,
  type SuratMasukStatus,
} from './rules'

type Letter = { id: string }

/**
 * One form serves both cases: with an id the letter is updated, without one it is created, and the
 * message follows the same choice.
 */
export const useSaveSuratMasuk = (id?: string) =>
  useWrite(
    (data: Payload<SuratMasuk>) => (id ? api.updateSuratMasuk(id, data) : api.createSuratMasuk(data)),
    ['surat-masuk'],
    { done: id ? 'Surat masuk berhasil diperbarui' : 'Surat masuk berhasil dicatat' },
  )

/**
 * Sends the status alone, so the other fields of a letter are not written back from an old copy.
 */
export const useSetSuratMasukStatus = () =>
  useWrite(
    ({ id, status }: Letter & { status: SuratMasukStatus }) => api.updateSuratMasuk(id, { status }),
    ['surat-masuk'],
    { done: 'Status surat diperbarui', failed: 'Gagal memperbarui status surat' },
  )

export const useDisposisi = (id: string) =>
  useWrite((data: Disposisi) => api.disposisiSuratMasuk(id, data), ['surat-masuk'], {
    done: 'Disposisi berhasil disimpan',
  })

export const useDeleteSuratMasuk = () =>
  useWrite(({ id }: Letter) => api.deleteSuratMasuk(id), ['surat-masuk'], {
    done: 'Surat masuk berhasil dihapus',
    failed: 'Gagal menghapus surat masuk',
  })

export const useSaveSuratKeluar = (id?: string) =>
  useWrite(
    (data: SuratKeluarInput) => (id ? api.updateSuratKeluar(id, data) : api.createSuratKeluar(data)),
    ['surat-keluar'],
    { done: id ? 'Surat keluar berhasil diperbarui' : 'Surat keluar berhasil dicatat' },
  )

/**
 * Submitting is an ordinary update of the status, after which `awaitsSignature` still holds, as it
 * did for a draft.
 */
export const useSubmitSuratKeluar = () =>
  useWrite(({ id }: Letter) => api.updateSuratKeluar(id, { status: 'MENUNGGU_TTD' }), ['surat-keluar'], {
    done: 'Surat diajukan untuk ditandatangani',
    failed: 'Gagal mengajukan surat',
  })

/** Decides on the letter as it was read, and on no other. */
export const useSignSuratKeluar = (id: string) =>
  useWrite(
    async ({ letter, ...signature }: Signature & { letter: SuratKeluarRecord }) => {
      // This has to come before the signature: a copy kept in the cache could be as old as the one
      // on the screen, and the comparison would prove nothing.
      const now = await readAnew(suratKeluarQueries.detail(id))
      // A letter that is gone stops here too. Status and category are not compared, so a change of
      // these alone does not block the decision.
      if (!now || !saysTheSame(now, letter)) throw new Failure('Surat ini baru saja diubah. Baca lagi isinya.')
      await api.signSuratKeluar(id, signature)
      return signature.status
    },
    ['surat-keluar'],
    {
      // The status comes from the return value above, since signing and refusing share this one
      // hook.
      done: (status) => (status === 'DIKIRIM' ? 'Surat berhasil ditandatangani' : 'Surat ditolak'),
      failed: 'Gagal menyimpan keputusan',
    },
  )

export const useDeleteSuratKeluar = () =>
  useWrite(({ id }: Letter) => api.deleteSuratKeluar(id), ['surat-keluar'], {
    done: 'Surat keluar berhasil dihapus',
    failed: 'Gagal menghapus surat keluar',
  })
