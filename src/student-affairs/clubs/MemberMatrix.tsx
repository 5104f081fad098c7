/*
 * Counts members in a table with a row for each class and a column for each club. All members are
 * read at once and grouped by class here, and each cell then counts its share of the row's
 * members. The closing sum is a row like the others that holds every member, so the same columns
 * serve it.
 */
import { useQuery } from '@tanstack/react-query'

import { naturalCompare } from '@/core/order'
import type { JenisKegiatan } from '@/student-affairs/activity-types/rules'
import { Tabular } from '@/ui/data/Tabular'
import { Reading } from '@/ui/feedback/Feedback'

import { clubQueries } from './queries'

/** How many of each class are in each club. */
export function MemberMatrix({ clubs }: { clubs: JenisKegiatan[] }) {
  const query = useQuery(clubQueries.members())
  const members = query.data
  if (!members) return <Reading query={query} name="Anggota ekstrakurikuler" />
  const names = [...new Set(members.map(({ nama_kelas }) => nama_kelas ?? '-'))].sort((a, b) => naturalCompare(a, b))
  const rows = names.map((id) => ({ id, members: members.filter(({ nama_kelas }) => (nama_kelas ?? '-') === id) }))
  // The sum row is added only if there are members, since a lone row of sums would keep the empty
  // message from showing.
  return (
    <Tabular
      compact
      className="whitespace-nowrap [&_:is(td,th)]:px-4 [&_tbody_tr]:last:font-semibold"
      data={members.length ? [...rows, { id: 'Jumlah', members }] : []}
      emptyMessage="Belum ada anggota ekstrakurikuler."
      columns={[
        { key: 'id', label: 'Kelas' },
        ...clubs.map(({ id, nama }) => ({
          key: id,
          label: nama,
          align: 'right' as const,
          // A count of 0 is falsy and becomes a dot, so that the filled cells stand out. The last
          // column counts the row's members themselves and does not add up these cells.
          render: (row: (typeof rows)[number]) =>
            row.members.filter(({ jenis_kegiatan_id }) => jenis_kegiatan_id === id).length || '·',
        })),
        { key: 'total', label: 'Jumlah', align: 'right', render: (row) => row.members.length },
      ]}
    />
  )
}
