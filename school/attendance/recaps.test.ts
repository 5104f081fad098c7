/*
 * Checks that attendance recaps keep the past as it was: who sat in a class, who signs its papers,
 * and what leaves, taps, lesson marks and uploaded sheets do to a day. Each test opens a trial
 * school of its own, acts mostly through ask under a named account, and writes to the records
 * directly where it needs a state that no request has made. Many tests set the clock first and
 * move it on between the steps, so the order of the steps is part of what is tested.
 */
import { writeXlsx } from 'hucre'
import { afterEach, expect, test, vi } from 'vitest'

import { studentsOn } from '../academic/seating.ts'
import { addDays, today } from '../engine/clock.ts'
import { openTrial } from '../engine/trial.ts'
import { headOf } from '../grades/card.ts'
import { matchesOf } from './sheet-import/sheets.ts'

// Several tests move the clock. Without this the set date would last into the next test, where
// today() is expected to be the real one.
afterEach(() => void vi.useRealTimers())

/**
 * The pupil for whom the account siswa speaks, seated in xi-pplg-1; tests that write records for
 * him read them back through that account.
 */
const me = 'siswa-0642'
const leaves = 'kurikulum/wali-kelas/permohonan-izin'

test("approved leave shows in every view of a student's month, and students read only themselves", async () => {
  const { ask } = openTrial()
  const { data: leave } = await ask('siswa', 'POST', leaves, {
    jenis: 'IZIN',
    tanggalMulai: today(),
    tanggalSelesai: today(),
    alasan: 'Acara',
  })
  // An ordinary teacher is turned away first, so the leave can only take effect by the class
  // teacher's approval in the next step.
  expect((await ask('guru', 'PATCH', `${leaves}/${leave.id}/status`, { status: 'DISETUJUI' })).status).toBe(403)
  await ask('walikelas', 'PATCH', `${leaves}/${leave.id}/status`, { status: 'DISETUJUI' })

  const row = (await ask('walikelas', 'GET', 'attendance/rekap/kelas/xi-pplg-1/bulanan')).data.find(
    ({ siswa_id }: { siswa_id: string }) => siswa_id === me,
  )
  // The class teacher's row serves as the measure: the pupil's own figures and the leaderboard
  // must agree with it.
  const { HADIR, IZIN, total_poin } = row
  // The map's keys are day numbers without a leading zero, so the 07 cut from 2026-10-07 has to
  // become 7.
  expect(row.dailyMap[Number(today().slice(8))]).toBe('I')
  expect((await ask('siswa', 'GET', 'attendance/me/stats')).data).toMatchObject({ HADIR, IZIN, total_poin })
  expect((await ask('siswa', 'GET', 'attendance/leaderboard/siswa')).data).toContainEqual(
    expect.objectContaining({ is_me: true, total_poin }),
  )
  // Asking for another pupil is not refused: the answer is simply about the one who asks,
  // recognised by his NIS.
  expect((await ask('siswa', 'GET', 'attendance/rekap/siswa/siswa-0001/tracking')).data.siswa.nis).toBe(row.nis)
})

