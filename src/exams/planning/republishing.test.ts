/*
 * Checks what becomes of standing sessions when a timetable is published again, on a tiny school
 * and without a server. generate() makes the sessions a plan calls for, and publish() gives them
 * an id, a status and a supervisor, as if they stood already. The tests then change some of them
 * by hand, pass them to republish() with the new plan and the one saved before, and compare the
 * lists it returns. Several run twice, with and without the note that publishing leaves in the
 * settings. The plans made at the top are shared, so tests copy what they change.
 */
import { expect, test } from 'vitest'

import type { Desk } from '@/exams/desk/rules'
import { sessionTimes, type BankSoal, type JadwalBody, type JadwalUjian, type ScheduleMatrix } from '@/exams/rules'

import { noticesOf } from './publishing'
import { publishedMode, republish, withoutGuests } from './republishing'
import * as plan from './rules'
import { withDuration } from './slotEdits'

/**
 * Two exam days, 30 November and 1 December. The expected texts below rely on their first slot
 * starting at 07:30 and the second at 09:00.
 */
const days = plan.buildDefaultExamDays('2026-11-30', 2)
/**
 * The id of a bank is also that of its subject, so the same short word can stand in a matrix and
 * in an expected result.
 */
const bankList = ['mtk', 'ipa'].map(
  (id) => ({ id, judul: id, mapel_id: id, tingkat: 'VII', jumlah_soal: 4 }) as BankSoal,
)
/**
 * The ids are single letters on purpose: further down, lists of classes are written as "AB" and
 * split into letters.
 */
const classes = ['A', 'B'].map((id) => ({ id, nama_kelas: `VII ${id}`, tingkat: 7 }))
const [ruang1, ruang2] = plan.buildDefaultRoomMappings(classes)
/**
 * The second room has another name than in firstRooms, with which the sessions are published.
 * "Lab" in a result therefore proves that the new room has reached the session.
 */
const rooms = [ruang1!, { ...ruang2!, nama_ruang: 'Lab' }]
/**
 * The change is spread last, so a test can replace any option, including the days and the banks.
 */
const generate = (matrix: ScheduleMatrix, change: Partial<plan.GenerationOptions> = {}) =>
  plan.generateJadwalPayloads({
    eventPrefix: 'PAS',
    days,
    matrix,
    bankList,
    roomMappings: rooms,
    generationMode: 'per_rombel_ruang',
    ...change,
  }) as JadwalUjian[]

/**
 * The key reads day, slot, grade: the first slot of the first day, for grade 7.
 */
const matrix = { '1_1_7': 'mtk' }
const before = generate(matrix)
/**
 * Only the first day moves, to 7 December; the date of the second does not contain "11-30" and
 * stays.
 */
const nextWeek = generate(matrix, {
  days: days.map((day) => ({ ...day, tanggal: day.tanggal.replace('11-30', '12-07') })),
})
/** As they stand after the first publishing. Older ones carry no note of it. */
const publish = (items: JadwalUjian[], isOld = false) =>
  items.map(({ setting_keamanan: { jadwal_terbit, ...settings }, ...item }, n) => ({
    ...item,
    id: `${n}`,
    status: 'DRAFT' as const,
    setting_keamanan: { ...settings, ...(!isOld && { jadwal_terbit }), pengawas_1_id: 'ani' },
  }))
const firstRooms = generate(matrix, { roomMappings: [ruang1!, ruang2!] })

/**
 * Settings may be given in part, because the test lays them over those of the session instead of
 * replacing them.
 */
type Change = Partial<Omit<JadwalUjian, 'setting_keamanan'>> & Pick<Partial<JadwalUjian>, 'setting_keamanan'>
/**
 * The local clock is seven hours ahead of these times, so this is 13:00 to 14:00 on 4 December,
 * which is none of the exam days.
 */
const own = { tanggal_mulai: '2026-12-04T06:00:00Z', tanggal_selesai: '2026-12-04T07:00:00Z' }
/**
 * Again 13:00, but on the first exam day, outside the hour planned for the session.
 */
