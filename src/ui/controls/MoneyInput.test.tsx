/*
 * Types or pastes into a `MoneyInput`, leaves it, and compares the caller's amount with the text
 * shown.
 */
import { cleanup, render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { afterEach, expect, test } from 'vitest'

import { MoneyInput } from './MoneyInput'

afterEach(cleanup)

/**
 * Plays the caller; `String` makes `null` visible in the output.
 */
function Price() {
  const [amount, setAmount] = useState<number | string | null>('2500.00')
  return (
    <>
      <MoneyInput value={amount} onChange={setAmount} />
      <output>{String(amount)}</output>
    </>
  )
}

// For `{End}{Backspace}`, "2.500" becomes "2.50", which is read as 250 and not as two and a half.
// The refused "-15 ribu" leaves the first amount untouched, even as a text.
test.each([
  ['keyboard', '15.000', '15000', '15.000'],
  ['keyboard', '15,000', '15000', '15.000'],
  ['keyboard', '1250000,5', '1250000.5', '1.250.000,5'],
  ['keyboard', '{End}{Backspace}', '250', '250'],
  ['keyboard', '{Backspace}', 'null', ''],
  ['keyboard', '0', '0', '0'],
  ['paste', 'Rp. 1.250.000,-', '1250000', '1.250.000'],
  ['paste', '15,000.50', '15000.5', '15.000,5'],
  ['paste', '-15 ribu', '2500.00', '2.500'],
] as const)('%s "%s" gives %s and is shown as "%s"', async (way, text, amount, shown) => {
  const user = userEvent.setup()
  render(<Price />)
  screen.getByRole('textbox').focus() // as a dialog does that opens
  await user[way](text)
  // Leaving the field brings the grouped form back.
  await user.tab()
  expect([screen.getByRole('status').textContent, screen.getByRole<HTMLInputElement>('textbox').value]).toEqual([
    amount,
    shown,
  ])
})
