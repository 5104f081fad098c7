/*
 * Writes a plan's drawing into a JSON document and reads such a document back. On the way out, the
 * boxes and both guides are stored side by side with the plan's details. On the way in, readConfig
 * returns either what could be used or a fault to show, and takes no name, floor or canvas from
 * the file. mergeNodes then serves a caller that wants to add the boxes to those already there.
 */
import { cleanNodes, IMAGE_CARRIER, isRecord, MAP_CARRIER, withoutCarriers } from './boxes'
import { imageGuideOf, mapGuideOf } from './guides'
import type { DenahNode, DenahPlan, Drawing } from './records'

/** The file in which a plan travels to another plan or school. */
export const configDocumentOf = (plan: DenahPlan, { nodes, map, image }: Drawing) => ({
  version: '1.0',
  app: 'Kelvora Spasial Studio',
  exported_at: new Date().toISOString(),
  nama_denah: plan.nama_denah,
  tipe: plan.tipe,
  lantai: plan.lantai,
  gedung: plan.gedung,
  canvas_width: plan.canvas_width,
  canvas_height: plan.canvas_height,
  grid_size: plan.grid_size,
  map_guide_config: map,
  image_guide_config: image,
  total_elements: nodes.length,
  elements: nodes,
})

export function configFileName({ nama_denah, lantai }: Pick<DenahPlan, 'nama_denah' | 'lantai'>, now = new Date()) {
  // Each run of other characters becomes one underscore, so at most one is left to trim at either
  // end: "Denah Lantai 1 (Baru)" gives "denah_lantai_1_baru".
  const slug = (nama_denah || 'denah')
    .toLowerCase()
    .replace(/[^a-z\d]+/g, '_')
    .replace(/^_|_$/g, '')
  // The day is the UTC one, written as eight digits without hyphens.
  return `kelvora_denah_${slug}_lt${lantai}_${now.toISOString().slice(0, 10).replaceAll('-', '')}.json`
}

/** What a file brings. The plan's name, floor and canvas stay its own. */
type Imported = Pick<Drawing, 'nodes'> & Partial<Drawing>

/**
 * Runs on raw elements before they are cleaned, so it must cope with entries that are not objects
 * at all.
 */
const isCarrier = (element: unknown) =>
  isRecord(element) && (element.id === MAP_CARRIER || element.id === IMAGE_CARRIER)

/** An empty text has neither content nor a fault. */
export function readConfig(text: string): { imported?: Imported; fault?: string } {
  if (!text.trim()) return {}
  let parsed: unknown
  try {
    parsed = JSON.parse(text.trim())
  } catch (error) {
    return { fault: `JSON tidak valid: ${(error as Error).message || 'Syntax error'}` }
  }
  // A bare array is accepted as well and read as the list of boxes, without guides.
  const file = Array.isArray(parsed) ? { elements: parsed } : parsed
  if (!isRecord(file)) return { fault: 'Format berkas tidak dikenali sebagai konfigurasi denah yang valid.' }
  const nodes = cleanNodes(Array.isArray(file.elements) && file.elements.filter((element) => !isCarrier(element)))
  // A guide that the file lacks stays undefined. Passing an empty record to mapGuideOf instead
  // would yield a complete default map, as if the file had brought one.
  const map = isRecord(file.map_guide_config) ? mapGuideOf(file.map_guide_config) : undefined
  const image = isRecord(file.image_guide_config) ? imageGuideOf(file.image_guide_config) : undefined
  // A file with a guide but no boxes is still worth importing; only one with none of the three is
  // refused.
  if (!nodes.length && !map && !image)
    return { fault: 'Tidak ditemukan elemen ruangan atau koordinat yang valid dalam data JSON.' }
  return { imported: { nodes, map, image } }
}

/** Both are kept where an added box has the id of one that is there. */
export function mergeNodes(current: DenahNode[], added: DenahNode[]) {
  // Only the added box is renamed, so ids already on the plan, and a selection that refers to
  // them, keep their meaning.
  const taken = new Set(current.map(({ id }) => id))
  return [
    ...withoutCarriers(current),
    ...added.map((node) => (taken.has(node.id) ? { ...node, id: `${node.id}-import-${Date.now()}` } : node)),
  ]
}
