/*
 * Lists a major's students with their class and homeroom teacher. The query fetches the whole set
 * for the period, and the search and class filter then work on the loaded rows without a new
 * request. The classes prop supplies both the filter's options and the homeroom names, which the
 * student records are not asked for.
 */
import { useQuery } from '@tanstack/react-query'

import { useIsRunning } from '@/academic/periods/queries'
import { mentions } from '@/core/search'
import { siswaQueries } from '@/students/queries'
import type { Siswa } from '@/students/rules'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Select } from '@/ui/controls/Select'
import { Filters } from '@/ui/data/Filters'
import { Table } from '@/ui/data/Table'
import { useListFilter } from '@/ui/data/useListFilter'
import { Card } from '@/ui/frame/Page'

import type { KelasKehadiran, ProgrammeScope } from './rules'

/**
 * The joined class wins over the plain column, which serves when the join is absent. Filter and
 * homeroom lookup both go through here, so they cannot disagree about a student's class.
 */
const classOf = ({ Kelas, kelas_id }: Pick<Siswa, 'Kelas' | 'kelas_id'>) => Kelas?.id ?? kelas_id

export default function KaprogSiswaTab({
  classes,
  jurusanId,
  tahunPelajaranId,
  semesterId,
}: ProgrammeScope & { classes: KelasKehadiran[] }) {
  // Kept out of the query's parameters on purpose of the matching below: name and NIS are joined
  // into one text for the search, and a chosen class must hold as well. Clearing the filters
  // resets the class but leaves the search text.
  const { filter, narrow } = useListFilter({ search: '', kelas_id: '' })
  // An earlier semester had other students, in the classes of their time.
  const period = useIsRunning(semesterId)
    ? { status: 'AKTIF' }
    : { tahun_pelajaran_id: tahunPelajaranId, semester_id: semesterId }
  // For the running semester this asks by active status and sends no year or semester; for another
  // one it sends both and no status.
  const students = useQuery(siswaQueries.whole({ jurusan_id: jurusanId, ...period }))
  // A student without a class, or whose class is not among those given, gets a dash. That can
  // happen for an earlier period, when classes differ.
  const homeroomOf = (id?: string | null) => classes.find((kelas) => kelas.id === id)?.waliKelas ?? '-'
  return (
    <Card>
      <Table
        data={students}
        name="Siswa"
        emptyMessage="Tidak ada siswa yang sesuai."
        matches={({ nama_siswa, nis, ...siswa }) =>
          (!filter.kelas_id || classOf(siswa) === filter.kelas_id) && mentions(filter.search, `${nama_siswa} ${nis}`)
        }
        columns={[
          { key: 'nama_siswa', label: 'Nama Siswa' },
          { key: 'nis', label: 'NIS' },
          { key: 'Kelas', label: 'Kelas', render: (kelas) => kelas?.nama_kelas ?? '-' },
          { key: 'kelas_id', label: 'Wali Kelas', render: (_, siswa) => homeroomOf(classOf(siswa)) },
        ]}
        card={({ nama_siswa, nis, ...siswa }) => (
          <>
            <p className="font-semibold">{nama_siswa}</p>
            <p className="truncate text-sm text-muted">
              {siswa.Kelas?.nama_kelas ?? '-'} • {nis} • Wali: {homeroomOf(classOf(siswa))}
            </p>
          </>
        )}
        toolbarLeft={
          <>
            <DebouncedSearchInput
              aria-label="Cari siswa"
              placeholder="Cari nama atau NIS..."
              value={filter.search}
              onChange={(search) => narrow({ search })}
            />
            <Filters count={filter.kelas_id ? 1 : 0} onClear={() => narrow({ kelas_id: '' })}>
              <Select
                aria-label="Kelas"
                className="lg:w-52"
                options={[
                  { value: '', label: 'Semua Kelas' },
                  ...classes.map(({ id, namaKelas, totalSiswa }) => ({
                    value: id,
                    label: `${namaKelas} (${totalSiswa} siswa)`,
                  })),
                ]}
                value={filter.kelas_id}
                onChange={(kelas_id) => narrow({ kelas_id })}
              />
            </Filters>
          </>
        }
      />
    </Card>
  )
}
