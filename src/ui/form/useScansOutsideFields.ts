import { useEffect, useEffectEvent, type RefObject } from 'react'

import { openDialog } from '@/ui/dialog/useFreeMoment'

import { useScansWithin } from './useScansWithin'

/** Hears the keys of the whole page, or of the dialog that holds this element, while no other dialog lies over it. */
export function usePageKeys(hear: (event: KeyboardEvent) => void, inDialog?: RefObject<Element | null>) {
  const press = useEffectEvent((event: KeyboardEvent) => {
    const dialog = openDialog()
    if (inDialog ? dialog?.contains(inDialog.current) : !dialog) hear(event)
  })
  useEffect(() => {
    const listen = (event: KeyboardEvent) => press(event)
    addEventListener('keydown', listen)
    return () => removeEventListener('keydown', listen)
  }, [])
}

/** For a view without a field for codes: what is scanned onto a button, or nothing, would press it or be lost. */
export function useScansOutsideFields(
  take: (code: string, isSure: boolean) => boolean,
  inDialog?: RefObject<Element | null>,
) {
  const hear = useScansWithin(
    () => undefined,
    (code, _before, isSure) => take(code, isSure),
  )
  usePageKeys((event) => {
    const isField = event.target instanceof Element && event.target.closest('input, textarea, select')
    if (!isField && !event.defaultPrevented) hear(event)
  }, inDialog)
}
