import { cache } from '@/core/cache'
import { readLatest } from '@/core/live'
import { toastWarning } from '@/core/toasts'
import { hubinQueries } from '@/internship/queries'
import { replacingQuestion } from '@/ui/data/sheet'
import { useConfirm } from '@/ui/dialog/Confirm'

import { overtaken, toGradeRow, type GradePeriod } from './rules'
import type { Edits, Typed } from './state'

/**
 * Reads the grades that are about to be written over, and asks before these changes replace what somebody else has filled
 * in meanwhile. Nothing is returned to a user who goes back. An intern whom the list has lost, as to another supervisor, is
 * named: the others' grades would be refused with this one's.
 */
export function useLatestGrades(edits: Edits, { tahun_pelajaran_id }: GradePeriod, shown: string) {
  const confirm = useConfirm()

  async function readOf(status: string) {
    const query = hubinQueries.rekap({ tahun_pelajaran_id, status })
    const placements = await readLatest(() => cache.fetchQuery({ ...query, staleTime: 0 }))
    return placements.map((one) => toGradeRow(one)).map((row) => [row.siswa_pkl_id, row] as const)
  }

  return async function readLatestGrades(changes: Typed) {
    async function read() {
      const rows = new Map(await readOf(shown))
      // Some were typed while the list showed another status.
      const isWhole = Object.keys(changes).every((id) => rows.has(id))
      return isWhole ? rows : new Map([...(await readOf('ALL')), ...rows])
    }
    const rows = await read()
    const theirs = Object.entries(changes).flatMap(([id, typing]) => {
      const now = rows.get(id)
      return now ? overtaken(now, typing) : []
    })
    if (theirs.length && !(await confirm(replacingQuestion(theirs)))) return undefined
    const lost = Object.entries(changes).filter(([id]) => !rows.has(id))
    if (lost.length) {
      const names = lost.map(([, { name }]) => name).join(', ')
      toastWarning(`Tidak disimpan, karena tidak ada lagi di daftar Anda: ${names}.`, { duration: 9000 })
    }
    edits.send(changes)
    // The answer may have taken its time, and others have gone on.
    return theirs.length ? read() : rows
  }
}
