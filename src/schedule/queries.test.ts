/*
 * Checks that the lessons of a closed class drop out of the current timetable, while they stay
 * readable for that class itself and in semesters that are not active.
 */
import { answerOnce, signIn } from '@tests/app'
import { expect, test } from 'vitest'

import { semesterQueries } from '@/academic/periods/queries'
import { cache } from '@/core/cache'
import { guruMapelQueries } from '@/teachers/assignments/queries'

import { jadwalQueries, stillTaught } from './queries'

test('a class that was closed within the semester keeps its lessons, but no teacher still has them', async () => {
  await signIn('kurikulum@sekolah.test')
  const closed = { id: 'x-akl-2', nama_kelas: 'X AKL 2', tingkat: 10, is_active: false }
  answerOnce('get', '/academic/kelas', { body: { success: true, data: [closed] } })
  const classesIn = async (filter: object) =>
    new Set((await cache.fetchQuery(jadwalQueries.list(filter))).map(({ kelas_id }) => kelas_id))
  const all = await classesIn({})
  expect([all.has('x-akl-1'), all.has('x-akl-2')]).toEqual([true, false])
  // Lessons and teacher assignments must name the same classes, so both reads have to leave out
  // the closed one.
  const expected = await cache.fetchQuery(guruMapelQueries.taught({}))
  expect(new Set(expected.map(({ kelas_id }) => kelas_id))).toEqual(all)
  // A filter on one class skips `stillTaught`, so the closed class still gets its rows.
  expect(await classesIn({ kelas_id: 'x-akl-2' })).toEqual(new Set(['x-akl-2']))

  const semesters = await cache.fetchQuery(semesterQueries.whole())
  // One row per semester shows the split: that of an active semester goes, the others remain.
  const rows = semesters.map(({ id }) => ({ kelas_id: 'x-akl-2', semester_id: id }))
  const kept = semesters.filter(({ is_active }) => !is_active).map(({ id }) => id)
  expect(kept.length).toBeGreaterThan(0)
  expect((await stillTaught(Promise.resolve(rows))).map(({ semester_id }) => semester_id)).toEqual(kept)
})
