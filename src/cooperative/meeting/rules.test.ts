/*
 * Pins down the meeting's pure rules through small tables of inputs and expected texts. The
 * proceedings tests build only the fields that the rules read, hence their casts to the full
 * meeting type.
 */
import { expect, test } from 'vitest'

import {
  agendaRequiresTap,
  agendaVotingRecommendation,
  classifyAgendaItem,
  decreeDate,
  defaultMeetingDate,
  defaultMeetingTitle,
  extractResolutionGist,
  layOutDecree,
  plenaryResolutions,
  proceedingsOf,
  RAT_STANDARD_AGENDA,
  resultsOf,
  stripAgendaTags,
  type RatMeetingDetail,
} from './rules'

// 4 July 2026 is a Saturday. One minute before eight the same day is still proposed; at eight
// exactly it counts as begun, so seven days are added. The last case is a Sunday, six days before
// the next Saturday.
test.each([
  ['2026-07-04T07:59+07:00', '2026-07-04T08:00'],
  ['2026-07-04T08:00+07:00', '2026-07-11T08:00'],
  ['2026-07-05T01:00+07:00', '2026-07-11T08:00'],
])('at %s a meeting is proposed for %s', (now, proposed) => expect(defaultMeetingDate(new Date(now))).toBe(proposed))

// The budget is for the year after the one passed in, so 2025 gives 2026. 18:00 UTC is already
// 01:00 the next day at the school, which is why 4 July reads as the 5th.
test('a budget meeting is named after the next year, and a decree is dated as far as that can be done', () => {
  expect(defaultMeetingTitle('RAPBK', 2025)).toMatch(/Tahun Buku 2026$/)
  expect(['2026-07-04T18:00Z', null, 'Sabtu pagi'].map(decreeDate)).toEqual(['5 Juli 2026', 'Hari ini', 'Sabtu pagi'])
})

// Keeps the recorded flags and those derived from the title in step: whoever rewords a standard
// title must see that it still yields them. Item 2 is the exception, where the title has to give
// NOT_APPLICABLE whatever is recorded.
test('the titles of the standard rundown imply what it records, but for the vote on the opening', () => {
  for (const { order, title, requiresTap, minuteObligation, votingRecommendation } of RAT_STANDARD_AGENDA) {
    expect([agendaRequiresTap(title), classifyAgendaItem(title).obligation, agendaVotingRecommendation(title)]).toEqual(
      [requiresTap, minuteObligation, order === 2 ? 'NOT_APPLICABLE' : votingRecommendation],
    )
  }
})

// Tags in square brackets are read in either case and stripped from the title. The same word in
// round brackets still asks for a resolution but stays in the title.
test.each([
  ['Ramah tamah [TAP]', 'Ramah tamah', true, 'NOT_APPLICABLE'],
  ['Registrasi & tata tertib [non-tap]', 'Registrasi & tata tertib', false, 'NOT_APPLICABLE'],
  ['Pemilihan dan penutupan', 'Pemilihan dan penutupan', true, 'RECOMMENDED'],
  ['[voting] Doorprize', 'Doorprize', false, 'RECOMMENDED'],
  ['Sambutan dinas (tap)', 'Sambutan dinas (tap)', true, 'OPTIONAL_DEADLOCK'],
])('the title "%s"', (title, ...expected) => {
  expect([stripAgendaTags(title), agendaRequiresTap(title), agendaVotingRecommendation(title)]).toEqual(expected)
})

// Each share is rounded by itself, so they need not add up to 100: 3, 3 and 2 of 8 give 38, 38 and
// 25. Without votes nobody leads, although all tie at zero.
test.each([
  [[2, 1], '67* 33'],
  [[0, 0], '0 0'],
  [[3, 3, 2], '38* 38* 25'],
])('votes of %j give %s', (counts, shown) => {
  const results = resultsOf(counts.map((voteCount) => ({ id: '', title: '', voteCount })))
  expect(results.map(({ percentage, isLeading }) => `${percentage}${isLeading ? '*' : ''}`).join(' ')).toBe(shown)
})

