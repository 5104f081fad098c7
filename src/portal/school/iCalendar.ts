/*
 * Turns the school's events into the name and text of an iCalendar file, one all-day entry per
 * event.
 */
import { addDays } from '@/core/days'

import type { PortalEvent } from './rules'

export function toICalendar(events: PortalEvent[], school: string, domain: string) {
  const day = (date: string) => date.replaceAll('-', '')
  // Runs over every finished line, so a line break in a title or note cannot start a new calendar
  // line. A CRLF pair becomes one space.
  const oneLine = (text: string) => text.replace(/\r\n|[\r\n]/g, ' ')
  // An event from the 3rd to the 5th gets a DTEND on the 6th.
  const lines = events.flatMap(({ id, judul, keterangan, tanggal_mulai, tanggal_selesai }) => [
    'BEGIN:VEVENT',
    `UID:${id}@${domain}`,
    `DTSTART;VALUE=DATE:${day(tanggal_mulai)}`,
    // An all-day event ends on the first day after it.
    `DTEND;VALUE=DATE:${day(addDays(tanggal_selesai, 1))}`,
    `SUMMARY:${judul}`,
    ...(keterangan ? [`DESCRIPTION:${keterangan}`] : []),
    'END:VEVENT',
  ])
  const head = [
    'BEGIN:VCALENDAR',
    'VERSION:2.0',
    `PRODID:-//${school}//Kalender Akademik//ID`,
    'CALSCALE:GREGORIAN',
    'METHOD:PUBLISH',
  ]
  return {
    name: `Kalender-Akademik-${school.replace(/\s+/g, '-')}.ics`,
    text: [...head, ...lines, 'END:VCALENDAR'].map(oneLine).join('\r\n'),
  }
}
