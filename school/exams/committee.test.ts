/*
 * Checks the exam rules through the program's own requests, from sign-in cards to published
 * timetables. Each test opens a trial and works on the records that come with it. Records are
 * often written directly to bring about a state, such as a session that has begun; then ask sends
 * a request as a named user, or send one with a token, which is empty for somebody not signed in.
 * The outcome is read from the status, the answer or the records. Dates in 2099 keep planned
 * sessions in the future.
 */
import { afterEach, expect, test, vi } from 'vitest'

import { openTrial } from '../engine/trial.ts'
import { questionsOf } from './access.ts'

// Both stubs are global, so without this the fake fetch and the allowed form host would last into
// the tests that follow, even when the test that set them fails.
afterEach(() => {
  vi.unstubAllEnvs()
  vi.unstubAllGlobals()
})

/**
 * The questions in soal are typed with it as well, though only their id is read.
 */
type Card = { id: string; username: string; pin: string }

test('a class signs in with its cards and sits the exam at once, each with their own answers', async () => {
  const { ask, send, records } = openTrial()
  const jadwal = records.get('cbt/jadwal', 'sesi-2-xi-pplg-1')!
  // Sittings already in the records are removed, so those compared at the end can only come from
  // the requests below.
  for (const { id } of records.find('cbt/peserta', { jadwal_ujian_id: jadwal.id })) records.remove('cbt/peserta', id)
  records.put('cbt/jadwal', { ...jadwal, toleransi_terlambat_menit: 120 })
  const path = 'cbt/kartu?kelas_id=xi-pplg-1'
  const cards: Card[] = (await ask('kurikulum', 'GET', path)).data
  // Asking twice must give the same PINs; were they drawn anew, cards already handed out would
  // stop working.
  expect((await ask('kurikulum', 'GET', path)).data).toEqual(cards)
  expect((await ask('guru', 'GET', path)).status).toBe(403)
  const signIn = (email: string, password: string) => send('', 'POST', 'auth/login', { email, password })
  // One pupil's username with the PIN of another is refused.
  expect((await signIn(cards[0]!.username, cards[1]!.pin)).status).toBe(401)

  // The pupils run at once, so their requests interleave, while the steps of each one stay in
  // order through await. A sitting overwritten by a neighbour's would show by a wrong number of
  // answers.
  const answered = await Promise.all(
    cards.map(async ({ username, pin }, n) => {
      const { token } = (await signIn(username, pin)).data
      const post = (what: string, body: object) => send(token, 'POST', `cbt/engine/${what}`, body)
      const entry = { jadwal_ujian_id: jadwal.id, token_masuk: jadwal.token_ujian }
      const { soal } = (await post('start', { ...entry, metadata_perangkat: { tanda_tangan: 'x' } })).data
      const items = (count: number, timestamp: number) =>
        soal.slice(0, count).map(({ id }: Card) => ({ soal_id: id, jawaban_siswa: 'A', timestamp }))
      // Between 2 and 6 answers, by position: pupil 0 sends 2, pupil 4 sends 6, pupil 5 again 2.
      // Being at least 2, the count differs from the single answer of the older request, so a
      // sitting cut down to that one would be noticed.
      const count = 2 + (n % 5)
      // The later request overtakes the earlier.
      await post(`jadwal/${jadwal.id}/sync`, { jawaban: items(count, 2) })
      await post(`jadwal/${jadwal.id}/sync`, { jawaban: items(1, 1) })
      await post(`jadwal/${jadwal.id}/submit`, {})
      return ['FINISHED', count]
    }),
  )
  // A sitting's key is the session id and the pupil's id, joined by an underscore.
  const sittings = cards.map(({ id }) => records.get('cbt/peserta', `${jadwal.id}_${id}`)!)
  // Keeps the comparison below from passing on an empty or tiny class.
  expect(cards.length).toBeGreaterThan(30)
  expect(sittings.map(({ status, jawaban_json }) => [status, jawaban_json.length])).toEqual(answered)
})

