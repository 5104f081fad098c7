import { useMutation } from '@tanstack/react-query'
import toast from 'react-hot-toast'

import { cache } from '@/core/cache'
import { errorText } from '@/core/request'
import { hubinQueries, type GradesQuery } from '@/internship/queries'
import { useConfirm } from '@/ui/dialog/Confirm'
import { useDiscardQuestion } from '@/ui/dialog/useDiscardGuard'

import {
  CLEARED,
  toScoreItem,
  withEdit,
  type GradeKind,
  type GradePeriod,
  type NilaiPkl,
  type PklGradingScheme,
} from './rules'
import { useEdits, wrongScoresText } from './state'
import type { GradeRights } from './useGradeRights'
import { useLatestGrades } from './useLatestGrades'
import { announceExaminers, useSaveGrades } from './writes'

type Setup = {
  /** Those that the filters let through, and all that the user may see. */
  rows: NilaiPkl[]
  all: NilaiPkl[]
  status: string
  /** From which they were read. */
  grades: GradesQuery
  period: GradePeriod
  scheme: PklGradingScheme
  rights: GradeRights
  /** Rows and scheme have been read. */
  isRead: boolean
  isLoading: boolean
}

type Sending = {
  ids: string[]
  /** Fields that are emptied in all of these rows, which looked so when the user chose them. */
  cleared?: object
  seen?: NilaiPkl[]
}

export type GradeSheet = ReturnType<typeof useGradeSheet>

const kindNames = { dudi: 'DUDI', sidang: 'Sidang' }

/** The working copy of the grades, which both grading tabs type into, with its save and its clears. */
export function useGradeSheet({ status, ...sheet }: Setup) {
  const { rows, period, scheme, rights, isRead } = sheet
  const edits = useEdits(period)
  const confirm = useConfirm()
  const mayDiscard = useDiscardQuestion()
  const write = useSaveGrades({ done: 'Nilai PKL, identitas instruktur, dan presensi berhasil disimpan!' })

  const readLatestGrades = useLatestGrades(edits, period, status)

  // A save sends every field. So the rows are read again first: an examiner may just have entered something.
  const send = useMutation({
    mutationFn: async ({ ids, cleared = {}, seen = [] }: Sending) => {
      const typed = Object.fromEntries(Object.entries(edits.store.getState()).filter(([id]) => ids.includes(id)))
      const kept = Object.fromEntries(
        Object.entries(typed).map(([id, typing]) => {
          const fields = Object.entries(typing.edit).filter(([field]) => !(field in cleared))
          return [id, { ...typing, edit: Object.fromEntries(fields) }]
        }),
      )
      const wrong = wrongScoresText(kept)
      if (wrong) return void toast.error(wrong)
      const clearing = seen.map((row) => {
        const { edit, before } = kept[row.siswa_pkl_id] ?? {}
        return [
          row.siswa_pkl_id,
          { name: row.nama_siswa, edit: { ...edit, ...cleared }, before: { ...row, ...before } },
        ]
      })
      const [fresh, settings] = await Promise.all([
        readLatestGrades({ ...kept, ...Object.fromEntries(clearing) }),
        cache.fetchQuery({ ...hubinQueries.settings(period.tahun_pelajaran_id), staleTime: 0 }),
      ])
      if (!fresh) return
      const scores = ids.flatMap((id) => {
        const [row, edit] = [fresh.get(id), kept[id]?.edit]
        return row ? { ...toScoreItem(withEdit(row, edit, settings), period, edit), ...cleared } : []
      })
      if (!scores.length) return
      await write.mutateAsync({ scores, ...period })
      edits.settle(Object.fromEntries(Object.entries(typed).filter(([id]) => fresh.has(id))))
      if (Object.values(typed).some(({ edit }) => 'penguji_id' in edit || 'penguji_nama' in edit)) announceExaminers()
    },
    onError: (error) => toast.error(errorText(error, 'Gagal menyimpan nilai PKL')),
  })
  const isBlocked = !isRead || send.isPending
  /** An internship that went on over the summer is examined as its own year has it. */
  const isExaminable = (row?: NilaiPkl) =>
    [scheme, row?.scheme].some((one) => one && one.assessmentMode !== 'DUDI_ONLY')
  const idsOf = (list: NilaiPkl[]) => list.map(({ siswa_pkl_id }) => siswa_pkl_id)

  function save() {
    if (isBlocked) return
    const ids = [...new Set([...idsOf(rows.filter(rights.sidang)), ...Object.keys(edits.store.getState())])]
    if (ids.length) send.mutate({ ids })
    else toast.error('Tidak ada data siswa untuk disimpan')
  }

  async function clear(kind: GradeKind, one?: NilaiPkl) {
    if (isBlocked) return
    const seen = (one ? [one] : rows).filter(rights[kind])
    const ids = idsOf(seen)
    if (!ids.length) return void toast.error('Tidak ada siswa yang dipilih')
    const description = one
      ? `Kosongkan nilai ${kindNames[kind]} untuk ${one.nama_siswa || 'siswa ini'}?`
      : `Apakah Anda yakin ingin mengosongkan nilai ${kindNames[kind]} untuk ${ids.length} siswa yang sedang ditampilkan? Tindakan ini akan menghapus nilai dan mengembalikan status ke Aktif.`
    if (await confirm({ title: 'Kosongkan nilai', description, confirmText: 'Kosongkan', style: 'danger' })) {
      send.mutate({ ids, cleared: CLEARED[kind], seen })
    }
  }

  /** It stands beside the button that saves. */
  async function discard() {
    if (await mayDiscard()) edits.discard()
  }

  return {
    ...sheet,
    edits,
    isExaminable,
    isCompositeMode: rows.length ? rows.some(isExaminable) : isExaminable(),
    isSaving: send.isPending,
    isBlocked,
    save,
    discard: () => void discard(),
    clear: (kind: GradeKind, one?: NilaiPkl) => void clear(kind, one),
  }
}
