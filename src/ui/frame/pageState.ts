import { useEffect, type ReactNode } from 'react'
import { create } from 'zustand'

/** A page's short guide, which the layout around it offers. */
export type InstructionData = {
  title: string
  description?: ReactNode
  /** Steps; one may lead to its page. */
  items?: { text: string; path?: string; completed?: boolean }[]
  tips?: string[]
}

type Guide = {
  instructionData: InstructionData | null
  setInstructionData: (guide: InstructionData | null) => void
}

const outline = (guide: InstructionData | null) => guide && JSON.stringify([guide.title, guide.items, guide.tips])

const isSame = (one: InstructionData | null, other: InstructionData | null) =>
  one === other || (outline(one) === outline(other) && one?.description === other?.description)

/** The guide of the page on screen. Pages hand over a new record with every drawing: an equal one changes nothing. */
export const useInstruction = create<Guide>()((set, get) => ({
  instructionData: null,
  setInstructionData(guide) {
    if (!isSame(guide, get().instructionData)) set({ instructionData: guide })
  },
}))

/** Offers a page's guide as long as the page is open. */
export function usePageGuide(guide?: InstructionData) {
  const publish = useInstruction((state) => state.setInstructionData)
  useEffect(() => publish(guide ?? null), [publish, guide])
  useEffect(() => () => publish(null), [publish])
}

type TvMode = { isTvMode: boolean; setTvMode: (isOn: boolean) => void; toggleTvMode: () => void }

/** On a large monitor the page stands alone, without bars and menus. */
export const useTvMode = create<TvMode>()((set) => ({
  isTvMode: false,
  setTvMode: (isTvMode) => set({ isTvMode }),
  toggleTvMode: () => set(({ isTvMode }) => ({ isTvMode: !isTvMode })),
}))
