/*
 * Reads one student's transcript by id and turns the state of the query into the plain props of
 * `TranskripModal`, which itself knows nothing of queries.
 */
import { useQuery } from '@tanstack/react-query'

import { raporQueries } from '@/grades/queries'
import { Reading } from '@/ui/feedback/Feedback'

import type { ListedStudent } from './rules'
import { TranskripModal } from './TranskripModal'

export default function StudentTranscript({ student, onClose }: { student: ListedStudent; onClose: () => void }) {
  // Without an error `failure` is false, and the modal then falls back to its own text for a
  // missing transcript.
  const read = useQuery(raporQueries.transkrip({ siswa_id: student.id }))
  return (
    <TranskripModal
      selectedStudent={student}
      transkripData={read.data}
      isLoading={read.isLoading}
      failure={read.isError && <Reading query={read} name="Transkrip" />}
      onClose={onClose}
    />
  )
}
