/*
 * Lets a user add or correct one entry of a day's journal. The hook keeps the entry being edited,
 * and the texts already sent for it, in state, and hands back `open` and the dialog to render.
 * JournalButtons offers a day's entries and calls back with the chosen one, or with nothing for a
 * new entry. A save sends the old entry, the earlier tries and the new text as one change, the
 * shape that changeJournal works from.
 */
import { Pencil, Plus } from 'lucide-react'
import { lazy, useState } from 'react'

import { type Penempatan, classNameOf, isLeave, studentNameOf, type AbsensiPkl } from '@/internship/placements/rules'
import { buildPklPhotoFileName } from '@/internship/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { ActionMenu } from '@/ui/data/ActionMenu'
import { closing } from '@/ui/dialog/closing'
import { OnDemand } from '@/ui/form/OnDemand'

import { isFeedback, journalEntries, type PklJournalEntry } from './journal'
import { useJournalChange } from './writes'

const HubinLogbookEditModal = lazy(() => import('./HubinLogbookEditModal'))

type Edited = { placement: Penempatan; day: AbsensiPkl; entry?: PklJournalEntry }

/** Writes or corrects one entry of a day's journal. */
export function useJournalEditor() {
  const [edited, edit] = useState<Edited>()
  // Texts saved since the dialog was opened. After a lost answer, one of them may be what the
  // journal now holds in place of `entry`.
  const [sent, hold] = useState<PklJournalEntry[]>([])
  const change = useJournalChange()
  const close = closing(edit, edited)
  return {
    open: (placement: Penempatan, day: AbsensiPkl, entry?: PklJournalEntry) => {
      // Tries belong to one entry. Left over from the last one, they could match an entry of
      // another day and replace it.
      hold([])
      edit({ placement, day, entry })
    },
    dialog: edited && (
      <OnDemand>
        <HubinLogbookEditModal
          day={edited.day}
          entry={edited.entry}
          isPending={change.isPending}
          studentClassName={classNameOf(edited.placement)}
          generateActivityFileName={(time) =>
            buildPklPhotoFileName(
              studentNameOf(edited.placement),
              classNameOf(edited.placement),
              `Kegiatan_${time.replace(':', '')}`,
            )
          }
          onSave={(to) => {
            // The `sent` passed below is still this render's value, so it has the earlier tries
            // without `to`; the state keeps `to` for the next try.
            hold([...sent, to])
            change.mutate(
              { placementId: edited.placement.id, dayId: edited.day.id, from: edited.entry, sent, to },
              { onSuccess: close },
            )
          }}
          onClose={close}
        />
      </OnDemand>
    ),
  }
}

/** Offers a day's entries for correction. The supervisor's notes are not among them. */
export function JournalButtons({ day, onEdit }: { day: AbsensiPkl; onEdit: (entry?: PklJournalEntry) => void }) {
  if (isLeave(day)) return null
  const corrections = journalEntries(day.kegiatan)
    .filter((entry) => !isFeedback(entry))
    .map((entry, place) => ({
      label: `Ubah catatan ${place + 1} (${entry.time})`,
      icon: Pencil,
      hint: entry.text,
      // Hands over the entry and not its place: the numbers in the labels skip the supervisor's
      // notes, so they need not fit the stored list.
      onClick: () => onEdit(entry),
    }))
  return (
    <ActionMenu
      label="Perbaiki Jurnal"
      actions={[...corrections, { label: 'Tambah catatan', icon: Plus, onClick: () => onEdit() }]}
    >
      {(opener) => (
        <AppButton {...opener} variant="outline" size="sm">
          <Pencil aria-hidden /> Perbaiki Jurnal
        </AppButton>
      )}
    </ActionMenu>
  )
}