test('a recap lists who sat in the class then, with the days of that time', async () => {
  vi.setSystemTime('2026-10-27T05:00:00Z')
  const { ask, records } = openTrial()
  const recap = async (kelas: string, month = today().slice(0, 7)) => {
    const { data } = await ask('kesiswaan', 'GET', `attendance/rekap/kelas/${kelas}/bulanan?bulan=${month}`)
    return new Map<string, object>(
      data.map((row: { siswa_id: string; dailyMap: object }) => [row.siswa_id, row.dailyMap]),
    )
  }
  const before = await recap('x-akl-1')
  // Takes the first four pupils of the class, one for each way of leaving or joining that follows.
  const [moved = '', left = '', fresh = '', ill = ''] = before.keys()
  await ask('tu', 'PUT', `academic/siswa/${ill}`, { catatan: 'Cuti sakit', status: 'TIDAK_AKTIF' })
  await ask('tu', 'PUT', `academic/siswa/${moved}`, { kelas_id: 'x-akl-2' })
  await ask('tu', 'POST', 'academic/siswa/bulk-status', { ids: [left], status: 'MUTASI', tanggal: today() })
  // Written straight to the records: an entry date 30 days ahead, 26 November, means that he was
  // not yet in the class in October.
  records.put('academic/siswa', { ...records.get('academic/siswa', fresh)!, tanggal_masuk: addDays(today(), 30) })
  const [after, other] = [await recap('x-akl-1'), await recap('x-akl-2')]
  expect([after.has(left), after.has(fresh), after.has(ill)]).toEqual([true, false, true])
  // The two recaps share out the month of the pupil who moved. Put together they give back his old
  // row, so no day is lost or altered, and the new class holds one day at most, the day of the
  // move.
  expect({ ...after.get(moved), ...other.get(moved) }).toEqual(before.get(moved))
  expect(Object.keys(other.get(moved)!).length).toBeLessThan(2)
  const { data: followed } = await ask('kesiswaan', 'GET', `attendance/rekap/siswa/${moved}/tracking?bulan=2026-09`)
  expect(followed.siswa.kelas).toBe('X AKL 1')

  // Whoever comes back into another class was in this one until then, also where the letter is written later.
  vi.setSystemTime('2026-11-16T05:00:00Z')
  const letter = { siswa_id: left, nama_siswa: 'Ani', sekolah_asal: 'SMK 9', kelas_tujuan: 'X AKL 2', nomor_surat: '1' }
  await ask('tu', 'POST', 'correspondence/mutasi/issue-masuk', { ...letter, tanggal_masuk: '2026-11-13' })
  expect((await recap('x-akl-1', '2026-10')).get(left)).toEqual(after.get(left))
  // The letter is entered on the 16th for the 13th, and the earlier date counts. That is a Friday,
  // and the weekend between gives no days, which leaves 13 and 16.
  expect(Object.keys((await recap('x-akl-2')).get(left)!)).toEqual(['13', '16'])
  // Whoever was set aside for a while has missed nothing meanwhile.
  await ask('tu', 'PUT', `academic/siswa/${ill}`, { status: 'AKTIF' })
  expect((await recap('x-akl-1', '2026-10')).get(ill)).toEqual(after.get(ill))
  // November begins for him on the 16th, when he is active again; the days between are absent
  // rather than counted as missed.
  expect(Object.keys((await recap('x-akl-1')).get(ill)!)).toEqual(['16'])
  // Asks the seating itself, beneath the recaps: both sat there on 26 October and neither on 9
  // November, between leaving and returning.
  const sat = (date: string) => studentsOn(records, 'x-akl-1', date).map(({ id }) => id)
  expect(sat('2026-10-26')).toEqual(expect.arrayContaining([left, ill]))
  expect(sat('2026-11-09').filter((id) => [left, ill].includes(id))).toEqual([])
})

test('December keeps its pupils where the next semester is put to work before its end', async () => {
  vi.setSystemTime('2026-12-11T05:00:00Z')
  const { ask } = openTrial()
  const listed = async () => {
    const { data } = await ask('kesiswaan', 'GET', 'attendance/rekap/kelas/x-akl-1/bulanan?bulan=2026-12')
    return data.map(({ siswa_id }: { siswa_id: string }) => siswa_id)
  }
  const before = await listed()
  // One pupil leaves before the new semester starts and another moves after it, and neither may
  // change December's list.
  await ask('tu', 'POST', 'academic/siswa/bulk-status', { ids: [before[0]], status: 'MUTASI', tanggal: today() })
  vi.setSystemTime('2026-12-21T05:00:00Z')
  const next = { nama_semester: 'Genap', tahun_pelajaran_id: 'tp-2026', is_active: true }
  await ask('admin', 'POST', 'academic/semester', next)
  await ask('tu', 'PUT', `academic/siswa/${before[1]}`, { kelas_id: 'x-akl-2' })
  vi.setSystemTime('2027-01-11T05:00:00Z')
  expect(await listed()).toEqual(before)
})

