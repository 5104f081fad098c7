import { lazy } from 'react'

/** The papers of the homeroom desk, by the view of the class that offers them. */
export const homeroomPapers = {
  bagan: lazy(() => import('./OrganisationPrint')),
  piket: lazy(() => import('./RosterPrint')),
}
