/*
 * Draws the dialog a teacher works from during one lesson: the class roll with filters, status
 * changes per student, scanning, and closing the session. The roll comes from a query, and marks
 * made here are laid over it before anything is counted or listed, so counts and list rest on the
 * same rows. Changes go through hooks that hold the pending marks, while the photo, journal and
 * material buttons hand the lesson back to the parent. Without a session id, or once the lesson is
 * finished, scanning and marking the rest are refused with a toast.
 */
import { useQuery } from '@tanstack/react-query'
import { BookOpen, Camera, CheckCheck, CircleStop, NotebookPen, ScanLine } from 'lucide-react'
import { useCallback, useState } from 'react'
import toast from 'react-hot-toast'

import { formatPukul } from '@/core/dates'
import { AppButton } from '@/ui/controls/AppButton'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { useConfirm } from '@/ui/dialog/Confirm'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { Reading } from '@/ui/feedback/Feedback'
import { useAudioFeedback } from '@/ui/feedback/useAudioFeedback'

import { CatatanAbsensiModal } from './CatatanAbsensiModal'
import { ClassRoll } from './ClassRoll'
import KbmScanner from './KbmScanner'
import { classRollQuery } from './queries'
import type { RollStatus } from './rollMarks'
import { isUncounted, rowKeyOf, rowNameOf, type KbmSessionView, type SesiAttendance } from './rules'
import { StudentStatus } from './StudentStatus'
import { useRollMarks } from './useRollMarks'
import { sesiIdOf, useFinishSesi, useKbmSessionScanModal, useMarkRestPresent } from './writes'

type OnItem = (item: KbmSessionView) => void

type LiveWorkspaceProps = {
  onClose: () => void
  timelineItem: KbmSessionView
  guruId?: string
  guruNama?: string
  onOpenPhotoModal: OnItem
  onOpenJournalModal: OnItem
  onOpenBahanAjar: OnItem
  /** The lesson was closed from here. */
  onSessionFinished: () => void
}

/** A teacher's desk during one lesson. */
export default function TeacherKbmLiveWorkspaceModal(props: LiveWorkspaceProps) {
  const { timelineItem: item, onClose } = props
  return (
    <Modal
      title={
        <>
          <span className="block truncate">{item.kegiatan}</span>
          <span className="block text-sm font-normal text-muted">
            {item.kelas_nama} · {formatPukul(item.jam_mulai, item.jam_selesai)}
          </span>
        </>
      }
      size="2xl"
      onClose={onClose}
    >
      <Desk {...props} />
    </Modal>
  )
}

/**
 * These statuses open the note dialog in useStatusChange; every other status is stored on the
 * first tap.
 */
const needsReason = ['SAKIT', 'IZIN', 'DISPEN']
/**
 * One test per tab. The keys serve both as the filter's type and as the tab ids, so a new tab
 * needs an entry here and an option in the TabSwitcher.
 */
const shown = {
  all: () => true,
  open: isUncounted,
  // Uncounted students are left out although their status is not HADIR either: nobody knows yet
  // whether they are away. ALPA or SAKIT belongs here, BELUM_TAP under 'open'.
  away: (row: SesiAttendance) => !isUncounted(row) && row.status !== 'HADIR',
}

