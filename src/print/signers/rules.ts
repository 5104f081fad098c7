import type { StrukturOrganisasi } from '@/academic/organisation/rules'
import { ownNip } from '@/core/format'

/** Who signs a document, in one column. */
export type SignerBlock = {
  /** May hold line breaks. */
  roleTitle?: string
  /** Or a line of dots, for a name to be filled in by hand. */
  personName?: string
  /** A NIP with or without its prefix, or another number with its own: "No. Anggota: 12". */
  nip?: string | null
  isAssigned?: boolean
  signatureImage?: string | null
  /** Above the title, such as "Mengetahui,". */
  headerPrefix?: string
  /** Place and date, on one column only. */
  topDate?: string
}

export type SignatureLayout =
  | 'single_kepsek'
  | 'dual_unit_kepsek'
  | 'dual_walas_kepsek'
  | 'dual_custom'
  | 'triangle_2tier'
  | 'tri_party_coop'
  | 'tri_party_row'

/** The bare number. Callers hand it over with "NIP.", without it, or as the text "null". */
export function cleanSignerNip(value: string | number | null | undefined): string {
  const text = String(value ?? '')
    .trim()
    .replace(/^NIP(?![a-z/])[\s.:]*/i, '')
    .trim()
  return /^(-|null|undefined)$/i.test(text) ? '' : ownNip(text)
}

/** The last line under a signature. Member and student numbers bring their own prefix. */
export function signerNumber(value: string | number | null | undefined): string {
  const number = cleanSignerNip(value)
  return !number || /^\p{L}/u.test(number) ? number : `NIP. ${number}`
}

export type UnitHolder = { is_leader?: boolean | null; is_active?: boolean | null; assignment_flag?: string | null }

/** Who signs for an organisation unit: its leader, whoever carries the wanted duty, or anyone at work there. */
export function pickUnitHolder<Holder extends UnitHolder>(
  holders: Holder[] | null | undefined,
  assignment?: string,
): Holder | undefined {
  const active = (holders ?? []).filter((holder) => holder.is_active !== false)
  return (
    active.find((holder) => holder.is_leader) ??
    active.find((holder) => !!assignment && holder.assignment_flag === assignment) ??
    active[0] ??
    holders?.[0]
  )
}

/** Who signs for the first of these posts of the chart that somebody holds. */
export const unitSigner = (units: StrukturOrganisasi[]) =>
  units.map(({ members }) => pickUnitHolder(members.filter(({ name }) => name && name !== 'Unknown'))).find(Boolean)

export { nipIn } from '@/academic/organisation/rules'

/**
 * Lays what a document says over a signer; where it has nothing to say, the signer stays. Another person does not sign
 * with the first one's number or signature.
 */
export function overlaySigner(signer: SignerBlock, over?: SignerBlock | null): SignerBlock {
  const given = Object.fromEntries(Object.entries(over ?? {}).filter(([, value]) => (value ?? '') !== ''))
  const isOther = !!over?.personName && over.personName !== signer.personName
  return { ...signer, ...(isOther && { nip: '', signatureImage: '', isAssigned: true }), ...given }
}
