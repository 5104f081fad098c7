/*
 * Defines the four places for a signature and holds, per document, which of them are shown. The
 * switches call `toggle`, and the paper reads `visibility`.
 */
import { useState } from 'react'

export type CoopSignatureSlot = 'left' | 'center' | 'right' | 'bottom'
export type CoopSignatureVisibility = Record<CoopSignatureSlot, boolean>
export type CoopSignatureSlotItem = {
  slot: CoopSignatureSlot
  label: string
  defaultEnabled?: boolean
  isKepsek?: boolean
}

/** Who signs most of the cooperative's documents. */
export const COOP_SIGNATURE_SLOTS: CoopSignatureSlotItem[] = [
  { slot: 'left', label: 'Ketua Koperasi' },
  { slot: 'right', label: 'Bendahara Koperasi' },
  { slot: 'bottom', label: 'Kepala Sekolah', isKepsek: true },
]

/** Which signatures a document shows. */
export function useCoopSignatureVisibility(items: readonly CoopSignatureSlotItem[]) {
  // Computed once on mount, so later changes to `items` have no effect. A slot without an entry
  // stays on, as 'center' does with the default list.
  const [visibility, setVisibility] = useState<CoopSignatureVisibility>(() => ({
    left: true,
    center: true,
    right: true,
    bottom: true,
    ...Object.fromEntries(items.map(({ slot, defaultEnabled = true }) => [slot, defaultEnabled])),
  }))
  // Works from the latest state, so two toggles in one batch both count.
  const toggle = (slot: CoopSignatureSlot) => setVisibility((now) => ({ ...now, [slot]: !now[slot] }))
  return { visibility, toggle, setVisibility }
}
