import { use, useEffect, useEffectEvent, useInsertionEffect } from 'react'
import { parsePath, UNSAFE_NavigationContext, useLocation, type To } from 'react-router'

import { leaveAttempts } from '@/core/attempts'
import { onBack } from '@/core/back'
import { isWriting } from '@/core/cache'
import { keepUserWhile } from '@/core/session'

import { useConfirmContext, type ConfirmRequest } from './Confirm'

/** How many forms and grids hold something that is not saved. */
let unsaved = 0
/** With those whose saving is under way, and may yet fail. */
let unsafe = 0
/** Editors that keep their text to themselves. They are asked only when it matters. */
const editors = new Set<() => boolean>()
const isUnsafe = () => unsafe > 0 || isWritten()
keepUserWhile(isUnsafe)

/** Takes back the open question whether unsaved work may be lost. */
let takeBack: (() => void) | undefined

type TextField = HTMLInputElement | HTMLTextAreaElement
const NOT_WATCHED = ':is([type=search], [role=combobox], [enterkeyhint=search]), [data-watched] *'

/** Dialogs have fields that no form watches over. What each held before somebody typed into it. */
const touched = new Map<TextField, string>()

function noteField({ target }: Event) {
  const isText = target instanceof HTMLTextAreaElement || target instanceof HTMLInputElement
  if (!isText || !target.closest('[role=dialog]') || target.matches(NOT_WATCHED)) return
  if (!touched.has(target)) touched.set(target, target.value)
}

const isWritten = () => isTyped() || [...editors].some((isChanged) => isChanged())
const holdsWork = () => unsaved > 0 || (unsafe > 0 && isWriting()) || isWritten()

/** Something typed stands in an open dialog: neither emptied nor taken back. */
function isTyped() {
  for (const field of touched.keys()) if (!field.isConnected) touched.delete(field)
  return [...touched].some(([field, before]) => field.value && field.value !== before)
}

/** While it is true, the page is not left without a question: neither by a link, nor "back", nor a reload. */
export function useUnsaved(isUnsaved: boolean, isSaving = false) {
  // Only this kind of effect goes on in a desk's section that is out of sight, with what was typed still in it.
  useInsertionEffect(() => {
    if (!isUnsaved) return
    unsafe++
    return () => {
      unsafe--
      setTimeout(() => isUnsafe() || takeBack?.())
    }
  }, [isUnsaved])
  useInsertionEffect(() => {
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

/** The same for an editor whose text is too long to be compared at every key. */
export function useUnsavedText(isChanged: () => boolean) {
  const isLatestChanged = useEffectEvent(isChanged)
  useEffect(() => {
    const ask = () => isLatestChanged()
    editors.add(ask)
    return () => void editors.delete(ask)
  }, [])
}

/** Asks before unsaved work is lost. Once it has been saved after all, the question goes by itself. */
export function useLossQuestion(question: ConfirmRequest) {
  const { confirm, dismiss } = useConfirmContext()
  return async () => {
    const own = () => dismiss()
    takeBack = own
    const isAgreed = await confirm(question)
    if (takeBack === own) takeBack = undefined
    return isAgreed
  }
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
  const { pathname, search, key } = useLocation()
  const { dismiss } = useConfirmContext()
  const mayLose = useLossQuestion(question)

  // A phone's "back" leaves the page with its question still open.
  useEffect(() => dismiss, [pathname, dismiss])
  useEffect(() => leaveAttempts, [pathname, search])

  useEffect(() => {
    const warn = (event: Event) => holdsWork() && event.preventDefault()
    document.addEventListener('beforeinput', noteField)
    addEventListener('beforeunload', warn)
    return () => {
      document.removeEventListener('beforeinput', noteField)
      removeEventListener('beforeunload', warn)
    }
  }, [])

  const mayLeave = useEffectEvent(async () => {
    // What has just been saved and closed is still counted.
    await new Promise((resolve) => setTimeout(resolve))
    return !holdsWork() || mayLose()
  })
  const isHere = useEffectEvent((to: To) => {
    const next = typeof to === 'string' ? parsePath(to) : to
    // Each tab of the dashboard is a page of its own.
    const isSameDesk = pathname !== '/dashboard' || tabIn(next.search) === tabIn(search)
    return (next.pathname || pathname) === pathname && isSameDesk
  })

  useEffect(() => {
    const own = { push: navigator.push.bind(navigator), replace: navigator.replace.bind(navigator) }
    const guard =
      (go: typeof own.push): typeof own.push =>
      (to, ...rest) => {
        if (!holdsWork() || isHere(to)) return go(to, ...rest)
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
      if (!isExpected && (!holdsWork() || !steps || isHere(location))) return
      event.stopImmediatePropagation()
      if (isExpected) return void (isExpected = false) // back again
      goTo(-steps)
      void mayLeave().then((agreed) => agreed && goTo(steps))
    }
    return onBack(hold)
  }, [key])
  return null
}

/** A desk keeps its sections. The teacher's home does not: each of them is a page of its own. */
function tabIn(search?: string) {
  const query = new URLSearchParams(search)
  const tab = query.get('tab')
  return tab === 'ringkasan' ? `${tab} ${query.get('subtab') ?? ''}` : tab
}

/** The router numbers the pages that were visited in this application. */
const placeInHistory = () => (history.state as { idx?: number } | null)?.idx ?? 0
