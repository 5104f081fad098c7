import { ShieldCheck } from 'lucide-react'
import { useEffect } from 'react'
import toast from 'react-hot-toast'

import type { ExamRoom } from './engine'

function holdRefresh(room: ExamRoom, event: KeyboardEvent) {
  if (event.key !== 'F5' && !((event.ctrlKey || event.metaKey) && event.key.toLowerCase() === 'r')) return
  event.preventDefault()
  event.stopPropagation()
  const icon = <ShieldCheck className="size-5 shrink-0" aria-hidden />
  toast('Halaman tidak perlu di-refresh. Seluruh jawaban Anda aman di perangkat!', {
    id: 'exam-refresh',
    icon,
    duration: 3500,
  })
  room.requestSync()
}

function answerByKey(room: ExamRoom, { key, ctrlKey, metaKey, altKey, target }: KeyboardEvent) {
  const elsewhere = 'input, textarea, select, [contenteditable], [aria-modal]'
  if (ctrlKey || metaKey || altKey || (target instanceof Element && target.closest(elsewhere))) return
  const { questions, index } = room.state.getState()
  if (key === 'ArrowLeft') room.goTo(index - 1)
  if (key === 'ArrowRight') room.goTo(index + 1)
  const question = questions[index]
  const option = question?.opsi_jawaban_json.find(({ kode }) => kode.trim().toUpperCase() === key.toUpperCase())
  if (question && option && /^[a-e]$/i.test(key)) room.choose(question.id, option.kode)
}

/** A phone that goes dark while its student reads or reckons hides the page, as one does that looks elsewhere. */
function keepAwake() {
  let lock: Promise<WakeLockSentinel | undefined> | undefined
  // The browser lets go of it whenever the page is hidden. Older ones have none, and a low battery refuses it.
  const hold = () => {
    if (!document.hidden && 'wakeLock' in navigator) lock = navigator.wakeLock.request('screen').catch(() => undefined)
  }
  hold()
  document.addEventListener('visibilitychange', hold)
  return () => {
    document.removeEventListener('visibilitychange', hold)
    void lock?.then((held) => held?.release())
  }
}

/** While the questions are on screen: the keys, and every way of leaving them. */
export function useExamWatch(room: ExamRoom) {
  useEffect(keepAwake, [])
  useEffect(() => {
    const removals: (() => void)[] = []
    function on<Happened extends Event>(
      target: EventTarget,
      type: string,
      heard: (event: Happened) => unknown,
      capture = false,
    ) {
      target.addEventListener(type, heard as EventListener, capture)
      removals.push(() => target.removeEventListener(type, heard as EventListener, capture))
    }
    // On a phone the keyboard and notifications take the focus, too.
    const hasTouch = 'ontouchstart' in window || navigator.maxTouchPoints > 0
    // A page that is being loaded again is hidden on its way out, which is no look at another tab.
    let isUnloading = false
    on(window, 'pagehide', () => (isUnloading = true))
    on(window, 'pageshow', () => (isUnloading = false))
    on(document, 'visibilitychange', () => document.hidden && !isUnloading && room.countViolation('TAB_SWITCH'))
    on(window, 'blur', () => hasTouch || room.countViolation('BLUR_WINDOW'))
    on(document, 'fullscreenchange', () => document.fullscreenElement ?? room.countViolation('FULLSCREEN_EXIT'))
    on(window, 'keydown', (event: KeyboardEvent) => holdRefresh(room, event), true)
    on(window, 'keydown', (event: KeyboardEvent) => answerByKey(room, event))
    on(window, 'beforeunload', (event: BeforeUnloadEvent) => {
      event.preventDefault()
      event.returnValue = 'Sesi ujian sedang berlangsung. Jawaban Anda tersimpan otomatis. Tetap di halaman ini?'
    })
    return () => removals.forEach((remove) => remove())
  }, [room])
}
