/*
 * Shows a pill with the route to the server, the response time and the serving node. The tenant
 * access query supplies the route, a label and the time of its own request; while the socket is
 * connected, the latency hook's figures take the place of that time. The node comes from a browser
 * event if one has named it, otherwise from the query. A change of network repeats the query,
 * since the route may then be another. Nothing is drawn until the query has data.
 */
import { useQuery } from '@tanstack/react-query'
import clsx from 'clsx'
import { useEffect, useState } from 'react'

import { Tooltip } from '@/ui/feedback/Tooltip'
import { mergeClassNames } from '@/ui/theme/classNames'

import { tenantAccessQuery } from './access'
import { useSocketLatency } from './useSocketLatency'

type Props = { className?: string; showTooltip?: boolean; compact?: boolean }

/** How this page reaches the school's server, how fast, and through which of its nodes. */
export default function NetworkStatusPanel({ className, showTooltip = true, compact }: Props) {
  const { data: access, refetch } = useQuery(tenantAccessQuery)
  const { latencyMs, signalLevel, isConnected } = useSocketLatency()
  const node = useBackendNode() || access?.backendNode
  useNetworkChange(refetch)
  if (!access) return null

  const isLocal = access.route === 'LOCAL'
  const route = isLocal ? 'Jaringan Lokal (LAN/Wi-Fi Sekolah)' : 'Terowongan Cloud (Tamsu Tunnel)'
  // A socket can be connected before its first probe is answered; until then there is no number to
  // give.
  const ping = latencyMs === undefined ? 'Mengukur...' : `Ping WebSocket: ${latencyMs}ms`
  const measure = isConnected ? ping : `HTTP RTT: ${access.latencyMs}ms`
  // The same sentence is the tooltip and the accessible name. The `img` role lets it stand for the
  // abbreviations inside the pill.
  const details = `${route} · ${measure}${node ? ` · Server: ${node}` : ''}`
  return (
    <Tooltip content={showTooltip && details} side="bottom">
      <span
        role="img"
        aria-label={details}
        className={mergeClassNames(
          'inline-flex items-center gap-1.5 rounded-full px-2.5 py-1 text-xs font-medium whitespace-nowrap',
          isLocal ? 'bg-emerald-soft text-emerald-ink' : 'bg-indigo-soft text-indigo-ink',
          className,
        )}
      >
        {compact ? access.route[0] : access.label}
        <Separator />
        {isConnected ? (
          <SignalBars level={signalLevel} latencyMs={latencyMs} isConnected isLocal={isLocal} />
        ) : (
          <>
            <span className={clsx('size-1.5 rounded-full bg-current', isLocal && 'animate-pulse')} />
            <span className={colourOf(access.latencyMs, requestColours)}>{durationText(access.latencyMs)}</span>
          </>
        )}
        {node && (
          <>
            <Separator />
            {shortNode(node)}
          </>
        )}
      </span>
    </Tooltip>
  )
}

const Separator = () => <span className="opacity-40">|</span>

/** `sekolah-latihan-1` is node 1. */
const shortNode = (node: string) => `#${node.split(/\W/).at(-1)!.slice(-6)}`

/**
 * 999 gives `999ms`, 1000 gives `1.0s`.
 */
const durationText = (ms: number) => (ms < 1000 ? `${ms}ms` : `${(ms / 1000).toFixed(1)}s`)

/**
 * Rows must rise, as `colourOf` takes the first limit that the time is below.
 */
type Limits = [below: number, colour: string][]
/** The pill's own colour stands for a good time. */
const signalColours: Limits = [
  [50, ''],
  [100, 'text-yellow-ink'],
  [200, 'text-orange-ink'],
]
const requestColours: Limits = [
  [50, ''],
  [150, 'text-yellow-ink'],
]
/**
 * Limits are exclusive: 50 ms is no longer below 50 and takes the next row's colour. A time beyond
 * the last row is red, so a request of 150 ms is red while a ping of 150 ms is orange.
 */
const colourOf = (ms: number, limits: Limits) => limits.find(([below]) => ms < below)?.[1] ?? 'text-red-ink'

type SignalProps = {
  /** 0 to 4 */
  level: number
  latencyMs?: number
  isConnected: boolean
  isLocal: boolean
  className?: string
}

function SignalBars({ level, latencyMs, isConnected, isLocal, className }: SignalProps) {
  const best = isLocal ? 'bg-emerald-solid' : 'bg-indigo-solid'
  // The level is the index, so it must stay within 0 to 4: level 3 is yellow and lights three of
  // the four bars. Without a connection the first colour is taken whatever the level.
  const lit = ['bg-slate-solid', 'bg-red-solid', 'bg-orange-solid', 'bg-yellow-solid', best][isConnected ? level : 0]
  // Also tells TypeScript that `latencyMs` is a number wherever this holds.
  const isMeasured = isConnected && latencyMs !== undefined
  const text = isConnected ? '...' : '–'
  return (
    <span className={mergeClassNames('inline-flex items-center gap-1.5', className)}>
      <span className="flex items-end gap-px">
        {[4, 6, 8, 10].map((height, i) => (
          <span
            key={height}
            className={clsx('w-0.75 rounded-sm', level > i ? lit : [best, 'opacity-25'])}
            style={{ height }}
          />
        ))}
      </span>
      <span className={isMeasured ? colourOf(latencyMs, signalColours) : 'text-slate-ink'}>
        {isMeasured ? durationText(latencyMs) : text}
      </span>
    </span>
  )
}

/** The node that answered last. Every answer names its own. */
function useBackendNode() {
  // Starts from the node that the page may carry as a global, so that a name can show before the
  // first event.
  const [node, setNode] = useState((globalThis as { __BACKEND_NODE_ID__?: string }).__BACKEND_NODE_ID__ ?? '')
  useEffect(() => {
    // An event without a name keeps the one already known.
    const learn = (event: Event) => setNode((known) => (event as CustomEvent<string>).detail || known)
    addEventListener('kelvora:backend-node', learn)
    return () => removeEventListener('kelvora:backend-node', learn)
  }, [])
  return node
}

/** Some browsers say when a phone has changed from the school's Wi-Fi to its own network. */
function useNetworkChange(onChange: () => unknown) {
  useEffect(() => {
    // Missing from TypeScript's `Navigator` and from some browsers, hence the cast and the
    // optional calls.
    const { connection } = navigator as Navigator & { connection?: EventTarget }
    // Keeps the event away from `onChange`, as `refetch` would take it for its options. The same
    // function must be handed to both calls below, or the listener would stay.
    const report = () => void onChange()
    connection?.addEventListener('change', report)
    return () => connection?.removeEventListener('change', report)
  }, [onChange])
}
