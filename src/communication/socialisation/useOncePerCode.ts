import { useRef } from 'react'

const AGAIN_AFTER_MS = 3000

/**
 * A camera reports a code with every frame. The work is done once for each; where it answers `false`, the code is heard
 * again after a pause.
 */
export function useOncePerCode() {
  const seen = useRef(new Set<string>())
  return async (code: string, work: () => boolean | Promise<boolean>) => {
    if (seen.current.has(code)) return
    seen.current.add(code)
    if (!(await work())) setTimeout(() => seen.current.delete(code), AGAIN_AFTER_MS)
  }
}
