/*
 * Keeps the permits with which students leave the grounds, from issue through return or removal,
 * and tells the attendance code whether one accounts for an absence. Requests enter through the
 * actions of the exported family; issuing and closing both end in one helper that stores,
 * announces and answers. A permit is a referral while it waits for the main desk, then approved,
 * then closed by a return. The seeds build some for today and a run of closed ones for earlier
 * days.
 */
import { getPermitTypeBadge, isPermitReturned, isPermitWaiting } from '../../src/student-affairs/duty-desk/permits.ts'
import { activeSemester } from '../academic/periods.ts'
import { schoolDays } from '../attendance/schoolDays.ts'
import { may, own, type Viewer } from '../engine/access.ts'
import { action, forbidden, Refusal, type Call, type CallWith, type Family } from '../engine/action.ts'
import { is, required } from '../engine/body.ts'
import { addDays, momentOf, today, toTime, weekdayOf } from '../engine/clock.ts'
import { only } from '../engine/resource.ts'
import type { Records, Row, Seed } from '../engine/store.ts'
import { internsOn } from '../internship/days.ts'
import { chance, presenceOf } from '../seed/history.ts'
import { classOf, dutyStaff, principal } from './aboutStudents.ts'

/**
 * One string serves as the store's key, the route and the key of the seeds, so changing it moves
 * all three.
 */
const path = 'kesiswaan/piket'
type Permit = Row<typeof path>

type Lesson = { tanggal?: string | null; waktu_mulai?: string | null; waktu_selesai?: string | null }

/** With what permit a student was out during a lesson. Who is sent home stays away for the rest of the day. */
export function exitFrom(records: Records, siswa_id: string, { tanggal, waktu_mulai, waktu_selesai }: Lesson) {
  // Going home has no end within the day: the return time of such a permit is ignored below, even
  // when the gate has closed it.
  const isHome = ({ tipe_izin }: Permit) => tipe_izin === 'PULANG_AWAL'
  // Both bounds are strict. For a lesson from 10:00 to 11:00, a student out at 09:30 counts as
  // away if back at 10:01, but not if back at 10:00. A missing end parses to NaN, which fails each
  // comparison, so nothing matches; a missing start leaves only permits that are open or for going
  // home.
  const permits = records
    .find(path, { siswa_id })
    .filter(
      (one) =>
        one.tanggal === tanggal &&
        !isPermitWaiting(one) &&
        Date.parse(one.jam_keluar) < Date.parse(waktu_selesai ?? '') &&
        (isHome(one) || !one.jam_kembali || Date.parse(one.jam_kembali) > Date.parse(waktu_mulai ?? '')),
    )
  // Being sent home wins over a shorter exit in the same lesson, whichever was stored first.
  // Without a match the result is undefined, which callers read as no excuse.
  const permit = permits.find(isHome) ?? permits[0]
  return (
    permit && { isSentHome: isHome(permit), note: `${getPermitTypeBadge(permit.tipe_izin).label}: ${permit.alasan}` }
  )
}

/**
 * Spread into the lists of readers and of those who may act, so whoever is added here gains
 * issuing, closing, removing and the telephone numbers at once.
 */
const mainDesk = ['affairs.permits.manage', ...dutyStaff]
const departments = 'affairs.permits.refer'
const gate = 'affairs.permits.verify'
const readers = [
  ...mainDesk,
  gate,
  departments,
  principal,
  'kesiswaan.view',
  'bpbk.view',
  own.homeroomStudents(),
  own.student(),
]

const phones = ['no_hp', 'no_hp_ortu', 'no_hp_ayah', 'no_hp_ibu', 'no_hp_wali']

/** The desk, which chases those who stay away, gets the telephone numbers; the gate needs the card. */
function show(viewer: Viewer, permit: Permit) {
  // A whole call can be passed as the viewer, as the functions below do.
  const { records } = viewer
  const siswa = records.get('academic/siswa', permit.siswa_id)
  const guru = records.get('academic/guru', permit.guru_piket_id)
  // The main desk is tested first, so someone who holds both permissions gets the numbers as well
  // as the card.
  const more = may(mainDesk, viewer) ? ['no_rfid', ...phones] : may(gate, viewer) ? ['no_rfid'] : []
  return {
    ...permit,
    SiswaAkademik: {
      siswa: siswa ? only(siswa, ['id', 'nama_siswa', 'nis', 'foto', ...more]) : null,
      kelas: { nama_kelas: classOf(records, permit.siswa_id, permit.tanggal)?.nama_kelas ?? null },
    },
    GuruPiket: guru ? { nama_guru: guru.nama_guru } : null,
  }
}

