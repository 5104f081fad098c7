import { ChevronDown, ChevronUp } from 'lucide-react'
import { useState, type ComponentProps } from 'react'

import { IconButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Select } from '@/ui/controls/Select'
import { decimalComma } from '@/ui/controls/typedNumbers'

import type { CardConfig } from './rules'

/** What every panel of the designer is given. `setConfig` takes the fields that change. */
export type Designing = { config: CardConfig; setConfig: (change: Partial<CardConfig>) => void }

type NumberProps = Omit<ComponentProps<typeof AppInput>, 'value' | 'onChange'> & {
  value: number | undefined
  onChange: (value: number) => void
}

/** While its text is no number, as when it has been emptied to type another, the last number stays. */
export function NumberBox({ value, onChange, ...input }: NumberProps) {
  const [typed, type] = useState<string>()
  return (
    <AppInput
      {...input}
      {...decimalComma}
      type="number"
      step="any"
      value={typed ?? value ?? ''}
      onBlur={() => type(undefined)}
      onChange={({ target }) => {
        type(target.value)
        if (Number.isFinite(target.valueAsNumber)) onChange(target.valueAsNumber)
      }}
    />
  )
}

type SizeProps = { value: number; onChange: (points: number) => void; min?: number; max?: number }

/** The bounds hold for the buttons; any size can be typed. */
export const FontSizeInput = ({ value, onChange, min = 4, max = 72 }: SizeProps) => (
  <div className="flex shrink-0 items-center">
    <div className="w-20">
      <NumberBox aria-label="Ukuran Font" value={value} onChange={onChange} />
    </div>
    <IconButton label="Perbesar" icon={ChevronUp} disabled={value >= max} onClick={() => onChange(value + 1)} />
    <IconButton label="Perkecil" icon={ChevronDown} disabled={value <= min} onClick={() => onChange(value - 1)} />
  </div>
)

type ColourProps = { label: string; value: string; onChange: (colour: string) => void }

export function ColourBox({ label, value, onChange }: ColourProps) {
  const isColour = /^#[\da-f]{6}$/i.test(value)
  return (
    <div className="flex items-end gap-2">
      <div className="min-w-0 flex-1">
        <AppInput
          label={label}
          value={value}
          placeholder="Otomatis"
          maxLength={7}
          onChange={({ target }) => onChange(target.value)}
        />
      </div>
      <input
        type="color"
        aria-label={`Pilih ${label}`}
        className="h-control w-10 shrink-0 cursor-pointer rounded-md border p-0.5"
        value={isColour ? value : '#ffffff'}
        onChange={({ target }) => onChange(target.value)}
      />
    </div>
  )
}

type ChoiceProps<Value extends string> = {
  label: string
  names: Record<Value, string>
  value: string | undefined
  onChange: (value: Value) => void
}

/** A value that is not among the names shows as the first, which is how it is drawn. */
export function ChoiceBox<Value extends string>({ label, names, value, onChange }: ChoiceProps<Value>) {
  const options = (Object.keys(names) as Value[]).map((one) => ({ value: one, label: names[one] }))
  const chosen = options.find((option) => option.value === value) ?? options[0]
  return (
    <FieldFrame label={label}>
      <Select options={options} value={chosen?.value} onChange={onChange} />
    </FieldFrame>
  )
}
