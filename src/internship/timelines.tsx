// One day of an intern, on screen and on paper.
import clsx from 'clsx'
import { LogIn, LogOut, Wrench } from 'lucide-react'

import { byTime, readJournal } from '@/internship/attendance/journal'
import type { AbsensiPkl } from '@/internship/placements/rules'

import { OutsideLink, Thumbnail } from './Photos'
import { formatTimeHHmm, getDriveThumbnailUrl, isDriveLink } from './rules'

type Link = string | null | undefined
/**
 * A row of either timeline. `kind` picks icon and colours on screen and the arrow on paper;
 * `photo` may be empty, as neither a check-in nor a journal entry must have one.
 */
type Item = { time: string; text: string; kind: 'IN' | 'WORK' | 'OUT'; photo: Link }

/**
 * Merges check-in, journal and check-out into one list. A journal that `readJournal` can't read
 * counts as no entries, so free text adds no rows here; `DayInFull` shows it separately. The array
 * is a fresh one, so the callers may sort it in place.
 */
function itemsOf({ jam_masuk, jam_pulang, kegiatan, image_url, image_url_out }: AbsensiPkl) {
  const items: Item[] = (readJournal(kegiatan) ?? []).map(({ time, text, image_url: photo }) => {
    return { time, text, kind: 'WORK', photo }
  })
  // Without a check-in, `image_url` gets no row here; `DayInFull` then offers it as the photo of a
  // letter instead.
  if (jam_masuk)
    items.unshift({ time: formatTimeHHmm(jam_masuk), text: 'Check-In Masuk', kind: 'IN', photo: image_url })
  // Check-in goes to the front and check-out to the end before the callers sort. As the sort is
  // stable, rows whose times compare as equal keep that order.
  if (jam_pulang)
    items.push({ time: formatTimeHHmm(jam_pulang), text: 'Check-Out Pulang', kind: 'OUT', photo: image_url_out })
  return items
}

/**
 * AWAY is no `kind` of an item: `renderAttendanceTimeline` swaps it in for IN when the check-in
 * was outside the radius.
 */
const looks = {
  IN: { icon: LogIn, ink: 'text-success-ink', dot: 'bg-success' },
  AWAY: { icon: LogIn, ink: 'text-warning-ink', dot: 'bg-warning' },
  OUT: { icon: LogOut, ink: 'text-danger-ink', dot: 'bg-danger' },
  WORK: { icon: Wrench, ink: 'text-ink', dot: 'bg-neutral' },
}

const Nothing = ({ children }: { children: string }) => <p className="text-sm text-muted italic">{children}</p>

/**
 * Takes times written either way: '07.30' shows as '07:30', and one with a colon stays as it is.
 * Only the first dot is replaced.
 */
export const TimeChip = ({ children: time }: { children: string }) => (
  <span className="h-fit shrink-0 rounded-sm bg-neutral-soft px-1.5 py-0.5 text-xs font-semibold text-neutral-ink tabular-nums">
    {time.replace('.', ':')}
  </span>
)

/**
 * The swapped arguments of `byTime` give the reverse of the order on paper, which passes `byTime`
 * as it is.
 */
export function renderAttendanceTimeline(day: AbsensiPkl) {
  const items = itemsOf(day).sort((a, b) => byTime(b, a))
  if (!items.length) return <Nothing>Tidak ada catatan aktivitas</Nothing>
  // Metres become kilometres with two decimals: 1250 gives ' (Jarak: 1.25 km)'. A distance of 0 or
  // none gives an empty string, so the text below can append it unconditionally.
  const distance = day.distance_meters ? ` (Jarak: ${(day.distance_meters / 1000).toFixed(2)} km)` : ''
  return (
    <ol className="grid gap-2">
      {items.map(({ time, text, kind, photo }, place) => {
        // The radius flag belongs to the day, but only the check-in row may carry it; journal and
        // check-out rows keep their own look.
        const isAway = kind === 'IN' && !!day.is_outside_radius
        const { icon: Icon, ink, dot } = looks[isAway ? 'AWAY' : kind]
        return (
          <li key={place} className="flex items-start gap-2">
            <span className={clsx('mt-2 size-2 shrink-0 rounded-full', dot)} />
            <TimeChip>{time}</TimeChip>
            <Icon aria-hidden className={clsx('mt-1 size-3.5 shrink-0', ink)} />
            <div className={clsx('min-w-0 grow text-sm wrap-anywhere whitespace-pre-line', ink)}>
              {isAway ? `${text} (Dinas Luar)${distance}` : text}
              {isAway && day.address_snapshot && <p className="text-xs text-muted">📍 {day.address_snapshot}</p>}
            </div>
            <OutsideLink link={photo} title="Lihat Foto" className="shrink-0">
              {getDriveThumbnailUrl(photo) || !isDriveLink(photo ?? '') ? (
                <Thumbnail link={photo} alt="Foto Bukti" className="size-10" />
              ) : (
                'Lihat Foto'
              )}
            </OutsideLink>
          </li>
        )
      })}
    </ol>
  )
}

