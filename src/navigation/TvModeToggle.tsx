/*
 * Switches the page's TV mode together with the browser's full screen. The button drives both,
 * while a document listener carries a full-screen exit made elsewhere back into the TV state. The
 * same component draws either a toolbar toggle or a floating exit button.
 */
import { Maximize, Minimize } from 'lucide-react'
import { useEffect } from 'react'

import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { Tooltip } from '@/ui/feedback/Tooltip'
import { useTvMode } from '@/ui/frame/pageState'
import { mergeClassNames } from '@/ui/theme/classNames'

/** Older browsers know full screen by names of their own. */
type Vendor = Record<string, (() => Promise<void> | void) | undefined>
/**
 * Takes the first name that exists on the target and gives undefined when none does. Binding is
 * needed because these browser methods fail when called without their element or document as
 * `this`.
 */
const firstOf = (target: object, names: string[]) =>
  names.map((name) => (target as Vendor)[name]?.bind(target)).find((call) => call)

const enter = () =>
  firstOf(document.documentElement, ['requestFullscreen', 'webkitRequestFullscreen', 'msRequestFullscreen'])
const leave = () => firstOf(document, ['exitFullscreen', 'webkitExitFullscreen', 'msExitFullscreen'])

const changes = ['fullscreenchange', 'webkitfullscreenchange', 'mozfullscreenchange', 'MSFullscreenChange']
const shown = ['fullscreenElement', 'webkitFullscreenElement', 'mozFullScreenElement', 'msFullscreenElement']
const isFullScreen = () => shown.some((name) => !!(document as unknown as Record<string, unknown>)[name])

type Props = { variant?: string; className?: string }

/** Shows a page alone on a large monitor, and back. */
export default function TvModeToggle({ variant = 'toolbar', className }: Props) {
  const { isTvMode, setTvMode, toggleTvMode } = useTvMode()

  // Escape and the system's own gestures end full screen without this button.
  useEffect(() => {
    // Works in one direction: leaving full screen ends TV mode, but entering it by other means
    // does not start it.
    const follow = () => !isFullScreen() && setTvMode(false)
    for (const change of changes) document.addEventListener(change, follow)
    // Removal needs the same function object that was added, so `follow` is shared by both loops.
    return () => changes.forEach((change) => document.removeEventListener(change, follow))
  }, [setTvMode])

  async function toggle() {
    try {
      // Where the browser has no such method, the optional call gives undefined and TV mode still
      // changes on the next line. Otherwise the flag waits until the browser has finished
      // switching.
      await (isTvMode ? leave() : enter())?.()
      setTvMode(!isTvMode)
    } catch (error) {
      console.warn('Failed to switch fullscreen mode:', error)
      // A rejected request, such as a refused full screen, still lets the page change its TV mode.
      toggleTvMode()
    }
  }

  if (variant === 'floating-exit') {
    // As an exit button it has nothing to offer outside TV mode, so it draws nothing.
    if (!isTvMode) return null
    return (
      <AppButton
        variant="danger"
        className={mergeClassNames('fixed right-6 bottom-6 z-40 rounded-full px-5 shadow-pop', className)}
        onClick={toggle}
      >
        <Minimize aria-hidden /> Keluar Mode TV
      </AppButton>
    )
  }
  return (
    <Tooltip content={isTvMode ? 'Keluar Mode TV' : 'Tampilkan di TV / Monitor Besar'}>
      <IconButton
        label="Toggle Kiosk TV Mode"
        title={undefined}
        icon={isTvMode ? Minimize : Maximize}
        variant={isTvMode ? 'toolbarDanger' : 'outline'}
        className={className}
        onClick={toggle}
      />
    </Tooltip>
  )
}
