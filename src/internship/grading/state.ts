import { useMemo, useState } from 'react'
import { z } from 'zod'
import { createStore, useStore } from 'zustand'

import { changed, TYPED_SCORES, unsent, withEdit, type GradeEdit, type NilaiPkl, type PklGradingScheme } from './rules'

export const pklScoreSchema = z.number().min(0).max(100).nullable()

export const isWrongScore = (score: number | null | undefined) =>
  score !== undefined && !pklScoreSchema.safeParse(score).success

/** With the student's name, for the row may leave the list. */
type Typed = Record<string, { name: string; edit: GradeEdit }>

function createEdits() {
  const store = createStore<Typed>(() => ({}))
  const replace = (next: [id: string, name: string, edit: GradeEdit | undefined][]) => {
    const typed = { ...store.getState() }
    for (const [id, name, edit] of next) {
      if (edit) typed[id] = { name, edit }
      else delete typed[id]
    }
    store.setState(typed, true)
  }
  const of = (id: string) => store.getState()[id]?.edit
  return {
    store,
    of,
    /** `rows` are as they were read. */
    set: (rows: NilaiPkl[], change: (row: NilaiPkl) => GradeEdit) =>
      replace(rows.map((row) => [row.siswa_pkl_id, row.nama_siswa, changed(row, of(row.siswa_pkl_id), change(row))])),
    /** Forgets what has been saved, but not what was typed into the same field meanwhile. */
    settle: (sent: Typed) =>
      replace(Object.entries(sent).map(([id, { name, edit }]) => [id, name, unsent(of(id), edit)])),
    discard: () => store.setState({}, true),
  }
}

export type Edits = ReturnType<typeof createEdits>

/** What has been typed and not saved. Only the row that changes is drawn again. */
export const useEdits = () => useState(createEdits)[0]

export const useEditCount = ({ store }: Edits) => useStore(store, (typed) => Object.keys(typed).length)

export function useEditedRow({ store }: Edits, read: NilaiPkl, scheme: PklGradingScheme) {
  const edit = useStore(store, (typed) => typed[read.siswa_pkl_id]?.edit)
  return useMemo(() => withEdit(read, edit, scheme), [read, edit, scheme])
}

export const wrongScoresText = (typed: Typed) => {
  const wrong = Object.values(typed).find(({ edit }) => TYPED_SCORES.some((field) => isWrongScore(edit[field])))
  return wrong && `Nilai ${wrong.name} harus di antara 0 dan 100.`
}