test('who takes a class over in January signs none of the papers of December', async () => {
  vi.setSystemTime('2027-01-11T02:00:00Z')
  const { ask, records } = openTrial()
  const unit = 'academic/struktur-organisasi/walikelas-xi-pplg-1/guru'
  const nameOf = (id: string) => records.get('academic/guru', id)?.nama_guru
  const kelas = records.get('academic/kelas', 'xi-pplg-1')!
  const ofReport = (id: string) => headOf(records, kelas, records.get('academic/semester', id)!).wali_kelas?.nama
  await ask('kurikulum', 'DELETE', `${unit}/guru-walikelas`)
  // Nobody follows for a few days.
  expect(ofReport('tp-2026-ganjil')).toBe(nameOf('guru-walikelas'))
  await ask('kurikulum', 'POST', unit, { guru_id: 'guru-guru', is_leader: true })
  const signer = async (month: string) =>
    (await ask('kesiswaan', 'GET', `attendance/rekap/kelas/xi-pplg-1/bulanan?bulan=${month}`)).wali_kelas.nama_guru
  // Both papers are asked for on the same day in January; the month they are about decides the
  // name, not the day of asking.
  expect([await signer('2026-12'), await signer('2027-01')]).toEqual([nameOf('guru-walikelas'), nameOf('guru-guru')])
  expect(['tp-2026-ganjil', 'tp-2026-genap'].map(ofReport)).toEqual([nameOf('guru-walikelas'), nameOf('guru-guru')])
})

test('who comes back in January signs none of the papers of who stood in until then', async () => {
  vi.setSystemTime('2026-10-05T02:00:00Z')
  const { ask, records } = openTrial()
  const appoint = (guru_id: string) =>
    ask('kurikulum', 'POST', 'kurikulum/wali-kelas/struktur/assign', { guru_id, kelas_id: 'xi-pplg-1' })
  await appoint('guru-guru')
  vi.setSystemTime('2027-01-11T02:00:00Z')
  const { data } = await ask('admin', 'POST', 'academic/semester', {
    nama_semester: 'Genap',
    tahun_pelajaran_id: 'tp-2026',
  })
  // Makes the new semester the current one before the old class teacher returns, so that his
  // return falls into it.
  await ask('admin', 'PUT', `academic/semester/${data.id}/activate`)
  // A new title does not make him somebody who has just come.
  const titled = { guru_id: 'guru-guru', custom_title: 'Wali Kelas Pengganti', start_date: '2027-01-11' }
  await ask('kurikulum', 'POST', 'academic/struktur-organisasi/walikelas-xi-pplg-1/guru', titled)
  await appoint('guru-walikelas')
  const signers = ['tp-2026-ganjil', data.id].map(
    (id) =>
      headOf(records, records.get('academic/kelas', 'xi-pplg-1')!, records.get('academic/semester', id)!).wali_kelas
        ?.nama,
  )
  expect(signers).toEqual(['guru-guru', 'guru-walikelas'].map((id) => records.get('academic/guru', id)?.nama_guru))
})

test("who is named in the chart of a year that is over signs that year's papers", async () => {
  vi.setSystemTime('2026-12-29T02:00:00Z')
  const { ask, records } = openTrial()
  // The start date lies after the year tp-2025 has ended, so it cannot decide who signs; being
  // named in that year's chart must be enough.
  const post = { kelas_id: 'xi-pplg-1', tahun_pelajaran_id: 'tp-2025', is_leader: true, start_date: '2026-12-29' }
  await ask('kurikulum', 'POST', 'kurikulum/wali-kelas/struktur/assign', { ...post, guru_id: 'guru-001' })
  const unit = 'academic/struktur-organisasi/walikelas-xi-pplg-1/guru'
  await ask('kurikulum', 'POST', unit, { ...post, guru_id: 'guru-guru' })
  const head = headOf(
    records,
    records.get('academic/kelas', 'xi-pplg-1')!,
    records.get('academic/semester', 'tp-2025-genap')!,
  )
  expect(head.wali_kelas?.nama).toBe(records.get('academic/guru', 'guru-guru')?.nama_guru)
})

