/*
 * Shapes a class's raw warnings on reading; before they have arrived, `select` doesn't run.
 */
import { useQuery } from '@tanstack/react-query'

import { ewsQuery } from './queries'
import { ewsEntries, type ClassProps } from './rules'

export const useEarlyWarning = ({ kelasId, data }: ClassProps) =>
  useQuery({ ...ewsQuery(kelasId), select: (list) => ewsEntries(list, data?.earlyWarningAlerts) })
