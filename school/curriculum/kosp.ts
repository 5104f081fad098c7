/*
 * Reads and saves one curriculum document per school year, with its pages, layout and team. Both
 * routes use the year's id as the key, so saving again replaces the earlier document.
 */
import { action, found, type Family } from '../engine/action.ts'
import { is, required, texts } from '../engine/body.ts'
import type { Row } from '../engine/store.ts'

const path = 'kurikulum/kosp-config'

/** The school's curriculum document: one for each school year, kept under that year's id. */
export const kosp: Family = {
  actions: [
    {
      method: 'get',
      path,
      who: ['curriculum.view', 'curriculum.manage', 'dashboard.view.kepsek'],
      // A year without a document answers null, not an error.
      run: ({ records, query }) => ({ data: records.get(path, query.tahun_pelajaran_id) ?? null }),
    },
    action({
      method: 'put',
      path,
      who: 'curriculum.manage',
      body: {
        tahun_pelajaran_id: required(is.id, 'Tahun pelajaran wajib dipilih.'),
        pages: required(is.list(is.object({ label: is.text, html: required(is.text) }))),
        page_config: is.json,
        tim_penyusun: is.list(is.object({ no: is.number, ...texts('nama', 'jabatan_kedinasan', 'jabatan_tim') })),
      },
      run: ({ records, body }) => {
        // The year must exist, or a document could be kept under an id that no year has.
        const { id } = found(records.get('academic/tahun-pelajaran', body.tahun_pelajaran_id))
        // The id follows the body, so the year's id decides the key.
        const row = { ...body, id, updated_at: new Date().toISOString() } as Row<typeof path>
        records.put(path, row)
        return { data: row }
      },
    }),
  ],
}
