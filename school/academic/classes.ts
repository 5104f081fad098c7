/*
 * Defines how classes are listed, saved, closed, removed and read from an imported sheet, and
 * seeds the first ones. Homeroom teachers and the number of pupils are not fields of a class: they
 * are worked out from the posts in the organisation structure and from the pupils' own records. A
 * class that history names is to be closed and not deleted. Closing notes the day in `closed_on`,
 * and opening again turns the time since then into a period without lessons.
 */
import { holdersIn } from '../access/people.ts'
import { insiders } from '../engine/access.ts'
import { Refusal, text, type Family } from '../engine/action.ts'
import { is, texts } from '../engine/body.ts'
import { addDays, today } from '../engine/clock.ts'
import { embedded, isSameName, resource } from '../engine/resource.ts'
import type { Records, Row, Seed } from '../engine/store.ts'
import { dropAssignments } from '../teachers/assignments.ts'
import { tidyName } from '../teachers/personal.ts'
import { closePosts, dropRows, keepClass, postsOfClass, refuseWhileNamed } from './posts.ts'
import { placeInTime, stayed } from './seating.ts'

/** The homeroom teachers of a class stand in the organisation structure. */
export const homeroomTeachers = (records: Records, kelas: string) =>
  records
    .find('academic/struktur-organisasi', { kelas_id: kelas, kode: 'WALIKELAS' })
    .flatMap((unit) => holdersIn(records, unit.id).map(({ id, guru_id }) => ({ id, guru_id, kelas_id: kelas })))

/** Who has left keeps his last class, and those placed for the next year already have theirs. */
const presentIn = (records: Records, kelas_id: string) =>
  records.find('academic/siswa', { kelas_id }).filter(({ status }) => ['AKTIF', 'AKTIF_PPDB'].includes(status))

const instead = 'Nonaktifkan saja kelasnya.'
/** Whom the class had may all have been moved since. What they did there goes on naming it. */
const work = {
  'attendance/sesi-absensi': `Jurnal mengajar menyebut kelas ini. ${instead}`,
  'rapor/nilai': `Nilai rapor menyebut kelas ini. ${instead}`,
  'kurikulum/wali-kelas/jurnal': `Jurnal wali kelas menyebut kelas ini. ${instead}`,
}

/** Before a closed class is opened again: it had no lessons meanwhile, so nobody has missed one. */
function keepClosedDays(records: Records, { id, nama_kelas, closed_on }: Row<'academic/kelas'>) {
  const tanggal_selesai = addDays(today(), -1)
  // The period ends yesterday, as there may be lessons again from today. Closed on 3 March and
  // opened on 10 March, it runs from 3 to 9 March. A class opened on the day it was closed has
  // missed no whole day, so nothing is kept.
  if (!closed_on || closed_on > tanggal_selesai) return
  records.put('kurikulum/periode-kbm/lama', {
    id: `${id}/${closed_on}`,
    nama: `${nama_kelas} nonaktif`,
    tipe: 'NON_KBM',
    tanggal_mulai: closed_on,
    tanggal_selesai,
    target_kelas_ids: [id],
  })
}

/** Registered for a semester to come, as promotion leaves them. */
function isAwaiting(records: Records, kelas_id: string) {
  // Without an active semester nothing can count as still to come, and the answer is false.
  // Registrations for the running semester or an earlier one do not count either.
  const [running] = records.find('academic/semester', { is_active: true })
  return records.find('academic/siswa-akademik', { kelas_id }).some(({ semester_id, status }) => {
    const semester = records.get('academic/semester', semester_id)
    const isComing = !!running && !!semester && placeInTime(records, semester) > placeInTime(records, running)
    return isComing && stayed.includes(status)
  })
}

