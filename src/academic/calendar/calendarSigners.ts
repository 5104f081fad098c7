/*
 * Finds the names, numbers and town under the printed calendar. The principal comes from the
 * shared search, the head of curriculum from the organisation chart, then the units, then the
 * deputy. Whatever is not found gets a neutral text, so every field is filled.
 */
import type { StrukturTree, StrukturUnit } from '@/academic/organisation/rules'
import type { SchoolProfile } from '@/academic/rules'
import type { SessionUser } from '@/core/session'
import { signingCity } from '@/print/pdf/headings'
import { findPrincipal } from '@/print/signers/principal'
import { cleanSignerNip, nipIn, pickUnitHolder, unitSigner } from '@/print/signers/rules'

type Person = { name: string; nip: string }

type Sources = {
  tree?: StrukturTree
  units?: StrukturUnit[]
  sekolah?: SchoolProfile
  tenant?: { kabupaten?: unknown; address?: string }
  /** The calendar is not that of the active year. */
  isOtherYear?: boolean
  /** Signs for the curriculum where nobody is known to lead it. */
  deputy?: Pick<SessionUser, 'full_name' | 'name' | 'nip' | 'Guru' | 'guru_profile'> | null
}

/** Who signs the calendar, and where. */
export function resolveCalendarSigners({ tree = {}, units = [], sekolah, tenant, isOtherYear, deputy }: Sources) {
  const member = (codes: string[]): Person | undefined => {
    const holder = unitSigner(codes.flatMap((code) => tree[code] ?? []))
    return holder && { name: holder.name, nip: nipIn(holder.details) }
  }
  // Looks at the first matching unit alone, and finds nobody if its holder has no teacher's
  // record.
  const holder = (isMeant: (unit: StrukturUnit) => boolean): Person | undefined => {
    const guru = pickUnitHolder(units.find(isMeant)?.organizationalAssigns)?.User?.Guru
    return guru ? { name: guru.nama_guru, nip: guru.nip ?? '' } : undefined
  }
  const has =
    (...codes: string[]) =>
    (unit: StrukturUnit) =>
      codes.includes(unit.kode.toUpperCase())

  const head = findPrincipal({ sekolah, tenantInfo: tenant, tree, strukturList: units, isOtherYear })
  // Each source is asked when the one before names nobody. A person found without a number keeps
  // '-' and does not borrow the next one's.
  const curriculum =
    member(['KURIKULUM', 'WAKA_KURIKULUM']) ??
    holder((unit) => has('KURIKULUM', 'WAKA_KURIKULUM')(unit) || unit.nama.toUpperCase().includes('KURIKULUM')) ??
    (deputy && { name: deputy.full_name || deputy.name, nip: deputy.nip || (deputy.Guru ?? deputy.guru_profile)?.nip })

  // Uses || so that an empty name or number also gives way to the text.
  return {
    kepsekNama: head.name || 'Kepala Sekolah',
    kepsekNip: head.nip || '-',
    kurikulumNama: curriculum?.name || 'Wakasek Bidang Kurikulum',
    kurikulumNip: cleanSignerNip(curriculum?.nip) || '-',
    kota: signingCity(sekolah, tenant),
  }
}

export type CalendarSigners = ReturnType<typeof resolveCalendarSigners>
