/*
 * Lists an intern's journal days for the supervisor to approve or send back with a note. Status,
 * search and the number of cards shown are kept here, while the rows come from the parent. Both
 * decisions go through review, which marks the row as busy, waits for the parent's promise and
 * tells the outcome in a toast. Sending back first opens a dialog for the note, which closes once
 * the note has been taken.
 */
import { CalendarDays, CircleCheck, History } from 'lucide-react'
import { useState } from 'react'
import toast from 'react-hot-toast'

import { formatHariTanggal } from '@/core/dates'
import { isDay } from '@/core/days'
import { mentionsAsTyped } from '@/core/search'
import { OutsideLink } from '@/internship/Photos'
import { ReviewBadge } from '@/internship/PklStatusBadge'
import { formatTimeHHmm } from '@/internship/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { Textarea } from '@/ui/controls/AppInput'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { DecisionButtons } from '@/ui/controls/DecisionButtons'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { useDiscardGuard } from '@/ui/dialog/useDiscardGuard'
import { Notice } from '@/ui/feedback/Feedback'

import type { PklLogbookReviewRow as Row } from './rules'

/**
 * Both decisions must return a promise that rejects on failure: the toast, and whether the dialog
 * closes, depend on it. Without onOpenSiswaDetail the history button is not drawn.
 */
type Props = {
  logbookList: Row[]
  onApproveLogbook: (dayId: string) => Promise<unknown>
  onRejectLogbook: (dayId: string, note: string) => Promise<unknown>
  onOpenSiswaDetail?: (penempatanId: string) => void
}

/**
 * The ids are compared with status_verifikasi as they are. SEMUA is no status of a row but stands
 * for all of them.
 */
const filters = [
  { id: 'MENUNGGU_REVIEW', label: 'Perlu Review' },
  { id: 'DISETUJUI', label: 'Disetujui' },
  { id: 'REVISI', label: 'Revisi' },
  { id: 'SEMUA', label: 'Semua Status' },
]

/**
 * How many cards are added at a time. Of 65 rows 30 are drawn and the button offers 35 more; after
 * one click it offers 5, and after the next it is gone.
 */
const STEP = 30

/**
 * A value that is not a proper day is shown as it came, instead of being put through the
 * formatter.
 */
const dateOf = ({ tanggal }: Row) => (isDay(tanggal) ? formatHariTanggal(tanggal) : tanggal)

/** The daily journals that wait for their supervisor. */
export default function PklJurnalTab({ logbookList, onApproveLogbook, onRejectLogbook, onOpenSiswaDetail }: Props) {
  // Starts with what needs a decision. An approved row leaves this list as soon as the parent
  // passes it with its new status.
  const [status, setStatus] = useState('MENUNGGU_REVIEW')
  const [search, setSearch] = useState('')
  // Kept when the filter or the search changes, so a list once lengthened stays so.
  const [count, setCount] = useState(STEP)
  // A list and not a single id, as a second journal can be decided while the first is still being
  // sent.
  const [busyIds, setBusy] = useState<string[]>([])
  // The row whose revision dialog is open, as it was when the button was pressed.
  const [revised, revise] = useState<Row>()
  // The chosen filter has to be the row's own status or SEMUA: a REVISI row shows under "Revisi"
  // and "Semua Status" and nowhere else. The search covers the intern, the activity and the
  // company.
  const rows = logbookList.filter(
    (row) =>
      [row.status_verifikasi, 'SEMUA'].includes(status) &&
      mentionsAsTyped(search, row.nama_siswa, row.kegiatan, row.nama_mitra),
  )

  // The work has already begun when it is passed in; this only follows it to its end. The result
  // tells the caller whether it went well.
  async function review({ id }: Row, work: Promise<unknown>, done: string, failed: string) {
    // Built from the latest ids, not those of this render, so that two reviews under way do not
    // undo each other's mark.
    setBusy((ids) => [...ids, id])
    // allSettled does not throw, so the line after it frees the row's buttons after a failure too.
    const [{ status: outcome }] = await Promise.allSettled([work])
    setBusy((ids) => ids.filter((other) => other !== id))
    if (outcome === 'fulfilled') toast.success(done)
    else toast.error(failed)
    return outcome === 'fulfilled'
  }

  // A note of blanks is refused before anything is sent. If sending fails, revise is not called,
  // so the dialog stays open with the note in it.
  async function sendBack(row: Row, note: string) {
    if (!note.trim()) toast.error('Wajib mengisi catatan perbaikan/revisi.')
    else if (
      await review(
        row,
        onRejectLogbook(row.id, note),
        'Catatan revisi telah dikirim ke siswa!',
        'Gagal mengirim revisi.',
      )
    )
      revise(undefined)
  }

  return (
    <div className="grid grid-cols-1 gap-3">
      <div className="flex flex-wrap justify-between gap-2 max-lg:px-gutter max-lg:pt-2">
        <DebouncedSearchInput
          className="lg:w-80"
          delay={150}
          placeholder="Cari nama siswa atau uraian kegiatan..."
          value={search}
          onChange={setSearch}
        />
        <TabSwitcher
          aria-label="Status jurnal"
          className="max-lg:grow"
          options={filters}
          activeTab={status}
          onChange={setStatus}
        />
      </div>
      {rows.length === 0 && (
        <div className="card">
          <Notice
            icon={CircleCheck}
            title="Seluruh Jurnal Telah Ditinjau"
            text="Tidak ada jurnal logbook PKL dengan status ini yang memerlukan tindakan Anda saat ini."
          />
        </div>
      )}
      {rows.slice(0, count).map((row) => {
        const isBusy = busyIds.includes(row.id)
        // An approved journal cannot be approved twice, but a revision can still be asked for.
        const isApproved = row.status_verifikasi === 'DISETUJUI'
        // onApproveLogbook is called here, on the click, and review is handed the running promise.
        const approve = () =>
          review(
            row,
            onApproveLogbook(row.id),
            `Jurnal ${row.nama_siswa} berhasil diverifikasi!`,
            'Gagal memverifikasi jurnal.',
          )
        return (
          <article
            key={row.id}
            aria-label={`${row.nama_siswa}, ${dateOf(row)}`}
            className="grid card grid-cols-1 gap-2 p-3"
          >
            <Journal row={row} isStatusShown={status === 'SEMUA'} />
            <footer className="flex flex-wrap justify-end gap-2">
              {onOpenSiswaDetail && (
                <AppButton
                  variant="ghost"
                  size="sm"
                  className="mr-auto"
                  aria-label="Histori Lengkap"
                  title="Buka seluruh histori kalender jurnal siswa ini"
                  onClick={() => onOpenSiswaDetail(row.penempatan_id)}
                >
                  <History aria-hidden /> <span className="max-sm:hidden">Histori Lengkap</span>
                </AppButton>
              )}
              <DecisionButtons
                small
                isBusy={isBusy}
                refuse={{ label: 'Minta Revisi', onClick: () => revise(row) }}
                approve={{
                  label: isApproved ? 'Sudah Terverifikasi' : 'Setujui Jurnal',
                  isLoading: isBusy,
                  disabled: isApproved,
                  // The outcome is told by the toast, so the promise is dropped on purpose.
                  onClick: () => void approve(),
                }}
              />
            </footer>
          </article>
        )
      })}
      {rows.length > count && (
        <AppButton variant="outline" onClick={() => setCount(count + STEP)}>
          Tampilkan lebih banyak ({rows.length - count})
        </AppButton>
      )}
      {revised && (
        <RevisionDialog
          row={revised}
          isBusy={busyIds.includes(revised.id)}
          onSend={(note) => void sendBack(revised, note)}
          onClose={() => revise(undefined)}
        />
      )}
    </div>
  )
}

