import { useEffect } from 'react'
import { useStore } from 'zustand'

import { TeacherLocatorModal } from '@/attendance/monitoring/embeds'
import { Apart } from '@/ui/form/OnDemand'

import { teacherLocatorStore } from './state'

/** Ctrl+G tells where a teacher is, on any page. A phone has it in the account sheet. */
export function TeacherLocatorShortcut() {
  const { isOpen, close } = useStore(teacherLocatorStore)
  useEffect(() => {
    function listen(event: KeyboardEvent) {
      if (!(event.ctrlKey || event.metaKey) || event.shiftKey || event.key?.toLowerCase() !== 'g') return
      event.preventDefault()
      teacherLocatorStore.getState().open()
    }
    addEventListener('keydown', listen)
    return () => removeEventListener('keydown', listen)
  }, [])
  return <Apart onClose={close}>{isOpen && <TeacherLocatorModal onClose={close} />}</Apart>
}
