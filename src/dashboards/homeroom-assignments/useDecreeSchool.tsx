/*
 * Gathers the school's side of a homeroom decree into one hook: the data for its text, the
 * template, and the letterhead as HTML in two forms. Five reads feed it, and the tenant record has
 * to arrive before the logos can be asked for, since their addresses come out of the resolved
 * letterhead. Loading and failure are reported for those five reads alone, so a slow logo holds
 * nothing up.
 */
import { useQuery } from '@tanstack/react-query'

import { strukturQueries } from '@/academic/organisation/queries'
import { tahunPelajaranQueries } from '@/academic/periods/queries'
import type { TahunPelajaran } from '@/academic/periods/rules'
import { academicQueries } from '@/academic/queries'
import { useAuthStore } from '@/core/session'
import { getTenantToday } from '@/core/time'
import { loadLetterheadBlocks } from '@/curriculum/editor/embeds'
import { resolveLetterhead } from '@/print/letterhead/rules'
import { townOf } from '@/print/letterhead/town'
import { logoQuery } from '@/print/letterhead/usePrintHeaderData'
import { findPrincipal } from '@/print/signers/principal'
import { schoolRecordQuery } from '@/schedule/queries'
import { FailedRead } from '@/ui/feedback/FailedRead'

import { resolveSkTemplate, type DecreeSchool } from './rules'

/**
 * What every decree takes from the school, with the principal of the year that it is for. After a failed read they can
 * still be made, and `failures` says so.
 */
export function useDecreeSchool(ofYear?: Pick<TahunPelajaran, 'id' | 'is_active'>) {
  const tenantId = useAuthStore(({ user }) => user?.tenant_id)
  // Only an explicit false makes it another year. Without a year, or with the active one, the
  // profile is read without a year id and the tree isn't read at all.
  const isOtherYear = ofYear?.is_active === false
  const profile = useQuery(academicQueries.sekolah(isOtherYear ? ofYear.id : undefined))
  const tree = useQuery({ ...strukturQueries.holders(ofYear?.id), enabled: isOtherYear })
  const tenant = useQuery(schoolRecordQuery(tenantId))
  const year = useQuery(tahunPelajaranQueries.active())
  // The editor's code is imported only when this query runs, and what the cache then holds is the
  // builder function itself, not HTML. Until it is there, both letterheads are empty strings.
  const blocks = useQuery({
    queryKey: ['print-logo', 'letterhead-blocks'],
    queryFn: async () => (await loadLetterheadBlocks()).buildSharedKopHtml,
  })

  const info = tenant.data && resolveLetterhead({ tenant: tenant.data, sekolah: profile.data })
  const logoDaerah = useQuery(logoQuery(info?.logo_daerah_url ?? null))
  const logo = useQuery(logoQuery(info?.logo_url ?? null))
  // A logo that hasn't been read keeps its address, so each logo falls back separately.
  const embedded = info && {
    ...info,
    logo_daerah_url: logoDaerah.data ?? info.logo_daerah_url,
    logo_url: logo.data ?? info.logo_url,
  }

  const school: DecreeSchool = {
    profile: profile.data,
    tenant: tenant.data,
    town: townOf(profile.data, tenant.data),
    principal: findPrincipal({ sekolah: profile.data, tenantInfo: tenant.data, tree: tree.data, isOtherYear }),
    activeYear: year.data?.tahun,
    today: getTenantToday(),
  }
  return {
    school,
    template: resolveSkTemplate(profile.data),
    letterhead: blocks.data?.(info) ?? '',
    /** With its logos inside, for files that are opened away from the school. */
    portableLetterhead: blocks.data?.(embedded) ?? '',
    isLoading: [profile, tree, tenant, year, blocks].some(({ isLoading }) => isLoading),
    failures: (
      <>
        <FailedRead query={profile} name="Profil dan template SK sekolah" />
        <FailedRead query={tree} name="Struktur organisasi" />
        <FailedRead query={tenant.isError ? tenant : blocks} name="Kop surat" />
        <FailedRead query={year} name="Tahun pelajaran aktif" />
      </>
    ),
  }
}