const sameDay = { tanggal_mulai: '2026-11-30T06:00:00Z', tanggal_selesai: '2026-11-30T07:00:00Z' }
/**
 * 07:30 local time on the second day: a slot the timetable has but the matrix leaves empty.
 */
const freeSlot = { tanggal_mulai: '2026-12-01T00:30:00Z', tanggal_selesai: '2026-12-01T01:30:00Z' }
/**
 * Stands for a room given by hand. It has to survive publishing, while the day may still follow
 * the plan.
 */
const flooded = { setting_keamanan: { ruang_ujian: 'Aula', ruang_ujian_nama: 'Aula' } }
/**
 * Day, start, bank, room and supervisor, in the order in which the test joins them.
 */
const follows = '2026-11-30 07:30 mtk Lab ani'
const follow = '2026-12-07 07:30 mtk Lab ani'

/** What VII B's session is like, what is planned now, what was saved before, and what becomes of the session. */
test.each<[string, Change, JadwalUjian[], JadwalUjian[], string | undefined]>([
  ['untouched', {}, before, before, follows],
  ['untouched, on another day', {}, nextWeek, before, follow],
  ['untouched, on a day that was saved first', {}, nextWeek, nextWeek, follow],
  ['in another slot', {}, generate({ '2_2_7': 'mtk' }), before, '2026-12-01 09:00 mtk Lab ani'],
  ['with another subject', {}, generate({ '1_1_7': 'ipa' }), before, '2026-11-30 07:30 ipa Lab ani'],
  ['set by hand', { setting_keamanan: { max_tab_switches: 9 } }, before, before, `${follows} 9`],
  ['in a room of its own', flooded, nextWeek, before, '2026-12-07 07:30 mtk Aula ani'],
  ['postponed', own, before, before, 'Lab'],
  ['postponed within the day', sameDay, before, before, 'Lab'],
  ['postponed into a free slot', freeSlot, before, before, 'Lab'],
  ['given more minutes', { durasi_menit: 90 }, before, before, 'Lab'],
  ['postponed, the others later', own, nextWeek, before, 'Lab'],
  ['postponed and sat', { ...own, status: 'COMPLETED' }, before, before, undefined],
  ['running', { status: 'ACTIVE' }, before, before, undefined],
  ['paused', { status: 'PAUSED' }, before, before, undefined],
  ['closed', { status: 'COMPLETED' }, before, before, undefined],
  ['signed', { setting_keamanan: { tanda_tangan_pengawas_1: 'x' } }, before, before, undefined],
  ['dropped from the timetable', {}, generate({ '1_1_7': 'ipa' }).slice(0, 1), before, undefined],
])('published again: %s', (_, change, items, saved, expected) => {
  // There are three outcomes. A full text means that the session is sent again with those values;
  // "Lab" alone means that it keeps its own time and is just told its new room; undefined means
  // that it is neither sent nor moved.
  for (const isOld of [false, true]) {
    const [first, second] = publish(firstRooms, isOld)
    const settings = { ...second!.setting_keamanan, ...change.setting_keamanan }
    // VII A's session stands unchanged beside the one under test, to show at the end that a
    // special case of one class does not hold up the other.
    const standing = [first!, { ...second!, ...change, setting_keamanan: settings }]
    const { sent, moved } = republish({ standing, items, before: saved, rooms, banks: bankList })
    const again = sent.find(({ target_kelas_ids }) => target_kelas_ids?.includes('B'))
    const told = moved.find(({ id }) => id === second!.id)?.body.setting_keamanan?.ruang_ujian_nama
    const { ruang_ujian_nama, pengawas_1_id, max_tab_switches } = again?.setting_keamanan ?? {}
    const { day, start } = sessionTimes(again ?? {})
    // The 9 shows up only where the limit set by hand has survived; otherwise the last item is
    // false or undefined and is filtered out.
    const shown = [day, start, again?.bank_soal_id, ruang_ujian_nama, pengawas_1_id, max_tab_switches === 9 && 9]
    expect(again ? shown.filter(Boolean).join(' ') : told).toBe(expected)
    expect(sent.some(({ target_kelas_ids }) => target_kelas_ids?.includes('A'))).toBe(true)
  }
})

