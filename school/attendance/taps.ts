/*
 * Records who passes the school gate and answers who has come, who has left and who is still
 * awaited. A tap, a bypass, a mark by hand or an entry in the gate's log ends in one row per
 * person, day and direction, which is also announced and passed on to the parents. On a day
 * without school a tap goes to the gate's log instead, and the bypass and the mark are refused.
 * The lists and statistics are read from the same rows, narrowed to the students whom the reader
 * may see. The seeded rows cover the whole of today, so code that reads them has to ask which have
 * already happened.
 */
import { tellParents } from '../communication/whatsapp/outbox.ts'
import { insiders, own, signedIn, staff } from '../engine/access.ts'
import { action, forbidden, Refusal, text, type Call, type CallWith, type Family } from '../engine/action.ts'
import { is, required, texts } from '../engine/body.ts'
import { clockIn, momentOf, today, toMinutes, toTime } from '../engine/clock.ts'
import { embedded, paged } from '../engine/resource.ts'
import type { Records, Row, Seed } from '../engine/store.ts'
import { internsOn } from '../internship/days.ts'
import { notifyParents, tapNotice } from '../portal/parentNotices.ts'
import { lessonsOn } from '../seed/bells.ts'
import { leavingOf, presenceOf } from '../seed/history.ts'
import { dutyStaff } from '../student-affairs/aboutStudents.ts'
import { activeStaff } from '../teachers/active.ts'
import { dayOf, type School } from './days.ts'
import { gateDayOf, whose } from './gateDay.ts'
import { hasHappened, passagesOf } from './passages.ts'
import { closedDays, workingDays } from './schoolDays.ts'

/**
 * Serves both as the name of the table and as the beginning of the routes.
 */
const taps = 'attendance/gerbang'
type Tap = Row<typeof taps>

/** The day's duty teachers stand at the gate, too. */
export const gatekeepers = ['attendance.gate.scan', 'attendance.gate.tap.entry', ...dutyStaff]
/** Who came when concerns those who keep the gate or the attendance. */
const watchers = [...gatekeepers, 'attendance.reports.view']
/** Those who look after the students who have not come. */
const markers = ['attendance.sessions.update.attendance', own.officerClass()]

/** Whom a code lets through the gate. */
function holderOf(records: Records, code: unknown) {
  // The code may be a person's id or the number of a card, as tap passes on either.
  const { siswa, guru } = whose(records, text(code).trim())
  const person = siswa ?? guru
  if (!person) throw new Refusal(404, 'Kartu tidak dikenal.')
  const nama = text(siswa?.nama_siswa ?? guru?.nama_guru)
  // Only the beginning of the status is compared, so a longer status that starts with AKTIF passes
  // as well. Teachers are not checked here.
  if (siswa && !siswa.status.startsWith('AKTIF')) throw new Refusal(422, `${nama} bukan siswa aktif.`)
  const kelas = records.get('academic/kelas', siswa?.kelas_id)?.nama_kelas ?? null
  return { siswa, guru, id: person.id, nama, kelas, foto: person.foto ?? null }
}

type Holder = ReturnType<typeof holderOf>
type Passage = Pick<Tap, 'arah' | 'status'> & Partial<Tap>

/** One arrival and one departure a day. Whoever was noted as absent and comes after all is present. */
function store(call: Call, { id, nama, siswa }: Holder, passage: Passage) {
  const { tanggal, zone } = gateDayOf(call)
  // Person, day and direction together identify a passage, so an arrival never stands in the way
  // of a departure.
  const [before] = call.records.find(taps, { orang_id: id, tanggal, arah: passage.arah })
  // A seeded row may lie later today. Until its time has come it counts as unknown and may be
  // overwritten.
  const isKnown = !!before && hasHappened(before)
  // A passage with a time is final, whoever tries again. The time is cut out of the local
  // timestamp and written with a point, such as 07.05.
  if (isKnown && before.waktu)
    throw new Refusal(409, `${nama} sudah tercatat pada ${clockIn(zone, before.waktu).slice(11).replace(':', '.')}.`)
  // A row without a time is an absence noted by hand. It blocks another mark by hand, while a tap
  // goes on and replaces it.
  if (isKnown && passage.is_manual) throw new Refusal(409, `${nama} sudah tercatat hari ini.`)
  // The id of an earlier row is kept, so that put replaces it and the day does not get a second
  // arrival. The passage is spread last: its waktu of null must win over the current time when an
  // absence is noted. Nothing else of the old row survives, its note included.
  const row: Tap = {
    id: before?.id ?? crypto.randomUUID(),
    orang_id: id,
    ...(siswa && { siswa_id: id, kelas_id: siswa.kelas_id }),
    tanggal,
    waktu: new Date().toISOString(),
    device_id: '',
    ...passage,
  }
  // Who recorded the passage is stored, but is left out of the returned row and of the
  // announcement.
  call.records.put(taps, { ...row, petugas_id: call.user.id })
  // An absence has no time to put into the template, so it sends no such message. The notice below
  // goes out in both cases.
  if (siswa && row.waktu)
    tellParents(call.records, siswa, row.arah === 'GERBANG_PULANG' ? 'template_absen_pulang' : 'template_absen_masuk', {
      waktu: clockIn(zone, row.waktu).slice(11),
    })
  if (siswa) notifyParents(call, siswa.id, tapNotice(siswa.nama_siswa, row, zone))
  // The note may hold the reason of an absence, so it is taken out before the row is announced.
  const { catatan: _, ...news } = row
  for (const event of ['gerbang_tap_update', 'attendance_update']) call.announce(event, news, [...watchers, ...markers])
  return row
}

