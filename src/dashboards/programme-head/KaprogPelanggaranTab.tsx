/*
 * Lists the violations of one major for the chosen year and semester. The list filter holds the
 * search text and the paging; together with the scope it forms the query, whose result object goes
 * whole to the table. Typing in the search box narrows the filter, which changes the query's
 * parameters, so matching is left to the request and not done in the table.
 */
import { useQuery } from '@tanstack/react-query'

import { formatTanggal } from '@/core/dates'
import { kesiswaanQueries } from '@/student-affairs/queries'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Table } from '@/ui/data/Table'
import { UnfoldingCard } from '@/ui/data/UnfoldingCard'
import { useListFilter } from '@/ui/data/useListFilter'
import { Card } from '@/ui/frame/Page'

import type { ProgrammeScope } from './rules'

/** What the major's students have been noted for in the chosen period. */
export default function KaprogPelanggaranTab({ jurusanId, tahunPelajaranId, semesterId }: ProgrammeScope) {
  // The paging props are spread onto the table, so the table and the query work from the same
  // filter state.
  const { filter, narrow, paging } = useListFilter({ search: '' })
  // Translates the props into the parameter names of the request.
  const scope = { jurusan_id: jurusanId, tahun_pelajaran_id: tahunPelajaranId, semester_id: semesterId }
  // Scope is spread last, so a filter field of the same name could not widen the list beyond this
  // major and period.
  const violations = useQuery(kesiswaanQueries.pelanggaran.list({ ...filter, ...scope }))
  return (
    <Card>
      <Table
        data={violations}
        name="Pelanggaran"
        emptyMessage="Tidak ada pelanggaran siswa jurusan ini pada periode terpilih."
        {...paging}
        columns={[
          { key: 'Siswa', label: 'Siswa', render: (siswa) => siswa?.nama_siswa ?? '-' },
          { key: '_kelas', label: 'Kelas', render: (_, { Siswa }) => Siswa?.Kelas?.nama_kelas ?? '-' },
          { key: 'jenis_pelanggaran', label: 'Pelanggaran' },
          { key: 'poin', label: 'Poin', align: 'right' },
          { key: 'tanggal', label: 'Tanggal', render: (day) => formatTanggal(day) },
        ]}
        card={({ Siswa, jenis_pelanggaran, poin, tanggal }) => (
          <UnfoldingCard
            title={Siswa?.nama_siswa ?? '-'}
            line={
              <>
                {poin} poin • {jenis_pelanggaran}
              </>
            }
          >
            <p className="text-muted">
              {Siswa?.Kelas?.nama_kelas ?? '-'} • {formatTanggal(tanggal)}
            </p>
          </UnfoldingCard>
        )}
        toolbarLeft={
          <DebouncedSearchInput
            aria-label="Cari pelanggaran"
            placeholder="Cari siswa atau pelanggaran..."
            value={filter.search}
            onChange={(search) => narrow({ search })}
          />
        }
      />
    </Card>
  )
}