/**
 * Slots of 45 minutes, used below for the first day alone.
 */
const shorter = days.map((day) => ({ ...day, sessions: day.sessions.map((slot) => withDuration(slot, 45)) }))
/**
 * Grade 8 keeps three papers in three slots, so most cases have sessions that stay put, against
 * which a move can be told.
 */
const planned8 = { '1_1_8': 'mtk8', '1_2_8': 'ipa8', '2_1_8': 'ips8' }

test.each<[string, ScheduleMatrix, Partial<plan.GenerationOptions>?, ScheduleMatrix?]>([
  ['one grade sits in another slot', { ...planned8, '1_2_7': 'mtk' }],
  [
    'a single class sits two subjects the other way round',
    { ...matrix, ...planned8, '1_1_8': 'ipa8', '1_2_8': 'mtk8' },
  ],
  [
    'a day is a week later, and one grade sits two subjects the other way round',
    { '1_1_7': 'ipa', '1_2_7': 'mtk', '1_1_8': 'mtk8', '1_2_8': 'ipa8' },
    { days: [{ ...days[0]!, tanggal: '2026-12-07' }, days[1]!] },
    { '1_2_7': 'ipa' },
  ],
  [
    'a day is shortened, and a subject moved out of it',
    { ...planned8, '2_1_7': 'mtk', '1_2_7': 'ipa' },
    { days: [shorter[0]!, days[1]!] },
    { '1_2_7': 'ipa' },
  ],
])('a plan that is saved before it is published reaches its sessions: %s', (_, changed, options, also) => {
  // Copies of a grade 7 bank under new ids, so that class C has papers of its own.
  const papers = ['mtk8', 'ipa8', 'ips8'].map((id) => ({ ...bankList[0]!, id, mapel_id: id, tingkat: 'VIII' }))
  const roomMappings = plan.buildDefaultRoomMappings([...classes, { id: 'C', nama_kelas: 'VIII C', tingkat: 8 }])
  const school = { bankList: [...bankList, ...papers], roomMappings }
  const items = generate(changed, { ...school, ...options })
  for (const isOld of [false, true]) {
    const standing = publish(generate({ ...matrix, ...planned8, ...also }, school), isOld)
    // The new plan is also passed as the one saved before, so comparing the two shows no
    // difference. What has moved must be found from the sessions themselves. In the first case two
    // classes have one paper and one class has three: all 5 sessions must be sent, and none taken
    // for a change by hand.
    const { sent, byHand } = republish({ standing, items, before: items, rooms: roomMappings, banks: bankList })
    expect([sent.length, byHand.length]).toEqual([items.length, 0])
  }
})

const grouped = { generationMode: 'per_tingkat' }
/**
 * By grade there is one session for each slot, so no second class shows where the exam was meant
 * to be.
 */
const twoExams = generate({ '1_1_7': 'mtk', '1_2_7': 'ipa' }, grouped)
const exchanged = generate({ '1_1_7': 'ipa', '1_2_7': 'mtk' }, grouped)

test.each<[string, Change, JadwalUjian[], string[]]>([
  ['another day', own, twoExams, ['ipa']],
  ['another day and paper', { ...own, bank_soal_id: 'mtk2' }, twoExams, ['ipa']],
  ['other hours', sameDay, twoExams, ['ipa']],
  ['more minutes', { durasi_menit: 90 }, twoExams, ['ipa']],
  ['another day, then the others change places', own, exchanged, ['ipa']],
  ['more minutes, then another exam in its slot', { durasi_menit: 90 }, exchanged, ['ipa', 'mtk']],
])('the only exam of its slot keeps what it was given: %s', (_, change, items, expected) => {
  // The change goes to the first session only, that of mtk.
  const standing = publish(twoExams).map((jadwal, n) => ({ ...jadwal, ...(!n && (change as object)) }))
  const { sent, byHand } = republish({ standing, items, before: items, rooms, banks: bankList })
  expect(sent.map(({ bank_soal_id }) => bank_soal_id)).toEqual(expected)
  // Each of the two sessions must turn up on one side: what is not sent counts as set by hand. In
  // the last case both are sent, so the longer duration does not hold mtk back once ipa has taken
  // its slot.
  expect(byHand).toHaveLength(2 - expected.length)
})

