import { educators, own, staff } from '../engine/access.ts'
import { action, found, Refusal, type Family } from '../engine/action.ts'
import { is, required } from '../engine/body.ts'
import { embedded } from '../engine/resource.ts'
import type { Row } from '../engine/store.ts'

const documents = 'kurikulum/perangkat'
const presets = 'kurikulum/bahan-ajar/presets'

const chapters = [
  ['Matematika', 'E', 'Modul 1: Eksponen dan Logaritma'],
  ['Matematika', 'E', 'Modul 2: Barisan dan Deret'],
  ['Matematika', 'F', 'Modul 1: Komposisi Fungsi dan Fungsi Invers'],
  ['Bahasa Indonesia', 'E', 'Modul 1: Teks Laporan Hasil Observasi'],
  ['Bahasa Indonesia', 'E', 'Modul 3: Teks Negosiasi'],
] as const

/** Teachers' documents, and the ready-made modules that they adopt. */
export const modules: Family = {
  actions: [
    {
      method: 'get',
      path: documents,
      who: ['curriculum.view', own.teacher()],
      run: (call) => {
        const { guru_id } = call.query
        const rows = call.onlyAllowed(call.records.find(documents, guru_id ? { guru_id } : {}))
        const data = rows.map((row) => ({
          ...row,
          Mapel: embedded(call, 'academic/mapel', row.mapel_id),
          Guru: { nama_guru: call.records.get('academic/guru', row.guru_id)?.nama_guru },
        }))
        return { data }
      },
    },
    { method: 'get', path: presets, who: [staff, educators], run: ({ records }) => ({ data: records.find(presets) }) },
    action({
      method: 'post',
      path: `${presets}/:id/import`,
      who: ['curriculum.manage', own.teacher()],
      body: { guru_id: required(is.id), mapel_id: required(is.id) },
      run: ({ records, id, body, allowed }) => {
        const { guru_id, mapel_id } = allowed(body)
        const { judul_modul, fase, nama_mapel_ref } = found(records.get(presets, id))
        const mapel =
          records.get('academic/mapel', mapel_id) ??
          records.find('academic/mapel').find(({ nama_mapel }) => nama_mapel === nama_mapel_ref)
        if (!mapel) throw new Refusal(422, 'Mata pelajaran modul ini tidak ada di sekolah Anda.')
        const row = {
          id: crypto.randomUUID(),
          guru_id,
          mapel_id: mapel.id,
          judul: judul_modul,
          fase,
          preset_ref_id: id,
        }
        records.put(documents, row)
        return { data: row }
      },
    }),
  ],
  seeds: {
    cakrawala: {
      [presets]: () =>
        chapters.map(([nama_mapel_ref, fase, judul_modul], n): Row<typeof presets> => {
          return { id: `preset-${n + 1}`, nama_mapel_ref, fase, judul_modul, total_pertemuan: 4, total_alokasi_jp: 16 }
        }),
      [documents]: (): Row<typeof documents>[] => [
        {
          id: 'perangkat-1',
          guru_id: 'guru-guru',
          mapel_id: 'MTK',
          fase: 'E',
          judul: chapters[0][2],
          jenis: 'MODUL_AJAR',
          status: 'PENDING',
          preset_ref_id: 'preset-1',
        },
      ],
    },
  },
}