test('a letter that is approved later does not undo a day at school', async () => {
  vi.setSystemTime('2026-10-27T05:00:00Z')
  const { ask, records } = openTrial()
  const [date, decided] = [addDays(today(), -7), new Date().toISOString()]
  const tap = { tanggal: date, arah: 'GERBANG_DATANG', device_id: '', status: 'HADIR', orang_id: me } as const
  records.put('attendance/gerbang', { ...tap, id: 'tap', waktu: `${date}T06:40:00+07:00` })
  // Rewrites one leave for the day with the given type, approved a week after that day, and
  // returns what the pupil then sees.
  const day = async (tipe_izin: string) => {
    const days = { tanggal_mulai: date, tanggal_selesai: date, decided_at: decided }
    records.put(leaves, { ...records.find(leaves)[0]!, ...days, siswa_id: me, tipe_izin, status: 'DISETUJUI' })
    return (await ask('siswa', 'GET', `attendance/me?tanggal=${date}`)).data.status
  }
  // He tapped at 06:40. A SAKIT letter approved afterwards leaves HADIR standing, while a
  // DISPENSASI turns the day into DISPEN.
  expect([await day('SAKIT'), await day('DISPENSASI')]).toEqual(['HADIR', 'DISPEN'])
})

test('a backfill writes only for its own class, and the guard locks the staging', async () => {
  const { ask, upload, records } = openTrial()
  const date = addDays(today(), -3)
  const fill = (studentId: string) =>
    ask('walikelas', 'POST', 'attendance/backfill/execute', {
      kelasId: 'xi-pplg-1',
      dateList: [date],
      students: [{ studentId, statusMap: { [date]: 'DISPEN' } }],
    })
  // siswa-0001 is not of this class, which gives 422; the same request for a pupil of the class
  // goes through.
  expect([(await fill('siswa-0001')).status, (await fill(me)).status]).toEqual([422, 200])
  expect((await ask('siswa', 'GET', `attendance/me?tanggal=${date}`)).data.status).toBe('DISPEN')
  expect((await upload('walikelas', 'attendance/backfill/preview', [['Nama']])).status).toBe(422)

  const guard = (who: string) => ask(who, 'PUT', 'attendance/staging/guard-status', { enabled: false })
  expect([(await guard('kesiswaan')).status, (await guard('admin')).status]).toEqual([403, 200])
  const [ready] = records.find('attendance/staging', { status: 'READY' })
  // With the guard switched off by the admin, even an entry that is READY cannot be synced and
  // gives 409.
  expect((await ask('kesiswaan', 'POST', `attendance/staging/${ready!.id}/sync`)).status).toBe(409)
})

test('a sheet of a year that is over means those who sat in the class then', () => {
  vi.setSystemTime('2026-10-27T05:00:00Z')
  const { records } = openTrial()
  const row = { no: 1, nama: '', nis: String(records.get('academic/siswa', me)!.nis), nisn: '', marks: {} }
  const sheet = { ...records.find('attendance/staging')[0]!, kelas_id: 'x-pplg-1', rows: [row] }
  const matched = (tahun_pelajaran_id: string) => matchesOf(records, { ...sheet, tahun_pelajaran_id }).size
  // He is in xi-pplg-1 now and sat in x-pplg-1 a year before: the same sheet finds him for tp-2025
  // and nobody for tp-2026.
  expect(['tp-2025', 'tp-2026'].map(matched)).toEqual([1, 0])
})