// With a MENETAPKAN heading the gist is the paragraph below it. Without one the letterhead lines
// are passed over, and two of the three lines left are joined.
test.each([
  ['MENETAPKAN:\n**Satu** hal\n\nLainnya', 'Satu hal'],
  ['SURAT KETETAPAN\nNomor: 1\nTentang: X\n\n**Satu**\nDua\nTiga', 'Satu Dua'],
])('the gist of %j', (text, gist) => expect(extractResolutionGist(text)).toBe(gist))

// In the expected text, angle brackets stand for heavy pieces and square ones for pieces of any
// other weight.
test.each([
  ['menimbang', 'header <MENIMBANG:>'],
  ['kedua: 120 suara (75%) dari 62,5%', 'clause <KEDUA:> [120 suara] ([75%]) dari [62,5%]'],
  ['KESEMBILAN: disetujui secara AKLAMASI', 'paragraph <KESEMBILAN:> [disetujui secara AKLAMASI]'],
  ['a. **satu**\n**dua** 5 anggotanya\n**tiga**', 'item a. [satu] | paragraph [dua] 5 anggotanya | paragraph [tiga]'],
])('the decree %j is laid out', (text, laidOut) => {
  const lines = layOutDecree(text).map(({ form, pieces }) => {
    const marked = pieces.map((one) =>
      one.weight === 'heavy' ? `<${one.text}>` : one.weight ? `[${one.text}]` : one.text,
    )
    return `${form} ${marked.join('')}`
  })
  expect(lines.join(' | ')).toBe(laidOut)
})

// The set sentence needs a completed item without a refused or drafted resolution. A missing
// status counts as pending, so the last case has no such sentence either.
test.each([
  ['Doa', 'COMPLETED', undefined, /khidmat/],
  ['Laporan Pengurus', 'COMPLETED', 'PASSED', /aklamasi/],
  ['Laporan Pengurus', 'COMPLETED', 'REJECTED', /Belum ada notulensi/],
  ['Laporan Pengurus', 'IN_PROGRESS', 'DRAFT', /Belum ada notulensi/],
  ['Doa', undefined, undefined, /Belum ada notulensi/],
])('the proceedings of "%s", %s, with a resolution %s', (title, status, verdict, sentence) => {
  const resolutions = verdict ? [{ agendaId: 'a', status: verdict }] : []
  const meeting = { agendas: [{ id: 'a', title, status }], minutes: [], votingSessions: [], resolutions }
  const [block] = proceedingsOf(meeting as unknown as RatMeetingDetail)
  expect(block!.withoutMinutes).toMatch(sentence)
  expect(!!block!.resolution).toBe(verdict === 'PASSED')
})

// The vote has no `agendaId` at all, so it is matched by title once the item's tag is stripped.
// With null instead of undefined the titles would not be compared.
test('what was voted on was not unanimous, also where the vote names its item by the title alone', () => {
  const agendas = [{ id: 'a', title: 'Pemilihan Ketua [voting]', status: 'COMPLETED' }]
  const votingSessions = [{ title: 'Pemilihan Ketua', status: 'CLOSED' }]
  const meeting = { agendas, minutes: [], votingSessions, resolutions: [] }
  expect(proceedingsOf(meeting as unknown as RatMeetingDetail)[0]!.withoutMinutes).toMatch(/Belum ada notulensi/)
})

// The item's own block shows "first", so "second" has to be listed with the plenary ones or it
// would appear nowhere. The draft is left out because it was not adopted.
test('the minutes leave out nothing that was adopted', () => {
  const resolutions = [
    ['first', 'a', 'PASSED'],
    ['second', 'a', 'PASSED'],
    ['plenary', null, 'AMENDED'],
    ['draft', null, 'DRAFT'],
  ].map(([id, agendaId, status]) => ({ id, agendaId, status }))
  const meeting = { agendas: [{ id: 'a', title: 'SHU' }], minutes: [], votingSessions: [], resolutions }
  expect(plenaryResolutions(meeting as unknown as RatMeetingDetail).map(({ id }) => id)).toEqual(['second', 'plenary'])
})
