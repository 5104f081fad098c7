import { homeroomHolders as holdersNow } from '../access/people.ts'
import { text } from '../engine/action.ts'
import type { Doc, Records } from '../engine/store.ts'

type Reader = Pick<Records, 'get' | 'find'>

/** Who holds the post in the organisation chart: of the active school year, or of the one that is named. */
export function principalInChart(records: Reader, tahun_pelajaran_id?: string) {
  const post = records.find('academic/struktur-organisasi', { kode: 'KEPALA_SEKOLAH' })[0]
  const holders = tahun_pelajaran_id
    ? records.find('academic/struktur-anggota', { struktur_id: post?.id, tahun_pelajaran_id })
    : holdersNow(records, post?.id)
  return records.get('academic/guru', holders[0]?.guru_id)
}

/** Who signs for the school: whom its profile names, else the chart. Nobody signs with another person's number. */
export function principalOf(records: Reader, { kepala_sekolah, nip_kepala }: Doc) {
  const named = text(kepala_sekolah).trim()
  const head = principalInChart(records)
  if (!named) return { nama: head?.nama_guru ?? null, nip: head?.nip ?? null }
  return { nama: named, nip: text(nip_kepala).trim() || (named === head?.nama_guru ? head.nip : null) }
}
