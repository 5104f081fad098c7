/*
 * Collects what printed papers say of the school. `readSchoolForPrint` takes the tenant from the
 * session and runs `schoolForPrintQuery`, which calls `readSchool`. That reads four sources side
 * by side and then the logos, whose addresses come from the first two.
 */
import { queryOptions, type FetchQueryOptions, type QueryKey } from '@tanstack/react-query'

import { strukturQueries } from '@/academic/organisation/queries'
import { academicQueries } from '@/academic/queries'
import { cache } from '@/core/cache'
import { logger } from '@/core/logger'
import { useAuthStore } from '@/core/session'
import { tenantApi } from '@/core/tenant'
import { resolveLetterhead } from '@/print/letterhead/rules'
import { logoQuery } from '@/print/letterhead/usePrintHeaderData'

import { getPrepChecklist } from './api'
import type { GenerationRequest } from './rules'

export const checklistQuery = () =>
  queryOptions({ queryKey: ['prep-checklist'], queryFn: async () => (await getPrepChecklist()).data })

const tenantQuery = (id: string) =>
  queryOptions({
    queryKey: ['my-tenant', id],
    meta: { shows: ['sekolah'] },
    queryFn: async () => (await tenantApi.getTenantById(id)).data,
  })

type School = Pick<
  GenerationRequest,
  'sekolah' | 'tenantInfo' | 'strukturList' | 'checklistData' | 'logoDaerahBase64' | 'logoSekolahBase64' | 'missing'
>

/** What every document says of the school. What can't be read is named instead, so that nobody signs a gap unseen. */
async function readSchool(tenantId: string | undefined): Promise<School> {
  const missing: string[] = []
  // The returned promise resolves to null on failure instead of rejecting, so one unreadable
  // source does not bring down the `Promise.all` below. `staleTime: 0` makes `fetchQuery` ask
  // again even where the cache has a copy.
  const read = <Data, Key extends QueryKey>(
    name: string,
    query: FetchQueryOptions<Data, Error, Data, Key>,
  ): Promise<Data | null> =>
    cache.fetchQuery({ ...query, staleTime: 0 }).catch((error: unknown) => {
      logger.error(`Failed to load ${name}:`, error)
      missing.push(name)
      return null
    })

  const [sekolah, tenantInfo, strukturList, checklistData] = await Promise.all([
    read('profil sekolah', academicQueries.sekolah()),
    tenantId ? read('pengaturan kop surat', tenantQuery(tenantId)) : null,
    read('struktur organisasi', strukturQueries.units()),
    read('tahun pelajaran aktif', checklistQuery()),
  ])
  // Has to wait for both the tenant and the school record, since the letterhead is worked out from
  // the two together.
  const letterhead = resolveLetterhead({ tenant: tenantInfo, sekolah })
  // The results keep the order of the addresses, regional logo first, and the names on the left
  // rely on it. A missing address gives null without a request.
  const [logoDaerahBase64, logoSekolahBase64] = await Promise.all(
    [letterhead.logo_daerah_url, letterhead.logo_url].map(async (logo) =>
      logo ? cache.fetchQuery(logoQuery(logo)) : null,
    ),
  )
  return {
    sekolah,
    // Only the timetable knows the form of its lesson hours.
    tenantInfo: tenantInfo as School['tenantInfo'],
    strukturList: strukturList ?? [],
    checklistData,
    logoDaerahBase64,
    logoSekolahBase64,
    missing,
  }
}

/** Read anew for every paper, so that none leaves in the name of a principal who has left. */
export const schoolForPrintQuery = (tenantId: string | undefined) =>
  queryOptions({
    queryKey: ['print-centre', tenantId],
    // The tenant id is part of the key, so one school's data is not handed out for another.
    queryFn: () => readSchool(tenantId),
    meta: { shows: ['sekolah', 'struktur', 'guru', 'semester'] },
    staleTime: 0,
  })

/**
 * Reads the session at the moment of the call, without a hook, so it also works outside
 * components. Calls that overlap for the same tenant share one running fetch.
 */
export const readSchoolForPrint = () => cache.fetchQuery(schoolForPrintQuery(useAuthStore.getState().user?.tenant_id))
