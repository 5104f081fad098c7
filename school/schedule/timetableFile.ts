/*
 * Turns the bytes of a timetable export into plain lists of teachers, classes, subjects and
 * lessons. Decoding is a step of its own, since reading also takes text that was decoded earlier.
 * Reading refuses text that is too long, declares entities or is malformed. It then collects the
 * lessons, lays the cards over them, and refuses a file in which no lesson got an hour.
 */
import { DOMParser, onErrorStopParsing } from '@xmldom/xmldom'

import { Refusal } from '../engine/action.ts'

const LARGEST = 5_000_000
const LAST_HOUR = 24
const week = ['SENIN', 'SELASA', 'RABU', 'KAMIS', 'JUMAT', 'SABTU', 'MINGGU']

/** Timetabling programs on Windows write in its own encoding, and say so in the first line. */
export function decodeXml(bytes: Uint8Array) {
  const isWindows = /^<\?xml[^>]*encoding=["'](windows-|iso-8859)/i.test(String.fromCharCode(...bytes.slice(0, 120)))
  return new TextDecoder(isWindows ? 'windows-1252' : 'utf-8').decode(bytes)
}

function parse(xml: string) {
  if (xml.length > LARGEST) throw new Refusal(413, 'Berkas XML terlalu besar (maksimal 5 MB).')
  // The raw text is searched before parsing, because a declared entity could expand far beyond the
  // length just checked.
  if (/<!ENTITY/i.test(xml)) throw new Refusal(422, 'Berkas XML yang mendeklarasikan entitas tidak diterima.')
  try {
    return new DOMParser({ onError: onErrorStopParsing }).parseFromString(xml, 'text/xml')
  } catch {
    throw new Refusal(422, 'Berkas XML rusak dan tidak dapat dibaca.')
  }
}

export type TimetableFile = ReturnType<typeof readTimetableFile>

/** The teachers, classes and subjects of an export, and each lesson with the hours in which it lies. */
export function readTimetableFile(xml: string) {
  const document = parse(xml)
  const all = (tag: string) =>
    [...document.getElementsByTagName(tag)].map((element) => (name: string) => element.getAttribute(name)?.trim() ?? '')
  const named = (tag: string) =>
    all(tag).map((of) => ({ asc_id: of('id'), name: of('name') || of('short') || of('id'), code: of('short') }))
  const ids = (list: string) => [
    ...new Set(
      list
        .split(',')
        .map((id) => id.trim())
        .filter(Boolean),
    ),
  ]
  const rooms = new Map(named('classroom').map(({ asc_id, name }) => [asc_id, name]))

  // A missing or unreadable periodspercard counts as 1, "2.5" becomes 2 and "40" becomes 24. Of
  // lessons with the same id the last one stands.
  const lessons = new Map(
    all('lesson').map((of) => [
      of('id'),
      {
        id: of('id'),
        teachers: ids(of('teacherids')),
        classes: ids(of('classids')),
        subjects: [of('subjectid')],
        length: Math.min(LAST_HOUR, Math.max(1, Math.trunc(Number(of('periodspercard'))) || 1)),
        hours: [] as { hari: string; slot_index: number; nama_ruangan: string | null }[],
      },
    ]),
  )
  // A block is one card or a card an hour. In the order of the day, a card inside a block adds nothing.
  for (const of of all('card').sort((a, b) => Number(a('period')) - Number(b('period')))) {
    const lesson = lessons.get(of('lessonid'))
    // Without the digit test an empty period would become hour 0. NaN fails the comparison below
    // and the card is skipped, while a written 0 passes.
    const first = /^\d+$/.test(of('period')) ? Number(of('period')) : NaN
    if (!lesson || !(first <= LAST_HOUR)) continue
    const nama_ruangan = rooms.get(ids(of('classroomids'))[0] ?? '') ?? null
    // The days are a mask that starts on SENIN: "10100" means SENIN and RABU.
    for (const hari of week.filter((_, index) => of('days')[index] === '1')) {
      // With length 2, a card at hour 3 fills 3 and 4, so a card at 4 is passed over and one at 5
      // fills 5 and 6.
      if (lesson.hours.some((hour) => hour.hari === hari && hour.slot_index === first)) continue
      for (let n = 0; n < lesson.length; n++) lesson.hours.push({ hari, slot_index: first + n, nama_ruangan })
    }
  }
  if (![...lessons.values()].some(({ hours }) => hours.length)) {
    throw new Refusal(422, 'Berkas ini tidak memuat kartu pelajaran yang terjadwal.')
  }
  return {
    teachers: named('teacher'),
    classes: named('class'),
    subjects: named('subject'),
    lessons: [...lessons.values()],
  }
}
