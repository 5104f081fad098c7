import { Suspense, useEffect, useState } from 'react'

import { TeacherLocatorModal } from '@/attendance/monitoring/embeds'

/** Ctrl+G tells where a teacher is, on any page. */
export function TeacherLocatorShortcut() {
  const [isOpen, setOpen] = useState(false)
  useEffect(() => {
    function listen(event: KeyboardEvent) {
      if (!(event.ctrlKey || event.metaKey) || event.shiftKey || event.key?.toLowerCase() !== 'g') return
      event.preventDefault()
      setOpen(true)
    }
    addEventListener('keydown', listen)
    return () => removeEventListener('keydown', listen)
  }, [])
  return <Suspense>{isOpen && <TeacherLocatorModal onClose={() => setOpen(false)} />}</Suspense>
}