/** On a day without school a passage is no attendance: it only stands in the gate's log. */
function audit(call: Call, { id, nama, kelas, siswa }: Holder, { arah, rfid }: CallWith<typeof card>['body']) {
  const { tanggal, holiday } = gateDayOf(call)
  // Each tap adds a new entry here, without a check for an earlier one. A tap that names no
  // direction counts as coming in.
  const row: Row<'attendance/gerbang/log'> = {
    id: crypto.randomUUID(),
    tanggal,
    waktu_akses: new Date().toISOString(),
    arah: arah === 'GERBANG_PULANG' ? 'KELUAR' : 'MASUK',
    ...(siswa ? { tipe_orang: 'SISWA', siswa_id: id } : { tipe_orang: 'GURU', guru_id: id }),
    nama_snapshot: nama,
    kelas_snapshot: kelas,
    alasan_non_sekolah: holiday,
    metode_verifikasi: rfid ? 'RFID' : 'MANUAL',
  }
  call.records.put('attendance/gerbang/log', row)
  // Only the id is announced, not the name or the class.
  call.announce('buku_tamu_update', { id: row.id })
  return { id: row.id, arah: row.arah, status: 'HADIR' }
}

const card = { ...texts('rfid', 'siswa_id', 'device_id'), arah: is.oneOf('GERBANG_DATANG', 'GERBANG_PULANG') }

function tap(call: CallWith<typeof card>) {
  const { records, body } = call
  // An empty siswa_id must fall through to the card's number, hence || and not ??.
  const holder = holderOf(records, body.siswa_id || body.rfid)
  const { id, nama, foto, siswa, guru } = holder
  const { isLate, holiday } = gateDayOf(call)
  const arah = body.arah ?? 'GERBANG_DATANG'
  // Only an arrival on a school day can be late. Students are measured by the shift of their
  // class, staff by their own rule.
  const is_terlambat = !holiday && arah === 'GERBANG_DATANG' && isLate({ isStaff: !siswa, kelas_id: siswa?.kelas_id })
  const status = is_terlambat ? 'TERLAMBAT' : 'HADIR'
  // The two paths name directions differently: audit answers MASUK or KELUAR, store keeps
  // GERBANG_DATANG or GERBANG_PULANG. The answer below takes over whichever it gets.
  const row = holiday
    ? audit(call, holder, body)
    : store(call, holder, { arah, status, device_id: body.device_id ?? '' })
  const face = { id, nama, foto, status }
  return {
    data: {
      ...row,
      is_terlambat,
      ...(siswa
        ? { siswa_id: id, siswa_info: { ...face, nis: siswa.nis, nama_kelas: holder.kelas } }
        : { guru_info: { ...face, nip: guru?.nip, jenis_ptk: guru?.jenis_ptk } }),
    },
    is_security_audit: !!holiday,
    message: is_terlambat ? `${nama} terlambat.` : `${nama} berhasil tercatat.`,
  }
}

/** Whom the gate writes into its log by name, since he has no card with him, has come to school. */
export function arriveWithoutCard(call: Call, code: unknown) {
  // Cases that a tap would refuse end here in a silent return, so an entry for an unknown person,
  // an inactive student or a holiday raises no error.
  const { siswa, guru } = whose(call.records, text(code))
  const { tanggal, holiday, isLate } = gateDayOf(call)
  // An absence noted by hand has no time and does not count as known, so store can still turn it
  // into an arrival.
  const isKnown = ({ arah, waktu }: Tap) => arah === 'GERBANG_DATANG' && waktu
  const orang_id = (siswa ?? guru)?.id
  if (!orang_id || holiday || (siswa && !siswa.status.startsWith('AKTIF'))) return
  // Without this a second entry for somebody already present would run into the 409 of store.
  if (passagesOf(call.records, { orang_id, tanggal }).some(isKnown)) return
  const status = isLate({ isStaff: !siswa, kelas_id: siswa?.kelas_id }) ? 'TERLAMBAT' : 'HADIR'
  store(call, holderOf(call.records, orang_id), { arah: 'GERBANG_DATANG', status })
}

