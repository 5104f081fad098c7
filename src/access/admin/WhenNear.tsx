import { useEffect, useRef, useState, type ReactNode } from 'react'

type Props = {
  id: string
  /** About as high as the content will be. */
  height: number
  children: ReactNode
}

/** Keeps only what is near the view: a catalogue has sixty modules, and a school nearly two hundred posts. */
export function WhenNear({ id, height, children }: Props) {
  const box = useRef<HTMLDivElement>(null)
  const [isNear, setNear] = useState(!('IntersectionObserver' in window))
  const [known, setKnown] = useState(height)
  useEffect(() => {
    if (!('IntersectionObserver' in window)) return
    const observer = new IntersectionObserver(
      ([entry]) => {
        if (!entry) return
        if (!entry.isIntersecting && entry.boundingClientRect.height) setKnown(entry.boundingClientRect.height)
        setNear(entry.isIntersecting)
      },
      { rootMargin: '600px' },
    )
    observer.observe(box.current!)
    return () => observer.disconnect()
  }, [])
  return (
    <div ref={box} id={id} style={isNear ? undefined : { height: known }}>
      {isNear && children}
    </div>
  )
}
