import { holdersIn } from '../access/people.ts'
import { text } from '../engine/action.ts'
import type { Doc, Records, Row } from '../engine/store.ts'

type Reader = Pick<Records, 'get' | 'find'>

/** Who holds the post in the organisation chart: of the active school year, or of the one that is named. */
export function principalInChart(records: Reader, tahun_pelajaran_id?: string) {
  const post = records.find('academic/struktur-organisasi', { kode: 'KEPALA_SEKOLAH' })[0]
  return records.get('academic/guru', holdersIn(records, post?.id, tahun_pelajaran_id)[0]?.guru_id)
}

/** Who signs for the school: whom its profile names, else the chart. Nobody signs with another person's number. */
export function principalOf(records: Reader, { kepala_sekolah, nip_kepala }: Doc) {
  const named = text(kepala_sekolah).trim()
  const head = principalInChart(records)
  if (!named) return { nama: head?.nama_guru ?? null, nip: head?.nip ?? null }
  return { nama: named, nip: text(nip_kepala).trim() || (named === head?.nama_guru ? head.nip : null) }
}

/** Who signs the papers of a school year: in the active one whoever does so today. One that is over keeps its own. */
export function principalIn(records: Records, year?: Row<'academic/tahun-pelajaran'>) {
  const school = records.tenant()
  if (school && (!year || year.is_active)) return principalOf(records, school)
  const kept = records.get('rapor/pengaturan', year?.id)
  if (kept?.kepsek_nama) return { nama: kept.kepsek_nama, nip: kept.kepsek_nip ?? null }
  const head = principalInChart(records, year?.id)
  return { nama: head?.nama_guru ?? null, nip: head?.nip ?? null }
}
