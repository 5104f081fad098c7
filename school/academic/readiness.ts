/*
 * Answers one request with a checklist of the records a school needs before a period begins. It
 * reads the active year and semester, counts classes, staff, pupils and teaching assignments, and
 * turns each count into an item with a flag and a short text. Nothing is stored, so the list
 * reflects the records at the moment of asking.
 */
import { staff } from '../engine/access.ts'
import { text, type Family } from '../engine/action.ts'
import { show } from '../engine/resource.ts'
import type { Kind, Doc } from '../engine/store.ts'
import { activeStaff } from '../teachers/active.ts'
import { homeroomTeachers } from './classes.ts'
import { activeSemester, activeYear } from './periods.ts'

/** How far a school is with its records before a year or semester begins. */
export const readiness: Family = {
  actions: [
    {
      method: 'get',
      path: 'academic/prep-checklist',
      who: staff,
      run: (call) => {
        const { records } = call
        const shown = (kind: Kind, doc: Doc | undefined) => (doc ? show(call, kind, doc) : null)
        const current_year = shown('academic/tahun-pelajaran', activeYear(records))
        const current_semester = shown('academic/semester', activeSemester(records))
        const classes = records.find('academic/kelas', { is_active: true })
        // Counts classes with at least one homeroom teacher, so a class with two still counts
        // once.
        const led = classes.filter(({ id }) => homeroomTeachers(records, id).length).length
        const waiting = ['NAIK', 'TINGGAL'].flatMap((status) => records.find('academic/siswa', { status })).length
        // Only active pupils are looked at, whereas students below counts them in every status.
        const unplaced = records.find('academic/siswa', { status: 'AKTIF', kelas_id: null }).length
        const count = (kind: Kind, match = {}) => records.find(kind, match).length
        const students = count('academic/siswa')

        const item = (key: string, label: string, is_ready: boolean, detail: string) => {
          return { key, label, is_ready, detail }
        }
        // For items where a single row is enough: 12 classes give "12 kelas tercatat", and none
        // gives "Belum ada data" and not ready.
        const counted = (key: string, label: string, rows: number, unit: string) =>
          item(key, label, rows > 0, rows ? `${rows} ${unit} tercatat` : 'Belum ada data')
        // An empty school must not look ready. Pupils therefore need to exist as well as be
        // placed, and homeroom teachers need led above 0, since 0 of 0 classes would otherwise
        // pass as complete. Without an active semester, guru_mapel counts the assignments whose
        // semester_id is null, the ones takePlans hands to the next semester that begins.
        const items = [
          item(
            'tahun_pelajaran',
            'Tahun Pelajaran',
            !!current_year,
            text(current_year?.tahun) || 'Belum ada yang aktif',
          ),
          item(
            'semester',
            'Semester',
            !!current_semester,
            text(current_semester?.nama_semester) || 'Belum ada yang aktif',
          ),
          counted('kelas', 'Kelas', classes.length, 'kelas'),
          counted('guru', 'Guru', activeStaff(records).length, 'guru dan staf'),
          item(
            'siswa_baru',
            'Siswa Baru',
            students > 0 && !unplaced,
            unplaced ? `${unplaced} siswa belum punya kelas` : students ? 'Semua punya kelas' : 'Belum ada data',
          ),
          item(
            'siswa_transisi',
            'Siswa Transisi',
            !waiting,
            waiting ? `${waiting} siswa menunggu semester baru` : 'Tidak ada',
          ),
          item('wali_kelas', 'Wali Kelas', led > 0 && led === classes.length, `${led} dari ${classes.length} kelas`),
          counted(
            'guru_mapel',
            'Penugasan Guru',
            count('kurikulum/guru-mapel', { semester_id: current_semester?.id ?? null }),
            'penugasan',
          ),
        ]
        return { data: { current_year, current_semester, items } }
      },
    },
  ],
}
