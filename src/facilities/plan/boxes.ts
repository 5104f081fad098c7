/*
 * Cleans plans and boxes as they come in, and holds the geometry and label rules for drawing them.
 * Incoming data goes through `cleanPlan` and `cleanNodes`, after which the other functions can
 * count on finite positions and positive sizes. Positions are in canvas units from the top left,
 * rotation is in degrees about a box's centre, and nothing here alters its arguments.
 */
import type { Raw } from '@/core/records'

import { CANVAS, type DenahNode, type DenahPlan } from './records'

export const MAP_CARRIER = '__MAP_GUIDE_CONFIG__'
export const IMAGE_CARRIER = '__IMAGE_GUIDE_CONFIG__'

/**
 * `cleanNodes` lets these two entries through if they have a position, so they have to be taken
 * out here.
 */
export const withoutCarriers = (nodes: DenahNode[]) =>
  nodes.filter(({ id }) => id !== MAP_CARRIER && id !== IMAGE_CARRIER)

/**
 * Halves round up: 50 becomes 60, and -50 becomes -40.
 */
export const snapToGrid = (value: number, step = 20) => Math.round(value / step) * step

/**
 * The padding keeps the random part at five characters: 0.5 is "0.i" in base 36 and gives "i0000".
 */
export const newNodeId = (prefix = 'node') =>
  `${prefix}-${Date.now()}-${Math.random().toString(36).slice(2, 7).padEnd(5, '0')}`

export const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

/**
 * Does not convert, so the text "12" yields `usual`, as NaN does.
 */
export const numberOr = (value: unknown, usual: number) => (Number.isFinite(value) ? (value as number) : usual)

const textFields = ['label_sub', 'kategori_ruang', 'kelas_id', 'catatan', 'warna_bg', 'warna_border', 'warna_teks']

/** The boxes among what a server or a file holds. Each can be drawn, and has an id of its own. */
export function cleanNodes(elements: unknown): DenahNode[] {
  const ids = new Set<string>()
  return (Array.isArray(elements) ? elements : [])
    .filter(isRecord)
    .filter(({ x, y }) => Number.isFinite(x) && Number.isFinite(y))
    .map((raw) => {
      // The first box with an id keeps it; a later duplicate, or a box without one, gets a new id.
      const id = typeof raw.id === 'string' && raw.id && !ids.has(raw.id) ? raw.id : newNodeId()
      ids.add(id)
      // A text field holding anything but text is left out altogether; fields not listed pass
      // unchanged.
      const legible = Object.entries(raw).filter(
        ([field, value]) => !textFields.includes(field) || typeof value === 'string',
      )
      // Zero, negative and non-numeric sizes give way to the usual one, so a width of -5 becomes
      // 100.
      const size = (value: unknown, usual: number) => (numberOr(value, 0) > 0 ? value : usual)
      // The spread comes first so that the checked values below override the raw ones.
      return {
        ...Object.fromEntries(legible),
        id,
        width: size(raw.width, 100),
        height: size(raw.height, 60),
        rotation: numberOr(raw.rotation, 0),
        label_utama: typeof raw.label_utama === 'string' ? raw.label_utama : '',
      } as DenahNode
    })
}

/**
 * `||` also replaces a 0, which would be useless as a canvas size or grid step, whereas `??` keeps
 * floor 0 and an inactive plan.
 */
export const cleanPlan = (raw: Raw<DenahPlan>): DenahPlan => ({
  id: raw.id,
  nama_denah: raw.nama_denah ?? '',
  tipe: raw.tipe ?? 'MASTER_SARPRAS',
  lantai: raw.lantai ?? 1,
  gedung: raw.gedung,
  canvas_width: raw.canvas_width || CANVAS.canvas_width,
  canvas_height: raw.canvas_height || CANVAS.canvas_height,
  grid_size: raw.grid_size || CANVAS.grid_size,
  elements: cleanNodes(raw.elements),
  is_active: raw.is_active ?? true,
})

/**
 * True for 90, -90 and 270, since 270 % 180 is 90; false for 180 and 45.
 */
export const isQuarterTurned = ({ rotation }: DenahNode) => Math.abs(rotation % 180) === 90

export const centreOf = ({ x, y, width, height }: DenahNode) => ({ x: x + width / 2, y: y + height / 2 })

export type Area = { x: number; y: number; width: number; height: number }

