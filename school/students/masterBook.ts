/*
 * Answers for the school's master book: a paged list, an alphabetical index and the full record of
 * one student. The list and the index share `listed`, which picks the students of the year asked
 * for, and `rowOf`, which shapes a row; both take the class from `classAsked`, so the filter and
 * the class shown agree. The full record ignores the year and gathers the whole course of a
 * student from grades, clubs, projects, internship and graduation. Nothing is written here.
 */
import { classInYear, neverCame } from '../academic/seating.ts'
import { found, text, type Call, type Family } from '../engine/action.ts'
import { paged, show } from '../engine/resource.ts'
import type { Records, Row } from '../engine/store.ts'
import { courseOf, finalOf, lastClassOf, meanOf, subjectsOf } from '../grades/book.ts'
import { clubResultsOf } from '../grades/clubs.ts'
import { ratingsOf } from '../grades/p5.ts'
import { takenBy } from '../grades/religions.ts'
import { finalsOf } from '../grades/transcripts.ts'
import { careerOf } from '../internship/masterBook.ts'
import { graduationLetters } from '../office/graduates.ts'
import { cadetResultOf } from '../student-affairs/cadetGrades.ts'
import { officeHolders } from './keepers.ts'

const path = 'academic/buku-induk'
const who = ['academic.students.view.list', ...officeHolders]
type Student = Row<'academic/siswa'>

const yearAsked = ({ records, query }: Call) => records.get('academic/tahun-pelajaran', query.tahun_pelajaran_id)

/**
 * A registration counts unless `neverCame` says that the student did not turn up for it.
 */
const wasEnrolled = ({ records, query: { tahun_pelajaran_id } }: Call, siswa: Student) =>
  records
    .find('academic/siswa-akademik', { siswa_id: siswa.id, tahun_pelajaran_id })
    .some((seat) => !neverCame(records, siswa, seat))

/** In which class a student was in the year asked for, else last. Of an earlier year, only its own lists know that. */
function classAsked(call: Call, siswa: Student) {
  const { records } = call
  const year = yearAsked(call)
  // For a past year there is no fallback: without a registration the class is undefined, so
  // today's class is not shown as that of an earlier year.
  if (year && !year.is_active) return wasEnrolled(call, siswa) ? classInYear(records, siswa, year.id) : undefined
  return (year && classInYear(records, siswa, year.id)) ?? lastClassOf(records, siswa)
}

/** Who was at the school in the year asked for, those who have left since included. */
function listed(call: Call) {
  const { records, query } = call
  const year = yearAsked(call)
  // `2026/2027` gives 2026. Without a year this is NaN, which `!start` below treats as no limit in
  // time.
  const start = Number(year?.tahun.slice(0, 4))
  const passes = (siswa: Student) => {
    // The filters for class, level and programme use the class of the year asked for, so
    // `kelas_id` finds those who sat there then.
    const kelas = classAsked(call, siswa)
    const { status, jenis_kelamin, tanggal_masuk, tanggal_keluar, nama_siswa } = siswa
    // The keys are the names of the query's parameters, because the filter below looks each of
    // them up in the query. Renaming one here ends that filter without an error.
    const facts = {
      status,
      kelas_id: kelas?.id,
      gender: jenis_kelamin,
      tingkat: kelas?.tingkat,
      jurusan_id: kelas?.jurusan_id,
      angkatan: tanggal_masuk?.slice(0, 4),
      huruf: nama_siswa[0]?.toUpperCase(),
    }
    // A registration suffices; else the dates decide, compared as text. For 2026/2027 the student
    // must have come before `2027-07` and, if gone, have left in `2026-07` or later. An entry on
    // `2027-07-01` sorts after `2027-07` and belongs to the next year. An earlier year demands an
    // entry date, while the active year does without one. Whoever left before the day of entry was
    // never here.
    const wasHere =
      !start ||
      wasEnrolled(call, siswa) ||
      ((year?.is_active || !!tanggal_masuk) &&
        text(tanggal_masuk) < `${start + 1}-07` &&
        // Some withdraw before their first day.
        (!tanggal_keluar || (tanggal_keluar >= `${start}-07` && tanggal_keluar >= text(tanggal_masuk).slice(0, 10))))
    // The three are joined into one text, so a part of the name, the NIS or the NISN is enough.
    const isFound = [nama_siswa, siswa.nis, siswa.nisn]
      .join(' ')
      .toLowerCase()
      .includes(text(query.search).trim().toLowerCase())
    // Candidates are hidden until the query names a status. A filter that is absent or empty lets
    // everyone pass.
    return (
      wasHere &&
      isFound &&
      (!!query.status || status !== 'CALON') &&
      Object.entries(facts).every(([name, value]) => !query[name] || query[name] === text(value))
    )
  }
  return records.find('academic/siswa').filter(passes)
}

