import { useSyncExternalStore } from 'react'

/** Lists are drawn as cards below this width, as tables from it up. */
const lists = matchMedia('(width < 48rem)')
/** Below this width a page stands in the phone's frame: docks and drawers in place of side menus. */
const phoneFrame = matchMedia('(width < 64rem)')

/** From this width there is room for a third column beside the page. */
const thirdColumn = matchMedia('(width >= 80rem)')

const useMedia = (media: MediaQueryList) =>
  useSyncExternalStore(
    (changed) => {
      media.addEventListener('change', changed)
      return () => media.removeEventListener('change', changed)
    },
    () => media.matches,
  )

export const useIsMobile = () => useMedia(lists)
export const useIsPhoneFrame = () => useMedia(phoneFrame)
export const useHasThirdColumn = () => useMedia(thirdColumn)
