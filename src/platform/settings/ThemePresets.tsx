/*
 * Shows one button per theme preset and, below them, a banner painted with a theme. Pointing at a
 * button changes only the local state, which the banner prefers to the colours passed in. A click
 * hands the preset's three colours to onChoose and keeps nothing here, so the marked button moves
 * only once the parent passes new colours back.
 */
import { Check } from 'lucide-react'
import { useState } from 'react'

import { coloursOf, matchThemePreset, THEME_PRESETS, themeOf, type Colours } from './rules'

type Props = { colours: Partial<Colours>; onChoose: (colours: Colours) => void; disabled?: boolean }

/** The colours to choose from, and how the chosen ones look, or those that are pointed at. */
export function ThemePresets({ colours, onChoose, disabled }: Props) {
  // Set when the pointer enters a button and cleared when it leaves the whole grid, so the banner
  // does not jump back in the gaps between buttons.
  const [pointed, point] = useState<Colours>()
  // Undefined when the colours equal no preset in all three fields; then no button is marked.
  const chosen = matchThemePreset(colours)
  // themeOf fills in missing or empty fields, so the gradients below have three colours even for a
  // school that has chosen none.
  const { primary_color, secondary_color, accent_color } = pointed ?? themeOf(colours)
  return (
    <>
      <div className="grid grid-cols-2 gap-2 sm:grid-cols-3 xl:grid-cols-6" onPointerLeave={() => point(undefined)}>
        {THEME_PRESETS.map((preset) => (
          <button
            key={preset.id}
            type="button"
            title={preset.name}
            aria-pressed={preset.id === chosen}
            disabled={disabled}
            className="grid gap-1.5 rounded-md border p-2.5 text-left text-sm disabled:opacity-60"
            style={
              preset.id === chosen ? { borderColor: preset.primary, background: `${preset.primary}1f` } : undefined
            }
            onPointerEnter={() => point(coloursOf(preset))}
            onClick={() => onChoose(coloursOf(preset))}
          >
            <span className="flex gap-1">
              {Object.values(coloursOf(preset)).map((background) => (
                <span key={background} className="size-4 rounded-full" style={{ background }} />
              ))}
              {preset.id === chosen && <Check aria-hidden className="ml-auto size-4" />}
            </span>
            <span>
              <span aria-hidden>{preset.emoji}</span> <span>{preset.name}</span>
            </span>
          </button>
        ))}
      </div>
      <div
        className="flex items-center justify-between gap-3 rounded-lg p-4 text-white"
        style={{
          background: `radial-gradient(circle at 100% 0, ${accent_color}, transparent 35%), linear-gradient(90deg, ${primary_color}, ${secondary_color})`,
        }}
      >
        <div>
          <p className="font-semibold">Pratinjau Tema Sekolah</p>
          <p className="text-sm">Warna utama tampil di seluruh aplikasi. Warna kedua dan aksen hanya disimpan.</p>
        </div>
        <span className="rounded-full bg-black/30 px-2.5 py-0.5 text-sm font-semibold">Aktif</span>
      </div>
    </>
  )
}
