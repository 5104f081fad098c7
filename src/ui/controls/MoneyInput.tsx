import { useState, type ComponentProps } from 'react'

import { AppInput } from './AppInput'

type Props = Omit<ComponentProps<typeof AppInput>, 'value' | 'onChange' | 'type' | 'leftIcon'> & {
  /** A text has a point before its decimals. */
  value: number | string | null | undefined
  /** Is told the rupiah, or `null` while the field is empty. */
  onChange: (amount: number | null) => void
}

/**
 * An amount of rupiah. A number input would read "15.000" as fifteen. What is typed takes the place of the amount that is
 * there: behind it, 50000 would make a thousand million of 10.000.
 */
export function MoneyInput({ value, onChange, onBlur, onKeyDown, ...input }: Props) {
  const amount = value === '' || value === null || value === undefined ? null : Number(value)
  // Regrouping at every key would move the caret: what is typed stands until the field is left or set from outside.
  const [typed, setTyped] = useState<string>()
  const isTyping = typed !== undefined && readRupiah(typed) === amount
  return (
    <AppInput
      inputMode="numeric"
      autoComplete="off"
      isReplaced
      {...input}
      leftIcon={<span className="text-base">Rp</span>}
      value={isTyping ? typed : (amount?.toLocaleString('id-ID', { maximumFractionDigits: 2 }) ?? '')}
      onChange={({ target }) => {
        const text = target.value.replace(/^\s*Rp\.?|\s|,-\s*$/gi, '')
        const next = readRupiah(text)
        if (!/^[\d.,]*$/.test(text) || (next ?? 0) > Number.MAX_SAFE_INTEGER / 100) return
        setTyped(text)
        onChange(next)
      }}
      // A refused form keeps the focus here, and a scanned code is taken back: the old amount stands again after that.
      onKeyDown={(event) => {
        const field = event.currentTarget
        if (event.key === 'Enter') setTimeout(() => field === document.activeElement && field.select())
        onKeyDown?.(event)
      }}
      onBlur={(event) => {
        setTyped(undefined)
        onBlur?.(event)
      }}
    />
  )
}

/**
 * Points and commas group thousands, but for one or two last digits behind a comma. A point leads to cents only where
 * it cannot be left over from grouping: "15000.50" has cents, "15.00" is "15.000" less a zero.
 */
function readRupiah(text: string) {
  if (!/\d/.test(text)) return null
  const [, whole = text, cents = '0'] = /^(.*),(\d\d?)$/.exec(text) ?? /^([\d,]{4,})\.(\d\d?)$/.exec(text) ?? []
  return Number(`${whole.replace(/\D/g, '')}.${cents}`)
}