test.each<[string, Partial<plan.GenerationOptions>, string[]]>([
  [
    'one joins them',
    { roomMappings: plan.buildDefaultRoomMappings([...classes, { id: 'C', nama_kelas: 'VII C', tingkat: 7 }]) },
    ['A', 'B', 'C'],
  ],
  [
    'one has a paper of its own',
    { bankList: [...bankList, { ...bankList[0]!, id: 'own', target_kelas_ids: ['B'] }] },
    ['A'],
  ],
])("a grade's session follows its classes: %s", (_, change, expected) => {
  const items = generate(matrix, { ...grouped, ...change })
  const [first] = publish(generate(matrix, grouped))
  // The same session with a hall given by hand: the room must not keep its list of classes from
  // being brought up to date.
  const inHall = { ...first!, setting_keamanan: { ...first!.setting_keamanan, ruang_ujian: 'Aula' } }
  for (const standing of [[first!], [inHall]]) {
    const { regrouped } = republish({ standing, items, before: items, rooms, banks: bankList })
    expect(regrouped.map(({ target_kelas_ids }) => target_kelas_ids)).toEqual([expected])
  }
})

test("a grade's session keeps its classes while older ones of single classes still stand", () => {
  const roomMappings = plan.buildDefaultRoomMappings([...classes, { id: 'C', nama_kelas: 'VII C', tingkat: 7 }])
  // The session of the grade stands beside older ones for A and B. These must not take its classes
  // away: it should end with A, B and the newcomer C.
  const standing = [...publish(generate(matrix, grouped)), ...publish(before)]
  const items = generate(matrix, { ...grouped, roomMappings })
  const { regrouped } = republish({ standing, items, before: items, rooms, banks: bankList })
  expect(regrouped.map(({ target_kelas_ids }) => target_kelas_ids)).toEqual([['A', 'B', 'C']])
})

test('a slot that is dropped does not take along what was postponed into its hours', () => {
  // 13:00 on the second day, to which VII B's session is postponed. It is a guest in those hours,
  // so of the two sessions only that of VII A may be left in the result.
  const tuesday = { tanggal_mulai: '2026-12-01T06:00:00Z', tanggal_selesai: '2026-12-01T07:00:00Z' }
  const [first, second] = publish(firstRooms)
  const standing = [first!, { ...second!, ...tuesday }]
  expect(withoutGuests(standing, { standing, items: before, banks: bankList }).map(({ id }) => id)).toEqual([first!.id])
})

const three = plan.buildDefaultRoomMappings([...classes, { id: 'C', nama_kelas: 'VII C', tingkat: 7 }])
const begun = { status: 'COMPLETED' as const }

