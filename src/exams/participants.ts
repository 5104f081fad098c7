// Who sits a session. A student's own pages ask for nobody, and do without this code.
import { kelasQueries } from '@/academic/classes/queries'
import { tahunPelajaranQueries } from '@/academic/periods/queries'
import { cache } from '@/core/cache'
import { dayOf } from '@/core/records'
import { orNone, orNull } from '@/core/request'
import { siswaQueries } from '@/students/queries'
import { sitsInClass } from '@/students/rules'

import { cleanParticipant } from './answers'
import { cbtApi } from './api'
import type { ExamParticipant } from './rules'

/** Some servers tell of the participants' classes only the names. */
async function withClassIds(read: ExamParticipant[]) {
  if (read.every(({ Siswa: { Kelas } }) => !Kelas || Kelas.id)) return read
  const classes = await cache.fetchQuery(kelasQueries.whole({})).catch(orNone)
  const ids = new Map(classes.map(({ id, nama_kelas }) => [nama_kelas, id]))
  return read.map((one) => {
    const { Kelas } = one.Siswa
    return Kelas ? { ...one, Siswa: { ...one.Siswa, Kelas: { id: ids.get(Kelas.nama_kelas), ...Kelas } } } : one
  })
}

/**
 * Who is still awaited, or was absent: some servers list only those who have begun, and nobody else could be let in late or
 * make the exam up. A past year's class has others by now.
 */
async function notListed(jadwalId: string, listed: ExamParticipant[]) {
  // Whoever knows this of everybody lists everybody.
  if (listed.some(({ is_newcomer }) => is_newcomer !== undefined)) return []
  const [jadwal, years] = await Promise.all([
    cache
      .fetchQuery({
        queryKey: ['jadwal-ujian', 'detail', jadwalId],
        meta: { shows: ['bank-soal', 'soal-ujian'] },
        queryFn: () => cbtApi.getJadwalById(jadwalId),
        staleTime: Infinity,
      })
      .catch(orNull),
    cache.fetchQuery(tahunPelajaranQueries.whole()).catch(orNone),
  ])
  const isPast = years.some(({ id, is_active }) => id === jadwal?.tahun_pelajaran_id && !is_active)
  if (!jadwal || isPast) return []
  const named = jadwal.setting_keamanan.target_siswa_ids ?? []
  // In a class of several faiths each sits its own paper.
  const spelt = (text = '') => text.toLowerCase().replace('khong', 'kong') // subjects write "Khonghucu", records "Konghucu"
  const faith = spelt(/\bagama (?!dan\b)(\p{L}+)/iu.exec(jadwal.display_mapel)?.[1])
  const classes = await Promise.all(
    jadwal.target_kelas_ids.map((kelas_id) => cache.fetchQuery(siswaQueries.whole({ kelas_id })).catch(orNone)),
  )
  const known = new Set(listed.map(({ siswa_id }) => siswa_id))
  return classes
    .flat()
    .filter(
      (siswa) =>
        sitsInClass(siswa) &&
        !known.has(siswa.id) &&
        // Nobody has missed what the class sat before they came.
        dayOf(siswa.tanggal_masuk) <= dayOf(jadwal.tanggal_mulai) &&
        (!named.length || named.includes(siswa.id)) &&
        (!faith || !siswa.agama || spelt(siswa.agama).includes(faith)),
    )
    .map(({ id, nama_siswa, nis, nisn, Kelas }) =>
      cleanParticipant({
        id: `standby-${id}`,
        siswa_id: id,
        Siswa: { nama_lengkap: nama_siswa, nis: nis ?? '', nisn: nisn ?? '', Kelas },
      }),
    )
}

/** While a class or the years cannot be read, this fails: the minutes would leave out who was absent. */
export async function readParticipants(jadwalId: string, params?: { tanpa_ttd: true }) {
  const listed = await withClassIds(await cbtApi.getPesertaList(jadwalId, params))
  return [...listed, ...(await notListed(jadwalId, listed))]
}
