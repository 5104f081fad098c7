import { useMemo, useState } from 'react'
import { z } from 'zod'
import { createStore, useStore } from 'zustand'

import { tellUnsavedLeftOut } from '@/core/toasts'

import {
  beforeTyping,
  changed,
  TYPED_SCORES,
  unsent,
  withEdit,
  type GradeEdit,
  type GradePeriod,
  type NilaiPkl,
  type PklGradingScheme,
  type Typing,
} from './rules'

export const pklScoreSchema = z.number().min(0).max(100).nullable()

export const isWrongScore = (score: number | null | undefined) =>
  score !== undefined && !pklScoreSchema.safeParse(score).success

/** With the student's name, for the row may leave the list. */
export type Typed = Record<string, Typing & { name: string }>

function createEdits() {
  const store = createStore<Typed>(() => ({}))
  const replace = (next: [id: string, typing: Typed[string] | undefined][]) => {
    const typed = { ...store.getState() }
    for (const [id, typing] of next) {
      if (typing) typed[id] = typing
      else delete typed[id]
    }
    store.setState(typed, true)
  }
  const of = (id: string) => store.getState()[id]
  return {
    store,
    /** `rows` are as they were read. */
    set: (rows: NilaiPkl[], change: (row: NilaiPkl) => GradeEdit) =>
      replace(
        rows.map((row) => {
          const earlier = of(row.siswa_pkl_id)
          const edit = changed(row, earlier?.edit, change(row))
          const before = edit && beforeTyping(row, edit, earlier)
          return [row.siswa_pkl_id, before && { ...earlier, name: row.nama_siswa, edit, before }]
        }),
      ),
    /** They are on their way to the server. */
    send: (typed: Typed) =>
      replace(
        Object.entries(typed).map(([id, { edit }]) => {
          const now = of(id)
          return [id, now && { ...now, sent: { ...now.sent, ...edit } }]
        }),
      ),
    /** Forgets what has been saved, but not what was typed into the same field meanwhile: that lies over one's own. */
    settle: (saved: Typed) =>
      replace(
        Object.entries(saved).map(([id, { edit }]) => {
          const now = of(id)
          const left = unsent(now?.edit, edit)
          return [id, now && left && { ...now, edit: left, before: { ...now.before, ...edit } }]
        }),
      ),
    discard: () => store.setState({}, true),
  }
}

export type Edits = ReturnType<typeof createEdits>

/** What has been typed for a period and not saved. Only the row that changes is drawn again. */
export function useEdits({ tahun_pelajaran_id, semester_id }: GradePeriod) {
  const period = `${tahun_pelajaran_id} ${semester_id}`
  const [typed, begin] = useState(() => ({ period, edits: createEdits() }))
  if (typed.period !== period) begin({ period, edits: createEdits() })
  return typed.edits
}

export const useEditCount = ({ store }: Edits) => useStore(store, (typed) => Object.keys(typed).length)

export function tellUnprinted(...sheets: Edits[]) {
  if (sheets.some(({ store }) => Object.keys(store.getState()).length)) tellUnsavedLeftOut()
}

export function useEditedRow({ store }: Edits, read: NilaiPkl, scheme: PklGradingScheme) {
  const edit = useStore(store, (typed) => typed[read.siswa_pkl_id]?.edit)
  return useMemo(() => withEdit(read, edit, scheme), [read, edit, scheme])
}

export const wrongScoresText = (typed: Typed) => {
  const wrong = Object.values(typed).find(({ edit }) => TYPED_SCORES.some((field) => isWrongScore(edit[field])))
  return wrong && `Nilai ${wrong.name} harus di antara 0 dan 100.`
}
