/*
 * Shows the days of one intern in a dialog, either as attendance or as a logbook, and lets an
 * entitled viewer verify them. Both tabs render the same list of days from one query and differ in
 * what stands beneath the heading of a day. The shared view state holds the tab together with the
 * day to highlight, so "more" in an attendance preview leads to that very day in the logbook.
 * Photos open in a viewer on top.
 */
import { useQuery } from '@tanstack/react-query'
import clsx from 'clsx'
import { CalendarX } from 'lucide-react'
import { useState } from 'react'

import { formatHariTanggal } from '@/core/dates'
import { formatClockWithZone } from '@/core/time'
import { entryLine, isFeedback, readJournal, type PklJournalEntry } from '@/internship/attendance/journal'
import { useVerifyDay } from '@/internship/attendance/writes'
import { OutsideLink, PhotoViewer, Thumbnail } from '@/internship/Photos'
import { PklStatusBadge } from '@/internship/PklStatusBadge'
import { pklQueries } from '@/internship/placements/queries'
import type { AbsensiPkl, Intern } from '@/internship/placements/rules'
import { newestFirst, resolvePhotoUrl } from '@/internship/rules'
import { usePklViewer } from '@/internship/scope'
import { TimeChip } from '@/internship/timelines'
import { AppButton } from '@/ui/controls/AppButton'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Modal } from '@/ui/dialog/Modal'
import { Badge } from '@/ui/feedback/Badge'
import { Notice, Reading } from '@/ui/feedback/Feedback'

type Props = { penempatanId: string; intern: Intern; onClose: () => void }

/**
 * The literal ids also type view.tab, so a new tab here has to be handled where the list branches
 * on 'logbook'; any other id falls through to the attendance view.
 */
const tabs = [
  { id: 'presensi', label: 'Presensi Harian' },
  { id: 'logbook', label: 'Logbook' },
] as const

/**
 * Text that readJournal cannot read as a journal becomes a single entry with an empty time, so it
 * still shows. A day without text gives an empty list, and callers need no null check.
 */
const entriesOf = ({ kegiatan }: AbsensiPkl) =>
  readJournal(kegiatan) ?? (kegiatan ? [{ time: '', text: kegiatan }] : [])

/**
 * React calls a ref with the element on attaching and with null on detaching, hence the optional
 * call. It is defined outside the component so that its identity stays the same; a function made
 * on each render would scroll back to the day every time something re-renders.
 */
const reveal = (day: HTMLElement | null) => day?.scrollIntoView({ block: 'center' })

