/*
 * Turns the member list into rows, head counts and column sums, so that the PDF and the
 * spreadsheet show the same figures. Both spread `person`, `amounts` and `joined` in that order
 * under their own column heads, so a change of order here must be made there too.
 */
import { formatCoopDocDate } from '@/cooperative/rules'
import { getTimezoneLabel, inSchoolZone } from '@/core/time'

import { isActiveMember, memberClassification, payoutOf, type CoopMember } from './rules'

/** What the PDF and the spreadsheet of all members have in common. Amounts are principal, compulsory, voluntary, other kinds, total. */
export function recapOf(members: CoopMember[]) {
  const rows = members.map((member, place) => {
    const { pokok, wajib, sukarela, other, total } = payoutOf(member)
    return {
      person: [
        place + 1,
        member.memberNo,
        member.name,
        memberClassification(member),
        isActiveMember(member) ? 'AKTIF' : 'NONAKTIF',
      ],
      amounts: [pokok, wajib, sukarela, other, total],
      joined: formatCoopDocDate(member.createdAt),
    }
  })
  // Whoever is not `ACTIVE` falls into the inactive count, a `PENDING` registrant included, so the
  // two counts add up to the total.
  const active = members.filter(isActiveMember).length
  const counts = {
    'Total Anggota': members.length,
    'Anggota Aktif': active,
    'Anggota Nonaktif': members.length - active,
  }
  return {
    rows,
    counts: Object.entries(counts).map(([label, count]) => [label, `${count} Orang`] as const),
    sums: [0, 1, 2, 3, 4].map((kind) => rows.reduce((sum, { amounts }) => sum + amounts[kind]!, 0)),
  }
}

const stamp = { day: 'numeric', month: 'long', year: 'numeric', hour: '2-digit', minute: '2-digit' } as const

export const printedAt = () => `Dicetak Pada: ${inSchoolZone(stamp).format(new Date())} ${getTimezoneLabel()}`