test('a rotating token lets nobody in once it is old', async () => {
  const { ask, records } = openTrial()
  const jadwal = records.get('cbt/jadwal', 'sesi-2-xi-pplg-1')!
  // Activated 13 minutes ago with an interval of 10, so one interval is over and the second is 3
  // minutes old. The 7 minutes left keep the token from turning between reading and using it.
  records.put('cbt/jadwal', {
    ...jadwal,
    toleransi_terlambat_menit: 120,
    diaktifkan_pada: new Date(Date.now() - 13 * 60_000).toISOString(),
    setting_keamanan: { ...jadwal.setting_keamanan, token_refresh_interval: 10 },
  })
  const enter = (token_ujian: string) => ask('siswa', 'POST', 'cbt/engine/verify-token', { token_ujian })
  expect((await enter(jadwal.token_ujian)).status).toBe(409)
  // The stored token was refused above; the one that holds now comes from asking for the session.
  expect((await enter((await ask('pembimbing', 'GET', `cbt/jadwal/${jadwal.id}`)).data.token_ujian)).status).toBe(200)
})

test('the public matrix tells counts, and the numbers only of teachers who are waited for', async () => {
  const { send } = openTrial()
  const { data } = await send('', 'GET', 'public/cbt/cakrawala/matriks-soal')
  // The whole answer is searched as text, so a forbidden word is found at any depth, as a field
  // name or as a value.
  expect(JSON.stringify(data)).not.toMatch(/kunci|pertanyaan|nip|token/)
  const teachers = new Set(data.guruMapel.map(({ guru_id }: { guru_id: string }) => guru_id))
  expect(Object.keys(data.guruPhoneMap).length).toBeLessThan(teachers.size)

  // Picks an assignment whose subject has no question bank at all, so its teacher is still waited
  // for and may be reminded.
  const { guru_id, mapel_id, Kelas } = data.guruMapel.find(
    (row: { mapel_id: string }) => !data.bankSoal.some((bank: typeof row) => bank.mapel_id === row.mapel_id),
  )
  const remind = async (target_key: string) => (await send('', 'POST', 'public/cbt/nudge', { target_key })).status
  const key = `${guru_id}_${mapel_id}_${Kelas.tingkat}`
  // The elements of an array are evaluated in order, so the second reminder with the same key is
  // sent after the first was accepted, and is refused as a repeat.
  expect([await remind('siapa_saja_10'), await remind(key), await remind(key)]).toEqual([404, 200, 409])
})

test('an online form is fetched from the named hosts only, also after a redirect', async () => {
  const { ask } = openTrial()
  const form = [
    null,
    [
      null,
      [
        [1, '2 + 2?', null, 2, [[9, [['3'], ['4']]]]],
        [2, 'Nama', null, 0, [[8]]],
      ],
    ],
    null,
    'Kuis',
  ]
  // Takes the place of the network: /away answers with a redirect to another host, other paths
  // with a page that holds the form as script data. The pathname is read from the argument, so
  // fetch has to be called with a URL object, not a string.
  const fetched = vi.fn<(url: URL) => Promise<Response>>(async ({ pathname }) =>
    pathname === '/away'
      ? new Response(null, { status: 302, headers: { location: 'https://10.0.0.1/' } })
      : new Response(`<script>var FB_PUBLIC_LOAD_DATA_ = ${JSON.stringify(form)};</script>`),
  )
  vi.stubGlobal('fetch', fetched)
  const read = (url: string) => ask('guru', 'POST', 'cbt/bank-soal/parse-google-form', { url })
  // No host is named yet, so even the address that is accepted at the end is refused here.
  expect((await read('https://forms.test/a')).status).toBe(422)
  vi.stubEnv('SCHOOL_FORM_HOSTS', 'forms.test')
  for (const url of ['http://forms.test/a', 'https://other.test/a', 'https://forms.test/away']) {
    expect((await read(url)).status).toBe(422)
  }
  // Of the four refused requests only /away was on a named host over https, so it alone was
  // fetched. Its redirect was not followed, or the count would be 2.
  expect(fetched).toHaveBeenCalledTimes(1)
  // Arrays in toMatchObject must agree in length, so this also shows that the entry Nama, which
  // has no choices, is left out of the items.
  expect((await read('https://forms.test/a')).data).toMatchObject({
    title: 'Kuis',
    items: [{ konten_pertanyaan: '2 + 2?' }],
  })
})