/** The classes of each session that stands, what is planned now, and whose sessions stay, come and go. */
test.each<[string, JadwalUjian[], string[], Partial<plan.GenerationOptions>, string]>([
  ['a class that shares a hall stays there', before, ['AB'], {}, 'AB'],
  ['one that was taken out of its grade stays out', generate(matrix, grouped), ['A'], grouped, 'A'],
  ['and does so when another one joins', generate(matrix, grouped), ['A'], { ...grouped, roomMappings: three }, 'AC'],
  ['by grades in place of by classes', before, ['A', 'B'], grouped, 'AB -A -B'],
  ['by classes in place of by grades', generate(matrix, grouped), ['AB'], {}, 'A B -AB'],
])('published again: %s', (_, items, seated, change, expected) => {
  const standing = publish(items)
    .slice(0, seated.length)
    .map((jadwal, n) => ({ ...jadwal, target_kelas_ids: seated[n]!.split('') }))
  const again = generate(matrix, change)
  const { sent, replaced } = republish({ standing, items: again, before: again, rooms, banks: bankList })
  const namesOf = (some: JadwalBody[]) => some.map(({ target_kelas_ids }) => target_kelas_ids!.toSorted().join(''))
  // A minus marks a session that is replaced. "AB -A -B" reads: one for the grade comes, the two
  // of the classes go. In "AC" the plan names A, B and C, but B had been taken out of the grade
  // before and stays out.
  expect([...namesOf(sent), ...namesOf(replaced).map((name) => `-${name}`)].join(' ')).toBe(expected)
})

test.each([
  ['by grades in place of by classes', {}, grouped, 'A'],
  ['by classes in place of by grades', grouped, {}, ''],
])('published again, %s: what was postponed stays, and is not called for twice', (_, mode, change, expected) => {
  // By class this postpones the second session, by grade the only one, as it includes B. Either
  // way it is the last one standing, which the final line relies on.
  const standing = publish(generate(matrix, mode)).map((jadwal) =>
    jadwal.target_kelas_ids.includes('B') ? { ...jadwal, ...own } : jadwal,
  )
  const items = generate(matrix, change)
  const { sent, elsewhen } = republish({ standing, items, before: items, rooms, banks: bankList })
  // VII B already has an exam on another day, so the new session of the grade calls A alone. The
  // other way round the postponed session covers both classes, and nothing is sent.
  expect(sent.map(({ target_kelas_ids }) => target_kelas_ids!.join('')).join()).toBe(expected)
  expect(elsewhen.map(({ id }) => id)).toEqual([standing.at(-1)!.id])
})

test('a class that comes in the middle of the exam gets no session of a slot that is over', () => {
  const planned = (mode: object) => generate({ '1_1_7': 'mtk' }, { ...mode, roomMappings: three })
  for (const mode of [{}, grouped]) {
    // All standing sessions are over, and C is in none of them. It must be listed as late, without
    // A and B, and nothing may be sent, whether the plan names C alone or together with its grade.
    const standing = publish(generate(matrix, mode)).map((jadwal) => ({ ...jadwal, ...begun }))
    const { sent, late } = republish({
      standing,
      items: planned(mode),
      before: planned(mode),
      rooms: three,
      banks: bankList,
    })
    expect([sent, late.map(({ target_kelas_ids }) => target_kelas_ids)]).toEqual([[], [['C']]])
  }
})

test('the sessions tell how a timetable was published, also where two classes share a hall', () => {
  for (const isOld of [false, true]) {
    const [first, second] = publish(before, isOld)
    // Two classes in one session do not make a timetable by grade; they may just share a hall.
    expect(publishedMode([{ ...first!, target_kelas_ids: ['A', 'B'] }, second!])).toBe('per_rombel_ruang')
    expect(publishedMode(publish(generate(matrix, grouped), isOld))).toBe('per_tingkat')
  }
  // Sessions by grade on a day of their own must not outvote the later ones by class.
  const postponed = publish(generate(matrix, grouped)).map((jadwal) => ({ ...jadwal, ...own }))
  expect(publishedMode([...postponed, ...publish(before)])).toBe('per_rombel_ruang')
})

test("a grade's session moves with its day, also when a class has closed", () => {
  const items = generate(matrix, { ...grouped, days: [{ ...days[0]!, tanggal: '2026-12-07' }] })
  for (const isOld of [false, true]) {
    // The session was published for A, B and C, while the rooms and both plans know A and B only.
    // The missing class must not make it look changed by hand.
    const standing = publish(generate(matrix, { ...grouped, roomMappings: three }), isOld)
    const { sent, byHand } = republish({ standing, items, before: generate(matrix, grouped), rooms, banks: bankList })
    expect([sent.map(({ target_kelas_ids }) => target_kelas_ids), byHand]).toEqual([[['A', 'B']], []])
  }
})

