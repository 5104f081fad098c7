/*
 * Reads the device's position, looks up its address and offers both for use as a partner's
 * attendance point. Nothing reaches the surrounding form until the user accepts the result;
 * accepting or dismissing it brings the button back for another try.
 */
import { LocateFixed } from 'lucide-react'
import { useState } from 'react'
import toast from 'react-hot-toast'

import { errorText } from '@/core/request'
import { findPosition, lookUpAddress } from '@/internship/attendance/api'
import { haversineDistanceMeters } from '@/internship/attendance/distance'
import { AppButton } from '@/ui/controls/AppButton'
import { AppAlert } from '@/ui/feedback/AppAlert'

import { distanceText, type MitraBody } from './rules'

type DetectedLocation = { lat: number; lon: number; address: string; isNamed: boolean; distanceInfo?: string }

async function detectMitraLocation({ latitude, longitude }: MitraBody): Promise<DetectedLocation | undefined> {
  const waiting = toast.loading('Mencari sinyal GPS dan mendeteksi lokasi keberadaan Anda...')
  try {
    // The loading toast goes as soon as the position is found or refused, before the address
    // lookup starts. The button keeps its loading state until both are done. A failure in either
    // step ends in the catch, so no position is offered without the lookup.
    const { lat, lng: lon } = await findPosition().finally(() => toast.dismiss(waiting))
    return {
      lat,
      lon,
      ...(await lookUpAddress({ lat, lng: lon })),
      distanceInfo:
        latitude && longitude ? distanceText(haversineDistanceMeters(latitude, longitude, lat, lon)) : undefined,
    }
  } catch (error) {
    // The result is undefined after an error, which puts the component back to its initial state
    // with the button ready.
    return void toast.error(errorText(error))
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
  // Three states in one value: undefined is idle, 'searching' is busy, and an object is a result
  // awaiting a decision.
  const [place, setPlace] = useState<DetectedLocation | 'searching'>()
  async function detect() {
    setPlace('searching')
    // A partner not yet stored gives an empty object, and without stored coordinates no distance
    // is worked out.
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
