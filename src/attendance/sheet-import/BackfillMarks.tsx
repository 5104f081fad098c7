/*
 * Lets the user edit the exceptions of one class at a time, either in a grid or as a list with a
 * form for adding entries. Both views change the same marks, which belong to the parent, so
 * switching view or class loses nothing. The search box filters the class's students once for both
 * views, and therefore limits the grid, the list and the form's choices alike.
 */
import { useQuery } from '@tanstack/react-query'
import { Trash2 } from 'lucide-react'
import { useCallback, useState, type Dispatch, type SetStateAction } from 'react'

import { dayHeading } from '@/attendance/tracking/rules'
import { mentionsAsTyped } from '@/core/search'
import { nameAmong } from '@/students/rules'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { Checkbox } from '@/ui/controls/Checkbox'
import { Select } from '@/ui/controls/Select'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Badge } from '@/ui/feedback/Badge'
import { Reading } from '@/ui/feedback/Feedback'

import { BackfillMatrix, type OnSet } from './BackfillMatrix'
import { stagingQueries } from './queries'
import {
  exceptionsOf,
  removeException,
  setStatus,
  statusCycle,
  type BackfillSession,
  type MarksById,
  type StagingClassOption,
  type StagingClassStudent,
} from './rules'

type Props = {
  classes: StagingClassOption[]
  sessions: BackfillSession[]
  /**
   * Session keys that already have records, by class id. A class without any may be absent.
   */
  recordedKeys: Record<string, string[]>
  marks: MarksById
  setMarks: Dispatch<SetStateAction<MarksById>>
}

const views = [
  { id: 'matrix', label: 'Matriks' },
  { id: 'list', label: 'Daftar Pengecualian' },
] as const

/** Who was not present, class by class: in a matrix, or one exception at a time. */
export function BackfillMarks({ classes, sessions, recordedKeys, marks, setMarks }: Props) {
  // Taken from the first class at mount only; a later change of classes does not move the choice.
  const [kelasId, setKelasId] = useState(classes[0]?.id ?? '')
  const [view, setView] = useState<'matrix' | 'list'>('matrix')
  const [search, setSearch] = useState('')
  // Read per class, so choosing another class swaps the students in both views.
  const roster = useQuery(stagingQueries.students(kelasId))
  const nama_kelas = classes.find(({ id }) => id === kelasId)?.nama_kelas ?? ''
  // Keeps its identity until the class name changes, which lets the memoized matrix rows skip
  // redrawing. The functional update builds on the latest marks, so quick edits in a row do not
  // overwrite each other. The class name is added because the student passed in by the views comes
  // from the roster query.
  const onSet: OnSet = useCallback(
    (student, ...set) => setMarks((before) => setStatus(before, { ...student, nama_kelas }, ...set)),
    [nama_kelas, setMarks],
  )
  // Stays undefined until the roster has loaded, which is what shows the Reading placeholder; an
  // empty array means that nobody matches the search.
  const students = roster.data?.filter(({ nama_siswa, nis }) => mentionsAsTyped(search, nama_siswa, nis))
  // The list hands exceptionsOf the marks of the visible students only, so exceptions of other
  // classes are not displayed though they remain in marks. An entry without dates is labelled as
  // covering all sessions.
  return (
    <>
      <div className="mb-3 flex flex-wrap gap-2">
        <Select
          aria-label="Rombel"
          className="sm:w-48"
          options={classes.map((one) => ({ value: one.id, label: one.nama_kelas }))}
          value={kelasId}
          onChange={setKelasId}
        />
        <AppInput
          type="search"
          className="sm:w-64"
          aria-label="Cari siswa"
          placeholder="Cari nama atau NIS..."
          value={search}
          onChange={({ target }) => setSearch(target.value)}
        />
        <TabSwitcher aria-label="Tampilan" options={views} activeTab={view} onChange={setView} />
      </div>
      {!students && <Reading query={roster} name="Daftar siswa" />}
      {students && view === 'matrix' && (
        <BackfillMatrix {...{ students, sessions, marks, onSet }} recorded={recordedKeys[kelasId]} />
      )}
      {students && view === 'list' && (
        <>
          <ExceptionForm {...{ students, sessions, onSet }} />
          <ul className="mt-3 divide-y border-t">
            {exceptionsOf(
              Object.fromEntries(students.map(({ siswa_id }) => [siswa_id, marks[siswa_id]])),
              sessions,
            ).map((entry) => (
              <li key={entry.siswa_id + entry.status} className="flex items-center gap-2 py-1">
                <span className="grow">
                  {entry.nama_siswa} <Badge>{entry.status}</Badge>{' '}
                  <span className="text-sm text-muted">
                    {[
                      entry.dates?.length ? `${entry.dates.length} sesi` : 'Semua sesi',
                      entry.from_db && 'tercatat',
                      entry.catatan,
                    ]
                      .filter(Boolean)
                      .join(' · ')}
                  </span>
                </span>
                <IconButton
                  small
                  variant="remove"
                  label={`Hapus ${entry.status} ${entry.nama_siswa}`}
                  icon={Trash2}
                  isOnce
                  onClick={() => setMarks(removeException(marks, entry, sessions))}
                />
              </li>
            ))}
          </ul>
        </>
      )}
    </>
  )
}

