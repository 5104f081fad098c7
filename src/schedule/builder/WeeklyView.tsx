/*
 * Shows one week as a grid and lets its lessons be edited or deleted. Rows come from one of two
 * queries, the reader's own week or the unified schedule, and are narrowed to the teacher or class
 * and joined with the habituation activities. The grid gets that narrowed list, whereas editing
 * and deleting look up related hours in the unfiltered `rows`. A deletion is confirmed before
 * `writes` is called.
 */
import { useMemo, useState } from 'react'

import { useSemesterOptions } from '@/academic/periods/queries'
import { isOver } from '@/academic/periods/rules'
import { useLiveQuery } from '@/core/live'
import { useRoleFlags } from '@/core/rights'
import { useUnifiedScheduleData } from '@/schedule/habituation/queries'
import { byTurn } from '@/schedule/habituation/rules'
import { jadwalQueries } from '@/schedule/queries'
import { isTaughtBy } from '@/schedule/rules'
import { useConfirm } from '@/ui/dialog/Confirm'
import { Reading } from '@/ui/feedback/Feedback'

import { askToDelete } from './askToDelete'
import JadwalGrid from './JadwalGrid'
import { JadwalSlotEditor, type SlotEditorState } from './JadwalSlotEditor'
import { useSchoolWeek } from './queries'
import { isSameLesson, lessonRows, type Period, type ScheduleRow } from './rules'
import { useLessonWrites } from './writes'

/**
 * A filled `guruId` wins over `kelasId` throughout, and an empty string counts as not chosen.
 */
type Props = { period: Period; isRunning: boolean; kelasId: string; guruId: string; readOnly: boolean }

/** The week of a teacher, or else of a class. */
export default function WeeklyView({ period, isRunning, kelasId, guruId, readOnly }: Props) {
  const confirm = useConfirm()
  const week = useSchoolWeek()
  const { opensDay } = week
  const { allRawList: semesters } = useSemesterOptions()
  const writes = useLessonWrites(period, week.resolveSlotTime)
  // Undefined means that the editor is closed.
  const [editor, setEditor] = useState<SlotEditorState>()
  // Who only reads a class's week, or his own, is spared the whole school's.
  const isOwn = useRoleFlags().activeGuruId === guruId && readOnly && !!guruId
  // This query and the unified one are enabled by opposite conditions, so only one of them is
  // active at a time.
  const own = useLiveQuery({ ...jadwalQueries.myWeek(period), enabled: isOwn })
  const { pembiasaanJadwalItems: activities, ...lessons } = useUnifiedScheduleData({
    tahunPelajaranId: period.tahun_pelajaran_id,
    semesterId: period.semester_id,
    enabled: !isOwn,
    kelasId: readOnly && !guruId ? kelasId : undefined,
  })
  // Loading and error states must come from the query that is enabled, or the grid would report on
  // the idle one.
  const query = isOwn ? own : lessons.query
  const rows = query.data ?? lessons.kbmList
  const jadwal = useMemo(() => {
    // The last row of a cell is the one shown.
    const firstLast = activities
      .filter((item) => item.kelas_id === (guruId ? 'all' : kelasId) && opensDay(item))
      .sort((a, b) => byTurn(b, a))
    // Activities go in front so that a lesson in the same cell wins. They are sorted in reverse
    // turn, which leaves the first by turn as the last among them, and so the one shown. A
    // teacher's week takes only the activities marked "all".
    return [...firstLast, ...rows.filter((row) => (guruId ? isTaughtBy(row, guruId) : row.kelas_id === kelasId))]
  }, [rows, activities, kelasId, guruId, opensDay])

  const edit = (row: ScheduleRow) =>
    setEditor({ day: row.hari, slotIndex: row.slot_index, jadwal: row, relatedJadwals: lessonRows(row, rows) })

  // The id must belong to a row in `rows`, since the lookup is asserted to succeed. One clicked
  // hour stands for its whole lesson, so each hour that `lessonRows` finds is named in the
  // question and then cleared.
  async function remove(id: string) {
    const hours = lessonRows(
      rows.find((row) => row.id === id)!,
      rows,
      isSameLesson,
    )
    if (await confirm(askToDelete(hours))) await writes.clearSlotLessons(hours.map((row) => row.id))
  }

  // A failed refetch with earlier data at hand keeps the grid on screen; only a failure without
  // data replaces it.
  if (query.isError && !query.data) return <Reading query={query} name="Jadwal" />
  return (
    <>
      <JadwalGrid
        jadwal={jadwal}
        loading={query.isLoading}
        readOnly={readOnly}
        isRunning={isRunning}
        keepsTimes={isOver(period.semester_id, semesters)}
        selectedKelasId={guruId ? undefined : kelasId}
        onEditSlot={edit}
        onDeleteSlot={(id) => void remove(id)}
      />
      {editor && (
        <JadwalSlotEditor state={editor} {...{ period, rows, week, writes }} onClose={() => setEditor(undefined)} />
      )}
    </>
  )
}