function needGateDay(call: Call) {
  if (gateDayOf(call).holiday) throw new Refusal(404, 'Tidak ada sesi gerbang aktif hari ini.')
}

/** The active students whom the query and the reader's rights leave, but for interns, and what the gate knows of them. */
export function studentsAtGate(call: Call) {
  const { records, query } = call
  const tanggal = query.tanggal || gateDayOf(call).tanggal
  const interns = internsOn(records, tanggal)
  // Interns are taken out because they are expected at their workplace that day and would
  // otherwise be missed at the gate.
  const students = call
    .onlyAllowed(
      records.find('academic/siswa', { ...(query.kelas_id && { kelas_id: query.kelas_id }), status: 'AKTIF' }),
    )
    .filter(({ id }) => !interns.has(id))
  // Narrows the passages to these students, which also drops the rows of staff.
  const ids = new Set(students.map(({ id }) => id))
  const passages = passagesOf(records, { tanggal }).filter(({ orang_id }) => ids.has(orang_id))
  // Holds absences noted by hand as well as real arrivals. Both end the waiting, so seen is built
  // from it, while arrivals below keeps the rows with a time. The pending list is a function
  // because it works out the day of each unseen student, which the statistics do not need.
  const recorded = passages.filter(({ arah }) => arah === 'GERBANG_DATANG')
  const seen = new Set(recorded.map(({ orang_id }) => orang_id))
  return {
    students,
    /** Those of whom nobody has heard today: a letter, or a lesson's roll, speaks for its student. */
    pending: () => students.filter(({ id }) => !seen.has(id) && isAwaited(call, id, tanggal)),
    arrivals: recorded.filter(({ waktu }) => waktu),
    departures: passages.filter(({ arah }) => arah === 'GERBANG_PULANG'),
  }
}

/** Who is missing without a word may still come, or have a reason. */
function isAwaited(school: School, siswa_id: string, date: string) {
  const { status } = dayOf(school, siswa_id, date)
  // ALPA still counts as awaited, since a student without a word may turn up later. SAKIT or IZIN
  // settles the day.
  return !status || status === 'ALPA'
}

/**
 * Rows without a time fall back to 0 and so come last. The given array is left as it is.
 */
export const latestFirst = (rows: readonly Tap[]) =>
  rows.toSorted((a, b) => (Date.parse(text(b.waktu)) || 0) - (Date.parse(text(a.waktu)) || 0))

const byName = new Intl.Collator('id')

