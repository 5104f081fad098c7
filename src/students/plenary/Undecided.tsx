/*
 * Warns before finalisation about students without a decision. It reads the candidates of all
 * given classes, keeps the undecided ones through undecidedIn, and splits them into a red list and
 * a list of the rest. It renders nothing once everybody is decided.
 */
import { useQuery } from '@tanstack/react-query'

import { AppAlert, AppAlertTitle } from '@/ui/feedback/AppAlert'
import { Reading } from '@/ui/feedback/Feedback'

import { plenoQueries } from './queries'
import { nameOf, undecidedIn, type PlenoRombel } from './rules'

/** Names those whom a meeting is about to close without a decision. */
export function Undecided({ id, rombels }: { id: string; rombels: PlenoRombel[] }) {
  const classes = useQuery(plenoQueries.classes(id, rombels))
  // This must come before the check for an empty list, or a read without data could pass for a
  // meeting where nobody is left.
  if (!classes.data) return <Reading query={classes} name="Putusan" />
  const undecided = undecidedIn(classes.data)
  if (!undecided.length) return null
  // Only the code RED selects the red list; any other zone value lands in the second, so each
  // undecided student is named exactly once.
  const names = (isRed: boolean) =>
    undecided
      .filter(({ triage_zone }) => (triage_zone === 'RED') === isRed)
      .map((one) => `${nameOf(one)} (${one.rombel})`)
  const [red, others] = [names(true), names(false)]
  return (
    <AppAlert variant="warning">
      <AppAlertTitle>{undecided.length} siswa belum diputuskan</AppAlertTitle>
      <p>Setelah finalisasi, putusan mereka hanya dapat diambil dalam sidang baru.</p>
      {!!red.length && (
        <details open={red.length <= 12}>
          <summary className="cursor-pointer">{red.length} di zona merah tidak akan naik atau lulus</summary>
          {red.join(', ')}.
        </details>
      )}
      {!!others.length && (
        <details>
          <summary className="cursor-pointer">{others.length} lainnya mengikuti kelasnya</summary>
          {others.join(', ')}.
        </details>
      )}
    </AppAlert>
  )
}