function Desk({ timelineItem: item, onOpenPhotoModal, onOpenJournalModal, ...props }: LiveWorkspaceProps) {
  // The hooks below run on every render, session or not, so a missing id becomes a falsy string.
  // The query gets undefined for it, and isClosed and the buttons test it for truth.
  const sesiId = sesiIdOf(item) ?? ''
  const roll = useQuery(classRollQuery(sesiId || undefined))
  const [filter, setFilter] = useState<keyof typeof shown>('all')
  const change = useStatusChange(sesiId)
  // A mark held by the hook wins over the fetched row with the same key, so a tap shows before the
  // server's list has been read again. Everything below must use rows, not roll.data, or the
  // counts would lag behind the list.
  const rows = (roll.data ?? []).map((row) => change.marks[rowKeyOf(row)] ?? row)
  // A row just marked stays listed even when it no longer fits the tab. With two students under
  // 'open' and one marked ALPA, both remain in the list.
  const listed = rows.filter((row) => shown[filter](row) || change.kept.includes(rowKeyOf(row)))
  // Counts the rows, not the list, so in that same case the tab falls from 2 to 1 while two
  // students are still drawn.
  const rest = rows.filter(isUncounted).length
  const { playBeep } = useAudioFeedback()
  // The sound tells an accepted card from a refused one. Its promise is dropped, so scanning does
  // not wait for it.
  const scan = useKbmSessionScanModal({ onResult: (isAccepted) => void playBeep(isAccepted ? 'success' : 'error') })
  const rest$ = useMarkRestPresent(sesiId)

  /** Says why nothing can be changed now. */
  function isClosed() {
    // Being finished is checked first, so a finished lesson without an id is called closed and not
    // unopened. Callers use the true result to stop, the toast having been shown already.
    if (item.isFinished) toast.error('Sesi KBM telah selesai. Presensi sudah ditutup.')
    else if (!sesiId) toast.error('Sesi belum dibuka oleh Guru. Ambil foto Mulai KBM terlebih dahulu.')
    else return false
    return true
  }
  function markRest() {
    if (isClosed()) return
    // With nobody left to count there is nothing to send, so the press ends in a message instead
    // of a request.
    if (!rest) return void toast('Seluruh siswa sudah memiliki status kehadiran')
    // Held rows are let go first, so students the tab no longer fits leave the list. The mutation
    // then receives the whole roll with the marks laid over it, not just the uncounted rows.
    change.release()
    rest$.mutate(rows)
  }
  return (
    <>
      <div className="grid grid-cols-2 gap-2 max-sm:*:px-2 sm:flex sm:flex-wrap">
        {!item.isFinished && (
          <AppButton onClick={() => !isClosed() && scan.openScanModal(item)}>
            <ScanLine aria-hidden /> Pindai Siswa
          </AppButton>
        )}
        {!item.isFinished && (
          <AppButton variant="outline" isLoading={rest$.isPending} disabled={!roll.data} onClick={markRest}>
            {!rest$.isPending && <CheckCheck aria-hidden />} Sisanya Hadir
          </AppButton>
        )}
        {!sesiId && (
          <AppButton variant="outline" onClick={() => onOpenPhotoModal(item)}>
            <Camera aria-hidden /> Mulai KBM
          </AppButton>
        )}
        <AppButton variant="outline" onClick={() => onOpenJournalModal(item)}>
          <NotebookPen aria-hidden /> Jurnal
        </AppButton>
        <AppButton variant="outline" onClick={() => props.onOpenBahanAjar(item)}>
          <BookOpen aria-hidden /> Bahan Ajar
        </AppButton>
      </div>
      {roll.data ? (
        <>
          <div className="mt-4">
            <ClassRoll rows={rows} />
          </div>
          <TabSwitcher
            aria-label="Siswa yang ditampilkan"
            className="mt-4"
            activeTab={filter}
            onChange={(next) => {
              // Both calls belong together: without the release, a student marked under the former
              // tab would also be listed under the next one, whatever its test says.
              setFilter(next)
              change.release()
            }}
            options={[
              { id: 'all', label: `Semua ${rows.length}` },
              { id: 'open', label: `Belum ${rest}` },
              { id: 'away', label: `Tidak hadir ${rows.filter(shown.away).length}` },
            ]}
          />
          <ul className="mt-1 divide-y">
            {listed.map((row) => (
              <StudentStatus
                key={rowKeyOf(row)}
                row={row}
                isLocked={item.isFinished}
                isSaving={change.pending.includes(rowKeyOf(row))}
                onChoose={change.choose}
              />
            ))}
          </ul>
          {!listed.length && <p className="py-8 text-center text-muted">Tidak ada siswa di daftar ini.</p>}
        </>
      ) : (
        <Reading query={roll} name="Presensi kelas" />
      )}
      {!item.isFinished && sesiId && (
        <Finish sesiId={sesiId} rest={rest$.isPending ? 0 : rest} onDone={props.onSessionFinished} />
      )}
      {scan.isOpen && <KbmScanner scan={scan} />}
      {change.dialog}
    </>
  )
}

/** Sick, excused and released students are asked for their reason first. */
function useStatusChange(sesiId: string) {
  // mark is taken out because callers should go through choose, which may ask for a note first.
  // The marks, the pending and kept keys and release are passed on as they are.
  const { mark, ...roll } = useRollMarks(sesiId)
  // Holds the choice that waits for its note; undefined means no dialog is drawn. Nothing is
  // stored for the student until the note is submitted.
  const [asked, ask] = useState<{ row: SesiAttendance; status: RollStatus }>()

  // The same function each time, so that only the marked student is drawn again.
  const choose = useCallback(
    (row: SesiAttendance, status: RollStatus) => {
      // The dialog path ends here without marking. On the direct path the rejected promise is
      // caught, since otherwise a failed save would surface as an unhandled rejection.
      if (needsReason.includes(status)) ask({ row, status })
      else mark(row, status).catch(() => {}) // a toast has told it
    },
    [mark],
  )
  // The promise of mark goes back to the dialog uncaught, unlike in choose. Submitting does not
  // clear the waiting choice by itself; onClose does.
  const dialog = asked && (
    <CatatanAbsensiModal
      onClose={() => ask(undefined)}
      studentName={rowNameOf(asked.row)}
      status={asked.status}
      onSubmit={(note) => mark(asked.row, asked.status, note)}
    />
  )
  return { ...roll, choose, dialog }
}

/**
 * Rendered only for an unfinished lesson that has a session id, so sesiId is never empty here. The
 * parent passes a rest of 0 while the remaining students are being marked present, which keeps the
 * question from naming a count that is about to change.
 */
function Finish({ sesiId, rest, onDone }: { sesiId: string; rest: number; onDone: () => void }) {
  const finish = useFinishSesi(sesiId)
  const confirm = useConfirm()
  async function end() {
    const isSure = await confirm({
      title: 'Selesaikan sesi KBM?',
      message: rest
        ? `${rest} siswa belum dipindai. Setelah selesai, presensi kelas ini tidak dapat diubah.`
        : 'Setelah selesai, presensi kelas ini tidak dapat diubah.',
      confirmText: 'Selesaikan Sesi',
    })
    // The parent hears of the end only after the server has accepted it. TanStack Query runs a
    // callback given to mutate only while the component is mounted, so Finish has to stay rendered
    // until the answer comes.
    if (isSure) finish.mutate(undefined, { onSuccess: onDone })
  }
  return (
    <ModalFooter>
      <AppButton variant="outline" isLoading={finish.isPending} onClick={() => void end()}>
        {!finish.isPending && <CircleStop aria-hidden />} Selesaikan Sesi
      </AppButton>
    </ModalFooter>
  )
}
