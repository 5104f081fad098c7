import { lazy } from 'react'

/** The papers of the homeroom desk, by the view of `ClassOrganisation` that offers them. */
export const homeroomPapers = {
  bagan: lazy(() => import('./OrganisationPrint')),
  piket: lazy(() => import('./RosterPrint')),
}
