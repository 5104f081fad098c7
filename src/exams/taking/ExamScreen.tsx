/*
 * Lays out the exam itself: the bar, the question on screen, the steps between questions and the
 * map, with the dialogs over them. The parts share no props beyond the room; each picks its own
 * fields from the store, and navigation, answers and flags go back through the room's methods.
 * Moving on changes the index in the store, which makes the question part scroll up, take the
 * focus and fetch the next question's pictures ahead. Only the open dialog is local state.
 */
import { ChevronLeft, ChevronRight, Flag, LayoutGrid, RefreshCw } from 'lucide-react'
import { useEffect, useRef, useState, type SyntheticEvent } from 'react'
import { useStore } from 'zustand'
import { useShallow } from 'zustand/react/shallow'

import { resolveMediaUrl } from '@/core/request'
import { CbtOptionsRenderer } from '@/exams/questions/CbtOptionsRenderer'
import { CbtQuestionStimulus } from '@/exams/questions/CbtQuestionStimulus'
import type { ExamQuestion } from '@/exams/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { TabGuard } from '@/ui/dialog/TabGuard'

import type { ExamRoom } from './engine'
import { ExamBar } from './ExamBar'
import { SubmitDialog, Trouble, ViolationWarning } from './ExamNotices'
import { QuestionMap } from './QuestionMap'
import { useExamWatch } from './useExamWatch'

type Props = { room: ExamRoom }

/** Each part reads only what it shows: a tick of the clock draws no question again. */
export function ExamScreen({ room }: Props) {
  // One value for both dialogs, so they cannot be open together: choosing to finish from within
  // the map replaces the map with the hand-in dialog. The violation warning stands outside this
  // and can appear over either.
  const [dialog, open] = useState<'map' | 'submit'>()
  const close = () => open(undefined)
  const page = useRef<HTMLDivElement>(null)
  useExamWatch(room)
  // Used twice, in the side column and in the map dialog, because the column is hidden on narrow
  // screens.
  const actions = (
    <>
      <ReloadButton room={room} />
      <AppButton variant="outline" onClick={() => open('submit')}>
        Selesaikan Ujian
      </AppButton>
    </>
  )
  return (
    <>
      {/* One Tab further would lie the browser's own bar, and whoever goes there has left the exam. */}
      <TabGuard panel={page} />
      <div ref={page} className="flex min-h-dvh flex-col">
        <ExamBar room={room} />
        <div className="mx-auto flex w-full max-w-6xl grow gap-5 lg:grow-0 lg:items-start lg:p-gutter">
          <main className="flex min-w-0 grow flex-col bg-surface lg:min-h-112 lg:rounded-lg lg:border">
            <Trouble room={room} />
            <Question room={room} />
            <Steps room={room} onMap={() => open('map')} onSubmit={() => open('submit')} />
          </main>
          <aside className="grid w-72 shrink-0 gap-3 rounded-lg border bg-surface p-4 max-lg:hidden">
            <QuestionMap room={room} />
            {actions}
          </aside>
        </div>
      </div>
      <TabGuard panel={page} isEnd />
      {dialog === 'map' && (
        <Modal title="Daftar Soal" placement="bottom" closeLabel="Tutup daftar soal" onClose={close}>
          <QuestionMap room={room} onPicked={close} />
          <ModalFooter>{actions}</ModalFooter>
        </Modal>
      )}
      {dialog === 'submit' && <SubmitDialog room={room} onClose={close} />}
      <ViolationWarning room={room} />
    </>
  )
}

/**
 * Loads a question's pictures into detached images, so the browser may have them before the
 * question is shown.
 */
function preload({ gambar_stimulus_url, opsi_jawaban_json }: ExamQuestion) {
  for (const address of [gambar_stimulus_url, ...opsi_jawaban_json.map(({ gambar_url }) => gambar_url)]) {
    // The order of the properties matters: Object.assign sets them one by one, and setting src
    // starts the request, so the referrer policy has to be in place before it.
    if (address) Object.assign(new Image(), { referrerPolicy: 'no-referrer', src: resolveMediaUrl(address) })
  }
}

/** A picture that a weak signal has lost is asked for again, while its question is on screen. */
function askAgain({ target }: SyntheticEvent) {
  const picture = target as HTMLImageElement
  // Setting src to its own value starts the load anew. If that fails too, the new error event
  // leads back here, so attempts follow five seconds after each failure until the picture loads or
  // leaves the page with its question.
  setTimeout(() => picture.isConnected && picture.setAttribute('src', picture.src), 5000)
}