test('in a class of several faiths each sits its own paper, also at the same time', async () => {
  const { ask, records } = openTrial()
  const jadwal = records.get('cbt/jadwal', 'sesi-2-xi-pplg-1')!
  const bank = records.get('cbt/bank-soal', jadwal.bank_soal_id)!
  const pupils = records.find('academic/siswa', { kelas_id: 'xi-pplg-1' })
  // One pupil gets another faith than the rest, which gives the counts expected below: the class
  // less one, one, and nobody for the third faith.
  for (const siswa of pupils)
    records.put('academic/siswa', { ...siswa, agama: siswa.user_id === 'siswa' ? 'KRISTEN' : 'ISLAM' })
  const [assigned] = records.find('kurikulum/guru-mapel', { kelas_id: 'xi-pplg-1' })
  for (const faith of ['Islam', 'Kristen', 'Hindu']) {
    const mapel = { ...records.get('academic/mapel', 'PAI')!, id: faith, nama_mapel: `Pendidikan Agama ${faith}` }
    records.put('academic/mapel', mapel)
  }
  // Who teaches the few is assigned to no class.
  records.put('kurikulum/guru-mapel', { ...assigned!, id: 'Islam', mapel_id: 'Islam' })
  const counts = []
  // The bank is overwritten under the same id, so the one session changes its subject in each
  // round. MTK belongs to no faith and counts the whole class again.
  for (const mapel_id of ['Islam', 'Kristen', 'Hindu', 'MTK']) {
    records.put('cbt/bank-soal', { ...bank, mapel_id })
    const { data } = await ask('kurikulum', 'GET', `cbt/jadwal/${jadwal.id}`)
    const mine = (await ask('siswa', 'GET', 'cbt/engine/my-exams')).data
    counts.push([data._count.Peserta, mine.some(({ id }: { id: string }) => id === jadwal.id)])
  }
  expect(counts).toEqual([
    [pupils.length - 1, false],
    [1, true],
    [0, false],
    [pupils.length, true],
  ])

  // The id, token and status are left out, so that the rest can be sent as the request for a new
  // session.
  const { id: _, token_ujian: __, status: ___, ...session } = jadwal
  const plan = async (mapel_id: string) => {
    records.put('cbt/bank-soal', { ...bank, id: mapel_id, mapel_id })
    const times = { tanggal_mulai: '2099-01-05T01:00:00.000Z', tanggal_selesai: '2099-01-05T03:00:00.000Z' }
    return (await ask('kurikulum', 'POST', 'cbt/jadwal', { ...session, ...times, bank_soal_id: mapel_id })).status
  }
  // The three are planned for the same class and hours. Islam and Kristen share no pupil and may
  // run together; MTK calls everyone and clashes with them, so it must come last.
  expect([await plan('Islam'), await plan('Kristen'), await plan('MTK')]).toEqual([200, 200, 409])
})

test('the principal only reads, and no teacher takes a session from the committee', async () => {
  const { ask, records } = openTrial()
  const [sat, waiting] = ['cbt/jadwal/sesi-1-x-akl-1', 'cbt/jadwal/sesi-3-x-akl-1']
  const own = records.get('cbt/jadwal', 'sesi-3-x-akl-1')!
  records.put('cbt/jadwal', { ...own, bank_soal_id: 'bank-mtk-x' })
  const notes = { setting_keamanan: { catatan_kejadian_khusus: 'Listrik padam' } }
  // The cases run in this order on the same records, so a refused one must leave its session in
  // place for those after it: the supervisor's changes to sesi-2-xi-pplg-1 follow a deletion that
  // was refused. That supervisor gets 403 for the duration and 200 for the notes, so the content
  // of the body decides as well as the sender.
  const cases = [
    ['kepsek', 'GET', `${sat}/peserta`, 200],
    ['kepsek', 'GET', 'cbt/bank-soal/bank-mtk-x/soal', 200],
    ['kepsek', 'POST', `${waiting}/activate`, 403],
    ['kepsek', 'PUT', sat, 403, notes],
    ['kepsek', 'DELETE', 'cbt/bank-soal/bank-mtk-x/soal', 403],
    // He may read this session's bank, and no more.
    ['guru', 'DELETE', 'cbt/jadwal/sesi-2-xi-pplg-1', 403],
    ['guru', 'DELETE', sat, 409],
    ['guru', 'PUT', waiting, 409, { durasi_menit: 120 }],
    ['guru', 'DELETE', 'cbt/jadwal/sesi-remedial', 200],
    ['pembimbing', 'PUT', 'cbt/jadwal/sesi-2-xi-pplg-1', 403, { durasi_menit: 120 }],
    ['pembimbing', 'PUT', 'cbt/jadwal/sesi-2-xi-pplg-1', 200, notes],
  ] as const
  for (const [who, method, path, status, body] of cases) {
    // The request is repeated on both sides, so that a failure names the case.
    expect([who, method, path, (await ask(who, method, path, body)).status]).toEqual([who, method, path, status])
  }
})