export const gateTaps: Family = {
  actions: [
    action({ method: 'post', path: `${taps}/tap`, who: gatekeepers, body: card, run: tap }),
    action({
      method: 'post',
      path: `${taps}/bypass`,
      who: gatekeepers,
      body: texts('siswa_id', 'note'),
      // The status is HADIR whatever the hour, without asking isLate. An arrival with a time is
      // still refused by store, whereas a noted absence is replaced.
      run: (call) => {
        needGateDay(call)
        const holder = holderOf(call.records, call.body.siswa_id)
        const { id } = store(call, holder, { arah: 'GERBANG_DATANG', status: 'HADIR', catatan: call.body.note })
        const { nama, kelas, foto, siswa } = holder
        return { data: { id, nama_siswa: nama, kelas: kelas ?? '-', nisn: siswa?.nisn, foto } }
      },
    }),
    action({
      method: 'post',
      path: `${taps}/status-manual`,
      who: markers,
      body: {
        siswa_id: required(is.id, 'ID siswa wajib diisi'),
        status: required(is.oneOf('HADIR', 'SAKIT', 'IZIN', 'DISPEN', 'ALPA')),
        catatan: is.text,
      },
      run: (call) => {
        const { siswa_id, status, catatan } = call.body
        // The reader's right to this student is settled before anything about his day is told in a
        // refusal.
        const { id, nama_siswa } = call.allowed(call.records.get('academic/siswa', siswa_id))
        needGateDay(call)
        // Looks at the whole day, letters and lessons included. A student already marked ALPA gets
        // past this line, and store then refuses the second mark.
        if (!isAwaited(call, id, gateDayOf(call).tanggal))
          throw new Refusal(409, `${nama_siswa} sudah tercatat hari ini.`)
        if (status === 'HADIR' && !gateDayOf(call).allowsManualPresence) {
          // Not 409, which the page takes for a student who has been noted already.
          throw new Refusal(422, 'Sekolah tidak mengizinkan hadir manual. Siswa harus tap di gerbang.')
        }
        // HADIR leaves waktu out, so store fills in the current time. The other statuses set it to
        // null, which marks the row as an absence.
        const mark = { status, catatan, is_manual: true, ...(status !== 'HADIR' && { waktu: null }) }
        return { data: store(call, holderOf(call.records, id), { arah: 'GERBANG_DATANG', ...mark }) }
      },
    }),
    {
      method: 'get',
      path: taps,
      who: watchers,
      run: (call) => {
        const rows = passagesOf(call.records, { tanggal: call.query.tanggal || gateDayOf(call).tanggal })
        // A row without siswa_id belongs to staff, so that field decides which person is embedded.
        return paged(call.query, latestFirst(rows), (row) =>
          row.siswa_id
            ? { ...row, Siswa: embedded(call, 'academic/siswa', row.orang_id) }
            : { ...row, Guru: embedded(call, 'academic/guru', row.orang_id) },
        )
      },
    },
    {
      method: 'get',
      path: `${taps}/belum-hadir`,
      who: [...watchers, ...markers],
      run: (call) => {
        // A missing or unreadable number falls back to the default, and so does a limit of 0,
        // which gives 200.
        const [offset, limit] = [Number(call.query.offset) || 0, Number(call.query.limit) || 200]
        const pending = studentsAtGate(call).pending()
        // With offset 100 and limit 50 the rows 100 to 149 are returned, while the total below
        // still counts the whole list.
        const data = pending
          .sort((a, b) => byName.compare(a.nama_siswa, b.nama_siswa))
          .slice(offset, offset + limit)
          .map(({ id, nama_siswa, nis, kelas_id }) => ({ id, nama_siswa, nis, kelas_id }))
        return { data, meta: { total: pending.length, limit, offset } }
      },
    },
    {
      method: 'get',
      path: `${taps}/statistik`,
      who: [staff, own.officerClass()],
      run: (call) => {
        const { students, arrivals, departures } = studentsAtGate(call)
        return {
          data: {
            students_entered: arrivals.length,
            students_exited: departures.length,
            total_students_target: students.length,
          },
        }
      },
    },
    {
      method: 'get',
      path: `${taps}/hari-sekolah`,
      who: insiders,
      run: (call) => {
        // The holiday is itself the reason for there being no school, so one value answers all
        // three fields.
        const { holiday } = gateDayOf(call)
        return { data: { isAuditMode: !!holiday, isWorkingDay: !holiday, reason: holiday } }
      },
    },
    {
      method: 'get',
      path: 'attendance/sesi-absensi/akses',
      who: signedIn,
      run: (call) => {
        if (gateDayOf(call).isSimple) throw forbidden()
        return { data: { absensi_mode: 'MULTI_SESI' } }
      },
    },
  ],
  seeds: { cakrawala: { [taps]: seedTaps } },
}

/** Everybody who comes through the gate today, in the morning and on the way home. */
function seedTaps(school: Parameters<Seed>[0]): Tap[] {
  const tanggal = today()
  // Seeds do not know the semesters that are begun later: whether there is school, the calendar says alone.
  const { moved } = lessonsOn(tanggal, workingDays(school)(tanggal) && !closedDays(school)(tanggal))
  const interns = internsOn(school, tanggal)
  const students = school.find('academic/siswa', { status: 'AKTIF' }).filter(({ id }) => !interns.has(id))
  const people = [
    ...students.map(({ id, kelas_id }) => ({ id, siswa_id: id, kelas_id })),
    ...activeStaff(school).map(({ id }) => ({ id })),
  ]
  // Shifts a time by the day's moved minutes and holds it between 0 and 1439, so that it cannot
  // slip into another day. With 30 minutes moved, 06:50 is 410 + 30 = 440, or 07:20.
  const at = (time: string) => momentOf(tanggal, toTime(Math.min(Math.max(toMinutes(time) + moved, 0), 1439)))
  return people.flatMap(({ id, ...student }): Tap[] => {
    const { status, at: arrived } = presenceOf(id, tanggal)
    // Whoever does not come gets no row at all and thus appears among the awaited.
    if (!arrived) return []
    const left = leavingOf(id, tanggal)
    const passage = { orang_id: id, ...student, tanggal, device_id: 'POS_GERBANG_1' }
    // The ids are made of person and day, so arrival and departure stay apart and the same day
    // yields the same ids.
    return [
      { id: `tap-${id}-${tanggal}`, ...passage, arah: 'GERBANG_DATANG', waktu: at(arrived), status },
      ...(left
        ? [
            {
              id: `pulang-${id}-${tanggal}`,
              ...passage,
              arah: 'GERBANG_PULANG' as const,
              waktu: at(left),
              status: 'HADIR',
            },
          ]
        : []),
    ]
  })
}
