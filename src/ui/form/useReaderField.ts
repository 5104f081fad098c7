import { useEffect, type RefObject } from 'react'

import { openDialog } from '@/ui/dialog/useFreeMoment'

/**
 * For the field that cards or labels are read into. After a press on anything else the reader would type into nothing, and its
 * Enter press that once more: with its first key the field has the focus again, unless somebody is in another one.
 */
export function useReaderField(field: RefObject<HTMLInputElement | null>) {
  useEffect(() => {
    function hear({ key, target, ctrlKey, metaKey, altKey }: KeyboardEvent) {
      const input = field.current
      const dialog = openDialog()
      // Browsers tell no key where a remembered text is picked.
      const isCode = key?.length === 1 && key !== ' ' && !ctrlKey && !metaKey && !altKey
      const isField = target instanceof Element && target.closest('input, textarea, select, [role=menu]')
      if (input && isCode && !isField && (!dialog || dialog.contains(input))) input.focus({ preventScroll: true })
    }
    addEventListener('keydown', hear)
    return () => removeEventListener('keydown', hear)
  }, [field])
}