test('a closed session keeps its scores, unless it is opened to be sat again', async () => {
  const { ask, records } = openTrial()
  const id = 'sesi-1-x-akl-1'
  const sittings = () => records.find('cbt/peserta', { jadwal_ujian_id: id })
  const before = sittings()
  const order = (action: string, ...others: string[]) =>
    ask('kurikulum', 'POST', 'cbt/jadwal/bulk-monitoring-action', { jadwal_ids: [id, ...others], action })
  // None of these three may touch the closed session's sittings: an unblocking, a retake ordered
  // together with a second session, and a retake for a single pupil. Their answers are not looked
  // at, only the records.
  await order('UNBLOCK_ALL')
  await order('RETAKE_ALL', 'sesi-2-x-akl-1')
  await ask('kurikulum', 'POST', `cbt/jadwal/${id}/peserta/${before[0]!.siswa_id}/reset`, { mode: 'retake' })
  expect(sittings()).toEqual(before)
  // Ordered for this session alone, the same action does open it, and it can be activated again.
  await order('RETAKE_ALL')
  await ask('kurikulum', 'POST', `cbt/jadwal/${id}/activate`)
  expect((await ask('kurikulum', 'GET', `cbt/jadwal/${id}`)).data.status).toBe('ACTIVE')
})

test('what is done to many sessions passes by those that have begun or are signed for', async () => {
  const { ask, records } = openTrial()
  const [closed, running, signed, waiting] = ['sesi-1-x-akl-1', 'sesi-2-x-akl-1', 'sesi-3-x-akl-1', 'sesi-3-x-akl-2']
  const jadwal = records.get('cbt/jadwal', signed!)!
  const setting_keamanan = { ...jadwal.setting_keamanan, tanda_tangan_pengawas_1: 'data:x' }
  records.put('cbt/jadwal', { ...jadwal, setting_keamanan })
  const ids = [closed!, running!, signed!, waiting!]
  // The first three are read anew at each call; the waiting one, which is meant to change, is
  // checked apart.
  const kept = () => ids.slice(0, 3).map((id) => records.get('cbt/jadwal', id))
  const before = kept()
  const items = ids.map((jadwal_id) => ({ jadwal_id, pengawas_1_id: 'guru-guru' }))
  const { data } = await ask('kurikulum', 'PATCH', 'cbt/jadwal/bulk-plotting', { items })
  // Four sessions were sent and one was updated; the other three must equal what they were, whole
  // records and not just their supervisor.
  expect([data.updated_count, kept()]).toEqual([1, before])
  expect(records.get('cbt/jadwal', waiting!)!.setting_keamanan.pengawas_1_id).toBe('guru-guru')

  const event_id = jadwal.setting_keamanan.event_id
  // The first request names the sessions and takes the waiting one away. The second names the
  // event, and by then shows only that the three others outlast that way of deleting too.
  for (const request of [{ ids }, { event_id }]) await ask('kurikulum', 'POST', 'cbt/jadwal/bulk-delete', request)
  expect([kept(), records.get('cbt/jadwal', waiting!)]).toEqual([before, undefined])
})

/**
 * The day must be a single digit, since the 0 before it is fixed. That digit is character 9 of the
 * text, '2099-01-05'[9] being 5, and the timetable tests read it back from there.
 */
const times = (day: number) => ({
  tanggal_mulai: `2099-01-0${day}T01:00:00Z`,
  tanggal_selesai: `2099-01-0${day}T03:00:00Z`,
})

