import type { StrukturTree } from '@/academic/organisation/rules'
import { withUsualNames } from '@/academic/rules'

import { cleanSignerNip, nipIn, pickUnitHolder, unitSigner, type UnitHolder } from './rules'

type Text = string | null | undefined
type Assign = UnitHolder & { User?: { Guru?: { nama_guru?: Text; nip?: Text } | null } | null }

type Person = { name: string; nip: string }

type Sources = {
  /** The school's profile. */
  sekolah?: object | null
  /** The school's record on the platform. */
  tenantInfo?: object | null
  /** The organisation chart, in whichever of its two forms the caller has. */
  tree?: StrukturTree
  strukturList?: { kode?: Text; organizationalAssigns?: Assign[] | null }[] | null
  /** The profile names the principal of today: in another year whom its chart names comes first. */
  isOtherYear?: boolean
}

/**
 * Who signs for the school: whom its profile names, else its record, else its chart. Empty texts for what nobody knows.
 * A later source may supply the NIP, but never that of another person.
 */
export function findPrincipal({ sekolah, tenantInfo, tree, strukturList, isOtherYear }: Sources): Person {
  const member = unitSigner(tree?.KEPALA_SEKOLAH ?? [])
  const ofYear = isOtherYear && !member?.goes_on ? person(member?.name, nipIn(member?.details)) : undefined
  if (ofYear?.name) return ofYear
  const unit = strukturList?.find(({ kode }) => /^(KEPALA_SEKOLAH|KEPSEK)$/i.test(kode ?? ''))
  const guru = pickUnitHolder(unit?.organizationalAssigns)?.User?.Guru
  const candidates = [
    ...[sekolah, tenantInfo].map((school) => {
      const { kepala_sekolah, nip_kepala } = withUsualNames(school ?? {})
      return person(kepala_sekolah, nip_kepala)
    }),
    person(member?.name, nipIn(member?.details)),
    person(guru?.nama_guru, guru?.nip),
  ]
  const name = candidates.find((one) => one.name)?.name ?? ''
  const numbered = candidates.find((one) => one.nip && (!one.name || withoutTitles(one.name) === withoutTitles(name)))
  return { name, nip: numbered?.nip ?? '' }
}

const person = (name: Text, nip: Text): Person => ({
  name: name?.trim().replace(/^-$/, '') ?? '',
  nip: cleanSignerNip(nip),
})

/** "Dr. H. Bambang Sutrisno, M.Pd." and "BAMBANG SUTRISNO" are one person. */
const withoutTitles = (name: string) =>
  name
    .toLowerCase()
    .replace(/,.*|\p{L}+\./gu, '')
    .replace(/\P{L}/gu, '')
