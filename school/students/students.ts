/*
 * Defines the student records under academic/siswa: who sees how much of a row, how lists are
 * filtered, and what else happens when a row is saved or removed. On reading, `visible` cuts a row
 * down to what the viewer may see and `derive` adds values worked out from other records, such as
 * class, major and points. Changes by the office pass through `saved`, whose steps build on each
 * other: the row is settled first, then checked, then standing, links, seat and account follow it.
 * The /me and telemetry routes write straight to the store and do not call `saved`, so a rule
 * added there does not reach them.
 */
import { studentStatusLabels } from '../../src/students/status.ts'
import { classIn, classInYear } from '../academic/seating.ts'
import { record } from '../access/log.ts'
import { refuseUsedNumbers } from '../access/numbers.ts'
import { classRolesOf } from '../access/people.ts'
import { followRecord } from '../cooperative/members/access.ts'
import { insiders, may, own, signedIn, staff, type Viewer } from '../engine/access.ts'
import { action, found, Refusal, text, type Call, type Family } from '../engine/action.ts'
import { is, texts } from '../engine/body.ts'
import { embedded, only, resource, show } from '../engine/resource.ts'
import type { Doc, Records, Row } from '../engine/store.ts'
import { checkNothingOut } from '../facilities/stock.ts'
import { lastLoginOf } from '../seed/history.ts'
import { pointsOf } from '../student-affairs/aboutStudents.ts'
import { documentsOf, seedDocuments } from '../teachers/documents.ts'
import { deviceFields, personalFields } from '../teachers/personal.ts'
import { keepAccount } from './accounts.ts'
import { removeTraces } from './deletion.ts'
import { carers, confidants, editors, officeHolders } from './keepers.ts'
import { endWrongLinks } from './parentAccess.ts'
import { laterSemesterOf, seat } from './placement.ts'
import { cancelLeaving, followStanding, hereUntil, plansOf, seatedAgain } from './standing.ts'
import { seedEnrolments, seedStudents } from './studentSeeds.ts'
import { studentSheet } from './studentSheet.ts'

const path = 'academic/siswa'
const enrolments = 'academic/siswa-akademik'

/** Pupils and parents see each other's name and class, no more. */
const openFields = ['id', 'nama_siswa', 'nis', 'jenis_kelamin', 'kelas_id', 'Kelas', 'foto', 'status']

/**
 * Finds the signed-in user's own student row by user_id and takes the first match. A user without
 * one, such as a teacher, is left to `found`.
 */
const mine = ({ records, user }: Call) => found(records.find(path, { user_id: user.id })[0])

/** What a pupil may change himself. */
const ownFields = {
  ...personalFields,
  ...texts('nisn', 'hobi', 'cita_cita', 'sekolah_asal', 'no_ijazah_smp', 'transportasi', 'ekskul_1', 'ekskul_2'),
  ...texts('no_hp_ortu', 'alamat_ortu', 'hubungan_wali'),
  ...texts('nama_ayah', 'nik_ayah', 'no_hp_ayah', 'pekerjaan_ayah', 'pendidikan_ayah', 'penghasilan_ayah'),
  ...texts('nama_ibu', 'nik_ibu', 'no_hp_ibu', 'pekerjaan_ibu', 'pendidikan_ibu', 'penghasilan_ibu'),
  ...texts('nama_wali', 'nik_wali', 'no_hp_wali', 'pekerjaan_wali', 'pendidikan_wali', 'penghasilan_wali'),
  tinggi_badan: is.number,
  berat_badan: is.number,
  anak_ke: is.number,
  is_osis: is.flag,
  is_mpk: is.flag,
}

/**
 * The keys of this object also fill `reserved` at the end of the resource, paired with the editors
 * and academic.students.create. A field added here is therefore accepted and reserved in one go,
 * while one added to ownFields is open to the pupil through /me.
 */
const officeFields = {
  status: is.oneOf(...Object.keys(studentStatusLabels)),
  ...texts('nama_siswa', 'nis', 'no_rfid', 'catatan', 'alasan_keluar', 'email', 'password'),
  kelas_id: is.id,
  tanggal_masuk: is.date,
  tanggal_keluar: is.date,
}

const seesAll = [...confidants, ...officeHolders, own.user()]

/** For whoever looks after a student or keeps the papers. No other screen of the staff's shows them. */
const household = [
  'nik no_kk alamat alamat_jalan alamat_ortu dusun rt rw kelurahan kecamatan kabupaten kota provinsi kode_pos',
  'nik_ayah nik_ibu nik_wali penghasilan_ayah penghasilan_ibu penghasilan_wali',
].flatMap((fields) => fields.split(' '))
/**
 * Laid over a row, this sets the fields to null instead of dropping them, so the keys are still
 * there for a screen that reads them. The list names alamat_jalan and kota besides alamat and
 * kabupaten because `derive` copies the one pair from the other; a new copy of a household field
 * has to be listed too.
 */
const withoutHousehold = Object.fromEntries(household.map((field) => [field, null]))

/**
 * The widest right is tested first. Someone on the staff who is also a confidant must get the
 * whole row, and would lose the household fields if the staff test came before. Whoever is neither
 * gets openFields alone.
 */