/** The exams of two classes, as they are published after a change, and what stands for them then. */
test.each([
  ['in a renamed slot', {}, {}, 'X:mtk:5 Y:mtk:5'],
  ['in a renamed slot, after one has begun', {}, { status: 'ACTIVE' }, 'X:mtk:5 Y:mtk:5'],
  ['on another day', times(6), {}, 'X:mtk:6 Y:mtk:6'],
  ['with another paper', { bank_soal_id: 'mtk2' }, {}, 'X:mtk2:5 Y:mtk2:5'],
  ['on another day, after one was postponed by hand', times(6), times(9), 'X:mtk:6 Y:mtk:6'],
  ['with another paper, after one was postponed by hand', { bank_soal_id: 'mtk2' }, times(9), 'X:mtk2:9 Y:mtk2:5'],
  ['on another day, after one has begun', times(6), { status: 'ACTIVE' }, 'X:mtk:5 Y:mtk:6'],
  ['with another paper, after one has begun', { bank_soal_id: 'mtk2' }, { status: 'ACTIVE' }, 'X:mtk:5 Y:mtk2:5'],
  ['with another subject', { bank_soal_id: 'ipa' }, {}, 'X:ipa:5 Y:ipa:5'],
  ['for both together', { target_kelas_ids: ['X', 'Y'] }, {}, 'XY:mtk:5'],
  ['for both together, after one has begun', { target_kelas_ids: ['X', 'Y'] }, { status: 'ACTIVE' }, 'X:mtk:5 Y:mtk:5'],
])('published again %s, a timetable calls nobody twice', async (_, change, byHand, expected) => {
  const { ask, records } = openTrial()
  const paper = records.get('cbt/bank-soal', 'bank-mtk-x')!
  // mtk2 is another paper in the same subject, while ipa below is one in a different subject.
  for (const id of ['mtk', 'mtk2']) records.put('cbt/bank-soal', { ...paper, id })
  records.put('cbt/bank-soal', { ...paper, id: 'ipa', mapel_id: 'IPA' })
  const { setting_keamanan: settings } = records.get('cbt/jadwal', 'sesi-3-x-akl-1')!
  const exam = { bank_soal_id: 'mtk', nama_sesi: 'PSAS', durasi_menit: 60, ...times(5) }
  const publish = async (slot: string, exams: object[]) => {
    // The item is spread last, so the day, paper or classes it names win over the defaults.
    const items = exams.map((it) => ({ ...exam, setting_keamanan: { ...settings, nama_sesi_waktu: slot }, ...it }))
    return (await ask('kurikulum', 'POST', 'cbt/jadwal/bulk-create', { items })).data
  }
  const standing = () =>
    records.find('cbt/jadwal').filter((it) => it.target_kelas_ids.some((id) => ['X', 'Y'].includes(id)))
  const classes = [{ target_kelas_ids: ['X'] }, { target_kelas_ids: ['Y'] }]
  expect(await publish('Sesi 1', classes)).toMatchObject({ created_count: 2 })
  // Only the first session is changed by hand. Where the timetable itself changes, it wins: after
  // X was moved to day 9, publishing day 6 gives X:mtk:6. Publishing only another paper gives
  // X:mtk2:9, so the day set by hand stays. Once X has begun, it keeps both, X:mtk:5.
  records.put('cbt/jadwal', { ...standing()[0]!, ...(byHand as object) })
  // A change that names the classes makes one exam for both; any other is applied to each class in
  // an item of its own.
  const again = 'target_kelas_ids' in change ? [change] : classes.map((one) => ({ ...one, ...change }))
  await publish('Sesi Pagi', again)
  const shown = standing().map(({ target_kelas_ids, bank_soal_id, tanggal_mulai }) =>
    [target_kelas_ids.join(''), bank_soal_id, tanggal_mulai[9]].join(':'),
  )
  expect(shown.sort().join(' ')).toBe(expected)
  // Publishing the same timetable once more must find nothing to do, also where a session has
  // begun or keeps a day set by hand.
  expect(await publish('Sesi Pagi', again)).toMatchObject({ created_count: 0, updated_count: 0 })
})

test.each([
  ['two that were put into one hall stay together', ['X', 'Y'], ['XY'], 'XY:6'],
  ['one that was taken out is not called again', ['XY'], ['X'], 'X:6'],
])('of the classes of a timetable that is published again, %s', async (_, timetable, byHand, expected) => {
  const { ask, records } = openTrial()
  const { setting_keamanan, bank_soal_id } = records.get('cbt/jadwal', 'sesi-3-x-akl-1')!
  const exam = { bank_soal_id, nama_sesi: 'PSAS', durasi_menit: 60, setting_keamanan }
  const publish = async (day: number) => {
    // Each letter is a class: 'XY' makes one exam for two classes, 'X' and 'Y' make two exams.
    const items = timetable.map((classes) => ({ ...exam, ...times(day), target_kelas_ids: classes.split('') }))
    return (await ask('kurikulum', 'POST', 'cbt/jadwal/bulk-create', { items })).data.notices
  }
  const standing = () => records.find('cbt/jadwal').filter(({ tanggal_mulai }) => tanggal_mulai.startsWith('2099'))
  const notices = await publish(5)
  // byHand is matched by position. With ['XY'] against two sessions, the first gets both classes
  // and the second, which has no entry, is removed.
  for (const [n, jadwal] of standing().entries()) {
    if (byHand[n]) records.put('cbt/jadwal', { ...jadwal, target_kelas_ids: byHand[n].split('') })
    else records.remove('cbt/jadwal', jadwal.id)
  }
  // What was rearranged by hand must not add a notice or take one away.
  expect(await publish(6)).toEqual(notices)
  const shown = standing().map((it) => `${it.target_kelas_ids.join('')}:${it.tanggal_mulai[9]}`)
  expect(shown.join(' ')).toBe(expected)
})

