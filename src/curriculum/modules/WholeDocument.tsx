/*
 * Shows a teaching document as a whole: its file or text where it has one, and below that the
 * meetings stored for it, which are fetched apart from the record.
 */
import { useQuery } from '@tanstack/react-query'

import type { PerangkatAjar } from '@/curriculum/rules'
import { Reading } from '@/ui/feedback/Feedback'

import DocumentView from './DocumentView'
import { MeetingText } from './MeetingText'
import { moduleQueries } from './queries'
import { ownMeetings } from './rules'

/** The meetings are no part of a document's record: a module from the studio has neither file nor text. */
export default function WholeDocument({ perangkat }: { perangkat: PerangkatAjar }) {
  const stored = useQuery(moduleQueries.studio(perangkat.id, {}))
  // Empty also while the query loads or after it fails; the view below tells these cases apart by
  // stored.data.
  const meetings = stored.data ? ownMeetings(stored.data) : []
  // A document with its own content is shown at once, and the query is mentioned beside it only if
  // it fails.
  const hasOwnContent = !!(perangkat.file_url || perangkat.html_content)
  return (
    <div className="min-w-0 space-y-3">
      {(hasOwnContent || (stored.data && !meetings.length)) && <DocumentView file={perangkat} />}
      {!stored.data && (stored.isError || !hasOwnContent) && <Reading query={stored} name="Pertemuan modul" />}
      {meetings.length > 0 && (
        <section aria-label="Pertemuan modul" className="max-h-[58dvh] divide-y overflow-y-auto rounded-lg border">
          {meetings.map((meeting, n) => (
            <div key={n} className="space-y-2 p-3 text-sm">
              <MeetingText meeting={meeting} />
            </div>
          ))}
        </section>
      )}
    </div>
  )
}
