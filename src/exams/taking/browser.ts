// Joins the room to the browser that it runs in.
import { useEffect, useState } from 'react'
import toast from 'react-hot-toast'

import { isNativeApp } from '@/core/phone'
import { useAuthStore, type SessionUser } from '@/core/session'
import { getServerNow } from '@/core/time'
import { cbtApi } from '@/exams/api'

import { createExamRoom, type ExamRoom } from './engine'
import type { World } from './roomState'
import { cbtOfflineAnswerStore, tabMemory } from './store'

export const studentKeyOf = (user: SessionUser | null) =>
  user?.siswa_id || user?.siswa_profile?.id || user?.id || 'siswa'

/** A browser that asks first would take the focus from an exam that has just begun, which counts as a violation. */
const mayLockKeys = () =>
  navigator.permissions.query({ name: 'keyboard-lock' as PermissionName }).then(
    ({ state }) => state === 'granted',
    () => true, // it knows no such permission, and does not ask
  )

/** Phones may refuse, and some have no fullscreen at all. */
async function setFullscreen(isWanted: boolean) {
  // The phone app fills the screen, and leaves fullscreen at once: each warning that is closed would bring the next.
  if (isNativeApp()) return
  if (isWanted === !!document.fullscreenElement) return
  await (isWanted ? document.documentElement.requestFullscreen() : document.exitFullscreen())
  // Escape then closes an enlarged picture, and leaves the exam only where it is held down. Not all browsers have this.
  const { keyboard } = navigator as { keyboard?: { lock?: (keys: string[]) => Promise<void> } }
  if (isWanted && keyboard?.lock && (await mayLockKeys())) await keyboard.lock(['Escape'])
}

const browser: Omit<World, 'studentKey'> = {
  api: cbtApi,
  store: cbtOfflineAnswerStore,
  memory: tabMemory,
  clock: {
    // Setting a phone's clock back buys no time. The page's own clock alone would stand still while a phone sleeps.
    now: () => Math.max(Date.now(), performance.timeOrigin + performance.now()),
    moment: () => getServerNow().toISOString(),
    after(milliseconds, work) {
      const timer = setTimeout(work, milliseconds)
      return () => clearTimeout(timer)
    },
  },
  device: {
    isOnline: () => navigator.onLine,
    describe: () => ({ userAgent: navigator.userAgent, screenWidth: innerWidth, screenHeight: innerHeight }),
    setFullscreen: (isWanted) => void setFullscreen(isWanted).catch(() => {}),
  },
  tell: (kind, text, duration) => void toast[kind](text, { id: text, ...(duration && { duration }) }),
}

export function useExamRoom(link: URLSearchParams): ExamRoom {
  const [room] = useState(() => {
    const studentKey = studentKeyOf(useAuthStore.getState().user)
    return createExamRoom({ ...browser, studentKey }, { jadwalId: link.get('jadwal_id'), token: link.get('token') })
  })
  useEffect(() => room.open(), [room])
  useEffect(() => {
    const follow = ({ type }: Event) => room.setOnline(type === 'online')
    addEventListener('online', follow)
    addEventListener('offline', follow)
    return () => {
      removeEventListener('online', follow)
      removeEventListener('offline', follow)
    }
  }, [room])
  return room
}
