/*
 * Draws a student's month as a table with a column for each day and a row for each channel:
 * arrival, leaving, activity, then the subjects. Small functions turn one day into the content of
 * one cell, and a shared row builder runs them over the month's records. The selected day belongs
 * to the caller: a click on a cell or on a day's heading only reports the date, and the new
 * selection comes back through the props. Zoom and panning come from a hook and touch nothing but
 * the scrolling area.
 */
import clsx from 'clsx'
import { Hand } from 'lucide-react'
import type { ReactNode } from 'react'

import { formatPukul } from '@/core/dates'
import { LetterBox, LetterLegend, letterLook } from '@/pickers/AttendanceMarks'
import { AppButton } from '@/ui/controls/AppButton'
import { Select } from '@/ui/controls/Select'

import { sessionLetter, type TrackingDay, type TrackingMatrix } from './rules'
import { usePanZoom } from './usePanZoom'

type Props = { matrix: TrackingMatrix; selectedDate?: string; onDateSelect?: (date: string) => void }

/**
 * Late takes the look of S, so that letters without an entry here, S among them, share the look of
 * I.
 */
const lookOf = (letter: string) => letterLook({ H: 'H', T: 'S', A: 'A' }[letter] ?? 'I')
const presets = [0.5, 0.75, 1, 1.25]
/**
 * A dot marks a weekend, where nothing is expected; a dash marks a school day without an entry.
 */
const nothing = ({ is_weekend }: TrackingDay) => <span className="text-faint">{is_weekend ? '·' : '-'}</span>

/**
 * A tap time goes before the status, which then only colours it when late. A day without a tap
 * shows its status as a letter, and one with neither shows the dot or dash.
 */
function arrival(day: TrackingDay) {
  const time = day.gerbang?.masuk_waktu
  if (time)
    return (
      <span
        title={`Tap Masuk: ${time}`}
        className={clsx(day.status === 'TERLAMBAT' && 'font-semibold text-warning-ink')}
      >
        {formatPukul(time)}
      </span>
    )
  return day.status ? <Mark status={day.status} title={day.status} /> : nothing(day)
}

/**
 * The warning for a missing tap appears only when there is no leaving time, so a recorded time
 * always wins.
 */
function leaving(day: TrackingDay) {
  const { pulang_waktu, is_tap_gantung } = day.gerbang ?? {}
  if (pulang_waktu) return <span title={`Tap Pulang: ${pulang_waktu}`}>{formatPukul(pulang_waktu)}</span>
  return is_tap_gantung ? <span title="⚠️ Tap Gantung (Masuk tapi tidak tap pulang)">⚠️</span> : nothing(day)
}

const activity = (day: TrackingDay) =>
  day.pembiasaan ? (
    <Mark status={day.pembiasaan.status} title={`${day.pembiasaan.nama}: ${day.pembiasaan.status}`} />
  ) : (
    nothing(day)
  )

const lesson = (id: string, name: string, day: TrackingDay) => {
  // Sessions are keyed by subject id. No session on that day gives a dot and not a letter, so an
  // unscheduled lesson doesn't look like an absence.
  const session = day.mapel_sessions?.[id]
  if (!session)
    return (
      <span className="text-faint" title={`Tidak ada jadwal ${name} pada tanggal ini`}>
        ·
      </span>
    )
  return (
    <Mark
      status={session.status}
      title={`${name} pada ${day.date}: ${session.status || 'HADIR'}${session.waktu ? ` (${session.waktu})` : ''}`}
    />
  )
}

/**
 * Letter and look both come from the same status, so the colour can't disagree with the letter.
 */
const Mark = ({ status, title }: { status?: string | null; title: string }) => (
  <LetterBox letter={sessionLetter(status)} look={lookOf(sessionLetter(status))} title={title} />
)

