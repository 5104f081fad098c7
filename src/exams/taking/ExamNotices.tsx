// The dialogs here do not answer to Escape: it leaves fullscreen, which counts as a violation.
import { useStore } from 'zustand'
import { useShallow } from 'zustand/react/shallow'

import { AppButton } from '@/ui/controls/AppButton'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { AppAlert, AppAlertTitle } from '@/ui/feedback/AppAlert'

import type { ExamRoom } from './engine'
import { countAnswers } from './rules'
import { Figures } from './StageCard'

type Props = { room: ExamRoom }

/** What keeps the answers from the server, and what to do about it. */
export function Trouble({ room }: Props) {
  // Without the shallow comparison this would redraw on each tick, because the selector returns a
  // new object each time.
  const { submitError, syncRefusal, isSubmitting, isBusy } = useStore(
    room.state,
    useShallow((state) => ({
      submitError: state.submitError,
      syncRefusal: state.syncRefusal,
      isSubmitting: state.isSubmitting,
      isBusy: state.isBusy,
    })),
  )
  const box = 'mx-gutter mt-gutter'
  // Comes before the error check, so that an error still held from an earlier attempt is not shown
  // while a new one is under way.
  if (isSubmitting)
    return (
      <AppAlert variant="info" className={box}>
        Menyerahkan jawaban Anda…
      </AppAlert>
    )
  if (!submitError && !syncRefusal) return null
  // A failed hand-in takes the title over a refused sync, and only it brings the button to hand in
  // again. A refusal alone leaves reloading the questions as the way out. The two can be present
  // together, and then just the first is named.
  return (
    <AppAlert variant="destructive" className={box}>
      <AppAlertTitle>{submitError ?? syncRefusal}</AppAlertTitle>
      <p>Jawaban Anda masih tersimpan di perangkat ini. Jangan tutup halaman.</p>
      <div className="mt-2 flex flex-wrap gap-2">
        {submitError && (
          <AppButton variant="danger" onClick={room.submit}>
            Serahkan Lagi
          </AppButton>
        )}
        <AppButton variant="outline" isLoading={isBusy} onClick={room.reloadQuestions}>
          Muat Ulang Soal
        </AppButton>
      </div>
    </AppAlert>
  )
}

export function SubmitDialog({ room, onClose }: Props & { onClose: () => void }) {
  const { answers, questions } = useStore(room.state)
  const { answered, doubtful } = countAnswers(answers)
  // Counted from the questions and not from the answers, since a question may have no entry in
  // answers at all. With 40 questions of which 37 have a jawaban, this gives 3. One that is only
  // flagged as doubtful, without a jawaban, counts as open too.
  const open = questions.filter(({ id }) => !answers[id]?.jawaban).length
  // The dialog closes first, so that the progress or the error that Trouble draws on the page
  // behind it is in view.
  function submit() {
    onClose()
    room.submit()
  }
  return (
    <Modal title="Serahkan ujian?" role="alertdialog" disableClose onClose={onClose}>
      <Figures figures={{ Terjawab: answered, 'Ragu-ragu': doubtful, 'Belum Dijawab': open }} />
      <AppAlert variant={open || doubtful ? 'warning' : 'default'} className="mt-4">
        {open > 0 && `Masih ada ${open} soal yang belum dijawab. `}Setelah diserahkan, jawaban tidak dapat diubah.
      </AppAlert>
      <ModalFooter>
        <AppButton variant="outline" data-autofocus onClick={onClose}>
          Periksa Lagi
        </AppButton>
        <AppButton onClick={submit}>Serahkan Ujian</AppButton>
      </ModalFooter>
    </Modal>
  )
}

/**
 * The warning lives in the room's store and not in local state, so it goes away only when the
 * store's value is cleared. The modal and the button both call closeWarning for that.
 */
export function ViolationWarning({ room }: Props) {
  const warning = useStore(room.state, (state) => state.warning)
  if (!warning) return null
  return (
    <Modal title="Pelanggaran Tercatat" role="alertdialog" disableClose onClose={room.closeWarning}>
      <AppAlert variant="destructive">{warning}</AppAlert>
      <ModalFooter>
        <AppButton data-autofocus onClick={room.closeWarning}>
          Kembali ke Ujian
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}
