/*
 * Shows the day's permits twice, side by side on wide screens: as a timeline of the whole day and
 * as a list that the search box narrows. Both come from the same query as the permit desk, and the
 * search runs on the loaded rows without a new request. Approved permits in the list can have
 * their slip printed again, on the paper that useSlipPaper gives. A failed poll leaves the last
 * rows in view under a warning.
 */
import { History, Printer, Search, SearchX } from 'lucide-react'
import { useState } from 'react'

import { formatJamZona } from '@/core/zoned'
import { IconButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { Badge } from '@/ui/feedback/Badge'
import { Notice, Reading } from '@/ui/feedback/Feedback'
import { Timeline, TimelineItem } from '@/ui/feedback/Timeline'
import { Card } from '@/ui/frame/Page'

import { PanelHead, PermitStateBadge, PermitTypeBadge, StaleWarning } from './PermitParts'
import { PermitSlip } from './PermitSlip'
import { usePiketIzinKeluarOptions } from './queries'
import { isPermitReturned, isPermitWaiting, type ExitPermit, classOf, nameOf, nisOf, searchHistory } from './rules'
import { useSlipPaper } from './usePersona'

/** The day's exits and returns: in their order, and to be searched. */
export function PermitHistoryPanel() {
  const permits = usePiketIzinKeluarOptions()
  // Kept as typed and applied on each keystroke, as there is no request to hold back.
  const [historySearch, setHistorySearch] = useState('')
  // The permit whose slip is being printed. It must go back to undefined when the slip is done, or
  // a second click on the same permit would set the same object and print nothing.
  const [printed, print] = useState<ExitPermit>()
  // This panel only reads the paper and offers no choice of it.
  const [paper] = useSlipPaper()
  const { data: dailyPermits } = permits
  // Stands below the hooks on purpose: a return above one of them would change the number of hooks
  // between renders, which React forbids. It tests the data and not the error, so rows that are
  // already loaded stay on screen when a later poll fails.
  if (!dailyPermits) return <Reading query={permits} name="Riwayat izin" />
  // Goes to the right-hand list alone. The timeline keeps drawing `dailyPermits` in the order in
  // which the query gives them, so a search never tears gaps into the day.
  const filteredHistory = searchHistory(dailyPermits, historySearch)
  // The reprint button depends on the status 'DISETUJUI', so a row with any other status offers no
  // slip. The time beside it is that of leaving, also for students who are back.
  return (
    <>
      <StaleWarning permits={permits} />
      <div className="grid grid-cols-1 items-start gap-2 lg:grid-cols-[3fr_2fr] lg:gap-3">
        <Card>
          <PanelHead title="Alur Keluar Masuk Hari Ini">
            <Badge>Kronologis</Badge>
          </PanelHead>
          {dailyPermits.length ? (
            <Timeline className="p-gutter lg:p-4">
              {dailyPermits.map((permit, index) => (
                <Entry key={permit.id} permit={permit} isLast={index === dailyPermits.length - 1} />
              ))}
            </Timeline>
          ) : (
            <Notice icon={History} title="Belum ada riwayat hari ini" />
          )}
        </Card>
        <Card>
          <div className="border-b px-gutter py-2 lg:px-3">
            <AppInput
              aria-label="Cari riwayat siswa"
              placeholder="Cari riwayat siswa..."
              leftIcon={Search}
              value={historySearch}
              onChange={({ target }) => setHistorySearch(target.value)}
            />
          </div>
          {filteredHistory.length === 0 && <Notice icon={SearchX} title="Tidak ada hasil cocok" />}
          <ul className="max-h-120 divide-y overflow-y-auto">
            {filteredHistory.map((permit) => (
              <li key={permit.id} className="flex items-start gap-2 px-gutter py-2 lg:px-3">
                <div className="min-w-0 grow text-sm text-muted">
                  <p className="text-base font-semibold text-ink">{nameOf(permit)}</p>
                  <p>
                    {classOf(permit)} | NIS: {nisOf(permit)}
                  </p>
                  <p>&quot;{permit.alasan}&quot;</p>
                </div>
                <div className="grid shrink-0 justify-items-end text-sm text-muted">
                  <PermitStateBadge permit={permit} />
                  {formatJamZona(permit.jam_keluar)}
                  {permit.status === 'DISETUJUI' && (
                    <IconButton
                      small
                      label={`Cetak ulang slip ${nameOf(permit)}`}
                      icon={Printer}
                      onClick={() => print(permit)}
                    />
                  )}
                </div>
              </li>
            ))}
          </ul>
        </Card>
      </div>
      {printed && <PermitSlip permit={printed} paper={paper} onDone={() => print(undefined)} />}
    </>
  )
}

/**
 * One stop on the timeline, placed by the time of leaving even after the student is back. `isLast`
 * comes from the caller, since an entry can't know its place in the list.
 */
function Entry({ permit, isLast }: { permit: ExitPermit; isLast: boolean }) {
  // The test for a return comes first and wins over waiting; what is neither counts as still out
  // and gets the warning colour. The closing line needs both a return and a `jam_kembali`, so a
  // returned permit without that time simply has no such line. For 'PULANG_AWAL' it says 'Izin
  // Ditutup' instead of 'Siswa Kembali', because that student went home and the permit was merely
  // closed.
  return (
    <TimelineItem
      title={`${nameOf(permit)} (${classOf(permit)})`}
      time={formatJamZona(permit.jam_keluar)}
      status={isPermitReturned(permit) ? 'success' : isPermitWaiting(permit) ? 'info' : 'warning'}
      isLast={isLast}
    >
      <p className="flex flex-wrap gap-1.5">
        <PermitTypeBadge type={permit.tipe_izin} /> <PermitStateBadge permit={permit} />
      </p>
      <p className="mt-1 text-sm">
        <span className="text-muted">Alasan:</span> {permit.alasan}
      </p>
      {isPermitReturned(permit) && permit.jam_kembali && (
        <p className="text-sm text-muted">
          {permit.tipe_izin === 'PULANG_AWAL' ? 'Izin Ditutup' : 'Siswa Kembali'} Pukul{' '}
          {formatJamZona(permit.jam_kembali)}
        </p>
      )}
    </TimelineItem>
  )
}