/** All days of one intern, with their journals. */
export default function SiswaBimbinganDetailModal({ penempatanId, intern, onClose }: Props) {
  // The result belongs to the query cache, so the list below is ordered with toSorted, which
  // copies, and not sorted in place.
  const days = useQuery(pklQueries.days(penempatanId))
  // The dayId is set by the preview's button alone. Switching tabs by hand replaces the whole
  // object and so drops the highlight.
  const [view, setView] = useState<{ tab: (typeof tabs)[number]['id']; dayId?: string }>({ tab: 'presensi' })
  // Link of the enlarged photo as the entry stores it; undefined keeps the viewer closed.
  const [photo, enlarge] = useState<string>()
  const { canManage, guruId } = usePklViewer()
  // One mutation serves all rows. Comparing its variables with the id of the day keeps the loading
  // state on the button that was pressed.
  const verify = useVerifyDay()
  // The check that guruId is set matters: without it a viewer who has none would match an intern
  // who has no supervisor, as undefined equals undefined.
  const mayVerify = canManage || (!!guruId && guruId === intern.pembimbing_id)
  // Missing facts are filtered out before joining, so no stray bullet remains in the description.
  const facts = [intern.nis && `NIS: ${intern.nis}`, intern.nama_kelas, intern.nama_mitra]

  return (
    <Modal size="3xl" title={intern.nama_siswa} description={facts.filter(Boolean).join(' • ')} onClose={onClose}>
      <TabSwitcher aria-label="Tampilan" options={tabs} activeTab={view.tab} onChange={(tab) => setView({ tab })} />
      {!days.data && <Reading query={days} name="Presensi PKL" />}
      {days.data?.length === 0 && <Notice icon={CalendarX} title="Belum ada presensi" />}
      <ol className="divide-y">
        {days.data
          ?.toSorted((a, b) => newestFirst(a.tanggal, b.tanggal))
          .map((day) => (
            <li
              key={day.id}
              ref={day.id === view.dayId ? reveal : undefined}
              aria-current={day.id === view.dayId || undefined}
              className="-mx-2 grid grid-cols-1 gap-1.5 px-2 py-2.5 text-sm aria-[current]:bg-pick-soft"
            >
              <div className="flex flex-wrap items-center gap-2">
                <b>{formatHariTanggal(day.tanggal)}</b> <PklStatusBadge status={day.status || 'HADIR'} />
                {day.is_outside_radius && <Badge variant="cyan">Dinas Luar</Badge>}
                {!day.is_verified && mayVerify ? (
                  <AppButton
                    variant="outline"
                    size="xs"
                    className="ml-auto"
                    isLoading={verify.isPending && verify.variables === day.id}
                    onClick={() => verify.mutate(day.id)}
                  >
                    Verifikasi
                  </AppButton>
                ) : (
                  <span className="ml-auto text-muted">{day.is_verified ? 'Terverifikasi' : 'Pending'}</span>
                )}
              </div>
              {view.tab === 'logbook' ? (
                entriesOf(day).map((entry, place) => <LogbookEntryRow key={place} entry={entry} onPhoto={enlarge} />)
              ) : (
                <>
                  <p className="flex flex-wrap gap-x-3 text-muted">
                    {day.keterangan ||
                      `Masuk ${formatClockWithZone(day.jam_masuk)} • Pulang ${formatClockWithZone(day.jam_pulang)}`}
                    <OutsideLink link={day.image_url}>Lihat Foto</OutsideLink>
                  </p>
                  <DayActivityPreview day={day} onMore={() => setView({ tab: 'logbook', dayId: day.id })} />
                </>
              )}
            </li>
          ))}
      </ol>
      {photo && <PhotoViewer link={photo} alt="Bukti kegiatan" onClose={() => enlarge(undefined)} />}
    </Modal>
  )
}

/**
 * Shows the first two lines of a day and offers the rest through onMore: five entries give two
 * lines and "+3 aktivitas lainnya". With exactly two there is no button.
 */
function DayActivityPreview({ day, onMore }: { day: AbsensiPkl; onMore: () => void }) {
  const lines = entriesOf(day).map(entryLine)
  // A day without any entry gets no box at all, not an empty one under its caption.
  if (!lines.length) return null
  return (
    <div className="rounded-md bg-sunken p-2">
      <p className="text-xs text-muted">Catatan / Aktivitas Siswa:</p>
      {lines.slice(0, 2).map((line, place) => (
        <p key={place} className="truncate">
          {line}
        </p>
      ))}
      {lines.length > 2 && (
        <button type="button" className="font-medium text-work-ink hover:underline" onClick={onMore}>
          +{lines.length - 2} aktivitas lainnya (lihat di Logbook)
        </button>
      )}
    </div>
  )
}

/**
 * An entry with an empty time, such as plain text wrapped by entriesOf, shows a dash. The photo
 * button appears when resolvePhotoUrl yields something for the link, but the stored link is what
 * gets passed on, as PhotoViewer and Thumbnail take it in that form.
 */
const LogbookEntryRow = ({ entry, onPhoto }: { entry: PklJournalEntry; onPhoto: (link?: string) => void }) => (
  <div
    className={clsx(
      'flex items-start gap-2 rounded-md border p-2',
      isFeedback(entry) && 'border-purple-solid bg-purple-soft',
    )}
  >
    <TimeChip>{entry.time || '-'}</TimeChip>
    <p className="min-w-0 grow wrap-anywhere whitespace-pre-line">{entry.text}</p>
    {resolvePhotoUrl(entry.image_url) && (
      <button type="button" title="Lihat foto kegiatan" className="shrink-0" onClick={() => onPhoto(entry.image_url)}>
        <Thumbnail link={entry.image_url} alt="Bukti kegiatan" />
      </button>
    )}
  </div>
)
