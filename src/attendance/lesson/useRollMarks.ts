import { useCallback, useState } from 'react'
import toast from 'react-hot-toast'

import { cache, dataChanged } from '@/core/cache'
import { errorText } from '@/core/request'

import { sesiApi } from './api'
import { sesiAttendanceQuery } from './queries'
import { marked, teacherCopy, teacherIdOf } from './roll'
import { isTeacherRow, rowKeyOf, type SesiAttendance, type TapAnswer } from './rules'
import { sendMark, thisMinute } from './writes'

const TOAST = 'status-absensi-toast'

const latenessIn = (answer?: TapAnswer | null) =>
  answer && {
    is_terlambat: !!answer.is_terlambat || answer.status === 'TERLAMBAT',
    menit_keterlambatan: answer.menit_keterlambatan ?? 0,
  }

/** Marks show at once. Each lies over what was read until the school has been read again, or has refused it. */
export function useRollMarks(sesiId: string) {
  const [marks, setMarks] = useState<Record<string, SesiAttendance>>({})
  /** On a weak network a correction could arrive before what it corrects: each student's next mark waits for the last. */
  const [pending, setPending] = useState<readonly string[]>([])
  /** A narrowed list keeps whoever was marked in it: if the rows moved up, the next tap would mark the wrong student. */
  const [kept, setKept] = useState<readonly string[]>([])
  const release = useCallback(() => setKept([]), [])

  const mark = useCallback(
    async (before: SesiAttendance, status: string, catatan?: string) => {
      const key = rowKeyOf(before)
      const row = marked(before, { status, catatan, now: thisMinute() })
      const isTeacher = isTeacherRow(row)
      const body = { status, waktu_tap: row.waktu_tap ?? undefined, catatan }
      let shown = row
      const lift = () => setMarks((all) => Object.fromEntries(Object.entries(all).filter(([, one]) => one !== shown)))
      setMarks((all) => ({ ...all, [key]: row }))
      setPending((keys) => [...keys, key])
      setKept((keys) => [...keys, key])
      try {
        if (isTeacher) {
          await sesiApi.updateSesiKbmStatus(sesiId, teacherIdOf(row), body)
          const waktu_tap = status === 'BELUM_TAP' ? null : (row.waktu_tap ?? thisMinute())
          teacherCopy.write(sesiId, teacherIdOf(row), {
            status,
            waktu_tap,
            is_terlambat: row.is_terlambat,
            catatan: row.catatan,
          })
        } else {
          const { data } = await sendMark(sesiId, { siswa_akademik_id: key, ...body })
          shown = { ...row, ...latenessIn(data) }
          setMarks((all) => (all[key] === row ? { ...all, [key]: shown } : all))
        }
        toast.success('Status absensi diperbarui', { id: TOAST, duration: 1500 })
        // What was saved stays on screen also when the next read fails.
        cache.setQueryData(sesiAttendanceQuery(sesiId).queryKey, (rows) =>
          rows?.map((one) => (rowKeyOf(one) === key ? shown : one)),
        )
      } catch (error) {
        lift()
        if (isTeacher) teacherCopy.write(sesiId, teacherIdOf(row), null)
        toast.error(errorText(error), { id: TOAST, duration: 3000 })
        throw error
      } finally {
        setPending((keys) => keys.filter((one) => one !== key))
        void dataChanged('sesi-attendance', 'guru-attendance', ...(isTeacher ? (['sesi'] as const) : [])).then(lift)
      }
    },
    [sesiId],
  )
  return { marks, pending, kept, release, mark }
}
