import { useQuery } from '@tanstack/react-query'
import { useMemo } from 'react'

import { academicQueries } from '@/academic/queries'
import type { SchoolProfile } from '@/academic/rules'
import { strukturQueries } from '@/academic/structure/queries'
import type { StrukturMember, StrukturOrganisasi, StrukturTree } from '@/academic/structure/rules'
import { signingCity, signingPlaceAndDate } from '@/print/pdf/headings'

import { overlaySigner, pickUnitHolder, type SignerBlock } from './rules'

/** Whose signature is asked for, where a school has several of them. */
export type SignerChoice = { tahunPelajaranId?: string; kelasId?: string; jurusanId?: string }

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

/** A member's line of details may hold the NIP, alone or after the word. */
export function nipIn(details: string | null | undefined) {
  const named = /\bNIP[\s:.]*(\d[\d\s]*)/i.exec(details ?? '')?.[1]
  const digits = (named ?? details ?? '').replace(/\D/g, '')
  return named || digits.length >= 8 ? digits : ''
}

const isPerson = ({ name }: StrukturMember) => !!name && name !== 'Unknown'

function holderOf(tree: StrukturTree, { codes, isMeant }: Office, choice: SignerChoice) {
  const units = codes.flatMap((code) => tree[code] ?? [])
  // One head of programme signs for the whole school only if there is but one.
  const meant = isMeant ? units.filter((unit) => units.length === 1 || isMeant(unit, choice)) : units
  return meant.map((unit) => pickUnitHolder(unit.members.filter(isPerson))).find(Boolean)
}

/** The offices that sign documents, with the people who hold them now. */
export function resolveSigners(
  tree: StrukturTree,
  sekolah: SchoolProfile | undefined,
  choice: SignerChoice = {},
  custom: CustomSigners = {},
) {
  const signer = (name: OfficeName): SignerBlock => {
    const office: Office = offices[name]
    const holder = holderOf(tree, office, choice)
    const recorded = name === 'kepsek' ? { name: sekolah?.kepala_sekolah, nip: sekolah?.nip_kepala } : undefined
    const personName = holder?.name || recorded?.name || ''
    // The organisation does not always know the number that the school's profile has.
    const isRecorded = !holder || holder.name === recorded?.name
    const nip = nipIn(holder?.details) || (isRecorded ? recorded?.nip : '')
    return overlaySigner({ roleTitle: office.title, personName, nip, isAssigned: !!personName }, custom[name])
  }
  const names = Object.keys(offices) as OfficeName[]
  return Object.fromEntries(names.map((name) => [name, signer(name)])) as Record<OfficeName, SignerBlock>
}

type Options = SignerChoice & { customSigners?: CustomSigners; enabled?: boolean }

/** The standard signers of the school's and the cooperative's documents, and where and when they sign. */
export function useDocumentSigners({ customSigners, enabled = true, ...choice }: Options = {}) {
  const { tahunPelajaranId, kelasId, jurusanId } = choice
  const tree = useQuery({ ...strukturQueries.tree(tahunPelajaranId), enabled })
  const sekolah = useQuery({ ...academicQueries.sekolah(), enabled })
  const signers = useMemo(
    () => resolveSigners(tree.data ?? {}, sekolah.data, { kelasId, jurusanId }, customSigners),
    [tree.data, sekolah.data, kelasId, jurusanId, customSigners],
  )
  return {
    ...signers,
    city: signingCity(sekolah.data),
    titimangsa: signingPlaceAndDate(sekolah.data),
    isLoading: tree.isLoading || sekolah.isLoading,
  }
}
