// The tasks that other domains have for a teacher.
import { isOut } from '../../src/facilities/rules.ts'
import { reviewOf } from '../../src/internship/supervisor/rules.ts'
import { activeYear } from '../academic/periods.ts'
import { homeroomIn } from '../academic/seating.ts'
import { holderOf, homeroomOf } from '../access/people.ts'
import { may } from '../engine/access.ts'
import { text, type Call } from '../engine/action.ts'
import { addDays, dayHere, today } from '../engine/clock.ts'
import { activeEvent, eventIdOf, isFollowUp, supervisorsOf } from '../exams/access.ts'
import { isUnexamined } from '../internship/figures.ts'
import { DAYS, inYear, isCurrent, placementsOf } from '../internship/interns.ts'

/**
 * The index signature lets a line carry further fields, such as roleGroup and action, which a
 * reader gets as unknown.
 */
export type Task = {
  id: string
  title: string
  urgency: 'CRITICAL' | 'TODAY' | 'UPCOMING' | 'INFO'
  [field: string]: unknown
}

/**
 * One row of the table below: fixed wording together with the query that decides whether the task
 * appears. Of the result of `waiting` only the length is used, so it may hold records of any
 * shape, even bare class ids.
 */
type Duty = {
  id: string
  /** The part in which it falls to somebody. */
  group: [key: string, label: string]
  module: string
  urgency: Task['urgency']
  title: string
  target: string
  /** The records that wait for this teacher. */
  waiting: (call: Call) => unknown[]
}

/**
 * The order of the rows matters, for a row's place becomes the order of its group on the
 * dashboard.
 */
