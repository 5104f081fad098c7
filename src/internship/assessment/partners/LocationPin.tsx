/*
 * Finds the device's position, looks up an address for it and lets the user take or dismiss the
 * result. LocationPin starts detectMitraLocation, which asks the browser for coordinates and then
 * nameOfPlace for an address. A failed search ends in a toast and undefined, which brings the
 * button back. The owner learns of a place only through onTake, once the user accepts it.
 */
import { LocateFixed } from 'lucide-react'
import { useState } from 'react'
import toast from 'react-hot-toast'

import { logger } from '@/core/logger'
import { geocodingAddress } from '@/core/settings'
import { haversineDistanceMeters } from '@/internship/operations/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { AppAlert } from '@/ui/feedback/AppAlert'

import { distanceText, type MitraBody } from './rules'

/**
 * isNamed tells a looked-up address from the coordinate text used in its place. distanceInfo is
 * absent when the partner has no stored point to measure from.
 */
type DetectedLocation = { lat: number; lon: number; address: string; isNamed: boolean; distanceInfo?: string }

/**
 * The code a browser's geolocation error carries when the user has refused access.
 */
const PERMISSION_DENIED = 1

/** Asked directly: neither the school nor the user's token is told to that service. */
async function nameOfPlace(lat: number, lon: number): Promise<string | undefined> {
  if (!geocodingAddress) return undefined
  // A failed request, an unreadable answer or the 8-second timeout gives undefined instead of an
  // error, so a position is still usable without its address.
  try {
    const query = `format=json&lat=${lat}&lon=${lon}&zoom=18&addressdetails=1`
    // Trailing slashes are cut from the configured address, so the path does not begin with two.
    const answer = await fetch(`${geocodingAddress.replace(/\/+$/, '')}/reverse?${query}`, {
      signal: AbortSignal.timeout(8000),
    })
    const { display_name } = await answer.json()
    return typeof display_name === 'string' ? display_name : undefined
  } catch (error) {
    logger.warn('Reverse geocoding failed:', error)
    return undefined
  }
}

async function detectMitraLocation({ latitude, longitude }: MitraBody): Promise<DetectedLocation | undefined> {
  // The void turns the toast's return value into undefined, which callers read as no location.
  if (!navigator.geolocation) return void toast.error('Perangkat atau browser Anda tidak mendukung layanan lokasi GPS')
  const waiting = toast.loading('Mencari sinyal GPS dan mendeteksi lokasi keberadaan Anda...')
  try {
    // Wraps the browser's callbacks in a promise. The loading toast is dismissed on success and
    // failure alike, before the address is looked up. A maximumAge of 0 rules out a cached
    // position, and the search gives up after 15 seconds.
    const { coords } = await new Promise<GeolocationPosition>((resolve, reject) =>
      navigator.geolocation.getCurrentPosition(resolve, reject, {
        enableHighAccuracy: true,
        timeout: 15_000,
        maximumAge: 0,
      }),
    ).finally(() => toast.dismiss(waiting))
    const { latitude: lat, longitude: lon } = coords
    const name = await nameOfPlace(lat, lon)
    return {
      lat,
      lon,
      address: name || `Koordinat: ${lat.toFixed(6)}, ${lon.toFixed(6)}`,
      isNamed: !!name,
      distanceInfo:
        latitude && longitude ? distanceText(haversineDistanceMeters(latitude, longitude, lat, lon)) : undefined,
    }
  } catch (error) {
    logger.warn('Geolocation failed:', error)
    return void toast.error(
      (error as GeolocationPositionError).code === PERMISSION_DENIED
        ? 'Izin lokasi ditolak. Silakan aktifkan izin lokasi di browser Anda.'
        : 'Gagal mendapatkan lokasi. Pastikan GPS perangkat Anda aktif.',
    )
  }
}

/** Offers the device's position as the partner's attendance point. */
export function LocationPin({
  stored,
  onTake,
}: {
  stored?: MitraBody | null
  onTake: (place: DetectedLocation) => void
}) {
  // Undefined shows the button, "searching" shows it loading, and an object shows the found place
  // with its two choices.
  const [place, setPlace] = useState<DetectedLocation | 'searching'>()
  async function detect() {
    setPlace('searching')
    // Without a stored partner the empty object has no coordinates, so the distance is simply left
    // out.
    setPlace(await detectMitraLocation(stored ?? {}))
  }
  if (typeof place !== 'object') {
    return (
      <AppButton variant="outline" className="col-span-full" isLoading={!!place} onClick={() => void detect()}>
        {!place && <LocateFixed aria-hidden />} Pin Lokasi Saya Saat Ini
      </AppButton>
    )
  }
  return (
    <AppAlert variant="info" className="col-span-full">
      <p className="font-semibold">{place.address}</p>
      <p>{place.distanceInfo}</p>
      <div className="mt-2 flex gap-2">
        <AppButton
          size="sm"
          variant="outline"
          onClick={() => {
            // The owner is handed the place before it is cleared here, which returns the component
            // to its button.
            onTake(place)
            setPlace(undefined)
          }}
        >
          Gunakan Titik Ini
        </AppButton>
        <AppButton size="sm" variant="ghost" onClick={() => setPlace(undefined)}>
          Abaikan
        </AppButton>
      </div>
    </AppAlert>
  )
}
