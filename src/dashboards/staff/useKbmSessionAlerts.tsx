import { useQuery } from '@tanstack/react-query'
import { useEffect, useEffectEvent, useRef } from 'react'
import toast from 'react-hot-toast'
import { useNavigate } from 'react-router'

import { isAwaited, type KbmSessionView } from '@/attendance/lesson/rules'
import { acknowledgeSessionAlert, playSessionAlert } from '@/core/alerts'
import { myTenantQuery } from '@/core/tenant'
import { getServerNow, getTenantToday } from '@/core/time'
import { toastNews } from '@/core/toasts'

import LessonReminder from './LessonReminder'
import { getKbmReminderState, minutesNow, minutesOf, OPENS_BEFORE } from './rules'

type Options = {
  schedules?: KbmSessionView[]
  enabled?: boolean
  /** Anybody but a `guru` is led to the attendance pages. */
  roleLabel?: string
  onOpenSession?: (schedule: KbmSessionView) => void
  customToleranceMinutes?: number
}

/** Whether a lesson still waits for its teacher, and the clock has come to it. */
export function isDue(item: KbmSessionView, now: number) {
  const { jam_mulai, jam_selesai, session, status, isFinished } = item
  const start = minutesOf(jam_mulai)
  // At a ceremony there is no class to open, and nobody would be sent in his place.
  if (start === undefined || item.is_guru_kegiatan_selfie_card) return false
  const isNear = now >= start - OPENS_BEFORE && now <= (minutesOf(jam_selesai) ?? start + 90)
  const isOpened = !!session.foto_kegiatan || !isAwaited(status.teacherStatus)
  return isNear && !isOpened && !isFinished && session.status !== 'SELESAI'
}

/** Calls a teacher to each lesson that he has not opened: before it, when it begins, and when he is late. */
export function useKbmSessionAlerts(options: Options) {
  const { enabled = true, roleLabel = 'guru', customToleranceMinutes } = options
  const { data: tenant, isLoading } = useQuery({ ...myTenantQuery(), enabled })
  const tolerance = customToleranceMinutes ?? tenant?.toleransi_kbm_guru_inval_menit ?? 10
  const raised = useRef(new Set<string>())
  const navigate = useNavigate()

  /** Once for each phase and day, also after the page has been loaded again. */
  function isFirst(key: string) {
    if (raised.current.has(key)) return false
    raised.current.add(key)
    if (sessionStorage.getItem(key)) return false
    sessionStorage.setItem(key, 'true')
    return true
  }

  const check = useEffectEvent(() => {
    const clock = getServerNow()
    const now = minutesNow(clock)
    for (const schedule of options.schedules ?? []) {
      if (!isDue(schedule, now)) continue
      const state = getKbmReminderState(schedule, now, tolerance)
      if (!isFirst(`alert_${schedule.id}_${state.phase.toLowerCase()}_${getTenantToday(clock)}`)) continue
      const isTeacher = roleLabel === 'guru'
      const kelas = schedule.kelas_id ? `&kelas_id=${schedule.kelas_id}` : ''
      const target = isTeacher ? '/dashboard?tab=kbm' : `/attendance/ops?subtab=kbm${kelas}`
      playSessionAlert(state.phase, state.title, state.body, target)
      const id = `session-window-alert-${schedule.id}`
      const answer = () => {
        acknowledgeSessionAlert()
        toast.dismiss(id)
      }
      toastNews(
        <LessonReminder
          state={state}
          action={isTeacher ? '📸 Buka Sesi KBM' : '📋 Buka Presensi Ops'}
          onClose={answer}
          onOpen={() => {
            answer()
            void navigate(target)
            options.onOpenSession?.(schedule)
          }}
        />,
        { id, duration: 12_000 },
      )
    }
  })

  // The lessons arrive after the screen; they are not to wait for the next round.
  const isReady = enabled && !isLoading && !!options.schedules?.length
  useEffect(() => {
    if (!isReady) return
    check()
    const timer = setInterval(() => check(), 20_000)
    return () => clearInterval(timer)
  }, [isReady, roleLabel, tolerance])
}
