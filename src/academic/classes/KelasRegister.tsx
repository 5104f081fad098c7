/*
 * Shows the classes page by page, with search, a grade filter and a form for adding, editing and
 * viewing. The filter state is handed to the query, so a change of page, search text or grade asks
 * for another list instead of sifting rows here. A second state holds the open form, and the row
 * buttons, the card and the add buttons set it. Deleting goes through the confirmation of
 * `useKelasDeletion`. Users without the right to manage classes can look but get no add, edit or
 * delete buttons.
 */
import { useQuery } from '@tanstack/react-query'
import clsx from 'clsx'
import { Eye, Pencil, Plus, School, SearchX, Trash2, X } from 'lucide-react'
import { Suspense, useState } from 'react'

import { useLiveData } from '@/academic/queries'
import { useJenjang } from '@/academic/state'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Select } from '@/ui/controls/Select'
import { Table, type TableColumn } from '@/ui/data/Table'
import { Badge } from '@/ui/feedback/Badge'
import { Notice } from '@/ui/feedback/Feedback'
import { Card, Page, Toolbar } from '@/ui/frame/Page'

import { KelasForm } from './embeds'
import { useKelasDeletion } from './KelasDeletion'
import { kelasQueries, useCanManageKelas } from './queries'
import { waliKelas, type Kelas, type KelasFilter } from './rules'

/**
 * `Required` makes all three always present, so the inputs have a defined value from the first
 * render.
 */
type Filter = Required<Pick<KelasFilter, 'page' | 'search' | 'tingkat'>>
/**
 * `kelasId` is missing for a new class, which has no record yet.
 */
type Form = { mode: 'create' | 'edit' | 'view'; kelasId?: string }

export default function KelasRegister() {
  const { tingkatOptions, hasMajors } = useJenjang()
  // An empty grade means all grades, matching the first choice of the select.
  const [filter, setFilter] = useState<Filter>({ page: 1, search: '', tingkat: '' })
  // Undefined means that no form is open.
  const [form, setForm] = useState<Form>()
  const kelas = useQuery(kelasQueries.list(filter))
  const canManage = useCanManageKelas()
  const remove = useKelasDeletion()
  useLiveData('kelas')

  // Returns to page 1 unless the change names a page itself, because `change` is spread last. On
  // page 3, `narrow({ tingkat: 10 })` leads to page 1, while `narrow({ page: 4 })` leads to page
  // 4. Without the reset, a narrower result could have fewer pages than the one being shown.
  // Swapping the two would break paging.
  const narrow = (change: Partial<Filter>) => setFilter((old) => ({ ...old, page: 1, ...change }))
  const add = () => setForm({ mode: 'create' })
  const view = (row: Kelas) => setForm({ mode: 'view', kelasId: row.id })
  // The empty message depends on the filter: with a search or grade set it offers to clear them,
  // otherwise to add the first class. On narrow screens the view button is hidden, and the card
  // itself opens the class. A new class starts with the filtered grade; the empty choice is turned
  // into undefined, so that the form picks its own. The form is mounted only while open, so each
  // opening starts with fresh state.
  return (
    <Page title="Manajemen Kelas">
      <Card>
        <Toolbar
          action={
            canManage && (
              <AppButton onClick={add}>
                <Plus aria-hidden /> Tambah Kelas
              </AppButton>
            )
          }
        >
          <DebouncedSearchInput value={filter.search} onChange={(search) => narrow({ search })} />
          <div className="w-36 max-lg:grow">
            <Select<Filter['tingkat']>
              aria-label="Tingkat"
              options={[{ value: '', label: 'Semua tingkat' }, ...tingkatOptions]}
              value={filter.tingkat}
              onChange={(tingkat) => narrow({ tingkat })}
            />
          </div>
        </Toolbar>
        <Table
          data={kelas}
          name="Kelas"
          columns={columns.filter(({ key }) => hasMajors || key !== 'Jurusan')}
          card={(row) => <KelasCard kelas={row} onView={() => view(row)} />}
          actions={(row) => (
            <>
              <span className="max-lg:hidden">
                <IconButton small label="Lihat Detail Kelas" icon={Eye} onClick={() => view(row)} />
              </span>
              {canManage && (
                <>
                  <IconButton
                    small
                    label="Edit Data Kelas"
                    icon={Pencil}
                    onClick={() => setForm({ mode: 'edit', kelasId: row.id })}
                  />
                  <IconButton
                    small
                    variant="remove"
                    label="Hapus Data Kelas"
                    icon={Trash2}
                    onClick={() => void remove(row)}
                  />
                </>
              )}
            </>
          )}
          emptyMessage={
            filter.search || filter.tingkat ? (
              <Notice icon={SearchX} title="Tidak ada kelas yang cocok">
                <AppButton variant="outline" onClick={() => narrow({ search: '', tingkat: '' })}>
                  <X aria-hidden /> Hapus saringan
                </AppButton>
              </Notice>
            ) : (
              <Notice icon={School} title="Belum ada kelas">
                {canManage && (
                  <AppButton variant="outline" onClick={add}>
                    <Plus aria-hidden /> Tambah kelas pertama
                  </AppButton>
                )}
              </Notice>
            )
          }
          onPageChange={(page) => narrow({ page })}
        />
      </Card>
      <Suspense>
        {form && (
          <KelasForm {...form} initialTingkat={filter.tingkat || undefined} onClose={() => setForm(undefined)} />
        )}
      </Suspense>
    </Page>
  )
}

