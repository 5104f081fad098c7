/*
 * Shows one day's journal entries along a vertical line, with controls to add, edit and delete. It
 * keeps no state: entries arrive already sorted, and each action is passed to a callback. Today's
 * record and the presence of the add handler together decide whether adding is possible and what
 * an empty journal says.
 */
import clsx from 'clsx'
import { Pencil, Plus, RefreshCw, Trash2 } from 'lucide-react'

import { OutsideLink, Thumbnail } from '@/internship/Photos'
import { isLeave, type AbsensiPkl } from '@/internship/placements/rules'
import { HubCard } from '@/ui/cards/Hub'
import { AppButton, IconButton } from '@/ui/controls/AppButton'

import { isFeedback, type PklJournalEntry } from './journal'

/**
 * Editing and deleting identify an entry differently, so the caller has to honour both forms.
 */
type Props = {
  /** In the order in which they are shown. */
  parsedTimeline: PklJournalEntry[]
  /**
   * Used only to tell whether the day is one of leave, and to name its status.
   */
  todayAbsensi?: AbsensiPkl
  /** Absent until the day has a record to write in. */
  onOpenAddModal?: () => void
  /**
   * Receives the entry itself, so the order of the list does not matter here.
   */
  onEdit: (entry: PklJournalEntry) => void
  /**
   * Receives an index into parsedTimeline as passed in. A caller that sorts must look it up in the
   * sorted array.
   */
  handleDeleteActivity: (place: number) => void
}

export function PklJournalTimelineCard({
  parsedTimeline: entries,
  todayAbsensi,
  onOpenAddModal,
  onEdit,
  handleDeleteActivity,
}: Props) {
  // Leave blocks adding even when the day has a record and a handler was given.
  const isOnLeave = isLeave(todayAbsensi)
  // The texts for an empty journal. On leave they say that nothing needs to be filled in,
  // otherwise they point to the add button. They are not shown once there is an entry.
  const [title, text] = isOnLeave
    ? [
        `Status Hari Ini: ${todayAbsensi?.status}`,
        'Anda sedang berstatus izin/sakit. Pengisian jurnal harian tidak diwajibkan.',
      ]
    : ['Jurnal Masih Kosong', 'Tekan "Catat Baru" untuk mengisi pekerjaan hari ini.']
  // Feedback entries are coloured and have no edit or delete buttons, yet they count in the total
  // and keep their index: with feedback first and the intern's own entry second, deleting the
  // latter reports 1. Line breaks typed in an entry are preserved. Without an add handler the
  // empty state also explains that check-in comes first.
  return (
    <HubCard
      // Phones, on which interns work, hide a card's subtitle.
      title={
        <div>
          <h3 className="text-lg font-semibold">Timeline Jurnal</h3>
          <p className="text-sm font-normal text-muted">{entries.length} Entri Hari Ini</p>
        </div>
      }
      headerAction={
        <AppButton
          variant="ecosystemSubtle"
          size="sm"
          disabled={isOnLeave || !onOpenAddModal}
          title={isOnLeave ? 'Jurnal tidak aktif saat sedang izin atau sakit' : undefined}
          onClick={onOpenAddModal}
        >
          <Plus aria-hidden /> Catat Baru
        </AppButton>
      }
    >
      {entries.length === 0 && (
        <div className="rounded-md border border-dashed p-4 text-center">
          <p className="font-semibold">{title}</p>
          <p className="text-sm text-muted">{text}</p>
          {!onOpenAddModal && <p className="text-sm text-muted">Jurnal terbuka setelah check-in.</p>}
        </div>
      )}
      <ol>
        {entries.map((entry, place) => (
          <li key={place} className="group flex gap-3">
            <div className="flex flex-col items-center">
              <span className="grid size-11 shrink-0 place-items-center rounded-full bg-work-soft text-xs font-semibold text-work-ink">
                {entry.time}
              </span>
              <span className="w-px grow bg-line group-last:hidden" />
            </div>
            <div className="grid min-w-0 grow content-start gap-2 pt-1 pb-4">
              <p className={clsx('wrap-anywhere whitespace-pre-line', isFeedback(entry) && 'text-purple-ink')}>
                {entry.text}
              </p>
              <OutsideLink link={entry.image_url} className="w-full">
                <Thumbnail link={entry.image_url} alt="Dokumentasi" className="h-28 w-full" />
              </OutsideLink>
            </div>
            {!isFeedback(entry) && (
              <div className="flex">
                <IconButton small label={`Ubah Jurnal ${entry.time}`} icon={Pencil} onClick={() => onEdit(entry)} />
                <IconButton
                  small
                  label={`Hapus Jurnal ${entry.time}`}
                  title="Hapus Jurnal"
                  icon={Trash2}
                  onClick={() => handleDeleteActivity(place)}
                />
              </div>
            )}
          </li>
        ))}
      </ol>
      <footer className="mt-2 flex justify-between text-xs text-muted">
        *Realtime Jurnal PKL
        <span className="flex items-center gap-1">
          <RefreshCw aria-hidden className="size-3" /> Sync
        </span>
      </footer>
    </HubCard>
  )
}
