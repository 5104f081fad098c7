import { createContext, useContext } from 'react'

import type { Orientation } from './zoom'

/** What a desk's switches say, for sheets and letterheads whose document leaves these choices to the desk. */
type Choices = { orientation?: Orientation; showLogoDaerah?: boolean; showLogoSekolah?: boolean }

export const DeskChoices = createContext<Choices>({})
export const useDeskChoices = () => useContext(DeskChoices)
