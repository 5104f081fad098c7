import { useMemo } from 'react'

import { strukturQueries } from '@/academic/organisation/queries'
import type { StrukturOrganisasi, StrukturTree } from '@/academic/organisation/rules'
import { tahunPelajaranQueries } from '@/academic/periods/queries'
import { signingDayIn } from '@/academic/periods/rules'
import { academicQueries } from '@/academic/queries'
import type { SchoolProfile } from '@/academic/rules'
import { useLiveQuery } from '@/core/live'
import { myTenantQuery, type Tenant } from '@/core/tenant'
import { signingCity, signingPlaceAndDate } from '@/print/pdf/headings'
import { useDocumentRead, type DocumentRead } from '@/print/preview/readiness'

import { findPrincipal } from './principal'
import { nipIn, overlaySigner, unitSigner, type SignerBlock } from './rules'

/** Whose signature is asked for, where a school has several of them. */
export type SignerChoice = { tahunPelajaranId?: string | null; kelasId?: string; jurusanId?: string }

type Office = { codes: string[]; title: string; isMeant?: (unit: StrukturOrganisasi, choice: SignerChoice) => boolean }

const offices = {
  kepsek: { codes: ['KEPALA_SEKOLAH'], title: 'Kepala Sekolah,' },
  wakasekKurikulum: { codes: ['KURIKULUM', 'WAKA_KURIKULUM'], title: 'Wakil Kepala Sekolah\nBidang Kurikulum,' },
  wakasekHubin: {
    codes: ['HUBIN', 'WAKA_HUBIN', 'HUMAS', 'WAKA_HUMAS'],
    title: 'Wakil Kepala Sekolah\nBidang Hubungan Industri,',
  },
  kaprog: {
    codes: ['KAPROG'],
    title: 'Ketua Program Keahlian,',
    isMeant: (unit, { jurusanId }) => !!jurusanId && unit.unit_id === jurusanId,
  },
  waliKelas: {
    codes: ['WALIKELAS'],
    title: 'Wali Kelas,',
    isMeant: (unit, { kelasId }) => !!kelasId && unit.kelas_id === kelasId,
  },
  ketuaKoperasi: { codes: ['KETUA_KOPERASI'], title: 'Ketua Koperasi,' },
  bendaharaKoperasi: { codes: ['BENDAHARA_KOPERASI'], title: 'Bendahara Koperasi,' },
} satisfies Record<string, Office>

export type OfficeName = keyof typeof offices
type CustomSigners = { [Name in OfficeName]?: SignerBlock | null }

function holderOf(tree: StrukturTree, { codes, isMeant }: Office, choice: SignerChoice) {
  const units = codes.flatMap((code) => tree[code] ?? [])
  // One head of programme signs for the whole school only if there is but one.
  const meant = isMeant ? units.filter((unit) => units.length === 1 || isMeant(unit, choice)) : units
  const holder = unitSigner(meant)
  return { name: holder?.name ?? '', nip: nipIn(holder?.details) }
}

type School = {
  tree: StrukturTree
  sekolah?: SchoolProfile | null
  tenantInfo?: Tenant | null
  isOtherYear?: boolean
}

/** The offices that sign documents, with the people who hold them in the chart's year. */
export function resolveSigners(school: School, choice: SignerChoice = {}, custom: CustomSigners = {}) {
  const signer = (name: OfficeName): SignerBlock => {
    const office: Office = offices[name]
    const { name: personName, nip } = name === 'kepsek' ? findPrincipal(school) : holderOf(school.tree, office, choice)
    return overlaySigner({ roleTitle: office.title, personName, nip, isAssigned: !!personName }, custom[name])
  }
  const names = Object.keys(offices) as OfficeName[]
  return Object.fromEntries(names.map((name) => [name, signer(name)])) as Record<OfficeName, SignerBlock>
}

/** For papers that only ever speak of the present, such as a receipt. */
export const signedToday = { tahunPelajaranId: null }

type Options = SignerChoice & { customSigners?: CustomSigners; enabled?: boolean }

/**
 * The standard signers of the school's and the cooperative's documents, and where and when they sign. A desk waits for
 * them. Each paper says whose year it is about: otherwise last year's would be signed by today's principal. While a page
 * looks up that year it has none yet, so the list of years is waited for as well.
 */
export function useDocumentSigners({
  customSigners,
  enabled = true,
  ...choice
}: Options & { tahunPelajaranId: string | null | undefined }) {
  const { tahunPelajaranId, kelasId, jurusanId } = choice
  const tree = useLiveQuery({ ...strukturQueries.holders(tahunPelajaranId ?? undefined), enabled })
  const tenant = useLiveQuery({ ...myTenantQuery(), enabled })
  const needsYears = enabled && tahunPelajaranId !== null
  const years = useLiveQuery({ ...tahunPelajaranQueries.whole(), enabled: needsYears })
  const year = years.data?.find(({ id }) => id === tahunPelajaranId)
  const isOtherYear = !!year && !year.is_active
  const sekolah = useLiveQuery({ ...academicQueries.sekolah(isOtherYear ? year.id : undefined), enabled })
  const signingDay = signingDayIn(year)
  useSignersRead(years, needsYears)
  useSignersRead(tree, enabled)
  useSignersRead(sekolah, enabled)
  useSignersRead(tenant, enabled)
  const signers = useMemo(
    () =>
      resolveSigners(
        { tree: tree.data ?? {}, sekolah: sekolah.data, tenantInfo: tenant.data, isOtherYear },
        { kelasId, jurusanId },
        customSigners,
      ),
    [tree.data, sekolah.data, tenant.data, isOtherYear, kelasId, jurusanId, customSigners],
  )
  return {
    ...signers,
    isOtherYear,
    city: signingCity(sekolah.data, tenant.data),
    signingDay,
    titimangsa: signingPlaceAndDate({ sekolah: sekolah.data, tenantInfo: tenant.data }, signingDay),
    isLoading: tree.isLoading || years.isLoading || sekolah.isLoading || tenant.isLoading,
  }
}

/** Holds a document back for a source of its signers. Without it, their names can still be written in by hand. */
export const useSignersRead = (read: DocumentRead, enabled = true) =>
  useDocumentRead('Penanda tangan', read, { isOptional: true, enabled })