export const classes: Family = {
  actions: resource('academic/kelas', {
    search: ['nama_kelas'],
    filters: {
      tingkat: 'number',
      jurusan_id: 'id',
      is_active: 'flag',
      // A class can have several homeroom teachers; one match is enough.
      guru_id: ({ id }, guru, records) => homeroomTeachers(records, id).some(({ guru_id }) => guru_id === guru),
    },
    one: { Jurusan: 'academic/jurusan' },
    count: { Siswa: 'academic/siswa.kelas_id', Riwayat: 'academic/siswa-akademik.kelas_id' },
    // `_count` gets the same number as `jumlah_siswa`, so both leave out pupils who have left but
    // still name this class.
    derive: ({ id }, viewer) => {
      const jumlah_siswa = presentIn(viewer.records, id).length
      return {
        WaliKelas: homeroomTeachers(viewer.records, id).map((post) => ({
          ...post,
          Guru: embedded(viewer, 'academic/guru', post.guru_id),
        })),
        jumlah_siswa,
        _count: { Siswa: jumlah_siswa },
      }
    },
    defaults: { is_active: true, jurusan_id: null },
    required: { nama_kelas: 'Nama kelas wajib diisi.' },
    unique: { nama_kelas: 'Nama kelas sudah digunakan.' },
    keepWhile: {
      Siswa: 'Kelas masih memiliki siswa terdaftar.',
      Riwayat:
        'Riwayat, rapor, dan buku induk siswa menyebut kelas ini dan akan kehilangannya. Nonaktifkan saja kelasnya.',
    },
    saved: ({ records }, kelas, before) => {
      // Two groups hold a class open: pupils who are in it now, and those registered in it for a
      // later semester, whose own record may still name another class.
      if (kelas.is_active === false && (presentIn(records, kelas.id).length || isAwaiting(records, kelas.id))) {
        throw new Refusal(409, 'Kelas masih memiliki siswa terdaftar.')
      }
      // A class that was never closed has no `closed_on`, so an ordinary save passes through here
      // without effect. Opening clears that day in the next step, and later saves do not keep the
      // same closure again.
      if (kelas.is_active) keepClosedDays(records, kelas)
      // Only a change of state touches the day: editing a class that stays closed leaves its
      // closing day as it was.
      if (before && kelas.is_active !== before.is_active)
        records.put('academic/kelas', { ...kelas, closed_on: kelas.is_active ? undefined : today() })
      keepClass(records, kelas)
    },
    removed: (call, kelas) => {
      const { records } = call
      // The refusal comes before anything is dropped, since lesson journals, report grades and
      // homeroom journals go on naming the class.
      refuseWhileNamed(records, work, { kelas_id: kelas.id })
      closePosts(call, postsOfClass(kelas))
      // Messages are found through their thread, so they have to go first. Once the threads are
      // dropped below, nothing would lead from the class to its messages.
      for (const { id } of records.find('messenger/thread', { kelas_id: kelas.id }))
        dropRows(records, ['messenger/message'], { thread_id: id })
      const planned = ['kurikulum/jadwal-kbm', 'academic/jadwal-kontrak-kbm', 'messenger/thread'] as const
      dropRows(records, planned, { kelas_id: kelas.id })
      dropAssignments(call, { kelas_id: kelas.id })
    },
    sheet: {
      columns: { nama_kelas: 'Nama Kelas', tingkat: 'Tingkat', jurusan: 'Jurusan' },
      exported: { 'Wali Kelas': null, 'Jumlah Siswa': null, Status: null },
      key: ['nama_kelas'],
      read: ({ jurusan, tingkat, ...cells }, records) => {
        const row = { ...cells, nama_kelas: tidyName(text(cells.nama_kelas)) }
        // An empty cell would mean a major without a code.
        const majors = jurusan ? records.find('academic/jurusan') : []
        // Names and codes are each major's own; two may share a short name.
        const [major, another] =
          (['nama', 'kode', 'singkatan'] as const)
            .map((field) => majors.filter((one) => isSameName(one[field], jurusan)))
            .find(({ length }) => length > 0) ?? []
        // Name, code and short name are tried in this order, and the first field with a match
        // decides. A cell that equals one major's code is therefore never compared with short
        // names.
        if (another) throw new Refusal(409, `"${jurusan}" adalah singkatan beberapa jurusan. Isi nama atau kodenya.`)
        // Lets through 1 to 13 without leading zeros: `10` passes, while `0`, `07`, `14` and an
        // empty cell are refused.
        if (!/^(1[0-3]?|[2-9])$/.test(tingkat ?? '')) throw new Refusal(422, 'Tingkat harus antara 1-13.')
        // The export's word for a class without a major.
        if (jurusan === 'Umum' && !major) return { ...row, tingkat: Number(tingkat) }
        // A major that is really called Umum goes before the export's word, because the line above
        // only applies when none was found.
        if (jurusan && !major) throw new Refusal(422, `Jurusan "${jurusan}" tidak ditemukan.`)
        // For an empty cell `jurusan_id` is left out of the row and not set to null.
        return { ...row, tingkat: Number(tingkat), ...(major && { jurusan_id: major.id }) }
      },
    },
    fields: {
      ...texts('nama_kelas', 'device_id'),
      tingkat: is.number,
      jurusan_id: is.id,
      is_active: is.flag,
    },
    read: insiders,
    write: 'academic.classes',
  }),
  seeds: { cakrawala: { 'academic/kelas': seedClasses } },
}

const grades = { X: 10, XI: 11, XII: 12 }

function seedClasses(school: Parameters<Seed>[0]): Row<'academic/kelas'>[] {
  const majors = school.find('academic/jurusan').filter(({ id }) => id !== 'ULW')
  const names = Object.entries(grades).flatMap(([roman, tingkat]) =>
    majors.flatMap(({ id: jurusan_id }) => {
      // AKL gets two classes in each grade, such as `X AKL 1` and `X AKL 2`, and the other majors
      // one.
      const isTwice = jurusan_id === 'AKL'
      return (isTwice ? [1, 2] : [1]).map(
        (number) => [`${roman} ${jurusan_id} ${number}`, tingkat, jurusan_id] as const,
      )
    }),
  )
  // One class just planned, one already closed: without pupils, without a teacher.
  names.push(['X DKV 2', 10, 'DKV'], ['XII MPLB 2', 12, 'MPLB'])
  return names.map(([nama_kelas, tingkat, jurusan_id]) => {
    // `X DKV 2` becomes `x-dkv-2`. `attended` leaves out the two empty classes by these ids, so a
    // change to their names or to this rule has to be made there too.
    const id = nama_kelas.replaceAll(' ', '-').toLowerCase()
    return { id, nama_kelas, tingkat, jurusan_id, is_active: nama_kelas !== 'XII MPLB 2', device_id: null }
  })
}

/** Classes that pupils sit in. */
export const attended = (school: Parameters<Seed>[0]) =>
  school.find('academic/kelas').filter(({ id }) => !['x-dkv-2', 'xii-mplb-2'].includes(text(id)))
