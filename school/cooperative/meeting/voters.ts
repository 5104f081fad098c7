// Who has voted is known only as a keyed hash, which can be tested for one member and names nobody.
import { createHmac } from 'node:crypto'

import type { Reader } from '../ledger.ts'

/** Each vote has a key of its own, so a member's marks have nothing in common. */
export function voterMark(records: Reader, voteId: string, memberId: string) {
  const key = records.get('cooperative/rat-vote-key', voteId)?.key
  return key && createHmac('sha256', key).update(memberId).digest('hex')
}

export const hasVoted = (records: Reader, voteId: string, memberId?: string) =>
  !!memberId && !!records.get('cooperative/rat-voter', voterMark(records, voteId, memberId))