test("a class that sits another event's exam at the same time is told", () => {
  // Both events use the same matrix, so their classes and hours coincide and nothing but the event
  // differs.
  const ofEvent = (eventId: string) => publish(generate(matrix, { eventId }))
  const [items, others] = [ofEvent('final'), ofEvent('practice')]
  const outcome = {
    ...republish({ standing: [], items, before: items, rooms, banks: bankList }),
    items,
    left: [],
    skipped_count: 0,
  }
  // Holds just the fields this check needs, hence the cast; a notice that reads more of the desk
  // would need them added here.
  const desk = { event: { id: 'final' }, sessions: [], rooms, banks: bankList } as unknown as Desk
  // The event's own sessions must not count as a clash with themselves.
  expect(noticesOf(desk, { ...outcome, now: items })).toEqual([])
  expect(noticesOf(desk, { ...outcome, now: [...items, ...others] })).toEqual([
    expect.stringMatching(/^Jam ujian bersamaan dengan sesi lain kelasnya/),
  ])
})

test('a class that was away, and gets its exams with the others again, is told', () => {
  const noticed = (mode: object) => {
    // One session is kept, and it is given to VII A alone, so VII B has none at the start.
    const [items, standing] = [generate(matrix, mode), publish(generate(matrix, mode)).slice(0, 1)]
    const sessions = standing.map((jadwal) => ({ ...jadwal, target_kelas_ids: ['A'] }))
    const outcome = {
      ...republish({ standing: sessions, items, before: items, rooms, banks: bankList }),
      items,
      left: [],
    }
    const desk = { sessions, rooms, banks: bankList } as unknown as Desk
    return noticesOf(desk, { ...outcome, now: items, skipped_count: 0 }).join()
  }
  // By class, VII B gets a session of its own again and is named. By grade it stays out of the
  // shared session, so there is nothing to tell.
  expect(noticed({})).toMatch(/^Kini ikut ujian: VII B\./)
  expect(noticed(grouped)).toBe('')
})

test('a subject that is written after the timetable was published lacks its sessions until then', () => {
  // The bank is attached by hand, because generate() makes bodies for sending and not sessions as
  // they are read back.
  const published = publish(before).map((jadwal) => ({ ...jadwal, BankSoal: bankList[0]! }))
  const lacking = (planned: ScheduleMatrix) =>
    plan.classesNotCalled(published, { days, matrix: planned, bankList, roomMappings: rooms })
  expect([lacking(matrix), lacking({ ...matrix, '1_2_7': 'ipa' })]).toEqual([[], ['VII A', 'VII B']])
  // Removes VII B's session. A subject that is published for others but not for this class is no
  // reason to ask for publishing.
  published.pop() // not all are taught every subject
  expect(lacking(matrix)).toEqual([])
})

test("a class that was given a colleague's paper is told once its own teacher has written one", () => {
  // Two papers for one subject: ani teaches VII A and budi VII B. Only ani's exists at first, so
  // both classes are published with it.
  const [ani, budi] = ['ani', 'budi'].map((guru_id) => ({ ...bankList[0]!, id: guru_id, guru_id }))
  const rawGuruMapel = ['ani', 'budi'].map((guru_id, n) => ({ guru_id, mapel_id: 'mtk', kelas_id: 'AB'[n]! }))
  const published = publish(generate(matrix, { bankList: [ani!], rawGuruMapel })).map((jadwal) => {
    return { ...jadwal, BankSoal: ani! }
  })
  const lacking = (late: Partial<BankSoal>, sessions: JadwalUjian[] = published) => {
    const options = { days, matrix, bankList: [ani!, { ...budi!, ...late }], rawGuruMapel, roomMappings: rooms }
    return plan.classesNotCalled(sessions, options).join()
  }
  // Budi's paper counts once it has questions: with 4 of them VII B is named, with 0 nobody is.
  expect([lacking({}), lacking({ jumlah_soal: 0 })]).toEqual(['VII B', ''])
  // Once the sessions are running, a new paper comes too late to be worth a notice.
  const begun = published.map((jadwal) => ({ ...jadwal, status: 'ACTIVE' as const }))
  expect(lacking({}, begun)).toBe('')
})

