import { useLayoutEffect, useRef, type ReactNode } from 'react'

/** 269 mm in pixels. */
const BUDGET = (269 * 96) / 25.4

/** The largest scale from 0.25 to 1 at which the content fits. */
export function findScale(fits: (scale: number) => boolean) {
  if (fits(1)) return 1
  let [low, high] = [0.25, 1]
  for (let round = 0; round < 14; round++) {
    const middle = (low + high) / 2
    if (fits(middle)) low = middle
    else high = middle
  }
  return low
}

/** Shrinks content that is measured in `em` until it fits one page. */
export function FitToSheet({ fitKey, children }: { fitKey: unknown; children: ReactNode }) {
  const wrapper = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => {
    const content = wrapper.current!
    const apply = (scale: number) => content.style.setProperty('--sheet-scale', String(scale))
    const fit = () =>
      apply(
        findScale((scale) => {
          apply(scale)
          // Unlike its box on the screen, this does not follow the desk's zoom.
          return content.offsetHeight <= BUDGET
        }),
      )
    fit()
    let isLatest = true
    void document.fonts?.ready.then(() => isLatest && fit())
    return () => {
      isLatest = false
    }
  }, [fitKey])
  return (
    <div ref={wrapper} style={{ fontSize: 'calc(8.5pt * var(--sheet-scale, 1))', lineHeight: 1.25 }}>
      {children}
    </div>
  )
}
