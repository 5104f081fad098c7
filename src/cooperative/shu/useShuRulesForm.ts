import { useState, type FormEvent } from 'react'
import toast from 'react-hot-toast'

import { isSame, mergeEdits } from '@/core/edits'
import { useUnsaved } from '@/ui/dialog/Unsaved'

import { sharesAsNumbers, sharesAsText, sumOfShares, type ShuConfig, type TypedShuConfig } from './rules'

const refusals = {
  settings: (sum: number) => `Total persentase harus tepat 100%! (Saat ini: ${sum}%)`,
  shu: (sum: number) => `Total persentase alokasi harus tepat 100%. Saat ini: ${sum}%`,
}

/** The page that the form stands on. */
export type RulesPlace = keyof typeof refusals

/** What `ShuRulesForm` needs. The shares that were typed lie over the rules, however often they are read again. */
export function useShuRulesForm(stored: ShuConfig, place: RulesPlace, save: (config: TypedShuConfig) => void) {
  const [typed, setTyped] = useState<{ mine: TypedShuConfig; before: TypedShuConfig }>()
  const theirs = sharesAsText(stored)
  const config = typed ? mergeEdits({ ...typed, theirs }).merged : theirs
  const setConfig = (mine: TypedShuConfig) => setTyped({ mine, before: theirs })
  const isSaved = !!typed && isSame(config, theirs)
  // From then on it follows the others again: the next save must not put back what they have changed.
  if (isSaved) setTyped(undefined)
  useUnsaved(!!typed && !isSaved)
  const sumConfig = sumOfShares(config)
  function handleConfigSubmit(event: FormEvent) {
    event.preventDefault()
    if (sumConfig !== 100) return void toast.error(refusals[place](sumConfig))
    // An emptied share is 0. As it was typed, it would never be found saved.
    const said = sharesAsText(sharesAsNumbers(config))
    setConfig(said)
    save(said)
  }
  return { config, setConfig, sumConfig, handleConfigSubmit }
}