/**
 * Stores before it announces, so that whoever reloads on the event finds the new state. The event
 * carries only the id.
 */
function keep(call: Call, permit: Permit) {
  call.records.put(path, permit)
  call.announce('izin_keluar_update', { id: permit.id })
  return { data: show(call, permit) }
}

function list(call: Call) {
  const { date = today(), startDate, endDate = today() } = call.query
  // A start date selects a range with both ends included, and the single date is then ignored;
  // without one, the end date is ignored. Dates compare as strings, which works because they are
  // written year first.
  const rows = startDate
    ? call.records.find(path).filter(({ tanggal }) => tanggal >= startDate && tanggal <= endDate)
    : call.records.find(path, { tanggal: date })
  const latestFirst = call.onlyAllowed(rows).sort((a, b) => Date.parse(b.jam_keluar) - Date.parse(a.jam_keluar))
  return { data: latestFirst.map((permit) => show(call, permit)) }
}

const fields = {
  siswa_akademik_id: is.id,
  siswa_id: is.id,
  tipe_izin: is.oneOf('IZIN_KELUAR', 'IZIN_JURUSAN', 'PULANG_AWAL'),
  alasan: required(is.text, 'Alasan wajib diisi.'),
  pos_piket: is.oneOf('UTAMA', 'JURUSAN'),
  nama_jurusan: is.text,
}

function issue(call: CallWith<typeof fields>) {
  const { records, body, user } = call
  // Either id may arrive in either field: it is tried as an enrolment first, and taken as the
  // student's own id if no enrolment has it.
  const named = body.siswa_akademik_id ?? body.siswa_id
  const siswa = records.get('academic/siswa', records.get('academic/siswa-akademik', named)?.siswa_id ?? named)
  if (siswa?.status !== 'AKTIF') throw new Refusal(422, 'Siswa aktif tidak ditemukan.')
  // Without the main desk's permission the outcome is a referral, whatever post the body names.
  // The main desk makes one only by naming JURUSAN.
  const isReferral = body.pos_piket === 'JURUSAN' || !may(mainDesk, call)
  // Only today's permits can block a new one; one left open yesterday does not.
  const open = records.find(path, { siswa_id: siswa.id, tanggal: today() }).find((one) => !isPermitReturned(one))
  // The main desk takes over the referral that waits for it.
  if (open && (isReferral || !isPermitWaiting(open))) {
    throw new Refusal(409, `${siswa.nama_siswa} masih memiliki izin yang belum ditutup.`)
  }
  // A student without an enrolment in the active semester gets the student id in its place below.
  const [enrolment] = records.find('academic/siswa-akademik', {
    siswa_id: siswa.id,
    semester_id: activeSemester(records)?.id,
  })
  // Reusing the open id overwrites the waiting referral instead of adding a second permit. The
  // department's name survives the takeover, while the time of leaving starts anew.
  return keep(call, {
    id: open?.id ?? crypto.randomUUID(),
    siswa_id: siswa.id,
    siswa_akademik_id: enrolment?.id ?? siswa.id,
    tanggal: today(),
    tipe_izin: body.tipe_izin ?? 'IZIN_KELUAR',
    alasan: body.alasan,
    status: isReferral ? 'RUJUKAN_JURUSAN' : 'DISETUJUI',
    nama_jurusan: isReferral ? body.nama_jurusan : open?.nama_jurusan,
    jam_keluar: new Date().toISOString(),
    jam_kembali: null,
    guru_piket_id: (user.guru_id as string | undefined) ?? null,
  })
}

/** Students' permits to leave the grounds. */
export const permits: Family = {
  actions: [
    { method: 'get', path, who: readers, run: list },
    action({ method: 'post', path, who: [...mainDesk, departments], body: fields, run: issue }),
    {
      method: 'patch',
      path: `${path}/:id/kembali`,
      who: [...mainDesk, gate],
      run: (call) => {
        const permit = call.allowed(call.records.get(path, call.id))
        // A second closing is refused, so the first return time stands.
        if (isPermitReturned(permit)) throw new Refusal(409, 'Izin ini sudah ditutup.')
        return keep(call, { ...permit, status: 'KEMBALI', jam_kembali: new Date().toISOString() })
      },
    },
    {
      method: 'delete',
      path: `${path}/:id`,
      who: [...mainDesk, departments],
      run: (call) => {
        const permit = call.allowed(call.records.get(path, call.id))
        // A department may withdraw only a referral that it issued itself and that still waits;
        // once the main desk has taken it over, only the main desk can remove it.
        if (!may(mainDesk, call) && !(isPermitWaiting(permit) && permit.guru_piket_id === call.user.guru_id)) {
          throw forbidden()
        }
        call.records.remove(path, permit.id)
        call.announce('izin_keluar_update', { id: permit.id })
        return { data: null }
      },
    },
  ],
  seeds: { cakrawala: { [path]: seedPermits } },
}