test('a teacher of the whole school, and whoever has lessons from a colleague, reads the recap of those classes', async () => {
  const { ask, records } = openTrial()
  const [lesson] = records.find('kurikulum/jadwal-kbm', { kelas_id: 'xi-akl-1' })
  const read = async (mapel_id: string) =>
    (await ask('guru', 'GET', `attendance/rekap/kelas/xi-akl-1/mapel/${mapel_id}`)).status
  // Both are closed at first, so the two changes that follow are what opens them: a subject given
  // to the teacher, and a lesson of the colleague that he carries out.
  expect([await read('BK'), await read(lesson!.mapel_id!)]).toEqual([403, 403])
  await ask('kurikulum', 'POST', 'kurikulum/guru-mapel', { guru_id: 'guru-guru', mapel_id: 'BK' })
  records.put('kurikulum/jadwal-kbm', { ...lesson!, guru_pelaksana_id: 'guru-guru' })
  expect([await read('BK'), await read(lesson!.mapel_id!)]).toEqual([200, 200])
})

test('a school that goes over to taps at the gate keeps what its lessons have recorded, and will record', async () => {
  vi.setSystemTime('2026-10-05T02:00:00Z')
  const { ask, records } = openTrial()
  // A pupil who enters today has no earlier days, so the single mark below is the whole of his
  // recap and SAKIT must be exactly 1.
  const pupil = { nama_siswa: 'Ani', nis: '99001', kelas_id: 'xi-pplg-1', jenis_kelamin: 'P', tanggal_masuk: today() }
  const { data: siswa } = await ask('tu', 'POST', 'academic/siswa', pupil)
  const { kelas_id, mapel_id, guru_id } = records.find('kurikulum/jadwal-kbm', { kelas_id: 'xi-pplg-1' })[0]!
  records.put('attendance/sesi-absensi', { id: 'sesi', tanggal: today(), kelas_id, mapel_id, guru_id, is_new: true })
  records.put('attendance/absen-siswa', { id: 'tanda', sesi_id: 'sesi', siswa_id: siswa.id, status: 'SAKIT' })
  expect((await ask('superadmin@kelvora.test', 'PUT', 'tenants/cakrawala', { absensi_mode: 'SIMPLE' })).status).toBe(
    200,
  )
  for (const recap of ['bulanan', `mapel/${mapel_id}`]) {
    const { data } = await ask('kesiswaan', 'GET', `attendance/rekap/kelas/xi-pplg-1/${recap}`)
    expect(data.find((row: { siswa_id: string }) => row.siswa_id === siswa.id)).toMatchObject({ SAKIT: 1 })
  }
})

test("what is entered for a day reaches the teacher's month", async () => {
  const { ask, records } = openTrial()
  const enter = (orang_id: string, status: string) => {
    const tap = {
      tanggal: today(),
      arah: 'GERBANG_DATANG',
      waktu: new Date().toISOString(),
      device_id: 'MANUAL',
    } as const
    records.put('attendance/gerbang', { ...tap, id: `tap-${orang_id}-${today()}`, orang_id, status })
  }
  enter('guru-guru', 'SAKIT')
  // Compares two views with each other, not with fixed numbers, because the rest of the month
  // depends on the day on which the test runs.
  const { HADIR, SAKIT } = (await ask('guru', 'GET', 'attendance/me/stats')).data
  expect((await ask('guru', 'GET', 'attendance/rekap/guru/me/bulanan')).data.statistik).toMatchObject({ HADIR, SAKIT })
})

/**
 * Packs the rows into a real workbook and a form, as a browser would upload it, so the tests go
 * through the reading of the file as well.
 */
async function filled(rows: string[][]) {
  const form = new FormData()
  form.append('kelasId', 'xi-pplg-1')
  form.append('file', new File([new Uint8Array(await writeXlsx({ sheets: [{ name: 'Presensi', rows }] }))], 'a.xlsx'))
  return form
}

