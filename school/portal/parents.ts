// The parents' portal. Parents have no account: every address checks the link's token itself.
import { parseP5Deskripsi } from '../../src/grades/p5/p5Constants.ts'
import type { ParentChild, ParentRapor } from '../../src/portal/parents/rules.ts'
import { askedDate, askedMonth } from '../attendance/asked.ts'
import { entriesOf } from '../attendance/channels.ts'
import { countsOf, dayOf, daysOf, monthOf } from '../attendance/days.ts'
import { fileLeave } from '../attendance/leave.ts'
import { homeroomTeacherOf } from '../attendance/roster.ts'
import { anybody } from '../engine/access.ts'
import {
  action,
  forbidden,
  Refusal,
  text,
  type Action,
  type Call,
  type CallWith,
  type Family,
} from '../engine/action.ts'
import { is, required } from '../engine/body.ts'
import { addDays, inZone, momentOf } from '../engine/clock.ts'
import { paged } from '../engine/resource.ts'
import type { Row } from '../engine/store.ts'
import { finalOf, kelasOf, semesterIn } from '../grades/book.ts'
import { printedSubjects, summaryOf } from '../grades/card.ts'
import { ratingsOf } from '../grades/p5.ts'
import { takenBy } from '../grades/religions.ts'
import { offersParents } from '../platform/config.ts'
import { store as keepUpload } from '../platform/uploads.ts'
import { sumOfPoints, violationsOf } from '../student-affairs/aboutStudents.ts'
import { childrenOfToken } from '../students/parentAccess.ts'
import { noticesOf } from './parentNotices.ts'
import { movedTo } from './visitors.ts'

/** The call, moved into the school of the token's children. `feature` names the switch of the settings. */
export function asParent<Body>(call: Call<Body>, feature?: string) {
  // A call without a token is looked up as an empty one and ends in the same 401 as a wrong token.
  const family = childrenOfToken(call, call.token ?? '')
  if (!family) throw new Refusal(401, 'Token akses tidak valid atau sudah kadaluarsa.')
  // The switch can be checked only now, because the token tells which school's settings apply.
  if (!offersParents(call, family.school, feature))
    throw new Refusal(403, 'Layanan ini sedang dinonaktifkan oleh sekolah.')
  // From here on `records` are those of the children's school. Handlers must use this result and
  // not the call they were given.
  return { ...movedTo(call, family.school), children: family.children }
}
export type Parent = ReturnType<typeof asParent<object>>
type Siswa = Row<'academic/siswa'>

/**
 * The id comes from the address, so it is matched against the token's children. A child of others
 * and an unknown id are refused alike.
 */
function ownChild({ children }: Pick<Parent, 'children'>, id: unknown) {
  const child = children.find((one) => one.id === id)
  if (!child) throw forbidden()
  return child
}

/**
 * Builds a reading address. `anybody` only means that no account is needed: `asParent` checks the
 * token before `read` runs.
 */
export const get = (name: string, read: (parent: Parent) => unknown, feature?: string): Action => ({
  method: 'get',
  path: `parent-app/${name}`,
  who: anybody,
  run: (call) => {
    const parent = asParent(call, feature)
    // `read` runs in the school's zone, so days and hours agree with what the school's own pages
    // show.
    return { data: inZone(parent.zone, () => read(parent)) }
  },
})

/**
 * Looks up the child before `read` is called, so the readers below can rely on getting one of the
 * parent's own.
 */
const ofChild = (name: string, read: (parent: Parent, child: Siswa) => unknown, feature?: string) =>
  get(`siswa/:id/${name}`, (parent) => read(parent, ownChild(parent, parent.id)), feature)

/**
 * Seconds are cut off, 07:05:30 counts as 07:05. A day without a time gives null and no invented
 * hour.
 */
const instant = (date: string, time?: string | null) => (time ? momentOf(date, time.slice(0, 5)) : null)

