import { useState, type ComponentProps } from 'react'

import { AppInput } from './AppInput'

type Props = Omit<ComponentProps<typeof AppInput>, 'value' | 'onChange'> & {
  value: string
  onChange: (bulan: string) => void
}

const isMonth = (text: string) => /^\d{4}-(0[1-9]|1[0-2])$/.test(text)

/** A month, `2026-12`. Where the browser has no picker for it, it is typed, and counts once it is complete. */
export function MonthInput({ value, onChange, onBlur, ...input }: Props) {
  const [typed, setTyped] = useState<string>()
  return (
    <AppInput
      {...input}
      type="month"
      placeholder="TTTT-BB"
      value={typed ?? value}
      onChange={({ target }) => {
        const isComplete = isMonth(target.value)
        setTyped(isComplete ? undefined : target.value)
        if (isComplete) onChange(target.value)
      }}
      onBlur={(event) => {
        setTyped(undefined)
        onBlur?.(event)
      }}
    />
  )
}