test('of two papers in one subject, each stays with its session when the other is replaced', async () => {
  const { ask, records } = openTrial()
  const papers = ['satu', 'dua', 'tiga']
  for (const id of papers) records.put('cbt/bank-soal', { ...records.get('cbt/bank-soal', 'bank-mtk-x')!, id })
  const { setting_keamanan } = records.get('cbt/jadwal', 'sesi-3-x-akl-1')!
  const exam = { target_kelas_ids: ['X'], nama_sesi: 'PSAS', durasi_menit: 60, setting_keamanan }
  const publish = (...banks: string[]) => {
    // The day follows from the position: satu on 5 and dua on 6 at first, then dua on 5 and tiga
    // on 6.
    const items = banks.map((bank_soal_id, n) => ({ ...exam, ...times(5 + n), bank_soal_id }))
    return ask('kurikulum', 'POST', 'cbt/jadwal/bulk-create', { items })
  }
  const standing = () => records.find('cbt/jadwal').filter(({ bank_soal_id }) => papers.includes(bank_soal_id))
  await publish('satu', 'dua')
  const [first, second] = standing()
  await publish('dua', 'tiga')
  // dua keeps its session although its position and day changed, and tiga takes over the one that
  // satu left. Matching by position would have put dua into the first session and tiga into the
  // second.
  expect(standing().map(({ id, bank_soal_id }) => [id, bank_soal_id])).toEqual([
    [first!.id, 'tiga'],
    [second!.id, 'dua'],
  ])
})

test('a class that has begun an exam, and is called to another one at its hour, is told', async () => {
  const { ask, records } = openTrial()
  const { setting_keamanan, bank_soal_id } = records.get('cbt/jadwal', 'sesi-3-x-akl-1')!
  // The second exam has a subject of its own, so it cannot pass for a new paper of the first.
  records.put('cbt/bank-soal', { ...records.get('cbt/bank-soal', bank_soal_id)!, id: 'lain', mapel_id: 'LAIN' })
  const exam = { target_kelas_ids: ['X'], durasi_menit: 60, setting_keamanan, ...times(5) }
  const publish = async (bank_soal_id: string) => {
    // The bank's id is part of the session's name, so the notice can be checked for naming the
    // right session.
    const items = [{ ...exam, bank_soal_id, nama_sesi: `PSAS ${bank_soal_id}` }]
    return (await ask('kurikulum', 'POST', 'cbt/jadwal/bulk-create', { items })).data.notices.join()
  }
  expect(await publish(bank_soal_id)).not.toMatch(/Bersamaan/)
  const [first] = records.find('cbt/jadwal').filter(({ target_kelas_ids }) => target_kelas_ids.includes('X'))
  // Having begun, the first session stays in place, so the second exam at the same hours is a
  // clash and not a replacement.
  records.put('cbt/jadwal', { ...first!, status: 'ACTIVE' })
  expect(await publish('lain')).toMatch(`Bersamaan dengan ujian lain kelasnya: PSAS ${bank_soal_id}.`)
})

test('an event that is deleted lets go of its own question banks alone', async () => {
  const { ask, records } = openTrial()
  const event = records.get('cbt/event', 'event-aktif')!
  records.put('cbt/event', { ...event, id: 'event-batal', is_active: false })
  const banks = records.find('cbt/bank-soal').slice(0, 2)
  // The first bank, with n at 0, goes to the event that stays, the second to the one that is
  // deleted.
  for (const [n, bank] of banks.entries())
    records.put('cbt/bank-soal', { ...bank, event_id: n ? 'event-batal' : event.id })
  expect((await ask('kurikulum', 'DELETE', 'cbt/settings/events/event-batal')).status).toBe(200)
  // Both banks are still there afterwards; the second has only lost its event.
  expect(banks.map(({ id }) => records.get('cbt/bank-soal', id)!.event_id)).toEqual([event.id, null])
})