/** The figures of the dashboard, which a school can switch off. */
function summaryNow(parent: Parent, { id }: Siswa, semesterStart: string) {
  // Being late counts as present: `TERLAMBAT` is shown as `HADIR` with `is_terlambat` set. A day
  // without a status becomes `BELUM_ABSEN`.
  const { status } = dayOf(parent, id, parent.date)
  // Fetched once and summed twice: over all the child's violations, and over those since the
  // semester began.
  const violations = violationsOf(parent.records, { siswa_id: id })
  return {
    status_kehadiran_hari_ini: {
      status: status === 'TERLAMBAT' ? 'HADIR' : (status ?? 'BELUM_ABSEN'),
      label: status === 'DISPEN' ? 'Dispensasi' : 'Belum Ada Presensi',
      is_terlambat: status === 'TERLAMBAT',
    },
    ringkasan_kehadiran: countsOf(monthOf(parent, id, parent.date.slice(0, 7))),
    poin_pelanggaran: sumOfPoints(violations),
    poin_pelanggaran_semester: sumOfPoints(violations.filter(({ tanggal }) => tanggal >= semesterStart)),
  }
}

/**
 * `semesters` holds those that have begun and in which the child had a class, newest first. The
 * first is therefore the current one and gives the start for the semester's points. The same list
 * fills the choice of periods, so parents are offered no semester without a class.
 */
function shownChild(parent: Parent, siswa: Siswa): ParentChild {
  const { records, date, zone } = parent
  const semesters = records
    .find('academic/semester')
    .filter((semester) => text(semester.tanggal_mulai) <= date && kelasOf(records, siswa, semester))
    .toSorted((a, b) => text(b.tanggal_mulai).localeCompare(text(a.tanggal_mulai)))
  return {
    siswa_id: siswa.id,
    nama_siswa: siswa.nama_siswa,
    nis: siswa.nis,
    kelas: records.get('academic/kelas', siswa.kelas_id)?.nama_kelas,
    wali_kelas: homeroomTeacherOf(records, siswa.kelas_id)?.nama_guru,
    sekolah: text(parent.shared.get('tenant', records.school)?.name),
    timezone: zone,
    ...(offersParents(parent, records.school, 'dashboard')
      ? summaryNow(parent, siswa, text(semesters[0]?.tanggal_mulai).slice(0, 10))
      : { status_kehadiran_hari_ini: { status: 'TERTUTUP', label: 'Tidak Ditampilkan' } }),
    periode: semesters.map(({ id, tahun_pelajaran_id, nama_semester }) => ({
      semester_id: id,
      tahun_pelajaran_id,
      label: `${text(records.get('academic/tahun-pelajaran', tahun_pelajaran_id)?.tahun)} ${nama_semester}`,
    })),
  }
}

function history(parent: Parent, { id }: Siswa) {
  // Today and the 179 days before it, latest first.
  const dates = Array.from({ length: 180 }, (_, n) => addDays(parent.date, -n))
  // Days without a status are dropped before paging. Otherwise weekends and holidays could fill
  // pages with empty rows.
  const rows = daysOf(parent, id, dates)
    .filter(({ status }) => status)
    .map(({ date, status, arrived }) => ({
      id: date,
      tanggal: date,
      status,
      jenis: arrived && 'GERBANG',
      waktu_tap: instant(date, arrived),
    }))
  return paged(parent.query, rows)
}

function recap(parent: Parent, { id }: Siswa) {
  const days = monthOf(parent, id, askedMonth(parent))
  // `countsOf` gives the points among the counts. They are taken out here because the answer shows
  // them beside the statistics.
  const { total_poin, ...statistik } = countsOf(days)
  return { statistik, total_poin, detail: days.map(({ date, status }) => ({ tanggal: date, status })) }
}