const reasons = {
  IZIN_KELUAR: 'Keperluan Mengambil Barang / Buku / Peralatan Tertinggal',
  IZIN_JURUSAN: 'Keperluan Pembelian Bahan Praktik / Komponen Luar Bengkel',
  PULANG_AWAL: 'Sakit / Kondisi Fisik Kurang Fit',
}

/** Kind, status, and how many minutes ago it was issued and closed. */
const todays: [Permit['tipe_izin'], Permit['status'], issued: number, closed?: number][] = [
  ['IZIN_KELUAR', 'DISETUJUI', 50],
  ['IZIN_KELUAR', 'DISETUJUI', 12],
  ['PULANG_AWAL', 'DISETUJUI', 6],
  ['IZIN_KELUAR', 'KEMBALI', 130, 95],
  ['PULANG_AWAL', 'KEMBALI', 100, 96],
  ['IZIN_JURUSAN', 'RUJUKAN_JURUSAN', 3],
  ['IZIN_JURUSAN', 'DISETUJUI', 20],
  ['IZIN_JURUSAN', 'KEMBALI', 160, 120],
]

function seedPermits(school: Parameters<Seed>[0]): Permit[] {
  const pupils = school.find('academic/siswa', { status: 'AKTIF' }).filter(({ no_rfid }) => no_rfid)
  const programmers = pupils.filter(({ kelas_id }) => kelas_id === 'x-pplg-1')
  /** Only who is at school can leave it: the student at this place, or the next who came in time that day. */
  const someone = (from: typeof pupils, place: number, date: string) => {
    // The remainder keeps any place within the list: with 200 pupils, place 291 starts at 91. The
    // search then runs to the end and begins again at the front, so at least one in the list must
    // have come that day.
    const [interns, start] = [internsOn(school, date), place % from.length]
    const hasCome = ({ id }: { id: string }) => !interns.has(id) && presenceOf(id, date).status === 'HADIR'
    return [...from.slice(start), ...from].find(hasCome)!.id
  }
  const semester = activeSemester(school)?.id
  const permit = (id: string, siswa_id: string, tipe_izin: Permit['tipe_izin']) => ({
    id,
    siswa_id,
    siswa_akademik_id: `${siswa_id}-${semester}`,
    tipe_izin,
    alasan: reasons[tipe_izin],
    nama_jurusan: tipe_izin === 'IZIN_JURUSAN' ? 'PPLG' : null,
    guru_piket_id: 'guru-piket',
  })
  const ago = (minutes: number) => new Date(Date.now() - minutes * 60_000).toISOString()
  // The steps of 97 and 4 spread the permits over different pupils. The fourth entry, issued 130
  // minutes ago and closed 95 ago, was out for 35 minutes.
  const now = todays.map(([tipe, status, issued, closed], n) => ({
    ...permit(
      `izin-${n + 1}`,
      tipe === 'IZIN_JURUSAN' ? someone(programmers, n * 4, today()) : someone(pupils, n * 97, today()),
      tipe,
    ),
    tanggal: today(),
    status,
    jam_keluar: ago(issued),
    jam_kembali: closed ? ago(closed) : null,
  }))
  // Counts back 45 calendar days from yesterday and then drops those without school, so fewer
  // remain.
  const days = Array.from({ length: 45 }, (_, n) => addDays(today(), -1 - n)).filter(schoolDays(school))
  const past = days.flatMap((tanggal) =>
    Array.from({ length: 2 + (chance(tanggal) % 4) }, (_, n): Permit => {
      // One number picks the student, the time, the length and the kind; multiples of four are
      // sent home.
      const luck = chance(tanggal, String(n))
      // Minutes since midnight: from 08:00 until before 11:00 on Fridays, before 13:00 otherwise.
      // On a Monday a luck of 130 gives 610, or 10:10, and a return 20 minutes later, at 10:30.
      const left = 480 + (luck % (weekdayOf(tanggal) === 'JUMAT' ? 180 : 300))
      return {
        ...permit(`izin-${tanggal}-${n + 1}`, someone(pupils, luck, tanggal), luck % 4 ? 'IZIN_KELUAR' : 'PULANG_AWAL'),
        tanggal,
        status: 'KEMBALI',
        jam_keluar: momentOf(tanggal, toTime(left)),
        jam_kembali: momentOf(tanggal, toTime(left + 10 + (luck % 40))),
      }
    }),
  )
  return [...now, ...past]
}
