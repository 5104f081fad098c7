import { general } from '../academic/subjects.ts'
import { holdersOf, insiders } from '../engine/access.ts'
import { action, found, type Family } from '../engine/action.ts'
import { is, required } from '../engine/body.ts'
import { resource } from '../engine/resource.ts'
import type { Row, Seed } from '../engine/store.ts'

const path = 'kurikulum/struktur'

const place = { id: required(is.id), urutan: is.number, kelompok: is.text, is_active: is.flag }

export const curriculumStructure: Family = {
  actions: resource(path, {
    all: true,
    search: ['kelompok'],
    filters: {
      tahun_pelajaran_id: 'id',
      tingkat: 'number',
      // A row without a major is for all.
      jurusan_id: ({ jurusan_id }, wanted) => !jurusan_id || jurusan_id === wanted,
    },
    one: { Mapel: 'academic/mapel', Jurusan: 'academic/jurusan' },
    required: {
      tahun_pelajaran_id: 'Tahun pelajaran wajib dipilih.',
      tingkat: 'Tingkat wajib dipilih.',
      mapel_id: 'Mata pelajaran wajib dipilih.',
    },
    actions: [
      action({
        method: 'put',
        path: `${path}/order`,
        who: ['curriculum.manage', 'rapor.settings.manage', holdersOf('KURIKULUM')],
        body: { items: required(is.list(is.object(place)), 'Daftar urutan wajib dikirim.') },
        run: ({ records, body }) => {
          for (const item of body.items) records.put(path, { ...found(records.get(path, item.id)), ...item })
          return { data: null, message: 'Urutan disimpan.' }
        },
      }),
    ],
    fields: {
      tahun_pelajaran_id: is.id,
      tingkat: is.number,
      jurusan_id: is.id,
      mapel_id: is.id,
      jp_per_minggu: is.number,
      kelompok: is.text,
    },
    read: insiders,
    write: ['curriculum.manage'],
  }),
  seeds: { cakrawala: { [path]: seedStructure } },
}

/** What the timetable teaches, in every school year. */
function seedStructure(school: Parameters<Seed>[0]): Row<typeof path>[] {
  const majors = school.find('academic/jurusan').map(({ id }) => id)
  return school.find('academic/tahun-pelajaran').flatMap(({ id: tahun_pelajaran_id }) =>
    [10, 11, 12].flatMap((tingkat) => {
      const row = (mapel_id: string, jp_per_minggu: number, jurusan_id: string | null = null) => ({
        id: `${tahun_pelajaran_id}-${tingkat}-${mapel_id}`,
        tahun_pelajaran_id,
        tingkat,
        jurusan_id,
        mapel_id,
        jp_per_minggu,
        kelompok: school.get('academic/mapel', mapel_id)?.kelompok,
      })
      return [
        ...general.map(([code, , tenth, later]) => row(code, tingkat === 10 ? tenth : later)),
        ...majors.map((id) => (tingkat === 10 ? row(`D-${id}`, 10, id) : row(`K-${id}`, 16, id))),
      ].filter(({ jp_per_minggu }) => jp_per_minggu)
    }),
  )
}
