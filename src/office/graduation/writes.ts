/*
 * Wraps the graduation calls as mutation hooks. Previewing is a plain mutation, as it files
 * nothing; the others go through `useWrite` with the kinds of data they affect, which are the
 * first elements of the keys in `queries`.
 */
import { useMutation } from '@tanstack/react-query'

import { useWrite } from '@/core/cache'

import { clearanceBastApi, dknApi } from './api'

export const usePreviewPengantar = () => useMutation({ mutationFn: dknApi.previewSuratPengantar })
export const useIssuePengantar = () => useWrite(dknApi.issueSuratPengantar, ['correspondence', 'surat-keluar'])

export const useUpdateClearance = () =>
  useWrite(
    clearanceBastApi.updateClearance,
    ['correspondence-bast-ijazah', 'preview-bebas-administrasi', 'surat-keluar'],
    { done: 'Status pos verifikasi diperbarui!', failed: 'Gagal memperbarui status pos' },
  )

export const useIssueBast = () =>
  useWrite(clearanceBastApi.issueBast, ['correspondence-bast-ijazah', 'surat-keluar'], {
    done: 'Serah terima ijazah tercatat di buku ekspedisi',
    failed: 'Gagal mencatat serah terima ijazah',
  })