function Question({ room }: Props) {
  // The lock is worked out inside the selector, so secondsLeft itself is not subscribed to. From
  // 66 to 65 it stays false and nothing is redrawn; it turns true when the time reaches 0 or the
  // hand-in starts.
  const { questions, loads, index, answers, isLocked } = useStore(
    room.state,
    useShallow((state) => ({
      questions: state.questions,
      loads: state.loads,
      index: state.index,
      answers: state.answers,
      isLocked: state.isSubmitting || !state.secondsLeft,
    })),
  )
  // On the last question there is no next one, and the preload below is skipped.
  const [question, next] = [questions[index], questions[index + 1]]
  const heading = useRef<HTMLHeadingElement>(null)
  // Runs when another question comes on screen, not when an answer changes, so choosing an option
  // moves neither the page nor the focus. The heading's tabIndex of -1 lets it take focus from
  // code while the Tab key passes it by.
  useEffect(() => {
    document.documentElement.scrollTop = 0
    // It is read out, and the next Tab leads to its answers.
    heading.current?.focus({ preventScroll: true })
  }, [question?.id])
  useEffect(() => {
    if (next) preload(next)
  }, [next])
  // Must stay below the hooks, which React needs in the same order on each render. It covers an
  // empty list as well as an index past its end.
  if (!question)
    return <p className="grow p-gutter text-muted">Soal belum tersedia. Muat ulang soal atau hubungi pengawas.</p>
  // The key holds loads beside the id, so a change in loads builds the section afresh even for the
  // same question. Error events of pictures do not bubble, which is why they are caught in the
  // capture phase.
  return (
    <section
      key={`${question.id} ${loads}`}
      className="grid grow grid-cols-1 content-start gap-4 p-gutter"
      onErrorCapture={askAgain}
    >
      <h2 ref={heading} tabIndex={-1} className="text-sm font-semibold text-muted outline-none">
        Soal No. {index + 1} dari {questions.length}
      </h2>
      <CbtQuestionStimulus
        content={question.konten_pertanyaan}
        imageUrl={question.gambar_stimulus_url}
        className="text-lg leading-relaxed select-none"
      />
      <CbtOptionsRenderer
        modeContext="exam"
        options={question.opsi_jawaban_json}
        selected={answers[question.id]?.jawaban}
        readOnly={isLocked}
        onSelect={(kode) => room.choose(question.id, kode)}
      />
    </section>
  )
}

function Steps({ room, onMap, onSubmit }: Props & { onMap: () => void; onSubmit: () => void }) {
  // Boils the questions and answers down to four plain values, so an answer redraws these buttons
  // only if one of the four changes.
  const { index, id, isLast, isRagu } = useStore(
    room.state,
    useShallow(({ questions, answers, index: place }) => {
      const shown = questions[place]?.id ?? ''
      // With 40 questions, place 39 is the last. An empty list also counts as last, 0 being more
      // than -1, so there the button to finish stands in place of the one to go on. Together with
      // the back button being disabled at 0, this keeps goTo within the list.
      return { index: place, id: shown, isLast: place >= questions.length - 1, isRagu: !!answers[shown]?.isRagu }
    }),
  )
  return (
    <nav
      aria-label="Langkah ujian"
      className="sticky bottom-0 flex flex-wrap justify-end gap-2 border-t bg-surface px-gutter py-3 lg:rounded-b-lg"
    >
      <AppButton variant="outline" disabled={!index} onClick={() => room.goTo(index - 1)}>
        <ChevronLeft aria-hidden /> <span className="max-sm:sr-only">Sebelumnya</span>
      </AppButton>
      <AppButton variant="outline" className="lg:hidden" onClick={onMap}>
        <LayoutGrid aria-hidden /> <span className="max-sm:sr-only">Daftar Soal</span>
      </AppButton>
      <AppButton
        variant={isRagu ? 'warning' : 'outline'}
        aria-pressed={isRagu}
        disabled={!id}
        className="mx-auto"
        onClick={() => room.toggleDoubt(id)}
      >
        <Flag aria-hidden /> Ragu
      </AppButton>
      {isLast ? (
        <AppButton onClick={onSubmit}>Selesai</AppButton>
      ) : (
        <AppButton onClick={() => room.goTo(index + 1)}>
          Lanjut <ChevronRight aria-hidden />
        </AppButton>
      )}
    </nav>
  )
}

/**
 * A component of its own, so that a change of isBusy redraws the button and not the whole screen.
 */
function ReloadButton({ room }: Props) {
  const isBusy = useStore(room.state, (state) => state.isBusy)
  return (
    <AppButton variant="ghost" isLoading={isBusy} onClick={room.reloadQuestions}>
      {!isBusy && <RefreshCw aria-hidden />} Muat Ulang Soal
    </AppButton>
  )
}
