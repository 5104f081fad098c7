/*
 * Lets a person confirm attendance by picking a name from a list or, where the caller allows it,
 * by typing an identity number into the same field. The choice goes out through onName or
 * onNumber; sending it and showing the outcome stay with the caller. The frame at the end gives
 * the public attendance pages their common header and width.
 */
import { Search } from 'lucide-react'
import { useState, type ReactNode } from 'react'
import toast from 'react-hot-toast'

import { mentions } from '@/core/search'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'

type Person = { id: string; nama: string }

type Props = {
  /** Where nobody is listed, only a number can be typed. */
  people: Person[]
  isPending: boolean
  onName: (id: string) => void
  /** Where an identity number may be typed in place of a name. */
  onNumber?: (number: string) => void
}

/** Somebody without a login finds the own name in a meeting's list, and confirms. */
export function NameChoice({ people, isPending, onName, onNumber }: Props) {
  const [search, setSearch] = useState('')
  // The choice outlives a change of the search text, even when the person is no longer among those
  // found. The line above the button therefore names who is about to be confirmed.
  const [picked, pick] = useState<Person>()
  const found = people.filter(({ nama }) => mentions(search, nama))
  const withNames = onNumber ? 'Cari nama Anda, atau ketik NIP / NISN / NIK' : 'Cari nama Anda'
  // Spaces are taken out first, so "1980 0101" counts as the number 19800101, while "12a" stays a
  // search for a name. Without onNumber this is always undefined, and digits are mere search text.
  const number = onNumber && /^\d+$/.exec(search.replace(/\s/g, ''))?.[0]

  function confirm() {
    // A typed number goes before a name picked earlier. This agrees with the display, which hides
    // the list and the picked name as long as a number stands in the field.
    if (number) onNumber(number)
    else if (picked) onName(picked.id)
    else
      toast.error(people.length ? 'Silakan cari dan pilih nama Anda terlebih dahulu' : 'Ketik nomor Anda, hanya angka')
  }

  return (
    <div className="grid grid-cols-1 gap-3">
      <AppInput
        label={people.length ? withNames : 'Ketik NIP / NISN / NIK'}
        leftIcon={Search}
        autoComplete="off"
        value={search}
        onChange={({ target }) => setSearch(target.value)}
      />
      <div
        role="radiogroup"
        aria-label="Daftar peserta"
        hidden={!!number || !people.length}
        className="h-72 divide-y overflow-y-auto rounded-md border text-base"
      >
        {found.map((person) => (
          <label
            key={person.id}
            className="flex min-h-11 cursor-pointer items-center gap-3 px-3 py-1 hover:bg-hover has-checked:bg-pick-soft"
          >
            <input
              type="radio"
              name="peserta"
              className="size-4 shrink-0 accent-pick"
              checked={person.id === picked?.id}
              onChange={() => pick(person)}
            />
            {person.nama}
          </label>
        ))}
        {!found.length && <p className="p-4 text-center text-muted">Nama tidak ditemukan. Hubungi panitia rapat.</p>}
      </div>
      {picked && !number && (
        <p className="text-base">
          Hadir sebagai <b>{picked.nama}</b>
        </p>
      )}
      <AppButton isLoading={isPending} onClick={confirm}>
        Konfirmasi Kehadiran
      </AppButton>
    </div>
  )
}

type FrameProps = { title?: string | null; facts?: (string | null | undefined)[] | null; children: ReactNode }

/**
 * Facts that are null or empty are dropped before joining, so a meeting without a place leaves no
 * dangling dot. Without facts the whole line is left out.
 */
export const AttendanceFrame = ({ title, facts, children }: FrameProps) => (
  <div className="min-h-dvh max-sm:bg-surface sm:pb-8">
    <title>Presensi Rapat · Kelvora</title>
    <header className="bg-bar px-5 py-6 on-bar">
      <div className="mx-auto grid max-w-md gap-1">
        <h1 className="text-xl font-semibold text-balance">{title ?? 'Presensi Rapat'}</h1>
        {facts && <p className="text-base">{facts.filter(Boolean).join(' • ')}</p>}
      </div>
    </header>
    <main className="mx-auto max-w-md bg-surface p-5 sm:mt-6 sm:rounded-lg sm:border">{children}</main>
  </div>
)