/**
 * Has three outcomes: a note when there is no text, a list when the text reads as a journal with
 * entries, and otherwise the raw text in quotes. `DayInFull` relies on the last one for free text.
 */
export function renderKegiatanTimeline(kegiatan: Link) {
  if (!kegiatan) return <Nothing>Tidak ada catatan kegiatan</Nothing>
  const entries = readJournal(kegiatan)?.sort((a, b) => byTime(b, a))
  if (!entries?.length) return <p className="text-sm font-bold wrap-anywhere">"{kegiatan}"</p>
  return (
    <ol className="grid gap-2">
      {entries.map(({ time, text, image_url }, place) => (
        <li key={place} className="flex items-start gap-2">
          <TimeChip>{time}</TimeChip>
          <p className="min-w-0 grow text-sm wrap-anywhere">{text}</p>
          <OutsideLink link={image_url} className="shrink-0">
            {getDriveThumbnailUrl(image_url) ? (
              <Thumbnail link={image_url} alt="Foto Kegiatan" className="size-10" />
            ) : (
              'Lihat Foto'
            )}
          </OutsideLink>
        </li>
      ))}
    </ol>
  )
}

/** The timelines leave out a journal in free text, and the reason of a leave. */
export const DayInFull = ({ day }: { day: AbsensiPkl }) => (
  <div className="grid gap-2">
    {day.keterangan && <p className="text-sm wrap-anywhere">Keterangan: {day.keterangan}</p>}
    {!day.jam_masuk && <OutsideLink link={day.image_url}>Lihat Foto Surat</OutsideLink>}
    {renderAttendanceTimeline(day)}
    {day.kegiatan && !readJournal(day.kegiatan) && renderKegiatanTimeline(day.kegiatan)}
  </div>
)

/**
 * Prints nothing for a link without a thumbnail, since a text link, which the screen falls back
 * to, is of no use on paper.
 */
function PrintedPhoto({ link }: { link: Link }) {
  const thumbnail = getDriveThumbnailUrl(link)
  if (!thumbnail) return null
  return <img src={thumbnail} alt="Bukti" referrerPolicy="no-referrer" className="size-[40px] shrink-0 object-cover" />
}

const printedNothing = 'text-[10px] text-black/55 italic'
/**
 * Check-in and check-out are told apart by arrows and bold type here, not by the colours in
 * `looks`.
 */
const arrows = { IN: '→ ', WORK: '', OUT: '← ' }

/**
 * Returns either one paragraph or a bare array of rows without a wrapper, so the caller supplies
 * the container.
 */
export function renderPrintAttendanceTimeline(day: AbsensiPkl) {
  const items = itemsOf(day).sort(byTime)
  if (!items.length) return <p className={printedNothing}>Tidak ada catatan kegiatan</p>
  return items.map(({ time, text, kind, photo }, place) => (
    <div key={place} className="flex items-start gap-1.5 py-px">
      <span className="shrink-0 rounded-sm bg-black/8 px-1 tabular-nums">{time}</span>
      <span className={clsx('min-w-0 grow wrap-anywhere', kind !== 'WORK' && 'font-bold')}>
        {arrows[kind]}
        {text}
      </span>
      <PrintedPhoto link={photo} />
    </div>
  ))
}

export function renderPhotoStrip(kegiatan: Link, leading?: Link, trailing?: Link) {
  // Check-in photo or other leading link first, then the journal's in the order it was read, then
  // the trailing one. `filter(Boolean)` drops null, undefined and empty links, so a day without
  // any reaches the note below.
  const links = [leading, ...(readJournal(kegiatan) ?? []).map(({ image_url }) => image_url), trailing].filter(Boolean)
  if (!links.length) return <p className={printedNothing}>Tidak ada foto</p>
  return (
    <div className="flex flex-wrap justify-center gap-1">
      {links.map((link, place) => (
        <PrintedPhoto key={place} link={link} />
      ))}
    </div>
  )
}
