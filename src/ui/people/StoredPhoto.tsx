import { useState, type ComponentProps, type ReactNode } from 'react'

import { useFileUrl } from '@/core/files'

type Props = Omit<ComponentProps<'img'>, 'src' | 'alt'> & {
  /** As a record names it. */
  foto?: string | null
  alt: string
  /** Without a photo, or when it cannot be loaded. */
  fallback: ReactNode
}

/** A photo, or what stands in for it. */
export function StoredPhoto({ foto, fallback, ...img }: Props) {
  const { url } = useFileUrl(foto)
  return url ? <Photo key={url} src={url} fallback={fallback} {...img} /> : fallback
}

/** Lives as long as one address: the next photo is tried anew. */
function Photo({ fallback, alt, ...img }: Omit<Props, 'foto'> & { src: string }) {
  const [isBroken, setBroken] = useState(false)
  return isBroken ? (
    fallback
  ) : (
    <img loading="lazy" decoding="async" alt={alt} {...img} onError={() => setBroken(true)} />
  )
}
