export const HUBIN_ATTENDANCE_CONFIG = {
  DEFAULT_RADIUS_METERS: 100,
  EARTH_RADIUS_METERS: 6_371_000,
  SCHEDULE: { CHECK_IN_TIME: '07:00:00', CHECK_OUT_TIME: '16:00:00' },
} as const

const { DEFAULT_RADIUS_METERS, EARTH_RADIUS_METERS } = HUBIN_ATTENDANCE_CONFIG

const radians = (degrees: number) => (degrees * Math.PI) / 180

/** Metres between two positions, along the earth's surface. */
export function haversineDistanceMeters(lat1: number, lon1: number, lat2: number, lon2: number) {
  const a =
    Math.sin(radians(lat2 - lat1) / 2) ** 2 +
    Math.cos(radians(lat1)) * Math.cos(radians(lat2)) * Math.sin(radians(lon2 - lon1) / 2) ** 2
  return EARTH_RADIUS_METERS * 2 * Math.atan2(Math.sqrt(a), Math.sqrt(1 - a))
}

export type Position = { lat: number; lng: number }

/** Without a distance there is no point to measure to, and the photo is the evidence. */
export type DistanceInfo = { distance: number | null; inRange: boolean }

type Numbers<Field extends string> = Partial<Record<Field, number | null>>
type Workplace = Numbers<'lat_override' | 'lon_override' | 'radius_override'> & {
  is_flexible_location?: boolean | null
  Mitra?: Numbers<'latitude' | 'longitude' | 'radius'> | null
}

/** Where an intern is expected: at the placement's own point, else the partner's. A flexible location is anywhere. */
export function geofenceOf({ is_flexible_location, lat_override, lon_override, radius_override, Mitra }: Workplace) {
  const [lat, lng] = lat_override && lon_override ? [lat_override, lon_override] : [Mitra?.latitude, Mitra?.longitude]
  if (is_flexible_location || !lat || !lng) return undefined
  return { lat, lng, radius: radius_override || Mitra?.radius || DEFAULT_RADIUS_METERS }
}

export function distanceTo(workplace: Workplace, position?: Position | null): DistanceInfo {
  const fence = geofenceOf(workplace)
  if (!fence || !position) return { distance: null, inRange: false }
  const distance = haversineDistanceMeters(position.lat, position.lng, fence.lat, fence.lng)
  return { distance, inRange: distance <= fence.radius }
}