test('a workbook takes back an approved leave, as its preview says', async () => {
  const { ask, records } = openTrial()
  const [leave] = records.find(leaves, { status: 'DISETUJUI' })
  const { nis, nama_siswa } = records.get('academic/siswa', leave!.siswa_id)!
  const date = leave!.tanggal_mulai
  // First the code that tells which class the sheet is for, then the headings with dates from the
  // fourth column on, then a row for each pupil.
  const rows = [
    ['Kode format (jangan diubah)', 'xi-pplg-1|||'],
    ['No', 'NIS', 'Nama Siswa', date],
    ['1', nis!, nama_siswa, 'A'],
  ]
  const { data } = await ask('walikelas', 'POST', 'attendance/backfill/preview', await filled(rows))
  expect(data.students[0].changes).toMatchObject([{ from: 'DISPEN', to: 'ALPA' }])
  // The preview's answer goes back unchanged as the order to execute, so what was shown is what
  // gets written.
  await ask('walikelas', 'POST', 'attendance/backfill/execute', { kelasId: 'xi-pplg-1', ...data })
  const recap = await ask('walikelas', 'GET', `attendance/rekap/siswa/${leave!.siswa_id}/harian?tanggal=${date}`)
  expect(recap.data.status).toBe('ALPA')
})

test('a drill’s roll is entered whole, also for those who were at the morning’s reading', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-09-01T07:00:00+07:00') })
  const { ask, records } = openTrial()
  const own = { waktu_mulai: '15:45', target_semua_kelas: true }
  // Set three weeks before the sheet is entered, so that the drill's time already holds on the
  // 17th.
  await ask('kesiswaan', 'PUT', 'kesiswaan/jadwal-kegiatan/ketarunaan', own)
  vi.setSystemTime(new Date('2026-09-22T07:00:00+07:00'))
  const pupils = records.find('academic/siswa', { kelas_id: 'xi-pplg-1', status: 'AKTIF' })
  const rows = [
    ['Kode format (jangan diubah)', 'xi-pplg-1||KETARUNAAN|'],
    ['No', 'NIS', 'Nama Siswa', '2026-09-17'],
    ...pupils.map(({ nis, nama_siswa }) => ['', nis!, nama_siswa, 'H']),
  ]
  const { data } = await ask('kesiswaan', 'POST', 'attendance/backfill/preview', await filled(rows))
  await ask('kesiswaan', 'POST', 'attendance/backfill/execute', { kelasId: 'xi-pplg-1', ...data })
  const { trend } = (await ask('kesiswaan', 'GET', 'attendance/unified-kegiatan/stats?mode_agenda=SEMUA_SIKLUS')).data
  // Each active pupil has an H in the sheet; one who was left out would bring the share below 100.
  expect(trend.at(-1)).toMatchObject({ tanggal: '2026-09-17', persen_hadir_siswa: 100 })
})

test('a row without NIS means neither of two classmates of one name', async () => {
  const { ask, records } = openTrial()
  const names = records.find('academic/siswa', { kelas_id: 'xi-pplg-1', status: 'AKTIF' }).map((one) => one.nama_siswa)
  // A name whose first place in the list is not its own place occurs at least twice; alone is one
  // whose first and last place are the same.
  const shared = names.find((name, place) => names.indexOf(name) !== place)!
  const alone = names.find((name) => names.indexOf(name) === names.lastIndexOf(name))!
  const rows = [
    ['Kode format (jangan diubah)', 'xi-pplg-1|||'],
    ['No', 'NIS', 'Nama Siswa', today()],
    ['1', '', shared, 'A'],
    ['2', '', alone, 'A'],
  ]
  const { data } = await ask('walikelas', 'POST', 'attendance/backfill/preview', await filled(rows))
  // The doubtful row stays in the preview without an id, and a warning asks for the NIS; the other
  // row is matched by its name.
  expect(data.students.map(({ studentId }: { studentId: string }) => !!studentId)).toEqual([false, true])
  expect(data.warnings[0]).toContain('Isi kolom NIS')

  // Where the other one's row has his number, it is clear.
  const { nis } = records.find('academic/siswa', { kelas_id: 'xi-pplg-1', status: 'AKTIF', nama_siswa: shared })[0]!
  // Keeps the row without a number and adds one with the NIS of a namesake, which leaves only the
  // other for the first row.
  const clear = await filled([...rows.slice(0, 3), ['2', nis!, shared, 'A']])
  const { students } = (await ask('walikelas', 'POST', 'attendance/backfill/preview', clear)).data
  // A missing id would count as nobody, so two different values alone do not prove that both were
  // found; the next check does.
  expect(new Set(students.map(({ studentId }: { studentId: string }) => studentId || 'nobody')).size).toBe(2)
  expect(students.every(({ studentId }: { studentId: string }) => studentId)).toBe(true)
})

