import { geocodingAddress } from '@/core/installation'
import { logger } from '@/core/logger'
import { Failure } from '@/core/request'

import type { Position } from './distance'

/** Where the device is now. A failure says what the user can do about it. */
export const findPosition = () =>
  new Promise<Position>((resolve, reject) => {
    if (!navigator.geolocation)
      return reject(new Failure('Perangkat atau browser Anda tidak mendukung layanan lokasi GPS'))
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

/** Asked directly: neither the school nor the user's token is told to that service. */
async function nameOfPlace({ lat, lng }: Position) {
  if (!geocodingAddress) return undefined
  try {
    const query = `format=json&lat=${lat}&lon=${lng}&zoom=18&addressdetails=1`
    const answer = await fetch(`${geocodingAddress.replace(/\/+$/, '')}/reverse?${query}`, {
      signal: AbortSignal.timeout(8000),
    })
    const { display_name }: { display_name?: unknown } = await answer.json()
    return typeof display_name === 'string' ? display_name : undefined
  } catch (error) {
    logger.warn('Reverse geocoding failed:', error)
    return undefined
  }
}

/** The name of a place, or its coordinates where no service names it. */
export async function lookUpAddress(position: Position) {
  const name = await nameOfPlace(position)
  return { address: name || `Koordinat: ${position.lat.toFixed(6)}, ${position.lng.toFixed(6)}`, isNamed: !!name }
}
