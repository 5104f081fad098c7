/*
 * Builds the club and member queries under 'nilai-eskul', one from each API read.
 */
import { raporApi } from '@/grades/api'
import { whenChosen } from '@/grades/queries'

export const eskulQueries = {
  clubs: whenChosen('nilai-eskul', 'clubs', raporApi.getEskulKegiatan, ['jenis-kegiatan', 'struktur']),
  members: whenChosen('nilai-eskul', 'members', raporApi.getNilaiEskul, ['siswa', 'kegiatan']),
}
