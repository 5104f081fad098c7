// Who sits a session. A student's own pages ask for nobody, and do without this code.
import { kelasQueries } from '@/academic/classes/queries'
import { cache } from '@/core/cache'
import { orNone } from '@/core/request'

import { cbtApi } from './api'

/** Of their classes, participants may tell only the names. */
export async function readParticipants(jadwalId: string, params?: { tanpa_ttd: true }) {
  const read = await cbtApi.getPesertaList(jadwalId, params)
  if (read.every(({ Siswa: { Kelas } }) => !Kelas || Kelas.id)) return read
  const classes = await cache.fetchQuery(kelasQueries.whole({})).catch(orNone)
  const ids = new Map(classes.map(({ id, nama_kelas }) => [nama_kelas, id]))
  return read.map((one) => {
    const { Kelas } = one.Siswa
    return Kelas ? { ...one, Siswa: { ...one.Siswa, Kelas: { id: ids.get(Kelas.nama_kelas), ...Kelas } } } : one
  })
}