function tracking(parent: Parent, { id }: Siswa) {
  const date = askedDate(parent)
  // A lesson is shown by its subject, other entries by their kind. A missing time is empty text in
  // `waktu` but null in `timestamp`.
  const kegiatan = entriesOf(parent, id, dayOf(parent, id, date)).map(({ jenis_kegiatan, mapel, status, waktu }) => ({
    jenis_kegiatan: mapel ?? jenis_kegiatan,
    status,
    waktu: waktu ?? '',
    timestamp: instant(date, waktu),
  }))
  return { kegiatan }
}

function rapor(parent: Parent, siswa: Siswa): ParentRapor {
  const { records, query } = parent
  const semester = semesterIn(records, query)
  // The class of the asked semester, not the present one, so an old report keeps the subjects of
  // its time. Without a class then, the list of subjects is empty.
  const kelas = kelasOf(records, siswa, semester)
  const { absensi, notes } = summaryOf(parent, siswa, semester)
  const nilai_akademik = takenBy(records, siswa, kelas ? printedSubjects(records, kelas, semester) : []).map(
    ({ sheet, line }) => ({
      mapel_name: line.mapel_name,
      nilai_akhir: finalOf(records, siswa.id, sheet),
    }),
  )
  return { nilai_akademik, absensi, catatan_wali: notes.catatan_wali }
}

const p5 = ({ records }: Parent, { id }: Siswa) =>
  ratingsOf(records, { siswa_id: id }).map((row) => {
    // The project may be gone. The rating is still shown, with `Projek` left undefined.
    const projek = records.get('rapor/p5/projek', row.projek_id)
    const deskripsi = parseP5Deskripsi(projek?.deskripsi).cleanDesc
    return { ...row, Projek: projek && { id: projek.id, judul: projek.judul, deskripsi } }
  })

const report = { status: required(is.oneOf('SAKIT', 'IZIN')), keterangan: required(is.text, 'Keterangan wajib diisi') }

function fileReport(call: CallWith<typeof report>) {
  // This address is not built by `get`, so it must call `asParent` itself, here with the switch
  // for reporting absence.
  const parent = asParent(call, 'report_absence')
  const child = ownChild(parent, call.id)
  // Parents can still read the records of a child who has left or graduated, but can file no leave
  // for them.
  if (child.status !== 'AKTIF') throw new Refusal(409, 'Surat izin hanya untuk siswa aktif.')
  // The attachment is optional. It is kept with `parent.records`, so the upload is filed under the
  // child's school and not under that of the call.
  const file = call.files.attachment
  // The leave covers only the present day in the school's zone. `IZIN` is filed as
  // `IZIN_KELUARGA`, and the homeroom teacher still has to decide on it.
  const leave = fileLeave(parent, {
    siswa_id: child.id,
    tipe_izin: call.body.status === 'SAKIT' ? 'SAKIT' : 'IZIN_KELUARGA',
    tanggal_mulai: parent.date,
    tanggal_selesai: parent.date,
    alasan: call.body.keterangan.trim(),
    attachment_url: file
      ? keepUpload({ shared: call.shared, records: parent.records, files: { file } }).data.url
      : null,
  })
  return { data: { id: leave.id, status: leave.status }, message: 'Laporan diteruskan kepada wali kelas.' }
}

/**
 * `me`, `rapor` and `p5` name no switch of their own, so only the general check in `asParent`
 * applies to them.
 */
export const parents: Family = {
  actions: [
    get('me', (parent) => ({ siswa: parent.children.map((child) => shownChild(parent, child)) })),
    ofChild('riwayat-kehadiran', history, 'attendance_history'),
    ofChild(
      'notifikasi',
      ({ records, query, zone }, child) => paged(query, noticesOf(records, child, zone)),
      'notifications',
    ),
    ofChild('rekap-bulanan', recap, 'monthly_recap'),
    ofChild('tracking-harian', tracking, 'daily_tracking'),
    ofChild('rapor', rapor),
    ofChild('p5', p5),
    action({ method: 'post', path: 'parent-app/siswa/:id/lapor-absen', who: anybody, body: report, run: fileReport }),
  ],
}