test('two banks with one title are both taken over into an event, neither twice, and named after it', async () => {
  const { ask, records } = openTrial()
  // Ten times five characters make a code of 50. The prefix PSAS- would make it 55, so it has to
  // be cut: the first 50 are PSAS- and nine times PSAT-, ending in the dash that the first pattern
  // below asks for. The second copy needs its -2 within the same 50.
  const names = { kode_bank: 'PSAT-'.repeat(10), judul: 'PSAT - Matematika' }
  const bank = { ...records.get('cbt/bank-soal', 'bank-lalu')!, ...names }
  for (const id of [bank.id, 'bank-lain']) records.put('cbt/bank-soal', { ...bank, id })
  const take = async (...bank_soal_ids: string[]) =>
    (await ask('guru', 'POST', 'cbt/bank-soal/rollover', { bank_soal_ids, target_event_id: 'event-aktif' })).data
  expect(await take('bank-lalu')).toEqual({ created_count: 1 })
  // bank-lalu was taken over by the request before, so only bank-lain is counted. Title and code
  // are the same for both and cannot be what tells them apart.
  expect(await take('bank-lalu', 'bank-lain')).toEqual({ created_count: 1 })
  const copies = records.find('cbt/bank-soal', { judul: 'PSAS - Matematika' })
  const codes = copies.map(({ kode_bank }) => kode_bank)
  expect(codes).toEqual([expect.stringMatching(/^PSAS-PSAT-.*-$/), expect.stringMatching(/^PSAS-PSAT-.*-2$/)])
  expect(codes.filter(({ length }) => length > 50)).toEqual([]) // the form refuses longer ones
})

test('a paper taken over into another semester goes to whoever teaches there, with their units', async () => {
  const { ask, records } = openTrial()
  const bank = records.get('cbt/bank-soal', 'bank-lalu')!
  const target_semester_id = records.find('academic/semester', { is_active: true })[0]!.id
  const [now] = records.find('kurikulum/guru-mapel', { mapel_id: bank.mapel_id, semester_id: target_semester_id })
  // Both units bear this name but belong to different assignments, so the name is what leads a
  // question from dulu to kini.
  const unit = { nama_unit: 'Aljabar', is_active: true, mapel_id: bank.mapel_id }
  records.put('kurikulum/unit-pengajaran', { ...unit, id: 'dulu', guru_mapel_id: 'dulu' })
  records.put('kurikulum/unit-pengajaran', { ...unit, id: 'kini', guru_mapel_id: now!.id })
  const kontributor = ['guru-bpbk', now!.guru_id as string].map((guru_id) => ({ guru_id, can_edit_soal: true }))
  records.put('cbt/bank-soal', { ...bank, kontributor })
  const [first, second] = records.find('cbt/soal', { bank_soal_id: bank.id })
  records.put('cbt/soal', { ...first!, unit_pengajaran_id: 'dulu' })
  // No unit has this id, so there is no name to go by, and the copied question is left without a
  // unit.
  records.put('cbt/soal', { ...second!, unit_pengajaran_id: 'hilang' })
  const request = { bank_soal_ids: [bank.id], target_event_id: 'event-aktif', target_semester_id }
  await ask('kurikulum', 'POST', 'cbt/bank-soal/rollover', request)
  const [copy] = records.find('cbt/bank-soal', { disalin_dari: bank.id })
  // Only the contributor with an assignment for the subject in the target semester remains;
  // guru-bpbk is dropped.
  expect(copy!.kontributor).toEqual(kontributor.slice(1))
  const copied = records.find('cbt/soal', { bank_soal_id: copy!.id })
  // Questions without a unit vanish in flatMap, so a single entry means that one question has
  // found its unit and the others have none.
  expect(copied.flatMap(({ unit_pengajaran_id }) => unit_pengajaran_id ?? [])).toEqual(['kini'])
})

test('what event and bank are given after publishing holds for the sessions that wait, and for no others', async () => {
  const { ask, records } = openTrial()
  const { id, nama_event, tahun_pelajaran_id } = records.get('cbt/event', 'event-aktif')!
  const save = (changes: object) =>
    ask('kurikulum', 'POST', 'cbt/settings/events', { id, nama_event, tahun_pelajaran_id, ...changes })
  // Read before the first change, to be compared at the end. waiting is a function, because it has
  // to be read anew after each change.
  const running = records.get('cbt/jadwal', 'sesi-2-x-akl-1')
  const waiting = () => records.get('cbt/jadwal', 'sesi-3-x-akl-1')!
  await save({ custom_token: 'SATU' })
  await ask('kurikulum', 'PUT', `cbt/bank-soal/${waiting().bank_soal_id}`, { acak_opsi: false })
  // The event's token and the bank's setting for options both arrive, while the shuffling of
  // questions, which was not changed, stays on.
  expect(waiting()).toMatchObject({
    token_ujian: 'SATU',
    setting_keamanan: { shuffle_questions: true, shuffle_options: false },
  })
  // Nor for a test that uses the bank in another semester, when everybody knows the token.
  const other = records.find('academic/semester').find(({ is_active }) => !is_active)!
  const test = { ...waiting(), nama_sesi: 'Ulangan', semester_id: other.id, setting_keamanan: {}, token_ujian: null }
  // The new session copies the hours and classes of the waiting one, so the guard against overlaps
  // is passed over.
  const { data } = await ask('kurikulum', 'POST', 'cbt/jadwal', { ...test, bypass_overlap_guard: true })
  expect(data.token_ujian).toMatch(/^\d{6}$/)
  // Without the shared token the waiting session must not be left with none, nor keep the old one:
  // it gets six digits.
  await save({ custom_token: null })
  expect(waiting().token_ujian).toMatch(/^\d{6}$/)
  expect(records.get('cbt/jadwal', 'sesi-2-x-akl-1')).toEqual(running)
})

