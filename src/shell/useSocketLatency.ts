import { useEffect, useState } from 'react'

import { useConnection } from '@/core/socket'

/** Bars 4, 3 and 2 are lit below these times, bar 1 always. */
const limits = [50, 100, 200]
const signalOf = (latency: number) => 1 + limits.filter((limit) => latency < limit).length

type Signal = { latencyMs?: number; signalLevel: number; isConnected: boolean }

const unmeasured: Signal = { signalLevel: 0, isConnected: false }
/** Without an answer for so long, the connection counts as lost. */
const PATIENCE = 4000

/** While mounted, measures again and again how long the event channel takes to answer. */
export function useSocketLatency(intervalMs = 2000) {
  const { socket, isConnected } = useConnection()
  const [signal, setSignal] = useState(unmeasured)

  useEffect(() => {
    if (!socket || !isConnected) return
    let asked = 0
    let answered = 0
    let waiting: ReturnType<typeof setTimeout> | undefined

    const giveUp = () => {
      waiting = undefined
      setSignal(unmeasured)
    }
    function ask() {
      if (waiting) return
      const at = Date.now()
      asked = at
      waiting = setTimeout(giveUp, PATIENCE)
      socket!.emit('c:ping', at, () => answer(at))
    }
    // The answer is an acknowledgement, an event, or both.
    function answer(at: number) {
      if (at <= answered) return
      answered = at
      clearTimeout(waiting)
      waiting = undefined
      const latencyMs = Date.now() - at
      setSignal({ latencyMs, signalLevel: signalOf(latencyMs), isConnected: true })
    }
    const onPong = (at?: number | null) => answer(at ?? asked)
    socket.on('s:pong', onPong)
    ask()
    const clock = setInterval(ask, intervalMs)
    return () => {
      clearInterval(clock)
      clearTimeout(waiting)
      socket.off('s:pong', onPong)
      setSignal(unmeasured)
    }
  }, [socket, isConnected, intervalMs])
  return signal
}
