import { forbidden, type Family } from '../engine/action.ts'
import { fieldsOf, resource } from '../engine/resource.ts'

export const violations: Family = {
  actions: resource('kesiswaan/pelanggaran', {
    search: ['jenis_pelanggaran'],
    filters: { siswa_id: 'id', status: 'text' },
    one: { Siswa: 'academic/siswa' },
    latest: 'tanggal',
    actions: [
      {
        // Every teacher notes who comes late to his lesson.
        method: 'post',
        path: 'kesiswaan/pelanggaran',
        run: ({ records, body, user }) => {
          if (user.isStudent || !records.get('academic/siswa', body.siswa_id)) throw forbidden()
          const row = { ...fieldsOf(body), id: crypto.randomUUID(), petugas_id: user.id }
          records.put('kesiswaan/pelanggaran', row)
          return { data: row, message: 'Pelanggaran berhasil dicatat.' }
        },
      },
    ],
    write: 'affairs.violations',
  }),
}
