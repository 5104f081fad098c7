/*
 * Plays a lesson's reminder on demand, as a sound alert and as a toast built from the same state,
 * so that both carry the same marked title.
 */
import { Suspense } from 'react'
import toast from 'react-hot-toast'

import type { KbmSessionView } from '@/attendance/lesson/rules'
import { acknowledgeSessionAlert, playSessionAlert, prepareSessionAlert } from '@/core/alerts'
import { toastNews } from '@/core/toasts'
import { LessonReminder } from '@/dashboards/staff/embeds'
import { getKbmReminderState } from '@/dashboards/staff/rules'

/** Lets a teacher hear and see how this device will call him to a lesson. */
export async function runTestAlarm(item: KbmSessionView, onOpenSession: () => void) {
  await prepareSessionAlert()
  const reminder = getKbmReminderState(item)
  const state = { ...reminder, title: `[TEST ALARM] ${reminder.title}` }
  playSessionAlert(state.phase, state.title, state.body, '/dashboard?tab=kbm')
  // One id per session, by which closing finds the toast again.
  const id = `session-test-alert-${item.id}`
  function close() {
    acknowledgeSessionAlert()
    toast.dismiss(id)
  }
  // Closing comes first, so the alert is acknowledged and the toast gone before the session opens.
  function open() {
    close()
    onOpenSession()
  }
  toastNews(
    <Suspense>
      <LessonReminder state={state} action="📸 Buka Sesi KBM" onClose={close} onOpen={open} />
    </Suspense>,
    { id, duration: 12_000 },
  )
}