function visible(row: Doc, viewer: Viewer): Doc {
  if (may(seesAll, viewer, row)) return row
  return may(staff, viewer) ? { ...row, ...withoutHousehold } : only(row, openFields)
}

/** Asked about another school year, or a semester of it, a student is in the class of that time. */
function classAsked(siswa: Row<typeof path>, records: Records, { tahun_pelajaran_id, semester_id }: Call['query']) {
  // A semester counts only together with a year. Without a year, or when the semester id finds no
  // row, classInYear decides from the year alone.
  const semester = tahun_pelajaran_id ? records.get('academic/semester', semester_id) : undefined
  return semester ? classIn(records, siswa, semester) : classInYear(records, siswa, tahun_pelajaran_id)
}

/** Whom nobody has registered yet sits in the running period's classes all the same. */
const sitsIn = ({ status, kelas_id }: Row<typeof path>, period: { is_active?: unknown } | undefined) =>
  status === 'AKTIF' && !!kelas_id && period?.is_active === true

export const students: Family = {
  actions: resource(path, {
    search: ['nama_siswa', 'nis', 'nisn'],
    // Finds a class of today by the index.
    preset: ({ query: { kelas_id, tahun_pelajaran_id } }) =>
      kelas_id && kelas_id !== 'ALL' && !tahun_pelajaran_id ? { kelas_id } : {},
    filters: {
      // `preset` narrows by today's class only when no year is asked. With a year it must stay
      // empty: a pupil now in XI who sat in X last year would be lost by his present kelas_id
      // before this test could find his class of that time.
      kelas_id: (siswa, wanted, records, query) => classAsked(siswa, records, query)?.id === wanted,
      status: 'text',
      user_id: 'id',
      gender: ({ jenis_kelamin }, wanted) => jenis_kelamin === wanted,
      tingkat: (siswa, wanted, records, query) => text(classAsked(siswa, records, query)?.tingkat) === wanted,
      // Pickers name a major as they know it: by its id or its code.
      jurusan_id: (siswa, wanted, records, query) => {
        // The major hangs on the class, not on the student, so it follows the class of the year
        // asked. Someone without a class then has no major and matches nothing.
        const jurusan = records.get('academic/jurusan', classAsked(siswa, records, query)?.jurusan_id)
        return [jurusan?.id, jurusan?.kode, jurusan?.singkatan].includes(wanted)
      },
      // Two ways lead into a year: sitting in a class while that year is the active one, or having
      // an enrolment row for it. A past year is thus answered by enrolments alone, whatever the
      // student's present status.
      tahun_pelajaran_id: (siswa, wanted, records) =>
        sitsIn(siswa, records.get('academic/tahun-pelajaran', wanted)) ||
        records.find(enrolments, { siswa_id: siswa.id, tahun_pelajaran_id: wanted }).length > 0,
      // Without its year, a semester asks who is registered in it.
      semester_id: (siswa, wanted, records, { tahun_pelajaran_id }) =>
        (!!tahun_pelajaran_id && sitsIn(siswa, records.get('academic/semester', wanted))) ||
        records.find(enrolments, { siswa_id: siswa.id, semester_id: wanted }).length > 0,
      is_app_installed: 'flag',
    },
    brief: ['id', 'user_id', 'nama_siswa', 'nis', 'nisn', 'jenis_kelamin', 'foto', 'status', 'kelas_id', 'Kelas'],
    one: { Kelas: 'academic/kelas' },
    // With a year in the query, both Kelas and Jurusan come from the class of that time; otherwise
    // the major comes from the present class and Kelas is not set here. `query` defaults to an
    // empty object because a viewer need not carry one.
    derive: (siswa, viewer) => {
      const { id, user_id, jenis_kelamin, alamat, kabupaten } = siswa
      const { records, query = {} } = viewer
      const user = records.get('user', user_id)
      const isOfYear = !!query.tahun_pelajaran_id
      const kelas = isOfYear ? classAsked(siswa, records, query) : records.get('academic/kelas', siswa.kelas_id)
      return {
        ...(isOfYear && { Kelas: embedded(viewer, 'academic/kelas', kelas) }),
        User: user
          ? { id: user.id, email: user.email, status: user.status, last_login: user.last_login ?? lastLoginOf(id) }
          : null,
        Jurusan: embedded(viewer, 'academic/jurusan', kelas?.jurusan_id),
        ...pointsOf(records, id),
        ...(user_id === viewer.user.id && { assignments: classRolesOf(records, { id, user_id }) }),
        // Whose leaving is dated ahead is still here.
        ...plansOf(records, id).map(({ tanggal, keterangan }) => {
          return { tanggal_keluar: tanggal, alasan_keluar: keterangan }
        })[0],
        // As the master book calls them.
        gender: jenis_kelamin,
        alamat_jalan: alamat,
        kota: kabupaten,
      }
    },
    visible,
    defaults: { status: 'AKTIF', kelas_id: null },
    required: { nama_siswa: 'Nama siswa wajib diisi.' },
    passing: ['email', 'password'],
    // `before` is undefined for a new student. For an existing one, seatedAgain works first and
    // hereUntil gets its result; the row is put again only if they hand back another object than
    // `given`. Every later step must use `siswa`, not `given`, or it would miss their changes.
    saved: (call, given, before) => {
      const siswa = before ? hereUntil(call, seatedAgain(call, given, before), before) : given
      if (siswa !== given) call.records.put(path, siswa)
      refuseUsedNumbers(call.records, path, siswa, before)
      const kelas = call.records.get('academic/kelas', siswa.kelas_id)
      // The class is checked only when it changes, so a student whose class has since been closed
      // can still have his phone number corrected. For a new student any class counts as changed.
      // Only an explicit is_active of false refuses; a class without the flag passes.
      if (siswa.kelas_id && siswa.kelas_id !== before?.kelas_id && (!kelas || kelas.is_active === false))
        throw new Refusal(422, 'Kelas tidak ditemukan atau tidak aktif.')
      // Logged only for a move from one class to another. A first placement and a removal from
      // class leave no entry here. A class that can no longer be found is named by its id.
      if (before?.kelas_id && siswa.kelas_id && before.kelas_id !== siswa.kelas_id) {
        const name = (id: string) => call.records.get('academic/kelas', id)?.nama_kelas ?? id
        const move = `Memindahkan ${siswa.nama_siswa} dari ${name(before.kelas_id)} ke ${name(siswa.kelas_id)}`
        record(call, call.user, 'ACADEMIC_STUDENT_CLASS_CHANGED', move)
      }
      if (before) {
        followRecord(call.records, siswa)
        followStanding(call, siswa, before)
        // A planned leaving is called off when someone who was not active becomes active, or when
        // the request sends tanggal_keluar as null. A request that leaves the field out gives
        // undefined, which does not count, so an ordinary edit keeps the plan.
        const isCancelled = before.status !== 'AKTIF' || call.body.tanggal_keluar === null
        // True when this very save added a stay away to pernah_keluar, for example from one entry
        // to two. A missing list counts as zero.
        const wasAway = (siswa.pernah_keluar?.length ?? 0) > (before.pernah_keluar?.length ?? 0)
        if (siswa.status === 'AKTIF' && isCancelled) cancelLeaving(call.records, before, wasAway)
        endWrongLinks(call, siswa, before)
      }
      // Until their year begins, others sit in the class of those who are entered ahead.
      const isPlaced = before?.status !== 'AKTIF_PPDB' && !!siswa.kelas_id
      const later = isPlaced ? laterSemesterOf(call.records, siswa, !before) : undefined
      // Tested against undefined, not for truth, because undefined is what stands for no later
      // seating.
      if (later !== undefined) seat(call, siswa, siswa.kelas_id!, later)
      // The row is read afresh, since the steps above may have stored a newer one than `siswa`.
      // The body goes along because email and password come in with the request.
      keepAccount(call, call.records.get(path, siswa.id)!, call.body)
    },
    removed: (call, siswa) => {
      // Must come before removeTraces: if this throws, the student's traces have not been touched
      // yet.
      checkNothingOut(call.records, text(siswa.user_id))
      removeTraces(call, siswa)
    },
    sheet: studentSheet,
    actions: [
      {
        method: 'get',
        path: `${path}/me`,
        who: signedIn,
        // The class is the session's, which knows that a graduate has none.
        run: (call) => ({
          data: show(call, path, { ...mine(call), kelas_id: (call.user.siswa_profile as Row<typeof path>).kelas_id }),
        }),
      },
      action({
        method: 'put',
        path: `${path}/me`,
        who: signedIn,
        body: ownFields,
        // The accepted fields are laid over the stored row, so whatever is not sent stays as it
        // is. The used numbers are checked against the merged row before it is put, with the old
        // row passed along for comparison.
        run: (call) => {
          const doc = { ...mine(call), ...call.body }
          refuseUsedNumbers(call.records, path, doc, mine(call))
          call.records.put(path, doc)
          call.announce('siswa_update', { id: doc.id })
          return { data: show(call, path, doc), message: 'Profil berhasil diperbarui.' }
        },
      }),
      action({
        method: 'post',
        path: `${path}/telemetry`,
        who: signedIn,
        body: deviceFields,
        run: (call) => {
          const { is_installed, ...device } = call.body
          // The flag is stored under another name, the one the is_app_installed filter reads.
          // Anything but true, including a missing flag, is stored as false.
          call.records.put(path, { ...mine(call), ...device, is_app_installed: is_installed === true })
          return { data: null }
        },
      }),
      ...documentsOf('siswa', 'academic.students', { carers }),
    ],
    fields: { ...ownFields, ...officeFields },
    read: insiders,
    write: 'academic.students',
    update: [...editors, own.user()],
    reserved: Object.fromEntries(
      Object.keys(officeFields).map((field) => [field, [...editors, 'academic.students.create']]),
    ),
  }),
  seeds: { cakrawala: { [path]: seedStudents, [enrolments]: seedEnrolments, 'siswa-dokumen': seedDocuments('siswa') } },
}
