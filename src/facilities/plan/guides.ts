import { remember } from '@/core/storage'

import { IMAGE_CARRIER, isRecord, MAP_CARRIER, numberOr, withoutCarriers } from './boxes'
import type { DenahImageGuideConfig, DenahMapGuideConfig, DenahNode, DenahPlan, Drawing } from './records'

type TileSource = { url: string; label?: string; maxNativeZoom?: number; subdomains?: string }
/** Where maps get their tiles, by the names that floor plans know them under. Without any, no map is offered. */
export const tileSources = JSON.parse(import.meta.env.VITE_MAP_TILES || '{}') as Record<string, TileSource>
/** Where a floor plan's map begins. */
const campus = {
  lat: Number(import.meta.env.VITE_CAMPUS_LAT || -6.914744),
  lng: Number(import.meta.env.VITE_CAMPUS_LNG || 107.60981),
  name: import.meta.env.VITE_CAMPUS_NAME || 'Kampus Sekolah',
}

const DEFAULT_LAYER = 'google_hybrid'

export const tileSourceOf = (layer: string) =>
  tileSources[layer] ?? tileSources[DEFAULT_LAYER] ?? Object.values(tileSources)[0]

export const showsMap = ({ enabled, layer }: DenahMapGuideConfig) => enabled && !!tileSourceOf(layer)
export const showsImage = ({ enabled, url }: DenahImageGuideConfig) => enabled && !!url

const textOr = (value: unknown, usual: string) => (typeof value === 'string' && value ? value : usual)

export const mapGuideOf = (stored: Record<string, unknown> = {}): DenahMapGuideConfig => ({
  enabled: stored.enabled !== false,
  lat: numberOr(stored.lat, campus.lat),
  lng: numberOr(stored.lng, campus.lng),
  zoom: numberOr(stored.zoom, 18.5),
  opacity: numberOr(stored.opacity, 0.85),
  layer: textOr(stored.layer, DEFAULT_LAYER),
  is_locked: stored.is_locked !== false,
  location_name: textOr(stored.location_name, campus.name),
  rotation: numberOr(stored.rotation, 0),
})

export const imageGuideOf = (stored: Record<string, unknown> = { enabled: false }): DenahImageGuideConfig => ({
  enabled: stored.enabled !== false,
  url: textOr(stored.url, ''),
  file_name: textOr(stored.file_name, '') || undefined,
  opacity: numberOr(stored.opacity, 0.85),
  x: numberOr(stored.x, 0),
  y: numberOr(stored.y, 0),
  scale: numberOr(stored.scale, 1),
  rotation: numberOr(stored.rotation, 0),
  fit: stored.fit === 'cover' || stored.fit === 'original' ? stored.fit : 'contain',
  is_locked: stored.is_locked !== false,
})

const mapKey = (planId: string) => `kelvora_denah_map_${planId}`
const imageKey = (planId: string) => `kelvora_denah_image_${planId}`

/** The plan's own record, else this device's copy. What cannot be read is passed over. */
function storedGuide(
  carrier: DenahNode | undefined,
  key: string,
  isUsable: (record: Record<string, unknown>) => boolean,
) {
  for (const read of [() => carrier?.catatan, () => localStorage.getItem(key)]) {
    try {
      const record: unknown = JSON.parse(read() ?? 'null')
      if (isRecord(record) && isUsable(record)) return record
    } catch {
      // The next source may do.
    }
  }
  return undefined
}

export const loadMapGuideConfig = (elements: DenahNode[], planId: string) =>
  mapGuideOf(
    storedGuide(
      elements.find(({ id }) => id === MAP_CARRIER),
      mapKey(planId),
      ({ lat }) => typeof lat === 'number',
    ),
  )

export const loadImageGuideConfig = (elements: DenahNode[], planId: string) =>
  imageGuideOf(
    storedGuide(
      elements.find(({ id }) => id === IMAGE_CARRIER),
      imageKey(planId),
      ({ url }) => typeof url === 'string',
    ),
  )

export const drawingOf = ({ id, elements }: DenahPlan): Drawing => ({
  nodes: withoutCarriers(elements),
  map: loadMapGuideConfig(elements, id),
  image: loadImageGuideConfig(elements, id),
})

const carrier = (id: string, label_utama: string, record: object): DenahNode => {
  const nowhere = { x: 0, y: 0, width: 0, height: 0, rotation: 0 }
  return { id, ...nowhere, label_utama, kategori_ruang: 'LAINNYA', catatan: JSON.stringify(record) }
}

export const elementsOf = ({ nodes, map, image }: Drawing) => [
  ...withoutCarriers(nodes),
  carrier(MAP_CARRIER, '__MAP_GUIDE__', map),
  carrier(IMAGE_CARRIER, '__IMAGE_GUIDE__', image),
]

/** The plan itself carries them, too. A picture that stands in its address is not copied: it would fill the storage in which the session is kept. */
export function keepGuides(planId: string, { map, image }: Drawing) {
  remember(mapKey(planId), map)
  remember(imageKey(planId), image.url.startsWith('data:') ? null : image)
}

/** How much larger than its area a map must be, so that it covers the corners when it is turned. */
export function mapEnlargement(width: number, height: number, rotation = 0) {
  const angle = (rotation * Math.PI) / 180
  const [cos, sin] = [Math.abs(Math.cos(angle)), Math.abs(Math.sin(angle))]
  return Math.max(1.5, (width * cos + height * sin) / width, (width * sin + height * cos) / height)
}

export const toSixDecimals = (degrees: number) => Number(degrees.toFixed(6))

export const isValidLatLng = (lat: number, lng: number) => Math.abs(lat) <= 90 && Math.abs(lng) <= 180

const decimal = String.raw`(-?\d{1,3}(?:\.\d+)?)`
const sexagesimal = (sides: string) => String.raw`(\d+°\s*\d+'\s*\d+(?:\.\d+)?"\s*[${sides}])`
const pair = String.raw`${decimal}[,\s]+${decimal}`
const pairOfAngles = String.raw`${sexagesimal('NS')}[,\s]+${sexagesimal('EW')}`

function degreesOf(text: string) {
  if (!text.includes('°')) return Number(text)
  const [degrees = 0, minutes = 0, seconds = 0] = text.match(/[\d.]+/g)!.map(Number)
  return (degrees + minutes / 60 + seconds / 3600) * (/[SW]/i.test(text) ? -1 : 1)
}

/** The place that a map link or a pair of coordinates names. */
export function parseCoordinates(text: string) {
  for (const form of [`@${decimal},${decimal}`, `[?&]q=${decimal},${decimal}`, pair, pairOfAngles]) {
    const [lat = NaN, lng = NaN] = new RegExp(form, 'i').exec(text.trim())?.slice(1).map(degreesOf) ?? []
    if (isValidLatLng(lat, lng)) return { lat, lng }
  }
  return null
}

/** In a search a house number and a postcode are no coordinates: the text must be nothing else, or a link. */
export const coordinatesSearchedFor = (text: string) =>
  new RegExp(String.raw`^(https?://\S+|@?${pair}|${pairOfAngles})$`, 'i').test(text.trim())
    ? parseCoordinates(text)
    : null
