import type { MouseEvent, PointerEvent } from 'react'
import { createStore } from 'zustand'

import { createCamera } from './camera'
import { followDrag } from './dragging'
import { centreOf, drawingOf, snapToGrid, type DenahNode, type DenahPlan, type Drawing } from './rules'

type State = Drawing & {
  /** What the server has. */
  saved: Drawing
  selection: string[]
  /** The boxes before each edit, and after each that was undone. */
  past: DenahNode[][]
  future: DenahNode[][]
  isSnapping: boolean
  /** Lets the guides be seen through the boxes. */
  isTransparent: boolean
  boxOpacity?: number
}

const UNDO_DEPTH = 50
const SMALLEST = 20

export const isUnsaved = ({ nodes, map, image, saved }: State) =>
  nodes !== saved.nodes || map !== saved.map || image !== saved.image

/**
 * The working copy of one plan. Its operations never change and act by id on what is there now, and a changed box is a
 * new record: so a box is drawn again only when it has changed itself.
 */
export function createEditor(plan: DenahPlan) {
  const saved = drawingOf(plan)
  const store = createStore<State>(() => ({
    ...saved,
    saved,
    selection: [],
    past: [],
    future: [],
    isSnapping: true,
    isTransparent: false,
  }))
  const { getState: get, setState: set } = store
  const camera = createCamera()

  const snap = (value: number) => (get().isSnapping ? snapToGrid(value, plan.grid_size) : Math.round(value))
  const select = (selection: string[]) => set({ selection })

  function setNodes(nodes: DenahNode[]) {
    const ids = new Set(nodes.map(({ id }) => id))
    set({ nodes, selection: get().selection.filter((id) => ids.has(id)) })
  }
  const remember = (before: DenahNode[]) => set({ past: [...get().past.slice(1 - UNDO_DEPTH), before], future: [] })

  /** One edit, which can be undone. */
  function commit(nodes: DenahNode[]) {
    remember(get().nodes)
    setNodes(nodes)
  }

  const changed = (nodes: DenahNode[], ids: string[], change: (node: DenahNode) => Partial<DenahNode>) => {
    const chosen = new Set(ids)
    return nodes.map((node) => (chosen.has(node.id) ? { ...node, ...change(node) } : node))
  }

  /** However far it goes, a drag is one edit. */
  function drag(
    press: PointerEvent,
    ids: string[],
    change: (node: DenahNode, dx: number, dy: number) => Partial<DenahNode>,
  ) {
    const before = get().nodes
    press.stopPropagation()
    followDrag(
      press,
      (dx, dy) => {
        const { zoom } = camera.view.getState()
        set({ nodes: changed(before, ids, (node) => change(node, dx / zoom, dy / zoom)) })
      },
      () => get().nodes !== before && remember(before),
    )
  }

  const isAdding = (event: MouseEvent) => event.shiftKey || event.ctrlKey || event.metaKey

  /** Takes over what the server has now, unless that would cost edits; tells whether it has. */
  function take(drawing: Drawing) {
    if (isUnsaved(get())) return false
    if (JSON.stringify(drawing) !== JSON.stringify(get().saved))
      set({ ...drawing, saved: drawing, selection: [], past: [], future: [] })
    return true
  }

  return {
    store,
    camera,
    snap,
    select,
    commit,
    adopt: (newer: DenahPlan) => void take(drawingOf(newer)),
    take,
    add(node: DenahNode) {
      commit([...get().nodes, node])
      select([node.id])
    },
    /** Selects one box and brings it to the middle, at this zoom at least. */
    pointOut(node: DenahNode, leastZoom = 0) {
      select([node.id])
      camera.centreOn(centreOf(node), Math.max(camera.view.getState().zoom, leastZoom))
    },
    changeSelected: (change: (node: DenahNode) => Partial<DenahNode>) => {
      const { nodes, selection } = get()
      if (selection.length) commit(changed(nodes, selection, change))
    },
    deleteSelected: () => {
      const { nodes, selection } = get()
      if (selection.length) commit(nodes.filter(({ id }) => !selection.includes(id)))
    },
    undo: () => {
      const { nodes, past, future } = get()
      if (!past.length) return
      set({ past: past.slice(0, -1), future: [...future, nodes] })
      setNodes(past.at(-1)!)
    },
    redo: () => {
      const { nodes, past, future } = get()
      if (!future.length) return
      set({ past: [...past, nodes], future: future.slice(0, -1) })
      setNodes(future.at(-1)!)
    },
    changeMap: (change: Partial<Drawing['map']>) => set({ map: { ...get().map, ...change } }),
    changeImage: (change: Partial<Drawing['image']>) => set({ image: { ...get().image, ...change } }),

    onSelect(event: MouseEvent, id: string) {
      event.stopPropagation()
      const { selection } = get()
      if (!isAdding(event)) select([id])
      else select(selection.includes(id) ? selection.filter((other) => other !== id) : [...selection, id])
    },
    onStartDrag(press: PointerEvent, id: string) {
      const isSelected = get().selection.includes(id)
      // A finger that wants to see another part of the plan always lands on some box.
      if (press.pointerType === 'touch' && !isSelected) return
      if (isAdding(press)) return press.stopPropagation()
      if (!isSelected) select([id])
      // The box in hand snaps, and the others keep their distance to it.
      const held = get().nodes.find((node) => node.id === id)!
      drag(press, get().selection, ({ x, y }, dx, dy) => ({
        x: x + Math.max(0, snap(held.x + dx)) - held.x,
        y: y + Math.max(0, snap(held.y + dy)) - held.y,
      }))
    },
    onStartResize(press: PointerEvent, id: string) {
      select([id])
      drag(press, [id], (node, dx, dy) => {
        // The handle has turned with its box, whose opposite corner stays where it is.
        const angle = (node.rotation * Math.PI) / 180
        const [cos, sin, across, down] = [Math.cos(angle), Math.sin(angle), node.flip_h ? -1 : 1, node.flip_v ? -1 : 1]
        const width = Math.max(SMALLEST, snap(node.width + across * (dx * cos + dy * sin)))
        const height = Math.max(SMALLEST, snap(node.height + down * (dy * cos - dx * sin)))
        const [wider, higher] = [(width - node.width) / 2, (height - node.height) / 2]
        const x = Math.round(node.x - wider + across * wider * cos - down * higher * sin)
        return { width, height, x, y: Math.round(node.y - higher + across * wider * sin + down * higher * cos) }
      })
    },
  }
}

export type Editor = ReturnType<typeof createEditor>
