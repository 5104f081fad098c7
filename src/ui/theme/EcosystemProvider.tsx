import { createContext, Fragment, use, useLayoutEffect, useMemo, type ElementType, type ReactNode } from 'react'
import { UNSAFE_LocationContext as LocationContext } from 'react-router'

import { getEcosystemLabel, resolveEcosystem, type EcosystemId } from '@/core/workspaces'

import { getEcosystemTheme, getEcosystemTokens } from './ecosystem'

const EcosystemContext = createContext<EcosystemId | undefined>(undefined)

function stateOf(ecosystem: EcosystemId) {
  const theme = getEcosystemTheme(ecosystem)
  return {
    ecosystem,
    theme,
    tokens: getEcosystemTokens(ecosystem),
    label: getEcosystemLabel(ecosystem),
    isLayer2: theme.isLayer2,
  }
}

/** The workspace that a component stands in: the one given, the nearest provider's, or that of the address. */
export function useEcosystem(override?: EcosystemId) {
  const provided = use(EcosystemContext)
  // useLocation throws outside a router, where dialogs and error screens may stand.
  const { pathname, search } = use(LocationContext)?.location ?? location
  const ecosystem = override || provided || resolveEcosystem(pathname, new URLSearchParams(search))
  return useMemo(() => stateOf(ecosystem), [ecosystem])
}

type Props = { ecosystem?: EcosystemId; children: ReactNode; className?: string; as?: ElementType }

/** Gives a part of the page its workspace, and so its colours. */
export function EcosystemProvider({ ecosystem, children, className, as: Frame = 'div' }: Props) {
  const isPage = use(EcosystemContext) === undefined
  const { pathname, search } = use(LocationContext)?.location ?? location
  const id = ecosystem ?? resolveEcosystem(pathname, new URLSearchParams(search))
  useLayoutEffect(() => {
    if (!isPage) return
    // Dialogs, menus and toasts are drawn outside the page's frame and wear the same colours.
    document.documentElement.dataset.ecosystem = id
    return () => document.documentElement.removeAttribute('data-ecosystem')
  }, [isPage, id])
  return (
    <EcosystemContext value={id}>
      {Frame === Fragment ? (
        children
      ) : (
        <Frame className={className} data-ecosystem={id}>
          {children}
        </Frame>
      )}
    </EcosystemContext>
  )
}
