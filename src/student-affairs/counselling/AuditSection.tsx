/*
 * Lists the audit log of counselling records with a search, and opens one entry to show what it
 * changed. The wording of deed, time and person comes from three small helpers, which the table,
 * the cards and the dialog share, so an entry reads the same in each place. The dialog leaves the
 * comparison of old and new values to compareChange and lays out what that returns.
 */
import { Eye, ScrollText } from 'lucide-react'
import { useState } from 'react'

import { useLiveQuery } from '@/core/live'
import { formatTanggalJamZona } from '@/core/zoned'
import { IconButton } from '@/ui/controls/AppButton'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { NoRows } from '@/ui/data/NoRows'
import { Table, type TableColumn } from '@/ui/data/Table'
import { useListFilter } from '@/ui/data/useListFilter'
import { Modal } from '@/ui/dialog/Modal'
import { Card } from '@/ui/frame/Page'

import { bpbkQueries } from './queries'
import type { BkAuditLog } from './rules'
import { compareChange, valueText } from './rules'

/**
 * Actions and entities share one map, so their codes must not collide. A code that is not listed
 * is shown as it is.
 */
const words: Record<string, string> = {
  CREATE: 'Membuat',
  UPDATE: 'Mengubah',
  DELETE: 'Menghapus',
  RESTORE: 'Memulihkan',
  CLOSE: 'Menutup',
  REOPEN: 'Membuka kembali',
  SEND: 'Mengirim',
  cases: 'kasus',
  konseling: 'sesi konseling',
  'home-visit': 'kunjungan rumah',
}
/**
 * UPDATE on cases reads 'Mengubah kasus'. An unlisted action such as EXPORT without an entity
 * reads 'EXPORT', and an entry with neither gets the general text, so a title is never empty.
 */
const deedOf = ({ action, entity }: BkAuditLog) =>
  [action, entity]
    .map((code) => words[code] ?? code)
    .filter(Boolean)
    .join(' ') || 'Perubahan data'
const timeOf = ({ created_at }: BkAuditLog) => formatTanggalJamZona(created_at)
const whoOf = ({ User }: BkAuditLog) => User?.full_name || '-'

/** Who changed which counselling record, and how. */
export default function AuditSection() {
  const { filter, narrow, isNarrowed, clear, paging } = useListFilter({ search: '' })
  const entries = useLiveQuery(bpbkQueries.auditLogs(filter))
  // Holds the entry itself, not its id, so the dialog stays filled when the list refreshes or
  // moves to another page.
  const [shown, show] = useState<BkAuditLog>()
  return (
    <Card>
      <Table
        name="Log audit"
        data={entries}
        columns={columns}
        card={(entry) => (
          <>
            <p className="font-semibold">{deedOf(entry)}</p>
            <p className="line-clamp-1 text-sm text-muted">
              {timeOf(entry)} • {whoOf(entry)}
            </p>
          </>
        )}
        actions={(entry) => (
          <IconButton small label={`Lihat perubahan: ${deedOf(entry)}`} icon={Eye} onClick={() => show(entry)} />
        )}
        toolbarLeft={
          <DebouncedSearchInput
            placeholder="Cari dalam log..."
            value={filter.search}
            onChange={(search) => narrow({ search })}
          />
        }
        emptyMessage={<NoRows name="perubahan" icon={ScrollText} onClear={isNarrowed && clear} />}
        {...paging}
      />
      {shown && (
        <Modal
          title={deedOf(shown)}
          description={`${whoOf(shown)} • ${timeOf(shown)}`}
          size="xl"
          onClose={() => show(undefined)}
        >
          <AuditChangeView change={shown} />
        </Modal>
      )}
    </Card>
  )
}

/**
 * Each render takes the whole entry and not the cell value, because the words need more than one
 * field or a nested one.
 */
const columns: TableColumn<BkAuditLog>[] = [
  { key: 'action', label: 'Perubahan', render: (_, entry) => deedOf(entry) },
  { key: 'User', label: 'Oleh', render: (_, entry) => whoOf(entry) },
  { key: 'created_at', label: 'Waktu', render: (_, entry) => timeOf(entry) },
]

/**
 * The change is typed as unknown, as its shape is settled by compareChange: either a plain text or
 * two sides with the names of the fields to show.
 */
function AuditChangeView({ change }: { change: unknown }) {
  const compared = compareChange(change)
  // A text has no fields to set side by side, so it is printed with its own line breaks.
  if (typeof compared === 'string') return <pre className="text-sm whitespace-pre-wrap">{compared}</pre>
  const { before, after, fields } = compared
  // Both sides must be there for this message. One side alone is a creation or a deletion, and is
  // shown as a table with a single column of values.
  if (before && after && !fields.length) return <p className="text-muted">Tidak ada perubahan properti data utama.</p>
  // Head and body test before and after in the same way, which keeps the columns aligned. With
  // before alone the heading is 'Nilai Terhapus', with after alone 'Nilai Data Baru', and with
  // both 'Nilai Lama' and 'Nilai Baru'.
  return (
    <table className="w-full table-fixed text-left text-sm wrap-anywhere [&_td]:p-1.5 [&_th]:p-1.5">
      <thead className="bg-sunken text-muted">
        <tr>
          <th>Kolom / Field</th>
          {before && <th>{after ? 'Nilai Lama' : 'Nilai Terhapus'}</th>}
          {after && <th>{before ? 'Nilai Baru' : 'Nilai Data Baru'}</th>}
        </tr>
      </thead>
      <tbody className="divide-y align-top">
        {fields.map((field) => (
          <tr key={field}>
            <td className="font-mono">{field}</td>
            {before && <td className="text-danger-ink line-through">{valueText(before[field])}</td>}
            {after && <td className="font-semibold text-success-ink">{valueText(after[field])}</td>}
          </tr>
        ))}
      </tbody>
    </table>
  )
}
