/*
 * Looks up a student or teacher by name or number and hands the chosen person to the caller. The
 * text belongs to the caller, which can therefore clear it after a pick; the query follows it 300
 * ms behind. A card read while the field has the focus is taken out of the text and goes to onCard
 * instead.
 */
import { useQuery } from '@tanstack/react-query'
import { Search } from 'lucide-react'

import { useDebounce } from '@/core/debounce'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { Reading } from '@/ui/feedback/Feedback'
import { SHORTEST_CODE, useScansWithin } from '@/ui/form/useScansWithin'
import { PersonPhoto } from '@/ui/people/PersonPhoto'

import { gateCandidatesQuery } from './queries'
import type { ManualInputCandidate } from './rules'

type Props = {
  text: string
  onTextChange: (text: string) => void
  onPick: (person: ManualInputCandidate) => void
  /** Where a card reader types along. */
  onCard?: (code: string) => void
  /**
   * Disables the buttons while a tap is under way, but leaves the field open for typing.
   */
  isBusy: boolean
}

/** Finds somebody who stands at the gate without a card. */
export default function GatePersonSearch({ text, onTextChange, onPick, onCard, isBusy }: Props) {
  // Trimmed before the delay, so spaces at either end do not start another search.
  const search = useDebounce(text.trim(), 300)
  // The next student's card must not be lost in a name that is being looked up.
  const hearReader = useScansWithin(
    () => text,
    (code, before) => {
      // False means that the code was not taken as a card: nobody listens for cards, or it is too
      // short for one.
      if (!onCard || code.length < SHORTEST_CODE) return false
      // Puts back what stood there before the card, so that a half-typed name survives without the
      // card's digits.
      onTextChange(before)
      onCard(code)
      return true
    },
  )
  const hits = useQuery(gateCandidatesQuery(search))
  // Both texts must be long enough. When 'bu' is cut to 'b', the old hits vanish at once although
  // `search` still holds 'bu'. When 'bu' has just been typed, nothing shows until `search` has
  // caught up, so no empty result is announced too early.
  const isAsked = text.trim().length >= 2 && search.length >= 2
  return (
    <div>
      <AppInput
        type="search"
        aria-label="Cari siswa atau guru"
        placeholder="Tanpa kartu? Ketik nama, NIS atau NIP..."
        autoComplete="off"
        leftIcon={Search}
        value={text}
        onKeyDown={hearReader}
        onChange={({ target }) => onTextChange(target.value)}
      />
      {isAsked && !hits.data && <Reading query={hits} name="Hasil pencarian" />}
      {isAsked && hits.data?.length === 0 && <p className="pt-3 text-muted">Tidak ada siswa atau guru yang cocok.</p>}
      <ul className="divide-y">
        {isAsked &&
          hits.data?.map((person) => (
            <li key={person.id} className="flex items-center gap-3 py-2">
              <PersonPhoto name={person.displayName} foto={person.foto} variant="circle" />
              <div className="min-w-0 grow">
                <p className="font-medium wrap-anywhere">{person.displayName}</p>
                <p className="text-sm wrap-anywhere text-muted">
                  {person.displayId} • {person.subLabel}
                </p>
              </div>
              <AppButton
                variant="outline"
                aria-label={`Catat ${person.displayName}`}
                disabled={isBusy}
                onClick={() => onPick(person)}
              >
                Catat
              </AppButton>
            </li>
          ))}
      </ul>
    </div>
  )
}
