/*
 * Spins a wheel of student names on a canvas and shows whom it stopped at. Each spin first takes
 * the last winner out of the candidates, so the pool shrinks until nobody is left. React state
 * holds the candidates and the winner; a ref holds canvas, angle and pending frame, so the
 * animation can redraw without rendering.
 */
import { Triangle } from 'lucide-react'
import { useCallback, useEffect, useRef, useState } from 'react'

import { AppButton } from '@/ui/controls/AppButton'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { useAudioFeedback } from '@/ui/feedback/useAudioFeedback'

import type { NilaiPkl } from './rules'
import { drawWheel, planSpin, TURN } from './wheel'

const namesOf = (rows: NilaiPkl[]) => rows.map(({ nama_siswa }) => nama_siswa)

/** Draws the next student to be called. Nobody is drawn twice. */
export default function SpinSiswaModal({ students, onClose }: { students: NilaiPkl[]; onClose: () => void }) {
  const [candidates, setCandidates] = useState(students)
  const [winner, setWinner] = useState<NilaiPkl>()
  const [isSpinning, setSpinning] = useState(false)
  const { playBeep } = useAudioFeedback()
  const wheel = useRef<{ canvas?: HTMLCanvasElement; angle: number; frame: number }>({ angle: 0, frame: 0 })
  // The ref is read at unmount, so this cancels the latest frame, not the first.
  useEffect(() => () => cancelAnimationFrame(wheel.current.frame), [])
  // Compared by identity, which works because the winner is taken from the candidates themselves.
  const left = candidates.filter((row) => row !== winner)
  // The winner stays under the pointer until the next spin, unless nobody else is left.
  const shown = winner && !left.length ? undefined : candidates
  // A new `shown` makes a new callback, which React calls with the canvas again: that is what
  // redraws a resting wheel.
  const attach = useCallback(
    (canvas: HTMLCanvasElement | null) => {
      if (!canvas) return
      wheel.current.canvas = canvas
      drawWheel(canvas, namesOf(shown ?? []), wheel.current.angle)
    },
    [shown],
  )

  function spin() {
    const now = wheel.current
    // Names and angle are fixed here, for the renders during a spin must not alter what its frames
    // draw.
    const [from, start, names] = [now.angle, performance.now(), namesOf(left)]
    const plan = planSpin(left.length, from)
    let ticked = { angle: from, at: start }
    setCandidates(left)
    setWinner(undefined)
    setSpinning(true)
    const turn = () => {
      const at = performance.now()
      const elapsed = Math.min(1, (at - start) / plan.duration)
      // Slows down towards the end: at half the time, 1 - 0.5³ = 87.5 % of the distance is
      // covered.
      now.angle = from + plan.distance * (1 - (1 - elapsed) ** 3)
      if (now.canvas) drawWheel(now.canvas, names, now.angle)
      // Faster ticks than these would be one tone.
      if (now.angle - ticked.angle >= (0.75 * TURN) / names.length && at - ticked.at > 120) {
        ticked = { angle: now.angle, at }
        void playBeep('scan')
      }
      if (elapsed < 1) return void (now.frame = requestAnimationFrame(turn))
      void playBeep('success')
      // The index counts within `left`, the list that the spin was planned for.
      setWinner(left[plan.winner])
      setSpinning(false)
    }
    turn()
  }

  return (
    <Modal title="Spin Siswa" size="lg" onClose={onClose}>
      <div className="relative mx-auto w-full max-w-100">
        <canvas ref={attach} width={400} height={400} className="w-full" aria-label="Roda pengacak siswa" />
        <Triangle className="absolute top-1/2 right-0 -translate-y-1/2 -rotate-90 fill-current" aria-hidden />
      </div>
      <p role="status" className="min-h-14 text-center text-muted">
        <b className="block text-xl text-ink">{winner?.nama_siswa}</b>
        {winner && `${winner.nama_kelas} • `}
        {left.length ? `${left.length} siswa belum dipanggil` : 'Semua Siswa Sudah Dipanggil!'}
      </p>
      <ModalFooter>
        <AppButton disabled={isSpinning || !left.length} onClick={spin}>
          Putar Roda
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}