test("an intern's tracking shows the days at the partner's, and no drill that his whole class is entered for", async () => {
  const { ask, records } = openTrial()
  const { siswa_id, mitra_id } = records.get('hubin/penempatan', 'pkl-1')!
  const { tanggal } = records.find('hubin/absensi', { siswa_pkl_id: 'pkl-1', status: 'HADIR' })[0]!
  const plan = { dates: [tanggal.slice(0, 10)], kelas_ids: [records.get('academic/siswa', siswa_id)!.kelas_id] }
  const drill = { ...plan, jenis_kegiatan_mode: 'KETARUNAAN', exceptions: [] }
  expect((await ask('kesiswaan', 'POST', 'attendance/staging/manual-backfill', drill)).message).toMatch(/sedang PKL/)
  const { data } = await ask(
    'petugas',
    'GET',
    `attendance/rekap/siswa/${siswa_id}/tracking?bulan=${tanggal.slice(0, 7)}`,
  )
  const day = data.details.find(({ id }: { id: string }) => id === tanggal.slice(0, 10))
  expect(day.channels.pkl).toEqual({ status: 'HADIR', mitra: records.get('hubin/mitra', mitra_id)!.nama })
  expect(data.channel_summary.pkl.hadir).toBeGreaterThan(0)
  expect(data.channel_summary.pembiasaan.hadir).toBe(0)
})

test('an activity that gets new dates for the next term keeps its past', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-01-05T05:00:00+07:00') })
  const { ask } = openTrial()
  const before = async () =>
    (await ask('siswa', 'GET', 'attendance/rekap/siswa/me/tracking?bulan=2026-11')).data.channel_summary.pembiasaan
  const then = await before()
  // Makes sure that there is something to keep; with zero on both sides the comparison at the end
  // would prove nothing.
  expect(then.hadir).toBeGreaterThan(0)
  await ask('kesiswaan', 'PUT', 'kesiswaan/jadwal-kegiatan/tadarus', { berlaku_mulai: '2027-01-04' })
  expect(await before()).toEqual(then)
})

test('a school that gives up its Saturdays keeps what they were', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-10-06T05:00:00+07:00') })
  const { ask, records } = openTrial()
  const days = ['SENIN', 'SELASA', 'RABU', 'KAMIS', 'JUMAT']
  // Saturday becomes a school day first, because the leave that follows is for 10 October 2026, a
  // Saturday.
  await ask('admin', 'PUT', 'tenants/cakrawala', { hari_sekolah: [...days, 'SABTU'] })
  const dates = { tanggalMulai: '2026-10-10', tanggalSelesai: '2026-10-10' }
  const { data: leave } = await ask('siswa', 'POST', leaves, { jenis: 'SAKIT', ...dates, alasan: 'Demam' })
  await ask('walikelas', 'PATCH', `${leaves}/${leave.id}/status`, { status: 'DISETUJUI' })

  // An earlier change of the lesson hours, kept when nobody kept the weekdays.
  records.put('kurikulum/jam-kbm/lama', { id: '2026-11-02', hours: null })

  vi.setSystemTime(new Date('2027-01-06T05:00:00+07:00'))
  const october = async () => (await ask('siswa', 'GET', 'attendance/me/stats?bulan=2026-10')).data
  const before = await october()
  // The Saturday must be among October's days before the change; otherwise its absence afterwards
  // would go unnoticed.
  expect(before.detail).toContainEqual(expect.objectContaining({ tanggal: '2026-10-10', status: 'SAKIT' }))
  await ask('admin', 'PUT', 'tenants/cakrawala', { hari_sekolah: days })
  expect(await october()).toEqual(before)
})
