/*
 * Lists an intern's recorded days as collapsible rows, newest first, and lengthens the list on
 * request. Which rows are open and how many are shown is local state; the days come from the
 * parent, and edits go back to it through onEdit. Opening a row reveals the whole day, with
 * journal buttons as long as the day is still open to the intern.
 */
import { ChevronDown, ChevronUp } from 'lucide-react'
import { useState } from 'react'

import { formatTanggal } from '@/core/dates'
import { getServerToday } from '@/core/time'
import { PklStatusBadge } from '@/internship/PklStatusBadge'
import type { AbsensiPkl } from '@/internship/placements/rules'
import { newestFirst } from '@/internship/rules'
import { DayInFull } from '@/internship/timelines'
import { HubCard } from '@/ui/cards/Hub'
import { AppButton } from '@/ui/controls/AppButton'
import { toggled } from '@/ui/controls/Chip'
import { Badge } from '@/ui/feedback/Badge'

import { feedbackNote, isClosedToIntern, journalEntries, type PklJournalEntry } from './journal'
import { JournalButtons } from './journalEditor'
import { daySummary } from './rules'

/**
 * Without an entry, onEdit names only the day.
 */
type Props = { days: AbsensiPkl[]; onEdit: (day: AbsensiPkl, entry?: PklJournalEntry) => void }

/**
 * The list starts with one step and grows by three at a time: 10 days, then 40, then 70.
 */
const STEP = 10

export function PklAttendanceHistoryList({ days, onEdit }: Props) {
  // Keys of the open rows. Several can be open at once.
  const [expanded, expand] = useState<(string | number)[]>([])
  const [count, setCount] = useState(STEP)
  // Sorting has to come before the cut, or the first ten would not be the latest ten. toSorted
  // works on a copy, so the parent's array keeps its order.
  const shown = days.toSorted((a, b) => newestFirst(a.tanggal, b.tanggal)).slice(0, count)
  return (
    <HubCard noPadding title="Riwayat Presensi" subtitle={`${days.length} hari tercatat`}>
      {days.length === 0 && <p className="p-4 text-center text-muted">Belum ada presensi.</p>}
      <ul className="divide-y">
        {shown.map((day, place) => {
          // A day without a usable id falls back to its position. The same value serves as React
          // key and as the mark for an open row.
          const key = day.id || place
          const isOpen = expanded.includes(key)
          const Arrow = isOpen ? ChevronUp : ChevronDown
          // Verification outranks feedback: once a day is verified the revision badge goes, even
          // if the note is still in its journal.
          const needsRevision = !day.is_verified && !!feedbackNote(journalEntries(day.kegiatan))
          // The summary disappears when the row opens, but its span stays because it pushes the
          // badges to the right. A day with no status is shown as HADIR. Whether the intern may
          // still edit is judged by the server's date, not the phone's.
          return (
            <li key={key}>
              <button
                type="button"
                aria-expanded={isOpen}
                className="flex min-h-row w-full items-center gap-1.5 px-3 py-2 text-left text-sm hover:bg-hover"
                onClick={() => expand(toggled(expanded, key))}
              >
                <span className="font-semibold">
                  {formatTanggal(day.tanggal, { weekday: 'short', day: 'numeric' })}
                </span>
                <span className="w-0 grow truncate text-muted max-sm:invisible">
                  {!isOpen && `• ${daySummary(day)}`}
                </span>
                {needsRevision && <Badge variant="danger">Revisi</Badge>}
                <Badge variant={day.is_verified ? 'success' : 'warning'}>
                  {day.is_verified ? 'Terverifikasi' : 'Pending'}
                </Badge>
                <PklStatusBadge status={day.status || 'HADIR'} />
                <Arrow aria-hidden className="size-4 shrink-0 text-muted" />
              </button>
              {isOpen && (
                <div className="grid gap-2 px-3 pb-3">
                  <DayInFull day={day} />
                  {!isClosedToIntern(day, getServerToday()) && (
                    <JournalButtons day={day} onEdit={(entry) => onEdit(day, entry)} />
                  )}
                </div>
              )}
            </li>
          )
        })}
      </ul>
      {days.length > count && (
        <AppButton variant="ghost" className="w-full rounded-none border-t" onClick={() => setCount(count + 3 * STEP)}>
          Tampilkan hari sebelumnya
        </AppButton>
      )}
    </HubCard>
  )
}
