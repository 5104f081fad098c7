/*
 * Shows the record book with its totals and a list of entries that can be narrowed by type. The
 * totals come ready-made in the book, so choosing a filter changes only the list below them.
 */
import { BookOpen } from 'lucide-react'
import { useState } from 'react'

import { HubCard, HubStatusStrip } from '@/ui/cards/Hub'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Notice, Reading } from '@/ui/feedback/Feedback'
import { Card } from '@/ui/frame/Page'

import { signed } from './standing'
import { BookEntries } from './StandingDialogs'
import type { Student } from './useStudent'

/**
 * Apart from SEMUA, each id must equal an entry's `type` exactly, as it is compared with it
 * directly.
 */
const filters = [
  { id: 'SEMUA', label: 'Semua' },
  { id: 'PELANGGARAN', label: 'Pelanggaran' },
  { id: 'PRESTASI', label: 'Prestasi' },
]

/** The student's record book of violations and achievements. */
export default function StudentRecordsTab({ recordBook }: Pick<Student, 'recordBook'>) {
  const [filter, setFilter] = useState('SEMUA')
  const book = recordBook.data
  // Covers both loading and failure, which `Reading` tells apart from the query. The state hook
  // has to stay above this return, since hooks must run in the same order on every render.
  if (!book) {
    return (
      <Card>
        <Reading query={recordBook} name="Buku catatan" />
      </Card>
    )
  }
  const entries = book.bukuCatatanList.filter(({ type }) => filter === 'SEMUA' || type === filter)
  // Violations are counted as a positive total and shown negated: 15 becomes "-15", while 0 stays
  // "0" because `String(-0)` has no sign.
  return (
    <div className="grid grid-cols-1 gap-3">
      <HubCard title="Pelanggaran Semester Ini" headerAction={<b>{book.poinPelanggaranSemester} poin</b>} noPadding>
        <HubStatusStrip
          className="border-0"
          items={[
            { id: 'pelanggaran', title: String(-book.totalPoinPelanggaran), subtitle: 'Total Pelanggaran' },
            { id: 'prestasi', title: signed(book.totalPoinPrestasi), subtitle: 'Total Prestasi' },
            { id: 'bersih', title: signed(book.netPoin), subtitle: 'Poin Bersih' },
          ]}
        />
      </HubCard>
      <TabSwitcher aria-label="Jenis catatan" options={filters} activeTab={filter} onChange={setFilter} />
      <HubCard noPadding>
        {entries.length ? <BookEntries entries={entries} /> : <Notice icon={BookOpen} title="Belum ada catatan" />}
      </HubCard>
    </div>
  )
}