function rowOf(call: Call, siswa: Student) {
  const { id, nis, nisn, nama_siswa, foto, status, tanggal_masuk } = siswa
  const Kelas = { nama_kelas: classAsked(call, siswa)?.nama_kelas }
  return { id, nis, nisn, nama_siswa, status, tanggal_masuk, foto_url: foto, Kelas }
}

function recordOf(call: Call) {
  const { records, id: siswa_id } = call
  const siswa = found(records.get('academic/siswa', siswa_id))
  // The key picks the fields, so `ayah` reads `nama_ayah`, `no_hp_ayah` and `pekerjaan_ayah`.
  // Parents without a name are dropped further down.
  const parents = (
    [
      ['ayah', 'Ayah'],
      ['ibu', 'Ibu'],
      ['wali', 'Wali'],
    ] as const
  ).map(([key, hubungan]) => ({
    hubungan,
    nama: siswa[`nama_${key}`],
    no_hp: siswa[`no_hp_${key}`],
    pekerjaan: siswa[`pekerjaan_${key}`],
  }))
  // Loaded once for the student and then shared out among the semesters below.
  const projects = ratingsOf(records, { siswa_id }).map((rating) => ({
    ...rating,
    Projek: records.get('rapor/p5/projek', rating.projek_id),
  }))
  // `show` comes first in the spread, so fields set after it win where names are equal. The
  // subjects pass through `takenBy` before their final grades are worked out, so subjects it
  // leaves out get no line. Cadet results join those of the clubs, with `nama` renamed to
  // `nama_eskul`, to give both the same shape.
  return {
    ...show(call, 'academic/siswa', siswa),
    email: records.get('user', siswa.user_id)?.email,
    OrangTuaSiswa: parents.filter(({ nama }) => nama),
    SiswaAkademik: courseOf(records, siswa).map(({ semester, kelas, tahun }) => ({
      TahunPelajaran: { tahun },
      Semester: semester,
      Kelas: kelas,
      status: records.find('academic/siswa-akademik', { siswa_id, semester_id: semester.id })[0]?.status,
      NilaiSiswa: takenBy(
        records,
        siswa,
        subjectsOf(records, kelas, semester).map((mapel) => ({ sheet: { kelas, mapel, semester } })),
      ).map(({ sheet }) => ({
        Mapel: { nama_mapel: sheet.mapel.nama_mapel },
        nilai_rapor_final: finalOf(records, siswa_id, sheet),
      })),
      // A project without a semester runs through its year.
      P5NilaiSiswa: projects.filter(
        ({ Projek }) =>
          Projek?.tahun_pelajaran_id === semester.tahun_pelajaran_id &&
          (Projek.semester_id || semester.id) === semester.id,
      ),
      NilaiEskul: [
        ...clubResultsOf(records, siswa_id, semester).map((result) => ({
          ...result,
          nama_eskul: records.get('academic/jenis-kegiatan-master', result.jenis_kegiatan_id)?.nama,
        })),
        ...cadetResultOf(records, siswa, kelas.id, semester.id).map(({ nama, ...result }) => ({
          ...result,
          nama_eskul: nama,
        })),
      ],
    })),
    PrestasiSiswa: records.find('kesiswaan/prestasi', { siswa_id }).map((one) => ({
      nama_kegiatan: one.nama_prestasi,
      tingkat: one.tingkat_prestasi,
      tahun: one.tanggal.slice(0, 4),
    })),
    ...careerOf(records, siswa_id),
    KelulusanSiswa: siswa.status === 'LULUS' ? graduationOf(records, siswa) : null,
  }
}

/**
 * Takes the last letter that names the student, so a later one replaces an earlier. The average is
 * a mean of the subjects' means: each subject weighs the same, however many grades it has.
 */
const graduationOf = (records: Records, siswa: Student) => ({
  nomor_skl: graduationLetters(records).findLast(({ siswa_id }) => siswa_id === siswa.id)?.nomor_dokumen,
  tanggal_lulus: siswa.tanggal_keluar,
  status_kelulusan: 'LULUS',
  rata_rata_nilai: meanOf(finalsOf(records, siswa).subjects.map(({ mean }) => mean)),
})

export const masterBook: Family = {
  actions: [
    { method: 'get', path, who, run: (call) => paged(call.query, listed(call), (siswa) => rowOf(call, siswa)) },
    {
      method: 'get',
      path: `${path}/klapper`,
      who,
      run: (call) => {
        // Sorted before paging, so the index numbers run on: with 20 rows a page, the second page
        // begins at 21. They count within the filtered list, and a narrower filter numbers anew
        // from 1.
        const sorted = listed(call).sort((a, b) => a.nama_siswa.localeCompare(b.nama_siswa))
        return paged(call.query, sorted, (siswa) => ({
          ...rowOf(call, siswa),
          klapperNo: sorted.indexOf(siswa) + 1,
        }))
      },
    },
    { method: 'get', path: `${path}/:id`, who, run: (call) => ({ data: recordOf(call) }) },
  ],
}
