// Who sits a session. A student's own pages ask for nobody, and do without this code.
import { kelasQueries } from '@/academic/classes/queries'
import { cache } from '@/core/cache'
import { naturalCompare } from '@/core/order'
import { chosen, dayOf } from '@/core/records'
import { orNone } from '@/core/request'
import { siswaQueries } from '@/students/queries'
import { isAttending, type Siswa } from '@/students/rules'

import { cleanParticipant } from './answers'
import { cbtApi } from './api'
import { schoolDayAndTime, type ExamParticipant, type JadwalUjian } from './rules'

/** Of their classes, participants may tell only the names. */
async function withClassIds(read: ExamParticipant[]) {
  if (read.every(({ Siswa: { Kelas } }) => !Kelas || Kelas.id)) return read
  const classes = await cache.fetchQuery(kelasQueries.whole({})).catch(orNone)
  const ids = new Map(classes.map(({ id, nama_kelas }) => [nama_kelas, id]))
  return read.map((one) => {
    const { Kelas } = one.Siswa
    return Kelas ? { ...one, Siswa: { ...one.Siswa, Kelas: { id: ids.get(Kelas.nama_kelas), ...Kelas } } } : one
  })
}

/** Subjects write "Khonghucu", students' records "Konghucu". */
const faithIn = (text: string) => /islam|kristen|katolik|hindu|buddha|onghucu/i.exec(text)?.[0].toLowerCase()

/** Whether a student of its classes is to sit a session. In a class of several faiths, each has its own paper. */
function isMeant({ tanggal_mulai, display_mapel, setting_keamanan: { target_siswa_ids: named } }: JadwalUjian) {
  const [{ day }, faith] = [schoolDayAndTime(tanggal_mulai), faithIn(display_mapel)]
  return (siswa: Siswa) => {
    if (named?.length) return named.includes(siswa.id)
    const wasThere = dayOf(siswa.tanggal_masuk) <= day && (isAttending(siswa) || dayOf(siswa.tanggal_keluar) >= day)
    return wasThere && (!faith || !siswa.agama || faithIn(siswa.agama) === faith)
  }
}

/** Everybody who is to sit a session, by name. Only who has begun has a record of it. */
export async function readParticipants(jadwal: JadwalUjian, params?: { tanpa_ttd: true }) {
  const { target_kelas_ids, tahun_pelajaran_id, semester_id } = jadwal
  const studentsOf = (kelas_id: string) =>
    cache.fetchQuery(siswaQueries.whole(chosen({ kelas_id, tahun_pelajaran_id, semester_id }))).catch(orNone)
  const [read, ...classes] = await Promise.all([
    cbtApi.getPesertaList(jadwal.id, params),
    ...target_kelas_ids.map(studentsOf),
  ])
  const known = new Set(read.map(({ siswa_id }) => siswa_id))
  const awaited = classes
    .flat()
    .filter(isMeant(jadwal))
    .filter(({ id }) => !known.has(id))
    .map(({ id, nama_siswa: nama_lengkap, nis, nisn, Kelas }) =>
      cleanParticipant({ id: `standby-${id}`, siswa_id: id, Siswa: { nama_lengkap, nis, nisn, Kelas } }),
    )
  const all = await withClassIds([...read, ...awaited])
  return all.sort((a, b) => naturalCompare(a.Siswa.nama_lengkap, b.Siswa.nama_lengkap))
}
