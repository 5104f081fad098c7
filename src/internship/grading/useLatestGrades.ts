import { cache } from '@/core/cache'
import { readLatest } from '@/core/live'
import { hubinQueries } from '@/internship/queries'
import { replacingQuestion } from '@/ui/data/sheet'
import { useConfirm } from '@/ui/dialog/Confirm'

import { overtaken, toGradeRow, type GradePeriod } from './rules'
import type { Edits, Typed } from './state'

/**
 * Reads the grades that are about to be written over, and asks before these changes replace what somebody else has filled
 * in meanwhile. Nothing is returned to a user who goes back.
 */
export function useLatestGrades(edits: Edits, filter: GradePeriod & { status: string }) {
  const confirm = useConfirm()

  async function read() {
    const placements = await readLatest(() => cache.fetchQuery({ ...hubinQueries.rekap(filter), staleTime: 0 }))
    return new Map(placements.map((one) => toGradeRow(one)).map((row) => [row.siswa_pkl_id, row]))
  }

  return async function readLatestGrades(changes: Typed) {
    const rows = await read()
    const theirs = Object.entries(changes).flatMap(([id, typing]) => {
      const now = rows.get(id)
      return now ? overtaken(now, typing) : []
    })
    if (theirs.length && !(await confirm(replacingQuestion(theirs)))) return undefined
    edits.send(changes)
    // The answer may have taken its time, and others have gone on.
    return theirs.length ? read() : rows
  }
}
