/*
 * Keeps the report-card settings of a school, one row per school year, stored under the id of the
 * year itself. Reads pass through slotOf, which lays the year's own fields and the principal over
 * the stored row, and settingsOf adds what depends on one semester. The PUT merges the sent fields
 * into the stored row and answers with the same slotOf view.
 */
import { holdersOf, insiders } from '../engine/access.ts'
import { action, found, text, type Family } from '../engine/action.ts'
import { is, required, texts } from '../engine/body.ts'
import type { Records, Row } from '../engine/store.ts'
import { principalIn } from '../platform/principal.ts'
import { isGenap, semesterIn, type Semester } from './book.ts'

const path = 'rapor/pengaturan'
const years = 'academic/tahun-pelajaran'

export const settingsWriters = [
  'rapor.settings.manage',
  'dashboard.view.kepsek',
  'core.sekolah.update.profile',
  holdersOf('KURIKULUM', 'KEPALA_SEKOLAH', 'TU_KEPALA'),
]

/**
 * A year without a stored row still gives a slot, with is_configured false. The stored row is
 * spread first, so a stored kepsek_nama or kepsek_nip gives way to what principalIn answers.
 */
function slotOf(records: Records, year: Row<typeof years>) {
  const stored = records.get(path, year.id)
  const { nama: kepsek_nama, nip: kepsek_nip } = principalIn(records, year)
  return {
    ...stored,
    kepsek_nama,
    kepsek_nip,
    tahun_pelajaran_id: year.id,
    tahun_ajaran: year.tahun,
    is_active: year.is_active,
    // The principal is kept by itself when a year ends.
    is_configured: !!stored?.tempat_terbit,
  }
}

/**
 * tanggal_rapor follows the semester asked for, while genap_semester_id names the year's genap
 * semester whichever one was asked for. Both are null when there is nothing to show.
 */
export function settingsOf(records: Records, semester: Semester) {
  const slot = slotOf(records, found(records.get(years, semester.tahun_pelajaran_id)))
  const semesters = records.find('academic/semester', { tahun_pelajaran_id: semester.tahun_pelajaran_id })
  const tanggal_rapor = (isGenap(semester) ? slot.tanggal_rapor_genap : slot.tanggal_rapor_ganjil) ?? null
  return { ...slot, tanggal_rapor, genap_semester_id: semesters.find(isGenap)?.id ?? null }
}

export const settings: Family = {
  actions: [
    {
      method: 'get',
      path: `${path}/ringkasan`,
      who: insiders,
      run: (call) => {
        const latestFirst = call.records.find(years).toSorted((a, b) => b.tahun.localeCompare(a.tahun))
        return { data: latestFirst.map((year) => slotOf(call.records, year)) }
      },
    },
    {
      method: 'get',
      path,
      who: insiders,
      run: (call) => ({ data: settingsOf(call.records, semesterIn(call.records, call.query)) }),
    },
    action({
      method: 'put',
      path,
      who: settingsWriters,
      body: {
        tahun_pelajaran_id: required(is.id, 'Tahun pelajaran wajib dipilih.'),
        ...texts('tempat_terbit', 'kepsek_nama', 'kepsek_nip', 'ukuran_kertas'),
        tanggal_rapor_ganjil: is.date,
        tanggal_pts_ganjil: is.date,
        tanggal_rapor_genap: is.date,
        tanggal_pleno_genap: is.date,
        tanggal_rapor_p5: is.date,
        mode_cetak_rapor: is.oneOf('CP_ONLY', 'SUMATIF_ONLY', 'SUMATIF_AND_CP'),
      },
      // The year is looked up before the put, so no settings row arises for an unknown year.
      // Fields absent from the changes keep their stored value, and id comes last so that the row
      // stays keyed by its year.
      run: (call) => {
        const { records, announce } = call
        const { tahun_pelajaran_id, ...changes } = call.body
        const year = found(records.get(years, tahun_pelajaran_id))
        records.put(path, { ...records.get(path, year.id), ...changes, id: year.id })
        announce('rapor_settings_update', { id: year.id })
        return { data: slotOf(records, year), message: 'Pengaturan rapor disimpan.' }
      },
    }),
  ],
  seeds: {
    cakrawala: {
      // The oldest year was never set up.
      [path]: (school) =>
        school
          .find(years)
          .slice(1)
          .map(({ id, tahun, is_active }): Row<typeof path> => {
            // '2024/2025' gives 2024 for the ganjil dates and 2025 for the genap dates.
            const [first, second] = tahun.split('/').map(text)
            const head = school.get('academic/guru', 'guru-kepsek')
            return {
              id,
              tempat_terbit: 'Bandung',
              tanggal_pts_ganjil: `${first}-09-26`,
              tanggal_rapor_ganjil: `${first}-12-19`,
              tanggal_pleno_genap: `${second}-06-16`,
              tanggal_rapor_genap: `${second}-06-20`,
              ...(!is_active && { kepsek_nama: head?.nama_guru, kepsek_nip: head?.nip }),
              ukuran_kertas: 'A4',
              mode_cetak_rapor: is_active ? 'SUMATIF_AND_CP' : 'CP_ONLY',
            }
          }),
    },
  },
}
