import { useCallback, useState, type ComponentProps, type ReactNode } from 'react'

import { useFileUrl } from '@/core/storedFiles'

type Props = Omit<ComponentProps<'img'>, 'src' | 'alt'> & {
  /** As a record names it. */
  foto?: string | null
  alt: string
  /** Without a photo, and until it is there. */
  fallback: ReactNode
  /** When it cannot be loaded. */
  broken?: ReactNode
  /** `lazy` for lists: what nobody scrolls to is not fetched. Papers need their photos at once. */
  loading?: 'eager' | 'lazy'
}

/** A photo, or what stands in for it. */
export function StoredPhoto({ foto, fallback, broken = fallback, ...img }: Props) {
  const [isNear, setNear] = useState(img.loading !== 'lazy' || !('IntersectionObserver' in window))
  const { url, isError } = useFileUrl(isNear ? foto : undefined)
  const watch = useCallback((place: HTMLElement | null) => {
    if (!place) return
    const observer = new IntersectionObserver(([entry]) => entry?.isIntersecting && setNear(true), {
      rootMargin: '300px',
    })
    observer.observe(place)
    return () => observer.disconnect()
  }, [])
  if (url) return <Photo key={url} src={url} broken={broken} {...img} />
  return (
    <>
      {isError ? broken : fallback}
      {foto && !isNear && <span ref={watch} className="absolute size-px" />}
    </>
  )
}

/** Lives as long as one address: the next photo is tried anew. */
function Photo({ broken, alt, ...img }: Omit<Props, 'foto' | 'fallback'> & { src: string }) {
  const [isBroken, setBroken] = useState(false)
  return isBroken ? broken : <img decoding="async" alt={alt} {...img} onError={() => setBroken(true)} />
}
