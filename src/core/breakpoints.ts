import { useSyncExternalStore } from 'react'

/** Lists are drawn as cards below this width, as tables from it up. */
const lists = matchMedia('(width < 48rem)')

const useMedia = (media: MediaQueryList) =>
  useSyncExternalStore(
    (changed) => {
      media.addEventListener('change', changed)
      return () => media.removeEventListener('change', changed)
    },
    () => media.matches,
  )

export const useIsMobile = () => useMedia(lists)
