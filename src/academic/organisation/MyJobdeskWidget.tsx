/*
 * Lists the descriptions and tasks written for the signed-in user's main role and positions,
 * leaving out those with nothing written, and shows a notice if none remain.
 */
import { useQuery } from '@tanstack/react-query'
import { ListChecks } from 'lucide-react'

import { Notice, Reading } from '@/ui/feedback/Feedback'

import { jobdeskQueries } from './queries'

/** What the signed-in user is to do, by main role and by each position. */
export default function MyJobdeskWidget() {
  const mine = useQuery(jobdeskQueries.mine())
  if (!mine.data) return <Reading query={mine} name="Uraian tugas" />
  const { role, positions } = mine.data
  // Keeps an entry that has a description or at least one task; '' and a length of 0 both count as
  // nothing. The role may be missing, and the optional chaining drops it here too.
  const worded = [role, ...positions].filter((entry) => entry?.jobdesk?.description || entry?.jobdesk?.tasks.length)
  if (!worded.length) {
    return (
      <Notice
        icon={ListChecks}
        title="Belum ada uraian tugas"
        text="Sekolah belum menuliskan uraian tugas untuk peran dan jabatan Anda."
      />
    )
  }
  // `entry &&` is for the type checker, as the filter above does not narrow the type. An entry may
  // have only one of the two parts, so `empty:hidden` takes away the element that would stand
  // there without content.
  return (
    <ul className="divide-y">
      {worded.map(
        (entry) =>
          entry && (
            <li key={entry.id} className="grid gap-1.5 p-4">
              <h3 className="text-base font-semibold">{entry.name}</h3>
              <p className="text-base whitespace-pre-line text-muted empty:hidden">{entry.jobdesk?.description}</p>
              <ol className="grid list-decimal gap-1 pl-5 text-base empty:hidden">
                {entry.jobdesk?.tasks.map((task, i) => (
                  // oxlint-disable-next-line react/no-array-index-key -- tasks have nothing else to tell them apart
                  <li key={i}>{task}</li>
                ))}
              </ol>
            </li>
          ),
      )}
    </ul>
  )
}
