import type { FormEvent } from 'react'
import toast from 'react-hot-toast'

import { useSharedEdits } from '@/ui/form/useSharedEdits'

import { sharesAsNumbers, sharesAsText, sumOfShares, type ShuConfig, type TypedShuConfig } from './rules'

const refusals = {
  settings: (sum: number) => `Total persentase harus tepat 100%! (Saat ini: ${sum}%)`,
  shu: (sum: number) => `Total persentase alokasi harus tepat 100%. Saat ini: ${sum}%`,
}

/** The page that the form stands on. */
export type RulesPlace = keyof typeof refusals

type Saving = {
  /** Reads the rules once more: another officer may have changed them. */
  readAgain: () => Promise<ShuConfig | undefined>
  isPending: boolean
  write: (config: TypedShuConfig, onSuccess: () => void) => void
}

/** What `ShuRulesForm` needs. */
export function useShuRulesForm(stored: ShuConfig, place: RulesPlace, { readAgain, isPending, write }: Saving) {
  const rules = useSharedEdits(stored, (now) => sharesAsText(now ?? stored), { readAgain, isPending })
  const sumConfig = sumOfShares(rules.value)
  /** What is not changed here follows the other officers. */
  function setConfig(next: TypedShuConfig) {
    const changed = (Object.keys(next) as (keyof TypedShuConfig)[]).filter((name) => next[name] !== rules.value[name])
    rules.change(Object.fromEntries(changed.map((name) => [name, next[name]])))
  }
  function handleConfigSubmit(event: FormEvent) {
    event.preventDefault()
    const isWhole = (sum: number) => sum === 100 || !toast.error(refusals[place](sum))
    if (!isWhole(sumConfig)) return
    void rules.save((config, onStored) => {
      const said = sharesAsText(sharesAsNumbers(config)) // an emptied share is 0
      // Two officers may have taken the same percent from different shares.
      if (isWhole(sumOfShares(said))) write(said, () => onStored(said))
    })
  }
  return {
    config: rules.value,
    setConfig,
    savingConfig: rules.isSaving,
    sumConfig,
    handleConfigSubmit,
  }
}
