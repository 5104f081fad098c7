/*
 * Describes how previews and the history are read and cached. Both keys begin with
 * 'surat-keterangan', the name that the issuing write also gives, and carry their whole request or
 * filter.
 */
import { keepPreviousData, queryOptions } from '@tanstack/react-query'

import { suratKeteranganApi } from './api'
import type { CertificateFilter, SuratKeteranganRequest } from './rules'

export const suratKeteranganQueryKeys = {
  all: ['surat-keterangan'] as const,
  preview: (request: SuratKeteranganRequest) => ['surat-keterangan', 'preview', request] as const,
  history: (filter: CertificateFilter) => ['surat-keterangan', 'history', filter] as const,
}

export const certificateQueries = {
  preview: (request: SuratKeteranganRequest) =>
    queryOptions({
      queryKey: suratKeteranganQueryKeys.preview(request),
      // Unwraps the answer, so that readers get the letter itself. While another request loads,
      // the former letter stays as a placeholder.
      queryFn: async () => (await suratKeteranganApi.preview(request)).data,
      placeholderData: keepPreviousData,
      gcTime: 0, // a kept preview would show a number that has been issued since
    }),
  history: (filter: CertificateFilter) =>
    queryOptions({
      queryKey: suratKeteranganQueryKeys.history(filter),
      queryFn: () => suratKeteranganApi.getHistory(filter),
      placeholderData: keepPreviousData,
      meta: { shows: ['surat-keluar'] }, // whose letter is signed or deleted there
    }),
}
