/*
 * Finds the pupils whose final grade is below `KKM`, and takes the grades of their second try. The
 * radar goes through the sheets of one class, or through those that the user teaches, and gives
 * every pupil a status; the matrix sets one pupil's final grades side by side over the semesters.
 * Saving and radar are tied together by `catatan_remedial`: the post sends it along even when it
 * is blank, and its presence tells a second try from a first.
 */
import { mapSlots } from '../../src/grades/nilai.ts'
import type { GradeMatrix, RemedialRadarRow } from '../../src/grades/remedial/rules.ts'
import { staff, where } from '../engine/access.ts'
import { action, Refusal, text, type Call, type Family } from '../engine/action.ts'
import { is, required } from '../engine/body.ts'
import {
  about,
  classReaders,
  gradeOf,
  kelasIn,
  KKM,
  saveGrade,
  semesterIn,
  subjectsOf,
  teachersOf,
  type Grade,
} from './book.ts'
import { allowedPupil, pupilReaders } from './card.ts'
import { assignedSheets, namesOf } from './progress.ts'
import { takersOf } from './religions.ts'
import { openSheet, score, sheetFields, writers } from './sheets.ts'
import { finalsOf } from './transcripts.ts'

/** Who has passed without a second try is not on the radar. */
function statusOf(grade: Grade | undefined) {
  const value = grade?.nilai_rapor_final ?? null
  if (value === null) return 'unassessed'
  // A grade equal to `KKM` has passed.
  if (value < KKM) return 'needs_remedial'
  // Compares with undefined and not with an empty text, so a second try saved without a remark is
  // `completed` too.
  return grade?.catatan_remedial === undefined ? undefined : 'completed'
}

function sheetsAsked({ records, query, user, allowed }: Call) {
  const semester = semesterIn(records, query)
  if (!query.kelas_id) {
    // An empty row has no `kelas_id`, which is just what the staff rule of this path asks for.
    allowed({})
    return assignedSheets(records, semester).filter(({ teachers }) => teachers.includes(text(user.guru_id)))
  }
  const kelas = kelasIn(records, query)
  allowed(about({ kelas, semester }))
  const teachers = teachersOf(records, kelas, semester.id)
  // Unlike the sheets above, these include subjects without a teacher, which get an empty list.
  return subjectsOf(records, kelas, semester).map((mapel) => ({
    sheet: { kelas, mapel, semester },
    teachers: teachers.get(mapel.id) ?? [],
  }))
}

const urgency = ['needs_remedial', 'completed', 'unassessed']

function radar(call: Call) {
  const { records, query } = call
  const rows = sheetsAsked(call).flatMap(({ sheet, teachers }) => {
    const { kelas, mapel, semester } = sheet
    return takersOf(records, sheet).flatMap((siswa): RemedialRadarRow[] => {
      const grade = gradeOf(records, siswa.id, sheet)
      const status = statusOf(grade)
      // Drops those who passed at the first try, then applies the filter from the query. A status
      // that does not exist matches nobody and gives an empty list, not an error.
      if (!status || (query.status && query.status !== status)) return []
      const row = {
        id: `${siswa.id}:${mapel.id}`,
        status,
        siswa_id: siswa.id,
        nama_siswa: siswa.nama_siswa,
        nis: text(siswa.nis),
        kelas_id: kelas.id,
        nama_kelas: kelas.nama_kelas,
        mapel_id: mapel.id,
        nama_mapel: mapel.nama_mapel,
        nama_guru: namesOf(records, teachers),
        nilai_saat_ini: grade?.nilai_rapor_final ?? null,
        kkm: KKM,
        catatan_remedial: text(grade?.catatan_remedial),
        tahun_pelajaran_id: semester.tahun_pelajaran_id,
        semester_id: semester.id,
      }
      return [row]
    })
  })
  // The place in `urgency` is the sort key. The sort is stable, so within a status the rows keep
  // their order by sheet and pupil.
  return { data: rows.toSorted((a, b) => urgency.indexOf(a.status) - urgency.indexOf(b.status)) }
}

function matrix(call: Call): GradeMatrix {
  const { columns, subjects } = finalsOf(call.records, allowedPupil(call, call.query.siswa_id))
  // The last column that has a semester is as far as the pupil has come. Columns with a higher
  // index are marked as future ones.
  const reached = columns.findLast(({ semester }) => semester)?.index ?? 0
  const rows = subjects.map(({ mapel_id, mapel_name, kode_mapel, finals, mean }) => {
    // A missing grade is read as `KKM` itself and so is never red. If `KKM` were 75, then 70,
    // nothing and 80 would make only the first semester red.
    const red_semesters = columns.map(({ index }) => index).filter((index) => (finals[index] ?? KKM) < KKM)
    const scores = columns.map(({ index }) => [
      index,
      { nilai: finals[index] ?? null, status: red_semesters.includes(index) ? 'red' : null },
    ])
    return {
      mapel_id,
      nama_mapel: mapel_name,
      kode_mapel,
      scores: Object.fromEntries(scores),
      rata_rata: mean,
      has_red: red_semesters.length > 0,
      red_semesters,
      has_scores: mean !== null,
    }
  })
  const red = rows.filter(({ has_red }) => has_red).map(({ nama_mapel }) => nama_mapel)
  // The semester record is taken out of each column, and only what the flags say about it is sent.
  return {
    columns: columns.map(({ semester, ...column }) => ({
      ...column,
      is_current: !!semester?.is_active,
      is_future: column.index > reached,
    })),
    rows,
    summary: {
      total_mapel_merah: red.length,
      daftar_mapel_merah: red,
      is_all_unassessed: !rows.some(({ has_scores }) => has_scores),
    },
  }
}

export const remedial: Family = {
  actions: [
    // Without a class, everybody gets the sheets that they teach.
    {
      method: 'get',
      path: 'rapor/remedial',
      who: [...classReaders, where(staff, ({ kelas_id }) => !kelas_id)],
      run: radar,
    },
    { method: 'get', path: 'rapor/matriks', who: pupilReaders, run: (call) => ({ data: matrix(call) }) },
    action({
      method: 'post',
      path: 'rapor/remedial',
      who: writers,
      body: {
        ...sheetFields,
        siswa_id: required(is.id),
        ...mapSlots(() => score),
        nilai_rapor_final: score,
        catatan_remedial: is.text,
      },
      run: (call) => {
        const { records, body } = call
        const { sheet, pupils } = openSheet(call, body)
        // The body names the pupil apart from the sheet, so the pupil has to be among those of the
        // opened sheet. Otherwise a grade could be written for somebody of another class.
        if (!pupils.some(({ id }) => id === body.siswa_id))
          throw new Refusal(422, 'Siswa tidak terdaftar di kelas ini.')
        // What the body leaves out is handed on as null, so the page has to send all grades of the
        // pupil and not just the changed ones.
        const data = saveGrade(records, body.siswa_id, sheet, {
          ...mapSlots((slot) => body[slot] ?? null),
          nilai_rapor_final: body.nilai_rapor_final ?? null,
          catatan_remedial: text(body.catatan_remedial),
        })
        call.announce('nilai_update')
        return { data, message: 'Nilai remedial disimpan.' }
      },
    }),
  ],
}
