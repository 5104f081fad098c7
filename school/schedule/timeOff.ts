/*
 * Reads and saves the hours in which a teacher cannot teach, which the timetable consults before
 * it gives him a lesson. Saving replaces what the dialog shows: those entries are removed, the
 * sent ones are put in their place, and the answer holds everything the teacher has, hidden
 * entries included.
 */
import { own } from '../engine/access.ts'
import { action, found, type Family } from '../engine/action.ts'
import { is, required } from '../engine/body.ts'

const path = 'kurikulum/guru-time-off'
const planners = ['academic.schedules.manage', 'academic.teaching.manage']
const shownDays = ['SENIN', 'SELASA', 'RABU', 'KAMIS', 'JUMAT'] as const

/** The dialog knows neither Saturdays nor late hours, and must not erase them. */
const isShown = ({ hari, slot_index }: { hari: string; slot_index?: number | null }) =>
  shownDays.some((day) => day === hari) && (slot_index ?? 1) <= 10

export const timeOff: Family = {
  actions: [
    {
      method: 'get',
      path: `${path}/by-guru`,
      who: [...planners, 'academic.teaching.view', own.teacher()],
      run: ({ records, query, onlyAllowed }) => ({
        data: onlyAllowed(records.find(path, { guru_id: query.guru_id ?? '' })),
      }),
    },
    action({
      method: 'post',
      path: `${path}/save`,
      who: planners,
      body: {
        guru_id: required(is.id, 'Guru wajib dipilih.'),
        time_offs: required(
          is.list(is.object({ hari: required(is.oneOf(...shownDays)), slot_index: is.number, keterangan: is.text })),
        ),
      },
      run: ({ records, body: { guru_id, time_offs } }) => {
        // The teacher is looked up before anything is removed.
        found(records.get('academic/guru', guru_id))
        // An empty list therefore clears the shown hours, while an entry for SABTU or for hour 11
        // stays.
        for (const { id } of records.find(path, { guru_id }).filter(isShown)) records.remove(path, id)
        for (const entry of time_offs) {
          // The id is made of teacher, day and hour, so an hour sent twice is stored once, with
          // the later entry. No hour means the whole day and ends in `full`.
          records.put(path, { ...entry, guru_id, id: `${guru_id}-${entry.hari}-${entry.slot_index ?? 'full'}` })
        }
        return { data: records.find(path, { guru_id }) }
      },
    }),
  ],
}
