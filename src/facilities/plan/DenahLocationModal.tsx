/*
 * Moves the map to a place found in one of three ways: coordinates typed or pasted, a search by
 * name, or the device's own position. Typed, pasted and searched places meet in goTo, which rounds
 * them, reports them through onChange and closes the modal. The device's position is reported
 * directly and leaves the modal open. Searching runs as a mutation, so it starts on submit and not
 * with each key.
 */
import { useMutation } from '@tanstack/react-query'
import { ClipboardPaste, LocateFixed } from 'lucide-react'
import { useState, type FormEvent } from 'react'
import toast from 'react-hot-toast'

import { geocodingAddress } from '@/core/installation'
import { errorText } from '@/core/request'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'

import { searchPlaces } from './api'
import { coordinatesSearchedFor, parseCoordinates, toSixDecimals, type DenahMapGuideConfig } from './rules'

type Props = { onChange: (place: Partial<DenahMapGuideConfig>) => void; onClose: () => void }

const tabs = [
  { id: 'paste', label: 'Paste Koordinat' },
  { id: 'search', label: 'Cari Nama' },
] as const

/** Places the map: by coordinates, by a place's name, or where the device is. */
export function DenahLocationModal({ onChange, onClose }: Props) {
  // Without a geocoding address the tabs are not drawn, so this stays at 'paste' and submit never
  // starts a search.
  const [tab, setTab] = useState<'paste' | 'search'>('paste')
  const [text, setText] = useState('')
  const search = useMutation({
    mutationFn: searchPlaces,
    // The message appears only for an empty result; otherwise the list below shows the places
    // found.
    onSuccess: (places) =>
      places.length || toast('Nama sekolah tidak ditemukan. Silakan gunakan tab "Paste Koordinat"'),
    onError: (error) => toast.error(`Gagal mencari nama: ${errorText(error, 'Koneksi bermasalah')}`),
  })

  function goTo(place: { lat: number; lng: number; name?: string } | null) {
    // parseCoordinates gives null for text that it cannot read. Handling that here spares both
    // callers a check, and the modal stays open for another try.
    if (!place) return void toast.error('Koordinat tidak dikenali. Contoh: -6.9147, 107.6098')
    const [lat, lng] = [toSixDecimals(place.lat), toSixDecimals(place.lng)]
    // The name falls back to the rounded coordinates, so pasted ones are labelled with the very
    // values that are stored, such as "-6.9147, 107.6098".
    onChange({ lat, lng, zoom: 18.5, location_name: place.name ?? `${lat}, ${lng}` })
    onClose()
  }

  function submit(event: FormEvent) {
    event.preventDefault()
    if (!text.trim()) return
    // Coordinates typed into the name search go straight to the map instead of being sent to the
    // geocoder. On the paste tab the text is always parsed, and unreadable text ends in the
    // message of goTo.
    if (tab === 'paste' || coordinatesSearchedFor(text)) goTo(parseCoordinates(text))
    else search.mutate(text.trim())
  }

  async function paste() {
    // Browsers leave navigator.clipboard undefined outside secure contexts, and some lack
    // readText, hence the check before the call.
    if (!navigator.clipboard?.readText) return void toast.error('Akses clipboard tidak didukung oleh browser Anda')
    try {
      const pasted = (await navigator.clipboard.readText()).trim()
      if (!pasted) return void toast('Clipboard kosong. Silakan salin koordinat dari Google Maps terlebih dahulu')
      // The text goes into the field first, so that a failed parse leaves it there to be
      // corrected.
      setText(pasted)
      goTo(parseCoordinates(pasted))
    } catch (error) {
      // Reading also rejects when the user denies permission, which is the message used if the
      // error brings none.
      toast.error(`Gagal membaca clipboard: ${(error as Error).message || 'Izin ditolak'}`)
    }
  }

  function locate() {
    if (!navigator.geolocation) return void toast.error('Browser tidak mendukung GPS')
    // The id lets the later success or failure replace this notice instead of adding a second one.
    const id = toast('Mendeteksi lokasi perangkat...')
    navigator.geolocation.getCurrentPosition(
      ({ coords }) => {
        const [lat, lng] = [toSixDecimals(coords.latitude), toSixDecimals(coords.longitude)]
        onChange({ lat, lng, zoom: 18, location_name: 'Lokasi GPS Perangkat' })
        // As the modal stays open, the field shows the position that was found, and submitting it
        // applies the same coordinates again through goTo.
        setText(`${lat}, ${lng}`)
        toast.success('Peta bergeser ke lokasi perangkat', { id })
      },
      ({ message }) => toast.error(`Gagal membaca GPS: ${message}`, { id }),
      { enableHighAccuracy: true, timeout: 8000 },
    )
  }

  return (
    <Modal title="Lokasi Peta" size="lg" onClose={onClose}>
      <form className="grid gap-3" onSubmit={submit}>
        {geocodingAddress && <TabSwitcher aria-label="Cara mencari" options={tabs} activeTab={tab} onChange={setTab} />}
        <AppInput
          label={tab === 'paste' ? 'Koordinat atau tautan peta' : 'Nama sekolah atau alamat'}
          value={text}
          onChange={({ target }) => setText(target.value)}
        />
        <div className="flex flex-wrap gap-2">
          <AppButton variant="outline" onClick={() => void paste()}>
            <ClipboardPaste aria-hidden /> Tempel
          </AppButton>
          <AppButton variant="outline" onClick={locate}>
            <LocateFixed aria-hidden /> Lokasi Perangkat
          </AppButton>
        </div>
        {tab === 'search' && (
          <ul className="divide-y" aria-busy={search.isPending}>
            {search.data?.map((place) => (
              <li key={`${place.lat} ${place.lng} ${place.name}`}>
                <button type="button" className="w-full px-2 py-2 text-left hover:bg-hover" onClick={() => goTo(place)}>
                  {place.name}
                </button>
              </li>
            ))}
          </ul>
        )}
        <ModalFooter className="mt-0">
          <AppButton type="submit" isLoading={search.isPending}>
            {tab === 'paste' ? 'Terapkan' : 'Cari'}
          </AppButton>
        </ModalFooter>
      </form>
    </Modal>
  )
}