function ExceptionForm({
  students,
  sessions,
  onSet,
}: {
  students: StagingClassStudent[]
  sessions: BackfillSession[]
  onSet: OnSet
}) {
  // Holds an id rather than the student, as the students on offer change with the class and the
  // search.
  const [siswaId, setSiswaId] = useState('')
  const [status, choose] = useState('SAKIT')
  // None stands for all dates.
  const [dates, setDates] = useState<string[]>()
  const [note, setNote] = useState('')
  const labelOf = nameAmong(students)
  // Undefined when nobody is chosen or when the search or a class change has removed the chosen
  // student. The add button is then disabled.
  const student = students.find(({ siswa_id }) => siswa_id === siswaId)
  // Turns the ticked dates into session keys: one ticked date with two sessions gives two keys.
  // Undefined dates pass through as undefined, while an empty choice gives [], which disables the
  // button.
  const keys = dates && sessions.filter(({ dateIso }) => dates.includes(dateIso)).map(({ key }) => key)
  // The student! holds because the button is disabled without a student. Status and dates are
  // kept, so the same absence can be entered for several students in turn; only student and note
  // are cleared.
  function add() {
    onSet(student!, keys, status, note.trim())
    setSiswaId('')
    setNote('')
  }
  // Unticking the all-dates box starts from an empty list, so at least one date must be ticked
  // before adding. The dates are made unique because a day can have several sessions. The first
  // status of the cycle is not offered.
  return (
    <div className="grid gap-2 sm:grid-cols-4">
      <Select
        aria-label="Siswa"
        placeholder="Pilih siswa..."
        options={students.map((one) => ({ value: one.siswa_id, label: labelOf(one) }))}
        value={siswaId}
        onChange={setSiswaId}
      />
      <Select
        aria-label="Status"
        options={statusCycle.slice(1).map((value) => ({ value, label: value }))}
        value={status}
        onChange={choose}
      />
      <AppInput
        aria-label="Catatan"
        placeholder="Catatan"
        value={note}
        onChange={({ target }) => setNote(target.value)}
      />
      <AppButton variant="outline" disabled={!student || keys?.length === 0} onClick={add}>
        Tambah Pengecualian
      </AppButton>
      <div className="col-span-full flex flex-wrap gap-x-4">
        <Checkbox label="Semua tanggal" checked={!dates} onChange={(isAll) => setDates(isAll ? undefined : [])} />
        {dates &&
          [...new Set(sessions.map(({ dateIso }) => dateIso))].map((date) => (
            <Checkbox
              key={date}
              label={dayHeading(date, 'short')}
              checked={dates.includes(date)}
              onChange={(isOn) => setDates(isOn ? [...dates, date] : dates.filter((other) => other !== date))}
            />
          ))}
      </div>
    </div>
  )
}
