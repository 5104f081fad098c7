/*
 * Checks the visit rules from the stages of a single log up to the sheets, minutes and joint
 * visits of a whole partner. Most cases build placements with a fixture, pass them through
 * `deriveKunjunganTargets` where grouping matters, and compare stages, labels or ids. Several
 * rules read today's date, so cases that depend on it use years such as 2020 and 2999 or pass the
 * day themselves.
 */
import { expect, test } from 'vitest'

import { placement } from '@/internship/placements/fixtures'

import {
  atSameStage,
  buildMonitoringRows,
  buildSupervisionRows,
  countPlacementMonths,
  cycleOf,
  cycleTitle,
  deriveKunjunganTargets,
  internsMet,
  internsToMeet,
  jointNote,
  jointCycleOf,
  KUNJUNGAN_STAGES,
  nextStage,
  noteOfSession,
  sessionsOf,
  stageBar,
} from './rules'

/**
 * Builds visits that hold nothing but a stage; `null` stands for an older visit recorded without
 * one.
 */
const visited = (...stages: (string | null)[]) => stages.map((tahap) => ({ tahap }))

// Each row gives the log, the end of the placement and the stages left open. Two visits without a
// stage count as delivery and monitoring, which opens the pick-up. A special visit does not count
// as monitoring, so in the third row the pick-up stays locked although the period is over.
test.each([
  [[], '2999-01-01', 'PENGANTARAN'],
  [[null], '2999-01-01', 'MONITORING INSIDENTAL'],
  [['PENGANTARAN', 'INSIDENTAL'], '2020-01-01', 'MONITORING INSIDENTAL'],
  [[null, null], '2999-01-01', 'MONITORING PENJEMPUTAN INSIDENTAL'],
  [['PENGANTARAN', 'MONITORING'], '2020-01-01', 'PENJEMPUTAN INSIDENTAL'],
  [['PENGANTARAN', 'MONITORING', 'PENJEMPUTAN'], '2020-01-01', 'INSIDENTAL'],
])('after %j, ending %s, these stages are open: %s', (stages, tanggal_selesai, open) => {
  const cycle = cycleOf([{ kunjungan_json: visited(...stages), tanggal_selesai }])
  // `stageBar` gives a reason for a barred stage and `undefined` for an open one, so only the open
  // ids are kept, in the order of `KUNJUNGAN_STAGES`.
  expect(KUNJUNGAN_STAGES.flatMap(({ id }) => (stageBar(id, cycle) ? [] : id)).join(' ')).toBe(open)
})

test('a monitoring before the last day can be entered after it', () => {
  const placement = { kunjungan_json: visited('PENGANTARAN', 'MONITORING'), tanggal_selesai: '2026-11-30' }
  // The second argument is the day of the visit, not today. The last day itself already counts as
  // over, hence the pick-up on 30 November.
  expect(['2026-11-12', '2026-11-30'].map((day) => nextStage(cycleOf([placement], day)))).toEqual([
    'MONITORING',
    'PENJEMPUTAN',
  ])
})

test('no delivery counts as monitoring, a joint visit counts once, and an undated visit comes last', () => {
  // The deliveries differ by four minutes and so have two occasion keys; they would count as two
  // if deliveries were not left out. The monitorings share their minute and fall into one.
  const deliveredAt = (minute: string) => [
    { tahap: 'PENGANTARAN', tanggal: `2026-07-01T02:${minute}:00Z` },
    { tahap: 'MONITORING', tanggal: '2026-08-03T02:00:00Z' },
  ]
  const { targetGroups, allVisits } = deriveKunjunganTargets([
    placement('lama', { mitra_id: 'lain', kunjungan_json: [{}] }),
    placement('ani', { kunjungan_json: deliveredAt('00') }),
    placement('budi', { kunjungan_json: deliveredAt('04') }),
  ])
  // The undated visit of the other partner is first in its log and therefore a delivery, which
  // gives 0. `totalVisits` adds up the logs, so the joint monitoring counts twice there.
  expect(targetGroups).toMatchObject([{ monitoringCount: 0 }, { totalVisits: 4, monitoringCount: 1 }])
  // Without an id, the visit is known by its place in the log, here 0.
  expect(allVisits.at(-1)).toMatchObject({ nama_siswa: 'lama', rawKunjunganId: '0' })
})