/** What a box covers as it is turned. */
export function areaOf(node: DenahNode): Area {
  // A box of 100 by 60 at (0, 0) turned by 90 degrees keeps its centre (50, 30) and covers 60 by
  // 100 from (20, -20).
  const angle = (node.rotation * Math.PI) / 180
  const [cos, sin] = [Math.abs(Math.cos(angle)), Math.abs(Math.sin(angle))]
  const [width, height] = [node.width * cos + node.height * sin, node.width * sin + node.height * cos]
  const centre = centreOf(node)
  return { x: centre.x - width / 2, y: centre.y - height / 2, width, height }
}

/**
 * Strict comparisons: boxes that merely share an edge do not overlap.
 */
export const overlaps = (a: Area, b: Area) =>
  a.x < b.x + b.width && b.x < a.x + a.width && a.y < b.y + b.height && b.y < a.y + a.height

/** What all boxes cover together; without any, `empty`. */
export function boundsOf(nodes: DenahNode[], empty: Area = { x: 0, y: 0, width: 800, height: 600 }): Area {
  if (!nodes.length) return empty
  const areas = nodes.map(areaOf)
  const [x, y] = [Math.min(...areas.map((area) => area.x)), Math.min(...areas.map((area) => area.y))]
  const width = Math.max(...areas.map((area) => area.x + area.width)) - x
  return { x, y, width, height: Math.max(...areas.map((area) => area.y + area.height)) - y }
}

/** The scale and offset that centre an area in a frame, as large as it fits. */
export function fitInto(area: Area, frame: { width: number; height: number }, margin: number, largest: number) {
  // An area of 800 by 600 at the origin, in a frame of 1000 by 700 with margin 50, allows 1.125
  // and 1. Scale 1 wins if `largest` permits, with offsets 100 and 50.
  const uniformScale = Math.min(
    largest,
    (frame.width - 2 * margin) / area.width,
    (frame.height - 2 * margin) / area.height,
  )
  return {
    uniformScale,
    offsetX: frame.width / 2 - (area.x + area.width / 2) * uniformScale,
    offsetY: frame.height / 2 - (area.y + area.height / 2) * uniformScale,
  }
}

const mirror = ({ flip_h, flip_v }: DenahNode) => `scale(${flip_h ? -1 : 1}, ${flip_v ? -1 : 1})`

/**
 * CSS applies the rightmost function first, so a box is mirrored and then turned.
 */
export const turnOf = (node: DenahNode) => `rotate(${node.rotation}deg) ${mirror(node)}`

/** The block of a box's labels, which never reads mirrored, and stays upright unless the box says otherwise. */
export function labelBlockOf(node: DenahNode) {
  // Only an explicit false lets the text turn with its box. Inside an element turned by `turnOf`
  // the two mirrors cancel, and then the two rotations. An upright block in a quarter-turned box
  // of 100 by 60 is therefore 60 by 100.
  const isUpright = node.kunci_teks_tegak !== false
  const [width, height] = isUpright && isQuarterTurned(node) ? [node.height, node.width] : [node.width, node.height]
  return {
    width,
    height,
    transform: `translate(-50%, -50%) ${mirror(node)} rotate(${isUpright ? -node.rotation : 0}deg)`,
  }
}

export function labelSizeOf(node: DenahNode) {
  const [width, height] = isQuarterTurned(node) ? [node.height, node.width] : [node.width, node.height]
  // Either side can hold the size down: 100 by 60 is small, 120 by 80 medium, 160 by 90 large.
  if (width < 115 || height < 65) return 'small'
  return width < 155 || height < 85 ? 'medium' : 'large'
}

/** In pixels, for a box that is so high on the sheet. */
export const printedLabelSizes = (height: number) => ({
  main: Math.max(9, Math.min(16, Math.round(0.38 * height))),
  sub: Math.max(7, Math.min(11, Math.round(0.24 * height))),
})

/** "R.01", "r 1" and "Ruang 01" name the same room. */
const roomKey = (code: string) =>
  code
    .toUpperCase()
    .replace(/^RUANG/, 'R')
    .replace(/[^A-Z\d]/g, '')
    .replace(/^R?0*(?=\d)/, '')

export function findRoom(nodes: DenahNode[], code = '') {
  const key = roomKey(code)
  // Without this an empty code would match the first box with an empty label.
  if (!key) return undefined
  // The exact label goes first because keys can coincide: "R.1" and "R.01" both reduce to "1".
  return (
    nodes.find(({ label_utama }) => label_utama === code) ??
    nodes.find(({ label_utama }) => roomKey(label_utama) === key)
  )
}
