import type { UseQueryResult } from '@tanstack/react-query'
import { BookUser, ChevronLeft, ChevronRight } from 'lucide-react'

import { formatTanggal } from '@/core/dates'
import type { List } from '@/core/request'
import { StudentStatusBadge } from '@/students/StudentStatusBadge'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { Notice, Reading } from '@/ui/feedback/Feedback'
import { PersonPhoto } from '@/ui/people/PersonPhoto'

import { klapperGroups, pageButtons, type BukuIndukListRow } from './rules'

type Page = List<BukuIndukListRow> & { limit: number }
type Props = {
  read: UseQueryResult<Page>
  isKlapper: boolean
  huruf: string
  onPage: (page: number) => void
  onDetail: (id: string) => void
  onPrint: (id: string) => void
}

const wide = 'max-md:hidden'
const heads = {
  'No.': wide,
  NIS: wide,
  'Nama Siswa': '',
  NISN: wide,
  Kelas: '',
  Status: wide,
  'Tgl. Masuk': wide,
  Aksi: 'text-right',
}

/** Not the kit's table, which knows no letter rows. */
export function BookTable({ read, isKlapper, huruf, onPage, onDetail, onPrint }: Props) {
  if (!read.data || read.isError)
    return (
      <section className="card">
        <Reading query={read} name="Buku induk" />
      </section>
    )
  const { rows } = read.data
  if (!rows.length) {
    const inKlapper = huruf ? `Tidak ada siswa dengan huruf "${huruf}"` : 'Tidak ada data klapper ditemukan'
    return (
      <section className="card">
        <Notice
          icon={BookUser}
          title={isKlapper ? inKlapper : 'Tidak ada data siswa ditemukan'}
          text={isKlapper ? 'Coba pilih huruf lain' : 'Coba ubah filter pencarian Anda'}
        />
      </section>
    )
  }
  return (
    <section className="card overflow-x-auto" aria-busy={read.isPlaceholderData}>
      <table className="w-full text-left [&_:is(td,th)]:px-3 [&_:is(td,th)]:py-1.5">
        <thead className="bg-sunken text-sm text-muted">
          <tr>
            {Object.entries(heads).map(([label, look]) => (
              <th key={label} className={look}>
                {label}
              </th>
            ))}
          </tr>
        </thead>
        {(isKlapper ? klapperGroups(rows, huruf) : [['', rows] as const]).map(([letter, students]) => (
          <tbody key={letter} className="divide-y border-t">
            {letter && (
              <tr>
                <th colSpan={8} scope="rowgroup" className="bg-sunken">
                  {letter}
                </th>
              </tr>
            )}
            {students.map((row, place) => (
              <tr key={row.id}>
                <td className={wide}>{(isKlapper && row.klapperNo) || place + 1}</td>
                <td className={wide}>{row.nis || '-'}</td>
                <td className="font-medium">
                  <div className="flex items-center gap-2">
                    {!isKlapper && (
                      <PersonPhoto size="sm" name={row.nama_siswa?.[0] ?? '?'} foto={row.foto_url} className={wide} />
                    )}
                    {row.nama_siswa}
                  </div>
                </td>
                <td className={wide}>{row.nisn || '—'}</td>
                <td className="whitespace-nowrap">{row.Kelas?.nama_kelas || '—'}</td>
                <td className={wide}>{row.status ? <StudentStatusBadge status={row.status.toUpperCase()} /> : '-'}</td>
                <td className={wide}>{row.tanggal_masuk ? formatTanggal(row.tanggal_masuk) : '—'}</td>
                <td className="text-right whitespace-nowrap">
                  <AppButton
                    size="sm"
                    variant="ghost"
                    aria-label={`Detail ${row.nama_siswa}`}
                    onClick={() => onDetail(row.id)}
                  >
                    Detail
                  </AppButton>
                  {!isKlapper && (
                    <AppButton
                      size="sm"
                      variant="ghost"
                      className={wide}
                      aria-label={`Cetak ${row.nama_siswa}`}
                      onClick={() => onPrint(row.id)}
                    >
                      Cetak
                    </AppButton>
                  )}
                </td>
              </tr>
            ))}
          </tbody>
        ))}
      </table>
      {read.data.pages > 1 && <Pager {...read.data} onPage={onPage} />}
    </section>
  )
}

const Pager = ({ page, pages, total, limit, onPage }: Page & Pick<Props, 'onPage'>) => (
  <footer className="flex flex-wrap items-center justify-between gap-2 border-t px-3 py-2 text-sm text-muted">
    Menampilkan {(page - 1) * limit + 1}–{Math.min(page * limit, total)} dari {total} data
    <nav aria-label="Halaman" className="flex items-center gap-1">
      <IconButton
        small
        label="Halaman Sebelumnya"
        icon={ChevronLeft}
        disabled={page <= 1}
        onClick={() => onPage(page - 1)}
      />
      {pageButtons(page, pages).map((number) => (
        <AppButton
          key={number}
          size="sm"
          variant={number === page ? 'primary' : 'ghost'}
          aria-current={number === page && 'page'}
          onClick={() => onPage(number)}
        >
          {number}
        </AppButton>
      ))}
      <IconButton
        small
        label="Halaman Berikutnya"
        icon={ChevronRight}
        disabled={page >= pages}
        onClick={() => onPage(page + 1)}
      />
    </nav>
  </footer>
)