// The first two rows differ by one day, which completes the fourth month on the monitoring sheet
// but changes nothing on the other. The third reaches the upper limits of 12 and 6, the last the
// usual 3 for a missing end.
test.each([
  ['2026-04-14', 3, 4],
  ['2026-04-15', 4, 4],
  ['2027-12-31', 12, 6],
  [null, 3, 3],
])(
  'from 15 January to %s the monitoring sheet counts %i months, the supervision sheet %i',
  (tanggal_selesai, own, calendar) => {
    const row = placement('ani', { tanggal_mulai: '2026-01-15T00:00:00.000Z', tanggal_selesai })
    expect(countPlacementMonths(row)).toBe(own)
    // The policy has to be passed but has no effect on the `monthly` pattern: its target of 5
    // appears in none of the expected counts.
    expect(buildSupervisionRows(row, 'monthly', { visitCycleMode: 'CUSTOM', visitCycleTarget: 5 })).toHaveLength(
      calendar,
    )
  },
)

// Expected are the stages row by row, with `undefined` for an empty one. In the last log the
// pick-up takes the third row, and the second monitoring falls off the supervision sheet.
test.each([
  ['PENGANTARAN MONITORING INSIDENTAL', ['PENGANTARAN', 'MONITORING', undefined, 'INSIDENTAL']],
  ['PENGANTARAN INSIDENTAL PENJEMPUTAN', ['PENGANTARAN', undefined, 'PENJEMPUTAN', 'INSIDENTAL']],
  ['PENGANTARAN MONITORING MONITORING PENJEMPUTAN', ['PENGANTARAN', 'MONITORING', 'PENJEMPUTAN']],
])('on the sheet of three cycles, only a pick-up is called one: %s', (log, shown) => {
  const row = placement('ani', { kunjungan_json: visited(...log.split(' ')) })
  const policy = { visitCycleMode: 'THREE_CYCLE', visitCycleTarget: 3 } as const
  const rows = buildSupervisionRows(row, 'hubin_policy', policy)
  expect(rows.map(({ kunjungan }) => kunjungan?.tahap)).toEqual(shown)
  // The third row of the usual monitoring sheet must hold the same stage, though that sheet may go
  // on with more rows.
  expect(buildMonitoringRows(row)[2]?.kunjungan?.tahap).toBe(shown[2])
  const visits = row.kunjungan_json
  const titles = visits.map((_, place) => cycleTitle(visits, place, 'THREE_CYCLE'))
  // "Penarikan" stands in the pick-up's own title and in the third label of three cycles, so a
  // monitoring that took that label would be caught here.
  const pickedUp = visits.filter((_, place) => /Penarikan/.test(titles[place]!))
  expect(pickedUp.filter(({ tahap }) => tahap !== 'PENJEMPUTAN')).toEqual([])
})

test('a special visit is no month’s monitoring', () => {
  // The special visit comes first in the log, so its last place on the sheets shows that it was
  // moved.
  const row = placement('ani', { kunjungan_json: visited('INSIDENTAL', 'MONITORING') })
  const sheets = [
    buildSupervisionRows(row, 'monthly', { visitCycleMode: 'CUSTOM', visitCycleTarget: 5 }),
    buildMonitoringRows(row, { pattern: 'monthly', customCount: 3, includeEmptyRows: true }),
  ]
  for (const rows of sheets) {
    expect([rows[0], rows.at(-1)].map((one) => one?.kunjungan?.tahap)).toEqual(['MONITORING', 'INSIDENTAL'])
    expect(rows.at(-1)!.label).toBe('Supervisi Khusus / Insidental')
  }
})

test('minutes name those who were visited', () => {
  const at = (tahap: string, tanggal: string) => ({ tahap, tanggal })
  // The two deliveries are seven minutes apart on one day. They must still count as one meeting,
  // since interns are matched by stage and school day.
  const [late, delivered] = [
    at('INSIDENTAL', '2026-08-03T02:00:00Z'),
    [at('PENGANTARAN', '2026-07-01T02:00:00Z'), at('PENGANTARAN', '2026-07-01T02:07:00Z')],
  ]
  const { targetGroups } = deriveKunjunganTargets([
    placement('ani', { kunjungan_json: [delivered[0]!, late] }),
    placement('budi', { kunjungan_json: [delivered[1]!] }),
  ])
  const met = (visit: typeof late) =>
    internsMet(targetGroups[0]!.siswaList, visit.tahap, visit).map(({ penempatan_id }) => penempatan_id)
  // Only one log has the special visit, so the other intern is not named as met.
  expect([met(delivered[0]!), met(late)]).toEqual([['ani', 'budi'], ['ani']])
  // Also a visit that only the one with the shorter log had.
  const own = at('MONITORING', '2026-07-20T02:00:00Z')
  const { siswaList } = deriveKunjunganTargets([
    placement('ani', { kunjungan_json: [delivered[0]!, late] }),
    placement('budi', { kunjungan_json: [own] }),
    placement('cici', { kunjungan_json: [own], status: 'BATAL' }),
  ]).targetGroups[0]!
  // The longer log is read first and supplies the shared visits; the monitoring found only in the
  // shorter one is still added, and the dates then set the order.
  expect(sessionsOf(siswaList).map(({ visit }) => visit)).toEqual([delivered[0], own, late])
  // The cancelled placement is dropped before grouping.
  expect(siswaList).toHaveLength(2)
})

