import { useEffect, useEffectEvent, useState } from 'react'
import toast from 'react-hot-toast'
import { useLocation, useNavigate } from 'react-router'

import { noteCardLogin } from '@/core/examMode'
import { errorText } from '@/core/request'
import { useAuthStore } from '@/core/session'

import { readExamCard, type ExamCard } from './examCard'

/** Signs in whoever came by the address of an exam card, or has had one scanned. */
export function useCardLogin(onFailure: (card: ExamCard, message: string) => void) {
  const navigate = useNavigate()
  const { pathname, search, state } = useLocation() as { pathname: string; search: string; state: unknown }
  const [card, setCard] = useState(() => readExamCard(search))
  const [status, setStatus] = useState<'idle' | 'running' | 'failed' | 'done'>(card ? 'running' : 'idle')

  // The PIN stays neither in the address nor in the history, whether it is right or not.
  const clearAddress = useEffectEvent(() => void navigate(pathname, { replace: true, state }))
  const fail = useEffectEvent((refused: ExamCard, error: unknown) => {
    const message = errorText(error, 'Quick Login gagal. Periksa Username / PIN kartu ujian.')
    console.error('[LoginPage] CBT Quick Login Error:', message)
    toast.error(message, { id: 'cbt-quick-login' })
    setStatus('failed')
    onFailure(refused, message)
  })

  useEffect(() => {
    if (!card) return
    clearAddress()
    const { identifier, secret } = card
    const start = setTimeout(() => {
      const { loginAction } = useAuthStore.getState()
      loginAction(identifier, secret).then(
        () => {
          noteCardLogin(useAuthStore.getState().user?.id)
          toast.success(`Quick Login Peserta ${identifier} Berhasil! Mengalihkan...`, { id: 'cbt-quick-login' })
          setStatus('done')
        },
        (error: unknown) => fail(card, error),
      )
    }, 120)
    return () => clearTimeout(start)
  }, [card])

  return {
    /** Until its owner is known, nobody goes on: a shared computer may still know the pupil before. */
    isUnsettled: status === 'running' || status === 'failed',
    text: status === 'running' && card ? `Memverifikasi Quick Login Peserta (${card.identifier})...` : '',
    home: status === 'done' ? '/dashboard?tab=cbt' : undefined,
    start(scanned: ExamCard) {
      setCard(scanned)
      setStatus('running')
    },
    /** Somebody signs in by hand instead. */
    giveUp: () => setStatus('idle'),
  }
}
