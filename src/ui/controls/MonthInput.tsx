import type { ComponentProps } from 'react'

import { AppInput } from './AppInput'

type Props = Omit<ComponentProps<typeof AppInput>, 'value' | 'onChange'> & {
  value: string
  onChange: (bulan: string) => void
}

/** A month, `2026-12`. Where the browser has no picker for it, it is typed, and may be incomplete meanwhile. */
export const MonthInput = ({ onChange, ...input }: Props) => (
  <AppInput {...input} type="month" placeholder="TTTT-BB" onChange={({ target }) => onChange(target.value)} />
)
