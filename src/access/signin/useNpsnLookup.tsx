/*
 * Looks up a school by its number and keeps one note about the latest lookup. `ask` writes the
 * note and returns the record; `noteOn` and `refusalOf` read it back for the number they are
 * given.
 */
import { useState, type ReactNode } from 'react'

import { platformDomain } from '@/core/platform'

import { signinApi, type RegisteredSchool } from './api'

/** Who holds a national school number. */
export function useNpsnLookup() {
  const [note, setNote] = useState<{ number: string; text?: ReactNode; refusal?: string }>()
  // A note counts only for its own number, so it disappears as soon as another is typed.
  const noteOn = (number: string) => (note?.number === number ? note : undefined)
  return {
    noteOn: (number: string) => noteOn(number)?.text,
    /** Why the school with this number can't register. */
    refusalOf: (number: string) => noteOn(number)?.refusal,
    /** The school's record, when it can still register. */
    async ask(number: string): Promise<RegisteredSchool['data']> {
      const tell = (text: ReactNode) => setNote({ number, text })
      tell('Mencari sekolah...')
      try {
        const found = await signinApi.lookupNpsn(number)
        if (found?.is_registered && found.registered_info) {
          const { name, subdomain } = found.registered_info
          const host = subdomain && `(${subdomain}.${platformDomain})`
          // With name `SMA 1` and subdomain `sma1` this reads `Sekolah Sudah Terdaftar: SMA 1
          // (sma1.…)`; a missing part is left out.
          const refusal = [`Sekolah Sudah Terdaftar${name ? `: ${name}` : ''}`, host].filter(Boolean).join(' ')
          setNote({ number, refusal })
          return undefined
        }
        tell(<span className="text-success-ink">{found?.data?.nama}</span>)
        // Replaces the note set just above, since the last state update wins.
        if (!found) tell('Sekolah tidak ditemukan')
        return found?.data
      } catch {
        tell('Data tidak ditemukan')
        return undefined
      }
    },
  }
}
