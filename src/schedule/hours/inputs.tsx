/*
 * Builds number and time fields that may hold unfinished text without their owner hearing of it.
 * Both wrap AcceptingInput and differ in what they accept: CountInput hands on a number within min
 * and max, TimeInput the time as text.
 */
import { useState, type ComponentProps } from 'react'

import { AppInput } from '@/ui/controls/AppInput'

type Field = Omit<ComponentProps<typeof AppInput>, 'value' | 'onChange' | 'min' | 'max'>

type Props = Field & { value: string; accepts: (text: string) => boolean; onChange: (text: string) => void }

/** Hands on only what it accepts: "15" is typed by way of "1". Leaving it brings back the last accepted value. */
function AcceptingInput({ value, accepts, onChange, ...field }: Props & { min?: number; max?: number }) {
  const [refused, setRefused] = useState<string>()
  return (
    <AppInput
      {...field}
      value={refused ?? value}
      aria-invalid={refused !== undefined}
      onBlur={() => setRefused(undefined)}
      onChange={({ target: { value: text } }) => {
        // Accepted text clears the refused one, so the field shows the owner's value again.
        setRefused(accepts(text) ? undefined : text)
        if (accepts(text)) onChange(text)
      }}
    />
  )
}

/**
 * Boolean refuses the empty text that a cleared time field reports.
 */
export const TimeInput = (props: Omit<Props, 'accepts'>) => <AcceptingInput {...props} type="time" accepts={Boolean} />

type CountProps = Field & { value: number; min: number; max: number; onChange: (count: number) => void }

/**
 * The digit test also keeps out empty text, which Number would turn into 0 and a min of 0 would
 * let pass.
 */
export const CountInput = ({ value, onChange, ...field }: CountProps) => (
  <AcceptingInput
    {...field}
    type="number"
    inputMode="numeric"
    value={String(value)}
    accepts={(text) => /^\d+$/.test(text) && Number(text) >= field.min && Number(text) <= field.max}
    onChange={(text) => onChange(Number(text))}
  />
)
