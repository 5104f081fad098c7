/*
 * Shows a folding form for the paper size, orientation and four margins of a page setup. It holds
 * no state: the values come from `config`, and a change goes to `onChange` as a complete new
 * setup, so the caller has to store it and pass it back before the controls show it.
 */
import { AppInput } from '@/ui/controls/AppInput'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Select } from '@/ui/controls/Select'

import { PAPER_SIZES, type EditorPageConfig } from './rules'

const papers = Object.entries(PAPER_SIZES).map(([key, { label }]) => ({
  value: key as keyof typeof PAPER_SIZES,
  label,
}))
const orientations = [
  { value: 'portrait', label: 'Tegak' },
  { value: 'landscape', label: 'Mendatar' },
] as const
const sides = [
  ['top', 'Atas'],
  ['right', 'Kanan'],
  ['bottom', 'Bawah'],
  ['left', 'Kiri'],
] as const

export function PageSetup({
  config,
  onChange,
}: {
  config: EditorPageConfig
  onChange: (config: EditorPageConfig) => void
}) {
  // Makes a new object, so callers can notice a change by identity. The spread is shallow, which
  // is why the margin fields hand over all four sides. Typed margins are held to 0 to 80: 95
  // becomes 80, and an emptied field becomes 0.
  const set = (change: Partial<EditorPageConfig>) => onChange({ ...config, ...change })
  return (
    <details>
      <summary className="cursor-pointer py-1 text-sm font-medium">Kertas dan margin</summary>
      <div className="grid grid-cols-2 gap-3 py-2 sm:grid-cols-3 lg:grid-cols-6">
        <FieldFrame label="Ukuran kertas">
          <Select options={papers} value={config.paperKey} onChange={(paperKey) => set({ paperKey })} />
        </FieldFrame>
        <FieldFrame label="Orientasi">
          <Select options={orientations} value={config.orientation} onChange={(orientation) => set({ orientation })} />
        </FieldFrame>
        {sides.map(([side, name]) => (
          <FieldFrame key={side} label={`${name} (mm)`}>
            <AppInput
              type="number"
              min={0}
              max={80}
              value={config.margin[side]}
              onChange={({ target }) =>
                set({ margin: { ...config.margin, [side]: Math.min(80, Math.max(0, Number(target.value))) } })
              }
            />
          </FieldFrame>
        ))}
      </div>
    </details>
  )
}