test('a class whose session was made anew by hand is not asked back, and told where the plan calls it again', () => {
  const late = { ...bankList[0]!, id: 'late', target_kelas_ids: ['B'] }
  const banks = [...bankList, late]
  const [first, second] = publish(before).map((jadwal) => ({ ...jadwal, BankSoal: bankList[0]! }))
  // Empty settings mean that the session carries no note of publishing, as one made by hand would.
  const byHand = { ...second!, ...own, setting_keamanan: {} }
  const sessions = [first!, byHand]
  expect(plan.classesNotCalled(sessions, { days, matrix, bankList: banks, roomMappings: rooms })).toEqual([])
  const items = generate(matrix, { bankList: banks })
  // The session made by hand is left out of what stands but is among the desk's sessions. So the
  // plan calls VII B again, and the notice has to warn of two.
  const outcome = republish({ standing: [first!], items, before: items, rooms, banks })
  const desk = { sessions, rooms, banks } as unknown as Desk
  const told = noticesOf(desk, { ...outcome, items, now: sessions, left: [], skipped_count: 0 }).join()
  expect(told).toMatch(/Kini mendapat dua sesi .*: VII B\./)
})

test('of two papers that a teacher has begun, the classes sit the one with questions', () => {
  // The id is the number of questions: "0" is the empty paper and "4" the written one, which makes
  // the expected ids easy to read.
  const [begun, written] = [0, 4].map((jumlah_soal) => ({
    ...bankList[0]!,
    id: `${jumlah_soal}`,
    guru_id: 'ani',
    jumlah_soal,
  }))
  const rawGuruMapel = ['A', 'B'].map((kelas_id) => ({ guru_id: 'ani', mapel_id: 'mtk', kelas_id }))
  const both = { bankList: [begun!, written!], rawGuruMapel }
  // So does whom a colleague's paper covers.
  const shared = { ...written!, guru_id: 'budi', Kontributor: [{ guru_id: 'ani' }] }
  // And who took over last year's, which names no class.
  const named = { ...begun!, target_kelas_ids: ['A', 'B'] }
  // Here the cell itself names the empty paper for a major. The written one must still be taken.
  const chosen = plan.encodeMultiJurusanSlot({ title: 'KK', assignments: { TKJ: begun!.id } })
  for (const bankList of [both.bankList, [begun!, shared], [named, written!]]) {
    // Published while the empty paper was the only one, as the first of each list is always that
    // one.
    const published = publish(generate(matrix, { ...both, bankList: bankList.slice(0, 1) }))
    const standing = published.map((jadwal) => ({ ...jadwal, BankSoal: begun! }))
    // Gives the classes the major that the chosen cell assigns a bank to; without it the
    // assignment would fit nobody.
    const roomMappings = rooms.map((room) => ({ ...room, kode_jurusan: 'TKJ' }))
    for (const planned of [matrix, { '1_1_7': chosen }]) {
      const now = { matrix: planned, ...both, bankList, roomMappings }
      expect(generate(planned, now).map(({ bank_soal_id }) => bank_soal_id)).toEqual(['4', '4'])
      // Both classes sit the empty paper so far, so both are named as in need of a new publishing.
      expect(plan.classesNotCalled(standing, { days, ...now })).toEqual(['VII A', 'VII B'])
    }
  }
})

