/*
 * Shows the daily report to a reader who comes with a token in the address. The token goes to the
 * briefing query, and its data to the view that the preview dialog uses as well. Without a token a
 * notice takes the place of the report.
 */
import { useQuery } from '@tanstack/react-query'
import { Link2Off } from 'lucide-react'
import { useSearchParams } from 'react-router'

import { Notice, Reading } from '@/ui/feedback/Feedback'

import { DailyBriefingView } from './DailyBriefingView'
import { briefingQueries } from './queries'

/** Where the evening's WhatsApp message leads. Its token stands in for a sign-in. */
export default function DailyBriefingPage() {
  // No token and an empty `?token=` both end as '', for which the query is skipped and sends no
  // request.
  const token = useSearchParams()[0].get('token') ?? ''
  const briefing = useQuery(briefingQueries.byToken(token))
  return (
    <main className="mx-auto min-h-dvh max-w-5xl bg-surface p-4 sm:p-6">
      <title>Laporan Eksekutif Harian · Kelvora</title>
      <h1 className="mb-2 text-xl font-semibold">Laporan Eksekutif Harian</h1>
      {!token && (
        <Notice icon={Link2Off} title="Tautan laporan tidak lengkap" text="Buka kembali tautan dari pesan WhatsApp." />
      )}
      {token &&
        (briefing.data ? (
          <DailyBriefingView initialData={briefing.data} />
        ) : (
          <Reading query={briefing} name="Laporan" />
        ))}
    </main>
  )
}
