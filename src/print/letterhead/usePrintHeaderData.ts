/*
 * Gathers the school's letterhead from the login, the tenant record and the school profile, with
 * the caller's overrides ahead of them. The resolved logo addresses then feed two further queries
 * that convert the pictures, so a change in a source carries through to them.
 */
import { queryOptions, skipToken, useQuery } from '@tanstack/react-query'
import { useMemo } from 'react'

import { academicQueries } from '@/academic/queries'
import { useLiveQuery } from '@/core/live'
import { resolveMediaUrl } from '@/core/request'
import { useAuthStore } from '@/core/session'
import { myTenantQuery } from '@/core/tenant'
import { toEmbeddableImageDataUrl } from '@/print/capture/images'
import { useDocumentRead } from '@/print/preview/readiness'

import { resolveLetterhead, type LetterheadRecord } from './rules'

/** The letterhead of the signed-in user's school, with both logos as data that documents can hold. A desk waits for it. */
export function usePrintHeaderData(overrides?: LetterheadRecord) {
  const session = useAuthStore(({ user }) => user?.tenant)
  const tenant = useLiveQuery(myTenantQuery())
  const sekolah = useLiveQuery(academicQueries.sekolah())
  useDocumentRead('Kop surat', tenant, { isOptional: true })
  useDocumentRead('Kop surat', sekolah, { isOptional: true })
  const rawTenant = tenant.data ?? null
  // Overrides are compared by identity: an object built anew on each render resolves the
  // letterhead each time.
  const tenantInfo = useMemo(
    () => resolveLetterhead({ overrides, tenant: rawTenant, sekolah: sekolah.data, session }),
    [overrides, rawTenant, sekolah.data, session],
  )
  // One successful read is enough to avoid isError, while isLoading holds as long as either is
  // loading.
  return {
    tenantInfo,
    logoDaerahBase64: useEmbedded(tenantInfo.logo_daerah_url),
    logoSekolahBase64: useEmbedded(tenantInfo.logo_url),
    isLoading: tenant.isLoading || sekolah.isLoading,
    isError: tenant.isError && sekolah.isError,
    rawTenant,
    rawSekolah: sekolah.data ?? null,
    // Settles even if one read fails, so the other's result still counts.
    refetch: () => Promise.allSettled([tenant.refetch(), sekolah.refetch()]),
  }
}

/** Converted once for all the letterheads that show it. */
export const logoQuery = (logo: string | null) => {
  // The resolved address is the key, so logos that resolve alike share one conversion for ten
  // minutes. Without an address, skipToken keeps the query from running.
  const address = resolveMediaUrl(logo)
  return queryOptions({
    queryKey: ['print-logo', address],
    queryFn: address ? () => toEmbeddableImageDataUrl(address) : skipToken,
    staleTime: 600_000,
  })
}

/**
 * Gives null until the conversion succeeds, so callers can use the plain address meanwhile.
 */
function useEmbedded(logo: string | null) {
  const picture = useQuery(logoQuery(logo))
  useDocumentRead('Logo', picture, { isOptional: true })
  return picture.data ?? null
}
