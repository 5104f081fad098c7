import { HardeningStandardsPanel } from './HardeningStandardsPanel'
import { getHardeningEntry, guessPageKey } from './registry'

type Props = { moduleKey?: string; pathname: string }

/** The standards of the page on screen. One that names no key is found by its address. */
export default function StandardsOfPage({ moduleKey, pathname }: Props) {
  const key = moduleKey ?? guessPageKey(pathname)
  const entry = key && getHardeningEntry(key)
  return entry && <HardeningStandardsPanel pageName={entry.displayName} standards={entry.standards} moduleKey={key} />
}
