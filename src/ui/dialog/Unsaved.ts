import { use, useEffect, useEffectEvent } from 'react'
import { UNSAFE_NavigationContext, useLocation, type To } from 'react-router'

import { onBack } from '@/core/back'
import { keepUserWhile } from '@/core/session'

import { useConfirm } from './Confirm'

/** How many forms and grids hold something that is not saved. */
let unsaved = 0
/** With those whose saving is under way, and may yet fail. */
let unsafe = 0
keepUserWhile(() => unsafe > 0)

/** While it is true, the page is not left without a question: neither by a link, nor "back", nor a reload. */
export function useUnsaved(isUnsaved: boolean, isSaving = false) {
  useEffect(() => {
    if (!isUnsaved) return
    unsafe++
    return () => {
      unsafe--
    }
  }, [isUnsaved])
  useEffect(() => {
    if (!isUnsaved || isSaving) return
    const warn = (event: Event) => event.preventDefault()
    addEventListener('beforeunload', warn)
    unsaved++
    return () => {
      unsaved--
      removeEventListener('beforeunload', warn)
    }
  }, [isUnsaved, isSaving])
}

const question = {
  title: 'Tinggalkan halaman ini?',
  description: 'Perubahan yang belum disimpan akan hilang.',
  confirmText: 'Buang perubahan',
  cancelText: 'Tetap di sini',
  style: 'warning',
} as const

/** Once around all pages. The router itself can only ask where it also loads the pages' data. */
export function LeaveGuard() {
  const { navigator } = use(UNSAFE_NavigationContext)
  const { pathname, key } = useLocation()
  const confirm = useConfirm()

  const mayLeave = useEffectEvent(async () => {
    // What has just been saved and closed is still counted.
    await new Promise((resolve) => setTimeout(resolve))
    return !unsaved || confirm(question)
  })
  const isHere = useEffectEvent((path: string | undefined) => !path || path === pathname)

  useEffect(() => {
    const own = { push: navigator.push.bind(navigator), replace: navigator.replace.bind(navigator) }
    const guard =
      (go: typeof own.push): typeof own.push =>
      (to, ...rest) => {
        if (!unsaved || isHere(pathOf(to))) return go(to, ...rest)
        void mayLeave().then((agreed) => agreed && go(to, ...rest))
      }
    Object.assign(navigator, { push: guard(own.push), replace: guard(own.replace) })
    return () => void Object.assign(navigator, own)
  }, [navigator])

  // The browser has moved before it tells: it is sent back, and on again if the user agrees.
  useEffect(() => {
    const place = placeInHistory()
    let isExpected = false
    const goTo = (steps: number) => {
      isExpected = true
      history.go(steps)
    }
    const hold = (event: PopStateEvent) => {
      const steps = placeInHistory() - place
      if (isExpected && steps) return // agreed
      if (!isExpected && (!unsaved || !steps || isHere(location.pathname))) return
      event.stopImmediatePropagation()
      if (isExpected) return void (isExpected = false) // back again
      goTo(-steps)
      void mayLeave().then((agreed) => agreed && goTo(steps))
    }
    return onBack(hold)
  }, [key])
  return null
}

const pathOf = (to: To) => (typeof to === 'string' ? to.replace(/[?#].*/, '') : to.pathname)

/** The router numbers the pages that were visited in this application. */
const placeInHistory = () => (history.state as { idx?: number } | null)?.idx ?? 0