/** VII B, whose session has another time, sat a colleague's paper or an empty one until its teacher had written one. */
test.each<[string, object, Change, string]>([
  ['it waits', {}, own, 'budi 2026-12-04 13:00'],
  ['it waits, on the same day', {}, sameDay, 'budi 2026-11-30 13:00'],
  ['it is over', {}, { ...own, ...begun }, 'ani 2026-12-04 13:00'],
  ['the grade waits', grouped, own, 'budi 2026-12-04 13:00'],
  ['the grade is over', grouped, { ...own, ...begun }, 'ani 2026-12-04 13:00'],
])('a late paper brings no second session: %s', (_, mode, change, expected) => {
  const [ani, budi] = ['ani', 'budi'].map((guru_id) => ({ ...bankList[0]!, id: guru_id, guru_id }))
  const rawGuruMapel = ['ani', 'budi'].map((guru_id, n) => ({ guru_id, mapel_id: 'mtk', kelas_id: 'AB'[n]! }))
  const standing = publish(generate(matrix, { ...mode, bankList: [ani!], rawGuruMapel })).map((jadwal) => {
    return jadwal.target_kelas_ids.includes('B') ? { ...jadwal, ...(change as object) } : jadwal
  })
  const banks = [ani!, budi!]
  const items = generate(matrix, { ...mode, bankList: banks, rawGuruMapel })
  const { regrouped, sent, moved } = republish({ standing, items, before: items, rooms, banks })
  // Applies the result to the sessions as the server would: first the new classes, then the
  // changed fields. What is sent is added afterwards.
  const after = standing.map((jadwal) => ({
    ...jadwal,
    ...regrouped.find((one) => one.jadwal.id === jadwal.id),
    ...moved.find(({ id }) => id === jadwal.id)?.body,
  }))
  const ofB = [...after, ...sent].filter(({ target_kelas_ids }) => target_kelas_ids?.includes('B'))
  const told = ofB.map((jadwal) =>
    [jadwal.bank_soal_id, sessionTimes(jadwal).day, sessionTimes(jadwal).start].join(' '),
  )
  // A list of one is the point: VII B must have a single session. If it waits, it gets budi's
  // paper and keeps its 13:00; if it is over, it stays with ani's.
  expect(told).toEqual([expected])
})

/** VII A's teacher has written a paper, and VII B's has one by now, or shares that of VII A. */
test.each<[string, object, Partial<BankSoal>, string[]]>([
  ['written late', {}, { jumlah_soal: 4 }, ['1 budi']],
  ['left empty, as a colleague shares one', grouped, { jumlah_soal: 0 }, ['-1']],
])('a day is postponed, and a paper %s: the class is called once', (_, mode, late, expected) => {
  const [ani, budi] = ['ani', 'budi'].map((guru_id) => ({ ...bankList[0]!, id: guru_id, guru_id }))
  const rawGuruMapel = ['ani', 'budi'].map((guru_id, n) => ({ guru_id, mapel_id: 'mtk', kelas_id: 'AB'[n]! }))
  const shared = { ...ani!, Kontributor: late.jumlah_soal ? [] : [{ guru_id: 'budi' }] }
  // What existed at the first publishing, and what exists now. In the first case budi's paper is
  // new; in the second it was there but empty, and ani's now covers his class as well.
  const [papers, banks] = [late.jumlah_soal ? [ani!] : [ani!, { ...budi!, ...late }], [shared, { ...budi!, ...late }]]
  const standing = publish(generate(matrix, { ...mode, bankList: papers, rawGuruMapel }))
  // The single exam day is a week later, so the day and the paper change at once and neither can
  // be used to recognise the session.
  const later = [{ ...days[0]!, tanggal: '2026-12-07' }]
  const items = generate(matrix, { ...mode, bankList: banks, rawGuruMapel, days: later })
  const { rewritten, replaced } = republish({ standing, items, before: items, rooms, banks })
  const told = rewritten.map(({ id, body }) => `${id} ${body.bank_soal_id}`)
  // Session 1 is VII B's. With a paper of its own it is rewritten to budi's, and nothing is
  // replaced; when the class joins ani's paper, its session goes, shown as "-1".
  expect([...told, ...replaced.map(({ id }) => `-${id}`)]).toEqual(expected)
})
