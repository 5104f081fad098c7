/*
 * Asks the device for its position and a geocoding service for the name of a place. The two fail
 * differently: `findPosition` rejects with a message for the user, while `lookUpAddress` falls
 * back to the coordinates.
 */
import { logger } from '@/core/logger'
import { Failure } from '@/core/request'
import { geocodingAddress } from '@/core/settings'

import type { Position } from './rules'

/** Where the device is now. A failure says what the user can do about it. */
export const findPosition = () =>
  new Promise<Position>((resolve, reject) => {
    if (!navigator.geolocation)
      return reject(new Failure('Perangkat atau browser Anda tidak mendukung layanan lokasi GPS'))
    // `maximumAge: 0` refuses a cached position. A timeout after 15 seconds gets the second
    // message, as does any failure other than a denied permission.
    navigator.geolocation.getCurrentPosition(
      ({ coords }) => resolve({ lat: coords.latitude, lng: coords.longitude }),
      ({ code, PERMISSION_DENIED }) =>
        reject(
          new Failure(
            code === PERMISSION_DENIED
              ? 'Izin lokasi ditolak. Silakan aktifkan izin lokasi di browser Anda.'
              : 'Gagal mendapatkan lokasi. Pastikan GPS perangkat Anda aktif.',
          ),
        ),
      { enableHighAccuracy: true, timeout: 15_000, maximumAge: 0 },
    )
  })

/** The name of a place, or its coordinates where no service names it. */
export async function lookUpAddress({ lat, lng }: Position) {
  const coordinates = `Koordinat: ${lat.toFixed(6)}, ${lng.toFixed(6)}`
  if (!geocodingAddress) return coordinates
  try {
    const query = `format=json&lat=${lat}&lon=${lng}&zoom=18&addressdetails=1`
    // Trailing slashes are cut so that the path gets just one. After 8 seconds the request is
    // aborted, which ends in the `catch`.
    const answer = await fetch(`${geocodingAddress.replace(/\/+$/, '')}/reverse?${query}`, {
      signal: AbortSignal.timeout(8000),
    })
    // An answer that is not JSON also lands in the `catch`.
    const { display_name }: { display_name?: string } = await answer.json()
    return display_name || coordinates
  } catch (error) {
    logger.warn('Reverse geocoding failed:', error)
    return coordinates
  }
}
