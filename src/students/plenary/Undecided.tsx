import { useQuery } from '@tanstack/react-query'

import { AppAlert, AppAlertTitle } from '@/ui/feedback/AppAlert'
import { Reading } from '@/ui/feedback/Feedback'

import { plenoQueries } from './queries'
import { nameOf, undecidedIn, zoneOf, type PlenoRombel } from './rules'

/** Names those whom a meeting is about to close without a decision, who fails first. */
export function Undecided({ id, rombels }: { id: string; rombels: PlenoRombel[] }) {
  const classes = useQuery(plenoQueries.classes(id, rombels))
  if (!classes.data) return <Reading query={classes} name="Putusan" />
  const undecided = undecidedIn(classes.data)
  if (!undecided.length) return null
  const order = ['RED', 'YELLOW', 'GREEN']
  const sorted = undecided.toSorted((a, b) => order.indexOf(a.triage_zone) - order.indexOf(b.triage_zone))
  return (
    <AppAlert variant="warning">
      <AppAlertTitle>{undecided.length} siswa belum diputuskan</AppAlertTitle>
      Setelah finalisasi, putusan mereka hanya dapat diambil dalam sidang baru.
      <ul className="mt-1 max-h-40 overflow-y-auto" tabIndex={0} aria-label="Siswa yang belum diputuskan">
        {sorted.map((one) => (
          <li key={one.id}>
            {zoneOf(one.triage_zone).mark} {nameOf(one)} ({one.rombel})
          </li>
        ))}
      </ul>
    </AppAlert>
  )
}