test('a day for which no subject is placed is no exam day', async () => {
  const { ask, records } = openTrial()
  const event = records.get('cbt/event', 'event-aktif')!
  const dates = event.days_config!.map(({ tanggal }) => tanggal)
  const examDates = async (matrix_draft: Record<string, string>) => {
    records.put('cbt/event', { ...event, matrix_draft })
    const { cbt_synced_events: events } = await ask('kurikulum', 'GET', 'kurikulum/periode-kbm')
    return events.find(({ id }: { id: string }) => id === event.id).exam_dates
  }
  // The first part of a key is the day, counted from 1, so 1_1_10 belongs to dates[0] and 3_1_10
  // to dates[2]. Day 2 has a key but an empty value, and drops out.
  expect(await examDates({ '1_1_10': 'MTK', '2_1_10': '', '3_1_10': 'BIN' })).toEqual([dates[0], dates[2]])
  // An empty draft is another matter: nothing has been placed at all, and every configured day
  // counts.
  expect(await examDates({})).toEqual(dates)
})

test.each([
  [5, 3, '1 2 5 3 4 6'],
  [3, 5, '1 2 4 5 3 6'],
  [2, 99, '1 3 4 5 6 2'],
  [4, 4, '1 2 3 4 5 6'],
])('question %i goes to place %i', async (from, to, order) => {
  const { ask, records } = openTrial()
  const bank = 'bank-k-pplg-xi'
  const body = { nomor_urut: to, bobot: 2 }
  expect((await ask('kurikulum', 'PUT', `cbt/soal/${bank}-soal-${from}`, body)).status).toBe(200)
  const questions = questionsOf(records, bank)
  // The id keeps the number the question had at first, so this shows the new order in old numbers.
  // Moving 5 to place 3 pushes 3 and 4 back by one; place 99 is beyond the end and means the last.
  expect(questions.map(({ id }) => id.split('-').at(-1)).join(' ')).toBe(order)
  // The places are numbered anew without gaps or doubles, also when the place asked for was out of
  // range.
  expect(questions.map(({ nomor_urut }) => nomor_urut)).toEqual([1, 2, 3, 4, 5, 6])
})

test('who comes to a class after its exam was not absent there, but where they were then', async () => {
  const { ask, records } = openTrial()
  type Listed = { siswa_id: string; is_newcomer: boolean }
  const listed = async (kelas: string): Promise<Listed[]> =>
    (await ask('kurikulum', 'GET', `cbt/jadwal/sesi-1-${kelas}/peserta`)).data
  const newcomers = async () =>
    (await listed('x-akl-1')).filter((one) => one.is_newcomer).map(({ siswa_id }) => siswa_id)
  expect(await newcomers()).toEqual([])
  // Read before the pupil is moved, because the last check compares the old class's list with it.
  const before = await listed('x-akl-2')
  const sat = records.find('cbt/peserta', { jadwal_ujian_id: 'sesi-1-x-akl-2' }).map(({ siswa_id }) => siswa_id)
  // Somebody on the list without a sitting was absent from their own class's exam. Their absence
  // has to stay there and not be counted in the class they join.
  const { siswa_id: absent } = before.find(({ siswa_id }) => !sat.includes(siswa_id))!
  await ask('kurikulum', 'PUT', `academic/siswa/${absent}`, { kelas_id: 'x-akl-1' })
  expect(await newcomers()).toEqual([absent])
  const names = (list: Listed[]) => list.map(({ siswa_id, is_newcomer }) => [siswa_id, is_newcomer])
  // The pupil who left is still on the old session's list, with the same mark and in the same
  // place as before.
  expect(names(await listed('x-akl-2'))).toEqual(names(before))
})
