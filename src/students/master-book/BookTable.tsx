/*
 * Draws one page of the student register, either as a plain list or as a klapper grouped by
 * letter. Until there is data, or when the read failed, the query's state is shown instead; an
 * empty page gets a notice. Otherwise the rows are put into groups, which become cards on a small
 * screen and a table on a wide one, both with the same pager below. It keeps no page of its own:
 * clicks are handed to the caller, who passes the new page back in.
 */
import type { UseQueryResult } from '@tanstack/react-query'
import clsx from 'clsx'
import { BookUser, ChevronLeft, ChevronRight } from 'lucide-react'

import { useIsMobile } from '@/core/breakpoints'
import { formatTanggal } from '@/core/dates'
import type { List } from '@/core/request'
import { StudentStatusBadge } from '@/students/StudentStatusBadge'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { RowCard } from '@/ui/data/RowCard'
import { Notice, Reading } from '@/ui/feedback/Feedback'
import { PersonPhoto } from '@/ui/people/PersonPhoto'

import { klapperGroups, pageButtons, type BukuIndukListRow } from './rules'

/**
 * The pager needs the limit to work out which rows are on show.
 */
type Page = List<BukuIndukListRow> & { limit: number }
type Props = {
  read: UseQueryResult<Page>
  isKlapper: boolean
  /**
   * Empty when no letter is chosen, which also changes the notice for an empty klapper.
   */
  huruf: string
  /** Missing where all years are searched already. */
  onAllYears: false | (() => void)
  /** While it is on its way, the next step leads on from it. */
  askedPage: number
  onPage: (page: number) => void
  onDetail: (id: string) => void
  onPrint: (id: string) => void
}

/**
 * The letter rows of the table span these eight columns, so their colSpan has to change along with
 * this list.
 */
const heads = ['No.', 'NIS', 'Nama Siswa', 'NISN', 'Kelas', 'Status', 'Tgl. Masuk', 'Aksi']

