import type { Match, Records } from '../engine/store.ts'

/** What the finalised meetings of a year or a semester have decided about a student. The last word counts. */
export const verdictOf = (
  records: Pick<Records, 'get' | 'find'>,
  siswa_id: string,
  period: Match<'academic/pleno/sessions'>,
) =>
  records
    .find('academic/pleno/sessions', { ...period, status: 'FINALIZED' })
    .flatMap(({ id }) => records.get('pleno/candidates', `${id}:${siswa_id}`)?.decision ?? [])
    .at(-1)

/** Whom these finalised meetings have judged and then left without a decision. */
export function undecidedOf(records: Pick<Records, 'get' | 'find'>, period: Match<'academic/pleno/sessions'>) {
  const judged = new Map(
    records
      .find('academic/pleno/sessions', { ...period, status: 'FINALIZED' })
      .flatMap(({ id }) => records.find('pleno/candidates', { session_id: id }))
      .map((one) => [one.siswa_id, one]),
  )
  return [...judged.values()].filter(({ siswa_id }) => !verdictOf(records, siswa_id, period))
}
