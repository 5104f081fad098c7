import { createStore } from 'zustand'

import { fitInto, type Area, type Point } from './rules'

const within = (zoom: number) => Math.min(3, Math.max(0.15, zoom))

/** What is seen of a plan: a canvas point p is drawn at p × zoom + offset. */
export function createCamera() {
  const view = createStore(() => ({ zoom: 1, x: 0, y: 0 }))
  let stage: HTMLElement | null = null
  const size = () => ({ width: stage?.clientWidth || 800, height: stage?.clientHeight || 600 })
  const middle = () => ({ x: size().width / 2, y: size().height / 2 })

  function toCanvas(point: Point) {
    const { zoom, x, y } = view.getState()
    return { x: (point.x - x) / zoom, y: (point.y - y) / zoom }
  }

  return {
    view,
    attach: (element: HTMLElement | null) => void (stage = element),
    toCanvas,
    /** Where a pointer stands on the stage. */
    onStage({ clientX, clientY }: { clientX: number; clientY: number }) {
      const { left = 0, top = 0 } = stage?.getBoundingClientRect() ?? {}
      return { x: clientX - left, y: clientY - top }
    },
    /** The canvas point in the middle of the stage, once that has a size. */
    centre: () => (stage?.clientWidth ? toCanvas(middle()) : undefined),
    centreOn({ x, y }: Point, zoom = view.getState().zoom) {
      view.setState({ zoom, x: Math.round(middle().x - x * zoom), y: Math.round(middle().y - y * zoom) })
    },
    /** What lies at the anchor stays there. */
    zoomBy(factor: number, anchor = middle()) {
      const point = toCanvas(anchor)
      const zoom = within(view.getState().zoom * factor)
      view.setState({ zoom, x: anchor.x - point.x * zoom, y: anchor.y - point.y * zoom })
    },
    show(area: Area) {
      const { uniformScale } = fitInto(area, size(), size().width < 500 ? 12 : 56, 1.25)
      this.centreOn({ x: area.x + area.width / 2, y: area.y + area.height / 2 }, within(uniformScale))
    },
  }
}

export type Camera = ReturnType<typeof createCamera>
