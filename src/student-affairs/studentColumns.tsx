import type { TableColumn } from '@/ui/data/Table'
import { PersonPhoto } from '@/ui/people/PersonPhoto'

import type { StudentBrief } from './rules'

type About = { Siswa?: StudentBrief | null }

/** A student in one line of a register. Pointing at the name tells the number. */
export const StudentLine = ({ student }: { student?: StudentBrief | null }) => (
  <span
    className="flex min-w-0 items-center gap-2"
    title={student ? `${student.nama_siswa} • NIS: ${student.nis || '-'}` : undefined}
  >
    <PersonPhoto size="xs" name={student?.nama_siswa ?? ''} foto={student?.foto} />
    <span className="truncate font-medium">{student?.nama_siswa ?? '—'}</span>
  </span>
)

export const studentColumn: TableColumn<About> = {
  key: 'Siswa',
  label: 'Siswa',
  className: 'max-w-80 min-w-52',
  render: (student) => <StudentLine student={student} />,
}
export const classColumn: TableColumn<About> = {
  key: '_kelas',
  label: 'Kelas',
  render: (_, { Siswa }) => Siswa?.Kelas?.nama_kelas ?? '-',
}
export const studentColumns = [studentColumn, classColumn]

/** For texts of any length: one line, and the whole of it to whoever points there. */
export const note = { className: 'w-1/3 max-w-0 min-w-32 truncate' }
