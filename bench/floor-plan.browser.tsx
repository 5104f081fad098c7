/*
 * Measures one step of dragging a box on a plan of 500 boxes against a plan of 10. The plan is
 * drawn once, and each run then sends pointer events to the first box and waits for a paint after
 * every move. Getters on the other boxes count their drawings, and a run fails if there were any.
 */
import { flushSync } from 'react-dom'

import { createEditor } from '@/facilities/plan/editor'
import { PlanFrame } from '@/facilities/plan/PlanFrame'
import { RoomList } from '@/facilities/plan/RoomList'
import { cleanPlan, type DenahNode } from '@/facilities/plan/rules'

import { painted, show } from './harness/browser.ts'
import type { Benchmark } from './harness/measure.ts'

const MOVES = 10

const dragging = (count: number) => async () => {
  const elements = Array.from({ length: count }, (_, n): DenahNode => {
    // Twenty boxes to a row: box 21 stands at x 140 and y 84.
    const place = { x: 20 + (n % 20) * 120, y: 20 + Math.floor(n / 20) * 64, width: 100, height: 60, rotation: 0 }
    return { id: `box-${n}`, ...place, label_utama: `R.${n}`, label_sub: 'XI PPLG 1' }
  })
  const denah = cleanPlan({ id: 'plan', elements })
  const editor = createEditor(denah)
  // Only the drawing of a box asks whether it is mirrored.
  let redrawn = 0
  const isMirrored = () => {
    redrawn++
    return false
  }
  // The dragged box is left out, since it has to be drawn again. The getters go on the store's own
  // nodes, before the first drawing.
  for (const node of editor.store.getState().nodes.slice(1)) Object.defineProperty(node, 'flip_h', { get: isMirrored })

  const stage = await show(
    <div className="flex h-dvh flex-col">
      <PlanFrame
        editor={editor}
        denah={denah}
        denahList={[denah]}
        isReadOnly={false}
        onSelectDenah={() => {}}
        panel={(done) => <RoomList editor={editor} onPicked={done} />}
      />
    </div>,
  )
  const box = stage.querySelector('[data-box] > div')!
  const point = (type: string, clientX: number) =>
    flushSync(() => box.dispatchEvent(new PointerEvent(type, { bubbles: true, clientX })))

  return async () => {
    redrawn = 0
    // Takes back the drag of the run before, so that the box starts from x 20 again. The count is
    // reset first, so other boxes drawn by this step count too.
    editor.undo()
    point('pointerdown', 0)
    const start = performance.now()
    for (let move = 1; move <= MOVES; move++) {
      point('pointermove', move * 30)
      await painted()
    }
    // The time of one move, its wait for the paint included.
    const milliseconds = (performance.now() - start) / MOVES
    point('pointerup', 0)
    // Box 0 was placed at x 20; without this check a drag that did nothing would pass as a fast
    // one.
    if (editor.store.getState().nodes[0]!.x === 20) throw new Error('The box has not moved.')
    if (redrawn) throw new Error('Other boxes were drawn again.')
    return { milliseconds }
  }
}

export default {
  title: 'A step of dragging one of 500 boxes, which redraws no other',
  goal: 2,
  against: 'one of 10 boxes',
  runs: 3,
  ours: dragging(500),
  reference: dragging(10),
} satisfies Benchmark