const duties: Duty[] = [
  {
    id: 'izin',
    group: ['WALIKELAS', 'Wali Kelas'],
    module: 'KESISWAAN',
    urgency: 'TODAY',
    title: 'surat izin menunggu keputusan',
    target: '/dashboard?tab=binaan&subtab=izin',
    waiting: ({ records, user }) => {
      // Without a class the list must be empty from the start: an undefined id would equal the
      // missing class of a pupil who is not found.
      const led = (user.walikelas_kelas as { id: string } | undefined)?.id
      // A letter is matched by the class in which its pupil is now, so it moves along with a pupil
      // who changes class.
      return (led ? records.find('kurikulum/wali-kelas/permohonan-izin', { status: 'PENDING' }) : []).filter(
        ({ siswa_id }) => records.get('academic/siswa', siswa_id)?.kelas_id === led,
      )
    },
  },
  {
    id: 'izin-tanpa-wali',
    group: ['KESISWAAN', 'Kesiswaan'],
    module: 'KESISWAAN',
    urgency: 'TODAY',
    title: 'surat izin dari kelas tanpa meja wali kelas',
    target: '/dashboard?tab=kesiswaan&subtab=surat_izin',
    // Takes up the letters that no homeroom desk shows. It returns one class id for each letter,
    // so two letters from one class count as two.
    waiting: (call) => {
      if (!may('kesiswaan.manage', call)) return []
      const { records } = call
      // A desk opens one class: whoever leads two has none for the other.
      const hasDesk = (kelas_id: string) => {
        // The way leads from the class to its teacher of the active year, on to that teacher's
        // account, and back to the class which the account opens. If a teacher leads A and B and
        // the desk opens A, the letters of B wait here and those of A do not.
        const guru = homeroomIn(records, kelas_id, activeYear(records)?.id)
        return !!guru && homeroomOf(records, holderOf(guru))?.id === kelas_id
      }
      // A letter whose pupil or class is not found becomes an empty list and drops out.
      return records
        .find('kurikulum/wali-kelas/permohonan-izin', { status: 'PENDING' })
        .flatMap(({ siswa_id }) => records.get('academic/siswa', siswa_id)?.kelas_id ?? [])
        .filter((kelas_id) => !hasDesk(kelas_id))
    },
  },
  {
    id: 'pengawas',
    group: ['PENGAWAS_CBT', 'Pengawas Ujian'],
    module: 'CBT',
    urgency: 'TODAY',
    title: 'sesi ujian diawasi hari ini',
    target: '/dashboard?tab=ringkasan&subtab=pengawas_cbt',
    // What the page behind it shows: an event's regular sessions, while there is one.
    waiting: ({ records, user }) => {
      // Without an active event the second filter lets the regular sessions of today through,
      // whichever event they belong to.
      const event = activeEvent(records)
      return records
        .find('cbt/jadwal')
        .filter(({ status, tanggal_mulai }) => status !== 'COMPLETED' && dayHere(tanggal_mulai) === today())
        .filter((jadwal) => !isFollowUp(jadwal) && (!event || eventIdOf(records, jadwal) === event.id))
        .filter((jadwal) => supervisorsOf(jadwal).includes(text(user.guru_id)))
    },
  },
  {
    id: 'jurnal-pkl',
    group: ['PEMBIMBING_PKL', 'Pembimbing PKL'],
    module: 'HUBIN',
    urgency: 'TODAY',
    title: 'jurnal PKL menunggu verifikasi',
    target: '/dashboard?tab=pembimbing_pkl&subtab=jurnal',
    // Counts days, not pupils: one intern with five days waiting for review adds five.
    waiting: ({ records, user }) =>
      placementsOf(records, { pembimbing_id: user.guru_id })
        // The desk opens this year's.
        .filter(inYear(records, activeYear(records)?.id))
        .flatMap(({ id }) => records.find(DAYS, { siswa_pkl_id: id }))
        .filter((day) => reviewOf(day)?.status_verifikasi === 'MENUNGGU_REVIEW'),
  },
  {
    id: 'sidang',
    group: ['PENGUJI_PKL', 'Penguji Sidang PKL'],
    module: 'HUBIN',
    urgency: 'UPCOMING',
    title: 'siswa belum diuji dalam sidang PKL',
    target: '/dashboard?tab=ringkasan&subtab=sidang_guru',
    // The examiner is named inside nilai_json, which a placement may lack, so the match is made
    // here and not in the lookup.
    waiting: ({ records, user }) =>
      placementsOf(records)
        .filter(({ nilai_json }) => nilai_json?.penguji_id === user.guru_id)
        // After a transfer both halves name the examiner, who examines once.
        .filter((one) => isUnexamined(records, one) && isCurrent(records, one)),
  },
  {
    id: 'upacara',
    group: ['UPACARA', 'Pembina Upacara'],
    module: 'KESISWAAN',
    urgency: 'UPCOMING',
    title: 'upacara dipimpin dalam sepekan ini',
    target: '/kesiswaan/pembina-upacara',
    // Both ends of the week belong to it: on 3 August it reaches to 10 August. Cutting to ten
    // characters leaves the plain day, which sorts as text in order of time. A turn marked
    // DIGANTIKAN falls to the substitute and leaves the main teacher's list.
    waiting: ({ records, user }) =>
      records
        .find('kesiswaan/pembina-upacara')
        .filter(({ tanggal }) => today() <= tanggal.slice(0, 10) && tanggal.slice(0, 10) <= addDays(today(), 7))
        .filter(({ status }) => status !== 'SELESAI' && status !== 'DIBATALKAN')
        .filter(
          (turn) => (turn.status === 'DIGANTIKAN' ? turn.guru_pengganti_id : turn.guru_utama_id) === user.guru_id,
        ),
  },
  {
    id: 'pinjaman',
    group: ['PEMINJAM_SARPRAS', 'Peminjam Sarpras'],
    module: 'SARPRAS',
    urgency: 'CRITICAL',
    title: 'barang pinjaman harus dikembalikan',
    target: '/sarpras/loans',
    // Loans hang on the account, hence user.id and not guru_id. One that is due today counts like
    // one overdue; one without a planned return is left out.
    waiting: ({ records, user }) =>
      records
        .find('sarpras/loans', { peminjam_id: user.id })
        .filter((loan) => isOut(loan) && !!loan.tanggal_kembali_plan && dayHere(loan.tanggal_kembali_plan) <= today()),
  },
]

/** One line for each duty in which something waits. */
export const waitingDuties = (call: Call) =>
  duties.flatMap(({ id, group: [key, label], module, urgency, title, target, waiting }, place): Task[] => {
    const count = waiting(call).length
    // The first row gets order 4 and the seventh order 10.
    const task = { roleGroup: { key, label, order: place + 4 }, sourceModule: { module } }
    // Three letters make the title "3 surat izin menunggu keputusan"; a count of zero gives an
    // empty list, which flatMap drops.
    return count ? [{ ...task, id, title: `${count} ${title}`, urgency, action: { type: 'NAVIGATE', target } }] : []
  })