/** Not the kit's table, which knows no letter rows. */
export function BookTable({ read, isKlapper, huruf, onAllYears, askedPage, onPage, onDetail, onPrint }: Props) {
  // Called before the early returns, because hooks must run in the same order on every render.
  const isMobile = useIsMobile()
  // A failed read can still hold older data. The error is shown even then, so old rows never pass
  // for current ones.
  if (!read.data || read.isError)
    return (
      <section className="card">
        <Reading query={read} name="Buku induk" />
      </section>
    )
  const { rows } = read.data
  if (!rows.length) {
    // Used only in klapper mode. The chosen letter is named so that the reader knows what to
    // change.
    const inKlapper = huruf ? `Tidak ada siswa dengan huruf "${huruf}"` : 'Tidak ada data klapper ditemukan'
    return (
      <section className="card">
        <Notice
          icon={BookUser}
          title={isKlapper ? inKlapper : 'Tidak ada data siswa ditemukan'}
          text={isKlapper ? 'Coba pilih huruf lain' : 'Coba ubah filter pencarian Anda'}
        >
          {onAllYears && (
            <AppButton variant="outline" onClick={onAllYears}>
              Cari di semua tahun pelajaran
            </AppButton>
          )}
        </Notice>
      </section>
    )
  }
  // The plain list is a single group whose letter is empty, so both layouts can loop over groups
  // alike and draw no letter heading for it.
  const groups = isKlapper ? klapperGroups(rows, huruf) : [['', rows] as const]
  // While the next page is read, the old rows stay as placeholder data and their page number lags
  // behind. If page 2 is on show and 3 has been asked for, the next click must lead to 4, so the
  // pager counts from the asked page.
  const asked = read.isPlaceholderData ? askedPage : read.data.page
  // A single page yields false, which React draws as nothing.
  const pager = read.data.pages > 1 && <Pager {...read.data} asked={asked} onPage={onPage} />
  // The cards leave out printing, and show a status badge only for students who are not AKTIF.
  // Status is compared in upper case, so its spelling in the data does not matter.
  if (isMobile)
    return (
      <section className="card" aria-busy={read.isPlaceholderData}>
        {groups.map(([letter, students]) => (
          <div key={letter} className="border-b">
            {letter && <h3 className="bg-sunken px-gutter py-1 font-semibold">{letter}</h3>}
            <ul className="divide-y">
              {students.map(({ id, nama_siswa, nis, Kelas, status }) => (
                <li key={id} className="px-gutter py-1.5">
                  <RowCard
                    title={nama_siswa || '-'}
                    label={`Detail ${nama_siswa}`}
                    badge={
                      !!status &&
                      status.toUpperCase() !== 'AKTIF' && <StudentStatusBadge status={status.toUpperCase()} />
                    }
                    onOpen={() => onDetail(id)}
                  >
                    {Kelas?.nama_kelas || 'Tanpa Kelas'} • NIS: {nis || '-'}
                  </RowCard>
                </li>
              ))}
            </ul>
          </div>
        ))}
        {pager}
      </section>
    )
  // Each letter gets its own tbody, which is what lets its heading cell have the scope rowgroup.
  // Photos and the print button appear only outside the klapper.
  return (
    <section className="card overflow-x-auto" aria-busy={read.isPlaceholderData}>
      <table className="w-full text-left [&_:is(td,th)]:px-3 [&_:is(td,th)]:py-1.5">
        <thead className="bg-sunken text-sm text-muted">
          <tr>
            {heads.map((label) => (
              <th key={label} className={clsx(label === 'Aksi' && 'text-right')}>
                {label}
              </th>
            ))}
          </tr>
        </thead>
        {groups.map(([letter, students]) => (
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
                <td>{(isKlapper && row.klapperNo) || place + 1}</td>
                <td>{row.nis || '-'}</td>
                <td className="font-medium">
                  <div className="flex items-center gap-2">
                    {!isKlapper && <PersonPhoto size="sm" name={row.nama_siswa?.[0] ?? '?'} foto={row.foto_url} />}
                    {row.nama_siswa}
                  </div>
                </td>
                <td>{row.nisn || '—'}</td>
                <td className="whitespace-nowrap">{row.Kelas?.nama_kelas || '—'}</td>
                <td>{row.status ? <StudentStatusBadge status={row.status.toUpperCase()} /> : '-'}</td>
                <td>{row.tanggal_masuk ? formatTanggal(row.tanggal_masuk) : '—'}</td>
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
      {pager}
    </section>
  )
}

type PagerProps = Page & Pick<Props, 'onPage'> & { asked: number }

/**
 * The text describes the rows on show and uses page, while the buttons use asked, so the two may
 * differ while a page is on its way. With page 3, limit 10 and total 25 it reads 21–25: the start
 * is 2 * 10 + 1, and the end is capped at the total. The arrows are disabled at the first and last
 * asked page, so they cannot lead outside the range.
 */
const Pager = ({ page, pages, total, limit, asked, onPage }: PagerProps) => (
  <footer className="flex flex-wrap items-center justify-between gap-2 border-t px-3 py-2 text-sm text-muted">
    Menampilkan {(page - 1) * limit + 1}–{Math.min(page * limit, total)} dari {total} data
    <nav aria-label="Halaman" className="flex items-center gap-1">
      <IconButton
        small
        label="Halaman Sebelumnya"
        icon={ChevronLeft}
        disabled={asked <= 1}
        onClick={() => onPage(asked - 1)}
      />
      {pageButtons(asked, pages).map((number) => (
        <AppButton
          key={number}
          size="sm"
          variant={number === asked ? 'primary' : 'ghost'}
          aria-current={number === asked && 'page'}
          onClick={() => onPage(number)}
        >
          {number}
        </AppButton>
      ))}
      <IconButton
        small
        label="Halaman Berikutnya"
        icon={ChevronRight}
        disabled={asked >= pages}
        onClick={() => onPage(asked + 1)}
      />
    </nav>
  </footer>
)
