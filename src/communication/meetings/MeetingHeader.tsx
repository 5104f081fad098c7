/*
 * Draws the top of a meeting: the way back, elapsed time, network quality, choice of view,
 * fullscreen and the invitation link. Nearly everything comes from props, and clicks go back
 * through the given callbacks. Fullscreen is the exception: it belongs to the document, so the
 * header changes it there and learns the outcome from the browser's event.
 */
import clsx from 'clsx'
import { ArrowLeft, Check, Copy, LayoutGrid, Maximize, Minimize, PenLine, SquareUser } from 'lucide-react'
import { useSyncExternalStore } from 'react'

import { ignore } from '@/communication/media/api'
import { formatDuration } from '@/communication/media/rules'
import { AppButton, IconButton } from '@/ui/controls/AppButton'

import type { NetworkQuality } from './rules'

/**
 * The buttons appear in this order. `as const` keeps each `mode` a literal; without it `ViewMode`
 * would widen to any string. A new entry here thus extends the type as well, and the code that
 * shows the views must then handle it.
 */
const views = [
  { mode: 'GALLERY', label: 'Gallery', title: 'Gallery View', icon: LayoutGrid },
  { mode: 'SPEAKER', label: 'Speaker', title: 'Speaker View', icon: SquareUser },
  { mode: 'WHITEBOARD', label: 'Papan Tulis', title: 'Papan Tulis', icon: PenLine },
] as const

export type ViewMode = (typeof views)[number]['mode']

/**
 * `satisfies` makes a missing quality a compile error, yet keeps the exact type of `word` and
 * `look` for the lookups below. A plain `Record<NetworkQuality, object>` annotation would lose
 * both.
 */
const qualities = {
  good: { word: 'Baik', look: 'bg-green-solid' },
  fair: { word: 'Sedang', look: 'animate-pulse bg-amber-solid' },
  poor: { word: 'Buruk', look: 'animate-pulse bg-red-solid' },
} satisfies Record<NetworkQuality, object>

type Props = {
  roomTitle: string
  roomId: string
  /**
   * Whole seconds, as `formatDuration` doesn't round: 3675 shows as `61:15`, but 75.5 would show
   * as `01:15.5`.
   */
  meetingDuration: number
  networkQuality: NetworkQuality
  isCopied: boolean
  handleCopyLink: () => void
  viewMode: ViewMode
  setViewMode: (mode: ViewMode) => void
  hasMultipleCameras: boolean
  onFlipCamera: () => void
  onBackToChat: () => void
}

export function MeetingHeader({ viewMode, isCopied, ...props }: Props) {
  // Fullscreen can also end without this button, for example with Escape, so the icon follows the
  // document and not a state set on click. The snapshot is a boolean, compared by value, so events
  // that leave it unchanged cause no render.
  const isFullscreen = useSyncExternalStore(followFullscreen, () => !!document.fullscreenElement)
  // The word is put into the dot's title and label, since colour alone would tell some users
  // nothing.
  const quality = `Kualitas Jaringan: ${qualities[props.networkQuality].word}`
  return (
    <header className="shrink-0 space-y-1.5 border-b bg-surface px-3 pt-[max(0.5rem,env(safe-area-inset-top))] pb-2">
      <div className="flex flex-wrap items-center gap-1 sm:gap-2">
        <AppButton
          variant="ghost"
          size="sm"
          className="max-sm:px-1"
          title="Kembali ke Halaman Pesan / Chat"
          onClick={props.onBackToChat}
        >
          <ArrowLeft aria-hidden className="max-sm:hidden" />
          <span className="max-sm:hidden">Kembali ke Chat</span>
          <span className="sm:hidden">Kembali</span>
        </AppButton>
        <span className="mr-auto flex items-center gap-1 rounded-full bg-sunken px-2 py-1 text-xs font-semibold">
          <span className="size-2 animate-pulse rounded-full bg-red-solid" />
          <span>REC</span>
          <span>{formatDuration(props.meetingDuration)}</span>
          <span
            role="img"
            title={quality}
            aria-label={quality}
            className={clsx('size-2 rounded-full', qualities[props.networkQuality].look)}
          />
        </span>
        {props.hasMultipleCameras && (
          <AppButton
            variant="ghost"
            size="toolbarIcon"
            title="Balik Kamera Depan / Belakang"
            aria-label="Balik Kamera Depan / Belakang"
            onClick={props.onFlipCamera}
          >
            🔄
          </AppButton>
        )}
        {views.map(({ mode, label, title, icon: Icon }) => (
          <AppButton
            key={mode}
            size="sm"
            variant={mode === viewMode ? 'ecosystemSubtle' : 'ghost'}
            title={title}
            aria-label={title}
            aria-pressed={mode === viewMode}
            className={clsx('max-sm:px-2', mode === 'WHITEBOARD' && 'max-sm:hidden')}
            onClick={() => props.setViewMode(mode)}
          >
            <Icon aria-hidden /> <span className="max-md:hidden">{label}</span>
          </AppButton>
        ))}
        <IconButton small label="Layar Penuh" icon={isFullscreen ? Minimize : Maximize} onClick={toggleFullscreen} />
      </div>
      <div className="flex items-center gap-3">
        <h2 className="truncate font-semibold max-sm:grow">{props.roomTitle}</h2>
        <span className="truncate text-sm text-muted max-sm:hidden">ID: {props.roomId}</span>
        <AppButton variant="outline" size="xs" onClick={props.handleCopyLink}>
          {isCopied ? <Check aria-hidden /> : <Copy aria-hidden />}
          <span className="max-sm:hidden">{isCopied ? 'Tersalin' : 'Salin Undangan'}</span>
          <span className="sm:hidden">{isCopied ? 'Tersalin' : 'Salin'}</span>
        </AppButton>
      </div>
    </header>
  )
}

/**
 * It stands outside the component to stay the same function between renders; a new one each time
 * would make React unsubscribe and subscribe again.
 */
function followFullscreen(changed: () => void) {
  document.addEventListener('fullscreenchange', changed)
  return () => document.removeEventListener('fullscreenchange', changed)
}

function toggleFullscreen() {
  // Some browsers, such as those on iPhones, have no `requestFullscreen` for ordinary elements.
  // The optional call then gives undefined, and the click does nothing. A refused request rejects
  // and is ignored, as no event fires to change the icon.
  const change = document.fullscreenElement ? document.exitFullscreen() : document.documentElement.requestFullscreen?.()
  change?.catch(ignore)
}
