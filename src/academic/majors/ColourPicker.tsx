/*
 * Offers the palette as radio buttons, and one more button for any other colour. The parent owns
 * the value, which is a palette name or a text starting with '#'. The button opens the browser's
 * screen picker where there is one, and otherwise the hidden colour input; both hand their result
 * to `take`.
 */
import clsx from 'clsx'
import { Pipette } from 'lucide-react'
import { useRef, useState } from 'react'

import { JURUSAN_COLOR_PALETTE } from './rules'

type Props = {
  /**
   * Also the `name` that ties the radio buttons together, so two pickers on a page need different
   * ids.
   */
  id: string
  value: string
  onChange: (warna: string) => void
  'aria-describedby'?: string
}

/** Picks a colour anywhere on the screen, where the browser can. */
type EyeDropper = new () => { open: () => Promise<{ sRGBHex: string }> }

const swatch =
  'target grid size-8 cursor-pointer place-items-center rounded-md border outline-offset-2 has-focus-visible:outline-2 has-focus-visible:outline-focus'
const chosen = 'ring-2 ring-ink ring-offset-2 ring-offset-raised'

/** One colour of the palette, or any other. */
export function ColourPicker({ id, value, onChange, ...aria }: Props) {
  // Not every browser has this, so it may be undefined and is tested before use.
  const { EyeDropper } = window as { EyeDropper?: EyeDropper }
  // 'indigo' is a palette name, '#ff8800' a custom colour.
  const isCustom = value.startsWith('#')
  // Keeps the custom colour taken here, so the button still shows it after a palette colour is
  // chosen.
  const [last, setLast] = useState('')
  const custom = isCustom ? value : last
  const input = useRef<HTMLInputElement>(null)
  const take = (colour: string) => {
    setLast(colour)
    onChange(colour)
  }
  const pick = () => {
    // A click on the hidden input opens the browser's own colour dialog.
    if (!EyeDropper) return input.current?.click()
    // `open` must be called directly from the user's click, or the browser refuses it. It rejects
    // when the user cancels, which is no error here; as a second argument, the empty handler
    // doesn't swallow errors thrown in `take`.
    return void new EyeDropper().open().then(
      ({ sRGBHex }) => take(sRGBHex),
      () => {}, // closed without a choice
    )
  }
  const hint = EyeDropper ? 'Pipet Warna (Pilih dari mana saja di layar komputer Anda)' : 'Pilih Warna Custom...'
  return (
    <div id={id} role="radiogroup" aria-label="Warna" {...aria} className="flex flex-wrap gap-2.5 py-1 touch:gap-3.5">
      {Object.entries(JURUSAN_COLOR_PALETTE).map(([name, hex]) => (
        <label
          key={name}
          title={names[name as keyof typeof names]}
          className={clsx(swatch, value === name && chosen)}
          style={{ backgroundColor: hex }}
        >
          <input
            type="radio"
            name={id}
            className="sr-only"
            aria-label={names[name as keyof typeof names]}
            checked={value === name}
            onChange={() => onChange(name)}
          />
        </label>
      ))}
      <span className="relative">
        <button
          type="button"
          title={hint}
          aria-label={hint}
          aria-pressed={isCustom}
          className={clsx(swatch, isCustom && chosen)}
          style={{ backgroundColor: custom || undefined }}
          onClick={pick}
        >
          <Pipette size={16} className={custom ? 'text-white mix-blend-difference' : 'text-muted'} aria-hidden />
        </button>
        <input
          ref={input}
          id="custom-color-input-element"
          type="color"
          tabIndex={-1}
          aria-hidden
          className="pointer-events-none absolute inset-0 opacity-0"
          value={custom || JURUSAN_COLOR_PALETTE.indigo}
          onChange={({ target }) => take(target.value)}
        />
      </span>
    </div>
  )
}

/**
 * `satisfies` makes a palette colour without a label, or a label without a colour, a type error.
 */
const names = {
  blue: 'Biru',
  cyan: 'Sian',
  emerald: 'Zamrud',
  amber: 'Kuning',
  orange: 'Oranye',
  purple: 'Ungu',
  rose: 'Merah',
  pink: 'Merah muda',
  teal: 'Hijau laut',
  indigo: 'Nila',
} satisfies Record<keyof typeof JURUSAN_COLOR_PALETTE, string>
