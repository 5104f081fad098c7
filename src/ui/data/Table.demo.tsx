/*
 * Shows the tables side by side on made-up pupils: a long list with search, selection and row
 * buttons, one in pages, then the loading, empty and failed states, the light table and the phone
 * list. The filled ones all draw on the one array `students`. Search text and selection are held
 * by the demo itself, page and page size by `Paged`, so the two big tables do not affect each
 * other.
 */
import { ArrowLeftRight, Eye, Pencil, Trash2 } from 'lucide-react'
import { useState } from 'react'

import { mentions } from '@/core/search'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Badge } from '@/ui/feedback/Badge'
import { useShowsLoading } from '@/ui/frame/kitLoading'

import { MobileDataList } from './MobileDataList'
import { Table, type TableColumn } from './Table'
import { Tabular } from './Tabular'

type Siswa = { id: string; nama: string; nis: string; kelas: string; kelengkapan: number; status: string }

const names = ['Raden Ajeng Kartika Sari Dewi Pramesti', 'Ahmad Fauzan Alghifari', 'Eka Yulianti', 'Bagas Dwi Prasetyo']
/**
 * All is computed from the index, so each load gives the same rows. Index 5 has the second name,
 * NIS 232410005, class XII RPL 2 and 100 - 35 = 65 percent. Indexes that 9 divides, 0 included,
 * get the other status and with it the badge.
 */
const students: Siswa[] = Array.from({ length: 1300 }, (_, i) => ({
  id: `${i}`,
  nama: names[i % 4]!,
  nis: `${232410000 + i}`,
  kelas: `${['X', 'XI', 'XII'][i % 3]} RPL ${(i % 4) + 1}`,
  kelengkapan: 100 - ((i * 7) % 60),
  status: i % 9 ? 'Aktif' : 'Mutasi Keluar',
}))

const columns: TableColumn<Siswa>[] = [
  { key: 'nama', label: 'Nama Siswa', sortable: true },
  { key: 'nis', label: 'NIS', sortable: true },
  { key: 'kelas', label: 'Kelas', sortable: true },
  { key: 'kelengkapan', label: 'Kelengkapan', sortable: true, align: 'right', render: (percent) => `${percent}%` },
  { key: 'status', label: 'Status', render: (status) => (status === 'Aktif' ? status : <Badge>{status}</Badge>) },
]

/**
 * A query that failed before it read anything. `as never` lets these few fields pass as the `data`
 * of a table without building a whole query.
 */
const failed = { data: undefined, isError: true, error: null, isFetching: false, refetch: () => {} } as never

export default function TableDemo() {
  const isLoading = useShowsLoading()
  // These are ids, not places in the list. A search leaves them alone, so a selected row that it
  // hides stays selected.
  const [selected, select] = useState<string[]>(['1', '3'])
  const [search, setSearch] = useState('')
  const found = students.filter(({ nama }) => mentions(search, nama))
  return (
    <div className="grid gap-4">
      <div className="card">
        <Table
          name="Siswa"
          data={found}
          columns={columns}
          card={(siswa) => (
            <>
              <p className="font-semibold">{siswa.nama}</p>
              <p className="text-sm text-muted">
                {siswa.kelas} · {siswa.nis}
              </p>
            </>
          )}
          selectedRowKeys={selected}
          onSelectedRowKeysChange={select}
          bulkActions={
            <AppButton variant="ghost" size="sm">
              <ArrowLeftRight aria-hidden /> Pindah kelas
            </AppButton>
          }
          actions={({ nama }) => (
            <>
              <IconButton small label={`Lihat ${nama}`} icon={Eye} />
              <IconButton small label={`Ubah ${nama}`} icon={Pencil} />
              <IconButton small variant="remove" label={`Hapus ${nama}`} icon={Trash2} />
            </>
          )}
          toolbarLeft={<DebouncedSearchInput value={search} onChange={setSearch} />}
          toolbarRight={<AppButton variant="outline">Ekspor</AppButton>}
        />
      </div>
      <div className="card">
        <Paged />
      </div>
      <div className="grid gap-4 *:card lg:grid-cols-3">
        <Table columns={columns.slice(0, 2)} data={[]} loading={isLoading} />
        <Table columns={columns} data={[]} emptyMessage="Belum ada siswa" />
        <Table columns={columns} data={failed} name="Siswa" />
      </div>
      <div className="card">
        <Tabular compact columns={tabular} data={students.slice(0, 4)} />
      </div>
      <div className="max-w-96" data-inset>
        <MobileDataList
          title="Siswa"
          data={students.slice(0, 3)}
          totalItems={1300}
          canManage
          onAdd={() => {}}
          onRefresh={() => {}}
          onView={() => {}}
          pagination={{ currentPage: 2, totalPages: 52, totalItems: 1300, itemsPerPage: 25, onLimitChange: () => {} }}
        />
      </div>
    </div>
  )
}

/**
 * Stands below the component that uses it, which works because it is read only when the demo
 * renders, after the whole module has run. `as const` keeps each alignment from widening to
 * `string`.
 */
const tabular = [
  { key: 'nama', label: 'Nama' },
  { key: 'kelas', label: 'Kelas', align: 'center' as const },
  { key: 'nis', label: 'NIS', align: 'right' as const },
]

function Paged() {
  const [page, setPage] = useState(1)
  const [size, setSize] = useState(10)
  return (
    <Table
      compact
      columns={columns}
      data={students.slice((page - 1) * size, page * size)}
      pagination={{
        currentPage: page,
        totalPages: Math.ceil(students.length / size),
        totalItems: students.length,
        itemsPerPage: size,
        onPageChange: setPage,
        // The page must go back to 1 with the size. On page 130 of 10 rows each, a change to 25
        // leaves 52 pages, and the slice would begin at 3225, past the 1300 pupils, and be empty.
        onLimitChange: (next) => {
          setSize(next)
          setPage(1)
        },
      }}
    />
  )
}