/**
 * Kept outside the component because no column depends on its state or rights; the major's column
 * is filtered out at render time. Status is plain text here, without a switch.
 */
const columns: TableColumn<Kelas>[] = [
  { key: 'nama_kelas', label: 'Nama Kelas', render: (_, row) => <KelasName kelas={row} /> },
  { key: 'Jurusan', label: 'Jurusan', render: (jurusan) => jurusan?.nama ?? 'Umum' },
  {
    key: 'WaliKelas',
    label: 'Wali Kelas',
    // Falls back only when `waliKelas` returns null or undefined.
    render: (_, row) => waliKelas(row) ?? <span className="text-faint">Belum ditentukan</span>,
  },
  {
    key: 'jumlah_siswa',
    label: 'Jumlah Siswa',
    align: 'right',
    // Zero students are set off in the warning colour.
    render: (jumlah) => <span className={clsx(!jumlah && 'font-semibold text-warning-ink')}>{jumlah} siswa</span>,
  },
  {
    key: 'is_active',
    label: 'Status',
    render: (isActive) => (isActive ? <span className="text-muted">Aktif</span> : <Badge>Nonaktif</Badge>),
  },
]

/**
 * Shared by the table and the card, so that name and grade read the same in both.
 */
const KelasName = ({ kelas }: { kelas: Kelas }) => (
  <>
    <span title={kelas.nama_kelas}>{kelas.nama_kelas}</span>{' '}
    <span className="ml-1 text-sm font-normal text-muted">Tingkat {kelas.tingkat}</span>
  </>
)

/**
 * The whole card is one button. Its parts are spans set to block, because a button may not contain
 * block elements such as `div` or `p`. The badge appears only for an inactive class, while the
 * table names both states.
 */
const KelasCard = ({ kelas, onView }: { kelas: Kelas; onView: () => void }) => (
  <button type="button" className="block w-full text-left" onClick={onView}>
    <span className="block font-semibold">
      <KelasName kelas={kelas} />
    </span>
    <span className="block text-sm text-muted">
      {waliKelas(kelas) ?? 'Belum ada wali kelas'} · {kelas.jumlah_siswa} siswa
    </span>
    {!kelas.is_active && <Badge>Nonaktif</Badge>}
  </button>
)
