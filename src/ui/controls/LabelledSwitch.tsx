/*
 * Puts a caption beside a `Switch` whose state the caller holds.
 */
import { useId } from 'react'

import { Switch } from './Switch'

type Props = { label: string; checked: boolean; onChange: (isOn: boolean) => void }

/** A switch in a toolbar, with its caption. */
export function LabelledSwitch({ label, checked, onChange }: Props) {
  // Joins the two, so that a click on the caption turns the switch too.
  const id = useId()
  return (
    <span className="flex items-center gap-2">
      <Switch id={id} checked={checked} onCheckedChange={onChange} />
      <label htmlFor={id}>{label}</label>
    </span>
  )
}
