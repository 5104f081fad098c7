/*
 * Deletes what other records hold about a student, and offers a preview of the effect and a route
 * that deletes all students. The link is siswa_id in each kind listed here, and user_id for the
 * account. The student's own row is not touched by removeTraces; its caller removes that.
 */
import { found, text, type Call, type Family } from '../engine/action.ts'
import type { Kind, Row } from '../engine/store.ts'

const path = 'academic/siswa'

/** What goes with a student. A family that keeps more by `siswa_id` names its kind here. */
const belongings: Kind[] = [
  'academic/siswa-akademik',
  'academic/struktur-anggota',
  'attendance/absen-siswa',
  'attendance/anggota-kegiatan-eskul',
  'attendance/backfill',
  'attendance/gerbang',
  'attendance/wajah',
  'bpbk/asesmen',
  'bpbk/cases',
  'bpbk/home-visit',
  'bpbk/konseling',
  'bpbk/pemanggilan',
  'bpbk/rujukan',
  'cbt/peserta',
  'kurikulum/wali-kelas/permohonan-izin',
  'portal/skl',
  'hubin/absensi',
  'hubin/bkk/lamaran',
  'hubin/penempatan',
  'hubin/tracer',
  'correspondence/clearance',
  'kesiswaan/nilai-ketarunaan',
  'kesiswaan/pelanggaran',
  'kesiswaan/piket',
  'kesiswaan/prestasi',
  'messenger/message',
  'messenger/thread',
  'pleno/candidates',
  'rapor/eskul',
  'rapor/nilai',
  'rapor/p5/nilai',
  'rapor/ringkasan',
  'rapor/ukk/hasil',
  'siswa-status',
]
/**
 * Kept apart because their content lies in berkas under the paper's own id and has to be removed
 * with them.
 */
const papers: Kind[] = ['siswa-dokumen', 'siswa-lampiran']

export function removeTraces({ records, shared, accounts }: Call, { id: siswa_id, user_id }: Row<typeof path>) {
  for (const kind of [...belongings, ...papers]) {
    for (const { id } of records.find(kind, { siswa_id })) {
      records.remove(kind, id)
      if (papers.includes(kind)) records.remove('berkas', id)
    }
  }
  // The shared store is not bound to one school, so the school has to be part of the search: the
  // same student id may occur in another.
  for (const { id } of shared.find('parent-token', { siswa_id, school: records.school })) {
    shared.remove('parent-token', id)
  }
  // Without an account there is no user, login or session to remove.
  if (!user_id) return
  records.remove('user', text(user_id))
  records.remove('login', text(user_id))
  // Sessions are ended as well, so that a student who is signed in does not stay so after the
  // account is gone.
  accounts.endSessions(records.school, user_id)
}

const deleters = ['academic.students.manage', 'academic.students.delete']

export const deletion: Family = {
  actions: [
    {
      method: 'get',
      path: `${path}/:id/deletion-impact`,
      who: deleters,
      // Changes nothing. It counts four of the kinds, not everything that a deletion takes along.
      run: ({ records, id }) => {
        const { nama_siswa } = found(records.get(path, id))
        const count = (kind: Kind) => records.find(kind, { siswa_id: id }).length
        const _count = {
          AbsenSiswa: count('attendance/absen-siswa'),
          AbsenGerbangSiswa: count('attendance/gerbang'),
          SiswaAkademik: count('academic/siswa-akademik'),
          SiswaFaceTemplate: count('attendance/wajah'),
        }
        return { data: { id, nama_siswa, _count } }
      },
    },
    {
      method: 'delete',
      path: `${path}/all`,
      who: 'academic.students.manage',
      run: (call) => {
        const all = call.records.find(path)
        for (const siswa of all) {
          call.records.remove(path, siswa.id)
          // Works after the row is gone because the copy read beforehand still has the id and the
          // user_id.
          removeTraces(call, siswa)
        }
        call.announce('siswa_update')
        return { data: null, message: `${all.length} data siswa berhasil dihapus.` }
      },
    },
  ],
}
