/*
 * Draws a numbered grid of the questions, coloured by how far each has come, with a legend below.
 * Answers, flags and the current place come from the store, and a click sends the new place back
 * to the room, which moves the question on screen as well.
 */
import clsx from 'clsx'
import { useStore } from 'zustand'

import type { ExamRoom } from './engine'

/**
 * The keys are more than names: they are read out in each button's label and printed in the
 * legend, in this order. Changing one means changing it where the state is chosen below.
 */
const looks = {
  terjawab: 'border-pick bg-pick text-on-status',
  'ragu-ragu': 'border-warning bg-warning-soft text-warning-ink',
  'belum dijawab': 'border-line-strong bg-surface',
}

export function QuestionMap({ room, onPicked }: { room: ExamRoom; onPicked?: () => void }) {
  // Each selector returns a value as it stands in the store, so no shallow comparison is needed
  // and a tick redraws nothing here.
  const questions = useStore(room.state, (state) => state.questions)
  const answers = useStore(room.state, (state) => state.answers)
  const shown = useStore(room.state, (state) => state.index)
  return (
    <nav aria-label="Daftar soal" className="grid gap-3">
      <div className="grid grid-cols-5 gap-2">
        {questions.map(({ id }, index) => {
          const { jawaban, isRagu } = answers[id] ?? {}
          // Doubt wins over an answer: with jawaban 'B' and the flag set, the button has the
          // doubtful look but still shows the B.
          const state = isRagu ? 'ragu-ragu' : jawaban ? 'terjawab' : 'belum dijawab'
          return (
            <button
              key={id}
              type="button"
              aria-label={`Soal ${index + 1}, ${state}`}
              aria-current={index === shown}
              className={clsx(
                'h-control rounded-md border font-semibold',
                looks[state],
                index === shown && 'ring-2 ring-ink ring-offset-2 ring-offset-surface',
              )}
              onClick={() => {
                // The room counts from 0 and the labels from 1, so the button marked 7 asks for
                // place 6.
                room.goTo(index)
                onPicked?.()
              }}
            >
              {index + 1}
              {jawaban && <span className="ml-0.5 text-xs font-normal">{jawaban}</span>}
            </button>
          )
        })}
      </div>
      <ul className="flex flex-wrap gap-x-3 text-xs text-muted">
        {Object.entries(looks).map(([state, look]) => (
          <li key={state} className="flex items-center gap-1">
            <span className={clsx('size-3 rounded-sm border', look)} /> {state}
          </li>
        ))}
      </ul>
    </nav>
  )
}
