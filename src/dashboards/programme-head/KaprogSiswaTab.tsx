import { useQuery } from '@tanstack/react-query'

import { mentions } from '@/core/search'
import { siswaQueries } from '@/students/queries'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Select } from '@/ui/controls/Select'
import { Filters } from '@/ui/data/Filters'
import { Table } from '@/ui/data/Table'
import { useListFilter } from '@/ui/data/useListFilter'
import { Card } from '@/ui/frame/Page'

import type { KelasKehadiran, ProgrammeScope } from './rules'

export default function KaprogSiswaTab({ classes, jurusanId }: ProgrammeScope & { classes: KelasKehadiran[] }) {
  const { filter, narrow } = useListFilter({ search: '', kelas_id: '' })
  const students = useQuery(siswaQueries.whole({ jurusan_id: jurusanId, status: 'AKTIF' }))
  const homeroomOf = (id?: string | null) => classes.find((kelas) => kelas.id === id)?.waliKelas ?? '-'
  return (
    <Card>
      <Table
        data={students}
        name="Siswa"
        emptyMessage="Tidak ada siswa yang sesuai."
        matches={({ nama_siswa, nis, kelas_id }) =>
          (!filter.kelas_id || kelas_id === filter.kelas_id) && mentions(filter.search, `${nama_siswa} ${nis}`)
        }
        columns={[
          { key: 'nama_siswa', label: 'Nama Siswa' },
          { key: 'nis', label: 'NIS' },
          { key: 'Kelas', label: 'Kelas', render: (kelas) => kelas?.nama_kelas ?? '-' },
          { key: 'kelas_id', label: 'Wali Kelas', render: homeroomOf },
        ]}
        card={({ nama_siswa, nis, Kelas, kelas_id }) => (
          <>
            <p className="font-semibold">{nama_siswa}</p>
            <p className="truncate text-sm text-muted">
              {Kelas?.nama_kelas ?? '-'} • {nis} • Wali: {homeroomOf(kelas_id)}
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
