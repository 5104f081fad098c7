import type { DataTag, QueryKey } from '@tanstack/react-query'

import { jurusanQueries } from '@/academic/majors/queries'
import { strukturQueries } from '@/academic/organisation/queries'
import { tahunPelajaranQueries } from '@/academic/periods/queries'
import { academicQueries } from '@/academic/queries'
import type { SchoolProfile } from '@/academic/rules'
import { cache } from '@/core/cache'
import { orNone, resolveMediaUrl } from '@/core/request'
import { useAuthStore } from '@/core/session'
import { myTenantQuery, tenantApi, type Tenant } from '@/core/tenant'
import { raporQueries } from '@/grades/queries'
import type { RaporYearSettings } from '@/grades/rules'
import { toEmbeddableImageDataUrl } from '@/print/capture/images'
import { DEFAULT_PROVINCE_LOGO_DATA_URL } from '@/print/letterhead/emblem'
import { signingCity } from '@/print/pdf/headings'
import { findPrincipal } from '@/print/signers/principal'

import type { JobPeriod, RaporSchool } from './rules'

export const periodIds = ({ tahunPelajaranId, semesterId }: JobPeriod) => ({
  tahun_pelajaran_id: tahunPelajaranId,
  semester_id: semesterId,
})

export const isPeriod = (period: Partial<JobPeriod>): period is JobPeriod =>
  !!period.tahunPelajaranId && !!period.semesterId

export const nothing = () => null

type SchoolRecords = RaporSchool & { profile: SchoolProfile; tenant: Partial<Tenant> }

/** Read anew. Where a busy server fails twice, what the screens have read before stands in. */
const latest = <Read>(query: { queryKey: DataTag<QueryKey, Read, Error> }): Promise<Read | null> =>
  cache.fetchQuery<Read>({ ...query, staleTime: 0 }).catch(() => cache.getQueryData<Read>(query.queryKey) ?? null)

/** Where the settings of a year that is over name nobody, its chart tells who signed. */
async function chartOf({ tahunPelajaranId }: JobPeriod, settings: RaporYearSettings | null) {
  if (settings?.is_active || settings?.kepsek_nama) return undefined
  const years = await latest(tahunPelajaranQueries.whole())
  const isOther = years?.some(({ id, is_active }) => id === tahunPelajaranId && !is_active)
  return (isOther && (await latest(strukturQueries.holders(tahunPelajaranId)))) || undefined
}

/**
 * Each source of the school's facts may fail: the others stand in, and names can be written in by hand. Nothing stands in
 * for the majors: who has a fourth year before him would be told that he has graduated.
 */
export async function readSchool(period: Partial<JobPeriod> = {}): Promise<SchoolRecords> {
  const [read, header, settings, majors] = await Promise.all([
    latest(academicQueries.sekolah()),
    latest(myTenantQuery()),
    isPeriod(period) ? latest(raporQueries.settings(periodIds(period))) : null,
    isPeriod(period) ? cache.fetchQuery({ ...jurusanQueries.whole(), staleTime: 300_000 }).catch(orNone) : [],
  ])
  const profile = read ?? {}
  const tenant = { ...useAuthStore.getState().user?.tenant, ...header } as Partial<Tenant>
  const tree = isPeriod(period) ? await chartOf(period, settings) : undefined
  const { name, nip } = findPrincipal({ sekolah: profile, tenantInfo: tenant, tree, isOtherYear: !!tree })
  return {
    profile,
    tenant,
    settings,
    majors,
    nama: profile.nama || tenant.name || '',
    alamat: profile.alamat || tenant.address || '',
    kota: signingCity(profile, tenant),
    jenjang: profile.jenjang || tenant.jenjang || 'SMK',
    durasi_smk: tenant.durasi_smk,
    principal: { nama: name, nip },
  }
}

export const embed = (address: unknown) =>
  toEmbeddableImageDataUrl(typeof address === 'string' ? resolveMediaUrl(address) : null)

/** The regional emblem and the school's logo, which may stand only in the school's whole record. */
export async function readLogos({ profile, tenant: header }: SchoolRecords) {
  const id = useAuthStore.getState().user?.tenant_id
  const isBare = !header.logo_url && !header.logo_daerah_url
  const whole = isBare && id ? await tenantApi.getTenantById(id).catch(nothing) : null
  const tenant = { ...header, ...whole?.data }
  const [emblem, logo] = await Promise.all([
    embed(tenant.logo_daerah_url || profile.logo_daerah_url || profile.logo_daerah || DEFAULT_PROVINCE_LOGO_DATA_URL),
    embed(tenant.logo_url || profile.logo_url),
  ])
  return { emblem, logo }
}
