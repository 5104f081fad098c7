import { insiders } from '../engine/access.ts'
import type { Family } from '../engine/action.ts'
import { texts } from '../engine/body.ts'
import { resource } from '../engine/resource.ts'

export const locations: Family = {
  actions: resource('sarpras/locations', {
    search: ['nama_ruangan'],
    all: true,
    fields: texts('nama_ruangan', 'kode_ruangan'),
    read: insiders,
    write: 'sarpras',
  }),
  seeds: {
    cakrawala: {
      'sarpras/locations': () =>
        [
          'Ruang Guru',
          'Lab Komputer 1',
          'Lab Komputer 2',
          'Bengkel Otomotif',
          'Dapur Praktik',
          'Perpustakaan',
          'Aula',
        ].map((nama_ruangan, n) => ({ id: `ruang-${n + 1}`, nama_ruangan, kode_ruangan: `R-${101 + n}` })),
    },
  },
}