/** A student's month: the gate, the morning's activity and each subject, day by day. */
export default function MapelMultiChannelMatrixTable({ matrix, selectedDate, onDateSelect }: Props) {
  const { zoom, setZoom, isPanning, setPanning, area } = usePanZoom()
  // The selected day's tint goes before the weekend's, so a chosen Saturday still stands out.
  const tint = ({ date, is_weekend }: TrackingDay) =>
    date === selectedDate ? 'bg-pick-soft' : is_weekend && 'bg-holiday'
  // Builds one row, with the name fixed at the left while the days scroll. It is called as a plain
  // function, so the key sits on the row itself. Rows without a total keep an empty last cell,
  // which holds the columns in line with the heading.
  const strip = (key: string, name: string, cell: (day: TrackingDay) => ReactNode, total?: ReactNode) => (
    <tr key={key} className="h-8">
      <th
        scope="row"
        title={name}
        className="sticky left-0 max-w-32 truncate bg-surface px-3 text-left text-sm font-medium lg:max-w-48"
      >
        {name}
      </th>
      {matrix.records.map((day) => (
        // oxlint-disable-next-line jsx-a11y/click-events-have-key-events, jsx-a11y/no-noninteractive-element-interactions -- the keyboard has the day's button above
        <td
          key={day.date}
          className={clsx('cursor-pointer px-0.5', tint(day))}
          onClick={() => onDateSelect?.(day.date)}
        >
          {cell(day)}
        </td>
      ))}
      <td className="right-0 bg-surface px-2 text-right text-sm whitespace-nowrap lg:sticky">{total}</td>
    </tr>
  )
  // The zoom is set on the table alone, so the buttons and the legend keep their size. A day's
  // heading is cut from the end of its date, and the conversion to a number drops the zero: "07"
  // becomes 7.
  return (
    <div className="min-w-0">
      <div className="flex justify-end gap-2 px-gutter py-2 lg:px-3">
        <AppButton
          variant={isPanning ? 'default' : 'outline'}
          aria-pressed={isPanning}
          onClick={() => setPanning(!isPanning)}
        >
          <Hand aria-hidden /> Geser
        </AppButton>
        <Select
          aria-label="Perbesaran"
          className="w-32"
          placeholder={`${Math.round(zoom * 100)}%`}
          options={presets.map((value) => ({ value, label: `${value * 100}%` }))}
          value={zoom}
          onChange={setZoom}
        />
      </div>
      <div {...area} className="overflow-auto border-t select-none">
        <table className="w-full text-center text-2xs" style={{ zoom }}>
          <thead className="bg-sunken text-muted">
            <tr>
              <th className="sticky left-0 bg-sunken px-3 text-left">Channel / Mapel</th>
              {matrix.records.map((day) => (
                <th key={day.date} className={clsx(tint(day))}>
                  <button
                    type="button"
                    aria-label={`Tanggal ${day.date}`}
                    aria-pressed={day.date === selectedDate}
                    className="h-8 w-full min-w-6"
                    onClick={() => onDateSelect?.(day.date)}
                  >
                    {Number(day.date.slice(8))}
                  </button>
                </th>
              ))}
              <th className="right-0 bg-sunken px-2 text-right lg:sticky">Kehadiran</th>
            </tr>
          </thead>
          <tbody className="divide-y">
            {strip('masuk', 'Tap Masuk', arrival)}
            {strip('pulang', 'Tap Pulang', leaving)}
            {strip('pembiasaan', 'Pembiasaan', activity)}
            {matrix.mapel_list.map(({ id, nama_mapel }) => {
              // A subject without a summary reads 0/0 (100%) and so stays out of the red. The
              // limit itself is still fine: 17 of 20 is 85% and plain, 16 of 20 is 80% and red.
              const { hadir = 0, total_sesi = 0, persentase = 100 } = matrix.summary_per_mapel[id] ?? {}
              const total = (
                <span
                  className={clsx(persentase < 85 && 'font-semibold text-danger-ink')}
                >{`${hadir}/${total_sesi} (${persentase}%)`}</span>
              )
              // The row builder hands over only the day, so the subject's id and name are bound
              // here.
              return strip(id, nama_mapel, (day) => lesson(id, nama_mapel, day), total)
            })}
          </tbody>
        </table>
      </div>
      <LetterLegend lookOf={lookOf} />
    </div>
  )
}