/** The status is told where rows of several stand together. */
const Journal = ({ row, isStatusShown }: { row: Row; isStatusShown: boolean }) => (
  <>
    <header className="flex flex-wrap items-start justify-between gap-1">
      <div>
        <p className="flex flex-wrap items-center gap-x-2">
          <b>{row.nama_siswa}</b>
          <span className="text-sm text-muted">
            {row.kelas} • {row.nama_mitra}
          </span>
        </p>
        <p className="flex items-center gap-1.5 text-sm text-muted">
          <CalendarDays aria-hidden className="size-3.5" /> {dateOf(row)}
          {row.jam_masuk && ` (${formatTimeHHmm(row.jam_masuk)} - ${formatTimeHHmm(row.jam_pulang) || 'Selesai'})`}
        </p>
      </div>
      {isStatusShown && <ReviewBadge status={row.status_verifikasi} />}
    </header>
    <p className="rounded-md bg-sunken p-2.5 wrap-anywhere whitespace-pre-line">{row.kegiatan}</p>
    <OutsideLink link={row.image_url}>Lihat Bukti Foto Kegiatan PKL ↗</OutsideLink>
    {row.catatan_pembimbing && (
      <p className="rounded-md bg-purple-soft p-2.5 text-sm wrap-anywhere text-purple-ink">
        <b>Catatan Revisi Anda:</b> {row.catatan_pembimbing}
      </p>
    )}
  </>
)

/**
 * onSend gets the note just as typed; the check for blanks is the parent's. isBusy follows the
 * row's mark in the parent's list, as this dialog does not know of the request itself.
 */
type RevisionProps = { row: Row; isBusy: boolean; onSend: (note: string) => void; onClose: () => void }

function RevisionDialog({ row, isBusy, onSend, onClose }: RevisionProps) {
  // An earlier note is there to be amended. A row without one starts empty, since a text area
  // needs a text and not null.
  const [note, setNote] = useState(row.catatan_pembimbing ?? '')
  // Compared with the same starting value: an untouched note is no change, whether it was missing,
  // empty or written before. Typing a letter and deleting it again leaves nothing to discard
  // either.
  const guard = useDiscardGuard(note !== (row.catatan_pembimbing ?? ''), isBusy)
  return (
    <Modal
      title="Beri Catatan Revisi Jurnal"
      description={`Siswa: ${row.nama_siswa} (${dateOf(row)})`}
      onClose={() => guard(onClose)}
    >
      <Textarea
        rows={4}
        aria-label="Catatan revisi"
        placeholder="Jelaskan apa yang harus diperbaiki oleh siswa (misal: mohon lengkapi dokumentasi foto atau deskripsi teknis alat)..."
        value={note}
        onChange={({ target }) => setNote(target.value)}
      />
      <ModalFooter>
        <AppButton variant="outline" onClick={onClose}>
          Batal
        </AppButton>
        <AppButton isLoading={isBusy} onClick={() => onSend(note)}>
          Kirim Revisi
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}