test('what was noted of one intern bears the name on the paper of all', () => {
  const notes = [
    { nama_siswa: 'Ani', catatan: 'Rapi.\n\nCatatan khusus: sering terlambat' },
    { nama_siswa: 'Budi', catatan: 'Rapi.' },
  ]
  // The line said of both comes first and without a name. The empty line between the notes
  // disappears.
  expect(jointNote(notes)).toBe('Rapi.\nCatatan khusus: sering terlambat (Ani)')
  // With a single note, each line is said of all, so no name is added.
  expect(jointNote(notes.slice(1))).toBe('Rapi.')

  const visits = { ani: 'Teliti', budi: 'Sering terlambat' }
  const { siswaList } = deriveKunjunganTargets(
    Object.entries(visits).map(([id, catatan_dudi]) =>
      placement(id, { kunjungan_json: [{ tahap: 'MONITORING', tanggal: '2026-08-03T02:00:00Z', catatan_dudi }] }),
    ),
  ).targetGroups[0]!
  // Same stage and same day make one session, although the partner's remarks differ.
  const [{ visit, stage }] = sessionsOf(siswaList) as [ReturnType<typeof sessionsOf>[number]]
  expect(noteOfSession(siswaList, stage, visit, 'catatan_dudi')).toBe('Teliti (ani)\nSering terlambat (budi)')
})

test('the monitoring sheet drops no visit and names its months', () => {
  const row = placement('ani', { tanggal_mulai: '2026-11-30', kunjungan_json: visited(null, null, null, null) })
  // Four visits exceed the three fixed labels, so the sheet grows by a row with a numbered label.
  expect(buildMonitoringRows(row).at(-1)?.label).toBe('Kunjungan Ke-4')
  // The first row bears the month of the start, so the third is two months after November and
  // crosses into the next year.
  expect(buildMonitoringRows(row, { pattern: 'monthly', customCount: 3, includeEmptyRows: true })[2]?.label).toBe(
    'Kunjungan Bulan Ke-3 (Januari 2027)',
  )
})

test('a joint visit hands nobody over twice', () => {
  // One intern awaits delivery and two await monitoring; the larger group is the one returned.
  const log = { lama: ['PENGANTARAN'], baru: [], lain: ['PENGANTARAN', 'MONITORING'] }
  const placements = Object.entries(log).map(([id, stages]) => placement(id, { kunjungan_json: visited(...stages) }))
  const interns = deriveKunjunganTargets(placements).targetGroups[0]!.siswaList
  expect(atSameStage(interns).map(({ penempatan_id }) => penempatan_id)).toEqual(['lama', 'lain'])
  // The group is mixed while some have been delivered and others not; without the undelivered
  // intern it no longer is.
  expect([placements, [placements[0]!, placements[2]!]].map((met) => jointCycleOf(met).isMixed)).toEqual([true, false])
})

test('a later wave at the same partner begins a cycle of its own', () => {
  // Dates the stages to the 5th of successive months, beginning in January of the given year.
  const log = (stages: string[], year: number) =>
    stages.map((tahap, month) => ({ tahap, tanggal: `${year}-0${month + 1}-05T02:00:00Z` }))
  const earlier = log(['PENGANTARAN', 'MONITORING', 'PENJEMPUTAN'], 2026)
  // The earlier wave has the longer logs. Counting the new wave's visits in one of those would
  // give its monitoring the wrong step.
  const { siswaList } = deriveKunjunganTargets([
    placement('lama', { kunjungan_json: earlier }),
    placement('lama juga', { kunjungan_json: earlier }),
    placement('baru', { kunjungan_json: log(['PENGANTARAN', 'MONITORING'], 2027) }),
    placement('nanti', { tanggal_mulai: '2999-01-04' }),
    placement('nanti juga', { tanggal_mulai: '2999-01-04' }),
  ]).targetGroups[0]!
  const last = sessionsOf(siswaList).at(-1)!
  // The last session carries the log it came from: the monitoring of 2027 has place 1 there, hence
  // step 2.
  expect(cycleTitle(last.log, last.place, 'THREE_CYCLE')).toMatch(/^Siklus II:/)
  // The first wave has been picked up, and the two who start in 2999 are more than seven days
  // away. They must not be chosen, even though they form the larger group.
  const waiting = [atSameStage(siswaList), internsToMeet(siswaList)]
  expect(waiting.map((all) => all.map(({ penempatan_id }) => penempatan_id))).toEqual([['baru'], ['baru']])
})
