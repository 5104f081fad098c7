/*
 * Measures keys typed into one row of a matrix of 36 students against a matrix of one. The marks
 * live in the wrapper's state, and a getter on each student notes which rows were read, for
 * typingInOneRow to judge.
 */
import { useCallback, useState } from 'react'

import { BackfillMatrix, type OnSet } from '@/attendance/sheet-import/BackfillMatrix'
import { planSessions, setStatus, type MarksById, type StagingClassStudent } from '@/attendance/sheet-import/rules'
import { daysOfMonth } from '@/core/days'

import { painted, show, typingInOneRow } from './harness/browser.ts'
import type { Benchmark } from './harness/measure.ts'

const sessions = planSessions(daysOfMonth('2026-08').slice(0, 25), 'ALL_SIKLUS')

function Matrix({ students }: { students: StagingClassStudent[] }) {
  const [marks, setMarks] = useState<MarksById>({})
  // The updater receives the earlier marks, so the dependency list can stay empty and onSet keeps
  // one identity across renders. The spread reads nis as well, but only that of the student being
  // marked.
  const onSet: OnSet = useCallback(
    (student, ...set) => setMarks((before) => setStatus(before, { ...student, nama_kelas: '' }, ...set)),
    [],
  )
  return <BackfillMatrix {...{ students, sessions, marks, onSet }} />
}

const typeInto = (length: number) => async () => {
  const drawn = new Set<number>()
  const students = Array.from({ length }, (_, n) => ({
    siswa_id: `s${n}`,
    nama_siswa: `Siswa ${n}`,
    get nis() {
      drawn.add(n)
      return ''
    },
  }))
  const stage = await show(<Matrix students={students} />)
  stage.querySelector<HTMLElement>('[data-cell]')!.focus()
  await painted()
  return typingInOneRow(drawn, ['a', 's'])
}

export default {
  title: 'A key in the backfill matrix of 36 by 50, which redraws one row',
  goal: 3,
  against: 'a matrix of one row',
  slowdown: 4,
  runs: 15,
  ours: typeInto(36),
  reference: typeInto(1),
} satisfies Benchmark
